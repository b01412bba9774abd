#pragma once

#include "engine/stream/Stream.h"

namespace engine {

// A stream as scripts see it: "Stream", whose values are whatever the game's stream carries.
class ScriptStream {
 public:
  explicit ScriptStream(Stream<Value> stream) : stream(std::move(stream)) {}

  Subscription Subscribe(Function next) const;
  Subscription Subscribe(Function next, Function failed, Function completed) const;

  Stream<Value> stream;

  static void Register();  // calling it again does nothing
};

}  // namespace engine
