#pragma once

#include <string>
#include <vector>

#include "Engine/Platform/Haptics.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/StoredValues.h"

namespace engine {
class Toggle;
}

// The one way to the phone's motor: it obeys the player's switch.
class VibrationManager : public engine::Component {
 public:
  inline static Singleton<VibrationManager> Instance;
  static constexpr const char* PPKey_CanUseVibration = "PPKey_CanUseVibration";

  StoredValue<bool> CanUseVibration{PPKey_CanUseVibration, true};
  bool EditorLogVibrationsWhileEnabled = false;
  bool EditorLogVibrationsWhileDisabled = true;

  void Vibrate(engine::HapticKind kind);
  void VibrateWarning() { Vibrate(engine::HapticKind::Warning); }
  // Rest and motion by turns, in milliseconds, with strengths of 0 to 255. The phone's motor takes the second form.
  void VibrateAdvancedHapticPattern(const std::string& iosJson, const std::vector<long long>& androidPattern,
                                    const std::vector<int>& androidAmplitudes, bool fallbackOldiOS);
  void VibrateContinuous(float intensity, float sharpness, float duration, bool fallbackOldiOS);  // 0 to 1; seconds
  void StopVibrateContinous();

  void SetCanUseVibration(bool value) { CanUseVibration = value; }
  void Load() { CanUseVibration.Load(); }
  void Save() { CanUseVibration.Save(); }

  void OnCreated() override { Instance = this; }

 private:
  bool _isVibratingContinuously = false;
  COMPONENT(VibrationManager, engine::Component)
};

// Lets the player feel how the level goes.
class VibrationBridge : public engine::Component {
 public:
  bool VibrateOnLifeLost = true;  // but not the last one
  engine::HapticKind LifeLostHapticType = engine::HapticKind::Warning;
  bool VibrateOnGameOver = true;
  engine::HapticKind GameOverHapticType = engine::HapticKind::Failure;
  bool VibrateOnGameWon = true;
  engine::HapticKind GameWonHapticType = engine::HapticKind::Success;

  void OnFirstFrame() override;

 private:
  void OnLifeLost(int lives);
  void OnGameOver(int levelIndex) { _manager->Vibrate(GameOverHapticType); }
  void OnGameWon(int levelIndex) { _manager->Vibrate(GameWonHapticType); }

  engine::Ref<VibrationManager> _manager;
  COMPONENT(VibrationBridge, engine::Component)
};

struct VibrationData {
  std::string ID = "id";
  engine::HapticKind HapticType = engine::HapticKind::Light;
  RECORD(VibrationData)
};

// The scene's haptics by name, and not too many at a time.
class VibrationEmitController : public engine::Component {
 public:
  inline static Singleton<VibrationEmitController> Instance;

  bool UseGlobalTimeLimitBetweenVibrations = false;
  float GlobalTimeLimitBetweenVibrations = 0.1f;  // seconds of game time
  std::vector<VibrationData> VibrationDataList;

  static void Vibrate(const std::string& id);
  static void Vibrate(engine::HapticKind kind);
  static bool CanVibrate();  // yes means that somebody does

 private:
  double _lastVibrationTime = -1;
  COMPONENT(VibrationEmitController, engine::Component)
};

class VibrationEmitInvoker : public engine::Component {
 public:
  std::string ID = "ID";
  bool UseID = true;
  engine::HapticKind HapticType = engine::HapticKind::Light;  // else

  void Vibrate();
  void Vibrate(const std::string& id) { VibrationEmitController::Vibrate(id); }
  void Vibrate(engine::HapticKind kind) { VibrationEmitController::Vibrate(kind); }
  COMPONENT(VibrationEmitInvoker, engine::Component)
};

class VibrationToggle : public engine::Component {
 public:
  engine::Ref<engine::Toggle> Toggle;

  void OnFirstFrame() override;
  void OnReset() override;
  COMPONENT(VibrationToggle, engine::Component)
};
