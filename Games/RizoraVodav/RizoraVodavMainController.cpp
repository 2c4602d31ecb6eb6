/*
 * Runs a round and builds the track for it. Setup of the level controller lays out the lanes and
 * places the finish line; the main controller then spawns the boxer and gives him that line's z,
 * so the track has to be set up first. Pause, resume, stop and teardown are passed on to the
 * boxer. Coins wait in one list while they fly to the counter, and become currency on arrival, or
 * all together when the level is torn down or the game quits.
 */
#include "Games/RizoraVodav/RizoraVodavMainController.h"

#include <utility>

#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "Games/RizoraVodav/RizoraVodavPlayerController.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/PitchedAudio.h"

using namespace engine;

DESCRIBE(RizoraVodavMainController,
         FIELDS(PlayerTemplate, PlayerSpawnPointTransform, FollowTargetController, FinishLineTransform,
                TargetRectTransform, CoinFlyTime, CoinFlyCurve, CoinFlyDistanceFromCamera, CoinTemplate, CoinAudio),
         OPERATIONS(SpawnCoin))

void RizoraVodavMainController::OnCreated() {
  Instance = this;
  // If no CameraManager is found, _camera stays empty and CustomUpdate moves no coins; they are
  // then paid by CollectAll.
  if (const auto manager = FollowTargetController->CameraTransform->Find<CameraManager>()) _camera = manager->Camera;
}

void RizoraVodavMainController::Setup() {
  Super::Setup();
  PlayerInstance = ThisLevel::Spawn(PlayerTemplate, PlayerSpawnPointTransform->GetPosition(), Quaternion::Identity);
  ThisLevel::Follow(FollowTargetController, &PlayerInstance->GetTransform());
  // The value is copied once, so moving the line afterwards would not move the boxer's finish.
  PlayerInstance->FinishLineZPosition = FinishLineTransform->GetPosition().z;
  PlayerInstance->Setup();
}

// The boxer is not in the manager's list, and must leave the time scale alone while the level isn't played.
void RizoraVodavMainController::Pause() {
  Super::Pause();
  if (PlayerInstance) PlayerInstance->Pause();
}

void RizoraVodavMainController::Resume() {
  Super::Resume();
  if (PlayerInstance) PlayerInstance->Resume();
}

void RizoraVodavMainController::Stop() {
  Super::Stop();
  if (PlayerInstance) PlayerInstance->Stop();
}

void RizoraVodavMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  if (PlayerInstance) PlayerInstance->Unsetup(isQuittingGameplay);
  CollectAll();
}

void RizoraVodavMainController::SpawnCoin(const Vector3& position) {
  const Ref<Transform> coin = Copy(CoinTemplate, position, Quaternion::Identity);
  // Switching the copy on lets the template itself stay inactive in the scene.
  coin->GetObject().SetActive(true);
  _coins.push_back({coin, position, Time::Now});
}

void RizoraVodavMainController::CustomUpdate() {
  if (!_camera || _coins.empty()) return;
  // The target is worked out anew on each update, because the camera can move while coins are in
  // the air. Their start points stay fixed in the world.
  const Ray toCounter = _camera->ScreenToRay(Vector2(TargetRectTransform->GetPosition()));
  const Vector3 target = toCounter.At(CoinFlyDistanceFromCamera);
  // Backwards, because erasing moves the later coins down: after index 2 is removed, index 1 is
  // still the next to visit.
  for (auto i = std::ssize(_coins) - 1; i >= 0; --i) {
    // A copy, since the element is erased before Collect uses it.
    const CoinData coin = _coins[i];
    const float flown = static_cast<float>(Time::Now - coin.StartFlyTime);
    // A coin whose object is gone is paid at once, like one whose time is up. With a CoinFlyTime
    // of 0 the comparison fails first, so nothing is divided by zero.
    if (coin.T && flown < CoinFlyTime) {
      coin.T->SetPosition(Lerp(coin.StartPosition, target, CoinFlyCurve.Evaluate(flown / CoinFlyTime)));
      continue;
    }
    _coins.erase(_coins.begin() + i);
    Collect(coin);
    if (CoinAudio) CoinAudio->Play();
  }
}

void RizoraVodavMainController::Collect(const CoinData& coin) {
  if (coin.T) Destroy(&coin.T->GetObject());
  // Paid even if the coin's object no longer exists, so a coin in the list is worth 1 whatever
  // happened to it.
  CurrencyController::Instance->SetCurrentCurrency(CurrencyController::Instance->GetCurrentCurrency() + 1);
}

void RizoraVodavMainController::CollectAll() {
  // The list is emptied before paying, so OnQuitting after Unsetup doesn't pay the same coins
  // twice.
  for (const CoinData& coin : std::exchange(_coins, {})) Collect(coin);
}

// ----------------------------------------------------------------------------------------------------------- the track

DESCRIBE(RizoraVodavLevelController,
         FIELDS(FinishLineTransform, LevelRootTransform, SideObjectTemplate, SideObjectSpacing, SideX, LevelPieceList,
                QuantSize, LaneSize, FinishLineUnitOffsetAfterLastContent))

void RizoraVodavLevelController::Setup() {
  const auto& lanes = ThisLevel::GetData<LevelDataSerializable_GenericRunnerLanes>().Data;
  std::size_t longest = 0;
  for (std::size_t lane = 0; lane < lanes.size(); ++lane) {
    const std::vector<std::string>& cells = lanes[lane].IDList;
    // Centres the lanes on x = 0: with a LaneSize of 1, three lanes lie at -1, 0 and 1, and two at
    // -0.5 and 0.5.
    const float x = (lane - lanes.size() * 0.5f + 0.5f) * LaneSize;
    for (std::size_t cell = 0; cell < cells.size(); ++cell) Place(DrawTemplate(cells[cell]), x, QuantSize * cell);
    longest = std::max(longest, cells.size());
  }
  // The longest lane decides, counting cells in which nothing was placed. Ten cells of 4 metres
  // and an offset of 20 put the line at z = 60.
  const float length = QuantSize * longest + FinishLineUnitOffsetAfterLastContent;
  FinishLineTransform->SetPosition({0, 0, length});
  if (SideObjectTemplate) PlaceSideObjects(length);
}

void RizoraVodavLevelController::Unsetup(bool isQuittingGameplay) { ListUtilityZid::DestroyObjects(InstanceList); }

Ref<SceneObject> RizoraVodavLevelController::DrawTemplate(const std::string& id) const {
  std::vector<Ref<SceneObject>> variants;
  for (const LevelElement& element : LevelPieceList)
    if (element.ID == id) variants.push_back(element.Template);
  return AnyOf(variants);
}

void RizoraVodavLevelController::Place(const Ref<SceneObject>& original, float x, float z) {
  if (original) InstanceList.push_back(Copy(original, Vector3(x, 0, z), Quaternion::Identity, LevelRootTransform));
}

void RizoraVodavLevelController::PlaceSideObjects(float length) {
  // The spacing is a divisor below. With a length of 60 and a spacing of 8, i runs from 0 to 7,
  // which gives eight pairs, the last at z = 56.
  if (SideObjectSpacing <= 0) return LogWarning("The side objects have no spacing, and are left out");
  for (int i = 0; i <= FloorToInt(length / SideObjectSpacing); ++i)
    for (const float x : {-SideX, SideX}) Place(SideObjectTemplate, x, SideObjectSpacing * i);
}

DESCRIBE(RizoraVodavLevelController::LevelElement, FIELDS(ID, Template))
