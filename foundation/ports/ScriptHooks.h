#pragma once

#include <span>
#include <string_view>

#include "engine/object/Convert.h"
#include "foundation/ports/Port.h"

// The optional functions of scripts; implemented by the script host.
class ScriptHooks {
 public:
  virtual ~ScriptHooks() = default;

  // Calls a script's function, such as "Hooks.MessagePatch"; none when no script has it. Errors are
  // logged, not thrown.
  virtual engine::Value ExecuteSafe(std::string_view /*name*/,
                                    std::span<const engine::Value> /*arguments*/) {
    return {};
  }
  engine::Value ExecuteSafe(std::string_view name,
                            std::initializer_list<engine::Value> arguments = {}) {
    return ExecuteSafe(name, std::span(arguments.begin(), arguments.size()));
  }

  // The same, also while scripts are not ready: from when a scene is left until the next one is up.
  virtual engine::Value Execute(std::string_view /*name*/,
                                std::span<const engine::Value> /*arguments*/) {
    return {};
  }
  engine::Value Execute(std::string_view name,
                        std::initializer_list<engine::Value> arguments = {}) {
    return Execute(name, std::span(arguments.begin(), arguments.size()));
  }
};
