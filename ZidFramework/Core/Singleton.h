#pragma once

#include "Engine/Scene/Singleton.h"

using engine::Singleton;
