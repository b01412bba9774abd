/*
 * Lets scripts subscribe to streams of Value, by turning script functions into the handlers of
 * Stream::Subscribe and by wrapping a stream as a ScriptStream value and back.
 */
#include "engine/stream/ScriptStream.h"

#include "engine/object/Registry.h"
#include "engine/system/ErrorText.h"

namespace engine {

Subscription ScriptStream::Subscribe(Function next) const {
  return stream.Subscribe([next](const Value& value) {
    if (next) next(std::span(&value, 1));
  });
}

Subscription ScriptStream::Subscribe(Function next, Function failed, Function completed) const {
  // Left empty when the script gives no function for errors. Link::Fail then has the error
  // reported instead of losing it.
  std::function<void(std::exception_ptr)> onError;
  if (failed) {
    onError = [failed](std::exception_ptr error) {
      Value message = TextOf(error);
      failed(std::span(&message, 1));
    };
  }
  return stream.Subscribe(
      [next](const Value& value) {
        if (next) next(std::span(&value, 1));
      },
      onError,
      [completed] {
        if (completed) completed({});
      });
}

void ScriptStream::Register() {
  if (!ClassOf<ScriptStream>().name.empty()) return;
  Registry::Class<Unit>("Unit").ForScripts();
  Registry::Class<Subscription>("Subscription")
      .ForScripts()
      .Operations<&Subscription::Dispose, &Subscription::IsOver>();
  Registry::Class<ScriptStream>("Stream")
      .ForScripts()
      .Operation<Taking<Function>(&ScriptStream::Subscribe)>("Subscribe")
      .Operation<Taking<Function, Function, Function>(&ScriptStream::Subscribe)>("Subscribe");
}

Value StreamToValue(Stream<Value> stream) {
  return std::make_shared<ScriptStream>(std::move(stream));
}

Stream<Value> StreamFromValue(const Value& value) {
  auto* found = value.To<ScriptStream*>();
  // A null pointer here becomes the empty stream, which completes at once when it is subscribed
  // to.
  return found ? found->stream : nullptr;
}

}  // namespace engine
