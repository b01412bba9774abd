// What the merge would cost and bring, and what keeps it from being sent.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "foundation/Configure.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/merge/MonsterMergeManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "services/ports/TutorialState.h"
#include "services/widgets/Parts.h"
#include "services/widgets/UITripleProgressBar.h"

// Redraws the whole preview from the base and the slots as they stand now, so it can be called
// after any change of the choice. Without a base it leaves the panel as it was.
void MonsterMergeManager::updateGoldExp() {
  const view::Vorn base = GetBaseMonsterVorn();
  if (!base) return;
  const MonsterManager& box = view::Box();
  auto info = MonsterVorn::GetMergeInfo(*base, Feeds());
  // A jewel change costs a configured sum, whatever has been picked. Only the count is carried
  // over; the fields not named here, such as Exp and SkillExp, fall back to their defaults.
  if (box.IsChangeJewel)
    info = {.Num = info.Num, .BaseCost = Configure::IntOr("ReplaceJewelCost", 0)};
  // With something picked in the tutorial, set figures replace the computed ones and the player's
  // gold is not checked. With nothing picked, the computed figures stand.
  const bool isLesson = TutorialState::isTutorial && info.Num > 0;
  if (isLesson) info = {.Num = 1, .BaseCost = 50, .Exp = 120};

  ShowSlots();
  ShowBase(*base);
  ShowLevel(*base, info.Exp);
  ShowSkill(*base, info.SkillExp);
  const int32_t cost = info.TotalCost();
  ShowSums(cost, info.Exp, info.Num);

  // This has to come before CheckLimitBreak, which shows the notices that apply. The other kinds
  // of merge don't call it, so notices left from a limit break would otherwise stay.
  for (const view::Object& notice : {labelNoToppabo, labelNoSameCardId, labelNeedPair,
                                     labelSoulStays, labelNeedJuelbow, labelNeedJuelbow2})
    parts::Show(notice, false);
  const bool lacksGold = !isLesson && UserData::Instance().Gold < cost;
  parts::Show(labelNoGold, lacksGold);
  const bool isComplete = box.IsLimitBreakMerge ? CheckLimitBreak(*base) : info.Num > 0;
  // A cost of 0 keeps the button off as well, for instance when a jewel change has no configured
  // price.
  parts::SetUsable(mergeStart, isComplete && cost >= 1 && !lacksGold);
}

void MonsterMergeManager::ShowSums(int32_t cost, int32_t exp, int count) {
  selectNum = count;
  parts::SetNumber(labelGold, cost);
  parts::SetText(labelMultiGold, std::to_string(cost) + "G");
  // The 5 is written out, so it has to follow kSlots if that changes.
  parts::SetText(labelMultiSelectNum, std::to_string(count) + "/5");
  parts::SetNumber(labelExp, exp);
  parts::SetNumber(labelMultiExp, exp);
}

void MonsterMergeManager::ShowBase(const MonsterVorn& base) {
  view::SetIcon(spriteBaseMonster, GetBaseMonsterVorn());
  parts::SetText(labelName, base.Name());
  parts::SetNumber(labelHP, base.Hp);
  parts::SetNumber(labelAttack, base.Attack);
  parts::SetNumber(labelDefense, base.Defense);
  parts::SetNumber(labelLuck, base.Luck);
  parts::SetBonus(labelPlusHP, base.PlusHp);
  parts::SetBonus(labelPlusAttack, base.PlusAttack);
  parts::SetBonus(labelPlusDefense, base.PlusDefense);
}

// Exp is a running total over all levels: the level reached is looked up from the old total plus
// the gain, then capped at MaxLevel. A limit break shows the present level as the one reached.
void MonsterMergeManager::ShowLevel(const MonsterVorn& base, int32_t exp) {
  const bool isAtTop = base.Level >= base.MaxLevel;
  const bool isLimitBreak = view::Box().IsLimitBreakMerge;
  const int32_t reached =
      isLimitBreak ? base.Level
                   : std::min(Master::MonsterLevel::LevelOfExp(base.Exp + exp), base.MaxLevel);
  barExpNext->SetValue(isAtTop ? 1 : base.ExpRate());
  if (base.Level < reached) {
    labelLevel->SetText(
        StringManager::T("System:VORN_LEVEL_CHANGING", {base.Level, reached, base.MaxLevel}));
  } else if (isAtTop) {
    labelLevel->SetText(StringManager::T("System:VORN_LEVEL_MAX_WITH_LEVEL", {base.MaxLevel}));
  } else {
    labelLevel->SetText(std::to_string(base.Level) + "/ " + std::to_string(base.MaxLevel));
  }

  std::string next;
  // Three cases: below the cap the label tells what the next level still needs, at the cap it
  // tells what goes to waste, and for a limit break or a gain of 0 at the cap it is emptied.
  if (!isLimitBreak && reached < base.MaxLevel) {
    // Beside a level that changes, it would read as what is left afterwards.
    if (reached == base.Level)
      next = StringManager::T("System:VORN_NEXT_EXP", {base.ExpNextLevel - base.Exp});
  } else if (!isLimitBreak && exp >= 1) {
    // If the top level starts at 1000, a base with 900 that gains 250 wastes 900 + 250 - 1000 =
    // 150. A base already at the top wastes all 250.
    const int32_t wasted = isAtTop ? exp : base.Exp + exp - MonsterVorn::ExpOfLevel(reached);
    next = StringManager::T("System:VORN_REST_EXP", {wasted});
  }
  labelNextExp->SetText(next);
}

// The skill may be null, which empties the texts. canGrow is false both without a skill and at its
// highest level, so the bar is hidden in both cases and the level text has to tell them apart.
void MonsterMergeManager::ShowSkill(const MonsterVorn& base, int32_t skillExp) {
  const Master::ActionSkill* skill = base.Skill.get();
  const bool canGrow = skill && base.SkillLevel < skill->LevelMax;
  view::SetSkillName(labelVornSkillName, skill ? skill->Name : "");
  parts::SetText(labelVornSkillDscrpt, skill ? skill->Desc : "");
  view::SetSkillNumber(labelVornSkillTurn,
                       skill ? std::to_string(skill->GetTurn(base.SkillLevel)) : "");
  view::SetSkillNumber(labelVornSkillLevel, canGrow ? std::to_string(base.SkillLevel)
                                            : skill ? StringManager::T("System:SKILL_LEVEL_MAX")
                                                    : "");
  barSkillExp->Owner().SetActive(canGrow);
  barSkillExp->SetValue(view::SkillShare(base));
  // The second value is the share with the skill experience of this merge added to what the first
  // one shows.
  barSkillExp->SetValue2(view::SkillShare(base, skillExp));
}

// Weighs two things: what the account could offer (step, from the spare vorns) decides the
// notices, while the result also asks that the partner and the jewels have really been picked.
bool MonsterMergeManager::CheckLimitBreak(const MonsterVorn& base) {
  const auto step = MonsterVorn::ValidateLimitBreak(base, SpareVorns());
  const bool lacksCards = step.State & MonsterVorn::NOT_ENOGH_ITEM;
  const bool lacksPartner = step.State & MonsterVorn::NO_PARTNER;
  const view::Vorns feeds = Feeds();
  const bool hasPartner = base.IsPartner(feeds.front().get());
  // Counts the empty slots after the partner's, up to openSlots_; the fixed cards behind them
  // don't count. With openSlots_ at 3, slots 1 and 2 are looked at. openSlots_ must be at least 1,
  // or the range would end before it begins.
  const auto jewelsToPick =
      std::count(feeds.begin() + 1, feeds.begin() + ptrdiff_t(openSlots_), nullptr);
  parts::Show(labelNoToppabo, lacksCards);
  parts::Show(labelNoSameCardId, lacksPartner);
  parts::Show(labelNeedPair, !lacksPartner);
  parts::Show(labelSoulStays, !lacksCards && step.CustomVornNum > 0);
  // At a LimitBreakCount of 4 only the first jewel notice shows; at 6 both do, unless the setting
  // turns the second off.
  constexpr int32_t kStepWithJewel = 3, kStepWithTwoJewels = 6;
  parts::Show(labelNeedJuelbow, !lacksCards && step.LimitBreakCount >= kStepWithJewel);
  parts::Show(labelNeedJuelbow2, !lacksCards && step.LimitBreakCount >= kStepWithTwoJewels &&
                                     Configure::GetBool("LimitBreakJewelDouble", true));
  return step.State == MonsterVorn::OK && hasPartner && jewelsToPick == 0;
}
