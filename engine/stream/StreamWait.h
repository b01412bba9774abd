#pragma once

// How a routine waits for a stream:
//
//   std::optional<Ref<SceneObject>> frame = co_await FirstOf(PushFrame("Shop"));
//   co_await EndOf(loading);
//
// Both give the last value that has come, if any, and throw the stream's error. A result that is
// there already costs no frame.

#include <optional>

#include "engine/frame/Routine.h"
#include "engine/stream/Stream.h"

namespace engine {

template <class T>
class StreamWait final : public Wait {
 public:
  explicit StreamWait(const Stream<T>& stream) {
    subscription_ = stream.Subscribe([state = state_](const T& value) { state->value = value; },
                                     [state = state_](std::exception_ptr error) {
                                       state->error = error;
                                       state->over = true;
                                     },
                                     [state = state_] { state->over = true; });
  }
  StreamWait(const StreamWait&) = delete;
  ~StreamWait() override { subscription_.Dispose(); }

  bool IsOver() override { return state_->over; }
  bool await_ready() const { return state_->over; }
  std::optional<T> await_resume() {
    if (state_->error) std::rethrow_exception(state_->error);
    return std::move(state_->value);
  }

 private:
  struct State {
    std::optional<T> value;
    std::exception_ptr error;
    bool over = false;
  };
  std::shared_ptr<State> state_ = std::make_shared<State>();
  Subscription subscription_;
};

template <class T>
StreamWait<T> FirstOf(const Stream<T>& stream) {
  return StreamWait<T>(stream.First());
}

template <class T>
StreamWait<T> EndOf(const Stream<T>& stream) {
  return StreamWait<T>(stream);
}

}  // namespace engine
