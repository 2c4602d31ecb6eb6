#include "Engine/Types/Object.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>

namespace engine {
namespace {

// Every object needs one, so they are taken from a stack of spare ones. Never given back: handles in static storage may
// be the last to go.
struct SpareLives {
  Life* top = nullptr;
};
SpareLives spare;

Life* NewLife() {
  if (!spare.top) {
    constexpr int kBlock = 256;
    Life* block = static_cast<Life*>(std::malloc(sizeof(Life) * kBlock));
    for (int i = 0; i < kBlock; ++i) {
      block[i].twin = nullptr;
      block[i].object = reinterpret_cast<Object*>(spare.top);
      spare.top = &block[i];
    }
  }
  Life* life = spare.top;
  spare.top = reinterpret_cast<Life*>(life->object);
  return new (life) Life;
}

}  // namespace

Object::Object() : _life(NewLife()) {
  _life->object = this;
  _life->handles = 1;
}

Object::~Object() {
  _life->object = nullptr;
  _life->shared = false;
  Release(_life);
}

void Object::ReleaseLast(Life* life) {
  if (life->handles == 0) {
    life->object = reinterpret_cast<Object*>(spare.top);
    spare.top = life;
  } else if (life->shared && life->object) {
    End(life->object);  // its own members may hold handles to it, so they read as none first
  }
}

void Object::ReleaseKeeper(Life* life) {
  if (--life->keepers == 0 && life->remains) delete std::exchange(life->remains, nullptr);
  Release(life);
}

void Object::End(Object* object) {
  Life* life = object->_life;
  life->object = nullptr;
  life->shared = false;
  if (life->keepers > 0) {
    life->remains = object;
  } else {
    delete object;
  }
}

void ThrowNone(const char* type) {
  int status = 0;
  char* name = abi::__cxa_demangle(type, nullptr, nullptr, &status);
  std::string message = std::string("the reference to a ") + (name ? name : type) + " is none";
  std::free(name);
  throw NoneError(message);
}

}  // namespace engine
