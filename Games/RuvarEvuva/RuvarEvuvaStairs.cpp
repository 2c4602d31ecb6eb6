/*
 * Builds a flight of stairs whose multipliers rise step by step, and tells which multiplier
 * belongs to a place along it. Generate and GetMultiplierForZPosition count stairs from the same
 * start with the same formula, so a change to one must be made in the other.
 */
#include "Games/RuvarEvuva/RuvarEvuvaStairs.h"

#include "Engine/Platform/Text.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RuvarEvuvaStair, FIELDS(LengthHeightTransform, MeshRenderer, Text, CanvasTransform, CanvasYOffset, Multiplier))

void RuvarEvuvaStair::SetHeightLength(float height, float length) {
  LengthHeightTransform->SetLocalScale({1, height, length});
  CanvasTransform->SetLocalPosition({0, CanvasYOffset + height, length * 0.5f});
}

void RuvarEvuvaStair::SetMultiplier(float multiplier) {
  Multiplier = multiplier;
  Text->Text = "x" + ToText(multiplier, 1);
}

DESCRIBE(RuvarEvuvaStairController,
         FIELDS(StairTemplate, Length, Height, Count, MaterialList, StartMultiplier, MultiplierIncrement,
                StairInstanceList),
         OPERATIONS(Generate, Clear))

float RuvarEvuvaStairController::GetMultiplierForZPosition(float z) const {
  const float start = GetTransform().GetPosition().z;
  // With the defaults and a start at z = 0, z = 5 is an eighth of the 40 units, or 2.5 stairs;
  // rounded down to 2, that gives 1.2 + 0.4 = 1.6.
  return StartMultiplier + MultiplierIncrement * FloorToInt(InverseLerp(start, start + Length * Count, z) * Count);
}

void RuvarEvuvaStairController::Generate() {
  for (int i = 0; i < Count; ++i) {
    const Vector3 position = GetTransform().GetPosition() + Vector3::Forward * (Length * i);
    const Ref<RuvarEvuvaStair> stair = Copy(StairTemplate, position, Quaternion::Identity, &GetTransform());
    StairInstanceList.push_back(stair);
    if (!MaterialList.empty()) stair->SetMaterial(MaterialList[i % MaterialList.size()]);
    // Each stair is a full block from the ground up, so the third is three heights tall.
    stair->SetHeightLength(Height * (i + 1), Length);
    stair->SetMultiplier(StartMultiplier + MultiplierIncrement * i);
  }
}

void RuvarEvuvaStairController::Clear() { ListUtilityZid::DestroyObjects(StairInstanceList); }
