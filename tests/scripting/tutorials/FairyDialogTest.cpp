/*
 * Plays dialogue scripts on a screen and checks which texts appear, where the portraits stand and
 * how a dialogue ends. Say starts a script, Wait and Step let it run, taps move it on, and Said
 * gives the text on show. The tests of FairyDialogTextData and FairyDialogStageData need no
 * screen: they check how a line splits into commands and how places are ordered.
 */
#include <fstream>

#include "engine/ui/Picture.h"
#include "foundation/text/Text.h"
#include "scripting/fairy/stage/BustupParam.h"
#include "scripting/fairy/stage/FairyDialogManagerSprite.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"
#include "tests/scripting/tutorials/FairyScreen.h"
#include "tests/support/SourceFolder.h"

namespace {

class FairyDialog : public FairyScreen {
 protected:
  // Reads every text to its end and takes each first answer.
  std::string ReadThrough() {
    std::string all, last;
    // Thirty rounds are the limit, so a script that never ends fails the check below instead of
    // hanging the test.
    for (int round = 0; round < 30 && fairy->IsRunning; ++round) {
      Wait(3);
      if (Said() != last && !Said().empty()) all += (all.empty() ? "" : " | ") + Said();
      last = Said();
      engine::Scenes::Find("Choice0") ? Tap("Choice0") : TapAt(0, 0);
    }
    EXPECT_FALSE(fairy->IsRunning);
    return all;
  }
  SceneObject* Avatar(const char* name) { return fairy->avatorContainerObject->Find(name); }
};

// In these cases heads of up to three letters, such as C1 or BGX, name a target, while WAIT is a
// command without one. What follows the command stays one parameter, colons included. [431C00],
// [br] and an unclosed bracket stay in the message.
TEST(FairyScript, ShortHeadsAreTargetsAndOthersCommands) {
  const std::pair<const char*, const char*> cases[] = {
      {"[C1:PTN:3]", "t:C1 c:PTN p:3;"},
      {"[WAIT:1.5][SE:jingle]", "t: c:WAIT p:1.5;t:SE c:jingle p:;"},
      {"[BGX:ON] ", "t:BGX c:ON p:;t: c:MESSAGE p: ;"},
      {"[Hi:MACRO:C1:ON,C1:PTN:2]", "t:Hi c:MACRO p:C1:ON,C1:PTN:2;"},
      {"[431C00]a: b[br][x:", "t: c:MESSAGE p:[431C00]a: b[br][x:;"},
  };
  for (const auto& [line, expected] : cases) {
    std::string commands;
    for (const auto& data : FairyDialogTextData::Parse(0, line).data) {
      commands += data.ToString().substr(4) + ";";
    }
    EXPECT_EQ(commands, expected);
  }
}

TEST_F(FairyDialog, TheExamplesOfTheManualShowWhatItSays) {
  std::ifstream page(SourceFolder() / "content/DIALOGUES.md");
  std::vector<std::string> script;
  int played = 0;
  for (std::string line; std::getline(page, line);) {
    script.push_back(line);
    if (line == "```dialogue") script.clear();
    if (!line.starts_with("// shows: ")) continue;
    fairy->Say(script);
    // The prefix is 10 characters long; the rest is the expected text, joined with " | " as
    // ReadThrough does it.
    EXPECT_EQ(ReadThrough(), line.substr(10));
    ++played;
  }
  // Without this the test would pass when the page cannot be opened or holds no example.
  EXPECT_GT(played, 0);
}

TEST_F(FairyDialog, JapaneseLinesEndBetweenPhrases) {
  fairy->Say({"残りターンが30ふえ、HPも少し回復する。"});
  Wait(3);
  std::string lines;
  for (auto* label : fairy->textEngineObject->Owner().GetAllInChildren<engine::Label>()) {
    lines += label->Text() + "|";
  }
  EXPECT_EQ(lines, "残りターンが30ふえ、HPも|少し回復する。|");
}

TEST_F(FairyDialog, FaultyScriptsComeToAnEnd) {
  // In the second script the jump goes back to the label right before it, so b is never reached,
  // and the dialogue still has to end. Labels, macros and portraits that do not exist must not
  // keep the text from showing.
  const std::pair<std::vector<std::string>, const char*> cases[] = {
      {{"// only this"}, ""},
      {{"a[LABEL:x][JUMP:x]b"}, "a"},
      {{"[JUMP:nowhere][MACRO:none][WHAT:ever]a"}, "a"},
      {{"[C2:ASSET:Missing][C2:LEFT][C2:PTN:1]a"}, "a"},
      {{"[C1:CUTIN:Q][C1:CUTOUT:Q][CHANGE:C1][POSITION:-1:][ARROW:1]a"}, "a"},
      {{"[FADE:0,0,0:1,0,0]a[SELECT:TYPE:1][SELECT:no comma]b"}, "a | b"},
  };
  for (const auto& [script, shown] : cases) {
    fairy->Say(script);
    EXPECT_EQ(ReadThrough(), shown) << script[0];
  }
}

TEST_F(FairyDialog, AnEndlessScriptCanBeLeftEvenWithoutItsButton) {
  fairy->AddMessage("[LABEL:x][PTN:2][JUMP:x]");
  fairy->PlayAs({.hasCloseButton = false, .canBeHurried = false});
  Step(5);
  Tap("Skip");
  EXPECT_FALSE(fairy->IsRunning);
}

TEST_F(FairyDialog, TapsPressesAndTimeEachGoOnInTheirWay) {
  fairy->Say({"The first line", "[WAIT:2]Timed", "one", "two", "three", "four"});
  Step(5);
  TapAt(0, 0);
  EXPECT_EQ(Said(), "The first line");
  Wait(3);
  EXPECT_EQ(Said(), "The first line");
  TapAt(0, 0);
  TapAt(0, 0);
  Wait(1);
  EXPECT_EQ(Said(), "Timed");
  // No tap is needed here: 1 and 1.5 seconds together exceed the 2 of WAIT, and the next line
  // comes.
  Wait(1.5f);
  EXPECT_EQ(Said(), "one");
  TapAt(0, 0, 1);  // its end is no tap
  EXPECT_EQ(Said(), "three");

  fairy->IsAutoSkipMode = true;
  fairy->OnPress();
  fairy->OnDrag();
  fairy->OnDrag();
  fairy->OnRelease();
  Wait(3);
  EXPECT_FALSE(fairy->IsRunning);
}

TEST_F(FairyDialog, SkippingLeavesTheLastMusicAndTellsHome) {
  struct : DungeonController, HomeController {
    std::string told;
    void SetMusicAfterContinue(std::string_view name) override { told += std::string(name) + ";"; }
    void SetFairyEndStory() override { told += "end;"; }
  } scenes;
  const Port<DungeonController> dungeon(scenes);
  const Port<HomeController> home(scenes);
  engine::Scenes::SetCurrentName("03_Game");
  fairy->IsTutorial = false;
  // This loop has no end of its own, and calm lies beyond the text on show; leaving must still
  // find that music.
  fairy->Say({"a", "[LABEL:again][SE:BGM:calm]b[JUMP:again]"});
  Step(5);
  fairy->StateSaveCloseing();
  // Emptied here, so the next check shows that Skip tells the music anew and then the end.
  EXPECT_EQ(std::exchange(scenes.told, ""), "calm;");
  Tap("Skip");  // the player has come back
  EXPECT_EQ(scenes.told, "calm;end;");
  EXPECT_THAT(fairy->avatorContainerObject->Children(), testing::IsEmpty());
}

TEST_F(FairyDialog, PortraitsTakeTheirMarksAndCloseUp) {
  // POSITION gives two marks, at x -200 and -100. CHANGE swaps the portraits, so Bustup0000 goes
  // from -200 to -100; once OUT has removed Guest, it takes the mark for one.
  fairy->Say({"[C2:ASSET:Guest][POSITION:2:-200,0,-100,0][C2:LEFT][C2:PTN:2][UPDATE:LEFT]a",
              "[CHANGE:C1,C2]b", "[C2:OUT]c", "[C1:RIGHT][UPDATE:]d"});
  const auto next = [&] {
    TapAt(0, 0);
    Wait(1);
  };
  Wait(1);
  EXPECT_EQ(Avatar("Bustup0000")->LocalPosition().x, -200);
  EXPECT_EQ(Avatar("Guest")->LocalPosition().x, -100);
  EXPECT_TRUE(Avatar("Guest/Guest/02")->IsShown());
  EXPECT_FALSE(Avatar("Guest/Guest/01")->IsShown());
  next();
  EXPECT_EQ(Said(), "b");
  EXPECT_EQ(Avatar("Bustup0000")->LocalPosition().x, -100);
  next();
  EXPECT_FALSE(Avatar("Guest"));
  EXPECT_EQ(Avatar("Bustup0000")->LocalPosition().x, -140);  // the mark of the prologue, for one
  next();
  EXPECT_EQ(Avatar("Bustup0000")->LocalPosition().x, 140);
}

TEST_F(FairyDialog, EffectsReachAPictureAndItsPartsFollowItsDepth) {
  // In SHADER, & separates the effects and slashes their values: OUTLINE takes 2 as its number and
  // 1/0/0/1 as its colour.
  fairy->Say({"[C2:ASSET:Guest][C2:LEFT][C2:PTN:1]a", "[C2:SHADER:NOISE&OUTLINE/2/1/0/0/1]b",
              "[C2:OFF][C2:PTN:2]c"});
  Wait(1);
  auto& picture = Avatar("Guest")->Add<engine::Picture>();
  picture.SetDepth(37);
  picture.Owner().Add<BustupParamTexture>().textureObject = &picture;
  auto& part = Avatar("Guest/Guest")->Add<engine::Widget>();
  part.SetDepth(3);
  part.Owner().Add<FairyDialogManagerSprite>().parentSceneling = Avatar("Guest");
  TapAt(0, 0);
  Wait(1);
  // The part has given up its own depth of 3 and follows the picture's 37.
  EXPECT_EQ(part.Depth(), 35);
  EXPECT_EQ(picture.GetMaterial()->GetNumber("_IsNoise"), 0);
  EXPECT_EQ(picture.GetMaterial()->GetNumber("_IsOutLine"), 2);
  EXPECT_EQ(picture.GetMaterial()->GetColour("_OutLineColor"), (engine::Colour{1, 0, 0, 1}));
  TapAt(0, 0);
  EXPECT_EQ(picture.GetMaterial()->GetNumber("_IsOutLine"), 0) << "it has appeared anew";
}

TEST(FairyStage, AKeyMovesBeforeWhoeverHasThatPlace) {
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"C", "0", "CAB"}, {"A", "2", "BAC"}, {"C", "2", "ABC"}, {"A", "9", "BCA"}};
  // Each case starts from ABC. A moved to 2 goes before C, who holds that place: BAC. C moved to 2
  // meets itself and stays, and 9 is past the end, so A goes last. R stands in layer 2 and does
  // not count.
  for (const auto& [key, index, expected] : cases) {
    FairyDialogStageData stage;
    stage.SetPosition("3", "0,0,1,0,2,0");
    for (const char* one : {"A", "R", "B", "C"}) stage.SetLayer(one, *one == 'R' ? 2 : 1);
    stage.ChangePosition(key, index);
    std::string order;
    for (const auto& [name, mark] : stage.GetPositions(1)) order += name;
    EXPECT_EQ(order, expected);
  }
}

}  // namespace
