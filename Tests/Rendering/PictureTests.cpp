#include "Tests/Rendering/Painted.h"

using namespace engine;

class Pictures : public Painted {};

TEST_F(Pictures, ShowAScene) {
  Screen::Width = 720;
  Screen::Height = 1280;
  Open(R"(
Camera: { at: [0, 5, -9], turn: [25, 0, 0], components: { Camera: {} } }
Sun: { turn: [50, -30, 0], components: { Light: {} } }
Ground:
  components: { MeshFilter: { Mesh: { shape: Plane, size: [40, 0, 40] } }, MeshRenderer: { Materials: { _Color: "#8fbf6a" } } }
Box:
  at: [-1.5, 0.5, 0]
  turn: [0, 30, 0]
  components: { MeshFilter: { Mesh: { shape: Box } }, MeshRenderer: { Materials: { _Color: "#e2574c" } } }
Ball:
  at: [0, 0.75, 1]
  components: { MeshFilter: { Mesh: { shape: Sphere, size: 1.5 } }, MeshRenderer: { Materials: { _Color: "#3b8ee0", _Glossiness: 0.8 } } }
Capsule:
  at: [1.6, 1, 0]
  components: { MeshFilter: { Mesh: { shape: Capsule } }, MeshRenderer: { Materials: { _Color: "#f2c14e" } } }
Cylinder:
  at: [-1.6, 0.5, 3]
  components: { MeshFilter: { Mesh: { shape: Cylinder } }, MeshRenderer: { Materials: { _Color: "#ffffff" } } }
Cone:
  at: [1.6, 0.75, 3]
  components: { MeshFilter: { Mesh: { shape: Cone, size: [1, 1.5, 1] } }, MeshRenderer: { Materials: { _Color: "#b565d9" } } }
Ring:
  at: [0, 1, -2]
  turn: [60, 0, 0]
  components: { MeshFilter: { Mesh: { shape: Torus } }, MeshRenderer: { Materials: { _Color: "#ffaa33", _Metallic: 1, _Glossiness: 0.9 } } }
)");
  Frames(1);
  TakePicture();
}
