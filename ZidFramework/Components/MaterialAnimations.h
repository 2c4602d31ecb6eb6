#pragma once

#include <optional>
#include <string>

#include "Engine/Math/Color.h"
#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "Engine/Rendering/Shader.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
class Material;
class Renderer;
}  // namespace engine

// Components that animate a property of a material while enabled, in scaled time. They write to the material itself, so
// everything that has it changes together; afterwards it is as it was.

// ------------------------------------------------------------------------------------------------------------- colours

// Takes a colour from one to another along a curve.
class MaterialColorPropertyTween : public engine::Component {
 public:
  bool StartOnEnable = true;
  bool ResetOnDisable = true;           // to the start's colour
  bool CreateMaterialInstance = false;  // the renderer gets a copy, and only that changes
  engine::Ref<engine::Renderer> Renderer;
  engine::Ref<engine::Material> Material;
  bool UseMaterialIndex = false;  // the material is the renderer's one in this slot
  int MaterialIndex = 0;
  std::string ColorPropertyName = "_TintColor";
  engine::Color StartColor = engine::Color::White;
  engine::Color EndColor = engine::Color::White;
  float AnimationTime = 1;  // seconds
  bool LoopTime = false;
  engine::Curve AnimationCurve = engine::Curve::EaseInOut();  // how far it is, over the time from 0 to 1

  void SetStartOnEnable(bool value) { StartOnEnable = value; }
  void Execute();
  void SetToStart() { SetColor(StartColor); }
  void SetToEnd() { SetColor(EndColor); }

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine TweenCRT();
  void SetColor(const engine::Color& color);

  engine::Ref<engine::Material> _materialInstance;
  COMPONENT(MaterialColorPropertyTween, engine::Component)
};

// Lets a colour fade out and in again.
class MaterialAlphaTween : public engine::Component {
 public:
  engine::Ref<engine::Material> Material;
  std::string ColorID = "_TintColor";
  engine::Vector2 AlphaRange{0, 1};  // it begins with the second
  float SinePeriod = 3;              // seconds

  void OnEnabled() override { _currentTime = 0; }
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  std::optional<engine::Property> _colorIDNumber;
  engine::Color _initialColor;
  float _currentTime = 0;
  COMPONENT(MaterialAlphaTween, engine::Component)
};

// Lets a number swing.
class MaterialFloatSine : public engine::Component {
 public:
  engine::Ref<engine::Material> Material;
  std::string ParamName;
  float Offset = 0;  // the middle
  float Amplitude = 1;
  float TimeScale = 1;   // radians per second
  float TimeOffset = 0;  // radians
  bool UseSceneTime = true;
  float CustomTime = 0;  // seconds, in place of the scene's
  bool CanUpdate = false;
  bool ExecuteInEditMode = true;

  void OnFrame() override;
  COMPONENT(MaterialFloatSine, engine::Component)
};

// ------------------------------------------------------------------------------------------------------------ textures

// Lets the main texture glide.
class MaterialPan : public engine::Component {
 public:
  float SpeedFactor = 1;
  engine::Vector2 PanSpeed{1, 0};  // texture sizes per second
  engine::Ref<engine::Material> MaterialToPan;

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override;

 protected:
  virtual engine::Property GetTextureID() const { return "_MainTex"; }

 private:
  std::optional<engine::Property> _id;
  engine::Vector2 _initialPan;
  engine::Vector2 _currentOffset;
  COMPONENT(MaterialPan, engine::Component)
};

// Lets another texture glide.
class MaterialPanCustomTexture : public MaterialPan {
 public:
  std::string TextureIDToPan;

 protected:
  engine::Property GetTextureID() const override { return TextureIDToPan; }
  COMPONENT(MaterialPanCustomTexture, MaterialPan)
};

// Lets four numbers grow.
class MaterialPanCustomVector : public engine::Component {
 public:
  float SpeedFactor = 1;
  engine::Vector4 PanSpeed{1, 0, 0, 0};  // per second
  engine::Ref<engine::Material> MaterialToPan;
  std::string VectorIDToPan;

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  std::optional<engine::Property> _id;
  engine::Vector4 _initialPan;
  engine::Vector4 _currentOffset;
  COMPONENT(MaterialPanCustomVector, engine::Component)
};

// Moves the main texture on in steps: the pictures of a film.
class MaterialDiscretePan : public engine::Component {
 public:
  engine::Ref<engine::Material> Material;
  engine::Vector2 Offset;  // each step, in texture sizes
  float Delay = 0.25f;     // seconds

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine StepCRT();

  engine::Vector2 _initialOffset;
  engine::Vector2 _currentOffset;  // goes on from where it was when enabled again
  COMPONENT(MaterialDiscretePan, engine::Component)
};

// Lets a texture jump about: a disturbed screen.
class MaterialRandomUVOffset : public engine::Component {
 public:
  std::string IDOfTextureToOffset;
  engine::Ref<engine::Material> Material;
  engine::Vector2 TimeBetweenOffsetsRange{0.1f, 0.1f};  // seconds, from and to
  float TimeBetweenOffsetsFactor = 1;                   // 0: each frame
  engine::Vector2 OffsetXRange{0, 1};
  engine::Vector2 OffsetYRange{0, 1};

  void Initialize();
  void Stop();
  void ResetOffset();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { ResetOffset(); }

 private:
  engine::Routine JumpCRT();

  std::optional<engine::Property> _parameterID;
  engine::Vector2 _initialOffset;
  COMPONENT(MaterialRandomUVOffset, engine::Component)
};
