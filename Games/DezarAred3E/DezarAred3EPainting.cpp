/*
 * Lets the player spray paint onto the piece and pick its colour. Each frame CustomUpdate turns
 * the finger into an aim, casts a ray from there, stamps the brush into a render texture at the UV
 * it hits, and moves the can along. The step controller passes the chosen paint to the painter,
 * and the views pass clicks to the step. Sound hangs on the painter's OnPlay and OnStop, which may
 * come many times in a row. Setup has to run before a level is painted, and Stop or Unsetup ends
 * it.
 */
#include "Games/DezarAred3E/DezarAred3EPainting.h"

#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Painting.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Meta/AudioManager.h"

using namespace engine;

DESCRIBE(DezarAred3EPaintingManager,
         FIELDS(UseWaitingForPointUpInSetup, UseWaitingForPointUpInResume, PaintColorPresetAlpha, PaintOrigin,
                PaintColor, ClearColor, Resolution, BrushTexture, RTMaterial, BrushUVSizeX, BrushUVSizeY, ShouldWrapUV,
                ShouldRepeatY, RTMeshMaterial, RTMeshTextureName, FillMaskOnGameStop, DrawingLayerMask, SurfaceVFX,
                SurfaceVFXTransform, SurfaceVFXNormalOffset, SprinkleVFX, SprinkleVFXTransform, RotateVFXTransform,
                PaintingToolRenderers, AimRectTransform, AimCanvas, AimUpOffset, AimSphereLayerMask, NormalOffset,
                SphereRadius),
         OPERATIONS(SetPaintColor, ClearTexture, FillTexture))
DESCRIBE(DezarAred3EPaintColorData,
         FIELDS(PaintColor, DisplayColor, SprayMaterial, HandleMaterialGlass, HandleMaterialMetal))
DESCRIBE(DezarAred3EPaintingStateController, FIELDS(PaintingManager, RootObjectToChangeActive, PaintingColorList),
         OPERATIONS(SetColorAtIndex))
DESCRIBE(DezarAred3EPaintingColorView, FIELDS(ButtonImage, Button))
DESCRIBE(DezarAred3EPaintingStateView, FIELDS(ColorViewList), OPERATIONS(SetColor))
DESCRIBE(DezarAred3EPaintingAudioController,
         FIELDS(GlassBlowPaintingManager, AudioSourceWashTarget, AudioSourceWashEmpty))

// --------------------------------------------------------------------------------------------------------- the texture

void DezarAred3EPaintingManager::OnFirstFrame() {
  SprinkleVFXTransform->GetObject().SetActive(false);
  MakeTexture();
  Super::OnFirstFrame();
}

void DezarAred3EPaintingManager::OnEnabled() {
  // The first time, OnFirstFrame makes the texture. Later a new one is needed, and earlier paint
  // is gone.
  if (!_didDropTexture) return;
  MakeTexture();
  SetMeshMaterial(RTMeshMaterial);
}

void DezarAred3EPaintingManager::OnDisabled() {
  if (RTMaterial) {
    RTMaterial->SetVector("_PaintUV", {});
    RTMaterial->SetFloat("_BrushScale", 1);
  }
  Destroy(RT);
  Destroy(_spare);
  // Must come before SetMeshMaterial, which then takes the destroyed texture off the material.
  RT = _spare = nullptr;
  SetMeshMaterial(RTMeshMaterial);
  _didDropTexture = true;
}

void DezarAred3EPaintingManager::MakeTexture() {
  // Both OnFirstFrame and OnEnabled may ask for it, and a texture that exists keeps its paint.
  if (RT) return;
  RT = Make<RenderTexture>(Resolution, Resolution);
  _spare = Make<RenderTexture>(Resolution, Resolution);
  ClearTexture();
}

void DezarAred3EPaintingManager::SetMeshMaterial(const Ref<Material>& m) {
  RTMeshMaterial = m;
  if (m) m->SetTexture(RTMeshTextureName, RT);
}

void DezarAred3EPaintingManager::ClearTexture() {
  if (RT) Clear(RT, ClearColor);
}

void DezarAred3EPaintingManager::FillTexture() {
  if (RT) Clear(RT, PaintColor);
}

void DezarAred3EPaintingManager::PaintOnUV(const Vector2& uv) {
  if (!RT) return;
  RTMaterial->SetTexture("_Brush", BrushTexture);
  RTMaterial->SetFloat("_BrushScaleX", BrushUVSizeX);
  RTMaterial->SetFloat("_BrushScaleY", BrushUVSizeY);
  // The third component carries the wrap flag as 1 or 0.
  RTMaterial->SetVector("_PaintUV", {uv.x, uv.y, float(ShouldWrapUV), 0});
  RTMaterial->SetFloat("_RepeatY", ShouldRepeatY);
  RTMaterial->SetColor("_PaintColor", PaintColor);
  // The stamp reads the old picture while it writes the new one, so it goes to the spare and is
  // then copied back. Both must have the same size.
  Blit(RT, _spare, RTMaterial);
  Blit(_spare, RT);
}

// ------------------------------------------------------------------------------------------------------------ spraying

void DezarAred3EPaintingManager::Setup() {
  SprinkleVFXTransform->GetObject().SetActive(true);
  DidStartToDraw = false;
  Super::Setup();
  _isSetUp = true;
  _isWaitingForPointUp = UseWaitingForPointUpInSetup;
  // Removes what the last level left, such as the fill from EndPainting.
  ClearTexture();
  SetMeshMaterial(RTMeshMaterial);
}

void DezarAred3EPaintingManager::CustomUpdate() {
  const Finger* finger = Input::GetPlayingFinger();
  if (_isWaitingForPointUp) {
    // The frame in which the touch ends still paints nothing. A cancelled touch doesn't end the
    // wait.
    if (finger && finger->Phase == FingerPhase::Ended) _isWaitingForPointUp = false;
    return StopCleaning();
  }
  const bool isAiming = finger && !IsTouchOfInterface() && !IsPointerOverInterface();
  // A cancelled touch stops the spray at once, though the aim stays visible for this frame.
  if (isAiming && finger->Phase != FingerPhase::Cancelled) {
    Aim(finger->Position);
  } else {
    StopSpraying();
  }
  AimCanvas->SetEnabled(isAiming);
}

void DezarAred3EPaintingManager::Aim(const Vector2& finger) {
  // The offset grows with the canvas: 100 at a scale of 1.5 lifts the aim by 150 pixels.
  const Vector2 aim = finger + Vector2(0, AimUpOffset * AimCanvas->GetScale());
  AimRectTransform->SetPosition(Vector3(aim));
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(aim);
  const Hit hit = Physics::Raycast(ray, Infinity, DrawingLayerMask);
  if (hit) {
    Spray(hit);
  } else {
    StopSpraying();
  }
  // Also after a miss, so that the can follows the aim beside the piece.
  MoveCan(ray, hit);
}

void DezarAred3EPaintingManager::Spray(const Hit& hit) {
  PaintOnUV(hit.Uv);
  // Fires for the first paint after each Setup, which resets the flag.
  if (!std::exchange(DidStartToDraw, true)) OnDidStartToDraw.Invoke();
  SurfaceVFXTransform->SetPositionAndRotation(hit.Point + hit.Normal * SurfaceVFXNormalOffset,
                                              Quaternion::LookRotation(-hit.Normal));
  StartCleaning();
  // Outside gameplay the paint still lands, but without the can's spray and without OnPlay.
  if (!GameplayManager::Instance->IsInGameplay()) return;
  OnPlay.Invoke();
  // This runs each frame, so only a spray that has ceased is started.
  if (!SprinkleVFX->IsEmitting()) SprinkleVFX->Play(false);
}

void DezarAred3EPaintingManager::MoveCan(const Ray& ray, const Hit& painted) {
  Vector3 target = PaintOrigin;
  if (const Hit sphere = Physics::Raycast(ray, Infinity, AimSphereLayerMask)) {
    SprinkleVFXTransform->SetPosition(sphere.Point + sphere.Normal * NormalOffset);
    // Over the piece the can looks at the painted spot, beside it at the sphere.
    target = painted ? painted.Point : sphere.Point;
  } else {
    const Vector3 aimed = CameraManager::Instance->GetZ0WorldPosition(AimRectTransform->GetPosition());
    // Beside the sphere the can keeps to a circle of NormalOffset + SphereRadius around the
    // origin. With the defaults and an aim at (3, 8, 0) the direction is (0.6, 0.8, 0), which puts
    // it at (2.4, 7.2, 0).
    SprinkleVFXTransform->SetPosition(PaintOrigin + (aimed - PaintOrigin).Normalized() * (NormalOffset + SphereRadius));
  }
  if (RotateVFXTransform) SprinkleVFXTransform->LookAt(target);
}

void DezarAred3EPaintingManager::SetPaintingToolMaterial(const Ref<Material>& m) {
  for (const auto& renderer : PaintingToolRenderers) renderer->SetSharedMaterial(m);
}

void DezarAred3EPaintingManager::StartCleaning() {
  // IsCleaning lets the particles start on the change only, though Spray calls this each frame.
  if (!std::exchange(IsCleaning, true)) SurfaceVFX->Play();
}

void DezarAred3EPaintingManager::StopCleaning() {
  if (std::exchange(IsCleaning, false)) SurfaceVFX->Stop();
}

void DezarAred3EPaintingManager::StopSpraying() {
  // Is sent on every call, even if nothing was being sprayed, so listeners must bear repeats.
  OnStop.Invoke();
  StopCleaning();
  SprinkleVFX->Stop(false);
}

void DezarAred3EPaintingManager::Pause() {
  OnStop.Invoke();
  Super::Pause();
}

void DezarAred3EPaintingManager::Resume() {
  Super::Resume();
  // The touch that is down on resuming then has to end before it can paint.
  if (UseWaitingForPointUpInResume) _isWaitingForPointUp = true;
}

void DezarAred3EPaintingManager::Stop() {
  Super::Stop();
  EndPainting();
}

void DezarAred3EPaintingManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  EndPainting();
}

void DezarAred3EPaintingManager::EndPainting() {
  // Both Stop and Unsetup lead here, so each line must do no harm the second time.
  StopSpraying();
  AimCanvas->SetEnabled(false);
  // Only once: a level that is left while painting stops this again after its texture was cleared.
  if (std::exchange(_isSetUp, false) && FillMaskOnGameStop) FillTexture();
  SprinkleVFXTransform->GetObject().SetActive(false);
}

// ------------------------------------------------------------------------------------------------------------ the step

void DezarAred3EPaintingStateController::Initialize() {
  Super::Initialize();
  RootObjectToChangeActive->SetActive(false);
}

void DezarAred3EPaintingStateController::StartState() {
  // Sets paint and can before they are seen, so a level doesn't begin with the last one's colour.
  SetColorAtIndex(0);
  RootObjectToChangeActive->SetActive(true);
  Super::StartState();
}

void DezarAred3EPaintingStateController::EndState() {
  RootObjectToChangeActive->SetActive(false);
  Super::EndState();
}

void DezarAred3EPaintingStateController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // Wipes the piece, including a fill made when painting stopped.
  PaintingManager->ClearTexture();
}

void DezarAred3EPaintingStateController::SetColorAtIndex(int colorIndex) {
  // A wrong index leaves the current paint in place.
  if (!HasIndex(PaintingColorList, colorIndex)) return LogError("There is no paint ", colorIndex);
  // The painter keeps the colour but swaps its alpha for PaintColorPresetAlpha.
  PaintingManager->SetPaintColor(PaintingColorList[colorIndex].PaintColor);
  PaintingManager->SetPaintingToolMaterial(PaintingColorList[colorIndex].SprayMaterial);
}

void DezarAred3EPaintingStateView::Initialize() {
  Super::Initialize();
  // Controller must be the painting step, as the cast isn't checked.
  const auto& colors = Cast<DezarAred3EPaintingStateController>(Controller)->PaintingColorList;
  if (colors.size() < ColorViewList.size()) LogError("There are more colour buttons than paints");
  // With 4 buttons and 6 paints the last 2 paints can't be picked; spare buttons stay without a
  // listener.
  for (int i = 0; i < std::min(std::ssize(colors), std::ssize(ColorViewList)); ++i)
    ColorViewList[i]->Initialize(this, i, colors[i]);
}

void DezarAred3EPaintingStateView::SetColor(int colorIndex) {
  Cast<DezarAred3EPaintingStateController>(Controller)->SetColorAtIndex(colorIndex);
}

void DezarAred3EPaintingColorView::Initialize(Ref<DezarAred3EPaintingStateView> view, int myIndex,
                                              const DezarAred3EPaintColorData& c) {
  ButtonImage->Color = c.DisplayColor;
  _myIndex = myIndex;
  Button->OnClick.AddListener({this, [this, view] { view->SetColor(_myIndex); }});
}

void DezarAred3EPaintingColorView::OnReset() {
  // Fills empty references only, and the button first, since the image is looked up from it.
  if (!Button) Button = FindInChildren<engine::Button>(true);
  if (!ButtonImage && Button) ButtonImage = Button->Find<Image>();
}

// ----------------------------------------------------------------------------------------------------------- the sound

void DezarAred3EPaintingAudioController::OnFirstFrame() {
  // The volumes set in the scene must be read before OnVolumeChanged overwrites them. A source at
  // 0.8 plays at 0.4 under a volume of 0.5, and returns to 0.8 at 1.
  _audioSourceWashTargetVolumeScale = AudioSourceWashTarget->Volume;
  _audioSourceWashEmptyVolumeScale = AudioSourceWashEmpty->Volume;
  AudioManager::Instance->OnCurrentVolumeChanged.AddListener({this, &Self::OnVolumeChanged});
  // The event tells of changes only, so the present volume is applied by hand.
  OnVolumeChanged(AudioManager::Instance->GetCurrentVolume());
  GlassBlowPaintingManager->OnPlay.AddListener({this, &Self::OnPlay});
  GlassBlowPaintingManager->OnStop.AddListener({this, &Self::OnStop});
}

void DezarAred3EPaintingAudioController::OnVolumeChanged(float newVolume) {
  AudioSourceWashTarget->Volume = _audioSourceWashTargetVolumeScale * newVolume;
  AudioSourceWashEmpty->Volume = _audioSourceWashEmptyVolumeScale * newVolume;
}

void DezarAred3EPaintingAudioController::OnPlay() {
  // OnPlay comes each frame while paint lands, and a restart each time would keep the sound at its
  // beginning.
  if (!AudioSourceWashTarget->IsPlaying()) AudioSourceWashTarget->Play();
  AudioSourceWashEmpty->Stop();
}

void DezarAred3EPaintingAudioController::OnStop() {
  AudioSourceWashTarget->Stop();
  AudioSourceWashEmpty->Stop();
}
