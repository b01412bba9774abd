#include "dungeon/map/events/EventLanguage.h"

#include <algorithm>
#include <cmath>

#include "dungeon/Run.h"
#include "dungeon/map/events/EventCommands.h"
#include "dungeon/map/events/EventText.h"
#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

using Commands = EventCommands;
using enum MAP::ChipLayer;

struct KeyRow {
  std::string_view name;
  void (*run)(const EventCall& call);
  std::string_view function = {};  // under which it waits, also in saves; empty: it cannot
  bool needsCell = false;
};

constexpr KeyRow kKeys[] = {
    {"lua", Commands::LuaCommand, "EventCommandLuaCommand", true},
    {"directteleport", Commands::DirectTeleport, "EventCommandDirectTeleport", true},
    {"createGoal", Commands::Goal, "EventCommandGoal", true},
    {"teleport", Commands::Teleport, "EventCommandTeleport"},
    {"animation", Commands::Animation, "EventCommandAnimation", true},
    {"changebase", Commands::Change<Base>, "EventCommandChangeBase", true},
    {"changeback", Commands::Change<Back>, "EventCommandChangeBack", true},
    {"changebackfront", Commands::Change<BackFront>, "EventCommandChangeBackFront", true},
    {"changefront", Commands::Change<Front>, "EventCommandChangeFront", true},
    {"erasebase", Commands::Erase<Base>, "EventCommandEraseBase", true},
    {"eraseback", Commands::Erase<Back>, "EventCommandEraseBack", true},
    {"erasebackfront", Commands::Erase<BackFront>, "EventCommandEraseBackFront", true},
    {"erasefront", Commands::Erase<Front>, "EventCommandEraseFront", true},
    {"eraseevent", Commands::EraseEvent, "EventCommandEraseEvent", true},
    {"floortype", Commands::FloorTypeEvent, "EventCommandFloorTypeEvent", true},
    {"damagefloor", Commands::Damagefloor, "EventCommandDamagefloor", true},
    {"roomEnemy", Commands::RoomEnemy},
    {"bgm", Commands::Bgm, "EventCommandBgm"},
    {"sound", Commands::Sound, "EventCommandSound"},
    {"id", Commands::MessageId, "EventCommandMessage"},
    {"message", Commands::TextMessage, "EventCommandTextMessage"},
    {"fairy", Commands::Fairy, "EventCommandFairy"},
    {"movie", Commands::Movie, "EventCommandMovie"},
    {"mapChipAnimationSpeed", Commands::MapChipAnimationSpeed, "EventCommandMapChipAnimationSpeed"},
    {"driverParam", Commands::DriverParam, "EventCommandDriverParam", true},
    {"enchantParam", Commands::EnchantParam, "EventCommandEnchantParam", true},
    {"copy", Commands::Copy},
    {"setvalue", Commands::SetValue},
    {"mapBGrefresh", Commands::MapBGRefresh},
    {"execute", Commands::Execute},
    {"clear", Commands::Clear},
};

// Runs of keys that several kinds of command share.
constexpr std::string_view kGroundKeys[] = {
    "teleport",  "animation", "changebase",     "changeback", "changebackfront", "changefront",
    "erasebase", "eraseback", "erasebackfront", "erasefront", "eraseevent",      "floortype"};
constexpr std::string_view kSoundKeys[] = {"bgm", "sound"};
constexpr std::string_view kSpeechKeys[] = {"id", "message", "fairy", "movie"};
constexpr std::string_view kUnconditionalKeys[] = {"mapChipAnimationSpeed", "driverParam",
                                                   "enchantParam"};
constexpr std::string_view kVariableKeys[] = {"setvalue", "mapBGrefresh"};

const KeyRow& FindKey(std::string_view KeyRow::*column, std::string_view text) {
  const KeyRow* key = std::ranges::find(kKeys, text, column);
  if (text.empty() || key == std::end(kKeys)) {
    throw engine::Error("There is no event command \"" + std::string(text) + '"');
  }
  return *key;
}

}  // namespace

bool EventLanguage::RunAction(bool isPlayerMoved, bool& isBossHouse) const {
  if (!IsConditionMet()) {
    Speak("False_");
    for (const auto key : kUnconditionalKeys) Run(key, cell_);
    return false;
  }
  const auto says = [this](std::string_view key, std::string_view word) {
    return Value(key) && EqualIgnoringCase(*Value(key), word);
  };
  if (says("stop", "true")) run::PlayerSide().StopDashMode();
  const bool stays = says("oneshot", "false");

  Run("lua", cell_);
  if (isPlayerMoved) Run("directteleport", cell_);
  for (const auto key : kGroundKeys) Run(key, cell_);
  Run("damagefloor", cell_);
  for (const auto key : kSoundKeys) Run(key, cell_);
  Speak("");
  for (const auto key : kUnconditionalKeys) Run(key, cell_);
  if (Value("roomtype") && *Value("roomtype") == "boss") isBossHouse = true;
  Run("copy", cell_);
  for (const auto key : kVariableKeys) Run(key, cell_);
  if (command_.contains("stateSave")) map_.EventCommandStateSave();
  Run("execute", cell_);
  Run("clear", cell_);
  return !stays;
}

bool EventLanguage::RunMessage() const {
  const bool isMet = IsConditionMet();
  Speak(isMet ? "" : "False_");
  Run("mapChipAnimationSpeed", cell_);
  return isMet;
}

void EventLanguage::RunTrigger(POINT deathCell, std::string_view goalCommand,
                               bool& isGoalPlaced) const {
  Run("lua", deathCell);
  const bool makesGoal =
      command_.contains("createGoal") && !map_.IsGoalCommand(cell_) && !goalCommand.empty();
  if (makesGoal && !Delay("createGoal", "EventCommandGoal", goalCommand, cell_)) {
    map_.mapArray[cell_].goalCommand = goalCommand;
    isGoalPlaced = true;
  }
  for (const auto key : kGroundKeys) Run(key, cell_);
  Run("damagefloor", deathCell);
  Run("roomEnemy", cell_);
  for (const auto key : kSoundKeys) Run(key, cell_);
  for (const auto key : kSpeechKeys) Run(key, cell_);
  for (const auto key : kUnconditionalKeys) Run(key, cell_);
  for (const auto key : kVariableKeys) Run(key, cell_);
  if (command_.contains("stateSave")) map_.EventCommandStateSave();
  Run("execute", cell_);
  Run("clear", deathCell);
}

SkillKeys EventLanguage::Keys() {
  using namespace Key;
  const std::vector<std::string_view> truth = {"true", "false"};
  SkillKeys keys = {
      Text("type").Needed(),
      Text("name"),
      Text("isVariable"),
      Text("stateSave"),
      Word("range", {"room"}),
      Word("roomtype", {"boss"}),
      Word("oneshot", truth),
      Word("stop", truth),
      Word("triggerType", {"dead", "clearance"}),
      Text("targetEnemyId"),
      Word("createGoal", {"typeA", "typeB", "typeC", "typeD", "typeE", "typeF", "typeG"}),
      {.name = "sound", .form = Form::Sound},
      {.name = "bgm", .form = Form::Sound, .words = {"default"}},
      // Of what stands on the field of a party battle.
      Whole("id"),
      Whole("adjx"),
      Whole("adjy"),
      Text("gentype"),
      Text("luaname"),
      Text("objname"),
  };
  static const std::vector<std::string> more = [] {
    std::vector<std::string> names;
    for (const std::string_view prefix : {"", "False_"}) {
      for (const KeyRow& key : kKeys) {
        if (!prefix.empty() && !std::ranges::count(kSpeechKeys, key.name)) continue;
        const std::string name = std::string(prefix).append(key.name);
        names.push_back(name);
        if (!key.function.empty()) names.push_back(name + "Delay");
      }
    }
    return names;
  }();
  for (const std::string_view name : more) {
    if (std::ranges::count(keys, name, &SkillKey::name)) continue;
    keys.push_back(name.ends_with("Delay") ? Number(name) : Text(name));
  }
  return keys;
}

bool EventLanguage::IsHandler(std::string_view function) {
  return !function.empty() && std::ranges::count(kKeys, function, &KeyRow::function) != 0;
}

void EventLanguage::RunDelayed(MapManager& map, std::string_view function, std::string_view value,
                               POINT cell) {
  const KeyRow& key = FindKey(&KeyRow::function, function);
  if (key.needsCell && (cell.IsZero() || !cell.InMapArray())) {
    throw engine::Error("It has lost its cell");
  }
  key.run({map, value, cell});
}

const std::string* EventLanguage::Value(std::string_view key) const {
  const auto member = command_.find(key);
  if (member == command_.end()) return nullptr;
  if (!member->is_string()) throw engine::Error('"' + std::string(key) + "\" is no text");
  return &member->get_ref<const std::string&>();
}

bool EventLanguage::IsConditionMet() const {
  return !command_.contains("isVariable") ||
         MapManager::CommandExecuteBoolean(EventText::Member(command_, "isVariable"));
}

void EventLanguage::Run(std::string_view keyName, POINT cell, std::string_view prefix) const {
  const std::string written = std::string(prefix).append(keyName);
  const std::string* value = Value(written);
  if (!value) return;
  const KeyRow& key = FindKey(&KeyRow::name, keyName);
  const bool isDelayed =
      !key.function.empty() && Delay(written, key.function, *value, key.needsCell ? cell : POINT());
  if (!isDelayed) key.run({map_, *value, cell});
}

// Nobody dashes past somebody who speaks, also not while the words are delayed.
void EventLanguage::Speak(std::string_view prefix) const {
  for (const auto key : kSpeechKeys) {
    if (command_.contains(std::string(prefix).append(key))) run::PlayerSide().StopDashMode();
    Run(key, cell_, prefix);
  }
}

// False for a key without a delay.
bool EventLanguage::Delay(std::string_view key, std::string_view function, std::string_view value,
                          POINT cell) const {
  const std::string* delay = Value(std::string(key) + "Delay");
  if (!delay) return false;
  const std::optional<float> seconds = ToFloat(*delay);
  if (!seconds || !std::isfinite(*seconds)) throw engine::Error('"' + *delay + "\" is no delay");
  map_.AddDelayEvent(std::string(function), *seconds, std::string(value), cell);
  return true;
}

}  // namespace RogueLib
