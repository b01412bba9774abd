/*
 * Builds the nested cheat menus of a dungeon: each entry holds a callback that changes the live
 * run through run::Player, run::PlayerSide, run::Map or the GameManager. A submenu is built when
 * its entry is picked, so it shows the rows and switch states of that moment. Skills and souls
 * share one path: Browse lists the rows in groups, and the chosen row goes to ChooseSlot, which
 * hands the picked slot to a callback that stores the row. Callbacks outlive the function that
 * builds them, so they capture by value, apart from references into the static table of switches.
 */
#include "devtools/cheats/DungeonCheats.h"

#include <algorithm>
#include <set>

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"
#include "home/developer/DeveloperMenu.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "scripting/host/ScriptMachine.h"

namespace {

using RogueLib::PlayerManager;

// Usable only while a GameManager exists, since the pointer is dereferenced as it comes.
GameManager& Game() { return *GameManager::Instance(); }

std::string RowLabel(const engine::Value& key, const Master::Row& row) {
  return Composed("[FFFF00]{0}: [FFFFFF]{1}", key, pqMasterDataPatch::pqNameOrBase(row));
}

// --- looking ---

void LogEnemies() {
  for (const RogueLib::EnemyClass& enemy : run::Roster().enemyClasses) {
    // Enemies without hit points can still be in the roster; they are left out of the log.
    if (enemy.hitPoint <= 0) continue;
    engine::Log::Write(
        Composed("No: {0}, 名前:{1}, 敵ID:{2}, HP:{3}, 攻撃:{4}, 防御:{5} 金:{6} EXP:{7}",
                 enemy.enemyNo, enemy.Name(), enemy.excelId, enemy.hitPoint, enemy.attack,
                 enemy.defense, enemy.gold, enemy.haveExperience));
  }
}

// Gets its result by using three made-up skills on the player's side, one for each kind of sight,
// and only then refreshes the map and the items and traps, once for all three.
void SeeEverything() {
  for (const char* type : {"view_map", "view_enemy", "view_item"}) {
    const Json skill = {
        {"scope", "self"}, {"effect", Json::object()}, {"special", {{"type", type}}}};
    run::PlayerSide().UseSkill(skill, false, -1);
  }
  Game().updateMap(true, false);
  Game().updateItemTrap();
}

// --- skills and souls ---

constexpr int kGroupSize = 100;

// Groups of ids from 0 to `lastStart`; the last one holds all the rest.
template <class Row>
void Browse(const std::string& word, int lastStart, void (*chosen)(std::shared_ptr<Row>)) {
  // The rows of a group are collected when the group is picked, not here, so opening this menu
  // costs only one entry for each hundred.
  DeveloperMenu groups(word + "グループ一覧", 0);
  for (int start = 0; start <= lastStart; start += kGroupSize) {
    groups.Add(Composed("{0}ID: {1}〜", word, start), [=] {
      Master::Rows<Row> rows;
      for (const auto& [id, row] : Row::Dict) {
        // A group excludes its start and includes its end: start 100 takes ids 101 to 200, and id
        // 0 falls in no group. For the last start the upper limit is dropped, so ids far above the
        // number of rows are still listed.
        if (id > start && (id <= start + kGroupSize || start == lastStart)) rows.push_back(row);
      }
      std::ranges::sort(rows, std::greater(), &Row::Id);
      DeveloperMenu list(word + "一覧", 5);
      for (const auto& row : rows) list.Add(RowLabel(row->Id, *row), [=] { chosen(row); });
    });
  }
}

// Leaves what is stored to `put`, so skills and souls can share the menu. It returns the menu so
// that the caller can add entries of its own, as OfferSkill does.
DeveloperMenu ChooseSlot(const Master::Row& row, std::function<void(RogueLib::PLAYER::VORN&)> put) {
  DeveloperMenu menu("ヴォルン選択", 0);
  for (int slotNo = 1; slotNo <= RogueLib::PLAYER::CONST::VORN_SLOTS; ++slotNo) {
    menu.Add(Composed("{0}にセット", slotNo), [=, name = pqMasterDataPatch::pqNameOrBase(row)] {
      // Labels count slots from 1, the HUD from 0. An empty slot ends the callback before anything
      // is stored or announced.
      RogueLib::PLAYER::VORN* slot = Hud::VornSlot(slotNo - 1);
      if (!slot) return;
      put(*slot);
      Game().AddMessage(name + "をセットしました");
    });
  }
  return menu;
}

// Replaces the skill of the vorn that is already in the slot, not the vorn itself, and clears the
// cooldown so that the old skill's wait does not carry over to the new one.
void OfferSkill(std::shared_ptr<Master::ActionSkill> skill) {
  DeveloperMenu menu = ChooseSlot(*skill, [skill](RogueLib::PLAYER::VORN& slot) {
    slot.vorn->Skill = skill;
    slot.skillCooldown = 0;
  });
  // Immediate use goes through the first slot: its vorn gets the skill, useSkillVornNo selects
  // that slot, and UseMonsterSkill then runs. Nothing here puts the former skill back.
  menu.Add("すぐ使う", [skill] {
    if (!Hud::VornSlot(0)) return;
    Hud::VornSlot(0)->vorn->Skill = skill;
    Game().useSkillVornNo = 0;
    Game().UseMonsterSkill();
  });
}

void OfferSoul(std::shared_ptr<Master::PassiveSkill> soul) {
  ChooseSlot(*soul, [soul](RogueLib::PLAYER::VORN& slot) { slot.vorn->PSkill = soul; });
}

void BrowseSkills() {
  const int count = static_cast<int>(Master::ActionSkill::Dict.Size());
  // The last start comes from the number of rows, not from the highest id. For 250 rows it is 249
  // / 100 * 100 = 200, giving the starts 0, 100 and 200; for exactly 200 rows it is 100, so no
  // empty group follows.
  Browse("スキル", (count - 1) / kGroupSize * kGroupSize, OfferSkill);
}

void BrowseSouls() {
  // Only ids below 1000 are counted, and the result is rounded up. For 250 such souls the last
  // start is 349 / 100 * 100 = 300; if their ids run from 1 to 250, the group from 300 holds just
  // the souls from 1000 upwards.
  const auto count = std::ranges::count_if(Master::PassiveSkill::Dict.All(),
                                           [](const auto& soul) { return soul.first < 1000; });
  Browse("ソウル", static_cast<int>(count + kGroupSize - 1) / kGroupSize * kGroupSize, OfferSoul);
}

// --- statuses and switches ---

void ChooseStatus() {
  using Statuses = RogueLib::StatusCounters;
  // Pointers to member functions with one signature, so that a single loop can make all the
  // entries; each is called with 10. Statuses that need other arguments are added by hand below.
  static constexpr std::pair<const char*, bool (Statuses::*)(int)> kForTenTurns[] = {
      {"プロテクト", &Statuses::UpdateProtect}, {"透明", &Statuses::UpdateInvisible},
      {"倍速", &Statuses::UpdateHaste},         {"眠り", &Statuses::UpdateSleep},
      {"盲目", &Statuses::UpdateBlind},         {"衰弱", &Statuses::UpdateWeakened},
      {"毒", &Statuses::UpdatePoison},          {"混乱", &Statuses::UpdateConfuse},
      {"幻惑", &Statuses::UpdateHallucinatory}, {"束縛", &Statuses::UpdateBind},
      {"鈍足", &Statuses::UpdateSlow},          {"封印", &Statuses::UpdateSilence},
      {"ブレイブ", &Statuses::UpdateKeepBrave}};
  DeveloperMenu menu("状態変化", 3);
  menu.AddStaying("ブレイブゲージ", [] { run::PlayerSide().AddBraveChain(5); })
      .AddStaying("無敵", [] { run::Player().UpdateInvincible(128); })
      .AddStaying("パワーアップ", [] { run::Player().UpdatePowerUp(10, 0); });
  for (const auto& status : kForTenTurns) {
    menu.AddStaying(status.first, [update = status.second] { (run::Player().*update)(10); });
  }
}

void SetHugeHitPoints(bool on) {
  constexpr int kHuge = 9999;
  RogueLib::PlayerClass& hero = run::Player();
  // The adjustment is the gap up to 9999: a hero with a maxHitPoint of 150 gets 9849. Switching
  // off sets it to 0 and fills the hit points to the hero's own maximum. Both must be set before
  // the recalculation and the status refresh that follow.
  hero.adjust.maxHP = on ? kHuge - hero.maxHitPoint : 0;
  hero.hitPoint = on ? kHuge : hero.maxHitPoint;
  run::PlayerSide().calcEquipPlayer();
  Game().UpdateStatusAll();
}

// One row of the table of switches: the setting's key, the texts written for on and off, the
// messages, and an optional function for effects that the setting alone does not bring.
struct CheatSwitch {
  const char *label, *key, *on, *off, *saysOn, *saysOff;
  void (*apply)(bool on) = nullptr;

  // Some switches store "true" and others a number such as 9999, so both readings are tried;
  // either one counts as on.
  bool IsOn() const { return Configure::GetBool(key) || Configure::FloatOr(key, 0) != 0; }
};

constexpr CheatSwitch kSwitches[] = {
    {"HP9999", "Game.Debug.PlayerMaxHp9999", "true", "false", "プレイヤーの最大HPを9999にしました",
     "プレイヤーの最大HPを元に戻しました", SetHugeHitPoints},
    {"ダメージ9999", "Game.DebugFixPlayerDamage", "9999", "0",
     "プレイヤーが与えるダメージを9999にしました", "プレイヤーが与えるダメージを元に戻しました"},
    {"乱数", "Game.NoRandom", "true", "false", "ダメージを固定しました",
     "ダメージをランダムにしました"},
    {"敵からのダメージ1", "Game.DebugFixEnemyDamage", "1", "0", "敵からのダメージを1にしました",
     "敵からのダメージを元に戻しました"},
};

void AddSwitch(DeveloperMenu& menu, const CheatSwitch& cheat) {
  // `on` is the state the entry will bring about, so a switch that is off now is labelled ON. It
  // is fixed when the menu is built.
  const bool on = !cheat.IsOn();
  // Capturing the row by reference holds because kSwitches has static storage; a temporary
  // CheatSwitch must not be passed here.
  menu.Add(std::string(cheat.label) + (on ? "：ON" : "：OFF"), [&cheat, on] {
    if (cheat.apply) cheat.apply(on);
    Configure::Parse(Composed("{0}={1}", cheat.key, on ? cheat.on : cheat.off));
    Game().AddMessage(on ? cheat.saysOn : cheat.saysOff);
  });
}

void LetSoulsAlwaysAct() {
  Configure::Parse("Game.DebugAlwaysInvokeSoul=true");
  Game().AddMessage("ソウルの発動率を100%にしました");
}

// --- other floors ---

void AddStage(DeveloperMenu& menu, const std::string& label, int stageId) {
  menu.Add(label, [stageId] {
    // The target must be set before the stairs are taken, as StairDown is given no stage.
    run::Map().SetNextStageId(stageId);
    Game().StairDown();
  });
}

// Follows the chain of stages, until it ends or leads back.
void ChooseStage() {
  StageDataManager& stages = *StageDataManager::Instance();
  const std::string& titleField = pqLocalization::CurrentLocaleInfo().StageTitleTableField;
  DeveloperMenu menu("ステージ一覧", 5);
  std::set<int> listed;
  auto stage = stages.FindStageData(run::Engine().Stage().stageId);
  // `stage` is emptied at each turn and set again only by a stage not listed before. That ends the
  // loop when the chain leads back or its ids are not found.
  while (const auto from = std::exchange(stage, nullptr)) {
    if (from->NextStageParam.empty()) return AddStage(menu, "リザルト", 0);
    // The second entry is a stage. Of the others only the long ones are; short ones are chances.
    const std::vector<std::string_view> entries = Split(from->NextStageParam, ",");
    // Of "30,10201,70,10305" this takes 10201 for its position and 10305 for its length. Both get
    // an entry, and the walk goes on from the last new one, 10305.
    for (size_t i = 0; i < entries.size(); ++i) {
      if (i != 1 && entries[i].size() < 5) continue;
      const auto next = stages.FindStageData(ToInt32(entries[i]).value_or(0));
      if (!next || !listed.insert(next->Id).second) continue;
      const std::string& title =
          pqMasterDataPatch::FilledTextIn(*next, titleField, next->StageTitle);
      AddStage(menu, Composed("{0}({1})", title, next->Id), next->Id);
      stage = next;
    }
  }
}

// --- items ---

void CreateItemList(const std::vector<std::string>& fittingTypes, const std::string& kind) {
  DeveloperMenu menu(kind + "一覧", 3);
  for (const auto& item : ExcelDataManager::Instance()->excelItems) {
    // FittingType is compared as a whole and letter by letter, so the words given in OpenItems
    // must be spelled as the master data has them.
    if (std::ranges::count(fittingTypes, item->FittingType) == 0) continue;
    menu.AddStaying(RowLabel(item->ItemCode, *item),
                    [item] { run::PlayerSide().setItemAdd(item->ItemCode); });
  }
}

}  // namespace

void DungeonCheats::OpenMain() {
  DeveloperMenu menu("ダンジョン", 3);
  menu.Add("敵情報表示", LogEnemies)
      .Add("千里眼（●ｖ●）", SeeEverything)
      .Add("スキル一覧", BrowseSkills)
      .Add("ソウル一覧", BrowseSouls)
      .Add("ソウルの発動率100%", LetSoulsAlwaysAct)
      .Add("状態変化", ChooseStatus);
  // Labels are worked out anew at each opening, so they follow switches changed since the last
  // time.
  for (const CheatSwitch& cheat : kSwitches) AddSwitch(menu, cheat);
  menu.Add("ショートカット", ChooseStage).Add("Lua", [] {
    ScriptMachine::ExecuteThreadWithFunctionName("Hooks.OnGameDebugMenu", {}).Subscribe();
  });
}

void DungeonCheats::OpenItems() {
  const std::pair<std::string, std::vector<std::string>> kinds[] = {
      {"薬", {"potion", "posion"}},
      {"杖", {"staff"}},
      {"書", {"scrool"}},
      {"箱", {"folder"}},
      {"スタックアイテム", {"stack_item", "scale"}}};
  DeveloperMenu menu("アイテム", 0);
  for (const auto& kind : kinds) {
    // The pair is copied into the callback because `kinds` is gone by the time an entry is picked.
    menu.Add(kind.first, [kind] { CreateItemList(kind.second, kind.first); });
  }
  menu.AddStaying("矢", [] {
    run::Player().AddArrow(10);
    Game().UpdateStatusAll();
  });
  menu.AddStaying("ゴールド", [] {
    run::Player().AddGold(10000);
    Game().UpdateStatusAll();
  });
}
