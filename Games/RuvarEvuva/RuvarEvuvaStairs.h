#pragma once

#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/Singleton.h"

// One stair, with its multiplier written on it.
class RuvarEvuvaStair : public engine::Component {
 public:
  engine::Ref<engine::Transform> LengthHeightTransform;  // scaled to its size
  engine::Ref<engine::Renderer> MeshRenderer;
  engine::Ref<engine::Label> Text;
  engine::Ref<engine::Transform> CanvasTransform;  // holds the text, on the middle of the tread
  float CanvasYOffset = 0.01f;
  float Multiplier = 1;

  void SetHeightLength(float height, float length);
  void SetMaterial(const engine::Ref<engine::Material>& material) { MeshRenderer->SetSharedMaterial(material); }
  void SetMultiplier(float multiplier);
  COMPONENT(RuvarEvuvaStair, engine::Component)
};

// The flight behind the finish line. It stands where the first stair begins.
class RuvarEvuvaStairController : public engine::Component {
 public:
  inline static Singleton<RuvarEvuvaStairController> Instance;

  engine::Ref<RuvarEvuvaStair> StairTemplate;
  float Length = 2;  // of each
  float Height = 1;
  int Count = 20;
  std::vector<engine::Ref<engine::Material>> MaterialList;  // in turn
  float StartMultiplier = 1.2f;
  float MultiplierIncrement = 0.2f;
  std::vector<engine::Ref<RuvarEvuvaStair>> StairInstanceList;

  float GetMultiplierForZPosition(float z) const;  // beyond the top, one increment more
  void Generate();
  void Clear();
  COMPONENT(RuvarEvuvaStairController, engine::Component)
};
