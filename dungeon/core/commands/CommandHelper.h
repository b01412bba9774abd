#pragma once

#include <string>
#include <string_view>

#include "dungeon/core/commands/CommandData.h"

namespace RogueLib::COMMAND {

// Makes presentation commands and adds them to the queue.
class Helper {
 public:
  static void Add(DATA command);
  static void Add(ACTION action, MessageCode messageId = {}, std::string param1 = {},
                  std::string param2 = {});
  static void Add(MessageCode messageId, std::string param = {});
  static void AddObject(MessageCode messageId, Object obj);

  // Nothing for an empty name.
  static void AddBGM(std::string_view bgmName);
  static void AddBGMFade(std::string_view bgmName);
  static void AddBGMContinue(std::string_view bgmName);
  static void AddSE(std::string_view seName);

  // Runs when the scene gets here in the queue, then waits the seconds that it answers.
  static void Do(Callback callback);

  // For scripts: a command that is not added yet. The action is a word or number of ACTION;
  // anything else throws engine::Error.
  static DATA CreateAction(std::string_view actionName, std::string messageId = {},
                           std::string paramJson = {});

  static void ClearBuffer();
  static void ClearContinueBuffer();  // keeps the notices that a continue must not lose
  static void RemoveCommand(const MessageCode& messageId);

  static void Register();
};

}  // namespace RogueLib::COMMAND
