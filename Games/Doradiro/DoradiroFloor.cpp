/*
 * Lights floor tiles as the player crosses them and fades them again in the order they were lit. A
 * tile that is entered borrows a material from the pool, gives the player a shot and raises
 * OnPlayerEnteredTile, which puts it at the back of the floor's queue. FadeEnteredTile takes the
 * front one and starts its fade, which ends by handing the material back. Setup must have run
 * first, as it gives the tiles their pool, index and base material.
 */
#include "Games/Doradiro/DoradiroFloor.h"

#include "Engine/Rendering/Material.h"
#include "Games/Doradiro/DoradiroEntities.h"
#include "Games/Doradiro/DoradiroMainController.h"
#include "Games/Doradiro/DoradiroTime.h"
#include "ZidFramework/Components/MaterialSwaps.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DoradiroFloorTileController,
         FIELDS(LayerMask, MainTransform, Trigger, Renderer, FadeColorList, FadeTime, OnStartColored, OnEndColored,
                OnFadeFactorChanged),
         OPERATIONS(ActivateTrigger, FadeOut))

void DoradiroFloorTileController::Setup(const Ref<MaterialPoolController>& materialPoolController,
                                        const Ref<DoradiroFloorController>& floorController) {
  _materialPoolController = materialPoolController;
  _floorController = floorController;
}

void DoradiroFloorTileController::SetMaterial(const Ref<Material>& m) {
  // This is also the key under which the pool lends and takes back the lit material, so it must
  // not change while the tile is lit.
  _originalMaterial = m;
  Renderer->SetSharedMaterial(m);
}

Color DoradiroFloorTileController::GetLitColor() const {
  // The index wraps when there are fewer colours than materials: with 2 colours, index 2 gets
  // colour 0.
  return FadeColorList.empty() ? Color::White : FadeColorList[_myIndex % FadeColorList.size()];
}

void DoradiroFloorTileController::OnTriggerEnter(Collider& other) {
  // IsColored stays true until the fade has ended, so stepping back on a fading tile gives no
  // second shot and borrows no second material.
  if (IsColored || !_floorController || !_floorController->CanRecolorTile(*this)) return;
  const auto player = OwnerOf<DoradiroPlayerController>(other);
  if (!player || !LayerMask.Has(other.GetObject().Layer)) return;
  IsColored = true;
  OnFadeFactorChanged.Invoke(1);
  OnStartColored.Invoke();
  _pooledMaterial = _materialPoolController->GetFreeMaterial(_originalMaterial);
  _pooledMaterial->SetColor(GetLitColor());
  Renderer->SetSharedMaterial(_pooledMaterial);
  player->EnteredTrigger();
  OnPlayerEnteredTile.Invoke(this);
}

void DoradiroFloorTileController::FadeOut() {
  // A repeated call starts the fade afresh from the lit colour; the borrowed material is still
  // held, and the new run returns it.
  StopAllRoutines();
  if (IsColored) StartRoutine(FadeOutCRT());
}

Routine DoradiroFloorTileController::FadeOutCRT() {
  co_await OverPlayedTime(FadeTime, [this](float t) {
    _pooledMaterial->SetColor(Lerp(GetLitColor(), _originalMaterial->GetColor(), t));
    OnFadeFactorChanged.Invoke(1 - t);
  });
  OnFadeFactorChanged.Invoke(0);
  // The renderer lets go of the borrowed material before the pool gets it back, or this tile would
  // go on showing a material that another tile may recolour.
  Renderer->SetSharedMaterial(_originalMaterial);
  ReturnMaterial();
  IsColored = false;
  OnEndColored.Invoke();
}

void DoradiroFloorTileController::ReturnMaterial() {
  // Both the end of a fade and the tile's destruction come here; clearing the reference keeps a
  // material from being returned twice.
  if (_pooledMaterial && _materialPoolController)
    _materialPoolController->ReturnUsedMaterial(_originalMaterial, _pooledMaterial);
  _pooledMaterial = nullptr;
}

DESCRIBE(DoradiroFloorController, FIELDS(TargetController, TileBasedTimeController, MaterialPoolController))

void DoradiroFloorController::Setup() {
  EnteredTileList.clear();
  const auto tiles = TargetController->LevelInstance->FindAllInChildren<DoradiroFloorTileController>();
  const auto& materials = MaterialPoolController->MaterialList;
  const Vector3 size = tiles.empty() ? Vector3() : tiles.front()->MainTransform->GetLocalScale();
  // Without tiles the size is zero, so this one test guards the divisions by size, the modulo by
  // count and the use of the first tile below.
  if (materials.empty() || size.x * size.z == 0)
    return LogError("The floor of level ", ThisLevel::GetIndex() + 1, " needs tiles of some size, and a material");

  const auto diagonalOf = [&](const DoradiroFloorTileController& tile) {
    const Vector3 place = tile.MainTransform->GetPosition();
    return FloorToInt(place.x / size.x) + FloorToInt(place.z / size.z);
  };
  const int count = static_cast<int>(materials.size()), offset = diagonalOf(*tiles.front());
  for (const auto& tile : tiles) {
    // The remainder of a negative sum is negative, so count is added and the remainder taken
    // again: a sum of -5 with 3 materials gives -2, then 1.
    const int index = ((diagonalOf(*tile) + offset) % count + count) % count;
    tile->FadeTime = TileBasedTimeController->TimeScaleFadeDuration;
    tile->Setup(MaterialPoolController, this);
    tile->OnPlayerEnteredTile.AddListener({this, &Self::OnPlayerEnteredTile});
    tile->ActivateTrigger();
    tile->SetIndex(index);
    tile->SetMaterial(materials[index]);
  }
  ThisLevel::Run(this, CRT());
}

Routine DoradiroFloorController::CRT() {
  // Until the next frame CanRecolorTile refuses, so contacts reported during setup light nothing
  // and give no shot.
  co_await NextFrame();
  _canRecolorTiles = true;
}

void DoradiroFloorController::FadeEnteredTile() {
  if (EnteredTileList.empty()) return;
  // A tile that no longer exists is skipped but still removed, and uses up this call.
  if (EnteredTileList.front()) EnteredTileList.front()->FadeOut();
  EnteredTileList.pop_front();
}
