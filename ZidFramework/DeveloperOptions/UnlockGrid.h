#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace Kestrane::DeveloperOptions {

enum class LockType { UnlockOnce, LockAfterUnlocking, Toggle };
enum class InputGridUnlockResultType { Progress, Fail, Unlock };

// Divides the screen into cells that nobody sees, and tells when they were tapped in the order of a code.
class InputGridUnlockController : public engine::Component {
 public:
  struct InputGridCodeData {
    std::string ID = "ID";
    std::vector<engine::Vector2Int> CodeCoordinateList;  // from the bottom left; without any it never matches
    int CurrentTapIndex = 0;
    DeveloperOptions::LockType LockType = LockType::UnlockOnce;
    bool IsUnlocked = false;

    InputGridUnlockResultType CheckInput(const engine::Vector2Int& cell);
    RECORD(InputGridCodeData)
  };

  engine::Vector2Int GridSubdivision{3, 3};
  bool CanTrackInput = true;
  SafeEvent<std::string> OnIDUnlocked;
  std::vector<InputGridCodeData> CodeDataList;

  void OnFrame() override;
  COMPONENT(InputGridUnlockController, engine::Component)
};

// Opens the panel when its code was tapped.
class DeveloperOptionsActivationBridge : public engine::Component {
 public:
  engine::Ref<DeveloperOptions::InputGridUnlockController> InputGridUnlockController;
  std::string DeveloperOptionsID = "Tinker";

  void OnEnabled() override;

 private:
  void OnIDUnlocked(const std::string& id);
  COMPONENT(DeveloperOptionsActivationBridge, engine::Component)
};

}  // namespace Kestrane::DeveloperOptions
