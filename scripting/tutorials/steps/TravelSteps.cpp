// The steps that lead from home into a dungeon, and back.

#include <algorithm>

#include "engine/object/Registry.h"
#include "foundation/ports/SceneFlow.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"

namespace {

// Both are needed: the controller may already be there while the change of scene is still going
// on.
template <class Controller>
bool HasArrivedAt() {
  return Port<Controller>::Find() && !Port<SceneFlow>::Get().IsChanging();
}

struct TutorialGoDungeon : TutorialBehavior {
  std::string areaName, dungeonName;
  int32_t dungeon_id = 0;
  bool waitForLoad = true;

  engine::Routine Run() override {
    StartTutorial();
    HomeController* home = Port<HomeController>::Find();
    if (home && dungeon_id != 0) home->GotoDungeon(dungeon_id, false);
    // Without a number the selection is opened for the player. The area is read from up to three
    // last characters: "area105" gives 105 and "7" gives 7. The minimum keeps the subtraction from
    // going below zero for short names, and a text that is no number gives 0.
    if (home && dungeon_id == 0) {
      const size_t digits = std::min<size_t>(areaName.size(), 3);
      home->OpenDungeonSelect(ToInt32(areaName.substr(areaName.size() - digits)).value_or(0));
    }
    if (waitForLoad) {
      // The check for staying home comes after a frame, so that a departure has time to begin. It
      // is left out when dungeon_id is 0, as the player may take any time to choose.
      while (!HasArrivedAt<DungeonController>()) {
        co_await engine::NextFrame();
        // Where it came to no departure, the player goes elsewhere, or nowhere.
        const bool staysHome = dungeon_id != 0 && HasArrivedAt<HomeController>() &&
                               !Port<HomeController>::Get().IsDeparting();
        if (staysHome) co_return Abandon();
      }
      // Without a stored value the wanted number stands in and the test passes. Another dungeon
      // than the wanted one ends the tutorial; with dungeon_id 0 any will do.
      const int32_t entered = MarloxLib::Qs::PlayerPrefs::GetInt("dungeon_id", dungeon_id);
      if (dungeon_id != 0 && entered != dungeon_id) co_return Abandon();
    }
    FinishTutorial(true);
  }
};

struct TutorialGoHome : TutorialBehavior {
  bool waitForLoad = true;
  std::vector<std::string> disableButtons;

  engine::Routine Run() override {
    StartTutorial();
    // A change that is already under way is not asked for again.
    if (!Port<SceneFlow>::Get().IsChanging()) Port<DungeonController>::Get().GoBackHome();
    // Also after a run that has ended by itself, while the player looks at its result.
    while (waitForLoad && !HasArrivedAt<HomeController>()) co_await engine::NextFrame();
    // May be missing when waitForLoad is false. Dialogs are closed and buttons switched off before
    // the step finishes, so the next one finds the home scene ready.
    if (HomeController* home = Port<HomeController>::Find()) {
      home->CloseDialog(true);
      SwitchButtons(disableButtons, false);
    }
    FinishTutorial(true);
  }
};

}  // namespace

void RegisterTravelSteps() {
  engine::Registry::Class<TutorialGoDungeon, TutorialBehavior>("TutorialGoDungeon")
      .Fields<&TutorialGoDungeon::areaName, &TutorialGoDungeon::dungeonName,
              &TutorialGoDungeon::dungeon_id, &TutorialGoDungeon::waitForLoad>();
  engine::Registry::Class<TutorialGoHome, TutorialBehavior>("TutorialGoHome")
      .Fields<&TutorialGoHome::waitForLoad, &TutorialGoHome::disableButtons>();
}
