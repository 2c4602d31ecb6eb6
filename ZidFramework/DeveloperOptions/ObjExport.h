#pragma once

#include <string>
#include <vector>

#include "Engine/Rendering/Renderer.h"

// Writes meshes, as they stand in the world, into files: geometry (.obj) and the names of materials (.mtl).
// A mesh with fewer materials than submeshes throws std::runtime_error, and leaves the files as they were.
class RuntimeObjExporter {
 public:
  struct ObjMaterial {
    std::string Name;
    std::string TextureName;  // none is recorded
  };
  using Filter = engine::Ref<engine::MeshFilter>;
  using Materials = std::vector<ObjMaterial>;  // each name once, as they were met

  inline static bool IsOverwritingExistingFiles = false;  // off: a number after the name keeps the old ones

  static void Export(const Filter& mf, const std::string& folderName, std::string fileName);
  static void Export(const std::vector<Filter>& mf, const std::string& folderName,
                     std::string fileName);  // a pair each

  // False, with an error in the log, for what can't be written.
  static bool MeshToFile(const Filter& mf, const std::string& folder, const std::string& filename);
  static bool MeshesToFile(const std::vector<Filter>& mf, const std::string& folder, const std::string& filename);
  static bool MaterialsToFile(const Materials& materialList, const std::string& folder, const std::string& filename);
  static bool CreateTargetFolder(const std::string& targetFolder);

  static std::string MeshToString(const Filter& mf, Materials& materialList);
  static void Clear() { vertexOffset = normalOffset = uvOffset = 0; }
  static Materials PrepareFileWrite();

 private:
  inline static int vertexOffset = 0, normalOffset = 0, uvOffset = 0;  // how many of each the file holds so far
};

// The exporter for content: all meshes of the object and below it, into one pair of files.
class ObjExportEffect : public engine::Component {
 public:
  std::string Folder = "Exports";

  void Export() const;
  COMPONENT(ObjExportEffect, engine::Component)
};
