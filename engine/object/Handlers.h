#pragma once

// Who is told when something happens to a component: a click, the end of a tween, a new value.
// Layout files bind operations by name, code adds functions. A component has one public member for
// each event, registered as a field like any other:
//
//   button.clicked.Add([=] { panel->Open(); });
//   button.clicked.Set(...);   // instead of all that was there
//
// Copies, such as those of templates, keep the bindings of the layout and none of the functions.

#include <functional>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/object/Value.h"

namespace engine {

struct Binding {
  Ref<SceneObject> object;
  std::string operation;
  Value argument;  // none: the operation gets what the event has to tell, if anything
};

class Handlers {
 public:
  using Handler = std::function<void()>;

  Handlers() = default;
  Handlers(const Handlers& other) : bindings(other.bindings) {}
  Handlers& operator=(const Handlers& other);

  std::vector<Binding> bindings;

  void Add(Handler handler) { added_.push_back(std::move(handler)); }
  void Set(Handler handler);
  void Clear();
  bool IsEmpty() const { return bindings.empty() && added_.empty(); }

  // Calls those that are there now, the bindings first; an error ends only the one that it comes
  // from. `event` and `source` are for the report.
  void Call(std::string_view event, SceneObject& source, const Value& told = {}) const;

  static void Register();

 private:
  std::vector<Handler> added_;
};

}  // namespace engine
