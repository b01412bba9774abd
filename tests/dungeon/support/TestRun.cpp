/*
 * Drives the real engine without a scene: it sets up a floor, feeds input and steps the engine
 * until the player must decide again. Play is the loop at the centre. Present gives back to the
 * engine what a scene would, moves `state` along and stores the commands in presented_, from which
 * the Take calls read. Command queue, input manager and random generator are global, so two runs
 * must not be played side by side.
 */
#include "tests/dungeon/support/TestRun.h"

#include <algorithm>
#include <ostream>
#include <utility>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "engine/frame/Callback.h"
#include "engine/system/Clock.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "tests/dungeon/support/DrawnFloor.h"

namespace RogueLib {
namespace {

using COMMAND::ACTION;

constexpr int kDrawnStage = 101;        // lends a drawn floor its chips and spawn sets
constexpr float kFrameSeconds = 0.25f;  // longer than the wait between two skips

// Takes back what is drawn and queued during its life.
class Unseen {
 public:
  // Runs on a throw too, so a failed PutEnemy, PutItem or Give leaves the generator and the queue
  // as they were. Whatever was queued meanwhile is overwritten.
  ~Unseen() {
    RogueDataManager::Random() = random_;
    CommandQueueManager::Instance().commandQueue = std::move(queue_);
  }

 private:
  Random::RandomXS random_ = RogueDataManager::Random();
  std::deque<COMMAND::DATA> queue_ = CommandQueueManager::Instance().TakeAll();
};

// Only TakeMessages leaves these out; TakeCommands and TakeIds still hand them over.
bool IsRoutine(Message message) {
  using enum Message;
  return message == None || message == TurnStarted || message == PlayerTurned ||
         message == KillChainEnded || message == ResetInputWait || message == StatusIcons;
}

}  // namespace

// GoogleTest finds these two by argument lookup and uses them to print values in failed
// expectations.
void PrintTo(Message message, std::ostream* out) { *out << IdOf(message); }
void PrintTo(const POINT& cell, std::ostream* out) { *out << cell.ToString(); }

TestRun::TestRun() : engine(map, saves) {
  saves.isEnableSaveFlag = false;
  engine::Clock::Advance(kFrameSeconds);
}

// The queue outlives the run and its commands can hold callbacks, so nothing may be left for the
// next run.
TestRun::~TestRun() { CommandQueueManager::Instance().ClearCommandQueue(); }

// --- beginning ---

void TestRun::NewRun(int stageId) {
  engine.SystemData().Reset();
  InputManager::Instance() = {};
  engine.ResetGame();
  engine.ResetDungeon();
  // Must come before the lines below, which read the dungeon of the loaded stage.
  if (!engine.StageLoad(stageId)) throw engine::Error("The content has no such stage");
  const Master::DungeonData& dungeon = *map.dungeonData;
  // The table holds percentages: a BurstRate of 150 becomes 1.5.
  player.burstRate = static_cast<float>(dungeon.BurstRate) / 100;
  player.stepRate = static_cast<float>(dungeon.StepRate) / 100;
  player.goldRate = static_cast<float>(dungeon.GoldRate) / 100;
  // A 0 in the table means that the player keeps the value he has, not that he starves.
  if (dungeon.Satiety != 0) player.satiety = dungeon.Satiety;
  if (dungeon.MaxSatiety != 0) player.maxSatiety = dungeon.MaxSatiety;
}

void TestRun::Floor(const std::vector<std::string>& drawing, int seed) {
  NewRun(kDrawnStage);
  std::string record;
  map.stageData->WriteTo(record);
  // Copies the row by writing and parsing it, so that the empty DriverParam goes into this run's
  // own copy and not into the loaded table.
  map.stageData = Master::StageData::ParseFrom(record);
  map.stageData->DriverParam = "{}";
  map.generateFromStateLoad();
  marks_ = DrawFloor(map, drawing, kCorner);
  // At throws std::out_of_range when the drawing has no such mark.
  map.startPoint = map.startForcedPoint = At('@');
  map.startPointList = {At('@')};
  playerManager.Generate();
  MovePlayer(At('@'));
  engine.StartStage();
  state = State::Deciding;
  Play();
  // Clearing and seeding come after Play, so that the commands and draws of the start do not reach
  // the test.
  presented_.clear();
  Seed(seed);
}

void TestRun::OpenRoom(int width, int height, int seed) {
  std::vector<std::string> drawing(height, std::string(width, '.'));
  // For 11 by 11 this is row 5, column 5, which lies at (10, 13) on the map. With an even size the
  // player is just right of and below the middle.
  drawing[height / 2][width / 2] = '@';
  Floor(drawing, seed);
}

void TestRun::Enter(int dungeonId, int seed) {
  nextSeed_ = seed;
  NewRun(engine.GetFirstStageId(dungeonId));
  BuildFloor();
}

bool TestRun::Resume(std::string_view record) {
  // A refused record leaves state and presented_ alone. The seeds of later floors come from this
  // object's nextSeed_, not from the record.
  if (!saves.LoadRecord(record)) return false;
  state = State::Deciding;
  Play();
  return true;
}

void TestRun::BuildFloor() {
  constexpr int kAttempts = 5;
  STRUCT::STAGE stage = engine.GetStageData();
  const std::vector<int32_t> seeds = Master::ParseSeeds(map.stageData->Seeds);
  for (int attempt = 1;; ++attempt) {
    // If the stage lists seeds, nextSeed_ only picks one: with three seeds, 1 picks index 1, and
    // 1001 picks index 2. A failed attempt uses up its step of 1000 as well.
    stage.seed = seeds.empty() ? nextSeed_ : seeds[nextSeed_ % seeds.size()];
    nextSeed_ += 1000;
    if (engine.CreateStage(stage)) break;
    if (attempt == kAttempts) throw engine::Error("No floor came out");
  }
  // From here on TakeDraws counts from the generator's 0, as after Seed.
  countedDraws_ = 0;
  engine.StartStage();
  engine.UpdateFrame(false);
  state = State::Deciding;
  Play();
}

// --- setting the stage ---

EnemyClass& TestRun::PutEnemy(POINT cell, const std::shared_ptr<Master::Enemy>& row) {
  const Unseen unseen;
  if (!enemies.Create(cell, row, 0)) throw engine::Error("No enemy came");
  // Create tells only whether it worked, so the slot is read from the cell. The reference is to
  // the slot and shows another enemy once the slot is filled again.
  EnemyClass& enemy = enemies.enemyClasses[map.mapArray[cell].enemyNo];
  enemy.sleepRateCount = enemy.deepSleepRateCount = 0;
  enemy.TurnStart(true);
  return enemy;
}

EnemyClass& TestRun::PutEnemy(POINT cell, int excelId) {
  return PutEnemy(cell, ExcelDataManager::Instance()->GetEnemyData(excelId));
}

EnemyClass& TestRun::PutEnemy(POINT cell, std::string driverParam) {
  return PutEnemy(cell, content->NewEnemy(std::move(driverParam)));
}

MAP::ITEM::DATA& TestRun::PutItem(POINT cell, const std::string& code, int stackCount) {
  const Unseen unseen;
  const auto item = stackCount == 0 ? engine.DropItem(code, cell, false)
                                    : engine.DropItem2(code, stackCount, cell, false);
  if (!item || item->itemNo == 0) throw engine::Error("No item " + code + " came");
  return *item;
}

int TestRun::Give(const std::string& code) {
  const Unseen unseen;
  // Has to be asked before ItemAdd: if the slot is still empty afterwards, the item has joined a
  // stack or was not taken.
  const int itemNo = playerManager.FindNewItemNoForBag();
  engine.ItemAdd(code);
  if (playerManager.BagSlot(itemNo)) return itemNo;
  for (const PLAYER::BAG& item : player.bag) {  // it has joined a stack
    if (item.excelId == TestContent::Item(code).Id) return item.itemNo;
  }
  throw engine::Error("The bag did not take " + code);
}

void TestRun::MovePlayer(POINT cell, DIRECTION facing) {
  player.position = player.saveNewPosition = cell;
  player.direction = facing;
  player.inRoomNo = map.mapArray[cell].roomNo;
  map.UpdatePlayer();
}

void TestRun::Seed(int seed) {
  RogueDataManager::InitializeRandom(seed, 0);
  countedDraws_ = 0;
}

// --- playing ---

void TestRun::Walk(DIRECTION direction) { Press(InputManager::MoveBits(direction)); }

void TestRun::Attack(DIRECTION direction) {
  DeclineGoal();
  engine.PlayerAutoAttack(direction);
  Play();
}

void TestRun::Wait(int turns) {
  // Once the run is falling, defeated or cleared, further presses are queued but Play does not
  // step the engine.
  for (int i = 0; i < turns; ++i) Press(InputManager::kSkip);
}

void TestRun::Press(int inputWord) {
  DeclineGoal();
  InputManager::Instance().AddEmurate(inputWord);
  Play();
}

void TestRun::DeclineGoal() {
  if (state != State::AtGoal) return;
  // Set before Play, which calls DeclineGoal itself and would otherwise recurse without end.
  state = State::Deciding;
  engine.RemoveEventWait();
  Play();
}

void TestRun::Play() {
  constexpr int kMostUpdates = 5000;
  DeclineGoal();
  Present();
  for (int updates = 0; state == State::Deciding; ++updates) {
    if (updates == kMostUpdates) throw engine::Error("The player never gets to decide");
    // Read before the update. If nothing was under way and the update queues nothing either, the
    // engine is waiting for the player, and the loop may end.
    const bool wasIdle = engine.IsPlayerCommandReady() && !map.ExecDelayEvent() &&
                         !InputManager::Instance().IsEmurateing() &&
                         playerManager.commandParams[0] == 0;
    map.OnUpdateDelayEvent(kFrameSeconds);
    engine.Run();
    engine.UpdateFrame(true);
    if (engine.phase == PHASE::ENEMY_MOVE && whenEnemiesAreNext) {
      // The exchange empties the function before the call, so it runs once and may set a new one
      // for a later turn.
      std::exchange(whenEnemiesAreNext, {})();
    }
    // Must stand before Present, which empties the queue.
    if (wasIdle && CommandQueueManager::Instance().commandQueue.empty()) return;
    Present();
    if (engine.phase == PHASE::GAMEOVER) state = State::Defeated;
  }
}

void TestRun::TakeGoal() {
  engine.GoalForDungeonClear();
  engine.UpdateNextStage();
  // A next stage that cannot be loaded counts as the end of the dungeon; GoalForStageClear runs
  // only when another floor follows.
  if (!engine.StageLoad(engine.Stage().stageId)) {
    state = State::Cleared;
    return;
  }
  engine.GoalForStageClear();
  engine.PlayerDirection(DIRECTION::SOUTH, false);
  BuildFloor();
}

void TestRun::Continue() {
  engine.ContinueGame();
  // Play does not enter its loop in any other state, so Defeated has to go first.
  state = State::Deciding;
  Play();
}

void TestRun::Present() {
  // TakeAll hands over the whole batch first, so what a callback queues meanwhile waits for the
  // next Present.
  for (COMMAND::DATA& command : CommandQueueManager::Instance().TakeAll()) {
    Present(command);
    presented_.push_back(std::move(command));
  }
}

// All that the scene gives back to the rules.
void TestRun::Present(const COMMAND::DATA& command) {
  switch (command.message()) {
    case Message::ResetInputWait:
      return engine.ResetInputWait();
    case Message::BagRequested:
    case Message::StatusRequested:
      return engine.PlayerAutoMoveCancel();
    case Message::AtStairs:
    case Message::AtMagicGate:
      state = State::AtGoal;
      return;
    case Message::FellThroughPit:
      state = State::Falling;
      return;
    case Message::SentHome:
      state = State::Cleared;
      return;
    case Message::ItemPickedUp: {
      const PLAYER::BAG* item = playerManager.BagSlot(command.itemNo);
      const auto row = item ? item->ExcelData() : nullptr;
      // Picking up an item with "vorn" in its FittingType ends the run. An empty slot gives no row
      // and changes nothing.
      if (row && row->FittingType.find("vorn") != std::string::npos) state = State::Cleared;
      return;
    }
    default:
      // Callbacks run only for messages without a case above.
      const auto* callback = std::get_if<COMMAND::Callback>(&command.obj);
      if (callback && *callback && runsCallbacks) engine::Guarded("a command", nullptr, *callback);
  }
}

// --- looking ---

std::vector<COMMAND::DATA> TestRun::TakeCommands() {
  // Presenting can change `state`, so even looking may end a run. All Take calls for commands,
  // messages, ids and texts empty the same list: what one has taken, the next does not see.
  Present();
  return std::exchange(presented_, {});
}

std::vector<Message> TestRun::TakeMessages() {
  std::vector<Message> messages;
  for (const COMMAND::DATA& command : TakeCommands()) {
    if (!IsRoutine(command.message())) messages.push_back(command.message());
  }
  return messages;
}

std::vector<std::string> TestRun::TakeIds() {
  std::vector<std::string> ids;
  for (const COMMAND::DATA& command : TakeCommands()) ids.push_back(command.messageId);
  return ids;
}

std::vector<std::string> TestRun::TakeTexts() {
  std::vector<std::string> texts;
  for (const COMMAND::DATA& command : TakeCommands()) {
    if (std::string text = TextOf(command); !text.empty()) texts.push_back(std::move(text));
  }
  return texts;
}

void TestRun::AddLine(std::string text) {
  // Goes straight to presented_, behind what has been presented and ahead of what is still queued.
  presented_.emplace_back(ACTION::PLAINTEXT, MessageCode(std::move(text)));
}

std::string TestRun::TextOf(const COMMAND::DATA& command) {
  if (command.action == ACTION::PLAINTEXT) return command.messageId;
  if (const auto* effect = std::get_if<ShowEffectParam>(&command.obj)) {
    return effect->Message.value_or("");
  }
  if (command.action == ACTION::SYSTEM || command.messageId.empty()) return {};
  if (command.action == ACTION::NOTIFICATION && command.paramJson.empty()) return {};
  std::string code = command.messageId;
  if (command.message() == Message::EnemyDefeated) {
    // The defeat's real message code is inside its data. Parsing does not throw here: broken data
    // gives no object, and the code becomes "XXX", as it does without the key.
    const Json data = Json::parse(command.dataJson, nullptr, false);
    code = data.is_object() ? data.value("messageId", "XXX") : "XXX";
  }
  return StringManager::EditMessage(code, command.paramJson);
}

int TestRun::TakeDraws() {
  const int counter = RogueDataManager::Random().Counter();
  // With the counter at 12 and 9 counted before, this gives 3 and remembers 12 for the next call.
  return counter - std::exchange(countedDraws_, counter);
}

std::string TestRun::Picture() const { return PictureOf(map, player.position); }

}  // namespace RogueLib
