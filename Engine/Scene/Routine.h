#pragma once

#include <coroutine>
#include <exception>
#include <source_location>
#include <string_view>
#include <type_traits>
#include <utility>

#include "Engine/Types/Object.h"

namespace engine {

// A timed routine: a method that can wait. Started with Component::StartRoutine, it runs on the main thread:
//
//   engine::Routine Door::OpenCRT() {
//     for (float t = 0; t < 1; t += Time::Step) {
//       Leaf->SetLocalEuler({0, 90 * t, 0});
//       co_await NextFrame();
//     }
//   }
//
// The object whose method it is stays in memory until it ends, even when destroyed: its fields can still be used then,
// its scene object can't. A routine written as a lambda must capture nothing: hand it what it needs as parameters.
class Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  enum class Until { Frame, Scaled, Real, PhysicsStep, EndOfFrame, Condition };
  struct Wait {
    Until until = Until::Frame;
    double seconds = 0;
    bool (*ask)(void*) = nullptr;
    void* question = nullptr;
  };

  struct promise_type {
    Wait wait;
    promise_type* child = nullptr;  // the routine it waits for, running as part of it
    std::exception_ptr failure;
    const char* name = "";
    Life* owner = nullptr;

    promise_type() = default;
    // A method's coroutine is handed its own object first. (g++ 12 deduces Owner as a reference here.)
    template <class Owner, class... Arguments>
    requires std::is_base_of_v<Object, std::remove_cvref_t<Owner>> promise_type(Owner& self, Arguments&&...)
        : owner(self.GetLife()) {
      ++owner->keepers;
      ++owner->handles;
    }
    ~promise_type() {
      if (owner) Object::ReleaseKeeper(owner);
    }
    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    // The caller here is the routine itself, which is how it learns its name.
    std::suspend_always initial_suspend(std::source_location place = std::source_location::current()) {
      name = place.function_name();
      return {};
    }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
  };

  Routine() = default;
  explicit Routine(Frame frame) : _frame(frame) {}
  Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(_frame, other._frame);
    return *this;
  }
  ~Routine() {
    if (_frame) _frame.destroy();
  }

  // Runs up to its next wait; false once it has ended. Throws what the routine threw.
  bool Advance();
  const Wait& CurrentWait() const;
  bool IsCalled(std::string_view method) const;

  // co_await Other(): runs it at once as part of this one, and goes on when it has ended.
  auto operator co_await() && {
    struct Awaiter {
      Routine routine;
      bool await_ready() const { return false; }
      void await_suspend(Frame parent) { parent.promise().child = &routine._frame.promise(); }
      void await_resume() {
        if (routine._frame.promise().failure) std::rethrow_exception(routine._frame.promise().failure);
      }
    };
    return Awaiter{std::move(*this)};
  }

 private:
  Frame _frame;
};

struct Waiting {
  Routine::Wait wait;
  bool await_ready() const { return wait.until == Routine::Until::Real && wait.seconds <= 0; }
  void await_suspend(Routine::Frame routine) const { routine.promise().wait = wait; }
  void await_resume() const {}
};
inline Waiting NextFrame() { return {}; }
inline Waiting Seconds(double seconds) { return {{Routine::Until::Scaled, seconds}}; }    // 0 still costs a frame
inline Waiting RealSeconds(double seconds) { return {{Routine::Until::Real, seconds}}; }  // in a pause too; 0 goes on
inline Waiting NextPhysicsStep() { return {{Routine::Until::PhysicsStep}}; }
inline Waiting EndOfFrame() { return {{Routine::Until::EndOfFrame}}; }  // after drawing

template <class Condition>
struct WaitingUntil {
  Condition condition;
  bool await_ready() const { return false; }
  void await_suspend(Routine::Frame routine) {
    routine.promise().wait = {Routine::Until::Condition, 0,
                              [](void* asked) -> bool { return static_cast<WaitingUntil*>(asked)->condition(); }, this};
  }
  void await_resume() const {}
};
// Asked each frame, from the next one on.
template <class Condition>
WaitingUntil<Condition> Until(Condition condition) {
  return {std::move(condition)};
}

// A routine that was started. The handle reads as none once it has ended.
class RunningRoutine final : public Object {
 public:
  const Type& GetType() const override;

 private:
  friend class World;
  Ref<Object> _host;
  Routine _body;
  Routine::Wait _wait;
  double _due = 0;
  long long _since = 0;  // the frame in which it began to wait
  bool _isInside = false;
  bool _isStopped = false;
};
using RoutineHandle = Ref<RunningRoutine>;
inline auto Ended(RoutineHandle routine) {
  return Until([routine] { return !routine; });
}

}  // namespace engine
