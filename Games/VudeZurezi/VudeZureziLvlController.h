#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Rendering/Material.h"
#include "Games/VudeZurezi/VudeZureziCore.h"

// One trick: judges the taps while its clip plays. It stands beside the animator, whose clip calls it.
class VudeZureziLvlController : public engine::Component {
 public:
  struct SignalTime {
    std::vector<engine::Ref<engine::Transform>> RearrangeRopePivots;
    RECORD(SignalTime)
  };

  engine::Ref<engine::Animator> TrickAnimator;  // with the parameter "Speed"
  std::vector<SignalTime> SignalList;           // the rope after each RearrangeRopeRenderer
  float FailAnimationTime = 0;                  // seconds from the break to the loss
  engine::Ref<engine::Transform> YoYo;
  float TapTime = 0;  // seconds that a window is open
  engine::Ref<VudeZureziRopeRender> RopeRender;
  engine::Ref<VudeZureziYoyo> YoyoBhaviour;
  float YoyoSpin = 0;  // of its texture per second, and degrees per second of the broken rope
  engine::Ref<engine::Material> YoyoMateriaL;
  engine::Ref<engine::ParticleSystem> YoyoGlow;
  engine::Ref<engine::Texture> YoyoBluredTexture, YoyoNormalTexture;
  engine::Ref<engine::Rectangle> RadialTrans;  // the ring that flashes at a hit
  engine::Ref<engine::Image> TapImage;         // its object is active while a window is open
  engine::Ref<engine::CanvasGroup> TutCanvas;
  engine::Ref<engine::SceneObject> TutText;
  engine::Ref<engine::Animator> TutAnimator;

  void TapTimeStart();
  void AnimationDone();
  void SetSpinON() { SetSpinning(true); }
  void SetSpinOFF() { SetSpinning(false); }
  void RearrangeRopeRenderer();
  void TutStart();  // in the first level: halts the trick until a tap
  void FailedPart();

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnPhysicsStep() override;

 private:
  void Hit();
  void Miss();
  void ReleaseYoyo();
  void BreakRope();
  void SetSpinning(bool value);
  void Spin();
  engine::Routine WindowCRT();
  engine::Routine GlowCRT();
  engine::Routine TutorialCRT();

  bool _signal = false;       // the open window has had its hit
  bool _canClickBad = false;  // a tap now is a miss
  bool _interactionOff = false;
  bool _isSpining = false;
  float _spinAmount = 0;
  std::size_t _currentSignal = 0;
  engine::Vector3 _lastYoYoPos;
  engine::Ref<engine::Rigidbody> _myRigidbody;  // the yoyo's, from the break on
  engine::Ref<engine::Graphic> _radialImg;
  engine::Vector2 _radialStartSize;
  COMPONENT(VudeZureziLvlController, engine::Component)
};
