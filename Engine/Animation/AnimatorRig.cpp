/*
 * Finds the parts and numbers that a controller's clips name, and blends the clips into one pose
 * for them. The constructor binds the clips and fixes the indices by which the buffers are
 * addressed. A frame then goes BeginPose, for each layer BeginLayer, Add per state and EndLayer,
 * and finally Show. Three buffers carry it: `sample` holds one clip, `layer` the layer's blend and
 * `below` the result so far. Poses are offsets from the parts' rest, which is kept so that Restore
 * can undo the animation.
 */
#include "Engine/Animation/AnimatorRig.h"

#include <algorithm>

#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/World.h"

namespace engine {
namespace {

// Goes depth first, so with equal names a grandchild under the first child is found before the
// second child. The root itself isn't compared.
const Transform* FindBelow(const Transform& root, std::string_view name) {
  for (const Transform* child : root.GetChildren()) {
    if (child->GetObject().Name == name) return child;
    if (const Transform* found = FindBelow(*child, name)) return found;
  }
  return nullptr;
}

void TellLack(const AnimationClip& clip, const Transform& root, const std::string& what) {
  if (!clip.MayLackParts)
    World::LogFailure(root.GetObject(), ("no " + what + " for the clip \"" + clip.Name + "\"").c_str());
}

}  // namespace

AnimatorRig::AnimatorRig(const Transform& root, const AnimatorController& controller) {
  for (int i = 0; i < controller.CountLayers(); ++i)
    for (const AnimatorState& state : controller.GetLayer(i).States)
      if (state.Clip) Bind(*state.Clip, root);
  // Only now is the number of parts and numbers known, as Bind adds them as it meets them.
  _poses.sample.resize(_parts.size());
  _poses.isNamed.resize(_parts.size());
  _amounts.sample.resize(_numbers.size());
  _amounts.isNamed.resize(_numbers.size());
}

void AnimatorRig::Bind(const AnimationClip& clip, const Transform& root) {
  // Several states may share a clip; binding it again would also report its missing parts again.
  if (std::any_of(_clips.begin(), _clips.end(), [&](const Bound& known) { return known.clip == &clip; })) return;
  Bound bound{&clip, {}, {}};
  for (const AnimationSwing& swing : clip.Swings)
    for (const std::string& name : swing.Parts) {
      const int part = FindPart(name, root);
      if (part < 0) TellLack(clip, root, "part \"" + name + "\"");
      // Missing parts are entered as -1 too. Sample walks this list in step with the swings and
      // tracks, and a gap would shift all that follow.
      bound.parts.push_back(part);
      if (part < 0) continue;
      // The flags gather over all clips. Show writes only what some clip changes, and leaves the
      // rest of the transform to other code.
      _parts[part].isMoved |= swing.Move != Vector3::Zero;
      _parts[part].isTurned |= swing.Turn != Vector3::Zero;
      _parts[part].isScaled |= swing.Scale != Vector3::Zero;
    }
  for (const AnimationTrack& track : clip.Tracks) {
    const int part = FindPart(track.Part, root);
    if (part < 0) TellLack(clip, root, "part \"" + track.Part + "\"");
    bound.parts.push_back(part);
    bound.numbers.push_back(part < 0 ? -1 : FindNumber(track, *_parts[part].transform));
    if (part < 0) continue;
    // A track that names neither a blend shape nor a field has no number, which is no lack.
    if (bound.numbers.back() < 0 && !(track.BlendShape + track.Field).empty())
      TellLack(clip, root, "`" + track.BlendShape + track.Field + "`");
    _parts[part].isMoved |= !track.Move.IsEmpty();
    _parts[part].isTurned |= !track.Turn.IsEmpty();
    _parts[part].isScaled |= !track.Scale.IsEmpty();
  }
  _clips.push_back(std::move(bound));
}

int AnimatorRig::FindPart(const std::string& name, const Transform& root) {
  const Transform* found = &root;
  // No name means the root, a name with a slash is a path, and a plain one is searched for at any
  // depth.
  if (!name.empty()) found = name.find('/') == std::string::npos ? FindBelow(root, name) : root.FindChild(name).Get();
  if (!found) return -1;
  // One transform gets one index, however it was named, so clips and layers blend in the same
  // slot.
  for (std::size_t i = 0; i < _parts.size(); ++i)
    if (_parts[i].transform == found) return static_cast<int>(i);
  _parts.push_back({const_cast<Transform*>(found)});
  return static_cast<int>(_parts.size()) - 1;
}

int AnimatorRig::FindNumber(const AnimationTrack& track, const Transform& part) {
  Number number;
  if (!track.BlendShape.empty()) {
    const Ref<SkinnedMeshRenderer> skin = part.Find<SkinnedMeshRenderer>();
    if (!skin || !skin->Mesh) return -1;
    const std::vector<BlendShape>& shapes = skin->Mesh->GetBlendShapes();
    const auto shape = std::find_if(shapes.begin(), shapes.end(),
                                    [&](const BlendShape& known) { return known.Name == track.BlendShape; });
    if (shape == shapes.end()) return -1;
    number.owner = skin;
    number.blendShape = static_cast<int>(shape - shapes.begin());
  } else {
    // The text before the first dot names the component's type, the one after it the field.
    const std::size_t dot = track.Field.find('.');
    if (dot == std::string::npos) return -1;
    const Type* type = FindType(std::string_view(track.Field).substr(0, dot));
    for (Component* component : part.GetObject().GetComponents()) {
      if (!type || !component->GetType().Is(*type)) continue;
      number.owner = component;
      number.field = FindFieldOf<float>(component, component->GetType(), std::string_view(track.Field).substr(dot + 1));
    }
    if (!number.field) return -1;
  }
  // As with parts, a number that is already known is shared, along with the rest value read when
  // it was first met.
  for (std::size_t i = 0; i < _numbers.size(); ++i)
    if (_numbers[i].owner == number.owner && _numbers[i].field == number.field &&
        _numbers[i].blendShape == number.blendShape)
      return static_cast<int>(i);
  number.rest = number.Get();
  _numbers.push_back(number);
  return static_cast<int>(_numbers.size()) - 1;
}

float AnimatorRig::Number::Get() const {
  // Without a field the owner is a SkinnedMeshRenderer, as FindNumber sets no other kind, so the
  // cast holds.
  return field ? *field : static_cast<SkinnedMeshRenderer&>(*owner).GetBlendShapeWeight(blendShape);
}
void AnimatorRig::Number::Set(float value) const {
  // Asked before the field, because that pointer leads into the owner's memory and is worth
  // nothing without it.
  if (!owner) return;
  if (field) {
    *field = value;
  } else {
    static_cast<SkinnedMeshRenderer&>(*owner).SetBlendShapeWeight(blendShape, value);
  }
}

AnimatorRig::Pose AnimatorRig::Pose::Blend(const Pose& from, const Pose& to, float weight) {
  if (weight >= 1) return to;
  return {Lerp(from.move, to.move, weight), Nlerp(from.turn, to.turn, weight), Lerp(from.scale, to.scale, weight)};
}

void AnimatorRig::BeginPose() {
  for (Part& part : _parts) {
    // The rest is read once. On later frames the transform holds an animated pose, and reading
    // that would make the offsets pile up.
    if (part.isRestKnown || !part.transform) continue;
    part.position = part.transform->GetLocalPosition();
    part.rotation = part.transform->GetLocalRotation();
    part.scale = part.transform->GetLocalScale();
    part.isRestKnown = true;
  }
  // Poses start without an offset, but numbers are whole values and start at their rest.
  _poses.below.assign(_parts.size(), Pose());
  _amounts.below.clear();
  for (const Number& number : _numbers) _amounts.below.push_back(number.rest);
}

void AnimatorRig::BeginLayer() {
  _poses.layer = _poses.below;
  _amounts.layer = _amounts.below;
}

void AnimatorRig::Add(const AnimationClip* clip, double time, float weight) {
  // Forgets what the previous clip named, or its sample would be blended in again.
  std::fill(_poses.isNamed.begin(), _poses.isNamed.end(), 0);
  std::fill(_amounts.isNamed.begin(), _amounts.isNamed.end(), 0);
  if (clip) {
    // A loop keeps the fraction, so 2.25 becomes 0.25 and -0.25 becomes 0.75; other clips stop at
    // their ends. This is done in double, before the cast, so that long running costs no
    // precision.
    const double passed = clip->Loops ? time - std::floor(time) : std::clamp(time, 0.0, 1.0);
    Sample(*clip, static_cast<float>(passed) * clip->Length);
  }
  for (std::size_t i = 0; i < _parts.size(); ++i) {
    // A part that the clip doesn't name takes the pose of the layers below, not its rest. So a
    // layer changes only what its clips name.
    const Pose& pose = _poses.isNamed[i] ? _poses.sample[i] : _poses.below[i];
    _poses.layer[i] = Pose::Blend(_poses.layer[i], pose, weight);
  }
  for (std::size_t i = 0; i < _numbers.size(); ++i) {
    const float amount = _amounts.isNamed[i] ? _amounts.sample[i] : _amounts.below[i];
    _amounts.layer[i] = Lerp(_amounts.layer[i], amount, weight);
  }
}

// Swings and tracks of one part add up.
void AnimatorRig::Sample(const AnimationClip& clip, float seconds) {
  // Found for any clip of the controller, since the constructor has bound them all; the result is
  // used without a test.
  const Bound& bound = *std::find_if(_clips.begin(), _clips.end(), [&](const Bound& b) { return b.clip == &clip; });
  std::size_t next = 0;
  const auto poseOf = [&](int part) -> Pose* {
    if (part < 0) return nullptr;
    // The first swing or track to touch a part clears the old sample, later ones add to it.
    if (!_poses.isNamed[part]) _poses.sample[part] = Pose();
    _poses.isNamed[part] = 1;
    return &_poses.sample[part];
  };
  const auto add = [](Pose& pose, const Vector3& move, const Vector3& turn, const Vector3& scale) {
    pose.move += move;
    pose.turn *= Quaternion::Euler(turn);
    pose.scale = Scale(pose.scale, scale);
  };

  for (const AnimationSwing& swing : clip.Swings) {
    const float share = clip.Length > 0 ? seconds / clip.Length : 0;
    // With Times 1 and Shift 0, side is 1 after a quarter of the clip and -1 after three quarters.
    // A Scale of 0.1 then goes between 1.1 and 0.9.
    const float side = std::sin((share * swing.Times + swing.Shift) * 2 * Pi);
    for (std::size_t i = 0; i < swing.Parts.size(); ++i)
      if (Pose* pose = poseOf(bound.parts[next++]))
        add(*pose, swing.Move * side, swing.Turn * side, Vector3::One + swing.Scale * side);
  }
  for (std::size_t i = 0; i < clip.Tracks.size(); ++i) {
    const AnimationTrack& track = clip.Tracks[i];
    if (Pose* pose = poseOf(bound.parts[next++]))
      add(*pose, track.Move.Evaluate(seconds), track.Turn.Evaluate(seconds),
          track.Scale.IsEmpty() ? Vector3::One : track.Scale.Evaluate(seconds));
    if (const int number = bound.numbers[i]; number >= 0) {
      // Numbers are set, not added: if two tracks name the same one, the later counts.
      _amounts.sample[number] = track.Value.Evaluate(seconds);
      _amounts.isNamed[number] = 1;
    }
  }
}

// Lays the finished layer over the result so far: at weight 0.5 a part ends halfway between both.
// The next layer starts from this.
void AnimatorRig::EndLayer(float weight) {
  for (std::size_t i = 0; i < _parts.size(); ++i)
    _poses.below[i] = Pose::Blend(_poses.below[i], _poses.layer[i], weight);
  for (std::size_t i = 0; i < _numbers.size(); ++i)
    _amounts.below[i] = Lerp(_amounts.below[i], _amounts.layer[i], weight);
}

void AnimatorRig::Show() const {
  for (std::size_t i = 0; i < _parts.size(); ++i) {
    const Part& part = _parts[i];
    Transform* transform = part.transform.Get();
    if (!transform) continue;
    const Pose& pose = _poses.below[i];
    // Worked out from the rest each time, not from the current transform, so nothing adds up over
    // the frames.
    if (part.isMoved) transform->SetLocalPosition(part.position + pose.move);
    if (part.isTurned) transform->SetLocalRotation(part.rotation * pose.turn);
    if (part.isScaled) transform->SetLocalScale(Scale(part.scale, pose.scale));
  }
  for (std::size_t i = 0; i < _numbers.size(); ++i) _numbers[i].Set(_amounts.below[i]);
}

void AnimatorRig::Part::Restore() const {
  // Before the first BeginPose there is no rest to go back to.
  if (!transform || !isRestKnown) return;
  if (isMoved) transform->SetLocalPosition(position);
  if (isTurned) transform->SetLocalRotation(rotation);
  if (isScaled) transform->SetLocalScale(scale);
}

void AnimatorRig::Restore() const {
  for (const Part& part : _parts) part.Restore();
  for (const Number& number : _numbers) number.Set(number.rest);
}

// What has left the figure wasn't copied, and stays the original's.
void AnimatorRig::MoveToCopy(const Transform& root) {
  for (Part& part : _parts) {
    const Ref<Transform> twin = part.transform.Twin();
    // A twin equal to the part itself means that there is no copy of it. The entry is emptied
    // rather than removed, since the clips refer to parts by index.
    part.transform = twin == part.transform ? nullptr : twin;
    if (part.transform != &root) continue;
    // Must come before the flag is cleared, as Restore does nothing without a known rest. The
    // other parts keep the original's rest, because the copy may have been made in mid-clip.
    part.Restore();
    part.isRestKnown = false;  // it rests wherever the copy is put
  }
  for (Number& number : _numbers) {
    const Ref<Component> twin = number.owner.Twin();
    if (twin == number.owner) {
      number.owner = nullptr;
      continue;
    }
    if (number.field) {
      // The field lies at the same distance from the start of its component in both, so that
      // distance leads to the copy's field. It needs the old owner, which is therefore replaced
      // last.
      const std::ptrdiff_t offset = reinterpret_cast<char*>(number.field) - reinterpret_cast<char*>(number.owner.Get());
      number.field = reinterpret_cast<float*>(reinterpret_cast<char*>(twin.Get()) + offset);
    }
    number.owner = twin;
  }
}

}  // namespace engine
