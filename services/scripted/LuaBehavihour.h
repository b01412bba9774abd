#pragma once

// Gives an object the behaviour of a script's class. "<script>.New" gets this component and returns
// a table, whose methods are then called by name, with the table first (content/HOOKS.md).

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/stream/Stream.h"
#include "engine/ui/TouchTarget.h"

namespace engine {
class LuaTable;
}

class LuaBehavihour : public engine::Component, public engine::TouchTarget {
 public:
  using Values = std::vector<engine::Value>;

  std::string script;
  std::vector<engine::Ref<engine::SceneObject>> index;  // for the script

  // Both throw when there is no instance. Each subscription runs the method as a task; the stream
  // gives a none at its end. A method that the instance lacks is over at once.
  engine::Stream<engine::Value> CallMethodThread(std::string_view methodName, Values args = {});
  engine::Value CallMethod(std::string_view methodName, Values args = {});

  void OnEnable() override;  // makes the instance, once; frames call it before they start
  void OnClick() override;

  static void Register();

 private:
  engine::Value Method(std::string_view methodName) const;

  engine::Value table;
};
