/*
 * Draws the cameras into a picture of the screen, and shows that in the window or hands it out as
 * a texture. DrawFrame and TakePicture both go through DrawScreen, which sorts the cameras and
 * leaves out those that a later one covers. DrawCamera draws on a multisampled surface, resolves
 * it into a plain picture, runs the image effects and puts the result in the camera's part of its
 * target. Surfaces and spare pictures are shared by size between cameras, so nothing in them lasts
 * from one camera to the next. Without a window, only snapshots into textures are drawn.
 */
#include "Engine/Rendering/Drawing.h"

#include <algorithm>
#include <memory>

#include "Engine/Platform/Log.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Overlay.h"
#include "Engine/Rendering/Painting.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Rendering/ScenePicture.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/World.h"

namespace engine {
namespace {

constexpr int kSamples = 4;  // for each pixel, to smooth edges

bool hasWindow = false;
int leftInWindow = 0, bottomInWindow = 0;
// True only while cameras are being drawn; IsDrawing joins it with hasWindow.
bool isDrawing = false;

// ------------------------------------------------------------------------------------------------------------ surfaces

// What a camera draws on: several samples for each pixel, with depth. They become a picture afterwards.
struct DrawingSurface {
  int width = 0, height = 0;
  GLuint frame = 0, color = 0, depth = 0;
  GLuint depthFrame = 0, depthTexture = 0;  // for image effects that ask how far away things are

  // Color and depth need the same number of samples, or the framebuffer would be incomplete.
  DrawingSurface(int width, int height) : width(width), height(height) {
    glGenFramebuffers(1, &frame);
    glGenRenderbuffers(1, &color);
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, color);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, kSamples, GL_RGBA8, width, height);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, kSamples, GL_DEPTH24_STENCIL8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
  }
  DrawingSurface(const DrawingSurface&) = delete;
  ~DrawingSurface() {
    // OpenGL ignores the name 0, so a surface whose depth was never asked for can be deleted the
    // same way.
    for (const GLuint each : {frame, depthFrame}) glDeleteFramebuffers(1, &each);
    for (const GLuint each : {color, depth}) glDeleteRenderbuffers(1, &each);
    glDeleteTextures(1, &depthTexture);
  }

  // The blit averages the samples. OpenGL ES allows this only between equal rectangles, so the
  // picture must be as large as the surface.
  void ResolveInto(const RenderTexture& picture) const {
    Graphics::DrawInto(picture);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  }

  // Copies the depth into a texture that shaders can read. Texture and framebuffer are made on the
  // first request, as few cameras need them. The format equals that of the surface's depth, which
  // a depth blit demands, and such a blit works only with GL_NEAREST. Texture unit 1 is left
  // active.
  GLuint ResolveDepth() {
    glActiveTexture(GL_TEXTURE1);
    if (!depthFrame) {
      glGenTextures(1, &depthTexture);
      glBindTexture(GL_TEXTURE_2D, depthTexture);
      glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH24_STENCIL8, width, height, 0, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8,
                   nullptr);
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
      glGenFramebuffers(1, &depthFrame);
      glBindFramebuffer(GL_FRAMEBUFFER, depthFrame);
      glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, depthTexture, 0);
    }
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, depthFrame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    return depthTexture;
  }
};

// Kept for every size in use: cameras draw the same sizes again and again. Not destroyed with the program, whose
// graphics are gone by then.
auto& surfaces = *new std::vector<std::unique_ptr<DrawingSurface>>;
auto& spares = *new std::vector<Ref<RenderTexture>>;

// The reference outlives growth of the list, which holds pointers, but not the clearing in
// DrawScreen.
DrawingSurface& GetSurface(int width, int height) {
  for (const auto& surface : surfaces)
    if (surface->width == width && surface->height == height) return *surface;
  return *surfaces.emplace_back(std::make_unique<DrawingSurface>(width, height));
}

// Pictures between two image effects. Two of a size are enough for any chain.
Ref<RenderTexture> GetSpare(int width, int height, int which) {
  // Counts down over the pictures of that size. If one exists and the second is asked for (which =
  // 1), the match brings it to 0, and the loop below adds one more and returns it.
  for (const Ref<RenderTexture>& spare : spares)
    if (spare->GetWidth() == width && spare->GetHeight() == height && which-- == 0) return spare;
  while (which-- >= 0) spares.push_back(Make<RenderTexture>(width, height));
  return spares.back();
}

// ------------------------------------------------------------------------------------------------------------- cameras

// What a camera draws goes through its image effects, each of which makes a new picture of the last.
void DrawCamera(Camera& camera, const Ref<RenderTexture>& screen) {
  static ScenePicture& scene = *new ScenePicture;
  const Ref<RenderTexture> target = camera.Target ? camera.Target : screen;
  const Rect rect = camera.GetPixelRect();
  const int width = camera.GetPixelWidth(), height = camera.GetPixelHeight();
  // A camera without area has nothing to draw, and a surface of that size would be useless.
  if (width <= 0 || height <= 0) return;
  DrawingSurface& surface = GetSurface(width, height);

  glBindFramebuffer(GL_FRAMEBUFFER, surface.frame);
  glViewport(0, 0, width, height);
  // Clearing obeys both the scissor and the depth mask, so what earlier drawing left set would
  // spoil it.
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  const Color& background = camera.Background;
  glClearColor(background.r, background.g, background.b, background.a);
  // Depth is cleared in every mode, as the surface may hold another camera's. The color is spared
  // in these two only because the target's picture is drawn over it below.
  const bool keepsColor = camera.Clear == CameraClear::Depth || camera.Clear == CameraClear::None;
  glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | (keepsColor ? 0 : GL_COLOR_BUFFER_BIT));
  const Vector2 size(static_cast<float>(target->GetWidth()), static_cast<float>(target->GetHeight()));
  // The camera's part as fractions of the target. The right half of 800 by 600 is {400, 0, 400,
  // 600} in pixels and {0.5, 0, 0.5, 1} here.
  const Rect part{rect.x / size.x, rect.y / size.y, rect.width / size.x, rect.height / size.y};
  if (keepsColor) {
    // The surface doesn't know what the target shows, so that part of it is copied in first. The
    // material is a copy of its own, since scale and offset would otherwise stay set on the shared
    // copier.
    static const Ref<Material>& cutter = *new Ref<Material>(Graphics::GetCopier()->Copy());
    cutter->SetTextureScale(part.Size());
    cutter->SetTextureOffset(part.Min());
    Graphics::DrawFlat(*cutter, target.Get(), {0, 0, 1, 1});
  }
  scene.Draw(camera, surface.frame);
  DrawLines(camera);
  if (DrawInterfaceHook) {
    BeginTriangles();
    DrawInterfaceHook(&camera);
    EndTriangles();
  }

  static std::vector<Ref<Component>> effects;
  // Collected before the first effect runs, because an effect may change the components of the
  // object or destroy some. Those gone by their turn are skipped below.
  effects.clear();
  for (Component* component : camera.GetObject().GetComponents())
    if (component->GetType().hooks & kImageEffectHook && component->IsRunning()) effects.push_back(component);
  const bool isWhole = width == target->GetWidth() && height == target->GetHeight();
  // The short way, without a picture in between. With effects, or where only a part of the target
  // is drawn, the samples are resolved into a spare picture first, since resolving can't move the
  // image.
  if (effects.empty() && isWhole) {
    surface.ResolveInto(*target);
    return;
  }
  Ref<RenderTexture> picture = GetSpare(width, height, 0), next = GetSpare(width, height, 1);
  surface.ResolveInto(*picture);
  Graphics::DepthTexture = camera.NeedsDepth && !effects.empty() ? surface.ResolveDepth() : 0;
  for (const Ref<Component>& effect : effects) {
    if (!effect) continue;
    World::Guard(*effect, [&] { effect->OnImageEffect(*picture, *next); });
    // After each effect, picture is the newest image and next is free to be overwritten.
    std::swap(picture, next);
  }
  Graphics::DrawInto(*target);
  Graphics::DrawFlat(*Graphics::GetCopier(), picture.Get(), part);
}

// Then nothing is left of what earlier cameras drew.
bool CoversScreen(const Ref<Camera>& camera) {
  return camera && !camera->Target && camera->Viewport == Rect{0, 0, 1, 1} &&
         (camera->Clear == CameraClear::Sky || camera->Clear == CameraClear::Color);
}

// Everything that the player would see now.
Ref<RenderTexture> DrawScreen() {
  static Ref<RenderTexture>& screen = *new Ref<RenderTexture>;
  if (!screen || screen->GetWidth() != Screen::Width || screen->GetHeight() != Screen::Height) {
    screen = Make<RenderTexture>(Screen::Width, Screen::Height);
    surfaces.clear();  // a window that is dragged larger goes through hundreds of sizes
    spares.clear();
  }
  isDrawing = true;
  Graphics::DrawCalls = 0;

  static std::vector<Ref<Camera>> cameras;
  cameras.assign(Camera::GetAll().begin(), Camera::GetAll().end());
  // The number settles equal orders, so that such cameras don't change places between frames.
  std::sort(cameras.begin(), cameras.end(), [](const Ref<Camera>& a, const Ref<Camera>& b) {
    return a->Order != b->Order ? a->Order < b->Order : a->GetNumber() < b->GetNumber();
  });
  const bool isEmpty = std::none_of(cameras.begin(), cameras.end(), [](const auto& camera) { return !camera->Target; });
  // No camera would touch the screen, and the last picture would stay.
  if (isEmpty) Clear(screen, Color::Black);
  // With orders 0, 1 and 2, where 1 covers the screen and 2 clears only depth, 0 is skipped and 1
  // and 2 are drawn. Cameras with a texture are drawn in any case. The references are checked
  // because a camera may be destroyed while an earlier one draws.
  for (auto camera = cameras.begin(); camera != cameras.end(); ++camera)
    if (*camera && ((*camera)->Target || std::none_of(camera + 1, cameras.end(), CoversScreen)))
      DrawCamera(**camera, screen);
  cameras.clear();

  if (DrawInterfaceHook) {
    Graphics::DrawInto(*screen);
    BeginTriangles();
    // Null stands for the screen itself, after all cameras; DrawCamera passes the camera instead.
    DrawInterfaceHook(nullptr);
    EndTriangles();
  }
  isDrawing = false;
  return screen;
}

// While nobody watches, a texture is drawn into only in the first frame of its camera's turning to it: that may be a
// snapshot, which a later picture shows.
void DrawSnapshots() {
  // The textures that cameras had in the last call. One found here again is not drawn into.
  static std::vector<Ref<RenderTexture>>& before = *new std::vector<Ref<RenderTexture>>;
  std::vector<Ref<RenderTexture>> now;
  // Goes by index and asks for the list anew each time, as drawing may run code that enables or
  // disables cameras.
  for (std::size_t i = 0; i < Camera::GetAll().size(); ++i) {
    Camera& camera = *Camera::GetAll()[i];
    if (!camera.Target) continue;
    now.push_back(camera.Target);
    if (std::ranges::count(before, camera.Target) > 0 || !Graphics::MakeReady()) continue;
    isDrawing = true;
    // Needs no screen, because the camera has a target.
    DrawCamera(camera, nullptr);
    isDrawing = false;
  }
  before = std::move(now);
}

}  // namespace

// Visibility is brought up to date even without a window, so that renderers hear of it all the
// same.
void DrawFrame() {
  UpdateVisibility();
  if (!hasWindow) return DrawSnapshots();
  if (!Graphics::MakeReady()) return;
  const Ref<RenderTexture> screen = DrawScreen();
  Graphics::ShowInWindow(*screen, leftInWindow, bottomInWindow);
}

void DrawInWindow(bool isOn) { hasWindow = isOn; }
void PlaceInWindow(int left, int bottom) {
  leftInWindow = left;
  bottomInWindow = bottom;
}
// With a window this holds between frames too.
bool IsDrawing() { return isDrawing || hasWindow; }

int CountDrawCalls() { return Graphics::DrawCalls; }

// Draws the screen anew instead of reading the window, so it works without one. Null means that
// the graphics could not be made ready.
Ref<Texture> TakePicture() {
  if (!Graphics::MakeReady()) return nullptr;
  const Ref<RenderTexture> screen = DrawScreen();
  const Ref<Texture> picture = Make<Texture>(screen->GetWidth(), screen->GetHeight());
  std::vector<Pixel> pixels = screen->GetPixels();
  for (Pixel& pixel : pixels) pixel.a = 255;  // nothing shines through a screen
  picture->SetPixels(std::move(pixels));
  return picture;
}

// False for missing graphics as well as for a failed save, but only the save is logged here.
bool WritePicture(const std::string& path) {
  const Ref<Texture> picture = TakePicture();
  if (!picture) return false;
  if (picture->Save(path)) return true;
  LogError("Picture: can't write ", path);
  return false;
}

}  // namespace engine
