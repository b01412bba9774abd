/*
 * Checks what the client predicts before the player merges or limit-breaks a vorn, and the backup
 * copy that keeps vorns by record. Tests edit the shared card templates and then build vorns on
 * them, so one change to a card reaches the vorns of that card. The predictions are static
 * functions that take the base and the candidate vorns and return sums, prices or a state made of
 * bits.
 */
#include "account/VornBackupData.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/LimitBreakType.h"
#include "tests/account/AccountTest.h"

namespace {

class MergePreview : public AccountTest {
 protected:
  // Gives the row itself, not a copy, so assignments through it change what vorns of this card
  // see.
  static Master::VornTemplate& Card(int32_t id) { return *Master::VornTemplate::Dict.At(id); }
};

TEST_F(MergePreview, AddsUpExperienceBonusesAndTheirPrice) {
  Configure::Parse("merge_plus_cost=100\nMergeLuckCost=7");
  Card(1).Property = Card(2).Property = "FIRE";
  Card(2).PlusExp = Card(3).PlusExp = 101;
  Card(1).Rarity = 1;
  Card(3).PlusLuck = 4;
  const auto base = Vorn(1), kin = Vorn(2, 2), stranger = Vorn(3, 3);
  base->Level = kin->Level = stranger->Level = 3;
  base->PlusHp = 30;
  base->PlusAttack = 33;
  base->Luck = 28;
  kin->PlusHp = kin->PlusAttack = 5;

  // The null entry is skipped and not counted: Num is 2.
  auto info = MonsterVorn::GetMergeInfo(*base, {kin, nullptr, stranger});
  EXPECT_EQ(info.Num, 2);
  // Each material brings 101 * 3 = 303 for level 3. The kin shares the base's element and gets
  // half as much again, 454.5, with the fraction dropped.
  EXPECT_EQ(info.Exp, 454 + 303);
  // Hit points 30 + 5 stop at 33 and luck 28 + 4 stops at 30. Attack already stands at 33, and
  // only the 5 from the kin is reported. The price below is taken from these numbers, with 33 + 5
  // = 38 bonus points at 100 each and 30 luck at 7.
  EXPECT_THAT((std::array{info.PlusHp, info.PlusAttack, info.PlusDefense, info.PlusLuck}),
              testing::ElementsAre(33, 5, 0, 30));
  EXPECT_EQ(info.TotalCost(), 2 * 150 + 100 * 38 + 7 * 30);

  // With hit points and attack both at 33 the kin's bonuses can raise nothing, so their part of
  // the price falls away.
  base->PlusHp = 33;
  Card(1).Rarity = 9;  // which has no luck
  info = MonsterVorn::GetMergeInfo(*base, {kin, stranger});
  EXPECT_EQ(info.TotalCost(), 2 * 150);
}

TEST_F(MergePreview, SkillsLearnFromTheirLikeAndFromBooks) {
  // The base has rarity 3. A book limited to 1 or 2 teaches nothing by itself, so the first row
  // keeps just the 10 for the shared skill. A limit of 0 means no limit. The same element doubles
  // 30 to 60 unless the base's card refuses that bonus.
  const struct {
    bool isSameSkill;
    int32_t upToRarity;
    const char* element;
    bool hasNoBonus;
    int32_t exp;
  } cases[] = {{true, 1, "FIRE", false, 10},
               {false, 0, "DARK", false, 30},
               {false, 3, "FIRE", false, 60},
               {false, 2, "FIRE", false, 0},
               {false, 0, "FIRE", true, 30}};
  Card(1).Rarity = 3;
  Card(1).Property = "FIRE";
  Card(2).PlusSkillExp = 30;
  for (const auto& each : cases) {
    Card(1).NoPlusSkillPropertyBonus = each.hasNoBonus;
    Card(2).PlusSkillRarity = each.upToRarity;
    Card(2).Property = each.element;
    const auto base = Vorn(1), book = Vorn(2, 2);
    base->Skill = MakeRow<Master::ActionSkill>({{"id", "5"}});
    book->Skill = MakeRow<Master::ActionSkill>({{"id", each.isSameSkill ? "5" : "6"}});
    EXPECT_EQ(MonsterVorn::GetMergeSkillExp(*base, *book), each.exp) << &each - cases;
  }
}

TEST_F(MergePreview, ALimitBreakTakesNeitherItsBaseNorWhatIsLocked) {
  const Master::Rows<Master::LimitBreakType> steps = {
      MakeRow<Master::LimitBreakType>({{"id", "step"}})};
  steps[0]->Items0List = {4, 2, 4};
  Master::LimitBreakType::Dict = decltype(Master::LimitBreakType::Dict)(steps);
  Card(1).LimitBreakTypeList = {"step"};
  Card(1).LimitBreakItem = MonsterVorn::kKing;
  Card(2).LimitBreakItem = MonsterVorn::kJewel;
  Card(3).LimitBreakItem = MonsterVorn::kDoll;
  const auto base = Vorn(1), locked = Vorn(2), jewel = Vorn(5, 2), doll = Vorn(6, 3);
  locked->Protected = true;
  const auto state = [&](const MonsterVorn::List& owned) {
    return MonsterVorn::ValidateLimitBreak(*base, owned).State;
  };
  // The state gathers its reasons as bits, so several can be set at once. The comparisons below
  // are with the whole value: once the level is at its top, the lack of items is the one reason
  // left.
  EXPECT_EQ(state({base}), 1 | 2 | 4);
  base->Level = base->MaxLevel;
  EXPECT_EQ(state({base, locked, Vorn(3), jewel}), MonsterVorn::NOT_ENOGH_ITEM);
  EXPECT_EQ(state({base, Vorn(3), Vorn(4)}), MonsterVorn::NOT_ENOGH_ITEM);
  // The base and the locked vorn share card 1 with vorns 3 and 4 but are passed over. The jewel is
  // not listed in Vorns, and CustomVornNum is 1.
  const auto info = MonsterVorn::ValidateLimitBreak(*base, {base, locked, Vorn(3), Vorn(4), jewel});
  EXPECT_EQ(info.State, MonsterVorn::OK);
  EXPECT_THAT(Ids(info.Vorns), testing::ElementsAre(3, 4));
  EXPECT_EQ(info.CustomVornNum, 1);

  Card(1).LimitBreakItem = 0;  // its element has no king
  EXPECT_EQ(state({base, Vorn(3), Vorn(4), jewel}), MonsterVorn::NOT_ENOGH_ITEM);
  EXPECT_TRUE(base->IsPartner(doll.get()));
  Card(3).Species = Species::God;
  EXPECT_FALSE(base->IsPartner(doll.get()));
  // The card has one step in its list, so a count of 1 has used it up. The bit is tested alone
  // because other reasons may be set too.
  base->LimitBreakCount = 1;
  EXPECT_TRUE(state({}) & MonsterVorn::OVER_LIMIT_BREAK);
}

TEST_F(MergePreview, TheCatalogueHasTheGreatKinThatIsOut) {
  // One card is ruled out at a time: 3 opens a second after noon, 6 has a date that cannot be
  // parsed, 4 is of another species and 5 of another element. Card 1 is the base's own, which
  // leaves 2.
  for (const int32_t id : {1, 2, 3, 4, 5, 6}) Card(id).Rarity = 5;
  Card(3).OpenAt = "2026-04-01 12:00:01";
  Card(6).OpenAt = "soon";
  Card(4).Species = Species::God;
  Card(5).Property = "DARK";
  const auto catalog = MonsterVorn::GetVornLimitCatalog(*Vorn(1));
  ASSERT_EQ(catalog.size(), 1u);
  EXPECT_EQ(std::pair(catalog[0]->CardId, catalog[0]->Level), std::pair(2, 10));
}

TEST_F(MergePreview, TheBackupKnowsRecordsNotIds) {
  // Cut to 32 bits this id would be 1, the id of the first vorn, so a narrowing lookup would find
  // the wrong record.
  constexpr int64_t kLargeId = (int64_t(1) << 32) + 1;
  VornBackupData& backup = VornBackupData::Instance();
  backup.Vorns = {Vorn(1), Vorn(kLargeId)};
  backup.EquipVorns = {backup.FindVornById(kLargeId)};
  EXPECT_EQ(backup.FindVornIndexById(2), -1);
  EXPECT_TRUE(backup.IsVornEquiped(backup.Vorns[1]));
  // A new record with the same id is not the one in the set.
  EXPECT_FALSE(backup.IsVornEquiped(Vorn(kLargeId)));
}

}  // namespace
