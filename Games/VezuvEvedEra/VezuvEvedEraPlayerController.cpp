/*
 * Runs the bather from the start to the finish, where the photo routines take over. Frame updates
 * steer it and raise its burn, physics steps push it forwards, and triggers change the state that
 * both read: slide, hot sand, sandals and buffs. _isON covers the run itself and gates burning and
 * the following camera. Falling also sets _isDed, which shuts out further triggers and pushes,
 * whereas the finish leaves it unset so that the figure stays animated for the shoot.
 */
#include "Games/VezuvEvedEra/VezuvEvedEraPlayerController.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "Games/VezuvEvedEra/VezuvEvedEraCore.h"
#include "Games/VezuvEvedEra/VezuvEvedEraFigure.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(VezuvEvedEraPlayerController,
         FIELDS(AnimationController, MyRigidbody, Ragdoll, Speed, SpeedNormal, SpeedSlide, WithoutSandalsSpeedReduction,
                DragNormal, DragSlide, SwerveFactor, LRbounds, CanMove, IsControlable, CamHolder),
         FIELDS(SunBurnMaxLvl, SunBurnPerSec, SunBurnLvl, WaterPickUp, SunburnSlider, SunburnColorStart,
                SunburnColorEnd, Skin, HeadSkin, OilBuffTime, CremeBuffTime, OilBuffIcon, SunScreenBuffIcon, LSandals,
                DSandals, Head, Money, MoneyAmount, MoneyTxt),
         FIELDS(CameraRotationMount, CameraPhotoshotMount, CameraRotationSpeed, RotationSpeedMinMax, CameraDistance,
                DistanceMinMax, PhotoSprite, PhotoTrans, PhotoMaterial, MainCanvas, PhotoshotCanvas, BlitzEffect),
         OPERATIONS(RemoveBuff, GameOver, GameWon))

void VezuvEvedEraPlayerController::OnFirstFrame() {
  _camera = VezuvEvedEraCore::Instance->Camera;
  _camera->SetPositionAndRotation(CamHolder->GetPosition(), CamHolder->GetRotation());
  _isON = true;
  // Needs _camera, which is set above, to find its lens.
  PreparePhoto();
  RemoveBuff();
}

void VezuvEvedEraPlayerController::OnFrame() {
  Swerve();
  if (_isON) Burn();
  if (_isPhotoshotON) CircleCamera();
}

void VezuvEvedEraPlayerController::Swerve() {
  const float pixels = _drag.TakePixels().x;
  if (pixels == 0 || !IsControlable || !GameplayManager::Instance->IsInGameplay()) return;
  Vector3 place = MyRigidbody->GetPosition();  // its transform lags behind, and would hold it back
  // With a factor of -0.01, 50 pixels to the right add 0.5 to x; from 1.8 with a right bound of 2
  // that stops at 2.
  place.x = Clamp(place.x - pixels * SwerveFactor, LRbounds.x, LRbounds.y);
  MyRigidbody->SetPosition(place);
}

// Sunscreen stops the burn from rising but doesn't lower it. A slide without oil fails at the next
// check, whatever the burn. Reaching the maximum exactly is still survived, and a failure returns
// before the bar and skin are updated.
void VezuvEvedEraPlayerController::Burn() {
  if (!_hasSunScreenBuff) SunBurnLvl += SunBurnPerSec * Time::Step;
  if (SunBurnLvl > SunBurnMaxLvl || (_isOnSlide && !_hasOilBuff)) {
    AnimationController->FellDown();
    return GameOver();
  }
  SunburnSlider->FillAmount = InverseLerp(0.f, SunBurnMaxLvl, SunBurnLvl);
  SunburnSlider->Color = Lerp(SunburnColorStart, SunburnColorEnd, SunburnSlider->FillAmount);
  Skin->SetColor(SunburnSlider->Color);
  HeadSkin->SetColor(SunburnSlider->Color);
}

void VezuvEvedEraPlayerController::OnPhysicsStep() {
  if (_isDed) return;
  // Bare feet on hot sand move the legs faster but push less: at 5 metres per second the animator
  // gets 6 instead of 2.
  const bool isHopping = _hasEnteredHotSand && !_hasSandalsON;
  AnimationController->SetAnimatorSpeed(MyRigidbody->GetVelocity().Length() * (isHopping ? 1.2f : 0.4f));
  if (CanMove) MyRigidbody->AddForce(Vector3::Forward * (isHopping ? Speed - WithoutSandalsSpeedReduction : Speed));
}

void VezuvEvedEraPlayerController::OnLateFrame() {
  if (!_isON) return;
  const Vector3 place = _camera->GetPosition();
  // Follows z alone, and only during the run; afterwards the photo routines place the camera.
  _camera->SetPosition({place.x, place.y, CamHolder->GetPosition().z});
}

void VezuvEvedEraPlayerController::OnTriggerEnter(Collider& other) {
  if (_isDed) return;  // who has fallen may still skid into something
  const std::string& tag = other.GetObject().Tag;
  if (tag == "GameController") {
    _hasEnteredHotSand = true;
    if (!_hasSandalsON) AnimationController->EnterSandstorm();
  } else if (tag == "Ground") {
    SetOnSlide(true);
  } else if (tag == "Finish") {
    GameWon();
  } else {
    Meet(other.GetObject());
  }
}

void VezuvEvedEraPlayerController::OnTriggerExit(Collider& other) {
  if (_isDed) return;
  const std::string& tag = other.GetObject().Tag;
  if (tag == "Ground") {
    SetOnSlide(false);
  } else if (tag == "GameController") {
    // One trigger leads both into and out of the hopping, so it must fire only if the hopping is
    // still on. That is read from the sandals, so they come off last; a pair serves for one
    // stretch of sand.
    if (!_hasSandalsON) AnimationController->EnterSandstorm();
    _hasEnteredHotSand = false;
    SetSandalsOn(false);
  }
}

// Only drag, force and animation change here. Whether the runner stays up is for Burn to decide,
// from _isOnSlide and the oil.
void VezuvEvedEraPlayerController::SetOnSlide(bool isOnSlide) {
  _isOnSlide = isOnSlide;
  MyRigidbody->Drag = isOnSlide ? DragSlide : DragNormal;
  Speed = isOnSlide ? SpeedSlide : SpeedNormal;
  if (isOnSlide) {
    AnimationController->Slide();
  } else {
    AnimationController->Walk();
  }
}

void VezuvEvedEraPlayerController::SetSandalsOn(bool areOn) {
  _hasSandalsON = areOn;
  LSandals->SetActive(areOn);
  DSandals->SetActive(areOn);
}

void VezuvEvedEraPlayerController::Meet(SceneObject& thing) {
  if (thing.Tag == "Water") {
    // Stops at zero: a burn of 10 less 30 gives 0, not a reserve against later sun.
    SunBurnLvl = std::max(0.f, SunBurnLvl - WaterPickUp);
    Destroy(&thing);
  } else if (thing.Tag == "Waypoint") {
    Wear(thing);
  } else if (thing.Tag == "Platform") {
    Money += MoneyAmount;
    MoneyTxt->SetNumber(Money);
    Destroy(&thing);
  } else if (thing.Tag == "Sand" || thing.Tag == "Death") {
    StartBuff(thing.Tag == "Sand" ? kOil : kSunscreen);
    Destroy(&thing);
  } else if (thing.Tag == "Obstacle") {
    MyRigidbody->SetVelocity({});
    Ragdoll->Die();
    GameOver();
  }
}

void VezuvEvedEraPlayerController::Wear(SceneObject& item) {
  std::string kind;
  if (const std::size_t mark = item.Name.find('_'); mark != std::string::npos) {
    // Takes what lies between the first two underscores, so Item_Head_2 gives Head. Without a
    // second one the length is huge and substr stops at the end, so Item_Sandals gives Sandals. A
    // name with no underscore leaves the kind empty and ends in the error below.
    kind = item.Name.substr(mark + 1, item.Name.find('_', mark + 1) - mark - 1);
    LogInfo("Picked obj: ", kind);
  }
  if (kind == "Head" && item.GetTransform().GetChildCount() > 0) {
    const Ref<Transform> hat = item.GetTransform().GetChild(0);
    // Taken out of the item, which is switched off at the end and would hide the hat with it.
    hat->SetParent(GetTransform().GetParent());
    hat->GetObject().Add<VezuvEvedEraCopyPosAndRot>()->CopiedTransform = Head;
  } else if (kind == "Sandals") {
    // Has to precede SetSandalsOn, which changes the flag tested here.
    if (_hasEnteredHotSand && !_hasSandalsON) AnimationController->EnterSandstorm();  // the hopping ends
    SetSandalsOn(true);
  } else {
    LogError("Invalid asset name", item.Name);
  }
  item.SetActive(false);
}

// Clearing first means that one buff replaces the other, and that a second helping of the same one
// starts its full time again.
void VezuvEvedEraPlayerController::StartBuff(Buff buff) {
  RemoveBuff();
  _buffCRT = StartRoutine(BuffTime(buff));
}

Routine VezuvEvedEraPlayerController::BuffTime(int buff) {
  if (buff == kOil || buff == kSunscreen) {
    const bool isOil = buff == kOil;
    (isOil ? _hasOilBuff : _hasSunScreenBuff) = true;
    (isOil ? OilBuffIcon : SunScreenBuffIcon)->GetObject().SetActive(true);
    float& left = isOil ? _currentOilBuffTime : _currentCremeBuffTime;
    // Counts in whole seconds through the reference, so the field itself runs down. A time of 2.5
    // passes 2.5, 1.5 and 0.5, and so lasts 3 seconds.
    for (left = isOil ? OilBuffTime : CremeBuffTime; left > 0; --left) co_await Seconds(1);
  }
  RemoveBuff();
}

// Serves as the reset at the start, before a new buff and at the end of BuffTime. In that last
// case the routine it stops is the one calling it, so BuffTime does nothing after it.
void VezuvEvedEraPlayerController::RemoveBuff() {
  _hasOilBuff = _hasSunScreenBuff = false;
  OilBuffIcon->GetObject().SetActive(false);
  SunScreenBuffIcon->GetObject().SetActive(false);
  StopRoutine(_buffCRT);
}

void VezuvEvedEraPlayerController::GameOver() {
  _isON = CanMove = IsControlable = false;
  _isDed = true;
  GameplayManager::Instance->GameOver();
}

void VezuvEvedEraPlayerController::GameWon() {
  // A second touch of the finish must not start another shoot.
  if (!_isON) return;
  _isON = CanMove = IsControlable = false;
  StartRoutine(PhotoshotPrep());
}
