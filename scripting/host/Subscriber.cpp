/*
 * Lets a script poll a stream: the first item marks it finished, and later items replace the
 * result.
 */
#include "scripting/host/Subscriber.h"

#include "engine/stream/ScriptStream.h"

ScriptMachine::Subscriber::Subscriber(const Value& observable) {
  // The closure shares `last_`, so an item that comes after this object has gone still has a place
  // to land.
  Convert(observable).Subscribe([last = last_](const Value& item) { *last = {true, item}; });
}

engine::Stream<engine::Value> ScriptMachine::Subscriber::Convert(const Value& observable) {
  const engine::Reference* reference = observable.AsReference();
  if (!reference || !reference->As(engine::ClassOf<engine::ScriptStream>())) {
    throw engine::Error("invalid observable " + observable.KindName());
  }
  return engine::StreamFromValue(observable);
}
