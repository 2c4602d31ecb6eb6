/*
 * Spawns a level's tricks and plays them in order, one active at a time. Setup puts them all under
 * this object, and each call of NextTrick moves _currentLvlTemplate on by one until the level is
 * won. SetMessage shows how a tap was judged and leaves that order alone.
 */
#include "Games/VudeZurezi/VudeZureziCore.h"

#include "Engine/Rendering/Mesh.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(LevelDataTemplateSerializable_VudeZurezi, FIELDS(Templates))
DESCRIBE(VudeZureziLvLDataSO, FIELDS(LevelData))
DESCRIBE(VudeZurezi_Core, FIELDS(CameraController, TapMessage, Background, MeFl, Faces),
         OPERATIONS(NextTrick, SetMessage))

void VudeZurezi_Core::OnFirstFrame() {
  if (!Instance.GetStored()) Instance = this;
}

void VudeZurezi_Core::Setup() {
  if (!Background.empty()) MeFl->Mesh = ListUtilityZid::GetAtRandomIndex(Background);
  Level = ThisLevel::GetIndex();
  for (const Ref<SceneObject>& trick : ThisLevel::GetData<LevelDataTemplateSerializable_VudeZurezi>().Templates) {
    _lvlTemplates.push_back(ThisLevel::Spawn(trick, Ref<Transform>(&GetTransform())));
    // The size is read after the push, so it is 1 for the first trick alone and the others start
    // hidden.
    _lvlTemplates.back()->SetActive(_lvlTemplates.size() == 1);
  }
  _currentLvlTemplate = 0;
  if (_lvlTemplates.empty()) LogError("Level ", Level + 1, " has no tricks");
}

void VudeZurezi_Core::Unsetup(bool isQuittingGameplay) {
  _lvlTemplates.clear();
  ShowFace(Neutral);
}

void VudeZurezi_Core::NextTrick() {
  // With two tricks, the first call shows the second, and the next one wins and leaves the index
  // at 2. A call after that, or in a level without tricks, ends here.
  if (!HasIndex(_lvlTemplates, _currentLvlTemplate)) return;
  _lvlTemplates[_currentLvlTemplate++]->SetActive(false);
  if (_currentLvlTemplate == std::ssize(_lvlTemplates)) return GameplayManager::Instance->GameWon();
  _lvlTemplates[_currentLvlTemplate]->SetActive(true);
}

void VudeZurezi_Core::SetMessage(bool good) {
  ThisLevel::Rerun(_face, this, FaceCRT(good ? Happy : Sad));
  TapMessage->PlayAt(good ? "Success" : "Fail", 0);
}

// All go off first, so that what a face does on being enabled happens for each hit.
void VudeZurezi_Core::ShowFace(Face face) {
  for (const Ref<SceneObject>& each : Faces) each->SetActive(false);
  if (face < std::ssize(Faces)) Faces[face]->SetActive(true);
}

Routine VudeZurezi_Core::FaceCRT(Face face) {
  ShowFace(face);
  co_await Seconds(1);
  ShowFace(Neutral);
}
