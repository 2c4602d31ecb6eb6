/*
 * Runs two chores made of taps, restocking a vending machine and sorting trash. Each lays out its
 * objects in OnEnabled and then follows one coroutine, which floats an item up, enables the
 * collider it belongs to, awaits a tap and flies the item to the place that was hit. WaitForTapCRT
 * takes anything tagged Player, so the enabled colliders decide which tap counts. Both finish by
 * calling NextInteraction.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudSorting.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Math/Random.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------- the vending machine

DESCRIBE(RudezeVozuzudVendingMachineSort, FIELDS(ObjectTypesTemplates, ObjectIndex, RowColliders, Lines, Machine, Door,
                                                 ItemSpawnPos, ItemReadyPos, MachineWidth, RowMarker))

void RudezeVozuzudVendingMachineSort::OnEnabled() {
  _rows.assign(Lines.size(), {});
  for (int line = 0; line < std::ssize(Lines); ++line)
    for (int slot = 0, slots = Lines[line]->GetChildCount(); slot < slots; ++slot)  // the items become children too
      BuildRow(line, Lines[line]->GetChild(slot)->GetPosition());
  StartRoutine(RestockCRT());
}

void RudezeVozuzudVendingMachineSort::BuildRow(int line, const Vector3& start) {
  const int amount = line < kSoldLines ? Random::Range(3, kFullRow + 1) : kFullRow;
  // Types are handed out in order over all shelves and slots, and a row that is rejected below
  // uses up its number too. With a depth of 1 metre the step is 0.2.
  VendingMachineItemRow row{start, kFullRow, amount, ObjectIndex++, MachineWidth / kFullRow, {}};
  // Only a row with room is ever tapped, so a full one needs no collider. A rejected row is not
  // stored, and RestockCRT never waits for it.
  const bool lacksCollider = amount < kFullRow && row.ItemType >= std::ssize(RowColliders);
  if (row.ItemType < 0 || row.ItemType >= std::ssize(ObjectTypesTemplates) || lacksCollider)
    return LogError("Row ", row.ItemType, " of the vending machine has no template or no collider, and stays empty");
  for (int i = 0; i < amount; ++i) {
    // The first item stands at the front and the others follow inwards, so with a step of 0.2 the
    // third is 0.4 behind it.
    const Vector3 place = start - Machine->GetForward() * (row.Step * static_cast<float>(i));
    row.ItemsIn.push_back(Copy(ObjectTypesTemplates[row.ItemType], place, Lines[line]->GetRotation(), Lines[line]));
  }
  _rows[line].push_back(row);
}

bool RudezeVozuzudVendingMachineSort::NeedsRefill(int line) const {
  return std::ranges::any_of(_rows[line], [](const auto& row) { return row.Amount < row.MaxStock; });
}

Routine RudezeVozuzudVendingMachineSort::RestockCRT() {
  const Quaternion closed = Door->GetRotation();
  RotateTo(Door, Door->GetEuler() + Vector3(0, 95, 0), 1);
  co_await Seconds(1);
  // Shelves past the sold ones are built full, and are not visited.
  for (int line = 0; line < std::min<int>(std::ssize(Lines), kSoldLines); ++line) {
    if (NeedsRefill(line)) {
      co_await FillLineCRT(line);
    } else {
      LogInfo("FullLine");
    }
  }
  LogInfo("Triggered");
  RotateTo(Door, closed, 1);
  co_await Seconds(1);
  RudezeVozuzudCore::Instance->NextInteraction();
}

Routine RudezeVozuzudVendingMachineSort::FillLineCRT(int line) {
  const Ref<Transform> shelf = Lines[line];
  const Vector3 inside = shelf->GetPosition(), outwards = Machine->GetForward();
  Fly(shelf, inside + outwards * MachineWidth, 1);
  LogInfo("Choosen line");
  bool isOut = false;
  for (VendingMachineItemRow& row : _rows[line])
    while (row.Amount < row.MaxStock) {
      const Ref<Transform> item = PrepareItem(line, row);
      // Only the first item waits, while the shelf slides out. Later ones can be tapped in as soon
      // as they are offered.
      if (!std::exchange(isOut, true)) co_await Seconds(1);
      OfferRow(row, true);
      co_await WaitForTapCRT();
      OfferRow(row, false);
      const Vector3 front = _rayHit.Collider->GetTransform().GetPosition();
      // Amount already counts this item: as the fourth, with a step of 0.2, it goes 0.6 behind the
      // front. The front is read after the tap, when the shelf is out.
      Fly(item, front - outwards * (static_cast<float>(row.Amount - 1) * row.Step), 1, shelf->GetRotation(), 0.7f);
      OnStepDone.Invoke();
    }
  // Lets the last item land before the shelf, its parent, moves again.
  co_await Seconds(1);
  Fly(shelf, inside, 1);
  co_await Seconds(1);
  LogInfo("Filling finished");
}

Ref<Transform> RudezeVozuzudVendingMachineSort::PrepareItem(int line, VendingMachineItemRow& row) {
  row.ItemsIn.push_back(
      Copy(ObjectTypesTemplates[row.ItemType], ItemSpawnPos->GetPosition(), Lines[line]->GetRotation(), Lines[line]));
  // Counted when it is prepared and not when it lands, which is what ends the loop in FillLineCRT.
  ++row.Amount;
  const Ref<Transform> item = &row.ItemsIn.back()->GetTransform();
  Fly(item, ItemReadyPos->GetPosition(), 1, ItemReadyPos->GetRotation(), 1);
  return item;
}

void RudezeVozuzudVendingMachineSort::OfferRow(const VendingMachineItemRow& row, bool isOffered) {
  BoxCollider& collider = *RowColliders[row.ItemType];
  collider.SetEnabled(isOffered);
  if (!RowMarker) return;
  RowMarker->SetPosition(collider.GetTransform().GetPosition());
  RowMarker->GetObject().SetActive(isOffered);
}

// ----------------------------------------------------------------------------------------------------------- the trash

DESCRIBE(RudezeVozuzudTrashSort, FIELDS(TrashTemplates, Paper, Plastic, Glass, SpawnBoundsMin, SpawnBoundsMax,
                                        TrashSelectedReady, TrashRoute, TrashNumberToSpawn))

void RudezeVozuzudTrashSort::OnEnabled() {
  // Only a warning, as SortCRT then finds an empty list and still ends the chore.
  if (TrashNumberToSpawn <= 0 || TrashTemplates.empty()) LogWarning("There is no trash to sort");
  for (int i = 0; i < TrashNumberToSpawn && !TrashTemplates.empty(); ++i) Scatter();
  OpenOnly(nullptr);
  StartRoutine(SortCRT());
}

void RudezeVozuzudTrashSort::Scatter() {
  const Vector3 place{Random::Range(SpawnBoundsMin.x, SpawnBoundsMax.x), SpawnBoundsMin.y,
                      Random::Range(SpawnBoundsMin.z, SpawnBoundsMax.z)};
  const float yaw = static_cast<float>(Random::Range(0, 360));
  Transform& piece = Copy(ListUtilityZid::GetAtRandomIndex(TrashTemplates), &GetTransform())->GetTransform();
  piece.SetEuler({90, yaw, 0});
  piece.SetLocalPosition(place);
  SpawnedTrash.push_back(&piece);
}

void RudezeVozuzudTrashSort::OpenOnly(const Ref<BoxCollider>& bin) {
  _openBin = bin;
  for (const Ref<BoxCollider>& each : {Paper, Plastic, Glass}) each->SetEnabled(each == bin);
}

void RudezeVozuzudTrashSort::OpenBinFor(const std::string& name) {
  // The kind is what stands before the first underscore, so "Glass_2" gives "Glass". A name
  // without one is compared whole.
  const std::string kind = name.substr(0, name.find('_'));
  if (kind == "Paper") return OpenOnly(Paper);
  if (kind == "Plastic") return OpenOnly(Plastic);
  if (kind == "Glass") return OpenOnly(Glass);
  LogWarning("No bin is meant for ", name);
}

Routine RudezeVozuzudTrashSort::SortCRT() {
  co_await NextFrame();
  // Goes from the last piece to the first and leaves the list as it is, so the check after the
  // loop still tells whether there was any trash.
  for (std::size_t left = SpawnedTrash.size(); left > 0; --left) {
    const Ref<Transform> piece = SpawnedTrash[left - 1];
    Fly(piece, TrashSelectedReady->GetPosition(), 1, TrashSelectedReady->GetRotation(), 0.5f);
    OpenBinFor(piece->GetObject().Name);
    if (!_openBin) continue;  // no tap could send it anywhere
    co_await WaitForTapCRT();
    OnStepDone.Invoke();
    co_await SendToTrash(piece);
  }
  LogInfo("End");
  // The last piece is still in flight when SendToTrash returns, and this gives it time to land.
  if (!SpawnedTrash.empty()) co_await Seconds(1);
  RudezeVozuzudCore::Instance->NextInteraction();
}

// The piece is taken by value, so the coroutine holds its own reference across the waits.
Routine RudezeVozuzudTrashSort::SendToTrash(Ref<Transform> piece) {
  const Vector3 bin = _rayHit.Collider->GetTransform().GetPosition();
  const int route = _openBin == Paper ? 0 : 1;
  // Plastic, or a bin whose route point is not in the list, gets a straight flight of a second.
  // The wait is only 0.6, so the next piece rises before this one lands.
  if (_openBin == Plastic || route >= std::ssize(TrashRoute)) {
    Fly(piece, bin, 1);
    co_await Seconds(0.6f);
    co_return;
  }
  Fly(piece, TrashRoute[route]->GetPosition(), 0.5f);
  co_await Seconds(0.5f);
  // Replaces the finished first leg and is not awaited, so the caller goes on while the piece
  // drops in.
  Fly(piece, bin, 0.5f);
}
