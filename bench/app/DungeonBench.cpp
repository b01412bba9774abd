// The dungeon on screen, in the whole game against the server of one machine.

#include <algorithm>
#include <functional>

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "Visitor.h"
#include "account/MonsterVorn.h"
#include "account/Progress.h"
#include "account/UserData.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/map/MapUnits.h"
#include "engine/draw/ImageRenderer.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Canvas.h"
#include "engine/script/LuaState.h"
#include "engine/stream/Pool.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/host/ScriptMachine.h"
#include "services/widgets/Parts.h"

namespace on_screen {

using at_home::SecondsOf;

// A veteran on the first floor of a dungeon that they have cleared before.
class Run {
 public:
  explicit Run(int dungeon) { Depart(dungeon); }

  static GameManager& Game() { return *engine::Ref(GameManager::Instance()); }

  // All up to the list of what is to be drawn. These return seconds, without the server's.
  double Frame() {
    // The list stays in drawn for a caller that wants to paint it, which is then not part of this
    // time.
    const double seconds = visitor_.Time([this] {
      engine::Frame::Run(at_home::kFrame);
      engine::Canvas::Update();
      engine::Canvas::Draw(drawn);
    });
    longestFrame = std::max(longestFrame, seconds);
    return seconds;
  }

  // Asks before each frame, so a condition that holds already costs nothing and runs none. The sum
  // is of work, not of waiting. The limit comes to about 1000 seconds of game time at 1/30 second
  // a frame.
  double Until(const std::function<bool()>& isThere) {
    double seconds = 0;
    for (int frame = 0; !isThere(); ++frame) {
      if (frame > 30000) throw engine::Error("stuck in " + engine::Scenes::CurrentName());
      seconds += Frame();
    }
    return seconds;
  }

  void AwaitTurn() {
    // One frame runs in any case, so that flags left from before the last action have a chance to
    // change before they are asked.
    Frame();
    Until([] {
      GameManager& game = Game();
      // Nobody is there to answer a dialog, so the wait closes it itself.
      if (game.fairyDialog->IsRunning) game.fairyDialog->ForceClose();
      return game.IsRunMainLoopFlag && !game.isDemo && !game.IsCheckDemo();
    });
  }

  engine::DrawList drawn;
  double longestFrame = 0;

 private:
  void Depart(int dungeon) {
    const std::string id = std::to_string(dungeon);
    Progress::MarkDungeon(dungeon, Progress::kCleared);
    for (const auto& vorn : UserData::Instance().Vorns) {
      // The level has to be set first, as Recalc works from the vorn as it is then.
      vorn->Level = 30;
      vorn->Recalc();
    }
    // The seed has to stand before the script below asks for the start of the game.
    Configure::Parse("Dev=true\nGame.Dungeon.seed=12");
    // Goes the way of the scripts: the answer to game/start is handed to Depart, and only then is
    // the scene changed. The id is spliced in as a Lua number, so dungeon 2 sends
    // {"dungeon_id":2}.
    ScriptMachine::Instance()->GetLua().Run("local id = " + id + R"(
      WebApiManager.RequestStrL("game/start", '{"dungeon_id":' .. id .. '}'):Subscribe(function(answer)
        GameManagerParam.Instance:Depart(id, answer)
        SceneChanger.Instance:ChangeScene("03_Game", nil):Subscribe(function() end)
      end))",
                                            "bench");
    // The scene is asked for first, so Game() is used only once the dungeon stands. AwaitTurn then
    // closes the dialog that this waits for.
    Until([] { return at_home::StandsIn(scenes::kDungeon) && Game().fairyDialog->IsRunning; });
    AwaitTurn();
    // Forgets the frames of loading, so that the longest one is from the benchmark's own part.
    longestFrame = 0;
  }

  at_home::Visitor visitor_{0};
};

// Under 2 ms before drawing, and under 10 ms more to paint it without a graphics card.
void FrameWithThirtyFiguresAndAnEffect(benchmark::State& state) {
  Run run(1);
  const RogueLib::POINT hero = RogueLib::PlayerManager::Instance().playerClass.position;
  int figures = 0;
  for (int i = 0; i < 30; ++i) {
    // A block five cells wide and six high around the hero: i = 0 lies at x - 2, y - 3, i = 29 at
    // x + 2, y + 2, and i = 17 on the hero's own cell.
    const auto place = PlaceOfCell({hero.x - 2 + i % 5, hero.y - 3 + i / 5});
    // Six figures each of the ids 101 to 105. The callback may come frames later, so it takes its
    // place by value; the counter goes by reference and must outlive the wait below.
    Run::Game().LoadEnemyPrefab(101 + i % 5).Subscribe([&figures, place](const auto& original) {
      parts::Place(*original, *Run::Game()._mapRoot, place, parts::kPlainSize);
      ++figures;
    });
  }
  run.Until([&] { return figures == 30; });
  GameEffectCreator& effects = *Run::Game().m_effectCreator;
  // Loaded ahead, so that the first effect does not add its loading to a measured frame.
  effects.Preload("17_EffectMagicFireGreat");

  engine::ImageRenderer renderer;
  double painting = 0;
  int frame = 0;
  for (auto _ : state) {
    // A new effect at frames 0, 20, 40 and so on, which makes 15 in 300 rounds.
    if (frame++ % 20 == 0) effects.CreateEffectOnEffectRoot("17_EffectMagicFireGreat");
    state.SetIterationTime(run.Frame());
    // Kept out of the time of the round and reported as an average of its own.
    painting += SecondsOf([&] { renderer.Draw(run.drawn, {0, 0, 0, 255}); });
  }
  state.counters["painting_ms"] = 1000 * painting / frame;
}
BENCHMARK(FrameWithThirtyFiguresAndAnEffect)
    ->UseManualTime()
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

// Under 100 ms. The frames of the fade are counted as well.
void FromTheStairsToTheNextFloor(benchmark::State& state) {
  Run run(2);
  for (auto _ : state) {
    GameManager& game = Run::Game();
    // What StairDown does within the call belongs to no frame, so it is timed apart and added to
    // the frames that follow.
    const double leaving = SecondsOf([&] { game.StairDown(); });
    state.SetIterationTime(leaving + run.Until([&] { return !game.floorChange.IsRunning(); }));
    // Not counted; it brings the game to where the next round can take the stairs.
    run.AwaitTurn();
  }
}
BENCHMARK(FromTheStairsToTheNextFloor)
    ->UseManualTime()
    ->Iterations(2)
    ->Unit(benchmark::kMillisecond);

// Under 50 ms, in a run that plays itself to its end.
void LongestFrameOfARun(benchmark::State& state) {
  Run run(2);
  GameManager& game = Run::Game();
  PlayConfigManager& settings = *PlayConfigManager::Instance();
  settings.game_autoplay_config_autostair = settings.game_autoplay_config_demoskip = true;
  // Visitor has turned the threads off to count their work; here only the length of a frame
  // matters.
  engine::Pool::UseThreads(true);  // no frame waits for what they do
  game.OnAutoButton();
  for (auto _ : state) {
    run.Until([&] {
      RogueLib::PlayerClass& hero = RogueLib::PlayerManager::Instance().playerClass;
      // Refilled before each frame, and satiety is held at 50 or more, so that neither runs out on
      // the way to the end.
      hero.hitPoint = hero.maxHitPoint;
      hero.satiety = std::max<int>(hero.satiety, 50);
      // Auto-play that stops ends the wait as well; the check after the loop tells the two endings
      // apart.
      return game.isClearing || !game.IsAutoPlayFlag;
    });
    state.SetIterationTime(run.longestFrame);
  }
  if (!game.isClearing) state.SkipWithError("auto-play has stopped on the way");
}
BENCHMARK(LongestFrameOfARun)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// Objects and memory stand after 50 floors where they stood after 5.
void FiftyFloors(benchmark::State& state) {
  Run run(2);
  int floors = 0;
  const auto countAfter = [&](int last) {
    // The count of floors lives outside, so the second call goes on from the first: 5 floors, then
    // 45 more.
    for (; floors < last; ++floors) {
      Run::Game().StairReset();
      run.AwaitTurn();
    }
    // Five seconds of game time, in which what the last floor has left running can end before the
    // count.
    for (int frame = 0; frame < 150; ++frame) run.Frame();
    int objects = 0;
    for (engine::SceneObject* root : engine::Scenes::Roots()) {
      root->Visit([&](engine::SceneObject&) { return ++objects > 0; });
    }
    const struct mallinfo2 heap = mallinfo2();
    state.counters["objects_" + std::to_string(last)] = objects;
    // Bytes in use on the heap, plus those in blocks that malloc has mapped on their own.
    state.counters["heap_kB_" + std::to_string(last)] = double(heap.uordblks + heap.hblkhd) / 1000;
  };
  for (auto _ : state) {
    countAfter(5);
    countAfter(50);
  }
}
BENCHMARK(FiftyFloors)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace on_screen
