#pragma once

// A run without a screen: the real engine, map, player and enemies, and in the place of the scene
// just enough to present commands at once.
//
//   TestRun run;
//   run.Floor({
//       "......",
//       ".@.a..+,,,",
//       "......",      // the last comma keeps the formatter from joining the lines
//   });
//   EnemyClass& bomb = run.PutEnemy(run.At('a'), run.content->NewEnemy("BOMB"));
//   run.Walk(DIRECTION::EAST);
//   EXPECT_THAT(run.TakeMessages(), Contains(Message::EnemyHit));
//   EXPECT_EQ(run.TakeDraws(), 2);

#include <functional>
#include <iosfwd>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/commands/CommandData.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeon/save/LoadSaveManager.h"
#include "tests/dungeon/support/TestContent.h"

namespace RogueLib {

void PrintTo(Message message, std::ostream* out);
void PrintTo(const POINT& cell, std::ostream* out);

class TestRun {
 public:
  // What the run waits for.
  enum class State { Deciding, AtGoal, Falling, Defeated, Cleared };

  TestRun();
  ~TestRun();

  const std::shared_ptr<TestContent> content = TestContent::Shared();
  LoadSaveManager saves;  // switched off
  MapManager map;
  RogueEngine engine;
  PlayerManager& playerManager = *engine.playerManager;
  PlayerClass& player = playerManager.playerClass;
  EnemyManager& enemies = *engine.enemyManager;
  State state = State::Deciding;

  // --- beginning: each starts a new run with the account's party, up to the first decision ---

  // A floor as drawn, with its upper left corner on kCorner. Nobody comes by himself. Afterwards
  // no command is left, and the generator is at the start of `seed`.
  //   # or blank: wall   %: rock   .: room   ,: corridor   +: door   ~: water   >: stairs
  //   @: the player      letters and digits: ground that At finds again
  static constexpr POINT kCorner{5, 8};
  void Floor(const std::vector<std::string>& drawing, int seed = 1);
  void OpenRoom(int width = 11, int height = 11, int seed = 1);  // the player in its middle
  POINT At(char mark) const { return marks_.at(mark); }
  POINT Near(int dx, int dy) const { return player.position + POINT(dx, dy); }

  // The first floor of a dungeon of the content. The seeds of all floors follow from this one.
  void Enter(int dungeonId, int seed);

  // The run of a record (LoadSaveManager::WriteStream). False when it is refused.
  bool Resume(std::string_view record);

  // --- setting the stage; what these draw or queue does not count ---

  // Awake, and with an action in this turn. Without a row, a NewEnemy with these parameters.
  EnemyClass& PutEnemy(POINT cell, const std::shared_ptr<Master::Enemy>& row);
  EnemyClass& PutEnemy(POINT cell, int excelId);
  EnemyClass& PutEnemy(POINT cell, std::string driverParam = {});
  MAP::ITEM::DATA& PutItem(POINT cell, const std::string& code, int stackCount = 0);
  void PutTrap(POINT cell, int excelId) { map.mapArray[cell].trapExcelId = excelId; }
  int Give(const std::string& code);  // into the bag; its number there
  void MovePlayer(POINT cell, DIRECTION facing = DIRECTION::SOUTH);
  void Seed(int seed);

  // --- playing: each goes on until the player must decide again. A goal is declined first ---

  void Walk(DIRECTION direction);
  void Attack(DIRECTION direction);
  void Wait(int turns = 1);
  void Press(int inputWord);
  void Play();  // whatever has been asked of the engine: engine.ItemUse(no); Play();

  void TakeGoal();  // at a goal or falling: to the next floor, or State::Cleared
  void DeclineGoal();
  void Continue();  // after a defeat

  // --- looking: all since the last such call ---

  // Presents what is still on the queue, and hands out all that has been presented.
  std::vector<COMMAND::DATA> TakeCommands();
  std::vector<Message> TakeMessages();   // without those that every turn has
  std::vector<std::string> TakeIds();    // of all commands, "" for one without
  std::vector<std::string> TakeTexts();  // the lines of the message window
  int TakeDraws();

  void AddLine(std::string text);  // one that the scene has been asked to show, as a PLAINTEXT
  static std::string TextOf(const COMMAND::DATA& command);  // empty when it has none
  std::string Picture() const;  // the floor, as Floor takes it; enemies are letters, items "!"

  // Called once, when the player has acted and the enemies are to: here the scene shows his action.
  std::function<void()> whenEnemiesAreNext;

  bool runsCallbacks = true;  // as a scene does that shows everything

 private:
  void NewRun(int stageId);
  void BuildFloor();
  void Present();
  void Present(const COMMAND::DATA& command);

  std::vector<COMMAND::DATA> presented_;
  std::map<char, POINT> marks_;
  int nextSeed_ = 1;
  int countedDraws_ = 0;
};

}  // namespace RogueLib
