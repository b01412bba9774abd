/*
 * Ties a component to a script instance held in its table. OnEnable makes that instance, and until
 * it has, calls by name throw. Both ways of calling look the member up through Method and put the
 * table before the arguments; one runs it as a task, the other directly.
 */
#include "services/scripted/LuaBehavihour.h"

#include "engine/object/Registry.h"
#include "engine/script/LuaTable.h"
#include "engine/ui/Button.h"
#include "scripting/host/ScriptMachine.h"

using engine::Stream;
using engine::Value;

void LuaBehavihour::OnEnable() {
  // An instance once made is kept when the object is enabled again. With no script name or no
  // machine yet, the table stays none and a later call can still make it.
  if (!table.IsNone() || script.empty() || !ScriptMachine::HasInstance()) return;
  const Value made = ScriptMachine::Instance()->Execute(script + ".New", {this});
  const engine::Reference* reference = made.AsReference();
  // Any other result is dropped, so a wrong New shows only at the first method call.
  if (reference && reference->type == &engine::ClassOf<engine::LuaTable>()) table = made;
}

Value LuaBehavihour::Method(std::string_view methodName) const {
  if (table.IsNone()) throw engine::Error("the script \"" + script + "\" has made no instance");
  Value method = table.To<std::shared_ptr<engine::LuaTable>>()->Get(std::string(methodName));
  method.ToFunction();  // throws for a member of another kind
  return method;
}

Stream<Value> LuaBehavihour::CallMethodThread(std::string_view methodName, Values args) {
  const Value method = Method(methodName);
  if (method.IsNone()) return Stream<Value>::Of({});
  args.insert(args.begin(), table);
  return ScriptMachine::ExecuteThreadWithFunction(method, std::move(args));
}

Value LuaBehavihour::CallMethod(std::string_view methodName, Values args) {
  const Value method = Method(methodName);
  if (method.IsNone()) return {};
  args.insert(args.begin(), table);
  return engine::LuaState::CallWith(method, args);
}

// A button that names this as its handler is the current one; a touch on the object itself is not
// told by any.
void LuaBehavihour::OnClick() {
  engine::Button* button = engine::Button::GetCurrent();
  // Without the subscription the method would not run.
  CallMethodThread("OnClick", {button ? button : Owner().Get<engine::Button>()}).Subscribe();
}

void LuaBehavihour::Register() {
  engine::Registry::Class<LuaBehavihour, engine::Component>("LuaBehavihour")
      .ForScripts()
      .Fields<&LuaBehavihour::script, &LuaBehavihour::index>()
      .Operations<&LuaBehavihour::CallMethodThread, &LuaBehavihour::CallMethod,
                  &LuaBehavihour::OnClick>();
}
