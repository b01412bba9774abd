#pragma once

#include <memory>

#include "scripting/host/ScriptMachine.h"

// How a script waits for a stream: it makes one of these, and looks every frame whether something
// has come. The subscription outlasts it, so a script can also forget it at once.
class ScriptMachine::Subscriber {
 public:
  explicit Subscriber(const Value& observable);  // subscribes at once

  // Throws for what is no stream.
  static engine::Stream<Value> Convert(const Value& observable);

  bool Finished() const { return last_->finished; }  // with the first value
  const Value& Result() const { return last_->result; }

 private:
  struct Last {
    bool finished = false;
    Value result;
  };
  std::shared_ptr<Last> last_ = std::make_shared<Last>();
};
