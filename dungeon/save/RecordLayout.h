#pragma once

// The record of a run: "game", a version, the run's own values, and thirteen sections that each
// open with their name. Sections have no length, so every value's place follows from all before it:
// CONTRIBUTING.md says how to add one and keep older records readable.

#include <string>
#include <string_view>

#include "engine/system/Error.h"

namespace RogueLib {
namespace ENEMY {
class DATA;
}
namespace PLAYER {
class DATA;
}
}  // namespace RogueLib

namespace RogueLib::LOADSAVE {

class RecordStream;
struct ReadBuffer;

constexpr int kOldestVersion = 21;

// Thrown when another text stands where a section must begin; what() is the section's name.
class MissingSection : public engine::Error {
 public:
  using Error::Error;
};

// The first bytes. False when they are not those of a record.
bool RecordHead(RecordStream& stream, int& version);

// All after them, as the buffer's version has it.
void RecordBody(RecordStream& stream, ReadBuffer& buffer);

// The texts are in the record where the characters have lists.
void PlayerFields(RecordStream& stream, int version, PLAYER::DATA& player, std::string& getVorns);
void EnemyFields(RecordStream& stream, ENEMY::DATA& enemy, std::string& driverParam);

}  // namespace RogueLib::LOADSAVE
