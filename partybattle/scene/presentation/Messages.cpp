// What goes with the messages that need more than their text.

#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/presentation/BattleCatalogue.h"
#include "partybattle/scene/tower/OverKillManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace BattleCatalogue {
namespace {

// Gives a reference, so there is nothing to test for null; use it only for commands whose targetNo
// names a member.
RogueLib::EnemyClass& Member(const Showing& s) {
  return Scene(s).pvpengine().enemyManager->FindEnemy(s.command.targetNo);
}

// The row of the dungeon, which needs neither its player nor its mini map.
void AsInDungeon(Showing& s) { Catalogue::ShowRow(Catalogue::Messages(), s); }

// Without an item, only the wait is left.
void ShowItem(Showing& s) {
  // An item number without a row would give the dungeon's show nothing to draw.
  if (run::ItemRow(s.command.itemNo)) AsInDungeon(s);
}

// --- Members ---

void AnnounceCritical(Showing& s) { s.gm.isCriticalHit = s.gm.isCriticalDamage = true; }

// An invisible one is seen for its last moment.
void Fall(Showing& s) {
  // Set before the figure is looked for. The frame pass waits on this number, and counts a member
  // without a figure as fallen at once.
  s.gm.demoEnemy = s.command.targetNo;
  EnemyManager* figure = s.Target();
  if (!figure) return;
  figure->SetDead();
  if (!Member(s).IsInvisible()) return;
  figure->SetVisible();
  if (Member(s).IsDead())
    Member(s).ClearInvisible();  // for a living one it would change the battle
}

// Shared by the deaths that are played at plain speed. The seconds replace the wait of the row.
void FallSlowly(Showing& s, const char* hook, float seconds) {
  Fall(s);
  Scene(s).SetSpeedRate(1);
  Scene(s).SetPace(PVPManager::Pace::Plain);
  CallHook(hook);
  s.wait = seconds;
}

// Chooses among three deaths: a big boss waits 2 s, a member during the over-kill 1.5 s, and any
// other one beat, with its drop.
void Kill(Showing& s) {
  PVPManager& scene = Scene(s);
  const bool isFever = parts::IsOpen(scene.overKillManager);
  scene.redrawGuageFlag = false;
  // Set here as well as in Fall, because a boss whose DeadMotion answers false does not get there,
  // and its death must still be counted.
  scene.demoEnemy = s.command.targetNo;
  if (Member(s).IsDriverParam("BIGBOSS")) {
    if (isFever) parts::Show(scene.GetEnemyObjectArray(s.command.targetNo), false);
    if (Member(s).FuncLua("DeadMotion")) FallSlowly(s, "Hooks.BOSSDEAD", 2);
  } else if (isFever) {
    FallSlowly(s, "Hooks.DEAD1", 1.5f);
  } else {
    Fall(s);
    s.wait = kBeat;
    // An item number below 1 means that nothing is dropped.
    if (!s.Target() || s.command.itemNo < 1) return;
    s.Target()->isDropVorn = true;
    s.Target()->isPlusValue = s.command.eventNo != 0;
  }
}

// The last of the opponents has fallen to a skill, and stays for the over-kill.
void TurnIntoGhost(Showing& s) {
  EnemyManager* figure = s.Target();
  if (!figure) return;
  // Unlike Fall, this leaves demoEnemy alone, so the frame pass does not wait for a death or count
  // one.
  figure->SetGhost();
  if (!s.gm.m_effectCreator) return;
  // The effect hangs on the figure's own object and so goes where the figure goes.
  s.gm.m_effectCreator->CreateEffectOnParent("EffectTargetSkillFever", &figure->Owner(),
                                             {0, 0, -150}, GameEffectCreator::kPlainScale);
}

void MarkEnd(Showing& s) {
  PVPManager& scene = Scene(s);
  // Read before anything is closed, and used both for the winner and for the automatic test.
  const BattleOutcome shown = BattleOutcome::Of(scene.pvpengine());
  // From here on the frame pass may end the battle, as soon as the engine's phase is GAMEOVER too.
  scene.gameOverFlag = true;
  // Must fall with the end, or a skipped battle would be skipped once more when the list is empty.
  scene.is_silent_demo = false;
  parts::Show(scene.ObjSilentDemoFilter, false);
  if (scene.IsSoloDuelMode()) {
    scene.enableSystemButton(false);
    scene.EndOverKillShow();
    // Only a solo duel writes the winner again; other battles keep the one they had.
    scene.is_pvp_win = shown.IsWon();  // assists have changed what the pass ahead found
  }
  if (PVPManager::PvpAutoTest::IsOn()) scene.pvpAutoTest.P13(shown.p1hp, shown.p2hp, shown.turn);
}

void WaitForDamage(Showing& s) {
  SoundManager::PlaySE("playerDamage");
  const CommandText params(s.command.paramJson);
  // Without a WaitTime of its own, or when obj holds something other than its first alternative,
  // the beat of the row stays.
  if (s.command.obj.index() != 0 || !params.Members().contains("WaitTime")) return;
  const float seconds = params.Real("WaitTime").value_or(0);
  // WaitTime 1.2 waits 1.2 s, 0 takes the wait away, and -1 keeps the beat of the row. A value
  // that cannot be read counts as 0.
  if (seconds >= 0) s.wait = seconds > 0 ? std::optional(seconds) : std::nullopt;
}

// A row that names only its message still counts as found: it keeps ShowMessage from falling back
// to the shared command, which would show what belongs to the dungeon. A wait of 0.0f is not the
// same as {}: the first still calls MessageWait, the second does not.
constexpr Row kMessages[] = {
    {Message::EnemyCritical, AnnounceCritical, {}, kGoOn},
    {Message::PlayerCritical, AnnounceCritical, {}, kGoOn},
    {Message::EnemyDefeated, Kill},
    {Message::RockBroken, Fall, kBeat},
    {Message::SkillFinish, TurnIntoGhost, kBeat},
    {Message::BattleEnded, MarkEnd, {}, kGoOn},
    {Message::PlayerFell, MarkEnd, {}, kGoOn},
    {Message::MimicBumped, AsInDungeon},
    {Message::MimicExposed, AsInDungeon},
    {Message::PlayerDamaged, WaitForDamage, kBeat, kEnd, kRefreshesFloor},

    {Message::PotionDrunk, ShowItem, kBeat},
    {Message::ScrollRead, ShowItem, kBeat, kEnd, kRefreshesFloor},
    {Message::ItemTossed, ShowItem, kBeat},
    {Message::ItemThrown, ShowItem, kBeat},
    {Message::FloorItemThrown, ShowItem, kBeat},
    {Message::ArrowShot, AsInDungeon},
    {Message::ArrowsPickedUp, AsInDungeon},
    {Message::PickedUpToThrow, AsInDungeon},
    {Message::PickedUpToUse, AsInDungeon},
    {Message::NamedPickedUpToThrow, AsInDungeon},
    {Message::NamedPickedUpToUse, AsInDungeon},
    {Message::TrapSprung, Catalogue::ShowTrap, kBeat},
    {Message::WarpSprung, Catalogue::ShowTrap, kBeat},
    {Message::TrapUncovered, AsInDungeon},
    {Message::TrapSpotted, AsInDungeon},
    {Message::LandmineExploded, AsInDungeon},

    // What the dungeon shows on its player is only waited for, or not even that.
    {Message::LevelUp, nullptr, kBeat},
    {Message::StaffSwung, nullptr, kBeat},
    {Message::Hungry, nullptr, kBeat},
    {Message::SkillUsed, nullptr, 0.0f},
    {Message::Despair},
    {Message::GoldPickedUp},
    {Message::ItemPickedUp},
    {Message::NoRoomInBag},
    {Message::Warped},
    {Message::PlayerPoisoned},
    {Message::VornUnderfoot},
    {Message::BlindnessCured},
    {Message::NightEye},
    {Message::TrapsRevealed},
};

}  // namespace

// The table is constant and lasts as long as the program, so the span may be kept.
std::span<const Row> Messages() { return kMessages; }

}  // namespace BattleCatalogue
