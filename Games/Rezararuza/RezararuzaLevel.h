/*
 * Describes a level and runs its court: the definition sits on the level template's root with the
 * designer's settings and the live lists, and the controller outside it creates, resets and
 * destroys that instance. Team 0 is the player's throughout, and the others follow in the order of
 * OtherTeams. Many of the controller's getters just read through _levelInstance, so they need a
 * successful SpawnLevel first.
 */
#pragma once

#include "Engine/Rendering/Material.h"
#include "Games/Rezararuza/RezararuzaCourt.h"

// The root of a level's template: its teams and rules, and who and what is on its court now.
class RezararuzaLevelDefinition : public engine::Component {
 public:
  struct TeamDefinition {
    engine::Ref<RezararuzaHoop> Hoop;
    // Their number sets the size of the team, as one character is spawned for each.
    std::vector<engine::Ref<engine::Transform>> CharacterSpawnPoints;  // the leader's first
    RECORD(TeamDefinition)
  };

  engine::Ref<engine::Transform> CameraStart;
  engine::Ref<RezararuzaBallController> BallTemplate;
  // Play goes on until this many goals have fallen, even if the lead can't be caught up any more:
  // with 3, a score of 2 to 0 still leaves one round.
  int BestOfCount = 3;  // goals of all teams together
  TeamDefinition PlayerTeam;
  std::vector<TeamDefinition> OtherTeams;

  // Team 1 is OtherTeams[0]; an index beyond the last team makes at() throw.
  const TeamDefinition& GetTeamDefinition(int team) const { return team == 0 ? PlayerTeam : OtherTeams.at(team - 1); }
  const std::vector<engine::Ref<RezararuzaBallController>>& GetFreeBalls() const { return _freeBalls; }
  const std::vector<engine::Ref<RezararuzaCharacter>>& GetCharacters() const { return _characters; }

  void AddBall(const engine::Ref<RezararuzaBallController>& ball);
  // Merely forgets the ball, which destroys its own object right after this event.
  void OnPickedUp(engine::Ref<RezararuzaBallController> ball) { std::erase(_freeBalls, ball); }
  void RemoveBall(engine::Ref<RezararuzaBallController> ball);
  void AddCharacter(const engine::Ref<RezararuzaCharacter>& character) { _characters.push_back(character); }
  void SpawnRoundBalls();
  void ForceSpawnBall(const engine::Vector3& position, const engine::Vector3& velocity);

  void OnCreated() override;

 private:
  // Balls that nobody holds. A pickup takes the ball out, so carried ones have to be looked for
  // through the characters, as IsAnyBallInPlay does.
  std::vector<engine::Ref<RezararuzaBallController>> _freeBalls;
  std::vector<engine::Ref<RezararuzaCharacter>> _characters;
  std::vector<engine::Ref<RezararuzaBallCannon>> _cannons;
  COMPONENT(RezararuzaLevelDefinition, engine::Component)
};

// Builds a level with its teams, and puts characters and balls back for each round.
class RezararuzaLevelController : public engine::Component {
 public:
  struct Team {
    std::vector<engine::Ref<RezararuzaCharacter>> Members;  // the leader first
  };

  SafeEvent<int> OnBallScored;  // the team
  engine::Ref<RezararuzaCharacter> PlayerCharacterTemplate;
  engine::Ref<RezararuzaCharacter> CharacterTemplate;
  engine::Ref<engine::Material> PlayerMaterial;
  std::vector<engine::Ref<engine::Material>> TeamMaterials;

  engine::Ref<RezararuzaHoop> GetHoop() const { return _levelInstance->PlayerTeam.Hoop; }
  // Throws until SpawnTeams has filled team 0, whose first member is the player.
  engine::Ref<RezararuzaCharacter> GetPlayerInstance() const { return GetTeam(0).Members.at(0); }
  int GetBestOfCount() const { return _levelInstance->BestOfCount; }
  int GetTeamCount() const { return static_cast<int>(_teams.size()); }
  engine::Ref<engine::Transform> GetCameraStart() const { return _levelInstance->CameraStart; }
  const Team& GetTeam(int teamIndex) const { return _teams.at(teamIndex); }
  const std::vector<engine::Ref<RezararuzaCharacter>>& GetCharacters() const { return _levelInstance->GetCharacters(); }
  bool IsAnyBallInPlay() const;

  // SpawnTeams reads the instance that SpawnLevel sets, so it may be called only after that has
  // returned true.
  bool SpawnLevel();  // both are false if the level can't be played
  bool SpawnTeams();
  void RespawnBalls() { _levelInstance->SpawnRoundBalls(); }
  void RespawnAllCharacters();
  void RespawnCharacter(const engine::Ref<RezararuzaCharacter>& character);
  void RemoveBall(const engine::Ref<RezararuzaBallController>& ball) { _levelInstance->RemoveBall(ball); }
  void SetupCharacterAsFollower(RezararuzaCharacter& follower, const engine::Ref<RezararuzaCharacter>& leader);
  void Cleanup();

 private:
  // Passes the goal on, so that listeners can stay with the controller while the hoop changes with
  // each level.
  void OnBallScoredListener(int teamIndex) { OnBallScored.Invoke(teamIndex); }
  engine::Ref<RezararuzaCharacter> SpawnCharacterAt(const engine::Transform& point, int teamIndex, bool isPlayer);

  engine::Ref<RezararuzaLevelDefinition> _levelInstance;
  std::vector<Team> _teams;
  COMPONENT(RezararuzaLevelController, engine::Component)
};
