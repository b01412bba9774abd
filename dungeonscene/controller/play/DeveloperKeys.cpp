/*
 * Gives developers keys that save, reload, try out a skill or start actions and effects in a
 * running dungeon. Poll goes through a table that joins each key to a setting and a function, and
 * calls the function when the key is released and its setting is on.
 */
#include "dungeonscene/controller/play/DeveloperKeys.h"

#include "dungeon/Run.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/specials/Special.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "engine/frame/Callback.h"
#include "engine/input/Input.h"
#include "foundation/Configure.h"
#include "scripting/host/ScriptMachine.h"

namespace {

// Holds the JSON of the skill to try and, by not being empty, switches its keys on.
constexpr std::string_view kTestSkill = "brenik.TestSkillJson";

void SaveNow(GameManager& gm) {
  if (gm.MaySave()) run::Engine().StateSave();
}

void Reload(GameManager&) {
  // The settings are read first, so the scripts are loaded with the new ones in place.
  Configure::LoadFromResource("Misc/config_development");
  engine::Ref(ScriptMachine::Instance())->LoadFile("all.lua");
}

void TrySkill(RogueLib::SpecialScope::TargetType targets, RogueLib::POINT cell,
              RogueLib::DIRECTION facing) {
  // Parsed on every press, so a skill text changed by Reload is used the next time.
  const auto special = RogueLib::SpecialUtil::CreateSpecialFromSkillJson(
      RogueLib::SkillJson::Parse(Configure::Get(kTestSkill, "")), run::Map(), targets);
  if (!special || !special->Aim(cell, facing)) return;
  // Queued before the special runs, so that the message stands ahead of whatever the skill queues.
  // A skill that finds no aim leaves no message.
  RogueLib::COMMAND::DATA(RogueLib::Message::SkillUsed, R"({"0":"test"})")
      .FromDirection(cell, facing)
      .Queue();
  special->Run(cell, facing);
}

void TrySkillOnEnemies(GameManager&) {
  TrySkill(RogueLib::SpecialScope::TargetType::ENEMY, run::Player().position,
           run::Player().direction);
}

void TrySkillOnPlayer(GameManager&) {
  // Cast from the cell north of the player, with his own direction turned by four steps, and for
  // both sides, so that it can reach him.
  TrySkill(RogueLib::SpecialScope::TargetType::BOTH,
           run::Player().position + RogueLib::DIRECTION::NORTH,
           RogueLib::DIRECTIONExtension::Rotate(run::Player().direction, 4));
}

void RehearseClear(GameManager& gm) {
  gm._playerManager->SetGet("", 1, 300);
  gm.m_effectCreator->MakeDungeonOut();
}

struct DeveloperKey {
  engine::Key key;
  std::string_view setting;
  void (*act)(GameManager&);
};

constexpr DeveloperKey kDeveloperKeys[] = {
    {engine::Key::M, "dev", SaveNow},
    {engine::Key::X, "brenik", [](GameManager&) { run::PlayerSide().positionTeleport(true); }},
    {engine::Key::R, "brenik", Reload},
    {engine::Key::Y, "brenik", Reload},
    {engine::Key::Q, kTestSkill, TrySkillOnEnemies},
    {engine::Key::W, kTestSkill, TrySkillOnPlayer},
    {engine::Key::G, "melvar", [](GameManager& gm) { gm.ActionAutoPlay(); }},
    {engine::Key::S, "melvar", [](GameManager& gm) { gm._playerManager->SetSlash(); }},
    {engine::Key::O, "melvar", RehearseClear},
};

}  // namespace

void DeveloperKeys::Poll(GameManager& gm) {
  for (const DeveloperKey& row : kDeveloperKeys) {
    // The loop goes on after a match, so keys released together all get their turn.
    if (!engine::Input::IsKeyUp(row.key)) continue;
    // The skill setting is a text and counts as on when it is not empty; the others are read as a
    // bool.
    const bool isOn = row.setting == kTestSkill ? !Configure::Get(kTestSkill, "").empty()
                                                : Configure::GetBool(row.setting);
    if (isOn) engine::Guarded(row.setting, &gm.Owner(), [&] { row.act(gm); });
  }
}
