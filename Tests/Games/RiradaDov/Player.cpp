/*
 * Steers a runner over cubes that come and go with the music, and then through the doors. Win
 * waits for the game's timer, puts the finger down and asks ChooseLane for an x while on the
 * track, and NextOpening beyond its end. ChooseLane weighs the next seven rows with CubeAt and
 * IsSafe. IsSafe works out the arrival from the row alone, so it is right only while the runner
 * keeps to kSpeed from kStart.
 */
#include "Tests/Games/Player.h"

#include "Games/RiradaDov/RiradaDovFinish.h"
#include "Tests/Games/Choosing.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// Counts the beats, so it knows which cubes will be up or gone when it gets there; then it follows the doors' openings.
struct RhythmPlayer : Player {
  using Track = RiradaDovLevelDataSerializable;
  static constexpr float kSpeed = 5, kStart = -5;

  RhythmPlayer() {
    Buttons = {"Play", "Claim", "Again"};
    PortraitLevel = 1;  // the later ones have a banner
    PortraitShare = 0.5f;
  }

  static const Track::SpawnInfo* CubeAt(const Track& track, float x, int z) {
    for (const auto& cube : track.CubeInfoList)
      if (cube.Position.z == z && std::abs(cube.Position.x - x) < 0.1f) return &cube;
    return nullptr;
  }

  static bool IsSafe(const Track& track, float x, int z) {
    // Rows before and beyond the track have no cubes to stand on and count as safe.
    if (z < 0 || z >= track.TrackLength) return true;
    const auto* cube = CubeAt(track, x, z);
    // Returning the pointer as a bool makes a missing cube unsafe and a fixed one safe.
    if (!cube || !cube->Moveable) return cube;
    const auto& times = track.HurdleTimestamps[static_cast<int>(cube->Type)].Timestamps;
    // Row 10 is reached after (10 + 5) / 5 = 3 seconds, so the beats up to then are counted.
    const auto beats = std::ranges::count_if(times, [&](float time) { return time <= (z - kStart) / kSpeed; });
    // With Modulo 2 and Offset 1, three beats give 4 % 2 = 0, which is unsafe, and two beats give
    // 3 % 2 = 1, which is safe.
    return (beats + cube->Offset) % cube->Modulo != 0;
  }

  static float ChooseLane(const Track& track, const Vector3& own) {
    // Lanes are centred on x 0: a width of 5 runs from -2 to 2, a width of 2 from -0.5 to 0.5.
    const float edge = (track.TrackWidth - 1) / 2.f;
    // Taking off 0.3 keeps a row the current one until the runner is about 0.8 past its middle.
    const int here = RoundToInt(own.z - 0.3f);
    return BestOf(Steps(-edge, edge, 1), [&](float lane) {
      float worth = -0.1f * std::abs(lane - own.x);
      for (int ahead = 0; ahead < 7; ++ahead) {
        // The penalty halves with each row, from 1000 down to 15. Seven coins add less than 3, so
        // no coin is worth a fall.
        if (!IsSafe(track, lane, here + ahead)) worth -= 1000 >> ahead;
        if (const auto* cube = CubeAt(track, lane, here + ahead); cube && cube->HasCoin()) worth += 1.f / (ahead + 1);
      }
      // Looks at the lanes crossed on the way, in this row and the next. The 5000 outweighs the
      // penalties of seven unsafe rows, which add up to less than 2000, so a detour over a hole
      // loses to staying.
      for (float x = -edge; x <= edge; ++x)
        if ((x - own.x) * (x - lane) < 0 && std::abs(x - own.x) > 0.5f &&
            !(IsSafe(track, x, here) && IsSafe(track, x, here + 1)))
          worth -= 5000;
      return worth;
    });
  }

  static float NextOpening(const Vector3& own) {
    // Takes the first gate found that is no more than 0.4 behind, so this relies on the gates
    // being found in running order. After the last one the runner keeps its x.
    for (const auto& gate : FindAllInScenes<RiradaDovSubGatesBridge>())
      if (const Vector3 place = gate->GetTransform().GetPosition(); place.z > own.z - 0.4f) return place.x;
    return own.x;
  }

  void Win() override {
    const Track& track = ThisLevel::GetData<Track>();
    WaitUntil([] { return RiradaDovGameManager::Instance->GetTimer() > 0; });
    Down();
    for (Frame();; Frame()) {
      const Vector3 own = FindObjectWithTag("Player")->GetTransform().GetPosition();
      Steer(Clamp((own.z < track.TrackLength ? ChooseLane(track, own) : NextOpening(own)) - own.x, -0.25f, 0.25f), 7);
    }
  }
};

}  // namespace

PLAYER(RiradaDov, RhythmPlayer)
