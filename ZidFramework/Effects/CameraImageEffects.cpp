#include "ZidFramework/Effects/CameraImageEffects.h"

#include "Engine/Rendering/Painting.h"

using namespace engine;

DESCRIBE(PostProcessGrayscale, FIELDS(_camera, _shader))

void PostProcessGrayscale::OnReset() {
  if (!_camera) _camera = Find<Camera>();
}

// False without a shader.
bool PostProcessGrayscale::Prepare() {
  if (!_shader) _shader = Shader::Find("Hidden/PostProcessGrayscale");
  if (!_shader) return false;
  if (!_material) {
    _material = Make<Material>(_shader);
  } else {
    _material->SetShader(_shader);
  }
  return true;
}

void PostProcessGrayscale::SetSaturation(float value) {
  if (Prepare()) _material->SetFloat("_Saturation", value);
}

void PostProcessGrayscale::OnImageEffect(RenderTexture& source, RenderTexture& target) {
  if (!Prepare()) {
    Blit(&source, &target);
    return;
  }
  if (!_camera) _camera = Find<Camera>();
  if (_camera) Blit(&source, &target, _material);
}
