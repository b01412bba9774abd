/*
 * Keeps two lists, the registered bindings and the functions added by code, and runs both from
 * copies when an event is called. Each entry runs in its own Guarded call.
 */
#include "engine/object/Handlers.h"

#include "engine/frame/Callback.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"

namespace engine {

Handlers& Handlers::operator=(const Handlers& other) {
  bindings = other.bindings;
  // Functions added to the target earlier go too, not just those of the source.
  added_.clear();
  return *this;
}

void Handlers::Set(Handler handler) {
  Clear();
  Add(std::move(handler));
}

void Handlers::Clear() {
  bindings.clear();
  added_.clear();
}

void Handlers::Call(std::string_view event, SceneObject& source, const Value& told) const {
  if (IsEmpty()) return;
  // A handler may change the list, or destroy what holds it.
  const std::vector<Binding> bound = bindings;
  const std::vector<Handler> added = added_;
  // A handler may destroy the source, so it is looked up again for each report and is then null.
  const Ref<SceneObject> from = &source;
  for (const Binding& binding : bound) {
    if (!binding.object) continue;
    Guarded(event, from.Get(), [&] {
      // An argument of the binding's own wins over what the event tells.
      Send(*binding.object, binding.operation, binding.argument.IsNone() ? told : binding.argument,
           Receiver::Required);
    });
  }
  for (const Handler& handler : added) Guarded(event, from.Get(), handler);
}

void Handlers::Register() {
  Registry::Class<Binding>("Binding")
      .Fields<&Binding::object, &Binding::operation, &Binding::argument>();
  Registry::Class<Handlers>("Handlers").Fields<&Handlers::bindings>();
}

}  // namespace engine
