#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

// Something that the shopper can grab. On a shelf, the shelf says whether it is on sale.
class ViravidEridudur_RandomItem : public engine::Component {
 public:
  bool IsOnSale = false;
  engine::Ref<engine::SceneObject> ItemOnSaleEffect;    // the template of its marker
  engine::Vector3 Offset{0, 0.5f, 0};                   // of the marker
  std::vector<engine::Ref<engine::SceneObject>> Items;  // its looks

  void RandomItem();  // shows one look, and leaves the others as they are

  void OnFirstFrame() override;
  COMPONENT(ViravidEridudur_RandomItem, engine::Component)
};

// Holds items, which designers place by hand: of its fields only the first and the last are read.
class ViravidEridudur_Shelf : public engine::Component {
 public:
  engine::Ref<engine::Transform> ItemsParent;
  engine::Vector2 XZ_dimensions;
  float Shelf_height_1 = 0, Shelf_height_2 = 0, Shelf_height_3 = 0;
  engine::Ref<engine::SceneObject> ItemToFill_1, ItemToFill_2, ItemToFill_3;
  int ItemAmount_1 = 0, ItemAmount_2 = 0, ItemAmount_3 = 0;
  float Item1_Xpos = 0, Item2_Xpos = 0, Item3_Xpos = 0;
  bool IsExpensive_1 = false, IsExpensive_2 = false, IsExpensive_3 = false;
  std::vector<engine::Ref<engine::SceneObject>> CheapTrigger, ExpensiveTrigger;
  bool IsOnSale = true;

  void SpawnItems() {}
  void ClearItems();
  COMPONENT(ViravidEridudur_Shelf, engine::Component)
};

// For authoring: empties the shelves right below it.
class ViravidEridudur_ShelfReloader : public engine::Component {
 public:
  void Reload();
  COMPONENT(ViravidEridudur_ShelfReloader, engine::Component)
};

// Paints two renderers as cheap or as expensive.
class ViravidEridudur_MaterialOnItem : public engine::Component {
 public:
  engine::Ref<engine::MeshRenderer> MyRenderer, MyRenderer2;
  engine::Ref<engine::Material> CheapMat, ExpensiveMat;

  void SetMaterial(bool isCheap);
  COMPONENT(ViravidEridudur_MaterialOnItem, engine::Component)
};

// Goes when the player touches it.
class ViravidEridudurItem : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(ViravidEridudurItem, engine::Component)
};

// Stays upright, and turns its forward side to the shopper.
class ViravidEridudurOnSaleSign : public engine::Component {
 public:
  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _player;
  COMPONENT(ViravidEridudurOnSaleSign, engine::Component)
};

// A score that bumps. Below a shopper it counts what that grabs.
class ViravidEridudurScoreUi : public engine::Component {
 public:
  static constexpr int kItemWorth = 1, kSaleWorth = 3;

  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Label> ScoreText;
  engine::Ref<engine::Rectangle> AnimatedTransform;
  float AnimationDuration = 0.4f;  // seconds
  float ScaleBump = 1.1f;
  float ScaleBumpSale = 1.3f;
  engine::SceneEvent OnScored;

  void SetVisible(bool isVisible);
  void SetScore(int score, bool doAnimate, bool isOnSale);

  void OnFirstFrame() override;

 private:
  void Count(engine::Ref<ViravidEridudur_RandomItem> item);

  int _score = 0;
  COMPONENT(ViravidEridudurScoreUi, engine::Component)
};
