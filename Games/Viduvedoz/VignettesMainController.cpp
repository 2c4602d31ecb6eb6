/*
 * Runs a level of things that are turned one after another. Setup copies the usable things and
 * their icons into parallel lists, spawns the first thing and builds the buttons. Input callbacks
 * pass drags to _currentItem, whose OnTargetRotMatched either wins the level or starts two
 * routines: one swaps in the next thing under a flash, the other lights its icon. While
 * _currentItem is disabled, drags are dropped and the icon routine leaves its button alone.
 * CustomUpdate tints the background from the item's warmth.
 */
#include "Games/Viduvedoz/VignettesMainController.h"

#include "Engine/Interface/Graphic.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_Vignettes, FIELDS(LevelItemTemplates, LevelItemIcons))
DESCRIBE(LevelDataSO_Vignettes, FIELDS(LevelDataSerializable))
DESCRIBE(VignettesMainController,
         FIELDS(InputManager, ItemSelectCanvas, ItemSelectButtonContainer, Background, OutlineMaterial,
                BackgroundColorsTexture, _iconAppearWaitTime, _itemFadePerSecond, _itemMatchHapticType))

namespace {

// The rotation of a thing at which that child of it looks at the camera.
Quaternion FacingWithChild(const Transform& thing, int child) {
  // The thing's own rotation cancels out, which leaves the inverse of the child's local rotation
  // and half a turn. For a child at 90 degrees about y the result is 90, and 90 + 90 = 180 makes
  // it look along -Forward.
  return (thing.GetChild(child)->GetRotation() * Quaternion::Euler(0, 180, 0)).Inverse() * thing.GetRotation();
}

}  // namespace

void VignettesMainController::OnCreated() {
  _backgroundRenderer = Background->Find<MeshRenderer>();
  InputManager->OnDragPressed.AddListener({this, &Self::OnDragPressed});
  InputManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragChanged});
}

void VignettesMainController::Setup() {
  Super::Setup();
  ReadLevel();
  if (_levelItems.empty()) return LogError("Level ", ThisLevel::GetIndex() + 1, " has nothing to turn");
  GoToItem(0);
  ThisLevel::Show(ItemSelectCanvas);
  MakeIcons();
  SetGradients();
}

void VignettesMainController::ReadLevel() {
  const auto& level = ThisLevel::GetData<LevelDataSerializable_Vignettes>();
  for (std::size_t i = 0; i < level.LevelItemTemplates.size(); ++i) {
    const Ref<SceneObject>& thing = level.LevelItemTemplates[i];
    if (!thing || thing->GetTransform().GetChildCount() < 2) {
      LogError("Thing ", i + 1, " of the level lacks its start and its solution, and is left out");
      continue;
    }
    _levelItems.push_back(thing);
    // A missing icon still takes a place, so that one index serves for the thing, its icon and its
    // button.
    _levelItemIcons.push_back(i < level.LevelItemIcons.size() ? level.LevelItemIcons[i] : nullptr);
    if (!_levelItemIcons.back()) LogWarning(thing->Name, " has no icon");
  }
}

void VignettesMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  _levelItems.clear();
  _levelItemIcons.clear();
  _itemSelectButtons.clear();
  // With no item, drags and the background do nothing until the next Setup. _gradientIndex is
  // kept, so that Setup goes on from the colours reached.
  _currentItem = nullptr;
  _itemIndex = 0;
}

// ---------------------------------------------------------------------------------------------------------- the things

bool VignettesMainController::CanTurn() const {
  return GameplayManager::Instance->IsInGameplay() && _currentItem && _currentItem->IsEnabled();
}

void VignettesMainController::OnDragPressed(Vector3 pressPosition) {
  if (CanTurn()) _currentItem->OnDragPressed(pressPosition);
}

void VignettesMainController::OnDragChanged(Vector3 deltaMove) {
  if (!CanTurn()) return;
  // On a screen of 1000 by 2000 pixels, 8 pixels either way make 1, and beyond 48 a drag along one
  // axis turns the thing no faster.
  _currentItem->OnDragChanged(
      {deltaMove.x * 100 / (0.8f * Screen::Width), deltaMove.y * 100 / (0.4f * Screen::Height), deltaMove.z});
}

void VignettesMainController::GoToItem(int buttonIndex) {
  _itemIndex = buttonIndex;
  InstantiateNewItem();
  _currentItem->MaxColdAngle = _currentItem->GetAngleToSolution();
}

void VignettesMainController::InstantiateNewItem(std::optional<Quaternion> inRotation) {
  if (_currentItem) {
    // Disabled and hidden first, the old thing leaves play and sight at once, whenever Destroy
    // does its work.
    _currentItem->SetEnabled(false);
    _currentItem->GetObject().SetActive(false);
    Destroy(&_currentItem->GetObject());
  }
  const Ref<SceneObject> thing = _levelItems.at(_itemIndex);
  const Quaternion rotation = inRotation.value_or(FacingWithChild(thing->GetTransform(), 0));
  _currentItem = ThisLevel::Spawn(thing, Vector3(0, -0.4f, 0), rotation)->Add<VignettesItem>();
  // This goal holds for a thing that starts out matched. Otherwise the item puts its own goal here
  // once it is near.
  _currentItem->TargetMatchRotation = FacingWithChild(thing->GetTransform(), 1);
  _currentItem->OnTargetRotMatched.AddListener({this, &Self::OnTargetRotMatched});
}

void VignettesMainController::OnTargetRotMatched() {
  if (!GameplayManager::Instance->IsInGameplay()) return;  // it says so again after the pause
  if (IsLast(_itemIndex)) {
    // An enabled item would raise the event again in the next frame, and the level would be won
    // twice.
    _currentItem->SetEnabled(false);
    ItemSelectCanvas->SetEnabled(false);
    return GameplayManager::Instance->GameWon();
  }
  ++_itemIndex;
  VibrationManager::Instance->Vibrate(_itemMatchHapticType);
  ThisLevel::Run(this, RevealNextItemCRT());
  ThisLevel::Run(this, RevealItemIconCRT(_itemIndex));
}

Routine VignettesMainController::RevealNextItemCRT() {
  // The new thing takes over the rotation in which the old one settled. The argument is a copy, so
  // it outlives the old item, which is destroyed inside the call.
  InstantiateNewItem(_currentItem->TargetMatchRotation);
  _currentItem->SetEnabled(false);
  EnableIcons(false);
  co_await FlashCRT();
  _currentItem->SetEnabled(true);
  // Solved at index 2, the background heads for column 3. Index 3 then has column 3 at warmth 1,
  // so the new thing starts from the same colours. After 7 comes 0.
  _gradientIndex = (_gradientIndex + 1) % GradientsCount;
  SetGradients();
  _currentItem->MaxColdAngle = _currentItem->GetAngleToSolution();
  _currentItem->TargetOrientationMatched = IsLast(_itemIndex);
  EnableIcons(!IsLast(_itemIndex));
}

Routine VignettesMainController::FlashCRT() {
  const Ref<SceneObject> flash = ThisLevel::Spawn(Ref<SceneObject>(&_currentItem->GetObject()));
  flash->Find<VignettesItem>()->SetEnabled(false);
  // Fading a copy leaves the shared OutlineMaterial as it was, and one glow in every slot fades
  // the renderer's parts together.
  const Ref<Material> glow = OutlineMaterial->Copy();
  if (const auto renderer = flash->Find<MeshRenderer>()) std::ranges::fill(renderer->Materials, glow);
  const auto show = [&](float opacity) {
    for (const char* name : {"_Color", "_outlineColor"}) {
      Color color = glow->GetColor(name);
      color.a = opacity;
      glow->SetColor(name, color);
    }
  };
  // A rate of 4 makes 0.25 s up and as much down. A rate of 0 gives no fade time instead of a
  // division by zero.
  const float seconds = _itemFadePerSecond > 0 ? 1 / _itemFadePerSecond : 0;
  co_await Glide(seconds, [&](float t) { show(t); });
  co_await NextFrame();
  co_await Glide(seconds, [&](float t) { show(1 - t); });
  Destroy(flash);
}

// ----------------------------------------------------------------------------------------------------------- the icons

void VignettesMainController::MakeIcons() {
  for (int i = 0; i < std::ssize(_levelItems); ++i) {
    const Ref<SceneObject> icon =
        ThisLevel::Own(NewObject(Join("Icon_", i), &ItemSelectButtonContainer->GetTransform()));
    icon->FindOrAdd<Rectangle>();
    const Ref<Image> image = icon->Add<Image>();
    image->Sprite = _levelItemIcons[i];
    image->Color = i == 0 ? Color::White : Color::Black;
    const Ref<Button> button = icon->Add<Button>();
    button->OnClick.AddListener({this, [this, i] { GoToItem(i); }});
    button->SetEnabled(i == 0);
    _itemSelectButtons.push_back(button);
  }
}

void VignettesMainController::EnableIcons(bool areEnabled) {
  for (const Ref<Button>& button : _itemSelectButtons) button->SetEnabled(areEnabled);
}

Routine VignettesMainController::RevealItemIconCRT(int itemIndex) {
  const Ref<Button> button = _itemSelectButtons[itemIndex];
  const Ref<Image> image = button->Find<Image>();
  // The icon is white already when the player has gone back, say from thing 2 to thing 0, and
  // solves thing 0 again.
  if (image->Color == Color::White) co_return;
  co_await Glide(_iconAppearWaitTime, [&](float t) { image->Color = Lerp(Color::Black, Color::White, t); });
  if (!IsLast(itemIndex) && _currentItem->IsEnabled())
    button->SetEnabled(true);  // a flash that still runs does it later
}

// ------------------------------------------------------------------------------------------------------ the background

void VignettesMainController::SetGradients() {
  const auto ofRow = [this](int row) {
    const Texture& table = *BackgroundColorsTexture;
    return Gradient{
        {{table.GetPixel((_gradientIndex + 1) % GradientsCount, row), 0}, {table.GetPixel(_gradientIndex, row), 1}},
        {{1, 0}}};
  };
  _topColorGradient = ofRow(1);
  _bottomColorGradient = ofRow(0);
}

void VignettesMainController::CustomUpdate() {
  if (!_currentItem) return;
  const Ref<Material> material = _backgroundRenderer->GetMaterial();
  const auto drift = [&](const char* name, const Gradient& gradient) {
    // Covers a share of Time::Step of what is left, 2% in a step of 0.02 s, so a jump in warmth
    // shows as a slow change.
    material->SetColor(name,
                       Lerp(material->GetColor(name), gradient.Evaluate(_currentItem->GradientLerpFactor), Time::Step));
  };
  drift("_TopColor", _topColorGradient);
  drift("_BottomColor", _bottomColorGradient);
}
