/*
 * Builds characters from templates that are sorted by name. A collection files each template under
 * its kind and key, joins shoulders with elbows and hips with knees of the same key, and then
 * passes the keys to the selection, if there is one. A character wears copies of templates and
 * destroys the old copy when a new one takes its place. The generation manager draws keys from its
 * own lists, looks up the templates and puts them on, so its lists must be filled from a finished
 * collection first.
 */
#include "Games/DodazuVA/DodazuVACharacters.h"

#include "Engine/Content/Pack.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(PartsCollections, FIELDS(headKey, hairKey, headAccesoriesKey, shoulderKey, elbowKey, weaponKey, shieldKey,
                                  chestKey, spineKey, lowerSpineKey, hipKey, kneeKey, selection, allParts))

void PartsCollections::OnCreated() {
  // Runs once. A second pass would append the same keys to the selection's lists again.
  if (std::exchange(didAwake, true)) return;
  std::vector<Part> candidates = allParts;
  for (const Part& part : FindTemplates("CharacterPack")) candidates.push_back(part);
  // Each part is tried against all the prefixes, so a name that begins with two of them lands in
  // both tables.
  for (const Part& part : candidates) {
    AddToPart(headKey, part, headObjects);
    AddToPart(hairKey, part, hairObjects);
    AddToPart(headAccesoriesKey, part, headAccesoriesObjects);
    AddToPart(shoulderKey, part, shoulderObjects);
    AddToPart(elbowKey, part, elbowObjects);
    AddToPart(weaponKey, part, weaponObjects);
    AddToPart(shieldKey, part, shieldObjects);
    AddToPart(chestKey, part, chestObjects);
    AddToPart(spineKey, part, spineObjects);
    AddToPart(lowerSpineKey, part, lowerSpineObjects);
    AddToPart(hipKey, part, hipObjects);
    AddToPart(kneeKey, part, kneeObjects);
  }
  // The pairs need full shoulder, elbow, hip and knee tables, and Init after them copies the keys
  // of the pairs too.
  CreateArmParts();
  CreateLegParts();
  if (selection) selection->Init(this);
}

void PartsCollections::AddToPart(const std::string& key, const Part& obj, Table& table) {
  // With the prefix "Head", a part named "Head07" is filed under "07". An empty prefix would match
  // every name, hence the check. emplace keeps the first part filed under a key, which is how the
  // listed parts win over the folder's.
  if (obj && !key.empty() && obj->Name.starts_with(key)) table.emplace(obj->Name.substr(key.size()), obj);
}

void PartsCollections::CreateArmParts() {
  // The shoulder decides: one without a matching elbow still makes a pair, with none for the
  // elbow, while an elbow without a shoulder makes no pair.
  for (const auto& [key, shoulder] : shoulderObjects) armParts.emplace(key, ArmParts{shoulder, GetElbow(key)});
}

void PartsCollections::CreateLegParts() {
  // Here the hip decides in the same way, and the knee may be none.
  for (const auto& [key, hip] : hipObjects) legParts.emplace(key, LegParts{hip, GetKnee(key)});
}

PartsCollections::Part PartsCollections::Get(const Table& table, const std::string& key) {
  return table.contains(key) ? table.at(key) : GetDefaultPart(table);
}

const ArmParts* PartsCollections::GetArmParts(const std::string& key) const {
  // Points into the map, so the caller must not keep it beyond the life of the collection.
  return armParts.contains(key) ? &armParts.at(key) : nullptr;
}

const LegParts* PartsCollections::GetLegParts(const std::string& key) const {
  return legParts.contains(key) ? &legParts.at(key) : nullptr;
}

void DodazuVAPartKeys::AppendKeysOf(const PartsCollections& parts) {
  const auto append = [](std::vector<std::string>& keys, const auto& table) {
    // Adds to what is there and clears nothing, so calling this twice with one collection doubles
    // its keys.
    for (const auto& entry : table) keys.push_back(entry.first);
  };
  append(headKeys, parts.headObjects);
  append(hairKeys, parts.hairObjects);
  append(headAccesoriesKeys, parts.headAccesoriesObjects);
  append(shoulderKeys, parts.shoulderObjects);
  append(elbowKeys, parts.elbowObjects);
  append(weaponKeys, parts.weaponObjects);
  append(shieldKeys, parts.shieldObjects);
  append(chestKeys, parts.chestObjects);
  append(spineKeys, parts.spineObjects);
  append(lowerSpineKeys, parts.lowerSpineObjects);
  append(hipKeys, parts.hipObjects);
  append(kneeKeys, parts.kneeObjects);
  append(armPartsKeys, parts.armParts);
  append(legPartsKeys, parts.legParts);
}

DESCRIBE(PartSelectionController)

void PartSelectionController::Init(const Ref<PartsCollections>& collections) {
  Collections = collections;
  AppendKeysOf(*collections);
}

// --------------------------------------------------------------------------------------------------------- a character

DESCRIBE(CharacterParts, FIELDS(head, hair, headAccesories, rightShoulder, rightElbow, rightWeapon, leftShoulder,
                                leftElbow, leftWeapon, leftShield, chest, spine, lowerSpine, rightHip, rightKnee,
                                leftHip, leftKnee, rightSideScaleXMinusOne, leftSideScaleXMinusOne))

CharacterParts::Part CharacterParts::ChangeObject(const Part& oldObject, const Part& newObjectTemplate,
                                                  const Ref<Transform>& container) {
  if (!newObjectTemplate || !container) return nullptr;
  Remove(oldObject);
  // Only the copy is worn and later destroyed; the template stays in the collection for other
  // characters.
  const Part part = Copy(newObjectTemplate, container);
  // The copy takes its place from the bone alone, whatever position, rotation or scale the
  // template had.
  part->GetTransform().SetLocalPosition({});
  part->GetTransform().SetLocalRotation(Quaternion::Identity);
  part->GetTransform().SetLocalScale(Vector3::One);
  return part;
}

void CharacterParts::Change(Part& worn, const Part& obj, const Ref<Transform>& container, bool isMirrored) {
  const Part part = ChangeObject(worn, obj, container);
  // None means that nothing was replaced, so worn must go on pointing at the old part.
  if (!part) return;
  worn = part;
  // Must follow ChangeObject, which sets the scale to one. The negative x flips the part, so one
  // template can serve both sides.
  if (isMirrored) part->GetTransform().SetLocalScale({-1, 1, 1});
}

void CharacterParts::Remove(const Part& worn) {
  if (worn) Destroy(worn);
}

// Each piece is changed on its own: a style without an elbow replaces the shoulders and leaves the
// old elbows on.
void CharacterParts::ChangeArmParts(const ArmParts& parts) {
  ChangeLeftShoulder(parts.shoulder);
  ChangeLeftElbow(parts.elbow);
  ChangeRightShoulder(parts.shoulder);
  ChangeRightElbow(parts.elbow);
}

void CharacterParts::ChangeLegParts(const LegParts& parts) {
  ChangeLeftHip(parts.hip);
  ChangeLeftKnee(parts.knee);
  ChangeRightHip(parts.hip);
  ChangeRightKnee(parts.knee);
}

void CharacterParts::RemoveArmParts() {
  RemoveRightShoulder();
  RemoveRightElbow();
  RemoveLeftShoulder();
  RemoveLeftElbow();
}

void CharacterParts::RemoveLegParts() {
  RemoveRightHip();
  RemoveRightKnee();
  RemoveLeftHip();
  RemoveLeftKnee();
}

// ----------------------------------------------------------------------------------------------------------- by chance

DESCRIBE(DodazuVACharacterGenerationManager,
         FIELDS(ExampleCharacterParts, PartsCollections, UseWeapon, UseSpecificWeapon, SpecificWeaponKey),
         OPERATIONS(RandomizeAllCharacters, RandomizeExampleCharacter))

void DodazuVACharacterGenerationManager::RandomizeAllCharacters() {
  for (const Ref<CharacterParts>& character : FindAllInScenes<CharacterParts>()) RandomizeCharacter(*character);
}

void DodazuVACharacterGenerationManager::RandomizeExampleCharacter() {
  if (ExampleCharacterParts) RandomizeCharacter(*ExampleCharacterParts);
}

// Relies on the key lists that OnFirstFrame fills. Where a lookup finds no template, the character
// keeps the part it wears.
void DodazuVACharacterGenerationManager::RandomizeCharacter(CharacterParts& character) {
  const ::PartsCollections& parts = *PartsCollections;
  character.ChangeHead(parts.GetHead(AnyOf(headKeys)));
  character.ChangeHair(parts.GetHair(AnyOf(hairKeys)));
  character.RemoveHeadAccesories();
  character.ChangeArmParts({parts.GetShoulder(AnyOf(shoulderKeys)), parts.GetElbow(AnyOf(elbowKeys))});
  character.ChangeChest(parts.GetChest(AnyOf(chestKeys)));
  character.ChangeSpine(parts.GetSpine(AnyOf(spineKeys)));
  character.ChangeLowerSpine(parts.GetLowerSpine(AnyOf(lowerSpineKeys)));
  // Comes after the separate draw above and replaces it with a shoulder and elbow of one key. If
  // that pair has no elbow, the one drawn before stays.
  if (const ArmParts* arm = parts.GetArmParts(AnyOf(armPartsKeys))) character.ChangeArmParts(*arm);
  if (const LegParts* leg = parts.GetLegParts(AnyOf(legPartsKeys))) character.ChangeLegParts(*leg);
  character.ChangeLegParts({parts.GetHip(AnyOf(hipKeys)), parts.GetKnee(AnyOf(kneeKeys))});
  Arm(character);
}

void DodazuVACharacterGenerationManager::Arm(CharacterParts& character) {
  const ::PartsCollections& parts = *PartsCollections;
  if (UseWeapon && !UseSpecificWeapon) {
    // The two hands draw separately, so they may get different weapons or the same one.
    character.ChangeLeftWeapon(parts.GetWeapon(AnyOf(weaponKeys)));
    character.ChangeLeftShield(parts.GetShield(AnyOf(shieldKeys)));
    character.ChangeRightWeapon(parts.GetWeapon(AnyOf(weaponKeys)));
    return;
  }
  // Both cases left, one chosen weapon or none at all, empty the left hand. Without UseWeapon,
  // UseSpecificWeapon has no effect.
  character.RemoveLeftWeapon();
  character.RemoveLeftShield();
  if (UseWeapon) {
    // A key that isn't in the collection gives no template, and the right hand then keeps its old
    // weapon.
    character.ChangeRightWeapon(parts.GetWeapon(SpecificWeaponKey));
  } else {
    character.RemoveRightWeapon();
  }
}
