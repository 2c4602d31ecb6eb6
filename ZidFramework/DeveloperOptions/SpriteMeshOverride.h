#pragma once

#include "Engine/Math/Geometry.h"
#include "Engine/Rendering/SpriteRenderer.h"

// Three buttons that show and replace the triangles of the object's sprite.
class SpriteMeshOverride : public engine::Component {
 public:
  void DrawDebug();
  void ChangeSprite();  // nudges its third vertex to the right
  void SetPattern1();   // a pinwheel
  void Mesh();          // logs its measures

  void OnFirstFrame() override { _spriteRenderer = Find<engine::SpriteRenderer>(); }
  void OnLateFrame() override;

 private:
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  engine::Rect buttonPos1{10, 10, 200, 30};
  engine::Rect buttonPos2{10, 50, 200, 30};
  COMPONENT(SpriteMeshOverride, engine::Component)
};
