/*
 * Builds presentation commands and appends them to the one shared queue, for the simulation and
 * for scripts alike. Every way of adding ends in Add(DATA), which notes who stands on the cell
 * before it appends. CreateAction just returns a command, which has to be passed to Add to be
 * shown. The clearing methods work on what is still queued, and Register offers all this to
 * scripts through small wrappers with fixed argument lists.
 */
#include "dungeon/core/commands/CommandHelper.h"

#include <iterator>
#include <optional>
#include <utility>
#include <variant>
#include <vector>

#include "dungeon/Run.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "engine/object/Registry.h"
#include "engine/system/Error.h"
#include "foundation/text/Text.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib::COMMAND {
namespace {

// The index of a name must equal its ACTION value, since CreateAction and Register both cast the
// index. A new action needs its name at the same place here.
constexpr std::string_view kActionNames[] = {
    // by their numbers
    "NONE",        "RESET",        "IDLE",       "MESSAGE",   "PLAINTEXT",
    "EVENT",       "NOTIFICATION", "SYSTEM",     "BGM",       "BGMFADE",
    "BGMCONTINUE", "SOUND",        "MOVEPLAYER", "MOVEENEMY", "DIRECTIONENEMY",
    "ATTACK",      "KNOCKOUT",     "GAMEOVER",
};

auto& Queue() { return CommandQueueManager::Instance().commandQueue; }

void AddMusic(ACTION action, std::string_view name) {
  if (name.empty()) return;
  DATA command;
  // BGM() writes the file name and sets ACTION::BGM; the assignment after it puts in the wanted
  // kind, so all four kinds carry the same parameter text.
  command.BGM(name).action = action;
  Helper::Add(std::move(command));
}

}  // namespace

void Helper::Add(DATA command) {
  // Whoever stands there may have fallen or been thrown elsewhere before it is shown.
  const POINT& cell = command.fromPosition;
  // Outside a party battle standingNo keeps its 0. The range check has to come before the cell
  // lookup, as fromPosition need not lie on the map.
  const bool isPartyBattle = Battle::HasCurrent() && !run::InDungeon();
  if (isPartyBattle && cell.InMapArray()) command.standingNo = run::Cell(cell).enemyNo;
  Queue().push_back(std::move(command));
}

void Helper::Add(ACTION action, MessageCode messageId, std::string param1, std::string param2) {
  Add(DATA(action, std::move(messageId), std::move(param1), std::move(param2)));
}

void Helper::Add(MessageCode messageId, std::string param) {
  Add(DATA(std::move(messageId), std::move(param)));
}

// The attachment is set after construction because the constructors take texts and no object.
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
  // A text that is no number starts as kCount, 18, which is refused below unless a name matches.
  // So "11" and "SOUND" both give 11, while "18", "-1" and an unknown word throw. Names must match
  // exactly, in upper case.
  int action = ToInt32(actionName).value_or(kCount);
  for (int i = 0; i < kCount; ++i) {
    if (kActionNames[i] == actionName) action = i;
  }
  if (action < 0 || action >= kCount) throw engine::Error("Unknown action of a command");
  return DATA(static_cast<ACTION>(action), MessageCode(std::move(messageId)), std::move(paramJson));
}

void Helper::ClearBuffer() { Queue().clear(); }

// Goes by the decoded message id and drops everything else, music and callbacks included; the kept
// commands stay in their order.
void Helper::ClearContinueBuffer() {
  std::erase_if(Queue(), [](const DATA& command) {
    return command.message() != Message::TrapRemoved && command.message() != Message::GoalsChanged;
  });
}

// Removes every queued command with this id, whatever its action or parameters; without a match
// the queue stays as it is.
void Helper::RemoveCommand(const MessageCode& messageId) {
  std::erase_if(Queue(), [&](const DATA& command) { return command.messageId == messageId.text; });
}

namespace {

// Scripts leave arguments out at the end, which the registry takes for another operation.
void AddAction(ACTION action) { Helper::Add(action); }
void AddActionId(ACTION action, std::string id) { Helper::Add(action, MessageCode(id)); }
void AddActionParam(ACTION action, std::string id, std::string param) {
  Helper::Add(action, MessageCode(id), std::move(param));
}
void AddId(std::string id) { Helper::Add(MessageCode(id)); }
void AddIdParam(std::string id, std::string param) { Helper::Add(MessageCode(id), param); }
void AddAll(ACTION action, std::string id, std::string param, std::string data) {
  Helper::Add(action, MessageCode(id), param, data);
}
void RemoveId(std::string id) { Helper::RemoveCommand(MessageCode(id)); }
DATA CreateBare(std::string_view action) { return Helper::CreateAction(action); }
DATA CreateWithId(std::string_view action, std::string id) {
  return Helper::CreateAction(action, std::move(id));
}

// The scene waits as many seconds as the function gives.
Callback CallbackOf(engine::Function func) {
  // The lambda keeps its own copy of the function handle, since it runs when the scene reaches the
  // command, after the script's call has returned.
  return [func] {
    const engine::Value seconds = func({});
    // A script may answer with a real or a whole number: 0.5 waits half a second and 2 waits two.
    // Any other answer, such as none at all, waits 0 seconds instead of failing.
    if (const auto* real = std::get_if<double>(&seconds.content)) return float(*real);
    const auto* whole = std::get_if<int64_t>(&seconds.content);
    return whole ? float(*whole) : 0;
  };
}

void DoCommand(engine::Function func) { Helper::Do(CallbackOf(std::move(func))); }

// What a script can attach: nothing, a function, a hit or a list of hits. Anything else throws.
Object AttachmentOf(const engine::Value& given) {
  // The order of the tests matters: none leaves the attachment empty, and a value that is no
  // reference is converted to a function. Among references a single hit is tried first, and what
  // remains must convert to a list of hits.
  if (given.IsNone()) return {};
  const engine::Reference* thing = given.AsReference();
  if (!thing) return CallbackOf(given.To<engine::Function>());
  if (thing->As(engine::ClassOf<DamageInfo>())) return given.To<DamageInfo>();
  return given.To<std::vector<DamageInfo>>();
}

void AddIdObject(std::string id, const engine::Value& obj) {
  Helper::AddObject(MessageCode(id), AttachmentOf(obj));
}

// Where the player stands.
void PlayEffect(std::string messageId, std::optional<std::string> effectName,
                std::optional<std::string> soundName, float delay) {
  // The position is read when the effect is queued, so the effect stays at that cell even if the
  // player has moved on by the time it is shown.
  DATA command{MessageCode(messageId)};
  command.fromPosition = run::Player().position;
  command.obj = ShowEffectParam{std::move(effectName), std::move(soundName), delay, std::nullopt};
  Helper::Add(std::move(command));
}

}  // namespace

void Helper::Register() {
  auto actions = engine::Registry::Enumeration<ACTION>("RogueLib.COMMAND.ACTION");
  actions.ForScripts();
  // Scripts get the same words that CreateAction accepts, each with its index as the value.
  for (int i = 0; i < std::ssize(kActionNames); ++i) {
    actions.Entry(std::string(kActionNames[i]), static_cast<ACTION>(i));
  }
  // Several operations share the names Add and CreateAction, one for each argument list, because
  // default arguments of C++ do not reach scripts. Engine::Taking picks the overload of Add that
  // takes a finished command.
  engine::Registry::Class<Helper>("RogueLib.COMMAND.Helper")
      .ForScripts()
      .Operation<engine::Taking<DATA>(&Helper::Add)>("Add")
      .Operation<&AddAction>("Add")
      .Operation<&AddActionId>("Add")
      .Operation<&AddActionParam>("Add")
      .Operation<&AddAll>("Add")
      .Operation<&AddId>("Add")
      .Operation<&AddIdParam>("Add")
      .Operation<&AddIdObject>("AddObject")
      .Operation<&CreateBare>("CreateAction")
      .Operation<&CreateWithId>("CreateAction")
      .Operations<&Helper::CreateAction, &Helper::AddBGM, &Helper::AddBGMFade,
                  &Helper::AddBGMContinue, &Helper::AddSE, &Helper::Do, &Helper::ClearBuffer,
                  &Helper::ClearContinueBuffer>()
      .Operation<&RemoveId>("RemoveCommand");
  // These two become operations of the script services rather than of Helper, so they are
  // registered apart from the class.
  ScriptMachine::Services().Operations<&DoCommand, &PlayEffect>();
}

}  // namespace RogueLib::COMMAND
