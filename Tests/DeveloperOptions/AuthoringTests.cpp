/*
 * Works the authoring tools the way a user would, by opening scenes and tapping their buttons, and
 * then examines what they leave behind: files, pictures, assets and moved objects. Exported meshes
 * are read back with tinyobjloader, so that the format is judged by an independent reader. The
 * define makes its header supply the function bodies, so it must stand before the include and in
 * no other source file of the program. Tests that write files of their own use a folder which is
 * removed afterwards, and pictures are deleted as soon as they are loaded.
 */
#define TINYOBJLOADER_IMPLEMENTATION
#include <tiny_obj_loader.h>
#include <unistd.h>

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Tests/DeveloperOptions/Tools.h"
#include "ZidFramework/DeveloperOptions/GradientTools.h"
#include "ZidFramework/DeveloperOptions/MidiNotes.h"
#include "ZidFramework/DeveloperOptions/ObjExport.h"
#include "ZidFramework/DeveloperOptions/PropertyRemoverFromAnimationClip.h"
#include "ZidFramework/DeveloperOptions/SceneAreas.h"
#include "ZidFramework/DeveloperOptions/ScenePictures.h"

namespace fs = std::filesystem;
using namespace engine;
using namespace std::string_literals;

namespace {

struct Files : Tools {
  // Runs after a failed assertion too, so no files stay behind for the next test.
  ~Files() override { fs::remove_all(Folder); }
  std::string Read(const std::string& name) {
    // A file that is missing gives an empty string, which the tests use to see whether it exists.
    std::ifstream file(Folder + "/" + name);
    return {std::istreambuf_iterator<char>(file), {}};
  }
  // The process number keeps tests that run at the same time in separate processes out of each
  // other's files.
  const std::string Folder = fs::temp_directory_path() / Join("tools", getpid());
};

Ref<Texture> TakeExport(const std::string& name) {
  const std::string path = "Exports/" + name + ".png";
  const Ref<Texture> picture = Texture::Load(path);
  // Deleted at once, so that a picture from an earlier run can't pass for a new one. The result is
  // empty if there was no picture.
  fs::remove(path);
  return picture;
}

TEST_F(Tools, EverySceneWorksByItself) {
  for (int scene = 0; scene < CountScenes(); ++scene) {
    LoadScene(scene);
    Seconds(1);
  }
  // Warnings are allowed, and the text of an error becomes the test's message.
  for (const LogRecord::Line& line : Logged.Lines) EXPECT_NE(line.level, LogLevel::Error) << line.text;
}

TEST_F(Files, ExportsAreReadByAnotherProgram) {
  Open(R"(
Bare:
  at: [1, 2, 3]
  components: { MeshFilter: { Mesh: { vertices: [[0, 0, 0], [0, 1, 0], [1, 0, 0]], triangles: [0, 1, 2] } }, MeshRenderer: { Materials: GreenPaint } }
Crate: { components: { MeshFilter: { Mesh: { shape: Box } }, MeshRenderer: { Materials: OrangePaint } } }
)");
  ASSERT_TRUE(RuntimeObjExporter::MeshesToFile(FindAllInScenes<MeshFilter>(), Folder, "Both"));
  tinyobj::ObjReader reader;
  ASSERT_TRUE(reader.ParseFromFile(Folder + "/Both.obj")) << reader.Error();
  const tinyobj::attrib_t& read = reader.GetAttrib();
  // Three numbers for each of 3 + 24 corners, as the box has four of its own on each of six sides.
  EXPECT_EQ(read.vertices.size(), 3u * (3 + 24));
  // The corner at the origin comes out at the object's place, with x negated.
  EXPECT_EQ(Vector3(read.vertices[0], read.vertices[1], read.vertices[2]), Vector3(-1, 2, 3));
  ASSERT_EQ(reader.GetShapes().size(), 2u);
  const tinyobj::mesh_t &bare = reader.GetShapes()[0].mesh, &crate = reader.GetShapes()[1].mesh;
  // Negating x turns faces inside out, so the corners are written in another order and vertex 1
  // comes first.
  EXPECT_EQ(bare.indices[0].vertex_index, 1);
  EXPECT_EQ(bare.indices[0].texcoord_index, -1);
  ASSERT_EQ(crate.indices.size(), 36u);
  // Indices count through the whole file. Bare adds three vertices but no texture coordinates, so
  // those of the crate lag behind by 3.
  for (const tinyobj::index_t& corner : crate.indices) EXPECT_EQ(corner.texcoord_index, corner.vertex_index - 3);
  EXPECT_EQ(reader.GetMaterials().at(crate.material_ids[0]).name, "OrangePaint");
}

TEST_F(Files, ContentExportsAnObjectWithAllBelowIt) {
  Show("Export");
  ObjExportEffect& effect = *FindInScenes<ObjExportEffect>();
  effect.Folder = Folder;
  effect.GetObject().Name = "Car and tree";
  Tap("Save");
  tinyobj::ObjReader reader;
  ASSERT_TRUE(reader.ParseFromFile(Folder + "/Car_and_tree.obj")) << reader.Error();
  EXPECT_EQ(reader.Warning(), "");
  // Counts the corners in the scene and takes off those read back, so anything lost or written
  // twice leaves a remainder.
  std::size_t corners = 0;
  for (const Ref<MeshFilter>& filter : effect.FindAllInChildren<MeshFilter>())
    for (int i = 0; i < filter->Mesh->GetSubmeshCount(); ++i) corners += filter->Mesh->GetTriangles(i).size();
  for (const tinyobj::shape_t& shape : reader.GetShapes()) {
    corners -= shape.mesh.indices.size();
    // The reader marks a face without a material with -1.
    EXPECT_EQ(std::ranges::count(shape.mesh.material_ids, -1), 0) << shape.name;
  }
  EXPECT_EQ(corners, 0u);
}

TEST_F(Files, ExportsLeaveOlderFilesAlone) {
  Open("Crate: { components: { MeshFilter: { Mesh: { shape: Box } }, MeshRenderer: { Materials: GreenPaint } } }");
  const Ref<MeshFilter> crate = FindInScenes<MeshFilter>();
  RuntimeObjExporter::Export(crate, Folder, "Mesh");
  RuntimeObjExporter::Export(crate, Folder, "Mesh");
  // The list names the same crate twice and must still give two files.
  RuntimeObjExporter::Export(std::vector{crate, crate}, Folder, "Mesh");
  for (const char* name : {"Mesh0.obj", "Mesh1.mtl", "Mesh0_part00.obj", "Mesh0_part10.obj"})
    EXPECT_NE(Read(name), "") << name;

  // Mesh0.obj is a file, so neither a folder below it nor a file inside it can be made. The first
  // call logs this, the second also returns false.
  RuntimeObjExporter::Export(crate, Folder + "/Mesh0.obj/Inside", "Mesh");
  EXPECT_TRUE(Logged.Has("Error! Failed to create target folder!"));
  EXPECT_FALSE(RuntimeObjExporter::MeshToFile(crate, Folder + "/Mesh0.obj", "Mesh"));
  EXPECT_TRUE(Logged.Has("Can't write"));

  const std::string before = Read("Mesh0.obj");
  crate->Find<Renderer>()->Materials.clear();
  // Without materials the export throws. The older file must survive, so the contents have to be
  // complete before the file is opened for writing.
  EXPECT_THROW(RuntimeObjExporter::MeshToFile(crate, Folder, "Mesh0"), std::runtime_error);
  EXPECT_EQ(Read("Mesh0.obj"), before);
}

TEST_F(Files, NotesAndRestsAreReadFromATune) {
  // 96 ticks a beat; a note, a rest, then at half the tempo a note that ends by a strength of 0.
  const std::string track = "\0\x90\x3c\x40\x60\x80\x3c\0\x60\xff\x51\x03\x0f\x42\x40\0\x90\x3e\x40\x60\x3e\0"s;
  // The track's length must fit into the single byte written here. The s suffix keeps the zero
  // bytes, at which a plain literal would end.
  const std::string tune = "MThd\0\0\0\6\0\0\0\1\0\x60MTrk\0\0\0"s + static_cast<char>(track.size()) + track;
  Open("Notes: { components: { MidiNotesGizmoExample: {} } }");
  MidiNotesGizmoExample& notes = *FindInScenes<MidiNotesGizmoExample>();
  notes.PathInAssets = Folder + "/Tune.mid";
  // The second version breaks off after 30 bytes, 22 of them headers. Reading it logs one error
  // and must leave the results of the first in place.
  for (const std::string& bytes : {tune, tune.substr(0, 30)}) {
    WriteFile(notes.PathInAssets, bytes);
    notes.ReadFileFromPath();
    EXPECT_EQ(notes.NoteCount, 2);
    EXPECT_EQ(notes.RestCount, 1);
    EXPECT_EQ(notes.DurationMidi, 288);
    // Two beats at MIDI's usual half second and one at a full second, 96 ticks each: 288 ticks in
    // 0.5 + 0.5 + 1 = 2 seconds.
    EXPECT_DOUBLE_EQ(notes.DurationMetric, 2);
  }
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
}

TEST_F(Tools, GradientsAreSortedShownAndBaked) {
  Show("Gradients");
  CustomGradientData& skies = *FindAsset<CustomGradientData>("Skies");
  const Ref<Texture> texture = skies.BakeTexture();
  EXPECT_EQ(Vector2Int(texture->GetWidth(), texture->GetHeight()), Vector2Int(832, 152));
  // The places lie on both sides of the borders: (0, 0) and (511, 31) are opposite corners of one
  // field, row 32 and column 519 fall into black gaps, and the next field begins at column 520.
  for (const auto& [x, y, color] : {std::tuple(0, 0, Color::Blue),
                                    {511, 31, Color::Red},
                                    {0, 32, Color::Black},
                                    {519, 0, Color::Black},
                                    {520, 0, Color::Blue},
                                    {560, 0, Color::Red}})
    EXPECT_EQ(texture->GetPixel(x, y), color) << x << " " << y;

  Tap("Turn");
  EXPECT_EQ(FindAllInScenes<LineRenderer>().size(), 4u);
  EXPECT_EQ(FindInScenes<LineRenderer>()->GetStartColor(), Color::Red);
  EXPECT_EQ(FindInScenes<LineRenderer>()->GetTransform().GetPosition(), Vector3(-0.375f, 0.75f, 0));

  Tap("Dusk");
  const Ref<Texture> dusk = TakeExport("Dusk");
  ASSERT_TRUE(dusk);
  EXPECT_EQ(Vector2Int(dusk->GetWidth(), dusk->GetHeight()), Vector2Int(512, 1));
  EXPECT_EQ(dusk->GetPixel(511, 0), Color::FromText("#2b2350"));

  skies.Gradients.assign(40, Gradient());  // equals keep their order
  // The alpha serves as a label here, since the gradients are otherwise equal. Many sort functions
  // keep short lists in order by chance, so it takes a longer one to show that these sorts are
  // stable.
  for (int i = 0; i < 40; ++i) skies.Gradients[i].AlphaKeys[0].Alpha = i;
  skies.SortGradientsByHighestHue();
  skies.SortGradientsByLowestHue();
  for (int i = 0; i < 40; ++i) EXPECT_EQ(skies.Gradients[i].AlphaKeys[0].Alpha, i);
}

TEST_F(Tools, AnEffectIsReplayedUntilItIsStopped) {
  Show("Particles");
  const ParticleSystem& effect = *FindInScenes<ParticleSystem>();
  const auto isSeen = [&] {
    bool wasSeen = false;
    // Watches all 360 frames even after a particle was seen, so a second call shows that the
    // effect came back.
    for (int i = 0; i < 360; ++i, Frames(1)) wasSeen |= effect.GetParticleCount() > 0;
    return wasSeen;
  };
  EXPECT_TRUE(isSeen());
  EXPECT_TRUE(isSeen());
  Tap("Stop");
  // Checked from the first frame on, so stopping must also remove the particles already in flight.
  EXPECT_FALSE(isSeen());
  Tap("Count");
  EXPECT_TRUE(Logged.Has(Join("ParticleSystem: ", FindAllInScenes<ParticleSystem>().size())));
}

TEST_F(Tools, ObjectsAreSortedIntoCells) {
  Show("Cells");
  Tap("Sort");
  EXPECT_EQ(At("(0, 0, 0)")->GetChildCount(), 2);
  EXPECT_EQ(At("Far")->GetParent(), At("(1, 0, 2)"));
  // Cells lie 4 apart, so (1, 0, 2) is at (4, 0, 8). Far belongs there because 2.8 / 4 and 6.5 / 4
  // round to 1 and 2.
  EXPECT_EQ(At("(1, 0, 2)")->GetPosition(), Vector3(4, 0, 8));
  // Moving below a cell must not change an object's place in the world.
  EXPECT_LT(Distance(At("Far")->GetPosition(), {2.8f, 0, 6.5f}), 1e-4f);
}

TEST_F(Tools, TheCameraFlies) {
  Show("Flight");
  for (const KeyCode key : {KeyCode::W, KeyCode::Space}) Input::KeyDown(key);
  Seconds(1);
  // The expected z is -11 + 10 * cos(20°), about -1.6.
  EXPECT_LT(Distance(At("Camera")->GetPosition(), {0, 5, -11 + 10 * std::cos(20 * Radians)}), 0.01f);
  Input::Move(0, 500, 500);
  Input::MouseDown(1);
  // The button goes down at a known place and a frame passes, so that just the 40 pixels that
  // follow turn the camera, by a quarter of a degree each.
  Frames(1);
  Input::Move(0, 540, 500);
  Frames(1);
  EXPECT_NEAR(At("Camera")->GetEuler().y, 10, 0.01f);
}

TEST_F(Tools, ButtonsCutASprite) {
  Show("SpriteCuts");
  const Sprite& sprite = *FindInScenes<SpriteRenderer>()->Sprite;
  // A copy, since the buttons change the sprite itself.
  const std::vector<Vector2> before = sprite.GetVertices();
  TapAt(100, 1280 - 65);
  EXPECT_LT(Distance(sprite.GetVertices()[1], before[1]), 1e-4f);
  EXPECT_GT(Distance(sprite.GetVertices()[2], before[2]), 0.04f);
  TapAt(100, 1280 - 115);
  // Twelve indices make four triangles. This button works on the sprite as the first one left it.
  EXPECT_EQ(sprite.GetTriangles().size(), 12u);
}

TEST_F(Tools, TheSurroundingsAreBakedSideBySide) {
  Open(R"(
Eye: { at: [0, 20, 0], components: { BakeStaticCubemap: { CubemapSize: 16 } } }
Right: { copy: Block, at: [4, 20, 0], scale: 3, material: { shader: Unlit, _Color: red } }
Above: { copy: Block, at: [0, 24, 0], scale: 3, material: { shader: Unlit, _Color: green } }
Behind: { copy: Block, at: [0, 20, -4], scale: 3, material: { shader: Unlit, _Color: blue } }
)");
  FindInScenes<BakeStaticCubemap>()->Bake();
  const Ref<Texture> row = TakeExport("Eye");
  ASSERT_TRUE(row);
  // Six sides of 16 pixels in one row.
  ASSERT_EQ(row->GetWidth(), 96);
  for (const auto& [side, color] : {std::pair(0, Color::Red), {2, Color::Green}, {5, Color::Blue}}) {
    EXPECT_EQ(row->GetPixel(side * 16 + 8, 8), color) << side;
    // Flipping the lowest bit gives the opposite side, 0 to 1, 2 to 3 and 5 to 4, which must not
    // show the same block.
    EXPECT_NE(row->GetPixel((side ^ 1) * 16 + 8, 8), color) << side;
  }
  // The scene has no camera of its own, so one found here would be left over from the baking.
  EXPECT_FALSE(FindInScenes<Camera>());
}

TEST_F(Tools, AFrameIsSavedForEachScreen) {
  Show("Pictures");
  Tap("Save");
  for (const Vector2Int& size : FindAsset<ResolutionListDataSO>("Screens")->ResolutionList) {
    const Ref<Texture> picture = TakeExport(Join("Screens ", size.x, "x", size.y));
    ASSERT_TRUE(picture);
    EXPECT_EQ(Vector2Int(picture->GetWidth(), picture->GetHeight()), size);
  }
  // Whatever sizes the pictures have, the screen itself must be back at its own.
  EXPECT_EQ(Vector2Int(Screen::Width, Screen::Height), Vector2Int(720, 1280));
}

TEST_F(Tools, AClipLosesOnlyWhatIsAskedFor) {
  Open(R"(
Figure:
  components:
    Animator: { Controller: { States: { Name: Go, Clip: TwirlUp } } }
    PropertyRemoverFromAnimationClip: { AnimationToEdit: TwirlUp, RemovePosition: true }
  children: { Body: {} }
)");
  FindInScenes<PropertyRemoverFromAnimationClip>()->RemoveProperties();
  Seconds(0.5);
  EXPECT_EQ(At("Body")->GetPosition(), Vector3::Zero);
  // Shows that the clip still plays. Without this check, a clip that had lost everything would
  // pass too.
  EXPECT_GT(At("Body")->GetEuler().y, 10);
}

TEST_F(Tools, AnAreaGivesPlacesWithinItsSize) {
  Open("Area: { at: [5, 2, 0], scale: 9, components: { AreaSamplerCube: { Size: [2, 0, 4] } } }");
  // Starts as a single point in the middle of the area, which lies inside and so can't widen the
  // result.
  Bounds drawn{{5, 2, 0}, {}};
  for (int i = 0; i < 500; ++i) drawn.Encapsulate(FindInScenes<AreaSamplerCube>()->GetRandomPosition());
  // The size is not multiplied by the scale of 9: x runs from 4 to 6 and z from -2 to 2. Five
  // hundred draws come close enough to the edges for this tolerance.
  EXPECT_LT(Distance(drawn.Min(), {4, 2, -2}) + Distance(drawn.Max(), {6, 2, 2}), 0.3f);
}

}  // namespace
