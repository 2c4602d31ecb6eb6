/*
 * Shapes the sausage frame by frame. The bend controller turns one bend value into an angle per
 * segment, sets caps and segments along the resulting curve, and lets a spring pull the bend back
 * to zero once it has been left alone long enough. The animator works on it from outside through
 * SetBend and HeightGainPerPart, and sets the player's speed as well. Sideways drags add to the
 * same bend that the animator overwrites while it runs. The stack element stands apart and just
 * eases its own scale.
 */
#include "Games/DoduridEdu/DoduridEduSausage.h"

#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"
#include "Games/DoduridEdu/DoduridEduPlayerController.h"

using namespace engine;

DESCRIBE(DoduridEduSausageBendController,
         FIELDS(_parts, _startCap, _endCap, _startHeight, HeightGainPerPart, _rotationAxis, _bendRange, _doClampBend,
                _maxTotalBendAngle, _partCountInfluencingAngle, _elasticK, _drag, _falloffDelay))

void DoduridEduSausageBendController::SetBend(float value) {
  // The wait grows with the size of the change: going from 0 to 0.5 at a delay of 2 adds one
  // second before the spring acts.
  _bendTimout += std::abs(_bend - value) * _falloffDelay;
  _bend = value;
  UpdateBend();
}

void DoduridEduSausageBendController::UpdateBend() {
  const float t = (_bend + 1) / 2;
  const float angle = LerpUnclamped(_bendRange.x, _bendRange.y, _doClampBend ? Clamp01(t) : t);
  // The whole sausage may not bend beyond the total, so long ones get less per segment. With a
  // range of -10 to 10 and a bend of 0.5 the angle is 5, but 30 segments under a total of 90 allow
  // 3.
  _angleOffsetPerSegment = Sign(angle) * std::min(_maxTotalBendAngle / std::max(GetSegmentCount(), 1), std::abs(angle));
}

void DoduridEduSausageBendController::OnFrame() {
  _bendTimout = std::max(_bendTimout - Time::Step, 0.f);
  if (_bendTimout == 0) SpringBack();
  LayOut();
}

// Writes the bend directly, as SetBend would start the wait again. The exponential makes the
// damping over a given time independent of the number of frames it is split into. The velocity
// survives a wait, and the spring goes on with it afterwards.
void DoduridEduSausageBendController::SpringBack() {
  _velocity = (_velocity - _elasticK * _bend * Time::Step) * std::exp(_drag * Time::Step);
  _bend += _velocity * Time::Step;
  UpdateBend();
}

Vector3 DoduridEduSausageBendController::GetDirection(float steps) const {
  return Quaternion::Euler(_rotationAxis * (_angleOffsetPerSegment * steps)) * Vector3::Up;
}

// The anchor moves along the old direction before the new one is taken, which joins the pieces
// into one line. At 3 degrees per segment and an influence of 4, sample 1 leans 4.5 degrees, and
// sample 4 and those after it 13.5.
void DoduridEduSausageBendController::SamplePoint(int sampleIndex, Vector3& anchor, Vector3& direction) const {
  anchor += direction * HeightGainPerPart;
  direction = GetDirection(std::min(_partCountInfluencingAngle, sampleIndex) + 0.5f);
}

void DoduridEduSausageBendController::LayOut() {
  Vector3 anchor = Vector3::Up * _startHeight, direction = GetDirection(1);
  const auto put = [&](Transform& piece) {
    piece.SetLocalPosition(anchor);
    piece.SetUp(direction);
  };
  put(*_startCap);
  _segmentHeights.clear();
  for (int i = 0; i < GetSegmentCount(); ++i) {
    SamplePoint(i + 1, anchor, direction);
    put(*_parts[i]);
    _segmentHeights.push_back(anchor.y);
  }
  // The end cap takes the sample after the last segment, so it closes the row at whatever length
  // is left.
  SamplePoint(GetSegmentCount() + 1, anchor, direction);
  put(*_endCap);
}

void DoduridEduSausageBendController::AddSegment(const Ref<Transform>& segment) {
  _parts.push_back(segment);
  LayOut();  // before a physics step finds it at the feet
}

Ref<Transform> DoduridEduSausageBendController::PopSegmentAt(int index) {
  const Ref<Transform> segment = _parts.at(index);
  _parts.erase(_parts.begin() + index);
  // The last height goes, whichever segment was taken, since the pieces above it will move down
  // one place. Equal lengths keep GetClosestSegmentIndex from returning an index past the end of
  // the parts.
  if (_segmentHeights.size() > _parts.size()) _segmentHeights.pop_back();
  return segment;
}

int DoduridEduSausageBendController::GetClosestSegmentIndex(float height) const {
  if (_parts.empty()) return -1;
  const auto distance = [&](float other) { return std::abs(other - height); };
  // Of two equally near segments the lower one wins.
  return std::ranges::min_element(_segmentHeights, {}, distance) - _segmentHeights.begin();
}

void DoduridEduSausageBendController::ForeachSegment(const std::function<void(const Ref<Transform>&)>& action) const {
  for (const Ref<Transform>& part : _parts) action(part);
}

void DoduridEduSausageBendController::ApplyMaterialToAllSegments(const Ref<Material>& material) {
  const auto apply = [&](const Ref<Transform>& piece) {
    if (const auto renderer = piece->FindInChildren<MeshRenderer>()) renderer->SetSharedMaterial(material);
  };
  ForeachSegment(apply);
  apply(_startCap);
  apply(_endCap);
}

// -------------------------------------------------------------------------------------------------------- the animator

DESCRIBE(DoduridEduSausageAnimator,
         FIELDS(_characterLegsAnimator, _animatorParameterName, _animatorParameterRange, _sprintSpeed, _sprintTime,
                _jiggleFrequencyBase, _jiggleFrequencyBounce, _jiggleFrequencyReturnSpeed, _jiggleAmplitudeBase,
                _jiggleAmplitudeBounce, _jiggleAmplitudeReturnSpeed, _jumpDistance, _jumpTime, _jumpCurve,
                _bendController, _playerController),
         OPERATIONS(Jump, Sprint, Stop))

void DoduridEduSausageAnimator::OnCreated() {
  _jiggleAmplitude = _jiggleAmplitudeBase;
  _jiggleFrequency = _jiggleFrequencyBase;
  // Speed and gap are overwritten while animating, so their first values are kept to return to.
  _initialSpeed = _playerController->Speed;
  _initialDistanceBetweenSegments = _bendController->HeightGainPerPart;
}

void DoduridEduSausageAnimator::OnFrame() {
  if (!_isStopped) Run();
  if (IsJumping()) Stretch();
}

void DoduridEduSausageAnimator::Run() {
  // With a sprint time of 0.5 and a frame of 0.02 seconds the factor moves 0.04 a frame; without a
  // sprint time it jumps there at once.
  const float rate = _sprintTime > 0 ? Time::Step / _sprintTime : 1;
  // During a jump the sprint may build up but not fade, while the lean follows in either case.
  // Legs and speed wait for the landing.
  if (_sprintFactorTarget > 0 || !IsJumping()) _sprintFactor = MoveTowards(_sprintFactor, _sprintFactorTarget, rate);
  _bendFactor = MoveTowards(_bendFactor, _sprintFactorTarget, rate);
  _jiggleAmplitude = MoveTowards(_jiggleAmplitude, _jiggleAmplitudeBase, Time::Step * _jiggleAmplitudeReturnSpeed);
  _jiggleFrequency = MoveTowards(_jiggleFrequency, _jiggleFrequencyBase, Time::Step * _jiggleFrequencyReturnSpeed);
  // The frequency counts full swings: at 2 per second and time 0.125 the sine is a quarter turn
  // in, which adds the full amplitude.
  _bendController->SetBend(_bendFactor + _jiggleAmplitude * std::sin(Time::Now * _jiggleFrequency * 360 * Radians));
  if (IsJumping()) return;
  SetLegs(LerpUnclamped(_animatorParameterRange.x, _animatorParameterRange.y, _sprintFactor));
  _playerController->Speed = LerpUnclamped(_initialSpeed, _sprintSpeed, _sprintFactor);
}

// Runs just while a jump has time left, so the jump time it divides by is above 0. The frame that
// uses up the time takes a share of 0 and thereby restores the exact first gap.
void DoduridEduSausageAnimator::Stretch() {
  const float share = _jumpCurve.Evaluate(1 - _jumpTimeRemaining / _jumpTime);
  _jumpTimeRemaining -= Time::Step;
  _bendController->HeightGainPerPart =
      LerpUnclamped(_initialDistanceBetweenSegments, _jumpDistance, IsJumping() ? share : 0);
}

void DoduridEduSausageAnimator::SetLegs(float value) {
  if (_characterLegsAnimator) _characterLegsAnimator->SetFloat(_animatorParameterName, value);
}

void DoduridEduSausageAnimator::Jump() {
  if (!IsJumping()) _jumpTimeRemaining = _jumpTime;
}

void DoduridEduSausageAnimator::Sprint(bool doSprint) {
  _jiggleAmplitude = _jiggleAmplitudeBounce;
  _jiggleFrequency = _jiggleFrequencyBounce;
  _sprintFactorTarget = doSprint ? 1 : 0;
  // Cuts a jump short by skipping to its end: with a jump time of 1 and 0.6 left, the curve goes
  // on from 0.9.
  _jumpTimeRemaining = std::min(_jumpTimeRemaining, 0.1f);
}

// Once stopped, Run no longer sets the bend, which leaves it to drags and the spring.
void DoduridEduSausageAnimator::Stop() {
  _isStopped = true;
  SetLegs(0);
  _bendController->SetBend(0);
  _bendController->HeightGainPerPart = _initialDistanceBetweenSegments;
}

// ----------------------------------------------------------------------------------------------------------- one piece

DESCRIBE(DoduridEduStackElementController, FIELDS(_returnCurve, _returnTime, _rotationSpeed, _flips),
         OPERATIONS(SetScale))

void DoduridEduStackElementController::SetScale(const Vector3& value) {
  _modifyTime = Time::Now;
  _lastScale = value;
  GetTransform().SetLocalScale(value);
}

void DoduridEduStackElementController::OnFrame() {
  const float passed = Time::Now - _modifyTime;
  const Vector3 scale = passed < _returnTime
                            ? LerpUnclamped(_lastScale, Vector3::One, _returnCurve.Evaluate(passed / _returnTime))
                            : Vector3::One;
  // Writes the transform just when the scale differs, so a piece at rest costs no update.
  if (scale != GetScale()) GetTransform().SetLocalScale(scale);
}
