/*
 * Keeps the progress of the paintings across levels in the stored settings. A brush that hits a
 * painting adds one to a random piece that is still open; the new amounts are saved at once, and
 * the piece appears when it has enough. The controller sets up the painting whose index is stored,
 * moves on if that one is done, and after the last wipes all progress and starts again. Amounts
 * must be loaded before the pieces are set up, and a painting set up before it is asked whether it
 * is done, because the loaded amounts decide that.
 */
#include "Games/RarazIre/RarazIrePaintings.h"

#include "Engine/Physics/Collider.h"
#include "Games/RarazIre/RarazIreBrushes.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Effects/ParticleEmission.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------- a piece

DESCRIBE(RarazIrePaintingPiece, FIELDS(PieceIndex, NeededAmount, OnPieceDone), OPERATIONS(AddToAmount, ResetPiece))

void RarazIrePaintingPiece::Setup() {
  // A piece is either hidden or fully shown. With 2 of 3 stored it stays hidden, though the 2
  // still count towards it.
  const bool isFull = _currentAmount >= NeededAmount;
  if (isFull) IsDone = true;
  GetObject().SetActive(isFull);
}

// With 3 needed, the first two single hits only count, and the third shows the piece and reports
// it. Painting hits go to open pieces only, so they do not report a piece again.
void RarazIrePaintingPiece::AddToAmount(int amount) {
  _currentAmount += amount;
  if (_currentAmount < NeededAmount) return;
  IsDone = true;
  GetObject().SetActive(true);
  OnPieceDone.Invoke(PieceIndex);
}

void RarazIrePaintingPiece::ResetPiece() {
  IsDone = false;
  _currentAmount = 0;
}

// ---------------------------------------------------------------------------------------------------------- a painting

DESCRIBE(RarazIrePainting,
         FIELDS(PaintingIndex, PaintingPieces, PaintingSprite, SplashEmit, OnBrushHitPanel, OnPaintingFinished),
         OPERATIONS(AddToPiece, ClearSave, SetIndexes))

void RarazIrePainting::Setup() {
  GetObject().SetActive(true);
  if (PaintingSprite) PaintingSprite->SetActive(true);
  LoadPieces();
  for (const auto& piece : PaintingPieces) piece->Setup();
}

void RarazIrePainting::Unsetup() {
  GetObject().SetActive(false);
  if (PaintingSprite) PaintingSprite->SetActive(false);
  for (const auto& piece : PaintingPieces) piece->Unsetup();
}

void RarazIrePainting::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "PlayerSegment") return;
  AddToPiece(1);
  OnBrushHitPanel.Invoke(other.GetTransform().GetPosition());
  const Ref<RarazIreBrushSegment> brush = OwnerOf<RarazIreBrushSegment>(other);
  // WasHit lets a brush start its stroke only once, even if it touches again; the brush is
  // destroyed when that stroke ends.
  if (!brush || std::exchange(brush->WasHit, true)) return;
  brush->PlayStrokeAnimation(SplashEmit, {brush.Get(), [brush] { Destroy(&brush->GetObject()); }});
}

void RarazIrePainting::AddToPiece(int amount) {
  const Ref<RarazIrePaintingPiece> piece = GetRandomPiece();
  if (!piece) return;
  piece->AddToAmount(amount);
  SavePieces();
}

// The finish is reported by the first hit that finds no open piece, and the flag keeps later hits
// from reporting it again.
Ref<RarazIrePaintingPiece> RarazIrePainting::GetRandomPiece() {
  const Pieces open = FindNotDonePieces();
  if (!open.empty()) return ListUtilityZid::GetAtRandomIndex(open);
  if (!std::exchange(_isPaitingDone, true)) OnPaintingFinished.Invoke();
  return nullptr;
}

RarazIrePainting::Pieces RarazIrePainting::FindNotDonePieces() const {
  Pieces open = PaintingPieces;
  std::erase_if(open, [](const Ref<RarazIrePaintingPiece>& piece) { return piece->IsDone; });
  return open;
}

bool RarazIrePainting::IsPaintingDone() {
  // Refreshes the flag that GetRandomPiece uses, so a painting with open pieces can report its
  // finish again.
  _isPaitingDone = FindNotDonePieces().empty();
  return _isPaitingDone;
}

// Players' stored paintings have these keys, though painting 1 with piece 12 and painting 11 with piece 2 share one.
std::string RarazIrePainting::GetKey(const RarazIrePaintingPiece& piece) const {
  return Join("PPKey_PaintingPieceAmount_RarazIre", PaintingIndex, piece.PieceIndex);
}

void RarazIrePainting::LoadPieces() {
  for (const auto& piece : PaintingPieces) piece->SetCurrentAmount(StoredSettings::GetInt(GetKey(*piece), 0));
}

void RarazIrePainting::SavePieces() {
  for (const auto& piece : PaintingPieces) StoredSettings::SetInt(GetKey(*piece), piece->GetCurrentAmount());
  StoredSettings::Flush();
}

void RarazIrePainting::ClearSave() {
  for (const auto& piece : PaintingPieces) {
    // Both the stored amount and the one in memory go, as the next SavePieces would otherwise
    // write the old one back.
    StoredSettings::Delete(GetKey(*piece));
    piece->ResetPiece();
  }
  StoredSettings::Flush();
  _isPaitingDone = false;
}

void RarazIrePainting::SetIndexes() {
  // The index is part of the storage key, so reordering the pieces and numbering them anew ties
  // stored amounts to other pieces.
  for (int i = 0; i < std::ssize(PaintingPieces); ++i) PaintingPieces[i]->PieceIndex = i;
}

// --------------------------------------------------------------------------------------------------------- all of them

DESCRIBE(RarazIrePaintingController, FIELDS(Paintings), OPERATIONS(NextPainting, ClearSave, SetIndexes))

void RarazIrePaintingController::Setup() {
  if (Paintings.empty()) return LogError("There is no painting");
  LoadState();
  SetupPainting(_lastPaintingIndex);  // what is stored says whether it is done
  // A painting finished in an earlier level is replaced here, at the start of the next one, so the
  // player sees it complete until then.
  if (!Paintings[_lastPaintingIndex]->IsPaintingDone()) return;
  UnsetupPainting(_lastPaintingIndex);
  NextPainting();
  SetupPainting(_lastPaintingIndex);
}

void RarazIrePaintingController::Unsetup(bool isQuittingGameplay) {
  if (Paintings.empty()) return;
  SaveState();
  UnsetupPainting(_lastPaintingIndex);
}

void RarazIrePaintingController::LoadState() {
  _lastPaintingIndex = StoredSettings::GetInt(PPKey_LastPaintingIndex, 0);
  if (HasIndex(Paintings, _lastPaintingIndex)) return;
  LogWarning("There is no painting ", _lastPaintingIndex, "; taking the first");
  _lastPaintingIndex = 0;
}

void RarazIrePaintingController::SaveState() { Store(PPKey_LastPaintingIndex, _lastPaintingIndex); }

void RarazIrePaintingController::NextPainting() {
  // With three paintings, moving on from index 2 gives 3, so all progress is cleared and the index
  // returns to 0. The stored index is deleted too, and LoadState reads a missing one as 0.
  if (++_lastPaintingIndex < std::ssize(Paintings)) return SaveState();  // the program may not live to the level's end
  ClearSave();
  _lastPaintingIndex = 0;
}

void RarazIrePaintingController::ClearSave() {
  StoredSettings::Delete(PPKey_LastPaintingIndex);
  for (const auto& painting : Paintings) painting->ClearSave();
}

void RarazIrePaintingController::SetIndexes() {
  for (int i = 0; i < std::ssize(Paintings); ++i) {
    Paintings[i]->PaintingIndex = i;
    Paintings[i]->SetIndexes();
  }
}
