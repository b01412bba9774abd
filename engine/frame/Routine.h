#pragma once

// Routines: functions that wait across frames. Starting one runs it at once up to its first wait;
// afterwards it goes on at most once per frame.
//
//   Routine TitlePanel::FadeIn() {
//     tween->PlayForward();
//     co_await Seconds(0.5f);       // of game time
//     co_await Until([&] { return loader->IsReady(); });
//     label->SetText("Ready");
//   }
//   RoutineHandle handle = StartRoutine(FadeIn());   // in a component; owned by its object
//   co_await handle;                                 // in another routine
//
// A routine ends for good when its object is destroyed or goes from shown to hidden, and its locals
// are destroyed with it. Work that must outlast a panel belongs to the scene
// (Schedule::StartForScene). Give a routine what it needs as values or handles: it outlives the
// caller's references.

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/system/Clock.h"

namespace engine {

enum class Ending { StillRunning, Returned, Failed, Stopped, Hidden, Destroyed };

// When a waiting routine is looked at.
enum class Moment { Frame, FixedStep, EndOfFrame };

// What a routine waits for. Lives in the routine while it waits; derive from it for new kinds and
// write an await_resume() that gives the result.
class Wait {
 public:
  virtual ~Wait() = default;
  virtual bool IsOver() = 0;
  virtual Moment LookedAt() const { return Moment::Frame; }

  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> handle) {
    handle.promise().wait = this;
  }
  void await_resume() {}
};

class Routine {
 public:
  struct promise_type {
    Wait* wait = nullptr;
    std::exception_ptr error;

    Routine get_return_object() {
      return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
  };
  using Coroutine = std::coroutine_handle<promise_type>;

  Routine() = default;  // one that has nothing to do
  Routine(Routine&& other) noexcept : coroutine_(std::exchange(other.coroutine_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(coroutine_, other.coroutine_);
    return *this;
  }
  ~Routine() {
    if (coroutine_) coroutine_.destroy();
  }
  Coroutine Get() const { return coroutine_; }

 private:
  explicit Routine(Coroutine coroutine) : coroutine_(coroutine) {}
  Coroutine coroutine_;
};

class RoutineFinished final : public Wait {
 public:
  explicit RoutineFinished(std::shared_ptr<const Ending> ending) : ending_(std::move(ending)) {}
  bool IsOver() override { return *ending_ != Ending::StillRunning; }
  Ending await_resume() { return *ending_; }

 private:
  std::shared_ptr<const Ending> ending_;
};

// Tells how a started routine fares; it completes however the routine ends. A handle that was never
// set reads as one that has returned.
class RoutineHandle {
 public:
  bool IsRunning() const { return *ending_ == Ending::StillRunning; }
  Ending How() const { return *ending_; }
  void Stop();
  RoutineFinished operator co_await() const { return RoutineFinished(ending_); }

 private:
  friend class Schedule;
  std::shared_ptr<Ending> ending_ = std::make_shared<Ending>(Ending::Returned);
};

class NextFrame final : public Wait {
 public:
  bool IsOver() override { return Clock::FrameCount() > start_; }

 private:
  int start_ = Clock::FrameCount();
};

class EndOfFrame final : public Wait {
 public:
  bool IsOver() override { return true; }
  Moment LookedAt() const override { return Moment::EndOfFrame; }
};

class NextFixedStep final : public Wait {
 public:
  bool IsOver() override { return true; }
  Moment LookedAt() const override { return Moment::FixedStep; }
};

// Ends in the first frame whose game time is past start + seconds; 0 ends in the next frame, also
// while game time stands.
class Seconds final : public Wait {
 public:
  explicit Seconds(float seconds) : seconds_(seconds), end_(Clock::Time() + seconds) {}
  bool IsOver() override {
    return Clock::FrameCount() > start_ && (seconds_ <= 0 || Clock::Time() > end_);
  }

 private:
  float seconds_;
  float end_;
  int start_ = Clock::FrameCount();
};

// The condition refers to the routine's own variables, which live as long as it waits: [&]. It must
// not hold any by value, since g++ 12 destroys the captures of a lambda in such a line twice.
class Until final : public Wait {
 public:
  template <class Condition>
  explicit Until(Condition condition) : condition_(std::move(condition)) {
    static_assert(std::is_trivially_destructible_v<Condition>, "capture by reference");
  }
  bool IsOver() override { return condition_(); }

 private:
  std::function<bool()> condition_;
};

}  // namespace engine
