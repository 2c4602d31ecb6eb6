#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"

using namespace engine;

// Logs how many components of a type the scene has.
class ComponentCountLogController : public Component {
 public:
  std::string ComponentTypeName = "ParticleSystem";

  void LogCount() const;  // of those on active objects, derived kinds too
  COMPONENT(ComponentCountLogController, Component)
};

DESCRIBE(ComponentCountLogController, FIELDS(ComponentTypeName), OPERATIONS(LogCount))

void ComponentCountLogController::LogCount() const {
  const Type* type = FindType(ComponentTypeName);
  if (!type) return LogError("There is no component \"", ComponentTypeName, "\" to count");
  const auto isCounted = [&](const Ref<Component>& component) { return component->GetType().Is(*type); };
  LogInfo(ComponentTypeName, ": ", std::ranges::count_if(FindAllInScenes<Component>(), isCounted));
}
