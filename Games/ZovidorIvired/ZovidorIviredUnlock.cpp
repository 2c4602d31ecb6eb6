/*
 * Shows after a win how far the player has come towards the next monster. OnGameWon picks that
 * monster from the level's index, works out the percentage before and after this win, and starts
 * two routines side by side, one for the picture and one for the number. Both wait one second and
 * glide for one, so a change to one timing must be made in the other too.
 */
#include "Games/ZovidorIvired/ZovidorIviredUnlock.h"

#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Translated.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(MonsterData, FIELDS(MonsterImage, MonsterBackground, MonsterName))
DESCRIBE(ZovidorIvired_MonsterUnlockController,
         FIELDS(Monsters, MonsterUnlockLvl, MonsterBackground, MonsterPicture, UnlockPercent, MonsterName,
                UnlockProgressCanvasGroup, UnlockedMonsterCanvasGroup),
         OPERATIONS(OnGameWon))

// Anew at each win, for the player may leave the screen before its show has ended.
bool ZovidorIvired_MonsterUnlockController::ChooseMonster() {
  // Stops at the shorter list, so an index chosen here is valid in both.
  const int count = static_cast<int>(std::min(Monsters.size(), MonsterUnlockLvl.size()));
  for (_currentMonsterUnlockIndex = 0; _currentMonsterUnlockIndex < count; ++_currentMonsterUnlockIndex)
    if (MonsterUnlockLvl[_currentMonsterUnlockIndex] > ThisLevel::GetIndex()) return true;
  GetObject().SetActive(false);
  return false;
}

float ZovidorIvired_MonsterUnlockController::GetProgress(int levelsWon) const {
  // Counts from the previous unlock. With unlock levels 3 and 7, a win at index 4 goes from (4 -
  // 3) / 4, 25 percent, to 50. Equal neighbours would make the divisor 0.
  const int index = _currentMonsterUnlockIndex, first = index > 0 ? MonsterUnlockLvl[index - 1] : 0;
  return 100.f * static_cast<float>(levelsWon - first) / static_cast<float>(MonsterUnlockLvl[index] - first);
}

void ZovidorIvired_MonsterUnlockController::OnGameWon() {
  if (!ChooseMonster()) return;
  MonsterBackground->Sprite = Monsters[_currentMonsterUnlockIndex].MonsterBackground;
  MonsterPicture->Sprite = Monsters[_currentMonsterUnlockIndex].MonsterImage;
  ShowUnlocked(false);
  const float from = GetProgress(ThisLevel::GetIndex()), to = GetProgress(ThisLevel::GetIndex() + 1);
  // Routines left from an earlier win would go on writing the same fill and text.
  StopAllRoutines();
  StartRoutine(ProgressBarFillCRT(from, to));
  StartRoutine(ProgressTextChangeCRT(static_cast<int>(from), static_cast<int>(to)));
}

void ZovidorIvired_MonsterUnlockController::ShowUnlocked(bool isUnlocked) {
  UnlockProgressCanvasGroup->Alpha = isUnlocked ? 0 : 1;
  UnlockedMonsterCanvasGroup->Alpha = isUnlocked ? 1 : 0;
}

Routine ZovidorIvired_MonsterUnlockController::ProgressBarFillCRT(float from, float to) {
  MonsterPicture->FillAmount = from / 100;
  co_await Seconds(1);
  co_await Glide(1, [&](float t) { MonsterPicture->FillAmount = Lerp(from, to, t) / 100; });
  co_await Seconds(0.5f);
  // Compared with a little less than 100, so that float rounding can't withhold the unlock.
  if (to <= 99.9f) co_return;
  ShowUnlocked(true);
  MonsterName->Text = Translated(Monsters[_currentMonsterUnlockIndex].MonsterName);
}

Routine ZovidorIvired_MonsterUnlockController::ProgressTextChangeCRT(int from, int to) {
  UnlockPercent->Text = Join(from, "%");
  co_await Seconds(1);
  co_await Glide(1, [&](float t) {
    UnlockPercent->Text = Join(static_cast<int>(Lerp(static_cast<float>(from), static_cast<float>(to), t)), "%");
  });
}
