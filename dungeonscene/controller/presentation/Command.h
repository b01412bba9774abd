#pragma once

// The short, fixed presentations that the dungeon and party battles share: an effect, a sound, a
// redrawn gauge, a wait. Each is a row of the table in Command.cpp.
//
//   if (const auto shown = Command::Create(command.messageId, command)) shown->Execute(controller);

#include <optional>
#include <string_view>

#include "dungeon/core/commands/CommandData.h"

class GameManager;

namespace GameManagerCommandPresentation {

class Command {
 public:
  struct Row;

  // None when no row has this code.
  static std::optional<Command> Create(std::string_view code, const RogueLib::COMMAND::DATA& data);
  static std::optional<Command> Named(std::string_view name, const RogueLib::COMMAND::DATA& data);

  RogueLib::COMMAND::DATA Data;

  void Init(const RogueLib::COMMAND::DATA& data) { Data = data; }
  void Execute(GameManager& gm) const;

 private:
  Command(const Row& row, RogueLib::COMMAND::DATA data) : Data(std::move(data)), row_(&row) {}

  const Row* row_;
};

}  // namespace GameManagerCommandPresentation
