#pragma once

#include <functional>
#include <string_view>

#include "engine/object/Ref.h"
#include "foundation/json/JsonFwd.h"

// Sends a call that the player has asked for, and keeps touches from the screen until it has ended:
// a second tap cannot pay again. `answered` runs on an answer only, and only while `life` lasts;
// when it throws, the player can have the answer sent again.
void LockedCall(std::string_view call, const Json& body, engine::Ref<engine::Object> life,
                std::function<void(const Json& answer)> answered);
