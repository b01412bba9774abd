/*
 * Derives a vorn's limits, stats, skills and souls from its card's row and its level. Both
 * FromCardId and OnDeserialized end in Recalc, which finds the row, caps the level, asks
 * ParamsOfLevel for the stats and experience bounds, adds the plus values and then looks up skills
 * and souls. That order matters, since the later steps use the row and the capped level. The
 * accessors and ToString read Template without a check, which is why Recalc falls back on a
 * default row. LimitBreakReady and ExpRate rely on its results too.
 */
#include "account/MonsterVorn.h"

#include <algorithm>
#include <cmath>

#include "engine/system/Log.h"
#include "foundation/json/RegisterRecord.h"
#include "foundation/text/ValueText.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/LimitBreakType.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"

namespace {

constexpr int32_t kStandInCard = 11001;
constexpr int32_t kLevelsPerLimitBreak = 5;

// Single precision, step by step: the server works out the same number.
int32_t Between(int32_t first, int32_t last, float part) {
  // Adding a half before the floor rounds to the nearest whole number, halves upwards: from 10 to
  // 15 at 0.5 gives 12.5 and so 13.
  return int32_t(std::floor(float(first) * (1 - part) + float(last) * part + 0.5f));
}

}  // namespace

std::shared_ptr<MonsterVorn> MonsterVorn::FromCardId(int32_t cardId) {
  auto vorn = std::make_shared<MonsterVorn>();
  vorn->CardId = cardId;
  // Set before Recalc, which works out the stats for whatever level it finds.
  vorn->Level = vorn->SkillLevel = 1;
  vorn->Recalc();
  return vorn;
}

void MonsterVorn::Recalc() {
  Template = Master::VornTemplate::Dict.Find(CardId);
  if (!Template) {
    engine::Log::Error("Cannot find vorn CardId = " + std::to_string(CardId));
    // The id itself is overwritten, so a record with an unknown card goes on as this other card;
    // if that has no row either, the default row serves.
    CardId = kStandInCard;
    Template = Master::VornTemplate::Dict.Find(CardId);
    if (!Template) Template = Master::VornTemplate::DefaultInstance();
  }

  // A card with a maximum of 50 and 3 limit breaks reaches 65.
  MaxLevel = Template->MaxLevel + LimitBreakCount * kLevelsPerLimitBreak;
  if (Level > MaxLevel) {
    engine::Log::Warning("レベルの最大値を超えています。ID=" + std::to_string(Id) +
                         " CardId=" + std::to_string(CardId) + " Lv=" + std::to_string(Level) +
                         " MaxLv=" + std::to_string(MaxLevel));
    // Capped before the stats are worked out, so they and the experience bounds belong to the
    // capped level; Exp is not touched.
    Level = MaxLevel;
  }
  const LevelParam param = ParamsOfLevel(Level);
  BaseHp = param.Hp;
  BaseAttack = param.Attack;
  BaseDefense = param.Defense;
  ExpCurLevel = param.ExpTotal;
  ExpNextLevel = param.NextExpTotal;
  Hp = BaseHp + PlusHp;
  Attack = BaseAttack + PlusAttack;
  Defense = BaseDefense + PlusDefense;

  Skill = Master::ActionSkill::Dict.Find(Template->SkillId);
  PSkill = Master::PassiveSkill::Dict.Find(Template->PskillId);
  PvpSkill = Master::PvpSkill::Dict.Find(Template->PvpSkillId);
  FindSouls();
}

void MonsterVorn::FindSouls() {
  // Recalc can run again on the same record, so the lists are emptied or replaced first instead of
  // growing.
  CustomSoulIds.clear();
  CustomSouls.clear();
  PvpSoulIds = {Template->PvpSoulId};
  for (const int32_t id : {CustomSoul0, CustomSoul1, CustomSoul2, CustomSoul3, CustomSoul4}) {
    if (id == 0) continue;
    CustomSoulIds.push_back(id);
    const auto soul = Master::PassiveSkill::Dict.Find(id);
    CustomSouls.push_back(soul);  // none without a row, so that the places stay those of the ids
    // Only custom souls that name a PvP soul add an id, so PvpSoulIds lines up with PvpSouls but
    // not with CustomSouls.
    if (soul && soul->PvpSoulNo != 0) PvpSoulIds.push_back(soul->PvpSoulNo);
  }
  PvpSouls.clear();
  for (const int32_t id : PvpSoulIds) PvpSouls.push_back(Master::PvpSoul::Dict.Find(id));
}

MonsterVorn::LevelParam MonsterVorn::ParamsOfLevel(int32_t level) const {
  const Master::VornTemplate& card = *Template;
  LevelParam param;
  // A card whose maximum is 1 goes to the other branch, which also avoids dividing by zero in the
  // next line.
  if (level < card.MaxLevel && card.MaxLevel > 1) {
    // Level 1 gives 0 and so the base stats; with a maximum of 41, level 21 gives 20/40, halfway
    // to the top ones.
    const float part = float(std::max(level, 0) - 1) / float(card.MaxLevel - 1);
    param.Hp = Between(card.BaseHp, card.MaxHp, part);
    param.Attack = Between(card.BaseAttack, card.MaxAttack, part);
    param.Defense = Between(card.BaseDefense, card.MaxDefense, part);
  } else {
    param.Hp = card.MaxHp;
    param.Attack = card.MaxAttack;
    param.Defense = card.MaxDefense;
    int32_t levelsBeyond = level - card.MaxLevel;
    for (const std::string& id : card.LimitBreakTypeList) {
      if (levelsBeyond <= 0) break;
      // Each step covers up to five levels: level 58 on a card with a maximum of 50 is 8 beyond,
      // so the first step is read at 5 and the second at 3. Levels past the last step add nothing.
      const int32_t levels = std::min(levelsBeyond, kLevelsPerLimitBreak);
      if (const auto step = Master::LimitBreakType::Dict.Find(id)) {
        param.Hp += step->HpTable(levels);
        param.Attack += step->AttackTable(levels);
        param.Defense += step->DefenseTable(levels);
      } else {
        engine::Log::Warning("Cannot find limit break type " + id);
      }
      // Counted off even when the step has no row, so that the later ones keep their own levels.
      levelsBeyond -= kLevelsPerLimitBreak;
    }
  }
  param.ExpTotal = ExpOfLevel(level);
  param.NextExpTotal = ExpOfLevel(level + 1);
  return param;
}

int32_t MonsterVorn::ExpOfLevel(int32_t level) { return Master::MonsterLevel::ExpOfLevel(level); }

bool MonsterVorn::LimitBreakReady() const {
  // A vorn that has used up every entry in its card's list is not ready, even at its maximum
  // level.
  return Level >= MaxLevel && LimitBreakCount < int32_t(LimitBreakType().size());
}

float MonsterVorn::ExpRate() const {
  const int32_t needed = ExpNextLevel - ExpCurLevel;
  // With 100 and 300 as the bounds, 150 gives 0.25. Equal bounds give 0 instead of a division by
  // zero.
  return needed == 0 ? 0 : float(Exp - ExpCurLevel) / float(needed);
}

std::string MonsterVorn::Name() const { return pqMasterDataPatch::pqNameOrBase(*Template); }
std::string MonsterVorn::Serif() const { return pqMasterDataPatch::pqSerif(*Template); }
std::string MonsterVorn::SpecialText() const { return pqMasterDataPatch::pqSpecialText(*Template); }

std::string MonsterVorn::ToString() const {
  // Takes the place of a skill that the card lacks; the loop below then drops the label along with
  // the value.
  const engine::Value none;
  const std::pair<const char*, engine::Value> parts[] = {
      {"Id:", Id},
      {" Name:", Name()},
      {" Rarity:", Rarity()},
      {" EnemyNo:", EnemyNo()},
      {" CardId:", CardId},
      {" Level:", Level},
      {" MaxLevel:", MaxLevel},
      {" Cost:", Cost()},
      {" Exp:", Exp},
      {" ExpCurLevel:", ExpCurLevel},
      {" ExpNextLevel:", ExpNextLevel},
      {" Hp:", Hp},
      {" Attack:", Attack},
      {" Defense:", Defense},
      {" Serif:", Serif()},
      {" Skill:", Skill ? Skill->ToString() : none},
      {" SkillExp:", SkillExp},
      {" PSkill:", PSkill ? PSkill->ToString() : none},
      {" Gold:", Gold()},
      {" Protected:", Protected},
      {" PlusExp:", PlusExp()},
      {" BurstCost:", BurstCost()},
      {" Unopen:", Unopen},
      {" Property:", Property()},
      {" Discovery:", Discovery},
      {" BurstHpRate:", BurstHpRate()},
      {" PlusHp:", PlusHp},
      {" PlusAttack:", PlusAttack},
      {" PlusDefense:", PlusDefense},
      {" LimitBreakCount:", LimitBreakCount},
      {" LimitBreakReady:", LimitBreakReady()},
      {" LimitBreakItem:", LimitBreakItem()},
      {" PlusSkillExp:", PlusSkillExp()},
      {" PlusSkillRarity:", PlusSkillRarity()},
      {" NoPlusSkillPropertyBonus:", NoPlusSkillPropertyBonus()},
      {" SpecialText:", SpecialText()}};
  std::string line;
  for (const auto& [name, value] : parts) {
    if (!value.IsNone()) line += name + ValueText(value);
  }
  return line;
}

void MonsterVorn::Register() {
  using V = MonsterVorn;
  engine::Registry::Class<LevelParam>("MonsterVorn+LevelParam")
      .ForScripts()
      .Fields<&LevelParam::Level, &LevelParam::Hp, &LevelParam::Attack, &LevelParam::Defense,
              &LevelParam::ExpTotal, &LevelParam::NextExpTotal>();
  // The fields named here are those outside the JSON members: Recalc's results and Filtered. A new
  // derived field has to be added to this list as well.
  RegisterRecord<V>("MonsterVorn")
      .Fields<&V::Template, &V::MaxLevel, &V::ExpCurLevel, &V::ExpNextLevel, &V::BaseHp,
              &V::BaseAttack, &V::BaseDefense, &V::Hp, &V::Attack, &V::Defense, &V::Skill,
              &V::PSkill, &V::CustomSoulIds, &V::CustomSouls, &V::PvpSkill, &V::PvpSoulIds,
              &V::PvpSouls, &V::Filtered>()
      .Property<&V::LimitBreakReady>("LimitBreakReady")
      .Property<&V::ExpRate>("ExpRate")
      .Property<&V::BurstedHp>("BurstedHp")
      .Property<&V::PlusTotal>("PlusTotal")
      .Property<&V::Name>("Name")
      .Property<&V::Serif>("Serif")
      .Property<&V::SpecialText>("SpecialText")
      .Property<&V::EnemyNo>("EnemyNo")
      .Property<&V::Cost>("Cost")
      .Property<&V::Rarity>("Rarity")
      .Property<&V::RarityString>("RarityString")
      .Property<&V::Gold>("Gold")
      .Property<&V::Property>("Property")
      .Property<&V::SpecialLabel>("SpecialLabel")
      .Property<&V::PvpAttributes>("PvpAttributes")
      .Property<&V::LimitBreakItem>("LimitBreakItem")
      .Property<&V::BraveGuage>("BraveGuage")
      .Property<&V::Species>("Species")
      .Property<&V::PlusExp>("PlusExp")
      .Property<&V::BurstCost>("BurstCost")
      .Property<&V::BurstHpRate>("BurstHpRate")
      .Property<&V::Attribute>("Attribute")
      .Property<&V::PlusSkillExp>("PlusSkillExp")
      .Property<&V::PlusSkillRarity>("PlusSkillRarity")
      .Property<&V::LimitBreakType>("LimitBreakType")
      .Property<&V::NoPlusSkillPropertyBonus>("NoPlusSkillPropertyBonus")
      .Property<&V::AutoType>("AutoType")
      .Property<&V::PlusLuck>("PlusLuck")
      .Operations<&V::FromCardId, &V::GetDummyMonsterVorn, &V::Recalc, &V::ParamsOfLevel,
                  &V::ExpOfLevel, &V::ToString>();
}
