/*
 * Hands out the memory of objects and the Life records through which handles see them, both from
 * lists of spare pieces. The constructor takes a Life and counts the object itself as its first
 * handle; the destructor gives that count back. While the object lives, a count of one therefore
 * means that no handle is left, which ends a shared one. At zero the Life becomes spare again. End
 * hides the object first and leaves the delete to the last keeper, if there is one.
 */
#include "Engine/Types/Object.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <new>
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
      // A spare Life uses its object field as the link to the next spare one.
      block[i].object = reinterpret_cast<Object*>(spare.top);
      spare.top = &block[i];
    }
  }
  Life* life = spare.top;
  // The link must be read before the constructor below resets the field.
  spare.top = reinterpret_cast<Life*>(life->object);
  return new (life) Life;
}

// Spare memory by size, in steps of 16 bytes. Sanitizers see every object on its own instead.
#if defined(__SANITIZE_ADDRESS__)
constexpr std::size_t kLargest = 0;
#else
constexpr std::size_t kLargest = 1024;
#endif
constexpr std::size_t kStep = 16;
struct SpareMemory {
  SpareMemory* next;
};
SpareMemory* spareMemory[kLargest / kStep + 1];

}  // namespace

void* Object::operator new(std::size_t size) {
  if (size > kLargest) return ::operator new(size);
  // Rounds up: 40 bytes give index 3, so pieces of 48 bytes, 682 to a block.
  const std::size_t index = (size + kStep - 1) / kStep;
  SpareMemory*& top = spareMemory[index];
  if (!top) {
    const std::size_t each = index * kStep;
    const std::size_t count = std::max<std::size_t>(32 * 1024 / each, 1);
    char* block = static_cast<char*>(::operator new(each* count));
    // Filled from the back, so the first piece ends on top and later ones follow it upwards in
    // memory.
    for (std::size_t i = count; i-- > 0;) top = new (block + i * each) SpareMemory{top};
  }
  SpareMemory* taken = top;
  top = taken->next;
  return taken;
}

void Object::operator delete(void* memory, std::size_t size) {
  if (size > kLargest) {
    ::operator delete(memory);
    return;
  }
  SpareMemory*& top = spareMemory[(size + kStep - 1) / kStep];
  top = new (memory) SpareMemory{top};
}

Object::Object() : _life(NewLife()) {
  _life->object = this;
  _life->handles = 1;
}

Object::~Object() {
  // Both are cleared before Release, so that dropping the object's own count can't end it a second
  // time.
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
  // A keeper must also be counted as a handle: that count keeps the Life valid through this
  // delete, until Release drops it.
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

std::string NameInCode(const std::type_info& type) {
  if (type == typeid(std::string)) return "string";
  int status = 0;
  char* written = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
  std::string name = written ? written : type.name();
  std::free(written);
  for (const std::string_view space : {"engine::", "(anonymous namespace)::"})
    for (std::size_t i = name.find(space); i != std::string::npos; i = name.find(space)) name.erase(i, space.size());
  return name;
}

void ThrowNone(const std::type_info& type, const void* handle) {
  throw NoneError("the reference to a " + NameInCode(type) + " is none", handle);
}

}  // namespace engine
