#include "Engine/Rendering/Shaders.h"

namespace engine {
namespace {

constexpr EngineShader kShaders[] = {{"Lit", "#property _Color 1 1 1 1\n"}};

}  // namespace

std::span<const EngineShader> GetEngineShaders() { return kShaders; }

}  // namespace engine
