/*
 * Connects the ScriptHooks port to the script host, so that other libraries can call hooks by
 * name.
 */
#include "scripting/host/RegisterScripting.h"

#include "foundation/ports/ScriptHooks.h"
#include "scripting/host/ScriptMachine.h"
#include "scripting/host/ScriptServices.h"

namespace {

class HostHooks : public ScriptHooks {
 public:
  engine::Value ExecuteSafe(std::string_view name,
                            std::span<const engine::Value> arguments) override {
    // The host is looked up at each call; without one the hook gives none.
    ScriptMachine* host = ScriptMachine::Instance();
    return host ? host->ExecuteSafe(name, arguments) : engine::Value();
  }
  engine::Value Execute(std::string_view name, std::span<const engine::Value> arguments) override {
    ScriptMachine* host = ScriptMachine::Instance();
    // Asking first keeps a missing hook out of the host's "is not found" trace.
    return host && host->HasFunction(name) ? host->Execute(name, arguments) : engine::Value();
  }
};

}  // namespace

void RegisterScripting() {
  RegisterScriptServices();
  Port<ScriptHooks>::OpenForGood<HostHooks>();
}
