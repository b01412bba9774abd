/*
 * Delivers a call by name to the components of an object. Send and SendFromLink both go through
 * SendTo, which picks a suitable overload for each component and differs only in the filter it is
 * given. SendLater puts the same Send into the schedule.
 */
#include "engine/object/Calls.h"

#include "engine/frame/Callback.h"
#include "engine/object/SceneObject.h"

namespace engine {
namespace {

const Operation* Suitable(std::span<const Operation> overloads, const Value& argument) {
  auto taking = [&](size_t count) -> const Operation* {
    return ClassInfo::Choose(overloads, std::span(&argument, count));
  };
  const Operation* found = argument.IsNone() ? taking(0) : taking(1);
  // The form that matches the argument is tried first, then the other one: sending 3 to an
  // operation without parameters finds nothing for one argument and then takes the form for none.
  return found ? found : argument.IsNone() ? taking(1) : taking(0);
}

template <class Filter>
bool SendTo(SceneObject& object, std::string_view name, const Value& argument, Filter filter) {
  bool received = false;
  std::exception_ptr error;
  // A copy made of Refs, because a called operation may add or destroy components; those gone by
  // their turn are skipped below.
  std::vector<Ref<Component>> components(object.Components().begin(), object.Components().end());
  for (Ref<Component> component : components) {
    if (!component) continue;
    const Operation* operation = Suitable(component->Class().FindOperations(name), argument);
    if (!operation || !filter(*operation)) continue;
    received = true;
    try {
      ClassInfo::Call(ReferTo(component.Get()), std::span(operation, 1),
                      std::span(&argument, operation->parameters.size()));
    } catch (...) {
      // Stands before the assignment, so that the first error is only rethrown at the end and
      // later ones are only reported.
      if (error) ReportError(std::current_exception(), name, &object);
      if (!error) error = std::current_exception();
    }
  }
  if (error) std::rethrow_exception(error);
  return received;
}

}  // namespace

void Send(SceneObject& object, std::string_view operation, const Value& argument,
          Receiver receiver) {
  if (object.IsDestroyed()) throw MissingReference();
  bool received = SendTo(object, operation, argument, [](const Operation&) { return true; });
  if (!received && receiver == Receiver::Required) {
    throw Error(object.PathName() + " has no receiver for " + std::string(operation));
  }
}

bool SendFromLink(SceneObject& object, std::string_view operation, const Value& argument) {
  return SendTo(object, operation, argument,
                [](const Operation& candidate) { return candidate.openToLinks; });
}

Timer SendLater(SceneObject& object, std::string operation, float seconds, Value argument) {
  // Name and argument move into the call, since those of the caller may be gone when it runs.
  return Schedule::Call(object, seconds,
                        [object = &object, operation = std::move(operation),
                         argument = std::move(argument)] { Send(*object, operation, argument); });
}

}  // namespace engine
