// What goes with the messages that need more than their text.

#include "account/MonsterVorn.h"
#include "dungeon/core/grid/MapKinds.h"
#include "dungeonscene/bag/GetItemCounter.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/object/Convert.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace Catalogue {
namespace {

constexpr float kBeat = 0.6f;  // seconds in which a line is read

// --- Enemies ---

void UnmaskMimic(Showing& s) {
  const int enemyNo = s.command.targetNo;
  // A mimic that was bumped into counts as in view whatever the data says. For an exposed one
  // viewFlag decides, and a missing flag means in view.
  const bool isInView = s.command.message() == Message::MimicBumped ||
                        CommandText(s.command.dataJson).Flag("viewFlag", true);
  if (EnemyManager* figure = s.Target()) {
    // The dummy sprite goes even when the enemy is out of view; only showing the figure itself
    // depends on that.
    parts::Remove(figure->dummySprite);
    if (isInView) {
      figure->SetVisible();
      figure->SetSpecial();
    }
  }
  SoundManager::PlaySE("unmimic");
  if (!s.gm.miniMapManager) return;
  s.gm.miniMapManager->changeEnemyFromItem(enemyNo);
  // Comes after changeEnemyFromItem, so that hiding has the last word for an enemy out of view.
  if (!isInView) s.gm.miniMapManager->showEnemy(enemyNo, false);
}

void ShowDeath(Showing& s) {
  const int enemyNo = s.command.targetNo;
  // This makes the EnemyDies gate hold the coming passes until the figure has finished dying, and
  // count the kill there. It is set before the figure is looked up, so an enemy without one is
  // counted too.
  s.gm.demoEnemy = enemyNo;
  s.gm.miniMapManager->showEnemy(enemyNo, false);
  EnemyManager* figure = s.Target();
  if (!figure) return;
  figure->SetDead();
  // Broken rocks come through here as well but never mark a drop. For a defeated enemy with itemNo
  // 5 and eventNo 0, isDropVorn becomes true and isPlusValue false.
  if (s.command.message() == Message::EnemyDefeated && s.command.itemNo > 0) {
    figure->isDropVorn = true;
    figure->isPlusValue = s.command.eventNo != 0;
  }
  RogueLib::EnemyClass* enemy = run::Enemy(enemyNo);
  // The tests run from left to right, so ClearInvisible is called only for an enemy that the
  // engine, too, holds to be dead.
  if (enemy && enemy->IsDead() && enemy->ClearInvisible()) figure->SetVisible();
}

// --- Finds ---

void PickUpGold(Showing& s) {
  const auto [x, y] = run::Player().position;
  // The amount is the member named 0 of the data text, and a missing or unreadable one counts as
  // 0. The effect appears at the player's position in the engine.
  s.gm.makeEffectPickupGold2(x, y, CommandText(s.command.dataJson).Int("0"));
}

// Ends the run as a success. isClear and demoWaitStartTime arm the ShowsClear gate of the
// dungeon's pass, which from then on holds every frame and after three seconds builds the result
// from getVornName. The cleared flag is set before the save so that the saved state contains it.
void ClearByVorn(Showing& s, const Master::Item& vorn) {
  SoundManager::StopBGM();
  s.gm.m_effectCreator->MakeTriumph();
  run::Engine().SystemData().SetIsClear(true);
  run::Engine().StateSave();
  run::Engine().StateSaveDisable();
  s.gm.isClear = true;
  s.gm.demoWaitStartTime = engine::Clock::Time();
  s.gm.getVornName = pqMasterDataPatch::pqNameOrBase(vorn);
  s.wait = kBeat;
  scenery::ShowControls(s.gm, false);
  s.Hero().SetGet(vorn.Mapchip, 1, 300);
}

// The fairy explains each kind once.
void CountItem(Showing& s, const Master::Item& item) {
  const auto counter = s.gm.getItemCounter;
  // Nothing is counted during the tutorial, nor for items whose ExtraType is NONE.
  if (!counter || TutorialState::isTutorial || item.ExtraType == "NONE") return;
  counter->AddItem(item.ItemCode, 1);
  if (!counter->IsTotalNewGetItem(item.ItemCode)) return;
  // The mark of a new item is taken off and saved before she speaks, so the next one with the same
  // code passes without a remark.
  counter->ResetTotalNewGetItem(item.ItemCode);
  counter->Save();
  const std::string& column = pqLocalization::CurrentLocaleInfo().DescTableField;
  scenery::Speak(s.gm, {pqMasterDataPatch::FilledTextIn(item, column, item.Description)},
                 scenery::Speech::Remark);
  s.wait = kBeat;
}

void PickUpItem(Showing& s) {
  // Here itemNo names a slot of the bag. An empty slot leaves item null, and then only the effect
  // and the item display are updated.
  const RogueLib::PLAYER::BAG* slot = run::PlayerSide().BagSlot(s.command.itemNo);
  const auto item = slot ? slot->ExcelData() : nullptr;
  // A vorn ends the run, so it skips the usual effect and the counting.
  if (run::IsOfKind(item.get(), "vorn")) return ClearByVorn(s, *item);
  s.gm.makeEffectPickup();
  if (item) CountItem(s, *item);
  s.gm.updateItemInfo();
}

// None of the gates waits for this dialog: the walk goes on after the row's 0.6 seconds with the
// dialog still open. Autoplay closes it in IsInterrupted.
void AnnounceVorn(Showing& s) {
  const std::string name = CommandText(s.command.paramJson).Text("0");
  engine::Ref(parts::Find<GeneralDialogManager>(s.gm._dialogPickupVorn))->OnOpen();
  parts::SetText(*s.gm._dialogPickupVorn, "Label",
                 StringManager::T("System:DUNGEON_RESULT_WITH_ITEM", {name}));
}

// --- Items in use ---

// Whether the command's item is of that kind; another one is not shown, and not waited for.
bool IsShownAs(Showing& s, std::initializer_list<std::string_view> kinds) {
  const auto item = run::ItemRow(s.command.itemNo);
  for (const std::string_view kind : kinds) {
    if (run::IsOfKind(item.get(), kind)) return true;
  }
  // Undoes what the command's row asks for. ScrollRead, for one, has a wait of 0.6 seconds, ends
  // the walk and refreshes the floor; for an item of another kind all three are dropped and the
  // next command follows in the same pass.
  s.wait.reset();
  s.walk = kGoOn;
  s.refreshesFloor = false;
  return false;
}

void Drink(Showing& s) {
  if (IsShownAs(s, {"potion", "posion"})) s.MoveHero(&PlayerDispManager::SetDrink);
}

// Only notes the effect: the PlaysDeferred gate plays it in a later pass, behind the wait gate.
// Code S02 reserves kRedrawMap, while a code not in the table leaves reserveEffect as it was. The
// item row is used without a check, so call this only after IsShownAs has accepted the item.
void ReserveEffectOfScroll(Showing& s) {
  constexpr std::pair<std::string_view, DeferredEffect> kByItemCode[] = {{"S02", kRedrawMap},
                                                                         {"S03", kRedrawMap},
                                                                         {"S06", kPause},
                                                                         {"S07", kLongPause},
                                                                         {"S08", kLongPause}};
  for (const auto& [code, effect] : kByItemCode) {
    if (code == run::ItemRow(s.command.itemNo)->ItemCode) s.gm.reserveEffect = effect;
  }
}

void Read(Showing& s) {
  if (!IsShownAs(s, {"scrool"})) return;
  s.MoveHero(&PlayerDispManager::SetRead);
  ReserveEffectOfScroll(s);
  if (s.gm.m_effectCreator) s.gm.m_effectCreator->CreateEffectOnEffectRoot("38_EffectScrollInvoke");
}

void Toss(Showing& s) {
  const RogueLib::POINT from = s.command.fromPosition, to = s.command.exPosition;
  s.MoveHero(&PlayerDispManager::SetThrow);
  if (s.gm.m_effectCreator) {
    // The wait becomes whatever MakeItemThrow returns for this throw. Without an effect creator
    // the row's 0.6 seconds stay.
    s.wait = s.gm.m_effectCreator->MakeItemThrow(s.command.itemNo, from.x, from.y, to.x, to.y);
  }
  // With no target the wall sound is due when the wait is over. Reading the wait here relies on
  // every row that leads to Toss having one; a new row without it would leave the optional empty.
  if (s.command.targetNo == 0) s.gm.StartRoutine(s.gm.playSoundWait(*s.wait, "item_wall"));
}

void Throw(Showing& s) {
  SoundManager::PlaySE("item_throw");
  Toss(s);
}

void Shoot(Showing& s) {
  // The arrow flies to toPosition, whereas Toss reads exPosition. Its wait is the row's 0.2
  // seconds, which the effect does not change.
  const RogueLib::POINT from = s.command.fromPosition, to = s.command.toPosition;
  SoundManager::PlaySE("shotArrow");
  s.MoveHero(&PlayerDispManager::SetArrow);
  s.gm.updateArrowInfo();
  if (s.gm.m_effectCreator) s.gm.m_effectCreator->MakeArrow(false, from.x, from.y, to.x, to.y);
}

void TakeFromFloor(Showing& s) {
  // The rows that lead here do not ask for a refresh themselves; the pickup flag of the data
  // decides, and a missing one means no.
  s.refreshesFloor = CommandText(s.command.dataJson).Flag("pickup");
}

void PutIntoFolder(Showing& s) {
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.PlayerPutItem");
  SoundManager::PlaySE("getItem");
  // Only a note for OnIdle, which opens the bag once the engine has queued nothing more, so the
  // bag does not cover commands still to be shown.
  if (Configure::GetBool("Game.OpenItemMenuAfterPutItem")) s.gm.isAutoOpenItemMenu = true;
}

void BreakFolder(Showing& s) {
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.PlayerThrowAndBrokenFolder", {s.command.toPosition});
}

void RevealMap(Showing& s) {
  // The engine's map is switched and updated first, so the enemies and traps drawn after it follow
  // the new state.
  run::Map().SetDrawMapMode("VIEWTRAP");
  run::Map().UpdatePlayer();
  s.gm.ShowAllEnemys();
  s.gm.updateItemTrap();
}

// --- What happens to the player ---

void HurtHero(Showing& s) {
  const CommandText params(s.command.paramJson);
  const std::optional<float> wait = params.Real("WaitTime");
  // A WaitTime of 1.5 replaces the row's 0.6 seconds and 0 removes the wait altogether. A
  // negative, missing or unreadable one keeps the row's.
  if (wait && *wait >= 0) s.wait = *wait > 0 ? wait : std::nullopt;
  SoundManager::PlaySE("playerDamage");
  // The full damage record is preferred. A command without one gives the amount as parameter 1,
  // which counts as 0 when it is missing.
  if (const auto* hit = std::get_if<RogueLib::DamageInfo>(&s.command.obj)) {
    s.Hero().SetDamage(*hit, 0);
  } else {
    s.Hero().SetDamage(params.Int("1"), 0);
  }
}

using TrapType = RogueLib::MAP::TRAP::TYPE;

// NONE stands both for a command without a trap and for an id that has no row in the master data.
TrapType TypeOfTrap(const Showing& s) {
  const int id = s.command.trapExcelId;  // none when a monster has poisoned him
  const auto trap = id != 0 ? engine::Ref(ExcelDataManager::Instance())->GetTrapData(id) : nullptr;
  return trap ? RogueLib::MAP::TRAP::Trap::getType(trap->DriverName) : TrapType::NONE;
}

void SpringTrap(Showing& s) {
  s.gm.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
  const TrapType type = TypeOfTrap(s);
  if (type == TrapType::TELEPORTATION || type == TrapType::TELEPORTATIONENSURE ||
      type == TrapType::DIRECTTELEPORTATION) {
    // Has to be set before ShowTrap, which reads it: the wait then grows from 0.6 to 1 second. The
    // hero's figure is put at fromPosition first, as the engine has already finished the step.
    s.gm.isWarp = true;
    s.gm.updateDirectPlayer(s.command.fromPosition);
  }
  ShowTrap(s);
}

void ExplodeMine(Showing& s) {
  // StepEngine raised this when the explosion was queued. Once it is lowered, traps refresh the
  // floor again.
  s.gm.isLandmine = false;
  SoundManager::PlaySE("trapLandmine");
  s.gm.m_effectCreator->CreateEffectOnEffectRoot("66_EffectMine");
}

void AskForSouls(Showing& s) {
  const auto isBursted = [](const RogueLib::PLAYER::VORN& slot) {
    return slot.vorn && slot.bursted;
  };
  // The question needs at least one equipped vorn that has bursted; otherwise nothing is shown.
  // Once open, the dialog holds the passes through IsInterrupted.
  if (std::ranges::none_of(run::Player().equippedVorns, isBursted)) return;
  engine::Ref(parts::Find<GeneralDialogManager>(s.gm._dialogDespair))->OnOpen();
  scenery::ShowControls(s.gm, false);
  s.ShowAlone();
}

void Groan(Showing&) { SoundManager::PlaySE("statusDown"); }

// A row names the message, its handler, the wait in seconds, how the walk goes on and whether the
// floor is refreshed. With kGoOn the next command is shown in the same pass, so a flag such as
// isCriticalHit is already set for it; kEnd stops the walk there. Handlers may override the row,
// as HurtHero does with the wait.
constexpr Row kMessages[] = {
    {Message::MimicBumped, UnmaskMimic, kBeat},
    {Message::MimicExposed, UnmaskMimic, kBeat},
    {Message::EnemyCritical, [](Showing& s) { s.gm.isCriticalDamage = true; }, {}, kGoOn},
    {Message::EnemyDefeated, ShowDeath, 0.1f},
    {Message::RockBroken, ShowDeath, kBeat},
    {Message::EnemyReborn, [](Showing& s) { s.gm.updateItemTrap(); }, {}, kGoOn},

    {Message::GoldPickedUp, PickUpGold, {}, kEnd, kRefreshesFloor},
    {Message::ItemPickedUp, PickUpItem, {}, kEnd, kRefreshesFloor},
    {Message::ArrowsPickedUp, nullptr, {}, kEnd, kRefreshesFloor},
    {Message::ItemUnderfoot, nullptr, {}, kGoOn},
    {Message::VornUnderfoot, AnnounceVorn, kBeat},
    {Message::NoRoomInBag, [](Showing& s) { s.gm.isDropedItem = true; }, kBeat},

    {Message::PotionDrunk, Drink, kBeat},
    {Message::ScrollRead, Read, kBeat, kEnd, kRefreshesFloor},
    {Message::StaffSwung, [](Showing& s) { s.Hero().SetSwing(); }, kBeat},
    {Message::ArrowShot, Shoot, 0.2f},
    {Message::ItemTossed, Toss, kBeat},
    {Message::ItemThrown, Throw, kBeat},
    {Message::FloorItemThrown, Throw, kBeat},
    {Message::PickedUpToThrow, TakeFromFloor},
    {Message::PickedUpToUse, TakeFromFloor},
    {Message::NamedPickedUpToThrow, TakeFromFloor},
    {Message::NamedPickedUpToUse, TakeFromFloor},
    {Message::PutIntoFolder, PutIntoFolder, kBeat, kEnd, kRefreshesFloor},
    {Message::FolderThrown, nullptr, kBeat, kEnd, kRefreshesFloor},
    {Message::FloorFolderThrown, nullptr, kBeat, kEnd, kRefreshesFloor},
    {Message::FolderBroke, BreakFolder, kBeat, kEnd, kRefreshesFloor},
    {Message::TrapsRevealed, RevealMap, kBeat},
    {Message::BlindnessCured, RevealMap, kBeat},
    {Message::NightEye, RevealMap, kBeat},

    {Message::PlayerCritical, [](Showing& s) { s.gm.isCriticalHit = true; }, {}, kGoOn},
    {Message::SkillUsed, [](Showing& s) { s.Hero().SetVornAttack(-1); }, 0.0f},
    {Message::AbilityFired},
    {Message::LevelUp, nullptr, kBeat},
    {Message::Hungry, nullptr, kBeat},
    {Message::PlayerDamaged, HurtHero, kBeat},
    {Message::StrengthFell, Groan, {}, kGoOn},
    {Message::DefenseFell, Groan, {}, kGoOn},
    {Message::MaxHitPointsFell, [](Showing& s) { s.RedrawStatus(); }, {}, kGoOn},
    {Message::PlayerFell, [](Showing& s) { s.gm.gameOverFlag = true; }, {}, kGoOn},
    {Message::Despair, AskForSouls},

    {Message::Warped, WarpOut, kBeat},
    {Message::WarpSprung},
    {Message::TrapSprung, SpringTrap, kBeat},
    {Message::PlayerPoisoned, SpringTrap, kBeat},
    {Message::TrapUncovered, nullptr, kBeat, kEnd, kRefreshesFloor},
    {Message::TrapSpotted, nullptr, kBeat, kEnd, kRefreshesFloor},
    {Message::LandmineExploded, ExplodeMine, 1.0f},
};

}  // namespace

void ShowTrap(Showing& s) {
  const TrapType type = TypeOfTrap(s);
  // A special trap gets neither effect nor wait, and the row's choice about the floor stands.
  if (type == TrapType::SPECIAL) return s.wait.reset();
  s.gm.StartRoutine(s.gm.makeTrapEffect(int(type)));
  if (s.gm.isWarp) s.wait = 1.0f;
  // While a queued mine has yet to explode, the floor is not refreshed. Any other trap refreshes
  // it, even from a row that does not ask for it.
  s.refreshesFloor = !s.gm.isLandmine;
}

std::span<const Row> Messages() { return kMessages; }

}  // namespace Catalogue
