/*
 * Runs one level of the tug of war. Setup spawns the level, finds the rope in it and puts the
 * starting pullers on it. After that an update clears fallen dice, turns the pointer into an aim
 * or a shot, moves the rope and looks for a winner. A fired die reports back through an event, and
 * the half it lies on decides whether it sends runners to its own side or against the opponent's.
 * The enemy's AI drives its cannon through the same calls as the player's input.
 */
#include "Games/ZoraVidUvi/ZoraVidUviMainController.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

constexpr int kPlayer = ZoraVidUviRopeController::kPlayer, kEnemy = ZoraVidUviRopeController::kEnemy;
constexpr Vector3 kQuarters[] = {{1, 1, 1}, {-1, 1, 1}, {1, 1, -1}, {-1, 1, -1}};

void RemoveDice(const Ref<ZoraVidUviDice>& dice) {
  if (dice) Destroy(&dice->GetObject());
}

}  // namespace

DESCRIBE(ZoraVidUviLevelDefinition, FIELDS(StartingPlayerCharacters, StartingEnemyCharacters, Model, BonusSpawningArea,
                                           BonusTemplates, FinishLineOffset, MiddleDangerZone))

void ZoraVidUviLevelDefinition::OnCreated() {
  if (Model) Navigation::Add(Model->NavMeshData);
  ThisLevel::AtEnd(&Navigation::RemoveAll);
}

void ZoraVidUviLevelDefinition::OnFrame() {
  // One bonus at a time: the reference turns empty once the pad is destroyed, and the next frame
  // brings another.
  if (_bonusInstance || BonusTemplates.empty()) return;
  _bonusInstance = Copy(ListUtilityZid::GetAtRandomIndex(BonusTemplates), &GetTransform());
  _bonusInstance->GetTransform().SetLocalPosition(GetRandomBonusPosition());
}

Vector3 ZoraVidUviLevelDefinition::GetRandomBonusPosition() const {
  const Rect& area = BonusSpawningArea;
  // The area describes one quarter. With x 2, width 4 and a random value of 0.5 the point has x 4,
  // and the quarter {-1, 1, 1} mirrors it to -4.
  const Vector3 point{area.x + Random::Value() * area.width, 0, area.y + Random::Value() * area.height};
  return Scale(point, kQuarters[Random::Range(0, 4)]);
}

void ZoraVidUviLevelDefinition::OnDrawLines() {
  const Vector3 place = GetTransform().GetPosition();
  const Vector2 center = BonusSpawningArea.Center(), size = BonusSpawningArea.Size();
  Lines::Color = Color::Green;
  for (const Vector3& quarter : kQuarters)
    Lines::Box(place + Scale(Vector3(center.x, 0, center.y), quarter), {size.x, 0, size.y});
  Lines::Color = Color::Red;
  for (const float x : {-FinishLineOffset, FinishLineOffset}) Lines::Box(place + Vector3(x, 0, 0), {0.1f, 1, 10});
}

// ----------------------------------------------------------------------------------------------------------- the level

DESCRIBE(ZoraVidUviMainController, FIELDS(LevelRoot, PlayerDiceCannon, EnemyDiceCannon, RopeController,
                                          PlayerCharacterTemplate, EnemyCharacterTemplate, Backgrounds))

void ZoraVidUviMainController::OnCreated() { ShowBackground(AnyButLastOf(Backgrounds)); }

void ZoraVidUviMainController::ShowBackground(const Ref<SceneObject>& original) {
  if (_backgroundInstance) {
    _backgroundInstance->SetActive(false);
    Destroy(_backgroundInstance);
  }
  if (original) _backgroundInstance = Copy(original);
}

void ZoraVidUviMainController::Setup() {
  Super::Setup();
  const int level = ThisLevel::GetIndex();
  // Shifts the backgrounds by one for each time the list of levels has been played through. With
  // 10 levels and 5 backgrounds, level 0 shows background 0 and level 10 shows (10 + 1) % 5 = 1.
  // The max keeps an empty list from dividing by zero.
  const int round = level / std::max<int>(LevelManager::Instance->LevelDataManager->LevelData.size(), 1);
  if (!Backgrounds.empty()) ShowBackground(Backgrounds[(level + round) % Backgrounds.size()]);
  for (const auto& cannon : {PlayerDiceCannon, EnemyDiceCannon}) {
    cannon->Initialize();
    ThisLevel::Listen(cannon->OnDiceFired, {this, &Self::DiceFiredListener});
  }
  _isAiming = false;

  _levelInstance = ThisLevel::SpawnTemplate<ZoraVidUviLevelDefinition>(LevelRoot);
  RopeController = _levelInstance ? _levelInstance->FindInChildren<ZoraVidUviRopeController>() : nullptr;
  if (!RopeController) return LogError("Level ", level + 1, " has no rope");
  RopeController->Setup();
  // Comes after the rope's Setup, as slots are placed relative to the rope. These pullers take
  // hold in their own next frame; until then their side counts 0, which TestForEnd would take for
  // a defeat.
  for (int i = 0; i < _levelInstance->StartingPlayerCharacters; ++i) SpawnCharacter(kPlayer, 1);
  for (int i = 0; i < _levelInstance->StartingEnemyCharacters; ++i) SpawnCharacter(kEnemy, 1);
}

void ZoraVidUviMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  _inboundCharacters.clear();
  if (RopeController) RopeController->Unsetup(isQuittingGameplay);
  PlayerDiceCannon->Cleanup();
  EnemyDiceCannon->Cleanup();
}

void ZoraVidUviMainController::CustomUpdate() {
  if (!RopeController) return;
  RemoveFallenDice();
  UpdateCannon();
  RopeController->CustomUpdate();
  TestForEnd();
}

void ZoraVidUviMainController::RemoveFallenDice() {
  constexpr float kLowest = -5;
  // Has to come before the loop, which uses the dice without a test. Those that the loop removes
  // are dropped from the list here on the next update.
  std::erase_if(_dice, [](const Ref<ZoraVidUviDice>& dice) { return !dice; });  // they were read
  for (const auto& dice : _dice)
    if (dice->Rigidbody->GetPosition().y < kLowest) RemoveDice(dice);
}

void ZoraVidUviMainController::UpdateCannon() {
  if (PrimaryPointer::IsPressed()) _isAiming = true;
  if (!_isAiming) return;
  _isAiming = PrimaryPointer::IsHeld();
  if (_isAiming) {
    const Vector2 cannon(Camera::GetMain()->WorldToScreen(PlayerDiceCannon->GetTransform().GetPosition()));
    // Half the screen's width makes an aim of length 1. At a width of 1000, an offset of (250,
    // 500) becomes (0.5, 1) and the aim (-0.5, 1), since the cannon counts x to the left.
    const Vector2 way = (PrimaryPointer::GetPosition() - cannon) * (2.f / Screen::Width);
    PlayerDiceCannon->UpdateAim({-way.x, way.y});
  } else if (PrimaryPointer::IsReleased()) {
    PlayerDiceCannon->Release();
  } else {
    PlayerDiceCannon->HideAim();
  }
}

void ZoraVidUviMainController::TestForEnd() {
  // The rope slides below 0 when the player is stronger. Crossing the line goes before an empty
  // side, and if both sides are empty the enemy wins, because the player's count is tested first.
  const float x = RopeController->GetTransform().GetLocalPosition().x;
  if (std::abs(x) > _levelInstance->FinishLineOffset) {
    End(x < 0 ? kPlayer : kEnemy, true);
  } else if (RopeController->GetPlayerCount() == 0) {
    End(kEnemy, false);
  } else if (RopeController->GetEnemyCount() == 0) {
    End(kPlayer, false);
  }
}

void ZoraVidUviMainController::End(int winner, bool isOverTheLine) {
  RopeController->Celebrate(winner);
  GameplayManager::Instance->EndGame(winner == kPlayer);
  if (isOverTheLine) {
    if (_levelInstance->MiddleDangerZone) _levelInstance->MiddleDangerZone->SetActive(true);
    RopeController->DropAll(1 - winner);
  }
  PlayerDiceCannon->HideAim();
  for (const auto& dice : std::exchange(_dice, {})) RemoveDice(dice);
  for (const Character& runner : std::exchange(_inboundCharacters, {}))
    if (runner) runner->SmokeDie();
}

// --------------------------------------------------------------------------------------------------- what a die brings

void ZoraVidUviMainController::DiceFiredListener(Ref<ZoraVidUviDice> dice) {
  _dice.push_back(dice);
  dice->OnResult.AddListener({this, [this, dice](ZoraVidUviDice::Result result) { DiceResultListener(dice, result); }});
}

void ZoraVidUviMainController::DiceResultListener(const Ref<ZoraVidUviDice>& dice, ZoraVidUviDice::Result result) {
  constexpr int kGiantAttackers = 6;
  RemoveDice(dice);
  if (GameplayManager::Instance->IsGameWon() || GameplayManager::Instance->IsGameLost()) return;
  const Vector3 place = dice->GetTransform().GetPosition();
  const float x = LevelRoot->ToLocalPoint(place).x;
  // A player's die at a local x of -3 brings pullers, at 3 attackers; for the enemy it is the
  // reverse, and exactly 0 attacks for both. Attackers come with power 1, so a result of power 2
  // or more becomes six of them, whatever its count.
  if (dice->Team == kPlayer ? x < 0 : x > 0) {
    for (int i = 0; i < result.SpawnCount; ++i) Reinforce(dice->Team, place, result.SpawnPower);
  } else {
    Attack(dice->Team, place, result.SpawnPower < 2 ? result.SpawnCount : kGiantAttackers);
  }
}

void ZoraVidUviMainController::SpawnCharacter(int team, int spawnPower) {
  const Character character = SpawnCharacter(team, RopeController->GetTransform().GetPosition(), spawnPower);
  if (!RopeController->RegisterCharacter(team, character, true)) Destroy(&character->GetObject());
}

auto ZoraVidUviMainController::SpawnCharacter(int team, const Vector3& position, int spawnPower) -> Character {
  const Character character = ThisLevel::Spawn(team == kPlayer ? PlayerCharacterTemplate : EnemyCharacterTemplate,
                                               position, Quaternion::Identity);
  character->Team = team;
  character->RaisePower(spawnPower - 1);
  return character;
}

// Tries a free slot first, then a run to the puller that has been strengthened least, and goes up
// in smoke if nobody is in place. Such a run adds 1, whatever the newcomer's own power.
void ZoraVidUviMainController::Reinforce(int team, const Vector3& from, int power) {
  const Character newcomer = SpawnCharacter(team, from, power);
  if (RopeController->RegisterCharacter(team, newcomer, false)) return;
  const Character target = RopeController->GetCharacterToPump(team);
  if (!target) return newcomer->SmokeDie();
  SendTo(newcomer, target, {target.Get(), [target] { target->RaisePower(1); }});
}

// Attackers of one die get different targets, counted from the back: the last, the last but one
// and so on. Once the targets run out, no more are spawned. A target keeps its slot and its pull
// until the attacker arrives.
void ZoraVidUviMainController::Attack(int team, const Vector3& from, int count) {
  for (int i = 0; i < count; ++i) {
    const Character target = RopeController->GetLastCharacter(1 - team, i);
    if (!target) return;
    SendTo(SpawnCharacter(team, from, 1), target, {this, [this, target] { RopeController->DespawnCharacter(target); }});
  }
}

// For runners without a slot of their own. The goal is tied to the target's transform, so the
// runner follows it as the rope slides.
void ZoraVidUviMainController::SendTo(const Character& runner, const Character& target, Callback<> onArrival) {
  _inboundCharacters.push_back(runner);
  const auto arrive = [=, this] {
    std::erase(_inboundCharacters, runner);
    onArrival();
    runner->SmokeDie();
  };
  runner->SetTargetPosition(&target->GetTransform(), target->GetTransform().GetPosition(), {this, arrive});
}

// ----------------------------------------------------------------------------------------------------------- the enemy

DESCRIBE(ZoraVidUviEnemyAi, FIELDS(Cannon, ChangeToGoRandom, MainController))

void ZoraVidUviEnemyAi::CustomUpdate() {
  if (Cannon->CooldownRemaining <= 0 && MainController->RopeController) Launch();
}

void ZoraVidUviEnemyAi::Launch() {
  const ZoraVidUviRopeController& rope = *MainController->RopeController;
  // The aim is set first because Release takes none itself. By default one shot in five ignores
  // the rope.
  Cannon->UpdateAim(Random::Value() < ChangeToGoRandom
                        ? SelectCompletelyRandomAim()
                        : GetAimAt(SelectRandomPointWithinBounds(rope.GetEnemyCount() > rope.GetPlayerCount())));
  Cannon->Release();
}

Vector2 ZoraVidUviEnemyAi::SelectCompletelyRandomAim() const { return {Random::Range(-1.f, 1.f), Random::Value()}; }

Vector3 ZoraVidUviEnemyAi::SelectRandomPointWithinBounds(bool mySide) const {
  const ZoraVidUviRopeController& rope = *MainController->RopeController;
  const Vector3 offset{Random::Range(0.f, rope.Extents.x), 0, Random::Range(-rope.Extents.z, rope.Extents.z)};
  return rope.GetTransform().GetParent()->GetPosition() + Vector3(offset.x, 0, mySide ? offset.z : -offset.z);
}

Vector2 ZoraVidUviEnemyAi::GetAimAt(const Vector3& target) const {
  if (Lines::AreShown) Lines::Keep(GetTransform().GetPosition(), target, Color(0, 1, 1), 1);
  const Vector3 way = Flat(target - Cannon->GetTransform().GetPosition());
  // The added 90 degrees make straight ahead point along y. The length is the share of the way
  // from RangeMin to RangeMax: with 2 and 10, a target 6 metres ahead gives (0, 0.5).
  const float angle = (SignedAngle(Cannon->GetTransform().GetForward(), way, Vector3::Up) + 90) * Radians;
  return Vector2(std::cos(angle), std::sin(angle)) * InverseLerp(Cannon->RangeMin, Cannon->RangeMax, way.Length());
}

DESCRIBE(ZoraVidUviAdsManager)
