/*
 * Switches a standard material between its blend modes, and gives renderers copies of chosen
 * materials with a shifted texture. The switch looks up a row of settings and writes all of them,
 * so nothing of the former mode lingers. Execute copies the chosen slots and hands the list back
 * to the renderer; OnDestroyed later destroys those copies.
 */
#include "ZidFramework/Effects/MaterialUtilities.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Lists.h"

using namespace engine;

void StandardShaderUtilityZid::ChangeRenderMode(Material& standardShaderMaterial, BlendMode blendMode) {
  struct Mode {
    int source, target;  // blend factors: 0 zero, 1 one, 5 the source's alpha, 10 what that leaves
    int writesDepth;
    const char* keyword;
    int queue;
  };
  // One row for each BlendMode, in the enum's order, since the mode's number is the index. Fade
  // weighs both sides: at alpha 0.25, a source of 0.8 over 0.4 gives 0.2 + 0.3 = 0.5. Transparent
  // adds the source whole, so alpha doesn't thin the gloss.
  static constexpr Mode kModes[] = {{1, 0, 1, "", -1},
                                    {1, 0, 1, "_ALPHATEST_ON", 2450},
                                    {5, 10, 0, "_ALPHABLEND_ON", 3000},
                                    {1, 10, 0, "_ALPHAPREMULTIPLY_ON", 3000}};
  const std::size_t number = static_cast<std::size_t>(blendMode);
  // A number outside the table leaves the material untouched. A negative one turns into a huge
  // unsigned value and is caught too.
  if (number >= std::size(kModes)) return;
  const Mode& mode = kModes[number];
  standardShaderMaterial.SetFloat("_Mode", static_cast<float>(number));
  standardShaderMaterial.SetInt("_SrcBlend", mode.source);
  standardShaderMaterial.SetInt("_DstBlend", mode.target);
  standardShaderMaterial.SetInt("_ZWrite", mode.writesDepth);
  // Compared as text, since comparing the pointers would compare addresses. The empty keyword of
  // Opaque matches none, which turns all three off.
  for (const char* keyword : {"_ALPHATEST_ON", "_ALPHABLEND_ON", "_ALPHAPREMULTIPLY_ON"})
    standardShaderMaterial.SetKeyword(keyword, std::string_view(keyword) == mode.keyword);
  standardShaderMaterial.SetRenderQueue(mode.queue);
}

DESCRIBE(RandomMaterialsInstance,
         FIELDS(Renderer, MaterialIndexList, ExecuteOnEnable, OffsetVector, BaseOffsetVector, OffsetVectorRange),
         OPERATIONS(Execute))

void RandomMaterialsInstance::Execute() {
  _materialInstanceList = Renderer->Materials;
  const auto draw = [](float reach, int steps) {
    // At least one step, or the division below would be by zero. A reach of 1 in 4 steps, with 3
    // drawn, moves the texture by 0.75.
    steps = std::max(steps, 1);
    return reach * static_cast<float>(Random::Range(0, steps + 1)) / static_cast<float>(steps);
  };
  for (int slot : MaterialIndexList) {
    if (!HasSlot(slot)) {
      Log(LogLevel::Error, Join("The renderer has no material in slot ", slot), this);
      continue;
    }
    // The copy must come before the offset is set, or everything that shares the material would
    // shift.
    _materialInstanceList[slot] = _materialInstanceList[slot]->Copy();
    const float x = draw(OffsetVector.x, OffsetVectorRange.x), y = draw(OffsetVector.y, OffsetVectorRange.y);
    _materialInstanceList[slot]->SetTextureOffset(BaseOffsetVector + Vector2(x, y));
  }
  Renderer->Materials = _materialInstanceList;
}

bool RandomMaterialsInstance::HasSlot(int slot) const {
  return static_cast<bool>(EntryAt(_materialInstanceList, slot));
}

void RandomMaterialsInstance::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}
void RandomMaterialsInstance::OnDestroyed() {
  // Destroys just the listed slots, as the others still hold shared materials. This relies on
  // MaterialIndexList being the same as when Execute ran.
  for (int slot : MaterialIndexList)
    if (HasSlot(slot)) Destroy(_materialInstanceList[slot]);
  _materialInstanceList.clear();
}
void RandomMaterialsInstance::OnReset() {
  if (!Renderer) Renderer = FindInChildren<engine::Renderer>();
}
