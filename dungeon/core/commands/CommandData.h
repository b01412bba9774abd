#pragma once

// The simulation draws nothing, plays no sound and shows no text. Whatever the player should notice
// is a command on one queue (CommandQueueManager). After each update the scene takes them all off
// and presents them strictly in order, and the engine goes on when the last one has been presented.
//
//   Say(Message::Healed, name, amount);
//   DATA(Message::Healed, Params(name, amount)).FromDirection(cell, facing).Queue();
//   DATA(ACTION::SYSTEM, Message::EnemyWoke).Target(enemyNo).Queue();

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "dungeon/core/commands/JsonText.h"
#include "dungeon/core/commands/Message.h"
#include "dungeon/core/damage/DamageInfo.h"
#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

// An effect at a cell (Message::ShowEffect).
struct ShowEffectParam {
  std::optional<std::string> EffectName;
  std::optional<std::string> SoundName;
  float Delay = 0;  // seconds until the next command
  std::optional<std::string> Message;
};

// A flash over the whole screen (Message::FlashScreen).
struct FlashScreenParam {
  std::optional<std::string> EffectName;
  std::optional<std::string> SoundName;
  std::string RGBA;  // "#rrggbb" or "#rrggbbaa"
  int Frame = 0;     // 30ths of a second for which it lasts
  float Delay = 0;
};

namespace COMMAND {

enum class ACTION : int {
  NONE = 0,  // carries a message id or parameters only
  RESET = 1,
  IDLE = 2,
  MESSAGE = 3,  // what the message id says
  PLAINTEXT = 4,
  EVENT = 5,
  NOTIFICATION = 6,  // message ids with A
  SYSTEM = 7,        // message ids with S
  BGM = 8,
  BGMFADE = 9,
  BGMCONTINUE = 10,
  SOUND = 11,
  MOVEPLAYER = 12,
  MOVEENEMY = 13,
  DIRECTIONENEMY = 14,
  ATTACK = 15,
  KNOCKOUT = 16,
  GAMEOVER = 17,
};

// Why the player fell: the eventNo of a KNOCKOUT.
enum class KNOCKOUT_EVENT : int { NONE = 0, MONSTER_KILL = 1, TRAP_DEATH = 2, HUNGER = 3 };

// Called when the scene presents Message::Callback; it then waits the seconds that this answers.
using Callback = std::function<float()>;

using Object = std::variant<std::monostate, DamageInfo, std::vector<DamageInfo>, ShowEffectParam,
                            FlashScreenParam, Callback>;

class DATA {
 public:
  ACTION action = ACTION::NONE;

  // The id of a Message, a code from content or a script, or the words of a PLAINTEXT.
  std::string messageId;
  std::string paramJson;  // JSON objects, as a rule
  std::string dataJson;

  int targetNo = 0;  // the character concerned
  int targetNo2 = 0;
  int standingNo = 0;  // in a party battle, who stood on fromPosition when this was queued
  int itemNo = 0;
  int trapExcelId = 0;
  int eventNo = 0;   // a cause, a flag or a count, as the message id has it
  int hitPoint = 0;  // the player's when this was made: the gauge follows the hits one by one
  POINT fromPosition;
  POINT toPosition;
  POINT exPosition;
  DIRECTION direction = DIRECTION::NONE;
  Object obj;

  DATA() : DATA(ACTION::NONE) {}
  explicit DATA(ACTION action, MessageCode message = {}, std::string paramJson = {},
                std::string dataJson = {});
  explicit DATA(MessageCode message, std::string paramJson = {}, std::string dataJson = {})
      : DATA(ACTION::MESSAGE, std::move(message), std::move(paramJson), std::move(dataJson)) {}

  Message message() const { return static_cast<Message>(Id(messageId)); }

  DATA& BGM(std::string_view bgmName);
  DATA& SE(std::string_view soundName);
  DATA& FromDirection(const POINT& from, DIRECTION facing);
  DATA& FromTo(const POINT& from, const POINT& to);
  DATA& FromToDirection(const POINT& from, const POINT& to, DIRECTION facing);
  DATA& From(const POINT& from) { return fromPosition = from, *this; }
  DATA& Extra(const POINT& cell) { return exPosition = cell, *this; }
  DATA& Facing(DIRECTION facing) { return direction = facing, *this; }
  DATA& Target(int number) { return targetNo = number, *this; }
  DATA& Target2(int number) { return targetNo2 = number, *this; }
  DATA& Item(int number) { return itemNo = number, *this; }
  DATA& Trap(int excelId) { return trapExcelId = excelId, *this; }
  DATA& Event(int number) { return eventNo = number, *this; }
  DATA& With(Object attached) { return obj = std::move(attached), *this; }

  // Moves this command to the end of the queue.
  void Queue();
};

}  // namespace COMMAND

// Queues a message that concerns no place or character.
template <class... Arguments>
void Say(Message message, const Arguments&... arguments) {
  std::string params;
  if constexpr (sizeof...(arguments) > 0) params = Params(arguments...);
  COMMAND::DATA(message, std::move(params)).Queue();
}

}  // namespace RogueLib
