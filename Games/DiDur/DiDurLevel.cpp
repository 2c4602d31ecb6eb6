/*
 * Decides what a stop brings and changes the roadside between day and night. Draw answers from the
 * preset stops first and from chance after them. SetDayProgress hands the old and the new progress
 * to RefreshMaterials, which notes the slots it changes so that RestoreDayMaterials can undo just
 * those.
 */
#include "Games/DiDur/DiDurLevel.h"

#include <utility>

using namespace engine;

// The size is fixed: with fewer names the rest would be null pointers, with more it wouldn't
// compile.
const std::array<const char*, 100> LevelDataSerializable_DiDur::MaleNames{
    "Aaron",   "Adam",    "Adrian",  "Alan",   "Albert",  "Alex",    "Andrew",  "Anthony", "Arthur", "Austin",
    "Barry",   "Ben",     "Bernard", "Bill",   "Bob",     "Brandon", "Brian",   "Bruce",   "Caleb",  "Carl",
    "Charles", "Chris",   "Colin",   "Connor", "Craig",   "Daniel",  "David",   "Dean",    "Dennis", "Derek",
    "Donald",  "Douglas", "Dylan",   "Edward", "Eric",    "Ethan",   "Eugene",  "Evan",    "Felix",  "Frank",
    "Fred",    "Gabriel", "Gary",    "George", "Gordon",  "Graham",  "Greg",    "Harold",  "Harry",  "Henry",
    "Howard",  "Hugo",    "Ian",     "Isaac",  "Jack",    "Jacob",   "James",   "Jason",   "Jeff",   "Jeremy",
    "Joe",     "John",    "Jordan",  "Joshua", "Justin",  "Keith",   "Kenneth", "Kevin",   "Kyle",   "Larry",
    "Leo",     "Liam",    "Louis",   "Luke",   "Mark",    "Martin",  "Matthew", "Michael", "Nathan", "Neil",
    "Nick",    "Noah",    "Oliver",  "Oscar",  "Patrick", "Paul",    "Peter",   "Philip",  "Ralph",  "Ray",
    "Richard", "Roger",   "Ryan",    "Sam",    "Scott",   "Simon",   "Steve",   "Thomas",  "Victor", "Walter"};

DESCRIBE(LevelDataSerializable_DiDur,
         FIELDS(LevelTemplate, StopCount, PresetStops, ChanceToDisobeyCommands, ChanceIsCriminal, AvailableDrivers))

bool LevelDataSerializable_DiDur::Draw(int stop, float chance, bool StopDefinition::*preset) const {
  // The random value is drawn even if a preset decides. With two presets, stop 2 reads
  // PresetStops[1], while stop 3, and also 0, before any car was stopped, go by chance.
  const bool byChance = Random::Value() < chance;
  return stop >= 1 && stop <= std::ssize(PresetStops) ? PresetStops[stop - 1].*preset : byChance;
}

DESCRIBE(DiDurLevelDefinition, FIELDS(OverviewCamera, PoliceCarTransform, Lanes, ChaseLanes, StopPosition,
                                      InspectionPoint, DayMaterial, NightMaterial))

void DiDurLevelDefinition::SetDayProgress(float value) { RefreshMaterials(std::exchange(_dayProgress, value), value); }

void DiDurLevelDefinition::RefreshMaterials(float oldValue, float value) {
  // A step from 0.4 to 0.6 gets past this line; one from 0.6 to 0.8, or back to 0, doesn't. The
  // way back is RestoreDayMaterials.
  if (oldValue >= 0.5f || value <= 0.5f || !DayMaterial) return;
  for (const Ref<MeshRenderer>& renderer : FindAllInChildren<MeshRenderer>())
    for (int slot = 0; slot < std::ssize(renderer->Materials); ++slot) {
      // Slots that had another material, even NightMaterial itself, aren't noted and so are never
      // turned to day.
      if (renderer->GetSharedMaterial(slot) != DayMaterial) continue;
      renderer->SetSharedMaterial(NightMaterial, slot);
      _nightSlots.emplace_back(renderer, slot);
    }
}

void DiDurLevelDefinition::RestoreDayMaterials() {
  // The exchange empties the list, so a second call does nothing. Renderers that were destroyed
  // since are skipped.
  for (const auto& [renderer, slot] : std::exchange(_nightSlots, {}))
    if (renderer) renderer->SetSharedMaterial(DayMaterial, slot);
}

DESCRIBE(LevelDataSerializable_DiDur::StopDefinition, FIELDS(WillRunAway, IsWanted))
DESCRIBE(LevelDataSO_DiDur, FIELDS(LevelDataSerializable))
DESCRIBE(DiDurDayProgressView, FIELDS(Canvas, _slider))
