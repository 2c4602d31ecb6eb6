/*
 * Reads .obj text into one Mesh with a submesh for each run of faces under a material. Read goes
 * through the lines in order, gathering places, directions and uvs as listed, and ReadCorner turns
 * every face corner into an index of a finished vertex. As corners may only point to what came
 * before them, a single pass is enough. A reader serves one file, because Read moves its lists
 * into the mesh at the end.
 */
#include <array>
#include <charconv>
#include <fstream>
#include <map>
#include <sstream>

#include "Engine/Content/ContentNode.h"
#include "Engine/Platform/Text.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/Scene.h"

namespace engine {
namespace {

// .obj files are right-handed, so x is mirrored and the corners run the other way. Each material begins a submesh.
class ObjReader {
 public:
  Ref<Asset> Read(const std::string& path) {
    std::ifstream file(path);
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
      std::istringstream words(line);
      std::string kind;
      words >> kind;
      // Other kinds of line, empty ones among them, match no branch and are passed over.
      if (kind == "v" || kind == "vn") {
        Vector3 v;
        if (!(words >> v.x >> v.y >> v.z)) Fail(path, number, "three numbers");
        (kind == "v" ? _places : _directions).push_back({-v.x, v.y, v.z});
      } else if (kind == "vt") {
        Vector2 uv;
        if (!(words >> uv.x >> uv.y)) Fail(path, number, "two numbers");
        _textureUvs.push_back(uv);
      } else if (kind == "usemtl") {
        // Two materials in a row, or one ahead of the first face, leave no empty submesh behind.
        if (!_submeshes.back().empty()) _submeshes.emplace_back();
      } else if (kind == "f") {
        std::vector<int> corners;
        for (std::string corner; words >> corner;) corners.push_back(ReadCorner(corner, path, number));
        if (corners.size() < 3) Fail(path, number, "three corners or more");
        // A fan about the first corner: four corners give (0, 2, 1) and (0, 3, 2). This suits
        // faces that bulge outwards everywhere.
        for (std::size_t i = 2; i < corners.size(); ++i)
          _submeshes.back().insert(_submeshes.back().end(), {corners[0], corners[i], corners[i - 1]});
      }
    }
    Ref<Mesh> mesh = Make<Mesh>();
    mesh->SetVertices(std::move(_vertices));
    for (std::size_t i = 0; i < _submeshes.size(); ++i)
      mesh->SetTriangles(std::move(_submeshes[i]), static_cast<int>(i));
    if (!_textureUvs.empty()) mesh->SetUvs(std::move(_uvs));
    if (_directions.empty()) {
      mesh->RecalculateNormals();
    } else {
      mesh->SetNormals(std::move(_normals));
    }
    return mesh;
  }

 private:
  [[noreturn]] static void Fail(const std::string& path, int line, const char* meant) {
    throw ContentError(Join(path, ":", line, ": expected ", meant));
  }

  // "place/uv/normal", the last two may be missing; each counts from 1, or from the end where it is below 0.
  int ReadCorner(const std::string& corner, const std::string& path, int line) {
    std::array<int, 3> key{};
    const std::size_t sizes[] = {_places.size(), _textureUvs.size(), _directions.size()};
    const char* at = corner.data();
    const char* const end = at + corner.size();
    // For "3//5" the second read finds a slash, leaves its key at 0 and doesn't advance, so the
    // step over one character reaches the 5: {3, 0, 5}. After the last number, at passes end and
    // the loop stops.
    for (int i = 0; i < 3 && at <= end; ++i) {
      const auto [rest, error] = std::from_chars(at, end, key[i]);
      // With 8 places listed so far, -1 becomes 8, the latest.
      if (key[i] < 0) key[i] += static_cast<int>(sizes[i]) + 1;
      if (key[i] < 0 || key[i] > static_cast<int>(sizes[i])) Fail(path, line, "a corner that was listed before");
      at = rest + 1;
    }
    if (key[0] == 0) Fail(path, line, "a corner like 1/1/1");
    // Corners with the same three numbers share a vertex. A cube with 8 places and a normal for
    // each face thus gets 24.
    const auto [known, isNew] = _corners.try_emplace(key, static_cast<int>(_vertices.size()));
    if (isNew) {
      _vertices.push_back(_places[key[0] - 1]);
      // What is missing is filled in, so that the three lists stay equally long.
      _uvs.push_back(key[1] ? _textureUvs[key[1] - 1] : Vector2());
      _normals.push_back(key[2] ? _directions[key[2] - 1] : Vector3::Up);
    }
    return known->second;
  }

  std::vector<Vector3> _places, _directions;
  std::vector<Vector2> _textureUvs;
  std::map<std::array<int, 3>, int> _corners;
  std::vector<Vector3> _vertices, _normals;
  std::vector<Vector2> _uvs;
  // Starts with one empty submesh, so back() is valid for faces before any material.
  std::vector<std::vector<int>> _submeshes{1};
};

Ref<Asset> LoadObj(const std::string& path) { return ObjReader().Read(path); }
const bool isObjKnown = ReadsFiles(&Mesh::Describe, {".obj"}, &LoadObj);

}  // namespace
}  // namespace engine
