/*
 * Keeps the stock of balls and characters of one level, and builds that level from its template.
 * The controller has to call SpawnLevel before SpawnTeams, since the teams are read from the
 * instance that the former finds. Characters are recorded twice: in the definition's flat list,
 * and by team in _teams, where a member's position is also the number of its spawn point. A goal
 * travels from the hoop through the controller's OnBallScored, and new rounds come back in through
 * RespawnBalls and RespawnAllCharacters.
 */
#include "Games/Rezararuza/RezararuzaLevel.h"

#include "Games/Rezararuza/RezararuzaAi.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RezararuzaLevelDefinition, FIELDS(CameraStart, BallTemplate, BestOfCount, PlayerTeam, OtherTeams))

void RezararuzaLevelDefinition::OnCreated() {
  _cannons = FindAllInChildren<RezararuzaBallCannon>();
  for (const auto& ball : FindAllInChildren<RezararuzaBallController>()) AddBall(ball);
}

void RezararuzaLevelDefinition::AddBall(const Ref<RezararuzaBallController>& ball) {
  // Cleanup destroys just the level's root object, so a ball has to hang below it to go with the
  // level.
  ball->GetTransform().SetParent(&GetTransform());
  _freeBalls.push_back(ball);
  ball->OnPickedUp.AddListener({this, &Self::OnPickedUp});
}

// The ball is taken by value because SpawnRoundBalls passes _freeBalls.back(): a reference into
// the vector would be disturbed by the erasing, before the object is destroyed.
void RezararuzaLevelDefinition::RemoveBall(Ref<RezararuzaBallController> ball) {
  std::erase(_freeBalls, ball);
  if (ball) Destroy(&ball->GetObject());
}

// The loop ends because each call of RemoveBall erases the entry it was given, even if that
// reference is empty. Balls in characters' hands aren't in the list and stay.
void RezararuzaLevelDefinition::SpawnRoundBalls() {
  while (!_freeBalls.empty()) RemoveBall(_freeBalls.back());
  for (const Ref<RezararuzaBallCannon>& cannon : _cannons)
    ForceSpawnBall(cannon->ShootPoint->GetPosition(), cannon->ShootPoint->GetForward() * cannon->ShootSpeed);
}

void RezararuzaLevelDefinition::ForceSpawnBall(const Vector3& position, const Vector3& velocity) {
  const Ref<RezararuzaBallController> ball = Copy(BallTemplate, position, Quaternion::LookRotation(velocity));
  ball->Find<Rigidbody>()->SetVelocity(velocity);
  AddBall(ball);
}

DESCRIBE(RezararuzaLevelDefinition::TeamDefinition, FIELDS(Hoop, CharacterSpawnPoints))

DESCRIBE(RezararuzaLevelController, FIELDS(PlayerCharacterTemplate, CharacterTemplate, PlayerMaterial, TeamMaterials))

bool RezararuzaLevelController::SpawnLevel() {
  const Ref<SceneObject> root = ThisLevel::SpawnTemplate();
  _levelInstance = root ? root->Find<RezararuzaLevelDefinition>() : nullptr;
  if (!_levelInstance) {
    LogError(
        "DESIGN ERROR -- RezararuzaLevelDefinition script needs to be attached to the root of the level template!");
    return false;
  }
  if (!GetHoop()) {
    LogError("The player's team of level ", ThisLevel::GetIndex() + 1, " has no hoop");
    return false;
  }
  // Relies on the definition's OnCreated having collected the cannons. Balls placed in the
  // template are cleared here too, as SpawnRoundBalls empties the free list first.
  RespawnBalls();
  GetHoop()->OnScored.AddListener({this, &RezararuzaLevelController::OnBallScoredListener});
  return true;
}

bool RezararuzaLevelController::SpawnTeams() {
  if (_levelInstance->PlayerTeam.CharacterSpawnPoints.empty()) {
    LogError("DESIGN ERROR -- RezararuzaLevelDefinition has to have atleast one spawn point for player team!");
    return false;
  }
  // One more than OtherTeams, for the player's team at 0. Two other teams give indices 0 to 2, and
  // team 2 is OtherTeams[1].
  _teams.assign(_levelInstance->OtherTeams.size() + 1, {});
  for (int team = 0; team < GetTeamCount(); ++team) {
    if (team >= std::ssize(TeamMaterials)) LogError("TeamMaterials has no entry for team ", team);
    auto& members = _teams[team].Members;
    for (const Ref<Transform>& point : _levelInstance->GetTeamDefinition(team).CharacterSpawnPoints) {
      // The emptiness is tested before the new member is added, so just the first character of
      // team 0 becomes the player. One member is added per spawn point and in the same order,
      // which RespawnCharacter depends on.
      members.push_back(SpawnCharacterAt(*point, team, team == 0 && members.empty()));
      if (members.size() > 1) SetupCharacterAsFollower(*members.back(), members.front());
    }
  }
  return true;
}

Ref<RezararuzaCharacter> RezararuzaLevelController::SpawnCharacterAt(const Transform& point, int teamIndex,
                                                                     bool isPlayer) {
  const Ref<RezararuzaCharacter> character =
      Copy(isPlayer ? PlayerCharacterTemplate : CharacterTemplate, point.GetPosition(), point.GetRotation(),
           &_levelInstance->GetTransform());
  character->Level = _levelInstance;
  character->TeamIndex = teamIndex;
  // The player doesn't need an entry in TeamMaterials. Anybody else whose team has none keeps the
  // material of the template.
  if (isPlayer || teamIndex < std::ssize(TeamMaterials))
    character->MainCharacterRenderer->SetSharedMaterial(isPlayer ? PlayerMaterial : TeamMaterials[teamIndex]);
  _levelInstance->AddCharacter(character);
  return character;
}

void RezararuzaLevelController::SetupCharacterAsFollower(RezararuzaCharacter& follower,
                                                         const Ref<RezararuzaCharacter>& leader) {
  follower.Interaction->CanPickupBall = follower.Interaction->CanTakeBall = false;
  // The follower must have a RezararuzaCharacterAi, as it is used unchecked. The player comes
  // first in team 0 and so is never set up as a follower.
  follower.Find<RezararuzaCharacterAi>()->FollowerOf = leader;
}

bool RezararuzaLevelController::IsAnyBallInPlay() const {
  return !_levelInstance->GetFreeBalls().empty() ||
         std::ranges::any_of(GetCharacters(), [](const auto& character) { return character->IsCarrying(); });
}

void RezararuzaLevelController::RespawnAllCharacters() {
  for (const Ref<RezararuzaCharacter>& character : GetCharacters()) RespawnCharacter(character);
}

void RezararuzaLevelController::RespawnCharacter(const Ref<RezararuzaCharacter>& character) {
  character->Interaction->DestroyBall();
  const auto& members = GetTeam(character->TeamIndex).Members;
  // The third member gets place 2 and so the third spawn point. A character missing from its team
  // would get a place past the end, for which at() throws.
  const auto place = std::ranges::find(members, character) - members.begin();
  character->RespawnAt(*character->GetMyTeamDefinition().CharacterSpawnPoints.at(place));
  if (const auto ai = character->Find<RezararuzaCharacterAi>()) ai->PickState(true);
}

void RezararuzaLevelController::Cleanup() {
  if (_levelInstance) Destroy(&_levelInstance->GetObject());
  _teams.clear();
}
