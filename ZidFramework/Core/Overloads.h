#pragma once

#include "Engine/Types/Type.h"

// For DESCRIBE, where operations share a name: one that takes these arguments, and with it one that takes none.
// Designers get the first that takes what their event gives, or what stands after `with:`.
#define OVERLOAD(f, ...)                                                                                \
  (engine::Operations{{engine::MakeOperation<Self, static_cast<void (Self::*)(__VA_ARGS__)>(&Self::f)>( \
      #f, static_cast<void (Self::*)(__VA_ARGS__)>(&Self::f))}})
#define OVERLOADS(f, ...) OVERLOAD(f, __VA_ARGS__), OVERLOAD(f, )
