#pragma once

#include "Engine/Types/Type.h"

// For DESCRIBE, where operations share a name: one that takes this argument, and with it one that takes none. Designers
// get the first that takes what their event gives.
#define OVERLOAD(f, Argument)                                                                        \
  (engine::Operations{{engine::MakeOperation<Self, static_cast<void (Self::*)(Argument)>(&Self::f)>( \
      #f, static_cast<void (Self::*)(Argument)>(&Self::f))}})
#define OVERLOADS(f, Argument) OVERLOAD(f, Argument), OVERLOAD(f, )
