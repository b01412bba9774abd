#pragma once

#include <optional>
#include <string>

namespace RogueLib::LOADSAVE {

struct ReadBuffer;

// Puts the run of the buffer in the place of the engine's, step by step, and does not start it.
// Returns the message of the step that failed; those before it stay done.
std::optional<std::string> Restore(ReadBuffer&& buffer);

}  // namespace RogueLib::LOADSAVE
