#pragma once

#include <vector>

#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/Component.h"

namespace engine {

// Things of one kind in a scenery, spread evenly along its edge.
struct SceneryRow {
  std::vector<Ref<SceneObject>> Pieces;  // templates; each place gets one of them
  std::vector<Color> Colors;             // each gets one of them as its main colour; none: its own
  float Spacing = 5;                     // metres from one to the next
  Vector2 Distance{2, 20};               // metres outside the edge, from and to
  Vector2 Height;                        // metres above the ground, from and to
  Vector2 Size{1, 1};                    // times its own, from and to
  bool IsOrderly = false;                // at equal steps and facing inwards, as along a street
  RECORD(SceneryRow)
};

// Lines both sides and the far end of a free area with things that are only looked at. They are melted into a few
// meshes that repeat, so a kilometre of forest is drawn in four calls. It looks the same in every run, and takes
// nothing from the game's chances.
class Scenery : public Component {
 public:
  float Width = 12;    // metres that stay free, half to each side
  float Ahead = 1000;  // metres from here to the far end
  float Behind = 40;   // metres that the sides reach back
  int Seed = 1;        // another number, another landscape
  std::vector<SceneryRow> Rows;
  Ref<engine::Material> Material;  // of it all

  void OnCreated() override;
  COMPONENT(Scenery, Component)

 private:
  Ref<Mesh> MakeStrip(float length, int variant) const;
  void LayStrip(const Ref<Mesh>& strip, const Vector3& place, float heading);
};

}  // namespace engine
