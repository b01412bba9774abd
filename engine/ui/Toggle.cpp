/*
 * Holds a value that clicks and scripts change through SetValue, which then updates the mark and
 * tells the handlers. A list of all living toggles, kept by the constructor and destructor, lets
 * it find the others of its group in the scene.
 */
#include "engine/ui/Toggle.h"

#include <algorithm>
#include <vector>

#include "engine/object/Registry.h"

namespace engine {

namespace {

// Hidden ones too: menus are set before they are shown.
std::vector<Toggle*>& AllToggles() {
  // Never destroyed: at the program's end, scenes may outlive it.
  static auto& toggles = *new std::vector<Toggle*>;
  return toggles;
}

}  // namespace

Toggle::Toggle() { AllToggles().push_back(this); }
Toggle::~Toggle() { std::erase(AllToggles(), this); }

void Toggle::SetValue(bool value) {
  if (value_ == value) return;
  if (value && group > 0 && Owner().IsInScene()) {
    // Collected first, since the handlers of the others may create or destroy toggles and so
    // change the list during the loop.
    std::vector<Ref<Toggle>> others;
    for (Toggle* other : AllToggles()) {
      if (other == this || other->group != group || !other->value_ || other->IsDestroyed())
        continue;
      if (other->Owner().IsInScene()) others.emplace_back(other);
    }
    for (const Ref<Toggle>& other : others) {
      if (other) other->SetValue(false);
    }
  }
  value_ = value;
  Show();
  Tell(*this, "changed", changed, value);
}

void Toggle::OnClick() {
  // Only a click is refused here; SetValue(false) can still leave a group without a choice.
  if (group > 0 && value_ && !canBeNone) return;
  SetValue(!value_);
}

void Toggle::Show() {
  if (mark) mark->SetAlpha(value_ ? 1.0f : 0.0f);
}

void Toggle::Register() {
  Registry::Class<Toggle, Component>("Toggle")
      .ForScripts()
      .Fields<&Toggle::group, &Toggle::canBeNone, &Toggle::mark, &Toggle::changed>()
      .Field("startValue", &Toggle::value_)
      .Property<&Toggle::Value, &Toggle::SetValue>("value");
}

}  // namespace engine
