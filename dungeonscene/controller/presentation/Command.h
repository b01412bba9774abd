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
  using Show = void (*)(GameManager& gm, const RogueLib::COMMAND::DATA& data);

  // None when no row has this code.
  static std::optional<Command> Create(std::string_view code, const RogueLib::COMMAND::DATA& data);

  RogueLib::COMMAND::DATA Data;

  void Init(const RogueLib::COMMAND::DATA& data) { Data = data; }
  void Execute(GameManager& gm) const { show_(gm, Data); }

 private:
  Command(Show show, RogueLib::COMMAND::DATA data) : Data(std::move(data)), show_(show) {}

  Show show_;
};

}  // namespace GameManagerCommandPresentation
