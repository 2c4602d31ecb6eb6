/*
 * Shows an entity's state through a health bar, materials, floating text and the pose of its gun.
 * The bar's controller spawns a view, gives it the entity and only then enables it, because the
 * view subscribes to the entity's events as it is enabled. The visual controller picks a look at
 * random on enabling, and on death blends the materials from their colours of that moment to the
 * death colours. The gun's pose is worked out anew each frame from the animator's state.
 */
#include "Games/Doradiro/DoradiroLooks.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Rendering/Material.h"
#include "Games/Doradiro/DoradiroEntities.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DoradiroEntityHealthView,
         FIELDS(MainTransform, HealthSlider, Canvas, CanvasGroup, AlphaShowTime, AlphaFadeTime))

void DoradiroEntityHealthView::OnEnabled() {
  // At least 1, because each health value is divided by it.
  _initialHealthValue = std::max(Entity->GetInitialHealth(), 1);
  Entity->OnCurrentHealthChanged.AddListener({this, &Self::OnHealthChanged});
  Entity->OnDie.AddListener({this, &Self::OnDie});
  // Sets the slider without starting the show, so the bar stays hidden until the health first
  // changes.
  OnHealthChangedShow(Entity->GetCurrentHealth(), false);
  CanvasGroup->Alpha = 0;
}

void DoradiroEntityHealthView::OnHealthChangedShow(int newValue, bool show) {
  // Without the casts this would be an integer division, and 7 of 10 would give 0 instead of 0.7.
  HealthSlider->SetValue(static_cast<float>(newValue) / static_cast<float>(_initialHealthValue));
  if (!show) return;
  // A new hit during the show or the fade starts again at full opacity; otherwise two routines
  // would both write Alpha.
  StopAllRoutines();
  StartRoutine(ShowCRT());
}

void DoradiroEntityHealthView::OnDie(Vector3) {
  StopAllRoutines();
  // Turning off the canvas, and not just the alpha, keeps the bar hidden even if a later health
  // change starts the show again.
  Canvas->SetEnabled(false);
}

Routine DoradiroEntityHealthView::ShowCRT() {
  CanvasGroup->Alpha = 1;
  co_await Seconds(AlphaShowTime);
  // Opacity runs opposite to t: a quarter of the way through the fade it is 0.75.
  co_await Glide(AlphaFadeTime, [this](float t) { CanvasGroup->Alpha = 1 - t; });
}

DESCRIBE(DoradiroEntityHealthController, FIELDS(Entity, TrackTransform, Template, UpdatePosition))

Routine DoradiroEntityHealthController::CRT() {
  co_await NextFrame();
  // Enabling the entity again runs this routine again, and the view from the first time is kept.
  if (_viewInstance) co_return;
  _viewInstance = ThisLevel::Spawn<DoradiroEntityHealthView>(Template);
  PlaceView();
  // Must come before the view is enabled, since its OnEnabled reads the entity's health and adds
  // listeners to it.
  _viewInstance->Entity = Entity;
  _viewInstance->SetEnabled(true);
}

void DoradiroEntityHealthController::PlaceView() {
  PlaceOver(*_viewInstance->MainTransform, TrackTransform->GetPosition(), CameraManager::Instance->Camera);
}

void DoradiroEntityHealthController::OnLateFrame() {
  if (_viewInstance && UpdatePosition) PlaceView();
}

void DoradiroEntityHealthController::OnDestroyed() {
  // The view is an object of its own, spawned into the level, so it is removed here along with its
  // entity.
  if (_viewInstance) Destroy(&_viewInstance->GetObject());
}

// --------------------------------------------------------------------------------------------------------------- looks

DESCRIBE(DoradiroEntityVisualController::VisualData, FIELDS(ActiveObjects, VisualSubDataList))

void DoradiroEntityVisualController::VisualData::Apply(bool isVisible,
                                                       const std::vector<Ref<Renderer>>& renderers) const {
  for (const auto& object : ActiveObjects) object->SetActive(isVisible);
  // Pairs renderers and material lists by position and stops at the shorter: with 3 renderers and
  // 2 lists, the third keeps its materials. This happens for hidden looks too, not just for the
  // visible one.
  for (std::size_t i = 0; i < std::min(renderers.size(), VisualSubDataList.size()); ++i) {
    int slot = 0;
    for (const auto& material : VisualSubDataList[i].MaterialList) renderers[i]->SetSharedMaterial(material, slot++);
  }
}

DESCRIBE(DoradiroEntityVisualController,
         FIELDS(ApplyMaterialOnEnable, RendererList, VisualDataList, Entity, UseColorLerpOnDie, DieTargetMainColor,
                DieTargetEmissiveColor, DieTargetColorLerpDuration))

void DoradiroEntityVisualController::OnCreated() { Entity->OnDie.AddListener({this, &Self::OnDie}); }

void DoradiroEntityVisualController::OnEnabled() {
  if (!ApplyMaterialOnEnable || VisualDataList.empty()) return;
  const VisualData& chosen = ListUtilityZid::GetAtRandomIndex(VisualDataList);
  for (const VisualData& look : VisualDataList)
    if (&look != &chosen) look.Apply(false, RendererList);
  // Goes last because looks may share objects and renderers: a rejected look applied later would
  // hide the shared objects and overwrite the materials.
  chosen.Apply(true, RendererList);
}

void DoradiroEntityVisualController::OnDie(Vector3) {
  if (!UseColorLerpOnDie) return;
  StopAllRoutines();
  StartRoutine(DieCRT());
}

Routine DoradiroEntityVisualController::DieCRT() {
  _colorLerpDataList.clear();
  // Records the starting colours once, so that every step blends from the same start. The list is
  // kept after the glide because OnDestroyed destroys the materials in it.
  for (const auto& renderer : RendererList)
    for (const auto& material : renderer->GetMaterials())
      _colorLerpDataList.push_back({material, material->GetColor(), material->GetColor("_EmissionColor")});
  co_await Glide(DieTargetColorLerpDuration, [this](float t) { UpdateMaterials(t); });
}

void DoradiroEntityVisualController::UpdateMaterials(float t) {
  for (const ColorLerpData& data : _colorLerpDataList) {
    // With black as the target, a channel that starts at 0.8 stands at 0.6 when t is 0.25, and at
    // 0 in the end.
    data.Material->SetColor(Lerp(data.DiffuseColor, DieTargetMainColor, t));
    data.Material->SetColor("_EmissionColor", Lerp(data.EmissiveColor, DieTargetEmissiveColor, t));
  }
}

void DoradiroEntityVisualController::OnDestroyed() {
  // The list is filled only by the death blend, so an entity that never began one has nothing to
  // destroy here.
  for (const ColorLerpData& data : _colorLerpDataList) Destroy(data.Material);
}

DESCRIBE(DoradiroEntityVisualController::VisualSubData, FIELDS(MaterialList))

DESCRIBE(DoradiroEntityFloatingTextController,
         FIELDS(FloatingTextTemplate, FloatingTextSpawnPositionTransform, TextList), OPERATIONS(SpawnText))

void DoradiroEntityFloatingTextController::SpawnText() {
  if (TextList.empty()) return LogWarning(GetObject().Name, " has no text to show");
  ThisLevel::Own(FloatingTextUI::Instance->SpawnWorldSpaceFloatingText(
      ListUtilityZid::GetAtRandomIndex(TextList), FloatingTextSpawnPositionTransform->GetPosition(),
      FloatingTextTemplate));
}

DESCRIBE(DoradiroGunAnimationController, FIELDS(C, GunTransform, GunFiringTransform))

void DoradiroGunAnimationController::OnFrame() {
  const AnimatorStateInfo state = C->Animator->GetCurrentState();
  // 0 is the firing pose and 1 the resting one: the gun snaps to the first as "Shoot" begins, and
  // is a quarter of the way back at 0.25. Past the end of the state, or in any other state, it
  // rests.
  const float back = state.IsName("Shoot") ? Clamp01(state.NormalizedTime) : 1;
  // Both rotations are local, so the firing pose looks as it was set only if the two transforms'
  // parents are turned alike.
  GunTransform->SetLocalRotation(Slerp(GunFiringTransform->GetLocalRotation(), _originalLocalRotation, back));
}
