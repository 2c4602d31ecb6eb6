#include "ZidFramework/Effects/CameraImageEffects.h"

#include "Engine/Rendering/Painting.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using engine::RenderTexture;

void CameraImageEffect::OnReset() { FillOwn(*this, _camera); }

bool CameraImageEffect::Prepare() {
  if (!_shader && _shaderName) _shader = engine::Shader::Find(_shaderName);
  if (!_shader) return false;
  if (!Material) Material = engine::Make<engine::Material>(_shader);
  if (Material->GetShader() != _shader) Material->SetShader(_shader);
  return true;
}

void CameraImageEffect::OnImageEffect(RenderTexture& source, RenderTexture& target) {
  if (!Prepare()) {
    engine::Blit(&source, &target);
    return;
  }
  FillOwn(*this, _camera);
  if (!_camera) return;
  SetUp(source);
  engine::Blit(&source, &target, Material);
}

DESCRIBE(CameraImageEffect, FIELDS(Material, _camera, _shader))

void PostProcessGrayscale::SetSaturation(float value) {
  if (Prepare()) Material->SetFloat("_Saturation", value);
}
DESCRIBE(PostProcessGrayscale, OPERATIONS(SetSaturation))

// --------------------------------------------------------------------------------------------- that know the distance

void PlacedImageEffect::OnEnabled() {
  FillOwn(*this, _camera);
  if (_camera) _camera->NeedsDepth = true;  // stays on: another effect may rely on it by then
}
void PlacedImageEffect::SetUp(RenderTexture& source) {
  static const engine::Property kInverse("_ViewProjectInverse");
  _camera->NeedsDepth = true;
  Material->SetMatrix(kInverse, (_camera->GetProjection() * _camera->GetView()).Inverse());
}

DESCRIBE(PlacedImageEffect)

void PostProcessCaustics::SetUp(RenderTexture& source) {
  Super::SetUp(source);
  Material->SetFloat("_Seconds", static_cast<float>(engine::Time::Now));
}
DESCRIBE(PostProcessCaustics)

void PostProcessTextureFog::SetUp(RenderTexture& source) {
  Super::SetUp(source);
  Material->SetTexture("_FogTex", FogTex);
  Material->SetColor("_FogStartColor", FogStartColor);
  Material->SetColor("_FogEndColor", FogEndColor);
  Material->SetFloat("_FogStartDistance", FogStartDistance);
  Material->SetFloat("_FogEndDistance", FogEndDistance);
  Material->SetFloat("_FogLerpFactor", FogLerpFactor);
  Material->SetFloat("_FogSampleDistance", FogSampleDistance);
  Material->SetFloat("_FogSampleDistanceFactor", FogSampleDistanceFactor);
}
DESCRIBE(PostProcessTextureFog, FIELDS(FogTex, FogStartColor, FogEndColor, FogStartDistance, FogEndDistance,
                                       FogLerpFactor, FogSampleDistance, FogSampleDistanceFactor))

void PostProcessVisor::SetUp(RenderTexture& source) {
  if (_copyOriginalToRenderTexture && _copyOriginalRenderTexture) engine::Blit(&source, _copyOriginalRenderTexture);
  Super::SetUp(source);
}
DESCRIBE(PostProcessVisor, FIELDS(_copyOriginalToRenderTexture, _copyOriginalRenderTexture))
