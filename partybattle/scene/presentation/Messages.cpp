// What goes with the messages that need more than their text.

#include "dungeon/core/grid/MapKinds.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/presentation/BattleCatalogue.h"
#include "partybattle/scene/tower/OverKillManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace BattleCatalogue {
namespace {

RogueLib::EnemyClass& Member(const Showing& s) {
  return Scene(s).pvpengine().enemyManager->FindEnemy(s.command.targetNo);
}

// The row of the dungeon, which needs neither its player nor its mini map.
void AsInDungeon(Showing& s) { Catalogue::ShowRow(Catalogue::Messages(), s); }

// --- Members ---

void Unmask(Showing& s) {
  SoundManager::PlaySE("unmimic");
  EnemyManager* figure = s.Target();
  if (!figure) return;
  parts::Remove(figure->dummySprite);
  const bool isExposed = s.command.message() == Message::MimicExposed;
  if (isExposed && !CommandText(s.command.dataJson).Flag("viewFlag", true)) return;
  figure->SetVisible();
  figure->SetSpecial();
}

void AnnounceCritical(Showing& s) { s.gm.isCriticalHit = s.gm.isCriticalDamage = true; }

// An invisible one is seen for its last moment.
void Fall(Showing& s) {
  s.gm.demoEnemy = s.command.targetNo;
  EnemyManager* figure = s.Target();
  if (!figure) return;
  figure->SetDead();
  if (!Member(s).IsInvisible()) return;
  figure->SetVisible();
  if (Member(s).IsDead())
    Member(s).ClearInvisible();  // for a living one it would change the battle
}

void FallSlowly(Showing& s, const char* hook, float seconds) {
  Fall(s);
  Scene(s).SetSpeedRate(1);
  Scene(s).SetPace(PVPManager::Pace::Plain);
  CallHook(hook);
  s.wait = seconds;
}

void Kill(Showing& s) {
  PVPManager& scene = Scene(s);
  const bool isFever = parts::IsOpen(scene.overKillManager);
  scene.redrawGuageFlag = false;
  scene.demoEnemy = s.command.targetNo;
  if (Member(s).IsDriverParam("BIGBOSS")) {
    if (isFever) parts::Show(scene.GetEnemyObjectArray(s.command.targetNo), false);
    if (Member(s).FuncLua("DeadMotion")) FallSlowly(s, "Hooks.BOSSDEAD", 2);
  } else if (isFever) {
    FallSlowly(s, "Hooks.DEAD1", 1.5f);
  } else {
    Fall(s);
    s.wait = kBeat;
    if (!s.Target() || s.command.itemNo < 1) return;
    s.Target()->isDropVorn = true;
    s.Target()->isPlusValue = s.command.eventNo != 0;
  }
}

// The last of the opponents has fallen to a skill, and stays for the over-kill.
void TurnIntoGhost(Showing& s) {
  EnemyManager* figure = s.Target();
  if (!figure) return;
  figure->SetGhost();
  if (!s.gm.m_effectCreator) return;
  s.gm.m_effectCreator->CreateEffectOnParent("EffectTargetSkillFever", &figure->Owner(),
                                             {0, 0, -150}, GameEffectCreator::kPlainScale);
}

void MarkEnd(Showing& s) {
  PVPManager& scene = Scene(s);
  const BattleOutcome shown = BattleOutcome::Of(scene.pvpengine());
  scene.gameOverFlag = true;
  scene.is_silent_demo = false;
  parts::Show(scene.ObjSilentDemoFilter, false);
  if (scene.IsSoloDuelMode()) {
    scene.enableSystemButton(false);
    scene.EndOverKillShow();
    scene.is_pvp_win = shown.IsWon();  // assists have changed what the pass ahead found
  }
  if (PVPManager::PvpAutoTest::IsOn()) scene.pvpAutoTest.P13(shown.p1hp, shown.p2hp, shown.turn);
}

void WaitForDamage(Showing& s) {
  SoundManager::PlaySE("playerDamage");
  const CommandText params(s.command.paramJson);
  if (s.command.obj.index() != 0 || !params.Members().contains("WaitTime")) return;
  const float seconds = params.Real("WaitTime").value_or(0);
  if (seconds >= 0) s.wait = seconds > 0 ? std::optional(seconds) : std::nullopt;
}

// --- Items and traps ---

// Whether the command's item is of that kind; another one is not shown, and not waited for.
bool IsItemOfKind(Showing& s, std::initializer_list<std::string_view> kinds) {
  const auto item = run::ItemRow(s.command.itemNo);
  const auto fits = [&](std::string_view kind) { return run::IsOfKind(item.get(), kind); };
  if (!item || std::ranges::any_of(kinds, fits)) return bool(item);
  s.wait.reset();
  s.walk = kGoOn;
  s.refreshesFloor = false;
  return false;
}

void ReadScroll(Showing& s) {
  if (!IsItemOfKind(s, {"scrool"})) return;
  Catalogue::ReserveEffectOfScroll(s);
  if (s.gm.m_effectCreator) s.gm.m_effectCreator->CreateEffectOnEffectRoot("38_EffectScrollInvoke");
}

void Throw(Showing& s) {
  const RogueLib::POINT from = s.command.fromPosition, to = s.command.exPosition;
  if (s.command.message() != Message::ItemTossed) SoundManager::PlaySE("item_throw");
  if (s.gm.m_effectCreator && run::ItemRow(s.command.itemNo)) {
    s.wait = s.gm.m_effectCreator->MakeItemThrow(s.command.itemNo, from.x, from.y, to.x, to.y);
  }
  if (s.command.targetNo == 0) s.gm.StartRoutine(s.gm.playSoundWait(*s.wait, "item_wall"));
}

void Shoot(Showing& s) {
  const RogueLib::POINT from = s.command.fromPosition, to = s.command.toPosition;
  SoundManager::PlaySE("shotArrow");
  if (!s.gm.m_effectCreator) return;
  s.wait = s.gm.m_effectCreator->MakeArrow(false, from.x, from.y, to.x, to.y);
}

void SpringTrap(Showing& s) {
  using Type = RogueLib::MAP::TRAP::TYPE;
  const int id = s.command.trapExcelId;
  const auto row = id != 0 ? engine::Ref(ExcelDataManager::Instance())->GetTrapData(id) : nullptr;
  const Type type = row ? RogueLib::MAP::TRAP::Trap::getType(row->DriverName) : Type::NONE;
  if (type == Type::SPECIAL) return s.wait.reset();
  s.gm.MessageWait(s.gm.isWarp ? 1 : kBeat);
  s.gm.StartRoutine(Scene(s).makeTrapEffect(int(type)));
  s.refreshesFloor = !s.gm.isLandmine;
}

constexpr Row kMessages[] = {
    {Message::EnemyCritical, AnnounceCritical, {}, kGoOn},
    {Message::PlayerCritical, AnnounceCritical, {}, kGoOn},
    {Message::EnemyUsedSkill, AsInDungeon},
    {Message::EnemyDefeated, Kill},
    {Message::RockBroken, Fall, kBeat},
    {Message::SkillFinish, TurnIntoGhost, kBeat},
    {Message::BattleEnded, MarkEnd, {}, kGoOn},
    {Message::PlayerFell, MarkEnd, {}, kGoOn},
    {Message::MimicBumped, Unmask, kBeat},
    {Message::MimicExposed, Unmask, kBeat},
    {Message::PlayerDamaged, WaitForDamage, kBeat, kEnd, kRefreshesFloor},

    {Message::PotionDrunk,
     [](Showing& s) {
       IsItemOfKind(s, {"potion", "posion"});
     },
     kBeat},
    {Message::ScrollRead, ReadScroll, kBeat, kEnd, kRefreshesFloor},
    {Message::ItemTossed, Throw, kBeat},
    {Message::ItemThrown, Throw, kBeat},
    {Message::FloorItemThrown, Throw, kBeat},
    {Message::ArrowShot, Shoot, kBeat},
    {Message::PickedUpToThrow, AsInDungeon},
    {Message::PickedUpToUse, AsInDungeon},
    {Message::NamedPickedUpToThrow, AsInDungeon},
    {Message::NamedPickedUpToUse, AsInDungeon},
    {Message::TrapSprung, SpringTrap, kBeat},
    {Message::WarpSprung, SpringTrap, kBeat},
    {Message::LandmineExploded, AsInDungeon},

    // What the dungeon shows on its player is only waited for, or not even that.
    {Message::LevelUp, nullptr, kBeat},
    {Message::StaffSwung, nullptr, kBeat},
    {Message::Hungry, nullptr, kBeat},
    {Message::SkillUsed, nullptr, 0.0f},
    {Message::TrapUncovered, nullptr, kBeat, kEnd, kRefreshesFloor},
    {Message::TrapSpotted, nullptr, kBeat, kEnd, kRefreshesFloor},
    {Message::ArrowsPickedUp, nullptr, {}, kEnd, kRefreshesFloor},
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

std::span<const Row> Messages() { return kMessages; }

}  // namespace BattleCatalogue
