#pragma once

// Calls by name: of handlers in layout files, animation events, web pages, scripts and code that
// knows only a name.
//
//   Send(*panel, "OnClickClose");            // nobody has it: nothing happens
//   Send(*panel, "SetPage", 3, Receiver::Required);

#include <string>
#include <string_view>

#include "engine/frame/Schedule.h"
#include "engine/object/Convert.h"

namespace engine {

class SceneObject;

enum class Receiver { Optional, Required };

// Runs the operation on every component of the object that has it, also when object or component is
// inactive. An operation that takes no argument is called without the given one. An error comes
// back to the caller when all of them have had their call.
void Send(SceneObject& object, std::string_view operation, const Value& argument = {},
          Receiver receiver = Receiver::Optional);

// From web pages and app links: reaches only operations that are marked as open to them.
// False when there was none.
bool SendFromLink(SceneObject& object, std::string_view operation, const Value& argument);

// After `seconds` of game time; hiding the object does not stop it, destroying it does.
Timer SendLater(SceneObject& object, std::string operation, float seconds, Value argument = {});

}  // namespace engine
