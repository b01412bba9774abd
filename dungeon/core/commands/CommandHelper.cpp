#include "dungeon/core/commands/CommandHelper.h"

#include <iterator>
#include <utility>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "engine/system/Error.h"
#include "foundation/text/Text.h"

namespace RogueLib::COMMAND {
namespace {

constexpr std::string_view kActionNames[] = {
    "NONE",        "RESET",        "IDLE",       "MESSAGE",   "PLAINTEXT",
    "EVENT",       "NOTIFICATION", "SYSTEM",     "BGM",       "BGMFADE",
    "BGMCONTINUE", "SOUND",        "MOVEPLAYER", "MOVEENEMY", "DIRECTIONENEMY",
    "ATTACK",      "KNOCKOUT",     "GAMEOVER",
};

auto& Queue() { return CommandQueueManager::Instance().commandQueue; }

void AddMusic(ACTION action, std::string_view name) {
  if (name.empty()) return;
  DATA command;
  command.BGM(name).action = action;
  Helper::Add(std::move(command));
}

}  // namespace

void Helper::Add(DATA command) { Queue().push_back(std::move(command)); }

void Helper::Add(ACTION action, MessageCode messageId, std::string param1, std::string param2) {
  Add(DATA(action, std::move(messageId), std::move(param1), std::move(param2)));
}

void Helper::Add(MessageCode messageId, std::string param) {
  Add(DATA(std::move(messageId), std::move(param)));
}

void Helper::AddObject(MessageCode messageId, Object obj) {
  DATA command(std::move(messageId));
  command.obj = std::move(obj);
  Add(std::move(command));
}

void Helper::AddBGM(std::string_view bgmName) { AddMusic(ACTION::BGM, bgmName); }
void Helper::AddBGMFade(std::string_view bgmName) { AddMusic(ACTION::BGMFADE, bgmName); }
void Helper::AddBGMContinue(std::string_view bgmName) { AddMusic(ACTION::BGMCONTINUE, bgmName); }
void Helper::AddSE(std::string_view seName) { AddMusic(ACTION::SOUND, seName); }

void Helper::Do(Callback callback) { AddObject(Message::Callback, std::move(callback)); }

DATA Helper::CreateAction(std::string_view actionName, std::string messageId,
                          std::string paramJson) {
  constexpr int kCount = std::size(kActionNames);
  int action = ToInt32(actionName).value_or(kCount);
  for (int i = 0; i < kCount; ++i) {
    if (kActionNames[i] == actionName) action = i;
  }
  if (action < 0 || action >= kCount) throw engine::Error("Unknown action of a command");
  return DATA(static_cast<ACTION>(action), MessageCode(std::move(messageId)), std::move(paramJson));
}

void Helper::ClearBuffer() { Queue().clear(); }

void Helper::ClearContinueBuffer() {
  std::erase_if(Queue(), [](const DATA& command) {
    return command.message() != Message::TrapRemoved && command.message() != Message::GoalsChanged;
  });
}

void Helper::RemoveCommand(const MessageCode& messageId) {
  std::erase_if(Queue(), [&](const DATA& command) { return command.messageId == messageId.text; });
}

}  // namespace RogueLib::COMMAND
