// The skills of enemies: specials, and the few that have rules of their own.

#include <cmath>

#include "dungeon/combat/Notices.h"
#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/enemy/World.h"
#include "dungeon/specials/SpecialUtil.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/StringToDictionary.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib {
namespace {

// Counted as CalcRangeTarget counts: a player at an offset of (2,1) is reached, one at (3,0) is
// not.
constexpr int kBlastRange = 2;

// The number after a word of a skill's text, as in "DRAGONBLESS,20"; none without the word.
std::optional<int> AmountOf(const Master::Enemy& row, std::string_view word) {
  const auto amounts = MarloxLib::Qs::StringToDictionary::Parse(row.SkillAttackCommand, ",");
  const auto amount = amounts.find(word);
  if (amount == amounts.end()) return std::nullopt;
  // A word whose number cannot be read gives 0, which callers can tell from a missing word.
  return ToInt32(amount->second).value_or(0);
}

std::string InvokeEffectOf(const Special& special) {
  const bool isOne = special.Effect && special.Effect->is_object();  // not a list of several
  const SharedJson name = isOne ? SkillJson::Member(special.Effect, "invoke") : nullptr;
  // The fallback also serves skills whose effect is a list or has no usable name.
  return name && name->is_string() ? name->get<std::string>() : "35_EffectSoulInvoke";
}

bool IsPlayerGuarded(std::string_view kind) {
  return WardsOff(kind, true, COMMAND::DATA(Message::Protected));
}

bool BlastReachesPlayer(std::string_view kind) {
  // Invincibility is settled first, so the player's protections are not consulted for a blow that
  // could not hurt him anyway.
  if (!run::Player().IsInvincible()) return !IsPlayerGuarded(kind);
  Say(Message::InvincibleUnharmed, run::Player().Name());
  return false;
}

template <class Visit>
void ForEachBlastCell(const POINT& centre, Visit visit) {
  POINT northWest, southEast;
  POINTHelper::CalcLeftTopRightBottom(centre, kBlastRange, northWest, southEast);
  ForEachCell(northWest, southEast, visit);
}

void BlastEnemyOn(const POINT& cell) {
  EnemyClass* enemy = run::Roster().FindAlive(run::Cell(cell).enemyNo);
  if (!enemy) return;
  // The follow-up runs only when AddDamaged returns true, but death is checked either way, so that
  // a kill is reported to the player's side in both cases.
  if (enemy->AddDamaged(ELEMENT::TYPE::EXPLOSION, DamageInfo(100), 0)) {
    enemy->AfterDamaged(false, true);
  }
  if (enemy->IsDead()) run::PlayerSide().KilledEnemy(enemy->enemyNo, true, true);
}

void BurnItemOn(const POINT& cell) {
  const int burnt = run::Map().BurnItem(cell);
  if (burnt == 0) return;
  COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::ItemBurned)
      .Target(burnt)
      .From(cell)
      .Queue();
}

}  // namespace

// Builds the skill as written, aims it from the enemy's own cell and facing, and runs it. Text
// that yields no special, or an aim that fails, ends the call before anything is shown. A given
// assist_pos replaces only the point handed to Run; the aim and the invoke effect keep to the
// enemy's cell.
void EnemyClass::UseSkill(std::string_view skillJson, const POINT* assist_pos,
                          bool showInvokeEffect) {
  const auto special = SpecialUtil::CreateSpecialFromSkillJson(
      SkillJson::Parse(skillJson), run::Map(), SpecialScope::TargetType::BOTH);
  if (!special) return;
  // Special and scope both get the user's number before the aim, which works on that scope.
  special->UsedEnemyNo = special->Scope->UsedEnemyNo = enemyNo;
  if (!special->Aim(position, direction)) return;
  special->fromCharacter = this;

  run::Scene().TurnEnemy(enemyNo, direction);
  if (Configure::GetBool("QT-1973") &&
      Configure::GetBool(run::InDungeon() ? "FloorFlash.EnemySkill" : "FloorFlash.PvpSkill")) {
    special->ShowPath();
  }
  if (showInvokeEffect) SpecialUtil::ShowEffect(position, InvokeEffectOf(*special), {}, 0.2f);
  special->Run(POINT(assist_pos ? *assist_pos : position), direction);
}

// False when the player's vorns or armaments foil it.
bool EnemyClass::BeginTheft(std::string_view kind) {
  // This protection turns the theft against the thief: it is confused for the number of turns
  // returned, and the ordinary guard is not asked.
  if (const int turns = run::PlayerSide().GetVornProtectBurstRefrect(kind); turns >= 1) {
    UpdateConfuse(turns);
    return false;
  }
  if (IsPlayerGuarded(kind)) return false;
  Face(decision.directionAttackSkill);
  PlanFacing(direction);
  world::StopPlayer();
  world::PlaySound(*this, ExcelData().AttackSoundName);
  return true;
}

// The result tells whether the skill was used, not whether anything was taken: a foiled theft, an
// empty bag or a thief with full hands still gives true. Only a place outside the dungeon or a
// dead player gives false.
bool EnemyClass::SkillStealItem(std::string_view itemCode) {
  if (!run::InDungeon() || PlayerData().IsDead()) return false;
  if (!BeginTheft("STEALITEM")) return true;

  PlayerManager& victim = run::PlayerSide();
  int itemNo = itemCode.empty() ? 0 : victim.GetStealItemNo(itemCode);
  // The item asked for comes first; a random one is taken when no code is given or the bag has no
  // match. An itemNo of 0 means there is nothing to steal.
  if (itemNo == 0) itemNo = victim.GetRandomStealItemNo();
  if (itemNo == 0 || haveItemNo != 0) return true;
  // The refuge is sought before the bag is touched, so a thief with nowhere to go leaves the
  // player's item where it is.
  const POINT refuge = FindTeleportPoint(true, false);
  if (refuge.IsZero()) return true;
  haveItemNo = victim.ChangeBagToEnemyItem(itemNo);
  if (haveItemNo == 0) return true;

  const int itemId = run::Map().itemDict.at(haveItemNo)->excelId;
  const std::string itemName = ExcelDataManager::Instance()->GetItemName(itemId).value_or("");
  world::About(*this, COMMAND::ACTION::MESSAGE, Message::ItemStolen, Params(Name(), itemName))
      .Facing(DirectionHelper::InvertDirection(direction))
      .Queue();
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::Pause).Queue();
  // The jump comes before the item is let go, so that this happens at the refuge and not beside
  // the player.
  AfterTeleport(refuge);
  DropHaveItem();
  return true;
}

bool EnemyClass::SkillStealGold(int amount) {
  if (!run::InDungeon() || PlayerData().IsDead()) return false;
  if (!BeginTheft("STEALGOLD")) return true;
  world::NoteAttacker(*this);
  // The amount travels as text: 300 becomes "STEALGOLD,300".
  run::PlayerSide().EnemySkillAttackCommand(*this, "STEALGOLD," + std::to_string(amount));
  return true;
}

// The row as it is written, whatever rate it was spawned with; none when there is nobody to hit.
std::shared_ptr<Master::Enemy> EnemyClass::BeginShot() {
  if (PlayerData().IsDead()) return nullptr;
  Face(DirectionHelper::CalcHeadToward(position, PlayerData().position));
  if (run::InDungeon()) world::StopPlayer();
  return world::EnemyRow(excelId);
}

bool EnemyClass::SkillDragonBless() {
  const auto row = BeginShot();
  if (!row) return false;
  // Drawn before the dungeon test, so a use outside the dungeon spends a draw too, though it deals
  // nothing.
  const int spread = run::Dice().RangeInt(90, 111);
  const auto base = static_cast<float>(AmountOf(*row, "DRAGONBLESS").value_or(0));
  // The spread is a percentage and fractions are dropped: a base of 20 with a spread of 93 gives
  // 18.6, hence 18.
  const int damage = Calculation::Truncate(std::floor(base * static_cast<float>(spread) / 100.0f));
  if (run::InDungeon()) {
    run::PlayerSide().EnemySkillAttackDragonBless(excelId, damage, row->Attribute);
  }
  return true;
}

bool EnemyClass::SkillShotArrow() {
  const auto row = BeginShot();
  if (!row) return false;
  COMMAND::Helper::AddSE(row->SkillAttackSoundName);
  world::About(*this, COMMAND::ACTION::MESSAGE, Message::EnemyShotArrow, Params(Name()))
      .FromTo(position, PlayerData().position)
      .Queue();
  // Without the word the shot is only shown and heard; the skill still counts as used.
  const std::optional<int> percent = AmountOf(*row, "SHOTARROW");
  if (!percent) return true;

  DamageInfo damage = run::InDungeon() ? CalculationBattle::CalcDamageEnemyToPlayer(*this, false)
                                       : CalculationBattle::CalcDamage(*this, PlayerData(), false);
  // The percentage scales what the amplifier already holds: 150 multiplies it by 1.5.
  damage.Amplifier *= static_cast<float>(*percent) / 100.0f;
  if (run::InDungeon()) {
    run::PlayerSide().EnemySkillAttackShotArrow(excelId, damage.Num(), row->Attribute);
  }
  return true;
}

// The silence keeps its own blast from setting it off again.
void EnemyClass::Explode() {
  Say(Message::EnemyExploded, Name());
  silence2RateCount = 1;
  UseSkill(ExcelData().EnchantAttackCommand, nullptr, false);
}

// The bomber's own death is settled first, then the player is hit, then each cell of the square is
// visited for enemies and items. Cell, looks and reach are noted at the start because the later
// steps work on a bomber that may already be dead.
bool EnemyClass::SkillBombExplosion() {
  if (!run::InDungeon()) return false;
  const POINT centre = position;
  const int shownAs = mimeticExcelId;
  const bool reachesPlayer = InRectTarget(PlayerData(), kBlastRange);
  const EnemyHandle self = Handle();
  COMMAND::Helper::AddSE(ExcelData().SkillAttackSoundName);
  COMMAND::DATA(COMMAND::ACTION::NONE, Message::EnemyExploded, Params(Name()))
      .Event(enemyNo)
      .From(centre)
      .Queue();
  // The roster, the map's death event and the giving up of the item all depend on this one answer,
  // so they happen together or not at all.
  const bool diesOfIt = ClaimDeath();
  if (diesOfIt) {
    run::Roster().Dead(enemyNo);
    run::Map().ExecuteEventCommandForEnemyDead(centre.x, centre.y, excelId);
  }

  if (reachesPlayer && BlastReachesPlayer("EXPLOSION")) {
    run::PlayerSide().addDamage(PLAYER::DAMAGESOURCE::ENEMY_SKILL, shownAs, 50, true, false, true);
  }
  ForEachBlastCell(centre, [](POINT cell) {
    BlastEnemyOn(cell);
    BurnItemOn(cell);
  });
  // The blast may have removed the bomber from the roster, so the handle is asked again before its
  // members are used. Coming after the burning, anything put down here escapes this blast.
  if (diesOfIt && self.Get()) GiveUpItem();
  return true;
}

bool EnemyClass::SkillSleepBombExplosion() {
  if (!run::InDungeon()) return false;
  const POINT centre = position;
  COMMAND::Helper::AddSE(ExcelData().SkillAttackSoundName);
  run::Map().ExecuteEventCommandForEnemyDead(centre.x, centre.y, excelId);
  ForEachBlastCell(centre, [&](POINT cell) {
    // The centre is left out so that the bomber does not put itself to sleep.
    if (cell == centre) return;
    // The player's cell is settled first; enemies are looked up only in the others.
    if (cell == PlayerData().position) {
      if (BlastReachesPlayer("SLEEP")) run::PlayerSide().EnemySkillAttackCommand(*this, "SLEEP,3");
    } else if (EnemyClass* other = run::Roster().Find(run::Cell(cell).enemyNo)) {
      other->AddExplosionDamage(ELEMENT::TYPE::SLEEP, 6);
    }
  });
  return true;
}

}  // namespace RogueLib
