#pragma once

#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Material.h"

// Image effects: on a camera's object, they change its picture once it is drawn.

// Takes colour out of the picture.
class PostProcessGrayscale : public engine::Component {
 public:
  void SetSaturation(float value);  // 1 is full colour, 0 shades of grey

 protected:
  void OnReset() override;
  void OnImageEffect(engine::RenderTexture& source, engine::RenderTexture& target) override;

 private:
  bool Prepare();

  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::Shader> _shader;  // none: "Hidden/PostProcessGrayscale"
  engine::Ref<engine::Material> _material;
  COMPONENT(PostProcessGrayscale, engine::Component)
};
