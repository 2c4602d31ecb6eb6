#pragma once

#include <memory>

#include "Engine/Types/Values.h"

// A field whose record several may hold while playing. In content it is written like any other; each copy of who holds
// it begins with one of its own.
template <class T>
struct engine::Value<std::shared_ptr<T>> {
  static void Read(std::shared_ptr<T>& value, const ContentNode& node, ContentReader& reader) {
    value = std::make_shared<T>();
    Value<T>::Read(*value, node, reader);
  }
  static void Copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& from) {
    to = from ? std::make_shared<T>() : nullptr;
    if (from) Value<T>::Copy(*to, *from);
  }
};
