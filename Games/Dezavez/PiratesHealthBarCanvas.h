/*
 * Takes health values and ship transforms from the duel and turns them into moving bars and
 * counting numbers. For each ship the number and the fill are set separately, but both ships share
 * the same helpers, CountTo and FillTo.
 */
#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"

// A bar with a number over each ship. Both take a second to reach a new value.
class PiratesHealthBarCanvas : public engine::Component {
 public:
  engine::Ref<engine::Canvas> Canvas;
  float HeightOffset = 10;  // metres over a ship
  engine::Ref<engine::Rectangle> PlayerHealthBarTransform, EnemyHealthBarTransform;
  engine::Ref<engine::Label> PlayerHealthText, EnemyHealthText;
  engine::Ref<engine::Slider> PlayerHealthBar, EnemyHealthBar;
  // Either may be empty, in which case OnLateFrame leaves that bar where it is. The duel sets the
  // enemy's when it is entered.
  engine::Ref<engine::Transform> PlayerTransform, EnemyTransform;

  // Switches the canvas and not this component, so values can be set while the bars are hidden.
  void SetVisible(bool value) { Canvas->SetEnabled(value); }
  void SetPlayerHealthValue(int value) { CountTo(PlayerHealthText, _displayedPlayerHealthValue, value); }
  void SetEnemyHealthValue(int value) { CountTo(EnemyHealthText, _displayedEnemyHealthValue, value); }
  void SetPlayerHealthFill(float fill) { FillTo(PlayerHealthBar, fill); }
  void SetEnemyHealthFill(float fill) { FillTo(EnemyHealthBar, fill); }

  void OnLateFrame() override;

 private:
  static void CountTo(const engine::Ref<engine::Label>& label, int& displayed, int value);
  static void FillTo(const engine::Ref<engine::Slider>& bar, float fill);
  void Hang(engine::Rectangle& bar, const engine::Transform& ship) const;

  // Where the next count starts. CountTo's tween refers to these fields directly, so it must not
  // outlive this object.
  int _displayedPlayerHealthValue = 0;
  int _displayedEnemyHealthValue = 0;
  COMPONENT(PiratesHealthBarCanvas, engine::Component)
};
