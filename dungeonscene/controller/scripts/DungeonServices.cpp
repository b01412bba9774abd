/*
 * Gives scripts their functions for the dungeon on the screen: messages, a task that holds up
 * play, a player skill and a redrawn background. Messages and tasks are wrapped as commands for
 * Helper::Do, while the skill and the background call the run directly. RegisterDungeonServices
 * ties the functions to their script names and has to run before scripts use them.
 */
#include "dungeonscene/controller/scripts/DungeonServices.h"

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/ports/Port.h"
#include "scripting/host/ScriptMachine.h"

namespace {

RogueLib::RunPort& Stage() { return run::Scene(); }

void MessageWithOptions(bool isFade, std::vector<std::string> messages) {
  // Checked at the call, before a command is made, so the error reaches the caller.
  if (!GameManager::HasInstance()) throw engine::Error("there is no dungeon on the screen");
  RogueLib::COMMAND::Helper::Do([isFade, lines = std::move(messages)] {
    Stage().PlayDialogue(lines, isFade);
    return 0.0f;
  });
}

void MessageWithFade(std::vector<std::string> messages) {
  MessageWithOptions(true, std::move(messages));
}

// The dungeon stands still until the task has ended, also by an error.
void RunTask(engine::Value func) {
  RogueLib::COMMAND::Helper::Do([func] {
    const auto failed = [](std::exception_ptr error) {
      Stage().EndScriptWait();
      try {
        std::rethrow_exception(error);
      } catch (const std::exception& problem) {
        engine::Log::Error(std::string("ScriptMachine.Run: ") + problem.what());
      }
    };
    // Needs one EndScriptWait in return, given either by failed or by the completion handler.
    Stage().BeginScriptWait();
    ScriptMachine::ExecuteThreadWithFunction(func, {})
        .Subscribe(nullptr, failed, [] { Stage().EndScriptWait(); })
        .EndWith(GameManager::Instance());
    return 0.0f;
  });
}

void UseSkillForPlayer(const std::string& json) {
  run::PlayerSide().UseSkill(json, run::Player().position);
}

void RefreshBackground() { Stage().RefreshMapBG(); }

}  // namespace

void RegisterDungeonServices() {
  ScriptMachine::Services()
      .Operation<&MessageWithFade>("MessageInGameScene")
      .Operation<&MessageWithOptions>("MessageInGameSceneWithOptions")
      .Operation<&RunTask>("Run")
      .Operations<&UseSkillForPlayer>()
      .Operation<&RefreshBackground>("MapBGRefresh");
}
