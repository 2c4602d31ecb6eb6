#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/DezarAred3E/DezarAred3EStep.h"

// Sprays paint into the piece's texture, where an aim above the finger points.
class DezarAred3EPaintingManager : public GameplayBehaviourBaseUpdateable {
 public:
  bool UseWaitingForPointUpInSetup = false;  // nothing is painted until a touch has ended
  bool UseWaitingForPointUpInResume = false;
  float PaintColorPresetAlpha = 0.5f;
  engine::Vector3 PaintOrigin{0, 4, 0};  // the middle of the sphere that the can hovers around
  engine::Color PaintColor = engine::Color::Red;
  engine::Color ClearColor = engine::Color::White;
  int Resolution = 1024;  // pixels each way
  engine::Ref<engine::Texture> BrushTexture;
  engine::Ref<engine::Material> RTMaterial;  // stamps the brush
  float BrushUVSizeX = 0.2f;
  float BrushUVSizeY = 0.2f;
  bool ShouldWrapUV = true;
  bool ShouldRepeatY = false;
  engine::Ref<engine::Material> RTMeshMaterial;  // shows the paint
  std::string RTMeshTextureName = "_MainTex";
  bool FillMaskOnGameStop = true;  // in the end the current colour covers all
  engine::LayerMask DrawingLayerMask;
  bool IsCleaning = false;  // the particles on the surface play
  engine::Ref<engine::RenderTexture> RT;
  engine::Ref<engine::ParticleSystem> SurfaceVFX;
  engine::Ref<engine::Transform> SurfaceVFXTransform;
  float SurfaceVFXNormalOffset = 0.25f;
  engine::Ref<engine::ParticleSystem> SprinkleVFX;
  engine::Ref<engine::Transform> SprinkleVFXTransform;  // the can
  bool RotateVFXTransform = false;                      // it points at what it sprays
  std::vector<engine::Ref<engine::MeshRenderer>> PaintingToolRenderers;
  engine::Ref<engine::Transform> AimRectTransform;
  engine::Ref<engine::Canvas> AimCanvas;
  float AimUpOffset = 100;  // above the finger, in lengths of the canvas
  engine::LayerMask AimSphereLayerMask;
  float NormalOffset = 2;  // metres between the can and the sphere
  float SphereRadius = 2;
  bool DidStartToDraw = false;
  SafeEvent<> OnDidStartToDraw;
  SafeEvent<> OnPlay;  // each frame in which paint lands
  SafeEvent<> OnStop;

  void SetPaintColor(const engine::Color& c) { PaintColor = c.WithAlpha(PaintColorPresetAlpha); }
  void SetPaintingToolMaterial(const engine::Ref<engine::Material>& m);
  void SetMeshMaterial(const engine::Ref<engine::Material>& m);
  void ClearTexture();
  void FillTexture();
  void PaintOnUV(const engine::Vector2& uv);
  void StartCleaning();
  void StopCleaning();

  void Setup() override;
  void CustomUpdate() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void MakeTexture();
  void Aim(const engine::Vector2& finger);
  void Spray(const engine::Hit& hit);
  void MoveCan(const engine::Ray& ray, const engine::Hit& painted);
  void StopSpraying();
  void EndPainting();

  bool _isWaitingForPointUp = false;
  bool _isSetUp = false;
  bool _didDropTexture = false;
  engine::Ref<engine::RenderTexture> _spare;  // a picture can't be painted from itself
  COMPONENT(DezarAred3EPaintingManager, GameplayBehaviourBaseUpdateable)
};

// One paint, with the looks of the can and of the handles in its colour.
struct DezarAred3EPaintColorData {
  engine::Color PaintColor = engine::Color::White;
  engine::Color DisplayColor = engine::Color::White;  // of its button
  engine::Ref<engine::Material> SprayMaterial;
  engine::Ref<engine::Material> HandleMaterialGlass;
  engine::Ref<engine::Material> HandleMaterialMetal;
  RECORD(DezarAred3EPaintColorData)
};

// The third step: hands the chosen paint to the painter.
class DezarAred3EPaintingStateController : public DezarAred3EStep {
 public:
  engine::Ref<DezarAred3EPaintingManager> PaintingManager;
  engine::Ref<engine::SceneObject> RootObjectToChangeActive;  // seen in this step only
  std::vector<DezarAred3EPaintColorData> PaintingColorList;   // it begins with the first

  void SetColorAtIndex(int colorIndex);

  void Initialize() override;
  void StartState() override;
  void EndState() override;
  void Unsetup(bool isQuittingGameplay) override;
  COMPONENT(DezarAred3EPaintingStateController, DezarAred3EStep)
};

class DezarAred3EPaintingStateView;

// The button of one colour.
class DezarAred3EPaintingColorView : public engine::Component {
 public:
  engine::Ref<engine::Image> ButtonImage;
  engine::Ref<engine::Button> Button;

  void Initialize(engine::Ref<DezarAred3EPaintingStateView> view, int myIndex, const DezarAred3EPaintColorData& c);
  void OnReset() override;

 private:
  int _myIndex = 0;
  COMPONENT(DezarAred3EPaintingColorView, engine::Component)
};

// The row of paints.
class DezarAred3EPaintingStateView : public StepView {
 public:
  std::vector<engine::Ref<DezarAred3EPaintingColorView>> ColorViewList;

  void Initialize() override;
  void SetColor(int colorIndex);
  COMPONENT(DezarAred3EPaintingStateView, StepView)
};

// Hisses while paint lands.
class DezarAred3EPaintingAudioController : public engine::Component {
 public:
  engine::Ref<DezarAred3EPaintingManager> GlassBlowPaintingManager;
  engine::Ref<engine::AudioSource> AudioSourceWashTarget;
  engine::Ref<engine::AudioSource> AudioSourceWashEmpty;

  void OnFirstFrame() override;

 private:
  void OnVolumeChanged(float newVolume);
  void OnPlay();
  void OnStop();

  float _audioSourceWashTargetVolumeScale = 0;
  float _audioSourceWashEmptyVolumeScale = 0;
  COMPONENT(DezarAred3EPaintingAudioController, engine::Component)
};
