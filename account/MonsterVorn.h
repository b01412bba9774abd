#pragma once

// A vorn that the player owns, as the game server knows it, and all that follows from its card and
// its level. The server's values come from JSON; everything else is worked out once, by Recalc.
// Whoever changes a card, a level or a count of limit breaks by hand calls it again.
//
// Records are shared: a newer version from the server is a new record, and who still holds the old
// one keeps it as it was.

#include <memory>
#include <string>
#include <vector>

#include "foundation/json/Members.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace Master {
class ActionSkill;
class LimitBreakType;
class PassiveSkill;
class PvpSkill;
class PvpSoul;
}  // namespace Master

class MonsterVorn {
 public:
  struct LevelParam {
    int32_t Level = 0;  // left at 0
    int32_t Hp = 0, Attack = 0, Defense = 0;
    int32_t ExpTotal = 0, NextExpTotal = 0;  // where the level starts, and where the next one does
  };

  using List = std::vector<std::shared_ptr<MonsterVorn>>;

  struct MergeInfo {
    int32_t Num = 0;                                   // of the materials
    int32_t BaseCost = 0, LuckCost = 0, PlusCost = 0;  // gold
    int32_t Exp = 0, SkillExp = 0;                     // that the base gains
    // What the base has afterwards. Where nothing is raised: the sum of the materials.
    int32_t PlusHp = 0, PlusAttack = 0, PlusDefense = 0, PlusLuck = 0;
    int32_t TotalCost() const { return BaseCost + LuckCost + PlusCost; }
  };

  enum LimitBreakState : int32_t {  // bits
    OK = 0,
    NOT_ENOUGH_LEVEL = 1,
    NO_PARTNER = 2,
    NOT_ENOGH_ITEM = 4,
    OVER_LIMIT_BREAK = 8  // nothing else of the info is filled then
  };
  struct LimitBreakInfo {
    int32_t State = OK;
    List NecessaryVorns;  // the cards that the next step asks for, to be shown
    std::shared_ptr<Master::LimitBreakType> LimitBreakType;  // that step
    int32_t LimitBreakCount = 0;                             // after it
    List Vorns;                 // owned ones for those cards, up to the first that is missing
    int32_t CustomVornNum = 0;  // jewels, which the player chooses
  };

  // What a card is good for in a limit break: its LimitBreakItem, and what the steps ask for.
  static constexpr int32_t kRainbowDrop = 1, kJewel = 2, kDoll = 3, kKing = 4;
  static constexpr int32_t kMostPlus = 33;  // of each bonus
  // The most luck of a vorn, by its rarity.
  static constexpr int32_t RarityLuck[] = {0, 30, 40, 50, 60, 80, 100};

  // A vorn that nobody owns, at level 1: to show it, to fight with it.
  static std::shared_ptr<MonsterVorn> FromCardId(int32_t cardId);
  static std::shared_ptr<MonsterVorn> GetDummyMonsterVorn(int32_t cardId) {
    return FromCardId(cardId);
  }

  // --- from the server ---
  int64_t Id = 0;
  int32_t CardId = 0;
  int32_t Level = 0;  // from 1
  int32_t Exp = 0;    // in all
  int32_t SkillLevel = 0;
  int32_t SkillExp = 0;  // within the skill's level
  int32_t CustomSoul0 = 0, CustomSoul1 = 0, CustomSoul2 = 0, CustomSoul3 = 0, CustomSoul4 = 0;
  bool Protected = false;  // never sold or merged away
  bool Unopen = false;     // not looked at yet
  bool Discovery = false;  // shown in full once
  int32_t PlusHp = 0, PlusAttack = 0, PlusDefense = 0;
  int32_t LimitBreakCount = 0;
  int32_t LimitBreakDollCount = 0;
  int32_t MvpCount = 0;  // party battles in which it was the best
  int32_t Luck = 0;
  JSON_MEMBERS(MonsterVorn, Id, CardId, Level, Exp, SkillLevel, SkillExp, CustomSoul0, CustomSoul1,
               CustomSoul2, CustomSoul3, CustomSoul4, Protected, Unopen, Discovery, PlusHp,
               PlusAttack, PlusDefense, LimitBreakCount, LimitBreakDollCount, MvpCount, Luck)

  // --- worked out by Recalc ---
  std::shared_ptr<Master::VornTemplate> Template = Master::VornTemplate::DefaultInstance();
  int32_t MaxLevel = 0;
  int32_t ExpCurLevel = 0, ExpNextLevel = 0;            // where its level and the next one start
  int32_t BaseHp = 0, BaseAttack = 0, BaseDefense = 0;  // of its level alone
  int32_t Hp = 0, Attack = 0, Defense = 0;              // with what merges added
  std::shared_ptr<Master::ActionSkill> Skill;           // none for a vorn without one, and so on
  std::shared_ptr<Master::PassiveSkill> PSkill;
  std::vector<int32_t> CustomSoulIds;  // those that are filled
  Master::Rows<Master::PassiveSkill> CustomSouls;
  std::shared_ptr<Master::PvpSkill> PvpSkill;
  std::vector<int32_t> PvpSoulIds;         // the card's own first, also when it has none
  Master::Rows<Master::PvpSoul> PvpSouls;  // one for each id; none where the table has none

  bool Filtered = false;  // hidden by the filter of the last sort

  void Recalc();
  void OnDeserialized() { Recalc(); }

  LevelParam ParamsOfLevel(int32_t level) const;
  static int32_t ExpOfLevel(int32_t level);  // at which it starts

  bool LimitBreakReady() const;
  float ExpRate() const;  // how far it is through its level, from 0 to 1
  int32_t BurstedHp() const { return Hp * BurstHpRate() / 100; }
  int32_t PlusTotal() const { return PlusHp + PlusAttack + PlusDefense; }

  // --- merges and limit breaks (MonsterVornMerge.cpp); the lists may have empty places ---
  static MergeInfo GetMergeInfo(const MonsterVorn& base, const List& targets);
  static int32_t GetMergeSkillExp(const MonsterVorn& base, const MonsterVorn& target);
  int32_t MostLuck() const;
  bool IsPartner(const MonsterVorn* other) const;  // its second card, or a doll in that place
  // Neither the base nor a locked vorn counts as a material.
  static LimitBreakInfo ValidateLimitBreak(const MonsterVorn& base, const List& owned);
  // The great cards of its element and race that are out, each at its top level.
  static List GetVornLimitCatalog(const MonsterVorn& vorn);

  // --- of its card ---
  std::string Name() const;  // these three in the player's language
  std::string Serif() const;
  std::string SpecialText() const;
  int32_t EnemyNo() const { return Template->EnemyNo; }
  int32_t Cost() const { return Template->Cost; }
  int32_t Rarity() const { return Template->Rarity; }
  const std::string& RarityString() const { return Template->RarityString(); }
  int32_t Gold() const { return Template->Gold; }
  const std::string& Property() const { return Template->Property; }
  const std::string& SpecialLabel() const { return Template->SpecialLabel; }
  const Master::Rows<Master::PvpAttribute>& PvpAttributes() const {
    return Template->PvpAttributes;
  }
  int32_t LimitBreakItem() const { return Template->LimitBreakItem; }
  int32_t BraveGuage() const { return Template->BraveGuage; }
  ::Species Species() const { return Template->Species; }
  int32_t PlusExp() const { return Template->PlusExp; }
  int32_t BurstCost() const { return Template->BurstCost; }
  int32_t BurstHpRate() const { return Template->BurstHpRate; }
  const std::vector<std::string>& Attribute() const { return Template->AttributeList; }
  int32_t PlusSkillExp() const { return Template->PlusSkillExp; }
  int32_t PlusSkillRarity() const { return Template->PlusSkillRarity; }
  const std::vector<std::string>& LimitBreakType() const { return Template->LimitBreakTypeList; }
  bool NoPlusSkillPropertyBonus() const { return Template->NoPlusSkillPropertyBonus; }
  const std::vector<std::string>& AutoType() const { return Template->AutoTypeList; }
  int32_t PlusLuck() const { return Template->PlusLuck; }

  std::string ToString() const;  // everything on one line, for logs

  static void Register();

 private:
  void FindSouls();
};
