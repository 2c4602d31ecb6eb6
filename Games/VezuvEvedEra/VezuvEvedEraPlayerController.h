#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/PrimaryPointer.h"

class GenericRagdoll;
class VezuvEvedEraAnimatorController;

// The bather, from the start to its photo. It knows what it meets by the triggers' tags:
//
//   GameController  hot sand    Water     water        Platform  a coin
//   Ground          a slide     Sand      oil          Obstacle  knocks it over
//   Finish          the finish  Death     sunscreen    Waypoint  an item, named ..._Head or ..._Sandals
class VezuvEvedEraPlayerController : public engine::Component {
 public:
  engine::Ref<VezuvEvedEraAnimatorController> AnimationController;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<GenericRagdoll> Ragdoll;

  float Speed = 0;  // all four in newtons forwards
  float SpeedNormal = 0;
  float SpeedSlide = 0;
  float WithoutSandalsSpeedReduction = 0;
  float DragNormal = 0;
  float DragSlide = 0;
  float SwerveFactor = 0;    // metres towards -x for a pixel to the right: below 0 for a camera behind it
  engine::Vector2 LRbounds;  // of x
  bool CanMove = false;
  bool IsControlable = false;
  engine::Ref<engine::Transform> CamHolder;  // the camera begins there, and follows its z

  float SunBurnMaxLvl = 0;
  float SunBurnPerSec = 0;
  float SunBurnLvl = 0;
  float WaterPickUp = 0;  // the burn that it takes away
  engine::Ref<engine::Image> SunburnSlider;
  engine::Color SunburnColorStart, SunburnColorEnd;  // of the bar and the skin
  engine::Ref<engine::Material> Skin, HeadSkin;

  float OilBuffTime = 0;  // both in seconds, rounded up
  float CremeBuffTime = 0;
  engine::Ref<engine::Image> OilBuffIcon, SunScreenBuffIcon;
  engine::Ref<engine::SceneObject> LSandals, DSandals;
  engine::Ref<engine::Transform> Head;
  int Money = 0;
  int MoneyAmount = 0;  // for a coin
  engine::Ref<engine::Label> MoneyTxt;

  engine::Ref<engine::Transform> CameraRotationMount;   // turns about the runner
  engine::Ref<engine::Transform> CameraPhotoshotMount;  // its child, which the camera keeps to in the shoot
  float CameraRotationSpeed = 0;                        // both in degrees per second
  engine::Vector2 RotationSpeedMinMax;
  float CameraDistance = 0;  // both in metres
  engine::Vector2 DistanceMinMax;
  engine::Ref<engine::RenderTexture> PhotoSprite;
  engine::Ref<engine::Transform> PhotoTrans;  // below CameraPhotoshotMount
  engine::Ref<engine::Material> PhotoMaterial;
  engine::Ref<engine::Canvas> MainCanvas, PhotoshotCanvas;
  engine::Ref<engine::Image> BlitzEffect;

  void RemoveBuff();
  engine::Routine BuffTime(int buff);  // 0: oil, 1: sunscreen
  void GameOver();
  void GameWon();  // as the finish line does: the win itself follows the photo

  engine::Routine PhotoshotPrep();
  engine::Routine PhotoshotSim();
  engine::Routine TakePhoto();

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  enum Buff { kOil, kSunscreen };

  void Swerve();
  void Burn();
  void SetOnSlide(bool isOnSlide);
  void SetSandalsOn(bool areOn);
  void Meet(engine::SceneObject& thing);
  void Wear(engine::SceneObject& item);
  void StartBuff(Buff buff);

  void PreparePhoto();
  void CircleCamera();

  engine::Ref<engine::Transform> _camera;
  RelativeDrag _drag;
  bool _isON = false;  // the run: neither lost nor past the finish
  bool _isDed = false;
  bool _isOnSlide = false;
  bool _hasSandalsON = false;
  bool _hasEnteredHotSand = false;
  bool _hasOilBuff = false;
  bool _hasSunScreenBuff = false;
  float _currentOilBuffTime = 0;
  float _currentCremeBuffTime = 0;
  engine::RoutineHandle _buffCRT;

  engine::Ref<engine::Camera> _photoCamera;
  engine::Vector3 _lastVelocity;  // at the finish
  bool _isPhotoshotON = false;    // it waits for the tap
  engine::RoutineHandle _photoshopEmulatorCRT;
  engine::Tween _rotation;
  engine::Tween _distance;
  COMPONENT(VezuvEvedEraPlayerController, engine::Component)
};
