/*
 * Shows the figure's progress and bullets by listening to its events. The main controller must
 * have set up first, since each Setup here reads its PlayerInstance.
 */
#include "Games/DirareVove/DirareVoveViews.h"

using namespace engine;

DESCRIBE(DirareVoveViewBase, FIELDS(MainController, Canvas))
DESCRIBE(DirareVoveProgressView, FIELDS(Slider))
DESCRIBE(DirareVoveBulletView, FIELDS(ColoredImage))
DESCRIBE(DirareVoveBulletControllerView, FIELDS(RichTextText, BulletViewList))

void DirareVoveProgressView::Setup() {
  // Every level spawns a new figure, so the listener has to be added again each time.
  MainController->PlayerInstance->OnProgressChanged.AddListener({this, &Self::OnProgressChanged});
  OnProgressChanged(0);
  Super::Setup();
}

void DirareVoveBulletControllerView::Setup() {
  DirareVovePlayerController& player = *MainController->PlayerInstance;
  player.OnCurrentBulletCountChanged.AddListener({this, &Self::OnCurrentBulletCountChanged});
  // The figure set its count before this listener was added, so the first value is fetched.
  OnCurrentBulletCountChanged(player.GetCurrentBulletCount());
  Super::Setup();
}

void DirareVoveBulletControllerView::OnCurrentBulletCountChanged(int currentBulletCount) {
  RichTextText->SetNumber(currentBulletCount);
  // Three bullets light slots 0 to 2; bullets beyond the row show only in the number.
  for (int i = 0; i < std::ssize(BulletViewList); ++i) BulletViewList[i]->SetActive(i < currentBulletCount);
}
