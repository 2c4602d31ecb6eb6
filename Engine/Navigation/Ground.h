#pragma once

#include <memory>
#include <vector>

#include "Engine/Math/Geometry.h"
#include "Engine/Navigation/Navigation.h"

class dtNavMesh;
class dtNavMeshQuery;

namespace engine {

// All that can be walked on, as one mesh in tiles. It is built when somebody asks after something changed; a moved
// obstacle only costs the tiles it touches.
class Ground {
 public:
  static Ground& Get();

  using Triangles = std::vector<Vector3>;  // three corners each
  void SetSource(const Ref<Object>& owner, Triangles triangles, const Walker& walker);
  void RemoveSource(const Object& owner);
  void Clear();

  // A new obstacle is looked at when the ground is next needed, so that whoever added it can still set its fields.
  void AddObstacle(const NavigationObstacle& obstacle);
  void RemoveObstacle(const NavigationObstacle& obstacle);
  void FollowObstacles();  // their holes go where they are now

  // None without ground. The version tells whether polygons from before still mean anything.
  dtNavMeshQuery* GetQuery();
  unsigned GetVersion() const { return _version; }
  unsigned FindPolygon(const Vector3& point, float distance, Vector3& nearest);

  // What the solid colliders of an object and of all below it look like.
  static Triangles GetTriangles(const SceneObject& object, LayerMask layers);

 private:
  struct Source {
    Ref<Object> owner;
    Triangles triangles;
    Walker walker;
  };
  struct Hole {
    Vector3 corners[4];  // of its base, for a box
    Vector3 base;        // of a cylinder
    float radius = 0;    // 0 for a box
    float height = 0;
    bool IsLike(const Hole& other) const;
  };
  struct Cut {
    const NavigationObstacle* obstacle;
    std::optional<Hole> hole;
  };
  static Hole HoleOf(const NavigationObstacle& obstacle);
  void Build();
  void BuildTile(int x, int y);
  void Touch(const Hole& hole);
  static Bounds BoundsOf(const Hole& hole);

  std::vector<Source> _sources;
  std::vector<Cut> _cuts;
  std::vector<char> _touched;  // tiles to build anew
  bool _isStale = false;
  bool _hasTouched = false;
  bool _hasNewObstacles = false;
  unsigned _version = 0;

  Triangles _triangles;
  Walker _walker;
  Bounds _bounds;
  float _cell = 0;  // size in the plane
  int _width = 0;   // in tiles
  int _depth = 0;
  std::shared_ptr<dtNavMesh> _mesh;
  std::shared_ptr<dtNavMeshQuery> _query;
};

}  // namespace engine
