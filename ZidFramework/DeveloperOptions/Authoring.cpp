/*
 * Small tools for preparing content: they replay effects, sort objects into a grid, draw cubemaps
 * and screens to files, count components, strip animations, reshape sprites and fly an object by
 * keys and mouse. They work apart from each other, except that the scene manager plays or stops
 * the preview controllers it finds, and both picture makers write through SaveExport. A preview
 * needs its particle system before it is enabled, as Cache reads the replay time from it.
 */
#include "ZidFramework/DeveloperOptions/Authoring.h"

#include <filesystem>
#include <map>

#include "Engine/Interface/Layout.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/DeveloperOptions/ImmediateInterface.h"

using namespace engine;

void SaveExport(const Texture& texture, const std::string& name) {
  // Only the last part of the name counts: "a/b" goes to Exports/b.png. A folder that can't be
  // made doesn't throw here but shows when Save fails.
  const std::filesystem::path file = "Exports" / std::filesystem::path(name + ".png").filename();
  std::error_code unmade;
  std::filesystem::create_directories(file.parent_path(), unmade);
  texture.Save(file) ? LogInfo("Saved ", file.string()) : LogError("Can't write ", file.string());
}

void ParticleSystemPreviewController::CacheParticleSystem() {
  ParticleSystem = FindInChildren<engine::ParticleSystem>(true);
  ParticleSystemRenderer = FindInChildren<ParticleRenderer>(true);
}

void ParticleSystemPreviewController::OnReset() {
  if (!ParticleSystem) CacheParticleSystem();
  if (!Text) Text = FindInChildren<Label>(true);
}

void ParticleSystemPreviewController::OnEnabled() {
  if (SetTextByParticleSystemObjectAtRuntime) Text->Text = ParticleSystem->GetObject().Name;
  Cache();
}

void ParticleSystemPreviewController::Cache() {
  // A system that loops by itself is left alone, any other is replayed by OnFrame. A lifetime of 2
  // with a factor of 1.5 gives a wait of 3 seconds. Call this again when the system's settings
  // change.
  _autoLoop = !ParticleSystem->Looping;
  _loopingTime = _currentLoopingTime = AutoLoopingTimeDelayFactor * ParticleSystem->StartLifetime.Evaluate(0);
  if (DistanceEmissionComponent)
    DistanceEmissionComponent->SetEnabled(ParticleSystem->Emission.RateOverDistance.GetMultiplier() > 0);
}

void ParticleSystemPreviewController::OnFrame() {
  // The order matters: || ends at the first true part, so the time runs down only while the
  // preview replays itself and isn't stopped.
  if (!_autoLoop || _isStopped || (_currentLoopingTime -= Time::Step) >= 0) return;
  _currentLoopingTime = _loopingTime;
  Play();
}

void ParticleSystemPreviewController::Play() {
  _isStopped = false;
  ParticleSystem->Emission.Enabled = true;
  ParticleSystem->Play();
}

void ParticleSystemPreviewController::Stop() {
  // Without the flag, OnFrame would soon restart a system that doesn't loop. Emission stays off
  // until Play turns it on.
  _isStopped = true;
  ParticleSystem->Stop();
  ParticleSystem->Clear();
  ParticleSystem->Emission.Enabled = false;
}

void ParticleSystemPreviewController::SetMaterials(const Ref<Material>& m, const Ref<Material>& tm) {
  if (!ParticleSystemRenderer) ParticleSystemRenderer = ParticleSystem->Find<ParticleRenderer>();  // it adds its own
  if (!ParticleSystemRenderer->GetSharedMaterial()) ParticleSystemRenderer->SetSharedMaterial(m);
  if (!ParticleSystemRenderer->TrailMaterial) ParticleSystemRenderer->TrailMaterial = tm;
}

void ParticleSystemPreviewSceneManager::Play() {
  for (const auto& preview : FindAllInScenes<ParticleSystemPreviewController>()) preview->Play();
}

void ParticleSystemPreviewSceneManager::Stop() {
  for (const auto& preview : FindAllInScenes<ParticleSystemPreviewController>()) preview->Stop();
}

// -------------------------------------------------------------------------------------------------------------- places

void AreaSamplerCube::OnReset() {
  if (!Transform) Transform = &GetTransform();
}

Vector3 AreaSamplerCube::GetRandomPosition() const {
  Vector3 position = Transform->GetPosition();
  // Size is the full width: 4 gives offsets from -2 to 2. Turning or scaling the transform has no
  // effect, only its position counts.
  for (int axis = 0; axis < 3; ++axis) position[axis] += Random::Range(-Size[axis] / 2, Size[axis] / 2);
  return position;
}

void AreaSamplerCube::OnDrawLines() {
  Lines::Color = FullColor;
  Lines::FilledBox(Transform->GetPosition(), Size);
  Lines::Color = WireColor;
  Lines::Box(Transform->GetPosition(), Size);
}

std::vector<Transform*> ReparentTransformsPerPosition::GetSources() const {
  // A list of its own, because Reparent moves children away from these roots while it walks over
  // them.
  std::vector<Transform*> children;
  for (const Ref<Transform>& root : SourceRootList)
    children.insert(children.end(), root->GetChildren().begin(), root->GetChildren().end());
  return children;
}

void ReparentTransformsPerPosition::ShiftChildrenPosition() {
  for (Transform* child : GetSources()) child->SetPosition(child->GetPosition() + PositionOffset);
}

void ReparentTransformsPerPosition::Reparent() {
  if (SourceRootList.empty()) return;
  const float size = ReferenceTransform->GetLocalScale().x;
  if (size == 0) return LogError("The cells of \"", GetObject().Name, "\" have no size");
  std::map<std::string, Ref<Transform>> cells;
  for (Transform* child : GetSources()) {
    // Adding a half before rounding down finds the nearest cell. With the reference at 0 and a
    // size of 10, a child at 14 gives 1.9 and cell 1, one at -6 gives -0.1 and cell -1.
    const Vector3 place = (child->GetPosition() - ReferenceTransform->GetPosition()) / size + Vector3::One / 2;
    const int x = FloorToInt(place.x), y = FloorToInt(place.y), z = FloorToInt(place.z);
    const std::string name = Join("(", x, ", ", y, ", ", z, ")");
    // The first child of a cell finds an empty reference and fills it, later ones share the
    // object. The map lasts for one call, so a second run makes new cells.
    Ref<Transform>& cell = cells[name];
    if (!cell) {
      cell = &NewObject(name, TargetRoot)->GetTransform();
      cell->SetPosition(Vector3(x, y, z) * size);
    }
    child->SetParent(cell);
  }
}

void ReparentTransformsPerPosition::OnDrawLines() {
  if (!ReferenceTransform) return;
  Lines::Color = Color::Green;
  // Spaces counts cells on either side of the reference: 2 gives a box 5 cells wide.
  Lines::Box(ReferenceTransform->GetPosition(), ReferenceTransform->GetLocalScale() * (2.f * Spaces + 1));
}

// ------------------------------------------------------------------------------------------------------------ pictures

Ref<Texture> BakeStaticCubemap::DrawSide(const Vector3& turn) const {
  const Ref<RenderTexture> side = Make<RenderTexture>(CubemapSize, CubemapSize);
  const Ref<SceneObject> eye = NewObject("Cubemap Camera");
  eye->GetTransform().SetPosition((RenderPosition ? *RenderPosition : GetTransform()).GetPosition());
  eye->GetTransform().SetEuler(turn);
  Camera& camera = *eye->Add<Camera>();
  camera.Target = side;
  // A square picture with 90 degrees of view covers one side of a cube, so six turns leave no gap.
  camera.FieldOfView = 90;
  camera.Near = CameraNearPlane;
  camera.Far = CameraFarPlane;
  camera.Sees = CameraLayerMask;
  camera.Background = CameraBackgroundColor;
  const bool isDrawn = static_cast<bool>(TakePicture());  // every camera draws for it
  // Destroyed at once, after a failure too, or this camera would draw again for the next side's
  // picture.
  DestroyNow(eye);
  return isDrawn ? side : nullptr;
}

void BakeStaticCubemap::Bake() {
  static const std::pair<const char*, Vector3> kSides[] = {{"+x", {0, 90, 0}},  {"-x", {0, -90, 0}},
                                                           {"+y", {-90, 0, 0}}, {"-y", {90, 0, 0}},
                                                           {"+z", {0, 0, 0}},   {"-z", {0, 180, 0}}};
  if (CubemapSize < 1) return LogError("The cubemap of \"", GetObject().Name, "\" has no size");
  // The sides lie in a row in the order above: at a size of 256 it is 1536 wide, and +y starts at
  // 512.
  const Ref<Texture> row = Make<Texture>(6 * CubemapSize, CubemapSize);
  row->Wrap = TextureWrap::Clamp;
  row->Filter = CubemapFilterMode == FilterMode::Point ? TextureFilter::Point : TextureFilter::Linear;
  row->HasMipmaps = CubemapFilterMode == FilterMode::Trilinear;
  for (int left = 0; const auto& [name, turn] : kSides) {
    const Ref<Texture> side = DrawSide(turn);
    // One failed side ends the bake, and Cubemap keeps what it had. Single images already saved
    // remain.
    if (!side) return;
    for (int y = 0; y < CubemapSize; ++y)
      for (int x = 0; x < CubemapSize; ++x) row->SetPixel(left + x, y, side->GetPixel(x, y).WithAlpha(1));
    if (CreateIndividualImages) SaveExport(*side, Join(GetObject().Name, " ", name));
    left += CubemapSize;
  }
  Cubemap = row;
  SaveExport(*row, GetObject().Name);
}

void ResolutionListDataSO::SavePictures() const {
  const auto resize = [](const Vector2Int& size) {
    Screen::Width = size.x;
    Screen::Height = size.y;
    for (const Ref<Canvas>& canvas : FindAllInScenes<Canvas>()) canvas->Fit();
    for (const Ref<Layout>& layout : FindAllInScenes<Layout>())
      if (layout->IsRunning()) layout->Arrange();
  };
  const Vector2Int before(Screen::Width, Screen::Height);
  for (const Vector2Int& size : ResolutionList) {
    if (size.x < 1 || size.y < 1) {
      LogError("A screen of \"", Name, "\" has no size");
      continue;
    }
    resize(size);
    if (const Ref<Texture> picture = TakePicture()) SaveExport(*picture, Join(Name, " ", size.x, "x", size.y));
  }
  // Skipped sizes and failed pictures don't leave the loop early, so the old size comes back after
  // them too.
  resize(before);
}

// -------------------------------------------------------------------------------------------------------------- chores

void ComponentCountLogController::LogCount() const {
  const Type* type = FindType(ComponentTypeName);
  // A name without a type is an error, so a misspelling doesn't pass for a count of 0.
  if (!type) return LogError("There is no component \"", ComponentTypeName, "\" to count");
  const auto isCounted = [&](const Ref<Component>& component) { return component->GetType().Is(*type); };
  LogInfo(ComponentTypeName, ": ", std::ranges::count_if(FindAllInScenes<Component>(), isCounted));
}

void PropertyRemoverFromAnimationClip::RemoveProperties() {
  // One body serves both lists, as their entries have the same three parts. The clip itself is
  // changed, with no copy kept.
  const auto strip = [this](auto& movements) {
    for (auto& movement : movements) {
      if (RemovePosition) movement.Move = {};
      if (RemoveRotation) movement.Turn = {};
      if (RemoveScale) movement.Scale = {};
    }
  };
  strip(AnimationToEdit->Tracks);
  strip(AnimationToEdit->Swings);
}

// ------------------------------------------------------------------------------------------------------------- sprites

void SpriteMeshOverride::OnLateFrame() {
  if (ImmediateInterface::Button(buttonPos1, "Draw Debug")) DrawDebug();
  if (ImmediateInterface::Button(buttonPos2, "Perform OverrideGeometry")) ChangeSprite();
  if (ImmediateInterface::Button({10, 100, 200, 30}, "Pat3")) SetPattern1();
}

void SpriteMeshOverride::DrawDebug() {
  const Sprite& sprite = *_spriteRenderer->Sprite;
  const auto corner = [&](std::size_t i) { return Vector3(sprite.GetVertices()[sprite.GetTriangles()[i]]); };
  // Three indices make a triangle, and (i + 1) % 3 joins its last corner to the first. One or two
  // left over at the end are ignored.
  for (std::size_t first = 0; first + 2 < sprite.GetTriangles().size(); first += 3)
    for (std::size_t i = 0; i < 3; ++i) Lines::Keep(corner(first + i), corner(first + (i + 1) % 3), Color::Red, 100);
}

void SpriteMeshOverride::ChangeSprite() {
  Sprite& sprite = *_spriteRenderer->Sprite;
  const Bounds bounds = sprite.GetBounds();
  const Vector2 size = sprite.GetRect().Size();
  if (bounds.Extents.x <= 0 || bounds.Extents.y <= 0) return LogError("The sprite \"", sprite.Name, "\" has no size");
  std::vector<Vector2> places = sprite.GetVertices();
  // Maps each corner from the sprite's bounds to its rect, kept within the edges. With a centre of
  // 0, extents of 0.5 and a width of 100, an x of 0.25 becomes 0.25 / 1 + 0.5 = 0.75 and then 75.
  for (Vector2& place : places)
    for (int axis = 0; axis < 2; ++axis)
      place[axis] = Clamp01((place[axis] - bounds.Center[axis]) / (2 * bounds.Extents[axis]) + 0.5f) * size[axis];
  // The third corner goes 5 to the right, or to 0 when that would reach the edge: at a width of
  // 100, 60 becomes 65 and 97 becomes 0.
  if (places.size() > 2) places[2].x = places[2].x < size.x - 5 ? places[2].x + 5 : 0;
  sprite.OverrideGeometry(places, sprite.GetTriangles());
}

void SpriteMeshOverride::SetPattern1() {
  if (!_spriteRenderer || !_spriteRenderer->Sprite) return;
  Sprite& sprite = *_spriteRenderer->Sprite;
  // Four separate triangles that meet in the middle, in parts of the sprite's size. In a rect of
  // 100 by 100 around (50, 50), the first corner (-0.5, 0) lands at (0, 50).
  std::vector<Vector2> places{{-0.5f, 0}, {0, 0},        {-0.5f, 0.5f}, {0, 0}, {0.5f, 0.5f},   {0, 0.5f},
                              {0, 0},     {0.5f, -0.5f}, {0.5f, 0},     {0, 0}, {-0.5f, -0.5f}, {0, -0.5f}};
  for (Vector2& place : places) place = Scale(place, sprite.GetRect().Size()) + sprite.GetRect().Center();
  sprite.OverrideGeometry(places, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
}

void SpriteMeshOverride::Mesh() {
  const Sprite& sprite = *_spriteRenderer->Sprite;
  const Rect rect = sprite.GetRect();
  LogError("Bounds = ", sprite.GetBounds().Center, " ", sprite.GetBounds().Extents);
  LogError("Rect = ", rect.Center(), " ", rect.Size());
  LogError("TextureRect ", rect.Center(), " ", rect.Size());  // sprites are never trimmed or packed here
  for (std::size_t i = 0; i < sprite.GetVertices().size(); ++i) LogInfo("Vertices[", i, "]=", sprite.GetVertices()[i]);
  for (std::size_t i = 0; i < sprite.GetTriangles().size(); ++i)
    LogInfo("Triangles[", i, "]=", static_cast<int>(sprite.GetTriangles()[i]));
}

// -------------------------------------------------------------------------------------------------------------- flying

void PCMovementRotationController::OnReset() {
  if (!TargetTransform) TargetTransform = &GetTransform();
}

void PCMovementRotationController::Look() {
  // The stored position moves on even when the method returns below, so the view doesn't jump by
  // all the way the mouse went while the button was up.
  const Vector2 way = Input::GetMousePosition() - std::exchange(_lastMousePosition, Input::GetMousePosition());
  if (!RightClickMustBeDown || !Input::IsMouseHeld(1) || Input::IsMousePressed(1)) return;
  const Vector3 angles = TargetTransform->GetEuler();
  // Sideways movement turns about y: 10 at a sensitivity of 0.25 adds 2.5 degrees. The 0 takes out
  // any roll.
  TargetTransform->SetEuler({angles.x - way.y * CamSensitivity, angles.y + way.x * CamSensitivity, 0});
}

void PCMovementRotationController::OnFrame() {
  Look();
  const auto axis = [](KeyCode less, KeyCode more) -> float { return Input::IsKeyHeld(more) - Input::IsKeyHeld(less); };
  Vector3 velocity(axis(KeyCode::A, KeyCode::D), axis(KeyCode::Q, KeyCode::E), axis(KeyCode::S, KeyCode::W));
  if (Input::IsKeyHeld(KeyCode::LeftShift)) {
    _totalShiftTime += Time::Step;
    // Speed grows the longer shift is held: with ShiftAdd 20 and MaxShift 100, a time of 3 gives
    // 60, and from 5 on it stays 100.
    velocity = velocity * Clamp(_totalShiftTime * ShiftAdd, -MaxShift, MaxShift);
  } else {
    // Each frame without shift halves the time, though not below 1: 8 goes to 4, 2, 1. The next
    // sprint thus begins with at least 1 on the clock.
    _totalShiftTime = Clamp(_totalShiftTime / 2, 1.f, 1000.f);
    velocity = velocity * MainSpeed;
  }
  Vector3 way = TargetTransform->GetRotation() * velocity * Time::Step;
  // Cut after the turn, so the height in the world stays the same whichever way the object looks.
  if (Input::IsKeyHeld(KeyCode::Space)) way.y = 0;
  TargetTransform->SetPosition(TargetTransform->GetPosition() + way);
}

DESCRIBE(ParticleSystemPreviewController,
         FIELDS(ParticleSystem, ParticleSystemRenderer, Text, SetTextByParticleSystemObjectAtRuntime,
                AutoLoopingTimeDelayFactor, DistanceEmissionComponent, ParticleSystemRootTransform, Canvas),
         OPERATIONS(Cache, CacheParticleSystem, Play, Stop, SetCanvasEnabled))
DESCRIBE(AreaSamplerCube, FIELDS(Transform, Size, WireColor, FullColor))
DESCRIBE(ReparentTransformsPerPosition, FIELDS(SourceRootList, TargetRoot, ReferenceTransform, Spaces, PositionOffset),
         OPERATIONS(ShiftChildrenPosition, Reparent))
DESCRIBE(BakeStaticCubemap,
         FIELDS(RenderPosition, Cubemap, CubemapSize, CameraDepth, CameraLayerMask, CameraBackgroundColor,
                CameraNearPlane, CameraFarPlane, CameraUseOcclusion, CameraHDR, CubemapFilterMode, AntiAliasing,
                CreateIndividualImages, ShouldRotateOriginal),
         OPERATIONS(Bake))
DESCRIBE(ResolutionListDataSO, FIELDS(ResolutionList), OPERATIONS(SavePictures))
DESCRIBE(ComponentCountLogController, FIELDS(ComponentTypeName), OPERATIONS(LogCount))
DESCRIBE(PropertyRemoverFromAnimationClip, FIELDS(AnimationToEdit, RemovePosition, RemoveRotation, RemoveScale),
         OPERATIONS(RemoveProperties))
DESCRIBE(ShowWaterInEditor)
DESCRIBE(ParticleSystemPreviewSceneManager, OPERATIONS(Play, Stop))
DESCRIBE(SpriteMeshOverride, OPERATIONS(DrawDebug, ChangeSprite, SetPattern1, Mesh))
DESCRIBE(PCMovementRotationController,
         FIELDS(TargetTransform, RightClickMustBeDown, MainSpeed, ShiftAdd, MaxShift, CamSensitivity))
