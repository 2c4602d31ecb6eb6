/*
 * Turns triangles into a Detour mesh of square tiles by way of Recast, cuts obstacles out of it
 * and finds the polygon nearest to a point. Changes only leave marks: a change of sources makes
 * everything stale, a moved obstacle touches tiles. GetQuery settles these marks, obstacles first,
 * then builds all or just the touched tiles and raises the version. BuildTile relies on the
 * triangles, bounds, cell size and walker that Build has set. Without triangles, or when Detour
 * can't be set up, the query is null.
 */
#include "Engine/Navigation/Ground.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>

#include "Engine/Scene/Scene.h"

namespace engine {
namespace {

constexpr int kTile = 64;  // cells along a tile's side
// With 1 << 10 polygons a tile, these take 12 and 10 bits of a 32-bit reference. Detour wants at
// least 10 for its salt, so raising either makes init fail.
constexpr int kMostTiles = 4096;

template <class T, class Free>
std::unique_ptr<T, Free> Own(T* made, Free free) {
  return {made, free};
}

}  // namespace

Ground& Ground::Get() {
  static PerRun<Ground>& ground = *new PerRun<Ground>;
  return *ground;
}

void Ground::SetSource(const Ref<Object>& owner, Triangles triangles, const Walker& walker) {
  RemoveSource(*owner);
  // Goes to the end, and Build takes the walker of the first source with triangles, so setting a
  // source anew can change whom the ground is made for.
  _sources.push_back({owner, std::move(triangles), walker});
  _isStale = true;
}
void Ground::RemoveSource(const Object& owner) {
  if (std::erase_if(_sources, [&](const Source& source) { return !source.owner || source.owner == &owner; }) > 0)
    _isStale = true;
}
void Ground::Clear() {
  if (!_sources.empty()) _isStale = true;
  _sources.clear();
}

// Keeps only the address, so the obstacle must be removed before it dies.
void Ground::AddObstacle(const NavigationObstacle& obstacle) {
  _cuts.push_back({&obstacle, {}});
  _hasNewObstacles = true;
}
void Ground::RemoveObstacle(const NavigationObstacle& obstacle) {
  for (const Cut& cut : _cuts)
    if (cut.obstacle == &obstacle && cut.hole) Touch(*cut.hole);
  std::erase_if(_cuts, [&](const Cut& cut) { return cut.obstacle == &obstacle; });
}
void Ground::FollowObstacles() {
  _hasNewObstacles = false;
  for (Cut& cut : _cuts) {
    const Hole hole = HoleOf(*cut.obstacle);
    // The old hole stays the measure, so slow drift adds up: at 0.04 a time, the third move makes
    // 0.12 and counts.
    if (cut.hole && cut.hole->IsLike(hole)) continue;
    if (cut.hole) Touch(*cut.hole);
    cut.hole = hole;
    Touch(hole);
  }
}

Ground::Hole Ground::HoleOf(const NavigationObstacle& obstacle) {
  const Transform& place = obstacle.GetTransform();
  const Vector3 scale = place.GetWorldScale();
  Hole hole;
  if (obstacle.Shape == NavigationObstacle::Shapes::Capsule) {
    // The cut stays a round, upright cylinder, so the larger sideways scale counts and the
    // capsule's tilt is ignored.
    hole.radius = obstacle.Radius * std::max(std::abs(scale.x), std::abs(scale.z));
    hole.height = obstacle.Height * std::abs(scale.y);
    hole.base = place.ToWorldPoint(obstacle.Center) - Vector3(0, hole.height / 2, 0);
  } else {
    hole.height = obstacle.Size.y * std::abs(scale.y);
    // In order round the underside, as the convex polygon in BuildTile needs; a Size of 2 gives
    // corners at -1 and 1.
    constexpr Vector3 kCorners[] = {{-1, -1, -1}, {-1, -1, 1}, {1, -1, 1}, {1, -1, -1}};
    for (int i = 0; i < 4; ++i)
      hole.corners[i] = place.ToWorldPoint(obstacle.Center + Scale(kCorners[i], obstacle.Size) / 2);
  }
  return hole;
}

// New ground takes its time, so not every tremor counts.
bool Ground::Hole::IsLike(const Hole& other) const {
  float change =
      std::max({Distance(base, other.base), std::abs(radius - other.radius), std::abs(height - other.height)});
  for (int i = 0; i < 4; ++i) change = std::max(change, Distance(corners[i], other.corners[i]));
  return change <= 0.1f;
}

Bounds Ground::BoundsOf(const Hole& hole) {
  if (hole.radius > 0)
    return Bounds::FromMinMax(hole.base - Vector3(hole.radius, 0, hole.radius),
                              hole.base + Vector3(hole.radius, hole.height, hole.radius));
  Bounds bounds{hole.corners[0], {}};
  for (const Vector3& corner : hole.corners) bounds.Encapsulate(corner);
  bounds.Encapsulate(hole.corners[0] + Vector3(0, hole.height, 0));
  return bounds;
}

void Ground::Touch(const Hole& hole) {
  if (!_mesh) return;
  Bounds bounds = BoundsOf(hole);
  // A tile is built with a border of the walker's radius and 3 cells, so a hole outside its edge
  // still shapes it. For radius 0.5 and cells of 1/6 the border is 1.0 and the reach about 1.17.
  const float reach = _walker.Radius + 4 * _cell;
  const float side = kTile * _cell;
  const Vector3 from = (bounds.Min() - Vector3::One * reach - _bounds.Min()) / side;
  const Vector3 to = (bounds.Max() + Vector3::One * reach - _bounds.Min()) / side;
  for (int y = std::max(0, FloorToInt(from.z)); y <= std::min(_depth - 1, FloorToInt(to.z)); ++y)
    for (int x = std::max(0, FloorToInt(from.x)); x <= std::min(_width - 1, FloorToInt(to.x)); ++x) {
      _touched[static_cast<std::size_t>(y * _width + x)] = 1;
      _hasTouched = true;
    }
}

dtNavMeshQuery* Ground::GetQuery() {
  // Must come before any building: BuildTile reads the hole of every cut, and a new cut has none
  // yet.
  if (_hasNewObstacles) FollowObstacles();
  if (_isStale) {
    Build();
  } else if (_hasTouched) {
    for (int i = 0; i < _width * _depth; ++i)
      if (std::exchange(_touched[static_cast<std::size_t>(i)], 0)) BuildTile(i % _width, i / _width);
    _hasTouched = false;
    ++_version;
  }
  return _query.get();
}

void Ground::Build() {
  _isStale = _hasTouched = false;
  ++_version;
  // Dropped first, so that each early return below leaves GetQuery with null.
  _mesh.reset();
  _query.reset();
  _triangles.clear();
  for (const Source& source : _sources) {
    if (_triangles.empty()) _walker = source.walker;
    _triangles.insert(_triangles.end(), source.triangles.begin(), source.triangles.end());
  }
  if (_triangles.empty()) return;
  _bounds = {_triangles.front(), {}};
  for (const Vector3& corner : _triangles) _bounds.Encapsulate(corner);

  // A third of the walker's width shows every gap he fits through; a huge ground is looked at more coarsely.
  _cell = std::max(_walker.Radius / 3, 0.05f);
  const Vector3 size = _bounds.Size();
  // Radius 0.5 gives cells of 1/6 and tiles of about 10.67. A ground of 1000 by 1000 would need 94
  // * 94 = 8836, so the cell grows to 0.25, and 63 * 63 = 3969 fit.
  const auto tiles = [&](float length) { return std::max(1.0f, std::ceil(length / (kTile * _cell))); };
  while (tiles(size.x) * tiles(size.z) > kMostTiles) _cell *= 1.5f;
  // Corners at infinity drive the cell to infinity, where the quotient is NaN and std::max keeps
  // 1, which ends the loop; there is no ground then.
  if (!std::isfinite(_cell)) return;
  _width = static_cast<int>(tiles(size.x));
  _depth = static_cast<int>(tiles(size.z));
  _touched.assign(static_cast<std::size_t>(_width * _depth), 0);

  _mesh = std::shared_ptr<dtNavMesh>(dtAllocNavMesh(), dtFreeNavMesh);
  dtNavMeshParams params{};
  const Vector3 min = _bounds.Min();
  params.orig[0] = min.x;
  params.orig[1] = min.y;
  params.orig[2] = min.z;
  params.tileWidth = params.tileHeight = kTile * _cell;
  params.maxTiles = kMostTiles;
  params.maxPolys = 1 << 10;
  _query = std::shared_ptr<dtNavMeshQuery>(dtAllocNavMeshQuery(), dtFreeNavMeshQuery);
  if (dtStatusFailed(_mesh->init(&params)) || dtStatusFailed(_query->init(_mesh.get(), 4096))) {
    _mesh.reset();
    _query.reset();
    return;
  }
  for (int y = 0; y < _depth; ++y)
    for (int x = 0; x < _width; ++x) BuildTile(x, y);
}

// Builds one tile from scratch; y counts along z. Triangles become height spans, then an open
// area, regions, outlines and at last polygons. The old tile goes first, so each early return
// leaves this place empty.
void Ground::BuildTile(int x, int y) {
  _mesh->removeTile(_mesh->getTileRefAt(x, y, 0), nullptr, nullptr);
  rcContext context(false);
  rcConfig config{};
  config.cs = _cell;
  config.ch = _cell / 2;
  config.walkableSlopeAngle = _walker.MaximumSlope;
  // Height and radius round up and the step rounds down, so that the walker isn't promised what he
  // can't do: with ch 1/12, a height of 1.8 takes 22 units and a step of 0.4 only 4.
  config.walkableHeight = CeilToInt(_walker.Height / config.ch);
  config.walkableClimb = FloorToInt(_walker.MaximumStep / config.ch);
  // The 0.01 keeps a rounding error in a quotient of 3 from making it 4.
  config.walkableRadius = CeilToInt(_walker.Radius / config.cs - 0.01f);
  config.maxEdgeLen = CeilToInt(12 / config.cs);
  config.maxSimplificationError = 1.3f;
  config.minRegionArea = 16;
  config.mergeRegionArea = 400;
  config.maxVertsPerPoly = 6;
  config.tileSize = kTile;
  config.borderSize = config.walkableRadius + 3;
  config.width = config.height = kTile + config.borderSize * 2;
  config.detailSampleDist = 6 * config.cs;
  config.detailSampleMaxError = config.ch;
  const Vector3 min = _bounds.Min(), max = _bounds.Max();
  const float border = static_cast<float>(config.borderSize) * _cell;
  const float side = kTile * _cell;
  config.bmin[0] = min.x + static_cast<float>(x) * side - border;
  config.bmin[1] = min.y - config.ch;
  config.bmin[2] = min.z + static_cast<float>(y) * side - border;
  config.bmax[0] = min.x + static_cast<float>(x + 1) * side + border;
  config.bmax[1] = max.y + config.ch;
  config.bmax[2] = min.z + static_cast<float>(y + 1) * side + border;

  const auto heights = Own(rcAllocHeightfield(), rcFreeHeightField);
  if (!rcCreateHeightfield(&context, *heights, config.width, config.height, config.bmin, config.bmax, config.cs,
                           config.ch))
    return;
  const float steepest = std::cos(config.walkableSlopeAngle * Radians);
  for (std::size_t i = 0; i + 2 < _triangles.size(); i += 3) {
    const Vector3 &a = _triangles[i], &b = _triangles[i + 1], &c = _triangles[i + 2];
    const auto isOutside = [&](float Vector3::*axis, float from, float to) {
      return std::max({a.*axis, b.*axis, c.*axis}) < from || std::min({a.*axis, b.*axis, c.*axis}) > to;
    };
    if (isOutside(&Vector3::x, config.bmin[0], config.bmax[0]) ||
        isOutside(&Vector3::z, config.bmin[2], config.bmax[2]))
      continue;
    // The winding tells top from underside: a ceiling gets a negative y. A triangle without area
    // gets 0.
    const Vector3 up = Cross(b - a, c - a).Normalized();
    // Steep and downward faces go in as well, as unwalkable, because they still block.
    rcRasterizeTriangle(&context, &a.x, &b.x, &c.x, up.y >= steepest ? RC_WALKABLE_AREA : RC_NULL_AREA, *heights,
                        config.walkableClimb);
  }
  // Low things within a step become walkable first; then ledges and places too low to stand in are
  // taken out.
  rcFilterLowHangingWalkableObstacles(&context, config.walkableClimb, *heights);
  rcFilterLedgeSpans(&context, config.walkableHeight, config.walkableClimb, *heights);
  rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, *heights);

  const auto open = Own(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
  const auto outline = Own(rcAllocContourSet(), rcFreeContourSet);
  const auto polygons = Own(rcAllocPolyMesh(), rcFreePolyMesh);
  const auto details = Own(rcAllocPolyMeshDetail(), rcFreePolyMeshDetail);
  if (!rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *heights, *open)) return;
  for (const Cut& cut : _cuts) {  // before the walker's width is taken off, so that he keeps away from holes too
    const Hole& hole = *cut.hole;
    if (hole.radius > 0) {
      rcMarkCylinderArea(&context, &hole.base.x, hole.radius, hole.height, RC_NULL_AREA, *open);
    } else {
      rcMarkConvexPolyArea(&context, &hole.corners[0].x, 4, hole.corners[0].y, hole.corners[0].y + hole.height,
                           RC_NULL_AREA, *open);
    }
  }
  // Each step needs the result of the one before, and || stops at the first failure.
  if (!rcErodeWalkableArea(&context, config.walkableRadius, *open) || !rcBuildDistanceField(&context, *open) ||
      !rcBuildRegions(&context, *open, config.borderSize, config.minRegionArea, config.mergeRegionArea) ||
      !rcBuildContours(&context, *open, config.maxSimplificationError, config.maxEdgeLen, *outline) ||
      !rcBuildPolyMesh(&context, *outline, config.maxVertsPerPoly, *polygons) || polygons->npolys == 0 ||
      !rcBuildPolyMeshDetail(&context, *polygons, *open, config.detailSampleDist, config.detailSampleMaxError,
                             *details))
    return;
  // A default dtQueryFilter passes over polygons without flags.
  std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));

  dtNavMeshCreateParams params{};
  params.verts = polygons->verts;
  params.vertCount = polygons->nverts;
  params.polys = polygons->polys;
  params.polyAreas = polygons->areas;
  params.polyFlags = polygons->flags;
  params.polyCount = polygons->npolys;
  params.nvp = polygons->nvp;
  params.detailMeshes = details->meshes;
  params.detailVerts = details->verts;
  params.detailVertsCount = details->nverts;
  params.detailTris = details->tris;
  params.detailTriCount = details->ntris;
  params.walkableHeight = _walker.Height;
  params.walkableRadius = _walker.Radius;
  params.walkableClimb = _walker.MaximumStep;
  params.tileX = x;
  params.tileY = y;
  std::copy_n(polygons->bmin, 3, params.bmin);
  std::copy_n(polygons->bmax, 3, params.bmax);
  params.cs = config.cs;
  params.ch = config.ch;
  params.buildBvTree = true;
  unsigned char* data = nullptr;
  int size = 0;
  // Once addTile succeeds the mesh owns the data; when it fails, the data is freed here.
  if (dtCreateNavMeshData(&params, &data, &size) &&
      dtStatusFailed(_mesh->addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr)))
    dtFree(data);
}

unsigned Ground::FindPolygon(const Vector3& point, float distance, Vector3& nearest) {
  // May rebuild, so the bounds below are read only after it.
  dtNavMeshQuery* query = GetQuery();
  if (!query) return 0;
  const dtQueryFilter filter;
  // Without a limit, as far as the ground goes.
  const float limit = std::min(distance, Distance(point, _bounds.Center) + _bounds.Extents.Length());
  for (const float radius : {std::min(limit, 0.5f), limit}) {  // most points lie on the ground, and are found quickly
    const float reach[3] = {radius, radius, radius};
    dtPolyRef polygon = 0;
    Vector3 found;
    query->findNearestPoly(&point.x, reach, &filter, &polygon, &found.x);
    // The search box reaches further at its corners than radius, so the real distance is checked.
    // A miss leaves nearest as it was and goes on to the wider reach.
    if (!polygon || Distance(found, point) > radius * 1.0001f) continue;
    nearest = found;
    return polygon;
  }
  return 0;
}

}  // namespace engine
