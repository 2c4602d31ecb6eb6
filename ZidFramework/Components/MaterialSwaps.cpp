/*
 * Puts materials, private copies of them or colours onto renderers. Most components hold lists
 * filled from outside and act through Execute, which OnEnabled calls too where ExecuteOnEnable is
 * set; the SetAll helpers then write one material to a whole list. The random pans copy a material
 * before they shift its texture, so that the asset keeps its own offset. The timed controller has
 * to save the renderers' materials before its routine starts, because OnDisabled puts them back by
 * position in the list. The pool keeps returned copies under the number of their original and
 * hands them out again.
 */
#include "ZidFramework/Components/MaterialSwaps.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

// Guards the divisions by the number of steps. Callers ask before they copy or shift anything, so
// a range of 0 or less leaves the renderers as they are.
bool HasSteps(int steps, const Component& owner) {
  if (steps < 1) Log(LogLevel::Error, "OffsetVectorRange must be 1 or more", &owner);
  return steps >= 1;
}
// No two get the same step, as long as there are enough.
void ShiftApart(const std::vector<Ref<Material>>& materials, const Vector2& way, int steps) {
  // A new bag for each call, so a second call deals the steps out afresh. The cast keeps the
  // division from being one of whole numbers: a drawn 4 of 16 steps gives 0.25, which with a way
  // of (0, 1) is an offset of (0, 0.25).
  ShuffleBag bag;
  for (const Ref<Material>& material : materials) material->SetTextureOffset(way * (float(bag.Draw(steps)) / steps));
}

// Empty entries are skipped. The others get the same material object, so a later change to it
// shows on all of them.
void SetAll(const std::vector<Ref<Renderer>>& renderers, const Ref<Material>& material) {
  for (const Ref<Renderer>& renderer : renderers)
    if (renderer) renderer->SetSharedMaterial(material);
}
void SetAll(const std::vector<RendererSlot>& slots, const Ref<Material>& material) {
  for (const RendererSlot& slot : slots)
    if (slot.Renderer) slot.Renderer->SetSharedMaterial(material, slot.Index);
}

}  // namespace

// -------------------------------------------------------------------------------------- the same picture, each shifted

DESCRIBE(SetMaterialInstancesRandomPan, FIELDS(RendererList, ExecuteOnEnable, OffsetVector, OffsetVectorRange),
         OPERATIONS(Execute))

void SetMaterialInstancesRandomPan::Execute() {
  // Has to come before the copying, as ShiftApart divides by this number.
  if (!HasSteps(OffsetVectorRange, *this)) return;
  // Copies are made only while there are none. Later calls keep them and just deal out new
  // offsets, so a renderer added to the list after that gets no copy.
  if (_materialInstanceList.empty())
    for (const Ref<Renderer>& renderer : RendererList) {
      if (!renderer) continue;
      // The renderer must have a material here, as it is copied without a check.
      _materialInstanceList.push_back(renderer->GetSharedMaterial()->Copy());
      renderer->SetSharedMaterial(_materialInstanceList.back());
    }
  ShiftApart(_materialInstanceList, OffsetVector, OffsetVectorRange);
}

void SetMaterialInstancesRandomPan::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}
void SetMaterialInstancesRandomPan::OnReset() {
  // Fills the list only when it is empty, so a choice made by hand stays.
  if (RendererList.empty()) RendererList = FindAllInChildren<Renderer>();
}

DESCRIBE(SetMaterialInstancesRandomPanSharedRenderer,
         FIELDS(RendererList, ExecuteOnEnable, OffsetVector, OffsetVectorRange), OPERATIONS(Execute))

void SetMaterialInstancesRandomPanSharedRenderer::Execute() {
  if (!HasSteps(OffsetVectorRange, *this)) return;
  if (_materialInstanceList.empty())
    for (const RendererData& data : RendererList) {
      // Without this check the access to the first renderer below would go past the end. The other
      // records are still handled.
      if (data.RendererList.empty()) {
        Log(LogLevel::Error, "A record of the RendererList has no renderers", this);
        continue;
      }
      // The first renderer's material stands for the whole record, so that entry must be set;
      // SetAll skips empty ones only after it. What the others had before is replaced.
      _materialInstanceList.push_back(data.RendererList[0]->GetSharedMaterial()->Copy());
      SetAll(data.RendererList, _materialInstanceList.back());
    }
  ShiftApart(_materialInstanceList, OffsetVector, OffsetVectorRange);
}

void SetMaterialInstancesRandomPanSharedRenderer::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}

DESCRIBE(SetMaterialInstancesRandomPanSharedRenderer::RendererData, FIELDS(RendererList))
DESCRIBE(RendererSlot, FIELDS(Renderer, Index))

DESCRIBE(SetMaterialInstancesRandomPanIndexed,
         FIELDS(RendererDataList, ExecuteOnEnable, OffsetVector, OffsetVectorRange), OPERATIONS(Execute))

void SetMaterialInstancesRandomPanIndexed::Execute() {
  // Nothing is kept between calls: each one copies what the first slot holds at that time. The
  // offset is set, not added, so repeated calls don't drift away.
  if (RendererDataList.empty() || !HasSteps(OffsetVectorRange, *this)) return;
  const RendererData& first = RendererDataList[0];
  const Ref<Material> copy = first.Renderer->GetSharedMaterial(first.Index)->Copy();
  // The draw is a fraction, not a whole step, and the range cancels out: 4.0 of 16 and 8.0 of 32
  // both give 0.25 of the way.
  copy->SetTextureOffset(OffsetVector * (Random::Range(0.f, float(OffsetVectorRange)) / OffsetVectorRange));
  SetAll(RendererDataList, copy);
}

void SetMaterialInstancesRandomPanIndexed::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}

// ----------------------------------------------------------------------------------------------------- other materials

DESCRIBE(SetMaterialsToRenderersEffect, FIELDS(ExecuteOnEnable, MaterialList, RendererList), OPERATIONS(Execute))

void SetMaterialsToRenderersEffect::Execute() {
  // Replaces the whole list of each renderer and not single slots.
  for (const Ref<Renderer>& renderer : RendererList)
    if (renderer) renderer->Materials = MaterialList;
}

void SetMaterialsToRenderersEffect::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}
void SetMaterialsToRenderersEffect::OnReset() {
  if (RendererList.empty()) RendererList = FindAllInChildren<Renderer>();
}

DESCRIBE(SetRandomMaterialIndexed, FIELDS(RendererDataList, MaterialList, ExecuteOnEnable), OPERATIONS(Execute))

void SetRandomMaterialIndexed::Execute() {
  // An empty list has nothing to draw from, so the slots keep what they have.
  if (MaterialList.empty()) return Log(LogLevel::Error, "The MaterialList is empty", this);
  // Drawn once, before the loop over the slots, so that they all show the same material.
  const Ref<Material> material = ListUtilityZid::GetAtRandomIndex(MaterialList);
  SetAll(RendererDataList, material);
}

void SetRandomMaterialIndexed::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}

DESCRIBE(ChangeMaterialEffect, FIELDS(SetIndexOnEnable, IndexOnEnable, MaterialDataList),
         OPERATIONS(ChangeMaterialToSlotIndex))

void ChangeMaterialEffect::ChangeMaterialToSlotIndex(int index) {
  // The index is checked for each record, because their lists may differ in length. A record
  // without that entry is passed over and the rest still switch.
  for (const MaterialData& data : MaterialDataList)
    if (data.Renderer && HasEntry(data.MaterialList, index, *this))
      data.Renderer->SetSharedMaterial(data.MaterialList[index]);
}

void ChangeMaterialEffect::OnEnabled() {
  if (SetIndexOnEnable) ChangeMaterialToSlotIndex(IndexOnEnable);
}

DESCRIBE(ChangeMaterialEffect::MaterialData, FIELDS(Renderer, MaterialList))

DESCRIBE(MaterialChangeByBoolEffect, FIELDS(MaterialForTrue, MaterialForFalse, RendererList), OPERATIONS(Execute))

void MaterialChangeByBoolEffect::Execute(bool value) {
  SetAll(RendererList, value ? MaterialForTrue : MaterialForFalse);
}

DESCRIBE(MaterialChangeByIndexEffect, FIELDS(MaterialList, RendererList), OPERATIONS(Execute))

void MaterialChangeByIndexEffect::Execute(int index) {
  if (HasEntry(MaterialList, index, *this)) SetAll(RendererList, MaterialList[index]);
}

DESCRIBE(MaterialChangeTimedController, FIELDS(DataList, SwitchDelay, CanUpdate))

void MaterialChangeTimedController::OnEnabled() {
  for (Data& data : DataList) {
    // Drops what was saved the last time, or the positions would no longer match those of the
    // renderers. For the same reason a missing renderer gets an empty entry instead of none.
    data._initialMaterialList.clear();
    for (const Ref<Renderer>& renderer : data.RendererList)
      data._initialMaterialList.push_back(renderer ? renderer->GetSharedMaterial() : nullptr);
  }
  // Only now, when all the original materials are saved.
  StartRoutine(SwitchCRT());
}

Routine MaterialChangeTimedController::SwitchCRT() {
  while (true) {
    // Waits first, so the renderers show their own materials for one delay after enabling.
    co_await Seconds(SwitchDelay);
    for (Data& data : DataList) {
      // Also keeps the remainder below from dividing by zero.
      if (data.MaterialList.empty()) continue;
      // Goes round: with 3 materials, 0 leads to 1 and 2 leads to (2 + 1) % 3 = 0. The index isn't
      // reset on enabling, so the sequence goes on where it stopped.
      data.CurrentIndex = (data.CurrentIndex + 1) % static_cast<int>(data.MaterialList.size());
      SetAll(data.RendererList, data.MaterialList[data.CurrentIndex]);
    }
  }
}

void MaterialChangeTimedController::OnDisabled() {
  // Stopped before the restoring, so that no further switch can undo it.
  StopRoutines("SwitchCRT");
  // The shorter length counts, in case the list of renderers has changed since it was enabled.
  for (const Data& data : DataList)
    for (std::size_t i = 0; i < std::min(data.RendererList.size(), data._initialMaterialList.size()); ++i)
      if (data.RendererList[i]) data.RendererList[i]->SetSharedMaterial(data._initialMaterialList[i]);
}

DESCRIBE(MaterialChangeTimedController::Data, FIELDS(RendererList, MaterialList, CurrentIndex))

DESCRIBE(MaterialPoolController, FIELDS(MaterialList))

void MaterialPoolController::OnEnabled() {
  // An existing pool is left alone, so enabling again doesn't lose the copies that wait in it.
  for (const Ref<Material>& material : MaterialList)
    _materialToPooledMaterialDict.try_emplace(material->Number, material);
}

void MaterialPoolController::OnDestroyed() {
  // Destroys only the copies that lie free. Those still lent out aren't recorded here and stay
  // with their users.
  for (const auto& [number, pool] : _materialToPooledMaterialDict)
    for (const Ref<Material>& material : pool.FreeMaterialList) Destroy(material);
  _materialToPooledMaterialDict.clear();
}

Ref<Material> MaterialPoolController::GetFreeMaterial(const Ref<Material>& original) {
  // Finds the pool or makes an empty one, so originals that aren't in MaterialList work too.
  std::vector<Ref<Material>>& free =
      _materialToPooledMaterialDict.try_emplace(original->Number, original).first->second.FreeMaterialList;
  if (free.empty()) return original->Copy();
  // The one returned longest ago goes first. It is taken out of the list before the erase, which
  // ends the reference to it.
  const Ref<Material> material = free.front();
  free.erase(free.begin());
  return material;
}

// Hand back each copy once, and with the original it was lent for: neither is checked. It keeps
// the properties it was given, and the next user gets it like that.
void MaterialPoolController::ReturnUsedMaterial(const Ref<Material>& original, const Ref<Material>& used) {
  _materialToPooledMaterialDict.try_emplace(original->Number, original).first->second.FreeMaterialList.push_back(used);
}

// ------------------------------------------------------------------------------------------------------------- colours

DESCRIBE(SetLineRendererColor, FIELDS(Color, LineRenderer), OVERLOADS(SetColor, const engine::Color&))

void SetLineRendererColor::SetColor(const engine::Color& color) {
  LineRenderer->SetEndColor(color);
  LineRenderer->SetStartColor(color);
}
void SetLineRendererColor::OnReset() { FillOwn(*this, LineRenderer); }

DESCRIBE(SetTrailColor, FIELDS(Trail), OPERATIONS(SetColorFade))

void SetTrailColor::SetColorFade(const Color& color) { SetColor(color, color.WithAlpha(0)); }
// SetColorFade comes through here with the same colour at alpha 0 as the end, so only the opacity
// changes along the trail.
void SetTrailColor::SetColor(const Color& startColor, const Color& endColor) {
  Trail->SetStartColor(startColor);
  Trail->SetEndColor(endColor);
}

DESCRIBE(SetSpriteRendererAlphaEffect, FIELDS(SpriteRenderer, AlphaRange), OPERATIONS(SetFactor, SetFactorInverse))

void SetSpriteRendererAlphaEffect::SetFactor(float factor) {
  // Only the alpha changes. With a range of (0.2, 1) a factor of 0.5 gives 0.6;
  // SetFactorInverse(0.25) arrives here as 0.75.
  SpriteRenderer->Color.a = VectorUtilityZid::Lerp(AlphaRange, factor);
}
void SetSpriteRendererAlphaEffect::OnReset() {
  if (!SpriteRenderer) SpriteRenderer = FindInChildren<engine::SpriteRenderer>();
}

DESCRIBE(SetRendererSortingOrder, FIELDS(Renderer))

void SetRendererSortingOrder::OnReset() { FillOwn(*this, Renderer); }
