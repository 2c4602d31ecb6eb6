/*
 * Shows the state of the hordes: a camera that follows a target, an arrow to the next village, a
 * count over each horde, and the standings with the clock. The first three place themselves in the
 * late frame, from positions that the hordes hold by then. The standings and the clock are written
 * only when OnOrderChanged and OnTimerChanged are called. Nothing here changes a horde; the views
 * only read from it.
 */
#include "Games/DozeVodeve/DozeVodeveViews.h"

#include "Engine/Interface/Rectangle.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "Games/DozeVodeve/DozeVodeveGameManager.h"
#include "Games/DozeVodeve/DozeVodeveLeaders.h"
#include "Games/DozeVodeve/DozeVodeveVillage.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(DozeVodeveCameraController,
         FIELDS(Target, CameraTransform, _positionOffset, _positionLerpSpeed, _rotationLerpSpeed))

void DozeVodeveCameraController::OnLateFrame() {
  if (!Target) return;
  const Vector3 aim = Target->GetPosition();
  // Each frame covers a share of what is left: a speed of 5 and a step of 0.02 seconds make a
  // tenth of the way, so the camera slows as it comes near.
  const Vector3 place = Lerp(CameraTransform->GetPosition(), aim + _positionOffset, _positionLerpSpeed * Time::Step);
  // Looks from the new place, not from the one it is leaving.
  const Quaternion turn =
      Slerp(CameraTransform->GetRotation(), Quaternion::LookRotation(aim - place), _rotationLerpSpeed * Time::Step);
  CameraTransform->SetPositionAndRotation(place, turn);
}

DESCRIBE(DozeVodeveArrowPointerController, FIELDS(_screenBorderWidth, _parentCanvas), ORDER(10))

void DozeVodeveArrowPointerController::OnLateFrame() {
  if (!_player) return;
  const auto village = DozeVodeveGameManager::Instance->FindNewVillage(*_player);
  // With no village left to take, the arrow stays as it was.
  if (!village) return;
  const Vector3 way = village->GetPosition() - _player->GetAveragePosition();
  // East on the ground is right on the screen and north is up: a village 3 metres along both x and
  // z gives 45 degrees.
  GetTransform().SetLocalEuler({0, 0, std::atan2(way.z, way.x) * Degrees});

  const Vector2 middle(Screen::Width / 2.f, Screen::Height / 2.f);
  const Vector3 seen = CameraManager::Instance->Camera->WorldToScreen(village->GetPosition());
  const Vector2 place = (Vector2(seen) - middle) * Sign(seen.z);  // what is behind the camera comes out mirrored
  // Counted from the middle: a screen of 1920 by 1080 with a border of 100 leaves 860 to either
  // side and 440 up and down. A village 1200 to the right is held at 860.
  const Vector2 reach = middle - Vector2(_screenBorderWidth, _screenBorderWidth);
  const Vector2 held(Clamp(place.x, -reach.x, reach.x), Clamp(place.y, -reach.y, reach.y));
  // From pixels to the canvas's units: at a scale of 2, 860 pixels are 430.
  Find<Rectangle>()->SetPosition(held / _parentCanvas->GetScale());
}

DESCRIBE(DozeVodeveLeaderCountDisplay,
         FIELDS(_deltaOffset, _isFollowingAveragePosition, _counterText, _assignedLeader, _image),
         OPERATIONS(OnStickmanCountChanged))

void DozeVodeveLeaderCountDisplay::OnCreated() {
  // As a child of the leader it is carried along, and the offset is needed only once.
  if (!_isFollowingAveragePosition) return GetTransform().SetLocalPosition(_deltaOffset);
  // Loose from its parent, it no longer ends with the leader, so the level takes it over and the
  // listener below removes it.
  GetTransform().SetParent(nullptr);
  ThisLevel::Own(&GetObject());
}

void DozeVodeveLeaderCountDisplay::OnFirstFrame() {
  // The leader picks his colour in OnCreated, so it is read no earlier than the first frame.
  _image->Color = _assignedLeader->Color;
  _assignedLeader->OnLeaderDestroyed.AddListener({this, [this] { Destroy(&GetObject()); }});
}

void DozeVodeveLeaderCountDisplay::OnLateFrame() {
  // Turned the way the camera looks rather than towards it, so the number lies parallel to the
  // screen.
  GetTransform().SetForward(CameraManager::Instance->CameraTransform->GetForward());
  if (_isFollowingAveragePosition && _assignedLeader)
    GetTransform().SetPosition(_assignedLeader->GetLeaderPosition() + _deltaOffset);
}

DESCRIBE(DozeVodeveUIManager,
         FIELDS(_maxNumberOfPlaces, _neutralColor, _images, _nameTexts, _scoreTexts, _minutesText, _secondsText),
         OPERATIONS(OnOrderChanged, OnTimerChanged))

void DozeVodeveUIManager::OnOrderChanged() {
  const DozeVodeveGameManager& game = *DozeVodeveGameManager::Instance;
  // The shortest of the three lists sets the limit, so a row that lacks one of its parts is left
  // alone.
  const int rows = static_cast<int>(std::min({_images.size(), _nameTexts.size(), _scoreTexts.size()}));
  for (int place = 0; place < std::min(_maxNumberOfPlaces, rows); ++place) {
    // Places beyond the last leader are blanked, which clears the rows of hordes that have dropped
    // out.
    const DozeVodeveAbstractHordeLeader* leader = place < game.GetNumberOfLeaders() ? &game[place] : nullptr;
    _images[place]->Color = leader ? leader->Color : _neutralColor;
    _images[place]->Color.a = _neutralColor.a;
    _nameTexts[place]->Text = leader ? Translated(leader->Name) : "";
    _scoreTexts[place]->Text = leader ? ToText(leader->GetStickmenCount()) : "";
  }
}

void DozeVodeveUIManager::OnTimerChanged(float time) {
  // Fractions are cut off: 125.9 shows as 2 and 5.
  const int seconds = static_cast<int>(time);
  _minutesText->SetNumber(seconds / 60);
  _secondsText->SetNumber(seconds % 60);
}
