/*
 * Checks how textures keep and sample pixels, and how pictures, sprites and shaders come out of a
 * pack folder. The pack tests write their files first and open the pack afterwards, then look
 * things up by file name without the ending. The opened pack is shared by the whole process, so
 * the fixture closes it after every test.
 */
#include <filesystem>
#include <fstream>

#include "Engine/Content/Pack.h"
#include "Engine/Rendering/Painting.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Rendering/Painted.h"

using namespace engine;

class Textures : public Painted {
 protected:
  ~Textures() override { Pack::Get().Close(); }
  static std::string NewFolder() {
    const std::string folder = testing::TempDir() + "TexturePack";
    // Clears what an earlier test or run left, as the folder's name is the same each time.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/Pack.yaml") << "title: Textures\n";
    return folder;
  }
};

TEST_F(Textures, HoldPixelsFromTheBottomLeft) {
  const Ref<Texture> texture = Make<Texture>(2, 2, Color::Black);
  texture->SetPixel(1, 0, Color::Red);
  texture->SetPixel(5, 0, Color::Blue);  // nowhere
  texture->SetPixels({{}, {}});          // too few
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
  // Pixels run row by row from the bottom, so (1, 0) is index 1. The two bad writes above changed
  // nothing.
  EXPECT_EQ(texture->GetPixels()[1], Pixel(255, 0, 0));
  // In a texture two pixels wide the centres lie at 0.25 and 0.75, so 0.5 blends black and red
  // equally. At 1 the blend is between the red pixel and whatever follows the right edge: black
  // when it repeats, red when it clamps.
  EXPECT_TRUE(IsNear(texture->Sample({0.5f, 0.25f}), {0.5f, 0, 0}));
  EXPECT_TRUE(IsNear(texture->Sample({1, 0.25f}), {0.5f, 0, 0}));  // goes on at the left edge
  texture->Wrap = TextureWrap::Clamp;
  EXPECT_TRUE(IsNear(texture->Sample({1, 0.25f}), Color::Red));
}

TEST_F(Textures, APictureFileIsATextureAndASprite) {
  const std::string folder = NewFolder();
  const Ref<Texture> painted = Make<Texture>(200, 100, Color::Blue);
  painted->SetPixel(0, 0, {1, 0, 0, 0.5f});
  ASSERT_TRUE(painted->Save(folder + "/Coin.png"));
  std::ofstream(folder + "/Floor.yaml") << "Texture: { Picture: Coin, Wrap: Mirror }\n";
  std::ofstream(folder + "/Broken.png") << "no picture";
  Pack::Get().Open(folder);

  const Ref<Texture> texture = FindAsset<Texture>("Coin");
  const Ref<Sprite> sprite = FindAsset<Sprite>("Coin");
  ASSERT_TRUE(texture && sprite);
  EXPECT_EQ(texture, FindAsset<Texture>("Coin"));
  // An alpha of 0.5 comes back from the file as 128 of 255.
  EXPECT_EQ(texture->GetPixels()[0], Pixel(255, 0, 0, 128));
  // A hundred pixels make one unit, so 200 by 100 becomes 2 by 1.
  EXPECT_EQ(sprite->GetSize(), Vector2(2, 1));
  EXPECT_EQ(FindAsset<Texture>("Floor")->Wrap, TextureWrap::Mirror);
  EXPECT_THROW(FindAsset<Texture>("Broken"), ContentError);

  // The 50 pixel square is half a unit wide, and with its pivot at the lower left corner its
  // centre lies at 0.25, 0.25.
  Open("Coin: { components: { SpriteRenderer: { Sprite: { Texture: Coin, Rect: [0, 0, 50, 50], Pivot: [0, 0] } } } }");
  EXPECT_EQ(FindInScenes<SpriteRenderer>()->GetBounds().Center, Vector3(0.25f, 0.25f, 0));
}

TEST_F(Textures, SpritesTakeOtherTriangles) {
  const Ref<Sprite> sprite = Sprite::Of(Make<Texture>(100, 100));
  EXPECT_EQ(sprite->GetVertices()[0], Vector2(-0.5f, -0.5f));
  // Points are given in pixels and come out in units around the pivot: 0 becomes -0.5 and 100
  // becomes 0.5. The 250 is held to the texture's height of 100.
  sprite->OverrideGeometry({{0, 0}, {0, 250}, {100, 0}}, {0, 1, 2});
  EXPECT_EQ(sprite->GetVertices(), (std::vector<Vector2>{{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, -0.5f}}));
  // Indices 1 and 2 have no vertex here, which is logged as an error.
  sprite->OverrideGeometry({{0, 0}}, {0, 1, 2});
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
  EXPECT_EQ(sprite->GetTriangles().size(), 3u);
}

TEST_F(Textures, PacksBringShaders) {
  const std::string folder = NewFolder();
  std::ofstream(folder + "/Fill.glsl") << "#queue 2100\n#property _Fill 0.5\n#property _Full 0 1 0 1\n"
                                          "vec4 Draw() { return uv.x < _Fill ? _Full : color; }\n";
  std::ofstream(folder + "/Wrong.glsl") << "vec4 Draw() {\n  return nothing;\n}\n";
  Pack::Get().Open(folder);
  const Ref<Material> fill = Make<Material>(Shader::Find("Fill"));
  EXPECT_EQ(fill->GetRenderQueue(), 2100);
  EXPECT_EQ(fill->GetFloat("_Fill"), 0.5f);
  fill->SetFloat("_Fill", 0.25f);
  fill->SetColor(Color::Red);
  const Ref<RenderTexture> sheet = Make<RenderTexture>(100, 10);
  DrawQuad(fill, sheet);
  // Pixel 20 of 100 lies left of the 0.25 set above and takes _Full, green by its default in the
  // file; pixel 30 lies right of it and keeps the material's red.
  EXPECT_TRUE(IsNear(sheet->GetPixel(20, 5), Color::Green));
  EXPECT_TRUE(IsNear(sheet->GetPixel(30, 5), Color::Red));

  DrawQuad(Make<Material>(Shader::Find("Wrong")), sheet);
  EXPECT_TRUE(Logged.Has("Shader \"Wrong\": 0:2"));
}
