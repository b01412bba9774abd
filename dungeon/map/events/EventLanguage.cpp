/*
 * Turns the JSON of an event command into calls of the handlers in EventCommands. One table ties
 * each key to its handler, the form of its value and the name under which it can wait. The three
 * ways to run a command walk fixed lists of keys. For each key that is written, the handler is
 * called at once or handed to the map as a delayed event, which later comes back through
 * RunDelayed. The check of what makers may write is built from the same table, so both must agree
 * on names and on which keys a type really runs.
 */
#include "dungeon/map/events/EventLanguage.h"

#include <algorithm>
#include <cmath>
#include <span>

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

// The forms of values. Those that are JSON themselves have checks of their own.
namespace takes {

using Key::Form;

// Each form becomes a plain function of the name, which a row of kKeys can hold as a pointer.
template <Form form>
SkillKey A(std::string_view name) {
  return Key::Of(form, name);
}
constexpr auto Text = A<Form::Text>;
constexpr auto Sound = A<Form::Sound>;

SkillKey Music(std::string_view name) {
  // The word "default" is allowed beside the names of sounds. It is exact because Bgm compares it
  // with its case.
  return {.name = name, .form = Form::Sound, .isExact = true, .words = {"default"}};
}
SkillKey Truth(std::string_view name) { return Key::Word(name, {"true", "false"}); }
SkillKey GoalType(std::string_view name) {
  return Key::Word(name, {"typeA", "typeB", "typeC", "typeD", "typeE", "typeF", "typeG"}).Exact();
}

// Puts dx and dy between two lists: Chips gets dx, dy, chip, and CopiesIf gets condition, type,
// dx, dy. The first list comes by value, so the shared one of IfDormant is not changed.
SkillKeys Offset(SkillKeys before, const SkillKeys& after = {}) {
  before.insert(before.end(), {Key::Whole("dx"), Key::Whole("dy")});
  before.insert(before.end(), after.begin(), after.end());
  return before;
}
SkillKey Cells(std::string_view name) { return Key::Groups(name, Offset({})); }
SkillKey Chips(std::string_view name) {
  return Key::Groups(name, Offset({}, {Key::Whole("chip")}));
}
SkillKey Grounds(std::string_view name) {
  const SkillKey kind =
      Key::Word("kind", {"floor", "water", "wall", "rock", "door", "f", "w", "k", "r", "d"});
  return Key::Groups(name, Offset({}, {kind}));
}

// The order counts: CellsIf takes the condition as the first entry.
const SkillKeys& IfDormant() {
  static const SkillKeys keys = {Key::Of(Form::Condition, "condition"),
                                 Key::Of(Form::Dormant, "type")};
  return keys;
}
SkillKey CellsIf(std::string_view name) { return Key::Groups(name, Offset({IfDormant()[0]})); }
SkillKey CopiesIf(std::string_view name) { return Key::Groups(name, Offset(IfDormant())); }
SkillKey RunIf(std::string_view name) {
  SkillKey key = Key::Groups(name, IfDormant());
  // "execute" takes a single group, while the others here may list several.
  key.most = 1;
  return key;
}
SkillKey Settings(std::string_view name) {
  return Key::Groups(name, {Key::Of(Form::Setting, "setting")});
}

}  // namespace takes

// The name and the function are both used to find a row, and the first match wins, so neither may
// occur twice. Since the function also stands in saves, a renamed one is no longer found when an
// old save is loaded.
struct KeyRow {
  std::string_view name;
  void (*run)(const EventCall& call);
  SkillKey (*value)(std::string_view name);
  std::string_view function = {};  // under which it waits, also in saves; empty: it cannot
  // The cell is then stored with the delay and checked before the handler runs.
  bool needsCell = false;
};

// The order of the rows does not decide when a key runs, only its place in the result of Keys.
constexpr KeyRow kKeys[] = {
    {"lua", Commands::LuaCommand, takes::A<takes::Form::Source>, "EventCommandLuaCommand", true},
    {"directteleport", Commands::DirectTeleport, takes::Text, "EventCommandDirectTeleport", true},
    {"createGoal", Commands::Goal, takes::GoalType, "EventCommandGoal", true},
    {"teleport", Commands::Teleport, takes::Truth, "EventCommandTeleport"},
    {"animation", Commands::Animation, takes::Cells, "EventCommandAnimation", true},
    {"changebase", Commands::Change<Base>, takes::Chips, "EventCommandChangeBase", true},
    {"changeback", Commands::Change<Back>, takes::Chips, "EventCommandChangeBack", true},
    {"changebackfront", Commands::Change<BackFront>, takes::Chips, "EventCommandChangeBackFront",
     true},
    {"changefront", Commands::Change<Front>, takes::Chips, "EventCommandChangeFront", true},
    {"erasebase", Commands::Erase<Base>, takes::Cells, "EventCommandEraseBase", true},
    {"eraseback", Commands::Erase<Back>, takes::Cells, "EventCommandEraseBack", true},
    {"erasebackfront", Commands::Erase<BackFront>, takes::Cells, "EventCommandEraseBackFront",
     true},
    {"erasefront", Commands::Erase<Front>, takes::Cells, "EventCommandEraseFront", true},
    {"eraseevent", Commands::EraseEvent, takes::Cells, "EventCommandEraseEvent", true},
    {"floortype", Commands::FloorTypeEvent, takes::Grounds, "EventCommandFloorTypeEvent", true},
    {"damagefloor", Commands::Damagefloor, takes::Text, "EventCommandDamagefloor", true},
    {"roomEnemy", Commands::RoomEnemy, takes::Text},
    {"bgm", Commands::Bgm, takes::Music, "EventCommandBgm"},
    {"sound", Commands::Sound, takes::Sound, "EventCommandSound"},
    {"id", Commands::MessageId, takes::Text, "EventCommandMessage"},
    {"message", Commands::TextMessage, takes::Text, "EventCommandTextMessage"},
    {"fairy", Commands::Fairy, takes::A<takes::Form::Messages>, "EventCommandFairy"},
    {"movie", Commands::Movie, takes::A<takes::Form::Movie>, "EventCommandMovie"},
    {"mapChipAnimationSpeed", Commands::MapChipAnimationSpeed, takes::Text,
     "EventCommandMapChipAnimationSpeed"},
    {"driverParam", Commands::DriverParam, takes::Text, "EventCommandDriverParam", true},
    {"enchantParam", Commands::EnchantParam, takes::Text, "EventCommandEnchantParam", true},
    {"copy", Commands::Copy, takes::CopiesIf},
    {"setvalue", Commands::SetValue, takes::Settings},
    {"mapBGrefresh", Commands::MapBGRefresh, takes::Settings},
    {"execute", Commands::Execute, takes::RunIf},
    {"clear", Commands::Clear, takes::CellsIf},
};

// Runs of keys that several kinds of command share.
constexpr std::string_view kGroundKeys[] = {
    "teleport",  "animation", "changebase",     "changeback", "changebackfront", "changefront",
    "erasebase", "eraseback", "erasebackfront", "erasefront", "eraseevent",      "floortype"};
constexpr std::string_view kSoundKeys[] = {"bgm", "sound"};
constexpr std::string_view kSpeechKeys[] = {"id", "message", "fairy", "movie"};
// An action runs these even when its condition is not met.
constexpr std::string_view kUnconditionalKeys[] = {"mapChipAnimationSpeed", "driverParam",
                                                   "enchantParam"};
constexpr std::string_view kVariableKeys[] = {"setvalue", "mapBGrefresh"};
// These are read only when the player steps on the cell, or only when somebody dies.
constexpr std::string_view kKeysOfSteps[] = {"directteleport", "copy"};
constexpr std::string_view kKeysOfDeaths[] = {"createGoal", "roomEnemy"};

bool Has(std::span<const std::string_view> keys, std::string_view name) {
  return std::ranges::count(keys, name) > 0;
}

// A key as it is written, with those that go with it.
struct KeyWords {
  // For "message" these are "messageDelay", "False_message" and "False_messageDelay".
  std::string_view name;
  std::string delay, otherwise, otherwiseDelay;
  bool mayWait;
};

std::vector<KeyWords> AllKeyWords() {
  std::vector<KeyWords> all;
  for (const KeyRow& key : kKeys) {
    const std::string name(key.name);
    all.push_back({key.name, name + "Delay", "False_" + name, "False_" + name + "Delay",
                   !key.function.empty()});
  }
  return all;
}

// Searches by name or by function, as the column says. An empty text is refused because it would
// match the first row that cannot wait.
const KeyRow& FindKey(std::string_view KeyRow::*column, std::string_view text) {
  const KeyRow* key = std::ranges::find(kKeys, text, column);
  if (text.empty() || key == std::end(kKeys)) {
    throw engine::Error("There is no event command \"" + std::string(text) + '"');
  }
  return *key;
}

}  // namespace

bool EventLanguage::RunAction(bool isPlayerMoved, bool& isBossHouse) const {
  // An unmet condition leaves the command on its cell, so it can be tried again at the next step.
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
  // The flag is only ever raised here, so the caller must set it to false beforehand.
  if (Value("roomtype") && *Value("roomtype") == "boss") isBossHouse = true;
  Run("copy", cell_);
  for (const auto key : kVariableKeys) Run(key, cell_);
  // Only the presence of "stateSave" counts. It comes after the variable keys, so their new values
  // are already set.
  if (command_.contains("stateSave")) map_.EventCommandStateSave();
  Run("execute", cell_);
  Run("clear", cell_);
  return !stays;
}

// The command is used up only when its condition is met. After the "False_" words it stays and can
// speak again.
bool EventLanguage::RunMessage() const {
  const bool isMet = IsConditionMet();
  Speak(isMet ? "" : "False_");
  Run("mapChipAnimationSpeed", cell_);
  return isMet;
}

// No condition is asked here. The keys "lua", "damagefloor" and "clear" get the cell of the death,
// the others the trigger's own. The words go through Run and not Speak, so they do not stop a
// dash.
void EventLanguage::RunTrigger(POINT deathCell, std::string_view goalCommand,
                               bool& isGoalPlaced) const {
  Run("lua", deathCell);
  // The goal does not go through Run, because the cell gets `goalCommand` and not the value of the
  // key. A cell that already holds a goal is left alone.
  const bool makesGoal =
      command_.contains("createGoal") && !map_.IsGoalCommand(cell_) && !goalCommand.empty();
  // With a delay the goal is only queued and the flag stays down. The function name must be that
  // of the "createGoal" row, or RunDelayed cannot find it.
  if (makesGoal && !Delay("createGoal", "EventCommandGoal", goalCommand, cell_)) {
    map_.PlaceGoal(cell_, goalCommand);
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

// Types other than "object", "trigger" and "message" get the keys of an action, since a dormant
// command may become one.
SkillKeys EventLanguage::Keys(std::string_view type) {
  using namespace Key;
  SkillKeys keys = {Text("type").Needed(), Text("name")};
  const auto add = [&](const SkillKeys& more) {
    keys.insert(keys.end(), more.begin(), more.end());
  };
  if (type == "object") {
    add({Whole("id"), Whole("adjx"), Whole("adjy"), Text("gentype"), Text("luaname"),
         Text("objname")});
    return keys;
  }

  const bool isTrigger = type == "trigger", isMessage = type == "message";
  // Marks a key whose value is written as a JSON text even where its form is a number or a word.
  const auto quoted = [](SkillKey key) {
    key.isText = true;
    return key;
  };
  if (isTrigger) {
    add({Word("triggerType", {"dead", "clearance"}).Exact().Needed(), Text("targetEnemyId")});
  } else {
    add({Of(Form::Condition, "isVariable")});
  }
  if (!isTrigger && !isMessage) {
    add({Word("range", {"room"}).Exact(), quoted(Word("roomtype", {"boss"}).Exact()),
         quoted(Word("oneshot", {"true", "false"})), quoted(Word("stop", {"true", "false"}))});
  }
  if (!isMessage) add({Text("stateSave")});

  // Built once and kept, so that views of the joined names stay good after the return.
  static const std::vector<KeyWords> words = AllKeyWords();
  for (const KeyWords& key : words) {
    const bool speaks = Has(kSpeechKeys, key.name);
    // These are the keys that RunMessage runs; more would be accepted but do nothing.
    if (isMessage && !speaks && key.name != "mapChipAnimationSpeed") continue;
    if (Has(isTrigger ? std::span(kKeysOfSteps) : std::span(kKeysOfDeaths), key.name)) continue;
    SkillKey value = FindKey(&KeyRow::name, key.name).value(key.name);
    for (const bool isElse : {false, true}) {
      // Only speech has a "False_" form, and not in a trigger, which has no condition to fail. In
      // an action "fairy" thus gives four keys: "fairy", "fairyDelay", "False_fairy" and
      // "False_fairyDelay".
      if (isElse && (isTrigger || !speaks)) continue;
      value.name = isElse ? key.otherwise : key.name;
      add({quoted(value)});
      if (key.mayWait) add({quoted(Of(Form::Seconds, isElse ? key.otherwiseDelay : key.delay))});
    }
  }
  return keys;
}

bool EventLanguage::IsHandler(std::string_view function) {
  // The empty name must be ruled out first, since the rows that cannot wait all carry it.
  return !function.empty() && std::ranges::count(kKeys, function, &KeyRow::function) != 0;
}

void EventLanguage::RunDelayed(MapManager& map, std::string_view function, std::string_view value,
                               POINT cell) {
  const KeyRow& key = FindKey(&KeyRow::function, function);
  // The cell may come from a save, so it is checked again before a handler uses it to reach into
  // the map.
  if (key.needsCell && (cell.IsZero() || !cell.InMapArray())) {
    throw engine::Error("It has lost its cell");
  }
  key.run({map, value, cell});
}

// Null means that the key is not written, while a value that is no text throws. The pointer leads
// into the command itself and is good only as long as that lives unchanged.
const std::string* EventLanguage::Value(std::string_view key) const {
  const auto member = command_.find(key);
  if (member == command_.end()) return nullptr;
  if (!member->is_string()) throw engine::Error('"' + std::string(key) + "\" is no text");
  return &member->get_ref<const std::string&>();
}

bool EventLanguage::IsConditionMet() const {
  // A command without "isVariable" always counts as met.
  return !command_.contains("isVariable") ||
         MapManager::CommandExecuteBoolean(EventText::Member(command_, "isVariable"));
}

// The prefix belongs to the written key and its delay, not to the row. With "False_" and "message"
// the value comes from "False_message", the delay from "False_messageDelay" and the handler from
// "message".
void EventLanguage::Run(std::string_view keyName, POINT cell, std::string_view prefix) const {
  const std::string written = std::string(prefix).append(keyName);
  const std::string* value = Value(written);
  if (!value) return;
  const KeyRow& key = FindKey(&KeyRow::name, keyName);
  // A key without a function runs at once. One that needs no cell is stored with an empty one,
  // which RunDelayed accepts for it.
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
  // The number must be finite, or the event would have no time at which it is due.
  if (!seconds || !std::isfinite(*seconds)) throw engine::Error('"' + *delay + "\" is no delay");
  // The function is stored instead of the key, so a "False_" key comes back to the same handler.
  // The texts are copied because the command may be gone by then. A delay of "0" is queued too.
  map_.AddDelayEvent(std::string(function), *seconds, std::string(value), cell);
  return true;
}

}  // namespace RogueLib
