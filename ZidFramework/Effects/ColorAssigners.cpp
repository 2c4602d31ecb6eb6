/*
 * Carries values between a colour scheme and single things in the scene, matched by ID. Once
 * enabled, a component listens to the colour manager; RefreshColors then looks up the record of
 * its ID and writes the value to the target. Cache goes the other way and adds a record where the
 * ID is new. Target or Material must be set before either, because both are used without a check.
 */
#include "ZidFramework/Effects/ColorAssigners.h"

#include "ZidFramework/Effects/ParticleEmission.h"

using namespace engine;

namespace Kestrane::HypercasualFramework::ColorData {

DESCRIBE_COLOR_DATA(ColorDataAssignBaseMono, FIELDS(ID, sceneColorInfo), OPERATIONS(RefreshColors))

void ColorDataAssignBaseMono::OnEnabled() {
  const Ref<ColorRuntimeManager> manager = ColorRuntimeManager::Instance;
  // Without a manager it does not listen, and it tries again only when it is next enabled.
  if (!manager) return;
  // May still be none after this; the lookups then find nothing and the target keeps its look.
  if (!sceneColorInfo) sceneColorInfo = Cast<SceneColorInfoGenericMono>(manager->SceneColorInfoBaseMono);
  manager->OnColorDataChanged.AddListener({this, &Self::RefreshColors});
  // The scheme may have been written before this was enabled, and that event is missed, so it
  // catches up here. If the adapter is not ready, the next event does it.
  if (sceneColorInfo && sceneColorInfo->IsReady()) RefreshColors();
}
void ColorDataAssignBaseMono::OnDisabled() {
  if (const Ref<ColorRuntimeManager> manager = ColorRuntimeManager::Instance.GetStored())
    manager->OnColorDataChanged.RemoveListener({this, &Self::RefreshColors});
}

// The argument is a pointer to a member, so one lookup serves the dictionaries of each kind of
// record. The record still belongs to the scheme: read it at once and don't keep the pointer.
template <class T>
const T* ColorDataAssignBaseMono::FindRecord(IDDict<T> ColorDataGenericSerializable::*dict) const {
  if (!sceneColorInfo || !sceneColorInfo->IsReady()) return nullptr;
  const IDDict<T>& records = sceneColorInfo->GetColorDataGenericSerializable().*dict;
  const auto found = records.find(ID);
  return found == records.end() ? nullptr : found->second.get();
}

// Looks only in the dictionary. If that was not filled from the list beforehand, an ID that the
// list already has gets a second record there.
template <class T>
T& ColorDataAssignBaseMono::FindOrAddRecord(IDList<T>& list, IDDict<T>& dict) const {
  // A new ID gets an empty entry, which the reference lets the code below fill. List and
  // dictionary then share one record, so a change through either shows in both.
  std::shared_ptr<T>& record = dict[ID];
  if (!record) {
    record = list.emplace_back(std::make_shared<T>());
    record->ID = ID;
  }
  return *record;
}

DESCRIBE_COLOR_DATA(ColorDataAssignColorBase)

void ColorDataAssignColorBase::RefreshColors() {
  if (const CDColorID* record = FindRecord(&ColorDataGenericSerializable::ColorDict)) SetColor(record->Color);
}
void ColorDataAssignColorBase::Cache(ColorDataGenericSerializable& cdg) {
  FindOrAddRecord(cdg.ColorList, cdg.ColorDict).Color = GetColor();
}

DESCRIBE_COLOR_DATA(ColorDataAssignGradientBase)

void ColorDataAssignGradientBase::RefreshColors() {
  if (const CDGradientID* record = FindRecord(&ColorDataGenericSerializable::GradientDict))
    SetGradient(record->Gradient);
}
void ColorDataAssignGradientBase::Cache(ColorDataGenericSerializable& cdg) {
  FindOrAddRecord(cdg.GradientList, cdg.GradientDict).Gradient = GetGradient();
}

DESCRIBE_COLOR_DATA(ColorDataAssignSpriteBase)

void ColorDataAssignSpriteBase::RefreshColors() {
  if (const CDSpriteID* record = FindRecord(&ColorDataGenericSerializable::SpriteDict)) SetSprite(record->Sprite);
}
void ColorDataAssignSpriteBase::Cache(ColorDataGenericSerializable& cdg) {
  FindOrAddRecord(cdg.SpriteList, cdg.SpriteDict).Sprite = GetSprite();
  // Where IDs were changed since, the list may have it on another record.
  for (const std::shared_ptr<CDSpriteID>& record : cdg.SpriteList) {
    if (record->ID != ID) continue;
    record->Sprite = GetSprite();
    // Only the first record with the ID is written. Usually it is the one written above, and
    // nothing changes.
    break;
  }
}

// ------------------------------------------------------------------------------------------------------------- targets

DESCRIBE_COLOR_DATA(ColorDataAssignColorToParticleSystemStartColor, FIELDS(Target))

void ColorDataAssignColorToParticleSystemStartColor::SetColor(const Color& c) {
  ParticleSystemUtilityZid::SetStartColor(*Target, c);
}
Color ColorDataAssignColorToParticleSystemStartColor::GetColor() const {
  return ParticleSystemUtilityZid::GetStartColor(*Target);
}

// Handles several properties of a material at once, so the record's data copies itself to and from
// the material instead of passing through a setter and a getter.
DESCRIBE_COLOR_DATA(ColorDataAssignStandardShaderAlbedoEmissive, FIELDS(Material))

void ColorDataAssignStandardShaderAlbedoEmissive::RefreshColors() {
  if (const CDSSAEID* record = FindRecord(&ColorDataGenericSerializable::StandardShaderDict))
    record->CDSSData.ApplyToMaterial(*Material);
}
void ColorDataAssignStandardShaderAlbedoEmissive::Cache(ColorDataGenericSerializable& cdg) {
  FindOrAddRecord(cdg.StandardShaderList, cdg.StandardShaderDict).CDSSData.CacheFromMaterial(*Material);
}
void ColorDataAssignStandardShaderAlbedoEmissive::OnReset() {
  if (const Ref<MeshRenderer> renderer = Find<MeshRenderer>(); renderer && !Material)
    Material = renderer->GetSharedMaterial();
}

}  // namespace Kestrane::HypercasualFramework::ColorData

// These need no code of their own here: the AssignTo templates read and write the member named in
// each declaration.
DESCRIBE_COLOR_DATA(ColorDataAssignColorToSpriteRenderer, FIELDS(Target))
DESCRIBE_COLOR_DATA(ColorDataAssignColorToUIEffect, FIELDS(Target))
DESCRIBE_COLOR_DATA(ColorDataAssignColorToUIGraphic, FIELDS(Target))
DESCRIBE_COLOR_DATA(ColorDataAssignGradientToLineRenderer, FIELDS(Target))
DESCRIBE_COLOR_DATA(ColorDataAssignGradientToTrailRenderer, FIELDS(Target))
DESCRIBE_COLOR_DATA(ColorDataAssignSpriteToSpriteRenderer, FIELDS(Target))
DESCRIBE_COLOR_DATA(ColorDataAssignSpriteToUIImage, FIELDS(Target))
