// The keys that show something or let it be heard.

#include <cmath>

#include "dungeon/Run.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/map/events/EventCommands.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {
namespace {

using COMMAND::Helper;

// Maps may have escaped their text already.
JsonText WithText(std::string_view key, std::string_view text) {
  // The text is tried as a finished JSON string. One with a written \n passes and goes in as it
  // is, so its backslash is not escaped again. One with a bare quotation mark fails and goes
  // through Add.
  const std::string quoted = '"' + std::string(text) + '"';
  return Json::accept(quoted) ? JsonText().AddJson(key, quoted) : JsonText().Add(key, text);
}

}  // namespace

void EventCommands::Bgm(const EventCall& call) {
  const bool isDefault = call.value == "default";
  // The choice is also kept for continuing the run. An empty name there stands for the default
  // music.
  if (run::InDungeon()) {
    run::Engine().SystemData().bgmAfterContinue = isDefault ? "" : call.value;
  }
  const auto& stage = call.map.stageData;
  // "default" means the music of the stage, or an empty name when the map has no stage data.
  Helper::AddBGM(!isDefault ? call.value : stage ? std::string_view(stage->BgmName) : "");
}

void EventCommands::Sound(const EventCall& call) { Helper::AddSE(call.value); }

void EventCommands::MessageId(const EventCall& call) {
  COMMAND::DATA(MessageCode(std::string(call.value))).Queue();
}

void EventCommands::TextMessage(const EventCall& call) {
  COMMAND::DATA(COMMAND::ACTION::PLAINTEXT,
                MessageCode(pqMasterDataPatch::pqPatchTmxMessage(call.value)))
      .Queue();
}

void EventCommands::Fairy(const EventCall& call) {
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::FairySpeaks, WithText("0", call.value)).Queue();
}

void EventCommands::Movie(const EventCall& call) {
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::Movie,
                WithText("fileName", call.value).Add("skip", false))
      .Queue();
}

void EventCommands::MapChipAnimationSpeed(const EventCall& call) {
  const std::optional<float> speed = ToFloat(call.value);
  // 0 is a speed like any other. Negative, endless or unreadable values, such as "-1" or "normal",
  // bring back the usual speed.
  if (speed && *speed >= 0 && std::isfinite(*speed)) {
    run::Scene().ChangeMapChipAnimationSpeed(*speed);
  } else {
    run::Scene().ResetMapChipAnimationSpeed();
  }
}

void EventCommands::MapBGRefresh(const EventCall& call) {
  // The variables are set first, so that the refresh already finds their new values.
  SetValue(call);
  run::Scene().RefreshMapBG();
}

void EventCommands::LuaCommand(const EventCall& call) {
  // Without a script machine the key does nothing.
  if (ScriptMachine* scripts = ScriptMachine::Instance()) {
    scripts->ExecuteThreadWithString(call.value);
  }
}

}  // namespace RogueLib
