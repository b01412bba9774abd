/*
 * Gives the steps their common tools: the screen barrier, limited waits, the switching of buttons,
 * and the way to and from JSON. The barrier is counted in TutorialController and shared by all
 * steps, so a step that opens it with StartTutorial must close it with FinishTutorial(true), and
 * one that leaves it alone passes false. For JSON, FieldsOfStep picks the registered fields;
 * Serialize reads each and turns it into text with Written, while Deserialize turns entries into
 * values with Parsed and writes them back.
 */
#include "scripting/tutorials/steps/TutorialBehavior.h"

#include <cstdio>

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/tutorials/TutorialController.h"

namespace {

using engine::TypeKind;

// Keeps the fields declared by TutorialBehavior or a class below it, so label and alive are in,
// and those of the engine's own component classes are out.
std::vector<const engine::Field*> FieldsOfStep(const TutorialBehavior& step) {
  std::vector<const engine::Field*> fields = step.Class().AllFields();
  std::erase_if(fields, [](const engine::Field* field) {
    return !field->owner->IsA(engine::ClassOf<TutorialBehavior>());
  });
  return fields;
}

// Every value is written as a text.
Json Written(const engine::TypeInfo& type, const engine::Value& value) {
  switch (type.kind) {
    case TypeKind::List:
      return value.To<std::vector<std::string>>();
    case TypeKind::Truth:
      return value.To<bool>() ? "True" : "False";
    case TypeKind::Integer:
      return std::to_string(value.To<int32_t>());
    case TypeKind::Real:
      return FloatText(value.To<float>());
    case TypeKind::Enumeration: {
      const std::string* name = type.classInfo().EntryName(value.To<int64_t>());
      // A number without a name is written as digits, which Parsed accepts as well.
      return name ? *name : std::to_string(value.To<int64_t>());
    }
    case TypeKind::Record: {
      // The one record expected here is a Vector2, written with one decimal: 12.34 and 5 become
      // "(12.3, 5.0)".
      const auto offset = value.To<engine::Vector2>();
      char text[128];
      std::snprintf(text, sizeof text, "(%.1f, %.1f)", double{offset.x}, double{offset.y});
      return text;
    }
    default:
      return value.To<std::string>();
  }
}

// Brings a bare 5 and a quoted "5" to the same text, so both can be given for a number.
std::string PlainText(const Json& value) {
  if (value.is_string()) return value.get<std::string>();
  if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
  return value.is_null() ? "" : value.dump();
}

// None for what cannot be set this way.
engine::Value Parsed(const engine::Field& field, const Json& value) {
  const std::string text = PlainText(value);
  // Turns an empty result into an error that names the field.
  const auto checked = [&](auto parsed) {
    if (!parsed) throw engine::Error("\"" + text + "\" is no value for " + field.name);
    return engine::Value(*parsed);
  };
  switch (field.type->kind) {
    case TypeKind::List: {
      std::vector<std::string> texts;
      for (const Json& item : value) {
        // Nulls and nested lists or objects are passed over: "a", null, 3 gives "a" and "3".
        if (item.is_primitive() && !item.is_null()) texts.push_back(PlainText(item));
      }
      return texts;
    }
    case TypeKind::Truth: {
      // Case and outer spaces do not matter, but a word other than true or false, such as "1",
      // throws.
      const std::string word = AsciiLower(Trim(text));
      return checked(word == "true" || word == "false" ? std::optional(word == "true")
                                                       : std::nullopt);
    }
    case TypeKind::Enumeration:
      // A text that is no entry's name goes on to be read as a number.
      if (const int64_t* entry = field.type->classInfo().EntryValue(text)) return *entry;
      [[fallthrough]];
    case TypeKind::Integer:
      return checked(ToInt32(text));
    case TypeKind::Real:
      return checked(ToFloat(text));
    case TypeKind::Text:
      return text;
    default:
      // Records come here, so Deserialize leaves such a field as it was.
      return {};
  }
}

// Takes the function by value, as the routine outlives the call that made it. What is there
// already costs no frame. Unscaled time lets the limit run out even when the game is paused.
// Running out is not reported, so callers check for themselves what they looked for.
engine::Routine Looking(std::function<bool()> isThere) {
  for (float seconds = 0; seconds < 3 && !isThere();
       seconds += engine::Clock::UnscaledDeltaTime()) {
    co_await engine::NextFrame();
  }
}

engine::Routine SendingEvent() {
  // Bars the screen for the one frame in which a waiting spotlight can see the event and close.
  TutorialController::PushScreenBarrierActive(true);
  TutorialController::tutorialEvent = true;
  co_await engine::NextFrame();
  TutorialController::PopScreenBarrierActive();
}

}  // namespace

void TutorialBehavior::StartTutorial() { TutorialController::PopScreenBarrierActive(); }

void TutorialBehavior::FinishTutorial(bool pushBarrier) {
  // This tells the controller that the step is done. The routine itself is not stopped and may go
  // on.
  SetEnabled(false);
  if (pushBarrier) TutorialController::PushScreenBarrierActive(true);
}

engine::RoutineHandle TutorialBehavior::LookFor(std::function<bool()> isThere) {
  return StartRoutine(Looking(std::move(isThere)));
}

engine::RoutineHandle TutorialBehavior::SendEvent() { return StartRoutine(SendingEvent()); }

void TutorialBehavior::SwitchButtons(const std::vector<std::string>& names, bool on) {
  for (const std::string& name : names) {
    engine::SceneObject* object = Util::UIFindName(name);
    Util::SetComponentsEnable<engine::Button>(object, on);
    Configure::Log("Dev", (on ? "enable object=" : "disabe object=") + name + ":" +
                              (object ? object->PathName() : ""));
    // Raised for each name, found or not; an empty list leaves it as it was.
    if (auto* controller = Owner().Get<TutorialController>()) controller->hasSwitchedButtons = true;
  }
}

std::string TutorialBehavior::TextOf(const std::string& text) {
  return text.starts_with('@') ? StringManager::GetString(text.substr(1)) : text;
}

std::string TutorialBehavior::Serialize() {
  // Each later line brings its own comma in front, so the last has none behind it. The outer
  // braces are left to the caller.
  std::string lines = "\t\"type\" : " + Json(Class().name).dump();
  for (const engine::Field* field : FieldsOfStep(*this)) {
    const engine::Value value = engine::ClassInfo::Read(engine::ReferTo(this), *field);
    lines += ",\n\t\"" + field->name + "\" : " + Written(*field->type, value).dump();
  }
  return lines + "\n";
}

void TutorialBehavior::Deserialize(const Json& entry) {
  for (const engine::Field* field : FieldsOfStep(*this)) {
    // A field that the entry lacks keeps its default. When a value throws, the fields before it
    // have already been set.
    if (!entry.contains(field->name)) continue;
    const engine::Value value = Parsed(*field, entry[field->name]);
    if (!value.IsNone()) engine::ClassInfo::Write(engine::ReferTo(this), *field, value);
  }
}

void TutorialBehavior::Register() {
  engine::Registry::Class<TutorialBehavior, Component>("TutorialBehavior")
      .Fields<&TutorialBehavior::label, &TutorialBehavior::alive>();
}
