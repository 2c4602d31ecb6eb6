#include "Engine/Scene/Routine.h"

namespace engine {

bool Routine::Advance() {
  while (true) {
    promise_type* parent = nullptr;
    promise_type* leaf = &_frame.promise();
    for (; leaf->child; leaf = leaf->child) parent = leaf;
    leaf->wait = {};
    const Frame frame = Frame::from_promise(*leaf);
    frame.resume();
    if (leaf->child) continue;  // what it waits for starts at once
    if (!frame.done()) return true;
    if (!parent) break;
    parent->child = nullptr;  // and goes on in the same moment
  }
  if (_frame.promise().failure) std::rethrow_exception(_frame.promise().failure);
  return false;
}

const Routine::Wait& Routine::CurrentWait() const {
  const promise_type* leaf = &_frame.promise();
  while (leaf->child) leaf = leaf->child;
  return leaf->wait;
}

// The compiler says "engine::Routine Door::OpenCRT(...)".
bool Routine::IsCalled(std::string_view method) const {
  std::string_view name = _frame.promise().name;
  name = name.substr(0, name.find('('));
  if (!name.ends_with(method)) return false;
  name.remove_suffix(method.size());
  return name.empty() || name.ends_with(':') || name.ends_with(' ');
}

}  // namespace engine
