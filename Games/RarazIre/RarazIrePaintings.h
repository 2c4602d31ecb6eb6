#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

class ParticleSystemEmit;

// A part of a painting. Its object is seen once enough brushes have hit.
class RarazIrePaintingPiece : public engine::Component {
 public:
  int PieceIndex = 0;  // its place in the painting's list
  int NeededAmount = 0;
  SceneEventInt OnPieceDone;  // with its index

  bool IsDone = false;

  int GetCurrentAmount() const { return _currentAmount; }
  void SetCurrentAmount(int amount) { _currentAmount = amount; }

  void Setup();
  void Unsetup() { GetObject().SetActive(false); }
  void AddToAmount(int amount);
  void ResetPiece();

 private:
  int _currentAmount = 0;
  COMPONENT(RarazIrePaintingPiece, engine::Component)
};

// Each brush that enters its trigger adds paint to one of the unfinished pieces, and that is stored at once.
class RarazIrePainting : public engine::Component {
 public:
  using Pieces = std::vector<engine::Ref<RarazIrePaintingPiece>>;

  int PaintingIndex = 0;  // names its stored keys
  Pieces PaintingPieces;
  engine::Ref<engine::SceneObject> PaintingSprite;
  engine::Ref<ParticleSystemEmit> SplashEmit;  // a template, with a second one on its first child
  SceneEventVector3 OnBrushHitPanel;
  engine::SceneEvent OnPaintingFinished;  // at the first hit that finds nothing left to paint

  void Setup();
  void Unsetup();
  bool IsPaintingDone();
  void LoadPieces();
  void SavePieces();
  void AddToPiece(int amount);
  engine::Ref<RarazIrePaintingPiece> GetRandomPiece();
  Pieces FindNotDonePieces() const;
  void ClearSave();
  void SetIndexes();  // for designers

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  std::string GetKey(const RarazIrePaintingPiece& piece) const;

  bool _isPaitingDone = false;
  COMPONENT(RarazIrePainting, engine::Component)
};

// Puts up the painting that is being worked on. A finished one gives way at the next level; after the last, all begin
// anew.
class RarazIrePaintingController : public GameplayBehaviourBase {
 public:
  static constexpr const char* PPKey_LastPaintingIndex = "PPKey_LastPaintingIndex_RarazIre";

  std::vector<engine::Ref<RarazIrePainting>> Paintings;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void LoadState();
  void SaveState();
  void NextPainting();
  void SetupPainting(int index) { Paintings.at(index)->Setup(); }
  void UnsetupPainting(int index) { Paintings.at(index)->Unsetup(); }
  void ClearSave();
  void SetIndexes();  // for designers

 private:
  int _lastPaintingIndex = 0;
  COMPONENT(RarazIrePaintingController, GameplayBehaviourBase)
};
