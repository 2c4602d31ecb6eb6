/*
 * Holds what the baby meets on the track: gates, bottles, puddles and the finish. The baby calls
 * Pickup in every physics step of an overlap, and the gates, bottles and puddles use a flag to
 * count once. They add to the counts in the player manager, which tells the rest of the game, and
 * then show their effects. A gate must first be given its choices by Initialize, which dresses its
 * sides and notes where their things rest; OnLateFrame bobs them around those places.
 */
#include "Games/RudaRizo/RudaRizoTrackObjects.h"

#include "Engine/Interface/Label.h"
#include "Engine/Scene/Time.h"
#include "Games/RudaRizo/RudaRizoPlayer.h"
#include "Games/RudaRizo/RudaRizoViews.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

namespace {

// Added to the baby's position, so that the bursts appear 1.5 m above it.
constexpr Vector3 kAboveBaby{0, 1.5f, 0};

}  // namespace

DESCRIBE(RudaRizoTrackObject)

void RudaRizoTrackObject::Initialize(const PickupInfo& entry) { GetTransform().SetPosition(entry.Position); }
// The plain object only disappears. Overrides call this last, or leave it out if they are to stay
// on the track.
void RudaRizoTrackObject::Pickup(const Vector3& position) { Destroy(&GetObject()); }

// ---------------------------------------------------------------------------------------------------------------- gate

DESCRIBE(RudaRizoGatesChoiceObjectsSO, FIELDS(Name, ObjectTemplate, ParticleSystem, IsCorrect, SoundOnPickup))
DESCRIBE(RudaRizoGatesController::RendererList, FIELDS(_renderers))
DESCRIBE(RudaRizoGatesController,
         FIELDS(_objectSpawnPoints, _objects, _bobbingPeriod, _bobbingAmplitude, _renderers, _goodMaterial,
                _badMaterial, _textTemplate, _textParents, _goodParticleInvoker, _badParticleInvoker))

void RudaRizoGatesController::RendererList::SetMaterial(const Ref<Material>& material) const {
  for (const Ref<MeshRenderer>& renderer : _renderers) renderer->SetSharedMaterial(material);
}

void RudaRizoGatesController::Initialize(const PickupInfo& entry) {
  // Has to pass before DressSide, which indexes all the lists without checks.
  if (!CanOffer(entry.Indeces)) {
    LogError("The gate at ", entry.Position.z, " m has no such choices, or not two sides");
    // Should a Pickup still come for the refused gate, it scores nothing.
    _isPassed = true;
    return Destroy(&GetObject());
  }
  // Only the distance along the track counts, as a gate spans its width. It moves before the sides
  // are dressed, because they record positions in the world.
  GetTransform().SetPosition(Vector3::Forward * entry.Position.z);
  _indeces = entry.Indeces;
  for (std::size_t side = 0; side < _indeces.size(); ++side) DressSide(side);
}

bool RudaRizoGatesController::CanOffer(const std::vector<int>& indeces) const {
  // The range is tested first, so an index outside the list is never used to look for an empty
  // entry.
  const auto isKnown = [&](int index) { return HasIndex(_objects, index) && _objects[index]; };
  // The shortest list sets the limit: 3 choices are refused where there are 2 spawn points.
  return !indeces.empty() && std::ranges::all_of(indeces, isKnown) &&
         indeces.size() <= std::min({_objectSpawnPoints.size(), _renderers.size(), _textParents.size()});
}

void RudaRizoGatesController::DressSide(std::size_t side) {
  const RudaRizoGatesChoiceObjectsSO& choice = *_objects[_indeces[side]];
  // Appended, so the entry matches its side only if the sides are dressed in order from 0, as
  // Initialize does.
  _startPositions.push_back(_objectSpawnPoints[side]->GetPosition());
  // A child of the spawn point, so it bobs with it and is hidden with it.
  Copy(choice.ObjectTemplate, _objectSpawnPoints[side])->GetTransform().SetLocalPosition({});
  _renderers[side].SetMaterial(choice.IsCorrect ? _goodMaterial : _badMaterial);
  // A tenth of a metre towards the oncoming baby, in front of the text's parent. The text belongs
  // to the gate and doesn't bob.
  const Vector3 place = _textParents[side]->GetPosition() - Vector3::Forward * 0.1f;
  const Ref<SceneObject> text = Copy(_textTemplate, place, Quaternion::Identity, &GetTransform());
  text->GetTransform().GetChild(0)->Find<Label>()->Text = Translated(choice.Name);
}

float RudaRizoGatesController::SinInterpolation(float x) const {
  // Turns seconds into a share from 0 to 1. With a period of 2, time 0 gives 0.5, 0.5 gives 1 and
  // 1.5 gives 0. A period of 0 would divide by zero, so it gives the middle, where nothing moves.
  return _bobbingPeriod > 0 ? std::sin(360 * Radians / _bobbingPeriod * x) / 2 + 0.5f : 0.5f;
}

void RudaRizoGatesController::OnLateFrame() {
  _t += Time::Step;
  for (std::size_t side = 0; side < _startPositions.size(); ++side) {
    // Each side is half a period ahead of the one before, so with two sides one is at the top
    // while the other is at the bottom.
    const float share = SinInterpolation(static_cast<float>(side) * _bobbingPeriod / 2 + _t);
    const float height = Lerp(-_bobbingAmplitude, _bobbingAmplitude, share);
    // Reckoned from the resting place and not from the last position, so no error adds up.
    _objectSpawnPoints[side]->SetPosition(_startPositions[side] + Vector3::Up * height);
  }
}

// From where the things rest, so that their bobbing decides nothing.
std::size_t RudaRizoGatesController::FindNearestSide(const Vector3& position) const {
  // The square orders distances just as the root would. At equal distance the first side wins.
  const auto squaredDistance = [&](const Vector3& start) { return (start - position).SquaredLength(); };
  return std::ranges::min_element(_startPositions, {}, squaredDistance) - _startPositions.begin();
}

void RudaRizoGatesController::Pickup(const Vector3& position) {
  // The exchange marks the gate as passed and tells whether it already was. Without choices there
  // is no nearest side to look for.
  if (_indeces.empty() || std::exchange(_isPassed, true)) return;
  const std::size_t side = FindNearestSide(position);
  _objectSpawnPoints[side]->GetObject().SetActive(false);
  const RudaRizoGatesChoiceObjectsSO& choice = *_objects[_indeces[side]];
  RudaRizoPlayerManager& score = *RudaRizoPlayerManager::Instance;
  if (choice.IsCorrect) {
    score.SetGoodPicks(score.GetGoodPicks() + 1);
  } else {
    score.SetBadPicks(score.GetBadPicks() + 1);
  }
  choice.SoundOnPickup.Play();
  if (choice.ParticleSystem) score.SpawnVFX(choice.ParticleSystem);
  (choice.IsCorrect ? _goodParticleInvoker : _badParticleInvoker)->Emit(position + kAboveBaby);
  // Takes the whole gate away, with the side that wasn't picked.
  Super::Pickup(position);
}

// ---------------------------------------------------------------------------------------------- puddle, bottle, finish

DESCRIBE(RudaRizoCleannessModificationTrackObject, FIELDS(_doesCleanBaby, _vfxTemplate, _particleInvoker))

void RudaRizoCleannessModificationTrackObject::Pickup(const Vector3& position) {
  // A puddle stays under the baby for many steps and would otherwise count in each of them.
  if (std::exchange(_isPassed, true)) return;
  RudaRizoPlayerManager& score = *RudaRizoPlayerManager::Instance;
  if (_doesCleanBaby) {
    score.SetBottlesPickedUp(score.GetBottlesPickedUp() + 1);
  } else {
    score.SetPuddlesPickedUp(score.GetPuddlesPickedUp() + 1);
  }
  // This effect stays where the object lies, while the particles below appear over the baby.
  if (_vfxTemplate) ThisLevel::Spawn(_vfxTemplate, GetTransform().GetPosition(), Quaternion::Identity);
  _particleInvoker->Emit(position + kAboveBaby);
  if (_doesCleanBaby) Super::Pickup(position);
}

DESCRIBE(RudaRizoFinishLine)

void RudaRizoFinishLine::Pickup(const Vector3& position) {
  GameplayManager& game = *GameplayManager::Instance;
  // A quality of exactly 0.5 wins, so a baby that picked nothing gets through.
  game.EndGame(RudaRizoPlayerManager::Instance->DidPlayerWin());
}
