/*
 * Turns meshes into the text of an .obj file and of the .mtl file it refers to. The exports all
 * end in MeshesToFile: PrepareFileWrite sets the shared offsets to 0, MeshToString makes the text
 * of one mesh after another while it moves the offsets on and collects materials, and only then
 * are the files written. The offsets are static, so two exports must not be mixed, and
 * MeshToString called by itself goes on from where the last call ended.
 */
#include "ZidFramework/DeveloperOptions/ObjExport.h"

#include <filesystem>

#include "Engine/Platform/Files.h"
#include "Engine/Platform/Log.h"

using namespace engine;

namespace {

// Tries 0, 1, 2 and so on: with chair0.obj and chair1.obj in the folder, "chair" gets 2. An error
// while looking counts as a free number, which ends the loop.
int FindFreeNumber(const std::string& before, const std::string& after) {
  int number = 0;
  for (std::error_code unread; std::filesystem::exists(Join(before, number, after), unread);) ++number;
  return number;
}

bool WriteExport(const std::string& path, const std::string& text) {
  if (WriteFile(path, text)) return true;
  LogError("Can't write ", path, ": ", std::generic_category().message(errno));
  return false;
}

// The format's x runs the other way.
std::string MirroredLine(const char* keyword, const Vector3& v) {
  // Subtracting from 0, rather than negating, keeps a zero from being written as -0.
  return Join(keyword, " ", 0 - v.x, " ", v.y, " ", v.z, "\n");
}

// Materials that stand within a scene, or were made in code, have no name.
std::string NameOf(const Ref<Material>& material) {
  return material && !material->Name.empty() ? material->Name : Join("Material", material ? material->Number : 0);
}

}  // namespace

void RuntimeObjExporter::Export(const Filter& mf, const std::string& folderName, std::string fileName) {
  if (!CreateTargetFolder(folderName)) return;
  if (!IsOverwritingExistingFiles) fileName += ToText(FindFreeNumber(folderName + "/" + fileName, ".obj"));
  if (MeshToFile(mf, folderName, fileName)) LogInfo("Object ", fileName, " successfully exported.");
}

void RuntimeObjExporter::Export(const std::vector<Filter>& mf, const std::string& folderName, std::string fileName) {
  if (!IsOverwritingExistingFiles) fileName += Join(FindFreeNumber(folderName + "/" + fileName, "_part1.obj"), "_part");
  for (std::size_t i = 0; i < mf.size(); ++i) Export(mf[i], folderName, Join(fileName, i));
}

bool RuntimeObjExporter::MeshToFile(const Filter& mf, const std::string& folder, const std::string& filename) {
  return MeshesToFile({mf}, folder, filename);
}

bool RuntimeObjExporter::MeshesToFile(const std::vector<Filter>& mf, const std::string& folder,
                                      const std::string& filename) {
  Materials materials = PrepareFileWrite();
  // The name has no folder, so the two files must stay side by side.
  std::string text = Join("mtllib ./", filename, ".mtl\n");
  for (const Filter& filter : mf) text += MeshToString(filter, materials);
  // The .mtl is written only after the .obj succeeded.
  return WriteExport(Join(folder, "/", filename, ".obj"), text) && MaterialsToFile(materials, folder, filename);
}

bool RuntimeObjExporter::MaterialsToFile(const Materials& materialList, const std::string& folder,
                                         const std::string& filename) {
  std::string text;
  for (const ObjMaterial& material : materialList)
    text += Join("\nnewmtl ", material.Name,
                 "\nKa  0.6 0.6 0.6\nKd  0.6 0.6 0.6\nKs  0.9 0.9 0.9\nd  1.0\nNs  0.0\nillum 2\n\n\n\n");
  return WriteExport(Join(folder, "/", filename, ".mtl"), text);
}

bool RuntimeObjExporter::CreateTargetFolder(const std::string& targetFolder) {
  std::error_code failure;
  // For a folder that exists already this returns false without an error, so the error code
  // decides and not the result.
  std::filesystem::create_directories(targetFolder, failure);
  if (failure) LogError("Error! Failed to create target folder!");
  return !failure;
}

RuntimeObjExporter::Materials RuntimeObjExporter::PrepareFileWrite() {
  Clear();
  return {};
}

std::string RuntimeObjExporter::MeshToString(const Filter& mf, Materials& materialList) {
  const Mesh& mesh = *mf->Mesh;
  const Transform& place = mf->GetTransform();
  const Ref<Renderer> renderer = mf->Find<Renderer>();
  // Checked first, because the loop below takes a material by the number of each submesh.
  if (!renderer || std::ssize(renderer->Materials) < mesh.GetSubmeshCount())
    throw std::runtime_error(Join("\"", mf->GetObject().Name, "\" needs a renderer with a material for each submesh"));

  std::string text = Join("g ", mf->GetObject().Name, "\n");
  // World positions keep several meshes in their places to each other within one file.
  for (const Vector3& vertex : mesh.GetVertices()) text += MirroredLine("v", place.ToWorldPoint(vertex));
  text += "\n";
  // Normals are directions, so they are turned with the object but not moved.
  for (const Vector3& normal : mesh.GetNormals()) text += MirroredLine("vn", place.GetRotation() * normal);
  text += "\n";
  for (const Vector2& uv : mesh.GetUvs()) text += Join("vt ", uv.x, " ", uv.y, "\n");

  const bool hasUvs = !mesh.GetUvs().empty(), hasNormals = !mesh.GetNormals().empty();
  // Writes one corner as v, v/vt, v//vn or v/vt/vn, by what the mesh has. The format counts from 1
  // and through the whole file: after a first mesh of 24 vertices, index 0 of the second becomes
  // 25.
  const auto corner = [&](int index) {
    return Join(" ", index + vertexOffset + 1, hasUvs || hasNormals ? "/" : "",
                hasUvs ? ToText(index + uvOffset + 1) : "", hasNormals ? Join("/", index + normalOffset + 1) : "");
  };
  for (int submesh = 0; submesh < mesh.GetSubmeshCount(); ++submesh) {
    const std::string name = NameOf(renderer->Materials[submesh]);
    text += Join("\nusemtl ", name, "\nusemap ", name, "\n");
    // Materials are told apart by name alone, so two with the same name share one entry.
    if (std::ranges::count(materialList, name, &ObjMaterial::Name) == 0) materialList.push_back({name});
    const std::vector<int>& indices = mesh.GetTriangles(submesh);
    // Mirroring x turns the triangles inside out; swapping the first two corners turns them back.
    // Indices left over after the last full three are dropped.
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
      text += Join("f", corner(indices[i + 1]), corner(indices[i]), corner(indices[i + 2]), "\n");
  }
  // Counted apart, since a mesh may lack normals or uvs. Moved on only here, as corner needs the
  // counts from before this mesh.
  vertexOffset += mesh.GetVertexCount();
  normalOffset += static_cast<int>(mesh.GetNormals().size());
  uvOffset += static_cast<int>(mesh.GetUvs().size());
  return text;
}

DESCRIBE(ObjExportEffect, FIELDS(Folder), OPERATIONS(Export))

void ObjExportEffect::Export() const {
  // Keeps what follows the last slash: "Room/Chair" gives "Chair", so the name can't lead into
  // another folder. No free number is looked for here, so the same name comes out each time.
  std::string name = std::filesystem::path(GetObject().Name).filename();
  std::ranges::replace(name, ' ', '_');  // readers take a blank for the end of the material file's name
  if (RuntimeObjExporter::CreateTargetFolder(Folder) &&
      RuntimeObjExporter::MeshesToFile(FindAllInChildren<MeshFilter>(), Folder, name))
    LogInfo("Saved ", Folder, "/", name, ".obj");
}
