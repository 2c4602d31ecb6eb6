/*
 * Runs a camera's finished picture through a material. For each picture, OnImageEffect has Prepare
 * see to the shader and the material, lets the subclass put its values into the material in SetUp,
 * and then draws source into target with it. The effects derived from PlacedImageEffect call its
 * SetUp from their own, as that is what sets the inverse matrix.
 */
#include "ZidFramework/Effects/CameraImageEffects.h"

#include "Engine/Rendering/Painting.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

DESCRIBE(CameraImageEffect, FIELDS(Material, _camera, _shader))

void CameraImageEffect::OnReset() { FillOwn(*this, _camera); }

// May be called again and again, as each step is skipped once it is done. A shader set in the
// scene wins over the name, which is looked up only while there is none.
bool CameraImageEffect::Prepare() {
  if (!_shader && _shaderName) _shader = Shader::Find(_shaderName);
  if (!_shader) return false;
  if (!Material) Material = Make<engine::Material>(_shader);
  if (Material->GetShader() != _shader) Material->SetShader(_shader);
  return true;
}

void CameraImageEffect::OnImageEffect(RenderTexture& source, RenderTexture& target) {
  if (!Prepare()) {
    // The target has to be filled even without an effect, or the picture would be lost here.
    Blit(&source, &target);
    return;
  }
  FillOwn(*this, _camera);
  if (!_camera) return;
  SetUp(source);
  Blit(&source, &target, Material);
}

DESCRIBE(PostProcessGrayscale, OPERATIONS(SetSaturation))

void PostProcessGrayscale::SetSaturation(float value) {
  // Prepare makes the material if no picture was drawn yet, so a value set early is not lost.
  if (Prepare()) Material->SetFloat("_Saturation", value);
}

// ---------------------------------------------------------------------------------------------- that know the distance

DESCRIBE(PlacedImageEffect)

void PlacedImageEffect::OnEnabled() {
  FillOwn(*this, _camera);
  if (_camera) _camera->NeedsDepth = true;  // stays on: another effect may rely on it by then
}
void PlacedImageEffect::SetUp(RenderTexture& source) {
  static const Property kInverse("_ViewProjectInverse");
  _camera->NeedsDepth = true;
  // Projection times view takes a place in the world to the screen; the inverse takes a point of
  // the screen with its depth back. Worked out for each picture, since the camera may have moved.
  Material->SetMatrix(kInverse, (_camera->GetProjection() * _camera->GetView()).Inverse());
}

DESCRIBE(PostProcessCaustics)

void PostProcessCaustics::SetUp(RenderTexture& source) {
  Super::SetUp(source);
  Material->SetFloat("_Seconds", static_cast<float>(Time::Now));
}

DESCRIBE(PostProcessTextureFog, FIELDS(FogTex, FogStartColor, FogEndColor, FogStartDistance, FogEndDistance,
                                       FogLerpFactor, FogSampleDistance, FogSampleDistanceFactor))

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

DESCRIBE(PostProcessVisor, FIELDS(_copyOriginalToRenderTexture, _copyOriginalRenderTexture))

void PostProcessVisor::SetUp(RenderTexture& source) {
  if (_copyOriginalToRenderTexture && _copyOriginalRenderTexture) Blit(&source, _copyOriginalRenderTexture);
  Super::SetUp(source);
}
