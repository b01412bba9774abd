/*
 * Builds the developers' panels from labelled entries. A DeveloperMenu is mostly a local that is
 * gone when its function returns, while the DebugPanel stays, so actions hold the panel and copies
 * of their values. An entry made with Add closes its panel before it acts, so going back, or
 * showing a changed choice, means building the menu anew. The fighters and the stage of a test
 * battle lie in variables of this file and outlast the menus. OpenMain leaves the check of "Dev"
 * to its caller.
 */
#include "home/developer/DeveloperMenu.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/Progress.h"
#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Convert.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/scene/SceneNames.h"
#include "home/controller/HomeManager.h"
#include "home/playback/SpecialCutin.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/meta/SpecialCutinOption.h"
#include "scripting/host/ScriptMachine.h"
#include "scripting/tutorials/stories/StoryManager.h"
#include "services/developer/DebugPanel.h"
#include "services/offers/PlacementManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "startup/flow/SceneChanger.h"
#include "startup/title/LaterScenes.h"
#include "webapi/URL.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

namespace {

constexpr const char* kOfferTestTitle = "Tapjoyテスト";

// Needs a living HomeManager: the instance is dereferenced unasked, so entries that use this may
// run only while the home scene has one.
HomeManager& Home() { return *HomeManager::Instance(); }

// --- stages, stories, screens ---

void ChooseStage(const std::vector<std::string>& kinds, int history,
                 std::function<void(int)> chosen) {
  // The picked id goes to the callback after this panel has closed, so the callback may open the
  // next menu at once.
  DeveloperMenu menu("ステージ選択", history);
  for (const auto& [areaId, area] : StageDataManager::Instance()->areaDataDict) {
    // An area is listed only if its kind equals one of the given ones exactly; its dungeons follow
    // without a filter of their own.
    if (std::ranges::count(kinds, area->Kind) == 0) continue;
    for (const auto& dungeon : area->dungeons) {
      menu.Add(Composed("{0}:{1}", dungeon->Id, pqMasterDataPatch::DungeonName(*dungeon)),
               [chosen, id = dungeon->Id] { chosen(id); });
    }
  }
}

void DebugMenuStage() {
  ChooseStage({"DEBUG"}, 5, [](int id) { Home().GotoDungeon(id, true); });
}

void DebugMenuScenario() {
  DeveloperMenu menu("Story確認", 5);
  const engine::Value stories = ScriptMachine::Instance()->GetLua().Find("Story");
  // The panel is already there at this point, so without a "Story" table it stays without entries.
  if (stories.IsNone()) return;
  for (const auto& story : stories.To<OrderedMap<std::string, engine::Value>>()) {
    // The label is the bare key of the table; the story manager gets it with "SO:" in front. The
    // code is built now and kept by the action, because the table is a local.
    menu.Add(story.first,
             [code = "SO:" + story.first] { StoryManager::Instance()->MakeStory(code); });
  }
}

// Only the marks of areas go back to unseen, along with the pending story. Marks of single
// dungeons stay; DungeonButton::DebugClearDispStoryFlag resets those one by one.
void ForgetStories() {
  for (const auto& [id, area] : StageDataManager::Instance()->areaDataDict) {
    Progress::MarkArea(id, Progress::kUnseen);
  }
  Progress::SetPendingStory(0);
}

void DebugFrameMenu() {
  // With "!" it opens as a modal frame.
  static constexpr std::pair<const char*, std::string_view> kFrames[] = {
      {"History画面", "/PvpHistory?debug=1"},
      {"History画面(ID指定)", "/PvpHistory?debug=1&query=1"},
      {"FriendGachaClient", "/FriendGachaClient"},
      {"Quest画面", "/Quest"},
      {"Quest画面(Debug)", "/Quest?debug=1"},
      {"Friend画面", "/FriendTop"},
      {"宝箱画面", "!SoloDuelTreasure"},
      {"SoloDuel", "/Panel(21_SelectSoloDuelArea)"},
      {"新Gacha", "/WindowGacha"},
      {"装備強化合成", "!ArmamentMergeEffect?debug=1&mode=powerup"},
      {"装備強化合成（失敗）", "!ArmamentMergeEffect?debug=1&mode=powerup&fail=1"},
      {"Ability育成合成", "!ArmamentMergeEffect?debug=1&mode=mergeability"},
      {"Ability育成合成（失敗）", "!ArmamentMergeEffect?debug=1&mode=mergeability&fail=1"},
      {"Ability付与合成", "!ArmamentMergeEffect?debug=1&mode=appendability"},
      {"Ability付与合成（失敗）", "!ArmamentMergeEffect?debug=1&mode=appendability&fail=1"},
      {"Vorn viewer", "/VornViewer"},
      {"Vorn picker", "/VornPicker"},
  };
  DeveloperMenu menu("画面Test", 5);
  for (const auto& frame : kFrames) {
    // The view points into the static table, so it is still valid when the button is pushed.
    menu.Add(frame.first, [target = frame.second] {
      // The mark is cut off before the name is used: "!SoloDuelTreasure" opens "SoloDuelTreasure"
      // as a modal frame, while "/Quest" is pushed whole, with its slash. The cast to void gives
      // both ways out of the lambda the same return type.
      if (!target.starts_with('!')) return void(WindowManager::PushFrame(std::string(target)));
      WindowManager::ShowModalFrame(std::string(target.substr(1))).Subscribe();
    });
  }
}

void ChooseCutin() {
  DeveloperMenu menu(kOfferTestTitle, 3);
  for (const auto& row : Master::SpecialCutinOption::Dict) {
    menu.Add(SpecialCutin::TitleOf(*row.second),
             [option = row.second] { SpecialCutin::Open(option); });
  }
}

// --- party battles against the server's dummies ---

struct Dummy {
  // JSON_MEMBERS below lists what is read from the server's answer, so a new field has to be named
  // there too.
  int32_t Id = 0;
  std::string Name;
  JSON_MEMBERS(Dummy, Id, Name)

  std::string Label() const { return Composed("{0}:{1}", Id, Name); }
};
using Dummies = std::vector<Dummy>;

// Indexed by team, 0 or 1. The choice lives as long as the program, so reopening the menu shows
// the last pair.
int32_t dummyId[2] = {1, 1};
int32_t debugPvpDungeonId = 940101;

// The menu appears only when the answer has come. Since this takes a plain function pointer, the
// receiver can capture nothing and has to find everything but the list in the variables above.
void AskForDummies(void (*then)(const Dummies&)) {
  WebApiManager::Request("query/pvp_dummy", Json(), [then](const Json& answer) {
    then(JsonExtension::Get<Dummies>(answer, "dummies"));
  });
}

void SelectPvpDummy(const Dummies& dummies) {
  DeveloperMenu menu("PvP対戦相手選択", 5);
  for (const Dummy& dummy : dummies) {
    // The choice is written as a line of settings: for the dummy 7 it is "PVP.FixDummyId=7".
    menu.Add(dummy.Label(),
             [id = dummy.Id] { Configure::Parse("PVP.FixDummyId=" + std::to_string(id)); });
  }
}

void StartDebugBattle() {
  WebApiManager::Request("pvp/battle",
                         {{"debug_dummy_ids", dummyId}, {"debug_stage_id", debugPvpDungeonId}},
                         [](const Json& answer) {
                           // The history has to be handed over before the change of scene begins,
                           // as the battle scene is to play what was prepared.
                           Port<LaterScenes>::Get().PrepareDebugBattle(answer.at("history"));
                           SceneChanger::Instance()->ChangeScene(scenes::kBattle).Subscribe();
                         });
}

// Declared early because the two menus call each other: the first opens the list of a team, and a
// choice there builds the first anew.
void DebugPvpMenu1(const Dummies& dummies);

void DebugPvpMenu2(const Dummies& dummies, int team) {
  DeveloperMenu menu(Composed("チーム{0}", team + 1), 0);
  for (const Dummy& dummy : dummies) {
    // Dummies with an id above 10000 are left out here, though SelectPvpDummy offers them. 10000
    // itself is still listed.
    if (dummy.Id > 10000) continue;
    // Copies the whole list into each entry. The reference belongs to a caller that has returned
    // by the time the button is pushed.
    menu.Add(dummy.Label(), [=] {
      dummyId[team] = dummy.Id;
      DebugPvpMenu1(dummies);
    });
  }
}

void DebugPvpMenu1(const Dummies& dummies) {
  DeveloperMenu menu("PvP", 0);
  for (const int team : {0, 1}) {
    // Looks up the name for the stored id. An id that is not in the list shows as "?", so team 0
    // then reads "チーム1:?", but the id itself stays as it is. Teams count from 0 in the code and
    // from 1 on the label.
    const auto dummy = std::ranges::find(dummies, dummyId[team], &Dummy::Id);
    menu.Add(Composed("チーム{0}:{1}", team + 1,
                      dummy == dummies.end() ? std::string("?") : dummy->Name),
             [=] { DebugPvpMenu2(dummies, team); });
  }
  const auto stage = StageDataManager::Instance()->dungeonDataDict.Find(debugPvpDungeonId);
  menu.Add("ステージ:" + (stage ? pqMasterDataPatch::DungeonName(*stage) : "?"), [=] {
    // Both kinds of battle stages are offered. The choice is stored first, then this menu is built
    // again, so that its label names the new stage.
    ChooseStage({"PVP", "PVP_DEBUG"}, 0, [=](int id) {
      debugPvpDungeonId = id;
      DebugPvpMenu1(dummies);
    });
  });
  menu.Add("対戦開始", StartDebugBattle);
}

void DebugPvpMenu() { AskForDummies(DebugPvpMenu1); }

// --- sounds ---

void StopSounds() { SoundManager::Stop(""); }
// Declared early because the three sound menus lead to one another in a circle.
void DebugSoundMenu();
void DebugSoundMenu21();

void DebugSoundMenu22(const std::string& name) {
  DeveloperMenu menu("Sound test２", 0);
  menu.Add("戻る", DebugSoundMenu21);
  const std::pair<std::string, int> changes[] = {
      {name, 0}, {"up 10", 10}, {"up 1", 1}, {"down 1", -1}, {"down 10", -10}};
  for (const auto& change : changes) {
    // The entries stay open, so the volume can be changed by repeated pushes: "up 10" twice and
    // "down 1" once ask for 19 more in all.
    menu.AddStaying(change.first, [name, step = change.second] {
      SoundManager::Instance()->ChangeTestSoundVolue(name, step);
      // The sound starts over after each step, so that the new volume is heard. The first entry,
      // with step 0, only replays it.
      SoundManager::Stop(name);
      SoundManager::Play(name);
    });
  }
}

void DebugSoundMenu21() {
  DeveloperMenu menu("Sound test２", 0);
  menu.Add("戻る", DebugSoundMenu).AddStaying("停止", StopSounds);
  for (const auto& sound : SoundManager::Instance()->GetTestSoundListAll()) {
    // The first part of a pair is just the label; the second is the name that the sound manager
    // takes. The plain sound menu shows that name itself.
    menu.Add(sound.first, [name = sound.second] { DebugSoundMenu22(name); });
  }
}

void DebugSoundMenu() {
  DeveloperMenu menu("Sound test", 0);
  menu.Add("Volume調整", DebugSoundMenu21).AddStaying("停止", StopSounds);
  for (const auto& sound : SoundManager::Instance()->GetTestSoundListAll()) {
    menu.AddStaying(sound.second, [name = sound.second] { SoundManager::Play(name); });
  }
}

// --- single entries ---

// Shows a stored mode, and goes on to the next one.
void AddMode(DeveloperMenu& menu, const std::string& label, std::string_view key, int count) {
  // The mode is read once, when the menu is built, and the action works from that copy. With a
  // count of 3 the pushes go 0, 1, 2 and back to 0. The new value shows when the menu is opened
  // again. The key is kept as a view, so it has to be a literal or other lasting text.
  const int mode = engine::Preferences::GetInt(key);
  menu.Add(label + std::to_string(mode),
           [=] { engine::Preferences::SetInt(key, (mode + 1) % count); });
}

void DrawWithoutShow() {
  WebApiManager::Request("lot/draw", {{"kind", "DUEL"}, {"num", 1}}, [](const Json& answer) {
    using Rewards = std::vector<UserData::PresentCommandResult>;
    // Rewards go straight into the user data, with no scene to show them. An answer without
    // "presents" gives an empty list and changes nothing.
    for (const auto& reward : JsonExtension::GetOrDefault(answer, "presents", Rewards())) {
      reward.UpdateUserData(UserData::Instance());
    }
  });
}

void ShowCommonTest() {
  // The object lies inside the bundle, so it can be created only after the bundle has loaded.
  ResourceCache::LoadBundle("Common")
      .Then([](const auto&) { return ResourceCache::Create("Common#CommonTest"); })
      .Subscribe([](const HomeManager::Object& test) {
        // Keeps the local position and scale from the bundle, so the object stands relative to the
        // camera.
        test->SetParent(engine::Scenes::Find("Camera"), engine::Keep::LocalValues);
      });
}

void OpenDevelopPage() {
  Home().OnPushButtonGotoEvent();
  Home().OpenWebView(Pelquin::URL::WebView_Develop(), "");
}

void EquipStrongest() {
  Home().SetAutoEquipVorn();
  Home().SetAutoEquipDuelVorn();
}

// Keeps only a view of the link, so the text must outlive the menu, as the literals in OpenMain
// do.
std::function<void()> Following(std::string_view link) {
  return [link] { Home().OpenUrl(link); };
}

}  // namespace

// The panel hangs under the scene's camera object. This class only refers to it and destroys
// nothing when it goes out of scope.
DeveloperMenu::DeveloperMenu(const std::string& title, int history)
    : panel_(DebugPanel::Create(title, engine::Scenes::Find("Camera"))) {
  panel_.HistoryCount = history;
}

DeveloperMenu& DeveloperMenu::Add(const std::string& label, std::function<void()> action) {
  // Captures a reference to the panel and not `this`, since the menu object is usually gone by the
  // time of the push. Closing comes first, so that a panel opened by the action is not mixed up
  // with this one.
  return AddStaying(label, [panel = engine::Ref(&panel_), action = std::move(action)] {
    panel->Close();
    action();
  });
}

DeveloperMenu& DeveloperMenu::AddStaying(const std::string& label, std::function<void()> action) {
  panel_.AddButton(label, std::move(action));
  return *this;
}

void DeveloperMenu::OpenOfferWallTest() {
  // Scripts come here without passing the developers' button, so the setting is asked for here.
  if (!Configure::GetBool("Dev")) return;
  DeveloperMenu(kOfferTestTitle, 5).Add("オファーウォール", [] {
    PlacementManager::Show("OfferWall");
  });
}

void DeveloperMenu::OpenMain() {
  DeveloperMenu menu("デバッグメニュー", 5);
  menu.Add("Stage", DebugMenuStage).Add("Story確認", DebugMenuScenario);
  // Later libraries get the bare panel, which they can wrap in a DeveloperMenu of their own. Their
  // entries are added at this point, after the two for stages and stories.
  Port<DeveloperEntries>::Get().AddDebugMenu(menu.Panel());
  menu.Add("Story既読Clear", ForgetStories)
      .Add("Duel gacha test API", DrawWithoutShow)
      .Add("Duel gacha test 演出", [] { Home().PlayEventGachaMulti("DUEL:10"); })
      .Add("位置情報test", [] { Port<DeveloperEntries>::Get().OpenLocationTest(); })
      .Add("動画再生test",
           Following(
               "tavrolin:///movie?filename=360x540x1%2Eavi&param=%7B%22isFullScreen%22%3Atrue%7D"))
      .Add("開発Web", OpenDevelopPage);
  // AddMode takes the menu as an argument and returns nothing, so the chain of Add calls breaks
  // off here and starts again below. This mode runs from 0 to 2; the other one switches between 0
  // and 1.
  AddMode(menu, "Autoplay:", "dev_autoplay_mode", 3);
  menu.Add("PVP Dummy選択", [] { AskForDummies(SelectPvpDummy); })
      .Add("PVP", DebugPvpMenu)
      .Add("画面Test", DebugFrameMenu)
      .Add("Sound test", DebugSoundMenu)
      .Add("自動Vorn set", EquipStrongest)
      .Add("新Login bonus", [] { Home().CheckLoginBonusSheet(); })
      .Add("Special cutin", ChooseCutin);
  AddMode(menu, "補助Duel test:", "dev_duel_assist_mode", 2);
  menu.Add("Common AssetBundle", ShowCommonTest)
      .Add("URL Serial", Following("tavrolin:///script?func=Hooks.SendSerial&serial=testing"))
      .Add("Lua", [] {
        ScriptMachine::ExecuteThreadWithFunctionName("Hooks.OnHomeDebugMenu", {}).Subscribe();
      });
}
