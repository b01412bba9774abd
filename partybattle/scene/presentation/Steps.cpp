// The steps of a battle, and what has changed on its field.

#include "dungeon/Run.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PVPTeamIconManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/presentation/BattleCatalogue.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/OverKillManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace BattleCatalogue {
namespace {

// Without an effect creator nothing is shown, and the caller goes on as usual.
void EffectOnCell(Showing& s, const std::string& name, RogueLib::POINT cell) {
  if (s.gm.m_effectCreator) s.gm.m_effectCreator->CreateEffectOnMapRoot(name, cell.x, cell.y);
}

// --- Steps ---

void StartTurn(Showing& s) {
  // Waits are given straight to the scene here. The row has none of its own, so Present does not
  // replace them afterwards.
  PVPManager& scene = Scene(s);
  // A boss that has acted gets a second to be seen; a turn that does not stop asks for its own
  // second below.
  if (BeginTurn(scene, s.command.targetNo, true)) scene.MessageWait(1);
  const bool stops = scene.IsAssistCutinType || scene.is_turn_stop_mode;
  scene.ShowTurnBanner(scene.now_turn, stops);
  scene.UpdateStatus(0);
  // A turn that does not stop ends here, so the pause and the friend's cut-in below belong only to
  // turns that wait for a choice.
  if (!stops) return scene.MessageWait(1);

  scene.TogglePause();
  // Only a developer's battle stands still; in any other the banner must not stay.
  if (!scene.is_pvp_pause && scene.dispTurnStartStop) scene.dispTurnStartStop->DestroyAfter(1);
  PVPVornMedalManager* friends = scene.SupportMedals();
  if (friends && scene.IsAssistCutinType) {
    // The cut-in stays 3.3 s if there is an assist to choose and only 1.3 s if there is none.
    friends->CutInSword(friends->CheckAssistSkillAvailable() ? 3.3f : 1.3f);
  }
}

// A member uses its skill; one of the friend's has to come onto the field for that.
void UseSkill(Showing& s) {
  PVPManager& scene = Scene(s);
  const int enemyNo = s.command.targetNo;
  const RoguePVP::Character* member = scene.pvpengine().characters->Get(enemyNo);
  const bool isAssist = member && member->outside;
  // Before the over-kill a friend's member is only summoned, and its skill is not used here. Once
  // hasFeverBegun is up, it is shown at once and uses its skill like the others.
  if (isAssist && !scene.hasFeverBegun) {
    // Without a figure, or in a battle being skipped, there is nobody to bring in, and the 5 s
    // must not be waited.
    if (!s.Target() || scene.is_silent_demo) return;
    s.wait = 5.0f;
    return scene.SummonAssist(enemyNo);
  }
  scene.IsLeaderChangeEnd = true;
  if (isAssist) scene.dispAssistVorn(enemyNo);
  scene.UseMonsterSkillPVP(enemyNo, false);
}

// PlayerTurned has a row without a show, so it passes in silence. Pause waits a beat but lets the
// next command follow, so that both share the time.
constexpr Row kSteps[] = {
    {Message::BattleTurnStarted, StartTurn, {}, kGoOn},
    {Message::AssistEntered, UseSkill},
    {Message::FairySpeaks, Catalogue::Present},
    {Message::WalkStarted, Catalogue::Present, {}, kGoOn},
    {Message::ResetInputWait, [](Showing& s) { Scene(s).pvpengine().ResetInputWait(); }, {}, kGoOn},
    {Message::EnemyWoke,
     [](Showing& s) { s.gm.UpdateEnemyStatusIcon(s.command.targetNo); },
     {},
     kGoOn},
    {Message::PlayerTurned},
    {Message::Pause, nullptr, kBeat, kGoOn},
};

// --- Notices ---

void GoOnWithout(Showing& s) { s.gm.eventReady(); }

void ShowNewItem(Showing& s) {
  const auto [x, y] = s.command.toPosition;
  // The command gives only the cell; the item is read from the map as it is when this is shown.
  s.gm.makeItemObject(run::Map().mapArray(x, y).itemNo, x, y, false);
  SoundManager::PlaySE("itemPutOff");
  s.gm.ShowItems();
}

void SendHome(Showing& s) {
  ShowAlone(s);
  SoundManager::StopBGM();
}

// Others that have burnt in the same step keep their figures until their own command comes.
void BurnItem(Showing& s) {
  const RogueLib::POINT cell = s.command.fromPosition;
  EffectOnCell(s, "10_EffectMagicFire", cell);
  // The index does double duty: it is the figure's place in itemObjectArray and the item's key in
  // itemDict.
  for (int itemNo = 0; itemNo < std::ssize(s.gm.itemObjectArray); ++itemNo) {
    const auto* figure = parts::Find<ItemSpriteManager>(s.gm.itemObjectArray[itemNo]);
    // The right figure stands on the burnt cell while the map no longer knows its item. An item
    // that has come to lie there since is still in itemDict, and is passed over.
    if (figure && cell.Equals(figure->x, figure->y) && !run::Map().itemDict.contains(itemNo)) {
      // A refresh of the whole floor would take the other burnt figures too, so it is called off
      // once the one has been found. If none is found, the refresh of the row still comes.
      s.refreshesFloor = false;
      return parts::Remove(s.gm.itemObjectArray[itemNo]);
    }
  }
}

void ShowNewEnemy(Showing& s) {
  const int enemyNo = CommandText(s.command.dataJson).Int("enemyNo");
  if (const RogueLib::EnemyClass* enemy = Scene(s).SpawnEnemy(enemyNo)) {
    // Needs the spawned member for its cell, so without one there is no effect.
    EffectOnCell(s, "71_EffectDemonsRock", enemy->position);
  }
  // The quiet message shares all the rest of this show and leaves out only the text.
  if (s.command.message() == Message::EnemyAppeared) s.gm.AddMessage(s.Text());
}

void ShowFever(PVPManager& scene) {
  if (scene.m_effectCreator) {
    scene.m_effectCreator->CreateEffectOnEffectRoot("Effect213_TowerSkillFever");
  }
  parts::Show(scene.objOverKillFilter, true);
  // Back to plain speed, so that the fever is seen in full even in a battle that runs faster.
  scene.SetSpeedRate(1);
  for (const PVPManager::ObjectRef& object : scene.enemyObjectArray) {
    const auto* figure = parts::Find<EnemyManager>(object);
    if (figure) parts::Show(engine::Ref(figure->GetTeamIconManager()), false);
  }
  if (scene.overKillManager) {
    scene.overKillManager->StartOverKillMode();
    // The score that Book keeps in the run, so the display goes on from what has been gathered,
    // while the combo starts at 0.
    scene.overKillManager->SetFeverPoint(scene.pvpparam().Tower().OverkillScore);
    scene.overKillManager->SetComboNumber(0);
  }
  scene.StartRoutine(scene.makeOverKillIcon());
  // Half a second more for each number in OverKillNoList: three of them give 3 s, none gives 1.5
  // s.
  scene.MessageWait(1.5f + 0.5f * float(scene.pvpengine().OverKillNoList.size()));
}

// Book has raised hasFeverBegun before this is shown, so friends that use their skill from now on
// are no longer summoned first.
void StartOverKill(Showing& s) {
  PVPManager& scene = Scene(s);
  scene.IsLeaderChangeEnd = true;
  ShowAlone(s);
  if (!scene.is_silent_demo) ShowFever(scene);  // its stars would outlast a battle that is skipped
  // The hook is called in a silent battle too, where the fever itself is not shown.
  CallHook("Hooks.StartSkillFever");
}

// Rows without a show, such as ItemObtained, are there to keep a notice silent: without a row,
// ShowByKind would put its text alone in the window.
constexpr Row kNotices[] = {
    {Message::OverKillTurn, StartOverKill},
    {Message::EnemyAppeared, ShowNewEnemy},
    {Message::EnemyAppearedQuietly, ShowNewEnemy},
    {Message::ItemAppeared, ShowNewItem},
    {Message::ItemLeftBag, [](Showing&) { SoundManager::PlaySE("itemPutOff"); }},
    {Message::ItemBurned, BurnItem, 0.2f, kEnd, kRefreshesFloor},
    {Message::AtStairs, GoOnWithout},
    {Message::AtMagicGate, GoOnWithout},
    {Message::FellThroughPit, Catalogue::Present},
    {Message::FairyWarning, Catalogue::Present},
    {Message::FairySecondWarning, Catalogue::Present},
    {Message::SentHome, SendHome},
    {Message::ItemObtained},
    {Message::Warped},
    {Message::StatusChanged},
    {Message::TrapRemoved},
};

}  // namespace

std::span<const Row> Steps() { return kSteps; }

std::span<const Row> Notices() { return kNotices; }

}  // namespace BattleCatalogue
