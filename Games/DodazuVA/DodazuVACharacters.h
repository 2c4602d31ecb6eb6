#pragma once

#include <map>
#include <string>
#include <vector>

#include "Engine/Scene/SceneObject.h"

class PartSelectionController;

// The two templates of one style of arm, and of leg. The second may be none.
struct ArmParts {
  engine::Ref<engine::SceneObject> shoulder, elbow;
};
struct LegParts {
  engine::Ref<engine::SceneObject> hip, knee;
};

// The parts that characters are made of: those listed and those in the folder "CharacterPack". A part's name begins
// with the prefix of its kind, and the rest of it is its key.
class PartsCollections : public engine::Component {
 public:
  using Part = engine::Ref<engine::SceneObject>;
  using Table = std::map<std::string, Part>;

  // The prefixes. A kind without one has no parts.
  std::string headKey, hairKey, headAccesoriesKey, shoulderKey, elbowKey, weaponKey, shieldKey, chestKey, spineKey,
      lowerSpineKey, hipKey, kneeKey;
  engine::Ref<PartSelectionController> selection;  // may be none
  std::vector<Part> allParts;                      // these win over the folder's

  Table headObjects, hairObjects, headAccesoriesObjects, shoulderObjects, elbowObjects, weaponObjects, shieldObjects,
      chestObjects, spineObjects, lowerSpineObjects, hipObjects, kneeObjects;
  std::map<std::string, ArmParts> armParts;
  std::map<std::string, LegParts> legParts;
  bool didAwake = false;

  static void AddToPart(const std::string& key, const Part& obj, Table& table);
  void CreateArmParts();
  void CreateLegParts();

  // None for a key that isn't there.
  static Part GetDefaultPart(const Table& table) { return nullptr; }
  Part GetHead(const std::string& key) const { return Get(headObjects, key); }
  Part GetHair(const std::string& key) const { return Get(hairObjects, key); }
  Part GetHeadAccesories(const std::string& key) const { return Get(headAccesoriesObjects, key); }
  Part GetShoulder(const std::string& key) const { return Get(shoulderObjects, key); }
  Part GetElbow(const std::string& key) const { return Get(elbowObjects, key); }
  Part GetWeapon(const std::string& key) const { return Get(weaponObjects, key); }
  Part GetShield(const std::string& key) const { return Get(shieldObjects, key); }
  Part GetChest(const std::string& key) const { return Get(chestObjects, key); }
  Part GetSpine(const std::string& key) const { return Get(spineObjects, key); }
  Part GetLowerSpine(const std::string& key) const { return Get(lowerSpineObjects, key); }
  Part GetHip(const std::string& key) const { return Get(hipObjects, key); }
  Part GetKnee(const std::string& key) const { return Get(kneeObjects, key); }
  const ArmParts* GetArmParts(const std::string& key) const;
  const LegParts* GetLegParts(const std::string& key) const;

  void OnCreated() override;

 private:
  static Part Get(const Table& table, const std::string& key);
  COMPONENT(PartsCollections, engine::Component)
};

// The keys of a collection, kind by kind, as lists to choose from.
struct DodazuVAPartKeys {
  std::vector<std::string> headKeys, hairKeys, headAccesoriesKeys, shoulderKeys, elbowKeys, weaponKeys, shieldKeys,
      chestKeys, spineKeys, lowerSpineKeys, hipKeys, kneeKeys, armPartsKeys, legPartsKeys;

  void AppendKeysOf(const PartsCollections& parts);
};

// What a screen for choosing parts can offer.
class PartSelectionController : public engine::Component, public DodazuVAPartKeys {
 public:
  engine::Ref<PartsCollections> Collections;

  void Init(const engine::Ref<PartsCollections>& collections);
  COMPONENT(PartSelectionController, engine::Component)
};

// Hangs parts on a character's bones, one on each.
class CharacterParts : public engine::Component {
 public:
  using Part = engine::Ref<engine::SceneObject>;

  engine::Ref<engine::Transform> head, hair, headAccesories, rightShoulder, rightElbow, rightWeapon, leftShoulder,
      leftElbow, leftWeapon, leftShield, chest, spine, lowerSpine, rightHip, rightKnee, leftHip, leftKnee;
  bool rightSideScaleXMinusOne = false;  // mirrors that side's arm and leg
  bool leftSideScaleXMinusOne = false;

  Part headObject, hairObject, headAccesoriesObject, rightShoulderObject, rightElbowObject, rightWeaponObject,
      leftShoulderObject, leftElbowObject, leftWeaponObject, leftShieldObject, chestObject, spineObject,
      lowerSpineObject, rightHipObject, rightKneeObject, leftHipObject, leftKneeObject;

  // The new part. Without a template or a bone that is none, and the old one stays.
  static Part ChangeObject(const Part& oldObject, const Part& newObjectTemplate,
                           const engine::Ref<engine::Transform>& container);

  void ChangeHead(const Part& obj) { Change(headObject, obj, head); }
  void ChangeHair(const Part& obj) { Change(hairObject, obj, hair); }
  void ChangeHeadAccesories(const Part& obj) { Change(headAccesoriesObject, obj, headAccesories); }
  void ChangeRightShoulder(const Part& obj) {
    Change(rightShoulderObject, obj, rightShoulder, rightSideScaleXMinusOne);
  }
  void ChangeRightElbow(const Part& obj) { Change(rightElbowObject, obj, rightElbow, rightSideScaleXMinusOne); }
  void ChangeRightWeapon(const Part& obj) { Change(rightWeaponObject, obj, rightWeapon); }
  void ChangeLeftShoulder(const Part& obj) { Change(leftShoulderObject, obj, leftShoulder, leftSideScaleXMinusOne); }
  void ChangeLeftElbow(const Part& obj) { Change(leftElbowObject, obj, leftElbow, leftSideScaleXMinusOne); }
  void ChangeLeftWeapon(const Part& obj) { Change(leftWeaponObject, obj, leftWeapon); }
  void ChangeLeftShield(const Part& obj) { Change(leftShieldObject, obj, leftShield); }
  void ChangeChest(const Part& obj) { Change(chestObject, obj, chest); }
  void ChangeSpine(const Part& obj) { Change(spineObject, obj, spine); }
  void ChangeLowerSpine(const Part& obj) { Change(lowerSpineObject, obj, lowerSpine); }
  void ChangeRightHip(const Part& obj) { Change(rightHipObject, obj, rightHip, rightSideScaleXMinusOne); }
  void ChangeRightKnee(const Part& obj) { Change(rightKneeObject, obj, rightKnee, rightSideScaleXMinusOne); }
  void ChangeLeftHip(const Part& obj) { Change(leftHipObject, obj, leftHip, leftSideScaleXMinusOne); }
  void ChangeLeftKnee(const Part& obj) { Change(leftKneeObject, obj, leftKnee, leftSideScaleXMinusOne); }
  void ChangeArmParts(const ArmParts& parts);
  void ChangeLegParts(const LegParts& parts);

  void RemoveHead() { Remove(headObject); }
  void RemoveHair() { Remove(hairObject); }
  void RemoveHeadAccesories() { Remove(headAccesoriesObject); }
  void RemoveRightShoulder() { Remove(rightShoulderObject); }
  void RemoveRightElbow() { Remove(rightElbowObject); }
  void RemoveRightWeapon() { Remove(rightWeaponObject); }
  void RemoveLeftShoulder() { Remove(leftShoulderObject); }
  void RemoveLeftElbow() { Remove(leftElbowObject); }
  void RemoveLeftWeapon() { Remove(leftWeaponObject); }
  void RemoveLeftShield() { Remove(leftShieldObject); }
  void RemoveChest() { Remove(chestObject); }
  void RemoveSpine() { Remove(spineObject); }
  void RemoveLowerSpine() { Remove(lowerSpineObject); }
  void RemoveRightHip() { Remove(rightHipObject); }
  void RemoveRightKnee() { Remove(rightKneeObject); }
  void RemoveLeftHip() { Remove(leftHipObject); }
  void RemoveLeftKnee() { Remove(leftKneeObject); }
  void RemoveArmParts();
  void RemoveLegParts();

 private:
  static void Change(Part& worn, const Part& obj, const engine::Ref<engine::Transform>& container,
                     bool isMirrored = false);
  static void Remove(const Part& worn);
  COMPONENT(CharacterParts, engine::Component)
};

// Dresses characters by chance.
class DodazuVACharacterGenerationManager : public engine::Component, public DodazuVAPartKeys {
 public:
  engine::Ref<CharacterParts> ExampleCharacterParts;  // one on show; may be none
  engine::Ref<::PartsCollections> PartsCollections;
  bool UseWeapon = true;
  bool UseSpecificWeapon = false;  // that one in the right hand, instead of any two and a shield
  std::string SpecificWeaponKey = "059";

  void RandomizeAllCharacters();
  void RandomizeExampleCharacter();
  void RandomizeCharacter(CharacterParts& character);

  void OnFirstFrame() override { AppendKeysOf(*PartsCollections); }

 private:
  void Arm(CharacterParts& character);
  COMPONENT(DodazuVACharacterGenerationManager, engine::Component)
};
