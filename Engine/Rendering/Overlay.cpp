/*
 * Draws two kinds of overlay through one shader program: triangles for the interface and
 * designers' lines. DrawTriangles only gathers; Flush sends what waits when the style changes and
 * when EndTriangles comes, so draws in one style cost a single call and keep their order.
 * Triangles given outside BeginTriangles and EndTriangles are dropped. The lines have lists of
 * their own, filled once a frame by the components' OnDrawLines and then drawn for every camera
 * that asks.
 */
#include "Engine/Rendering/Overlay.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Graphics.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Triangles.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/World.h"

namespace engine {
namespace {

const char* const kOverlayVertexStage = R"(#version 300 es
precision highp float;
layout(location = 0) in vec3 vertexPosition;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColor;
uniform mat4 toClip;
out vec2 uv;
out vec4 color;
void main() {
  uv = vertexUv;
  color = vertexColor;
  gl_Position = toClip * vec4(vertexPosition, 1.0);
}
)";
const char* const kOverlayFragmentStage = R"(#version 300 es
precision highp float;  // half of it isn't enough to find a letter's pixels in a large texture
uniform sampler2D picture;
uniform float kind;  // 0 plain colour, 1 picture, 2 letters
in vec2 uv;
in vec4 color;
out vec4 result;
void main() {
  vec4 seen = kind > 0.5 ? texture(picture, uv) : vec4(1.0);
  result = color * (kind > 1.5 ? vec4(1.0, 1.0, 1.0, seen.a) : seen);
}
)";

// The members are set in this order, so the program is linked before its uniforms are looked up.
// That needs a current OpenGL context.
struct Program {
  GLuint program = Graphics::Link("Triangles", kOverlayVertexStage, kOverlayFragmentStage);
  GLint toClip = glGetUniformLocation(program, "toClip");
  GLint picture = glGetUniformLocation(program, "picture");
  GLint kind = glGetUniformLocation(program, "kind");
  MeshBuffers buffers;

  // Sets what both kinds of overlay share. The caller chooses kind, the depth test and the scissor
  // beforehand.
  void Draw(const DrawnTriangles& shapes, const Matrix4& placement, GLenum primitive) {
    glUseProgram(program);
    glUniformMatrix4fv(toClip, 1, GL_FALSE, placement.Data());
    glUniform1i(picture, 1);
    buffers.Fill(shapes.vertices, shapes.indices, GL_STREAM_DRAW);
    // The vertex stage reads locations 0, 2 and 3; arrays at 4 to 7 are switched off so that no
    // leftover buffer is read.
    for (GLuint place = 4; place < 8; ++place) glDisableVertexAttribArray(place);
    glEnable(GL_BLEND);
    // Alpha has its own factors so that it adds up as cover does: 0.5 over 0.5 gives 0.75, where
    // the colour's factors would give 0.5.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Both sides show, whichever way the corners run. Depth is not written, so what is drawn later
    // in an overlay isn't hidden by what came before.
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    glDrawElements(primitive, static_cast<GLsizei>(shapes.indices.size()), GL_UNSIGNED_INT, nullptr);
    ++Graphics::DrawCalls;
  }
};
Program& GetProgram() {
  // Made at the first use and not destroyed at exit, when the context may already be gone.
  static Program& program = *new Program;
  return program;
}

// What waits to be drawn, all in one style.
bool isOpen = false;
TriangleStyle waitingStyle;
Ref<const Texture> waitingTexture;  // letters may get another one before these are drawn
DrawnTriangles waiting;

void Flush() {
  if (waiting.indices.empty()) return;
  Program& program = GetProgram();
  // The picture uniform points to unit 1, so this unit must be the active one when the texture is
  // fetched.
  glActiveTexture(GL_TEXTURE1);
  if (waitingStyle.Texture) Graphics::GetTexture(*waitingStyle.Texture);
  glUseProgram(program.program);
  glUniform1f(program.kind, !waitingStyle.Texture ? 0 : waitingStyle.IsAlphaOnly ? 2 : 1);
  if (waitingStyle.TestsDepth) {
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
  } else {
    glDisable(GL_DEPTH_TEST);
  }
  if (waitingStyle.Clip) {
    const Rect& clip = *waitingStyle.Clip;
    // The edges are rounded, not the size. With x 10.4 and width 5.2 the clip runs from 10 to 16,
    // and a neighbour that begins at 15.6 starts at 16 too, without gap or overlap. OpenGL refuses
    // a negative size, hence the 0.
    const int left = static_cast<int>(std::floor(clip.x + 0.5f)), bottom = static_cast<int>(std::floor(clip.y + 0.5f));
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, std::max(static_cast<int>(std::floor(clip.x + clip.width + 0.5f)) - left, 0),
              std::max(static_cast<int>(std::floor(clip.y + clip.height + 0.5f)) - bottom, 0));
  }
  program.Draw(waiting, waitingStyle.ToClip, GL_TRIANGLES);
  // Otherwise the clip would also cut whatever is drawn next.
  glDisable(GL_SCISSOR_TEST);
  waiting.vertices.clear();
  waiting.indices.clear();
}

// Everything that is set once for a whole draw call has to be compared here, the matrix included.
// A difference that is left out would give later triangles the earlier style.
bool IsSameStyle(const TriangleStyle& a, const TriangleStyle& b) {
  return a.Texture == b.Texture && a.IsAlphaOnly == b.IsAlphaOnly && a.TestsDepth == b.TestsDepth && a.Clip == b.Clip &&
         a.ToClip == b.ToClip;
}

}  // namespace

void BeginTriangles() { isOpen = true; }
void EndTriangles() {
  // Has to come before the style is reset, as the waiting triangles are drawn with it.
  Flush();
  waitingStyle = {};
  waitingTexture = nullptr;
  isOpen = false;
}

void DrawTriangles(std::span<const ColoredVertex> vertices, std::span<const unsigned short> indices,
                   const TriangleStyle& style) {
  if (!isOpen) return;
  if (!IsSameStyle(style, waitingStyle)) {
    // The old triangles go out before the style changes, since Flush reads waitingStyle.
    Flush();
    waitingStyle = style;
    waitingTexture = style.Texture;
  }
  // Indices count from the start of their own call, so they are moved past what already waits:
  // index 2 after 100 vertices becomes 102. As they are widened to 32 bits, a batch may outgrow
  // the 65536 vertices that a short can reach.
  const unsigned first = static_cast<unsigned>(waiting.vertices.size());
  for (const ColoredVertex& vertex : vertices)
    waiting.vertices.push_back({vertex.position, {}, vertex.uv, Pixel(vertex.color)});
  for (const unsigned short index : indices) waiting.indices.push_back(first + index);
}

// --------------------------------------------------------------------------------------------------------------- lines

namespace {

DrawnTriangles lines;  // pairs of indices
DrawnTriangles filledSides;

struct KeptLine {
  Vector3 from, to;
  Color color;
  double until;
};
std::vector<KeptLine> keptLines;
long long linesFrame = -1;  // in which the components were asked last

void AddLine(const Vector3& from, const Vector3& to, const Color& color) {
  const unsigned first = static_cast<unsigned>(lines.vertices.size());
  lines.vertices.push_back({from, {}, {}, Pixel(color)});
  lines.vertices.push_back({to, {}, {}, Pixel(color)});
  lines.indices.insert(lines.indices.end(), {first, first + 1});
}

}  // namespace

void Lines::Line(const Vector3& from, const Vector3& to) {
  // The placement is applied now, so the list holds world places and a later change of Placement
  // doesn't move them.
  if (AreShown) AddLine(Placement.TransformPoint(from), Placement.TransformPoint(to), Color);
}
void Lines::Box(const Vector3& center, const Vector3& size) {
  const Vector3 half = size / 2;
  // Four edges along each axis: the two signs choose the edge, and turning the sign of the axis
  // itself gives its other end.
  for (int axis = 0; axis < 3; ++axis) {
    for (const float up : {-1.f, 1.f}) {
      for (const float side : {-1.f, 1.f}) {
        Vector3 from = half;
        from[(axis + 1) % 3] *= up;
        from[(axis + 2) % 3] *= side;
        Vector3 to = from;
        to[axis] = -to[axis];
        Line(center + from, center + to);
      }
    }
  }
}
void Lines::FilledBox(const Vector3& center, const Vector3& size) {
  if (!AreShown) return;
  const unsigned first = static_cast<unsigned>(filledSides.vertices.size());
  // The bits of the number choose the sides: 1 for x, 2 for y, 4 for z. kSides goes round each
  // face by these numbers.
  for (int corner = 0; corner < 8; ++corner) {
    const Vector3 side(corner & 1 ? 0.5f : -0.5f, corner & 2 ? 0.5f : -0.5f, corner & 4 ? 0.5f : -0.5f);
    filledSides.vertices.push_back({Placement.TransformPoint(center + Scale(side, size)), {}, {}, Pixel(Color)});
  }
  constexpr unsigned kSides[6][4] = {{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 1, 5, 4},
                                     {2, 6, 7, 3}, {0, 4, 6, 2}, {1, 3, 7, 5}};
  for (const auto& [a, b, c, d] : kSides)
    for (const unsigned corner : {a, b, c, a, c, d}) filledSides.indices.push_back(first + corner);
}
void Lines::Circle(const Vector3& center, float radius, const Vector3& normal) {
  constexpr int kParts = 32;
  // The circle is reckoned flat about the upright axis, then turned so that this axis becomes the
  // normal.
  const Quaternion turn = Quaternion::FromTo(Vector3::Up, normal);
  Vector3 from = center + turn * Vector3(radius, 0, 0);
  for (int i = 1; i <= kParts; ++i) {
    const float angle = 2 * Pi * static_cast<float>(i) / kParts;
    const Vector3 to = center + turn * (Vector3(std::cos(angle), 0, std::sin(angle)) * radius);
    Line(from, to);
    from = to;
  }
}
void Lines::Sphere(const Vector3& center, float radius) {
  for (const Vector3& normal : {Vector3::Up, Vector3::Right, Vector3::Forward}) Circle(center, radius, normal);
}
void Lines::Keep(const Vector3& from, const Vector3& to, const engine::Color& color, float seconds) {
  // Unlike Line, this takes world places and leaves Placement aside. With 0 seconds the line still
  // shows once if it is kept before the frame's lines are gathered, as only an earlier time is
  // removed.
  if (AreShown) keptLines.push_back({from, to, color, Time::Unscaled + seconds});
}

void DrawLines(const Camera& camera) {
  if (!Lines::AreShown) return;
  // Further cameras in the same frame reuse the lists and only bring another matrix.
  if (linesFrame != Time::Frame) {
    linesFrame = Time::Frame;
    lines = filledSides = {};
    for (const Ref<Component>& component : FindAllInScenes<Component>()) {
      if (!(component->GetType().hooks & kDrawLinesHook)) continue;
      // Set anew for each component, so that none inherits what the one before it left.
      Lines::Color = Color::White;
      Lines::Placement = Matrix4::Identity;
      World::Guard(*component, [&] { component->OnDrawLines(); });
    }
    std::erase_if(keptLines, [](const KeptLine& line) { return line.until < Time::Unscaled; });
    for (const KeptLine& line : keptLines) AddLine(line.from, line.to, line.color);
  }
  if (lines.indices.empty() && filledSides.indices.empty()) return;
  Program& program = GetProgram();
  glUseProgram(program.program);
  glUniform1f(program.kind, 0);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  const Matrix4 toClip = camera.GetProjection() * camera.GetView();
  // The filled sides go first, so that lines at the same depth are drawn over them.
  if (!filledSides.indices.empty()) program.Draw(filledSides, toClip, GL_TRIANGLES);
  if (!lines.indices.empty()) program.Draw(lines, toClip, GL_LINES);
}

}  // namespace engine
