#pragma once

#include <span>

namespace engine {

// The shaders that come with the engine; see Shader.h for their form.
struct EngineShader {
  const char* name;
  const char* source;
};
std::span<const EngineShader> GetEngineShaders();

// What stands before every shader's source.
extern const char* const kVertexStage;
extern const char* const kFragmentStage;

}  // namespace engine
