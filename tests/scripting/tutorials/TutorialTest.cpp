/*
 * Runs lessons written as JSON on a screen with two buttons and the fairy, and judges them by what
 * a player would notice: which taps arrive, what is said and when it is dark. Begin starts a
 * lesson, after which a test lets frames pass, 64 to a second, and taps. The end of a lesson is
 * read from the static flag TutorialController::isTutorial.
 */
#include "engine/ui/Panel.h"
#include "foundation/store/PlayerPrefs.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/dialogs/TutorialDialogs.h"
#include "services/ports/DungeonController.h"
#include "tests/scripting/tutorials/FairyScreen.h"
#include "tests/support/Expect.h"

namespace {

class Tutorial : public FairyScreen {
 protected:
  // A test changes room while a lesson waits. The calls are written to told in their order, each
  // with a semicolon, so that one comparison checks both which calls came and when.
  struct Dungeon : DungeonController {
    int room = 1;
    std::string told;
    int InRoomNo() override { return room; }
    void StopWalking() override { told += "stop;"; }
    void AddItem(std::string_view code) override { told += std::string(code) + ";"; }
    void GoToHome() override { told += "home;"; }
  };

  Tutorial() {
    centre->Add<engine::Panel>();
    for (const char* name : {"Target", "Other"}) {
      SceneObject* button = engine::Resources::Create("Kit/Button", centre);
      button->name = name;
      // Target lies in the middle, where TapAt(0, 0) hits, and Other 100 below it. The text is
      // compared through button->name because name is a plain pointer, for which == would compare
      // addresses.
      button->SetLocalPosition({0, button->name == "Target" ? 0.f : -100.f, 0});
      button->Get<engine::Button>()->clicked.Add([this, name] { clicks += name; });
    }
  }

  // Takes the inside of the JSON array, so several steps are joined by commas. The object stays
  // inactive until its steps have been read, so that the lesson does not start without them.
  TutorialController& Begin(const std::string& steps) {
    SceneObject* object = SceneObject::Create("Tutorial", nullptr, false);
    engine::Resources::Create("Tutorial/Barrier", object)->name = "ScreenBarrier";
    engine::Resources::Create("Tutorial/Picture", object)->name = "DialogImage";
    auto& controller = object->Add<TutorialController>();
    controller.json = R"({"tutorialBehaviors": [)" + steps + "]}";
    controller.DeserializeJson();
    object->SetActive(true);
    return controller;
  }

  std::string clicks;
  Dungeon dungeon;
};

TEST_F(Tutorial, OnlyTheTargetOfASpotlightCanBeTouched) {
  Begin(R"({"type": "TutorialWaitTime", "waitTime": 1, "touchDisable": true},
           {"type": "TutorialRestrictScreen", "objectName": "Target"})");
  // Only the last two of the four taps may count: the first falls into the second without touch,
  // the next misses the spotlight, the third hits it and ends the lesson, and the fourth finds
  // Other free again.
  Step(3);
  Tap("Target");
  Wait(1.5f);
  Tap("Other");
  EXPECT_EQ(clicks, "");
  EXPECT_TRUE(TutorialController::isTutorial);
  Tap("Target");
  Step(3);
  EXPECT_FALSE(TutorialController::isTutorial);
  Tap("Other");
  EXPECT_EQ(clicks, "TargetOther");
}

TEST_F(Tutorial, TheScreenDoesNotFlashBetweenTheFairysWordsAndTheSpotlights) {
  // A dusk counts only at full alpha, so one that has begun to fade already fails the check.
  const auto isDark = [this] {
    const SceneObject* dusk = engine::Scenes::Find("Dusk(Clone)");
    return fairy->IsRunning || engine::Scenes::Find("FilterTutorial") ||
           (dusk && dusk->Get<engine::Panel>()->Alpha() == 1);
  };
  const TutorialController& lesson = Begin(R"({"type": "TutorialFairyDialog", "messages": ["Look"]},
               {"type": "TutorialRestrictScreen", "objectName": "Target"},
               {"type": "TutorialFairyDialog", "messages": ["Well done"]},
               {"type": "TutorialAddItem"},
               {"type": "TutorialRestrictScreen", "objectName": "Missing"})");
  Wait(1);
  for (const char* next : {"the spotlight", "her next words", "what is not there yet"}) {
    // Pressed by hand because TapAt lets two frames pass after the release, and a flash in those
    // would go unseen.
    engine::Input::Press({320, 568});
    Step();
    engine::Input::Release();
    for (int frame = 0; frame < 64; ++frame) {
      Step();
      ASSERT_TRUE(isDark()) << "before " << next << ", in frame " << frame;
    }
  }
  lesson.Owner().Destroy();
  Wait(0.5f);
  EXPECT_FALSE(isDark()) << "when the lesson was left";
}

TEST_F(Tutorial, AMarkedLineEndsTheSpotlightOfTheStepBefore) {
  // Without the automatic wait the lesson goes on while the spotlight stays, so the fairy speaks
  // under it. The tap brings the line marked with "!", which removes the spotlight; the mark
  // itself is not shown.
  Begin(R"({"type": "TutorialRestrictScreen", "objectName": "Target", "automaticWait": false},
           {"type": "TutorialFairyDialog", "messages": ["Look", "!Enough"]})");
  Wait(1);
  EXPECT_TRUE(engine::Scenes::Find("FilterTutorial"));
  TapAt(0, 0);
  Wait(1);
  EXPECT_EQ(Said(), "Enough");
  EXPECT_FALSE(engine::Scenes::Find("FilterTutorial"));
}

TEST_F(Tutorial, AStepThatCannotDoItsWorkLeavesTheGamePlayable) {
  for (
      const char* step :
      {R"({"type": "TutorialRestrictScreen", "objectName": "Missing"})",
       R"({"type": "TutorialRestrictScreen"})",
       R"({"type": "TutorialHomeWait", "watchObject": "Missing", "waitObjectActiveModeFlag": true})",
       R"({"type": "TutorialGameWait", "waitForRoomNo": 2, "touchDisable": true})",
       R"({"type": "TutorialSendMessage", "objectName": "Tutorial", "methodName": "DeserializeJson"})",
       R"({"type": "Misspelt"})"}) {
    ExpectErrors errors;
    clicks.clear();
    // Begin has read the steps by now, so this text matters only to the step that sends
    // DeserializeJson to the lesson's own object.
    Begin(step).json = "{ which makes the message above throw";
    Wait(3.3f);
    EXPECT_FALSE(TutorialController::isTutorial) << step;
    Tap("Other");
    EXPECT_EQ(clicks, "Other") << step;
  }
}

TEST_F(Tutorial, EndsTheRunUnlessItIsAStoryOrThePlayerHasLeft) {
  // The first step is not alive, so "dead" must never be told.
  const std::string steps = R"({"type": "TutorialAddItem", "itemNames": ["dead"], "alive": "FALSE"},
                               {"type": "TutorialGameWait", "waitForRoomNo": 2},
                               {"type": "TutorialAddItem", "itemNames": ["I01"]})";
  Port<DungeonController> port(dungeon);
  for (const bool isStory : {false, true}) {
    // Resets the fields in place, since the port was opened on this very object.
    dungeon = {};
    Begin(steps).isStory = isStory;
    // Without a dungeon this kind of step gives up within 3.3 seconds, as the test above shows;
    // with one it is still waiting after 5.
    Wait(5);
    EXPECT_EQ(dungeon.told, "");
    dungeon.room = 2;
    Step(5);
    EXPECT_EQ(dungeon.told, isStory ? "stop;I01;" : "stop;I01;home;");
  }
  dungeon = {};
  Begin(steps);
  Step(5);
  // A dungeon that is gone for a single frame ends the lesson. Opening it again brings back
  // neither the steps nor the way home.
  port.Close();
  Step();
  port.Open(dungeon);
  Step(5);
  EXPECT_EQ(dungeon.told, "");
  EXPECT_FALSE(TutorialController::isTutorial);
}

TEST_F(Tutorial, ButtonsStayOffUntilTheAwaitedValueEndsIt) {
  Begin(R"({"type": "TutorialButtonControl", "disableButtons": ["Other"]},
           {"type": "TutorialValuePause", "prefsName": "lesson", "prefsValue": 4})");
  Step(5);
  Tap("Other");
  Tap("Target");
  // A second lesson runs while the first still waits, and stores the 4 that the first one awaits.
  Begin(R"({"type": "TutorialValue", "prefsName": "lesson", "prefsValue": 4})");
  Step(10);
  Tap("Other");
  EXPECT_EQ(clicks, "TargetOther");
}

TEST_F(Tutorial, AnIntroductionShowsItsDialogAndThenLinesWithTheirPictures) {
  SceneObject* dialog = SceneObject::Create("Hello", centre, false);
  // The fairy is silent until the dialog is closed. The wait of 100 seconds is not gone through:
  // three frames after the last line the lesson is over.
  Begin(R"({"type": "IntroductionOfTutorial", "dialogName": "Hello",
            "messages": ["{Tutorial/Book}Look", "#Gone"]},
           {"type": "TutorialWaitTime", "waitTime": 100})");
  Wait(1);
  EXPECT_TRUE(dialog->IsActive());
  EXPECT_FALSE(fairy->IsRunning);
  dialog->SetActive(false);
  // The name in braces brings the picture and "#" takes it away; neither is part of what is said.
  for (const bool hasPicture : {true, false}) {
    Wait(1);
    EXPECT_EQ(Said(), hasPicture ? "Look" : "Gone");
    EXPECT_EQ(TutorialController::dialogImage()->IsShown(), hasPicture);
    TapAt(0, 0);
  }
  Step(3);
  EXPECT_FALSE(TutorialController::isTutorial);
}

TEST_F(Tutorial, ATipHoldsTheNextStepUntilItsLastLine) {
  Begin(R"({"type": "TutorialTipsDialog", "messages": ["one", "two"]})");
  for (int line = 0; line < 2; ++line) {
    Wait(1);
    EXPECT_TRUE(TutorialController::isTutorial);
    Tap("Next");
  }
  Step(3);
  EXPECT_FALSE(TutorialController::isTutorial);
}

TEST_F(Tutorial, LaterOutlastsAGameThatIsClosedAtOnce) {
  using MarloxLib::Qs::PlayerPrefs;
  PlayerPrefs::SetBool("is_tutorial_continue", true);
  SceneObject::Create("NextTutorialDialog", centre)->Add<NextTutorialDialogManager>().OnNo();
  PlayerPrefs::Reset();
  // The fallback is true, so false can come only from the value that OnNo stored over the true
  // above.
  EXPECT_FALSE(PlayerPrefs::GetBool("is_tutorial_continue", true));
}

TEST_F(Tutorial, StepsAreWrittenAsTheyAreRead) {
  // Fields that are left out are written with their defaults, numbers as texts, and showCursor 3
  // by its name, Top.
  TutorialController& first = Begin(R"({"type": "TutorialWaitTime", "waitTime": 1.5, "label": "\""},
      {"type": "TutorialRestrictScreen", "showCursor": 3}, {"type": "TutorialAddItem", "itemNames": ["a", 2]})");
  first.SerializeJson();
  const std::string written = first.json;
  EXPECT_THAT(written, testing::StartsWith(
                           "{\"tutorialBehaviors\" : [\n{\n\t\"type\" : \"TutorialWaitTime\",\n"
                           "\t\"waitTime\" : \"1.5\",\n\t\"touchDisable\" : \"False\",\n"
                           "\t\"sendEvent\" : \"False\",\n\t\"label\" : \"\\\"\",\n"
                           "\t\"alive\" : \"True\"\n},\n"));
  EXPECT_THAT(written, testing::HasSubstr(R"("showCursor" : "Top")"));
  EXPECT_THAT(written, testing::HasSubstr(R"("itemNames" : ["a","2"])"));
  // What was written must give the same text when it is read and written again, or a lesson would
  // change each time it is saved.
  first.ClearTutorial();
  first.DeserializeJson();
  first.SerializeJson();
  EXPECT_EQ(first.json, written);
  EXPECT_ANY_THROW(Begin(R"({"type": "TutorialWaitTime", "waitTime": "soon"})"));
}

}  // namespace
