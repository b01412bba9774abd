/*
 * Checks what the player does with owned vorns: replacing records, sorting and filtering, choosing
 * helpers for friends and keeping parties. Sort reorders user.Vorns itself and marks the hidden
 * ones, so tests read the result from that list. Sets hold records while parties hold ids, and the
 * two react differently when a record is replaced. Saved choices go either to the player's
 * preferences or to a recording server, whose calls are compared as text.
 */
#include "account/SortOption.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "services/ports/TutorialState.h"
#include "tests/account/AccountTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using UserDataVorns = AccountTest;

TEST_F(UserDataVorns, NewerVornsReplaceTheirOldRecords) {
  user.Vorns = {Vorn(1), Vorn(2), Vorn(3)};
  const auto old = user.Vorns[1];
  user.EquipVornSets = {{old, nullptr}};
  user.Pvp.Parties = {{0, 2}};
  user.FriendPartyVorns = {{old, nullptr}};
  EXPECT_TRUE(user.IsVornEquiped(old));
  EXPECT_TRUE(user.IsPVPVornEquiped(2));
  EXPECT_TRUE(user.IsFriendVornEquiped(2));

  // The replaced record is returned, and null is ignored. Both new records go to the end, so vorn
  // 2 moves behind 3 and its index changes.
  EXPECT_THAT(user.UpdateVorns({Vorn(2), nullptr, Vorn(4)}), ElementsAre(old));
  EXPECT_THAT(Ids(user.Vorns), ElementsAre(1, 3, 2, 4));
  EXPECT_THAT(user.UpdateVorns({}), IsEmpty());
  EXPECT_EQ(user.FindVornIndexById(2), 2);
  EXPECT_EQ(user.FindVornIndexById(9), -1);

  // The id is resolved to the new record first and then compared with the records in the set, so a
  // replacement drops out until the set is renewed.
  EXPECT_FALSE(user.IsVornEquiped(2)) << "the set has the old record";
  EXPECT_TRUE(user.IsPVPVornEquiped(2)) << "parties go by ids";
  EXPECT_FALSE(user.IsPVPVornEquiped(old));
  EXPECT_FALSE(user.IsVornEquiped(99));
  EXPECT_FALSE(user.IsPVPVornEquiped(99));
  // Id 99 resolves to null, and null equals the empty place. IsVornEquiped answers false for the
  // same id, although its set has an empty place too.
  EXPECT_TRUE(user.IsFriendVornEquiped(99)) << "an empty slot";
}

TEST_F(UserDataVorns, SortsByEveryKey) {
  // Each vorn is the first by one key or more; those that are alike fall back on rarity or level.
  const auto make = [&](int64_t id, int32_t card, int32_t rarity, const char* property,
                        int32_t level, int32_t attack) {
    auto& row = *Master::VornTemplate::Dict.Find(card);
    row.Rarity = rarity;
    row.Property = property;
    auto vorn = Vorn(id, card);
    vorn->Level = level;
    vorn->Attack = attack;
    return vorn;
  };
  user.Vorns = {make(1, 1, 5, "NONE", 3, 70), make(2, 2, 4, "DARK", 9, 80),
                make(3, 3, 6, "FIRE", 1, 70), make(4, 4, 4, "FIRE", 2, 10)};
  user.Vorns[0]->PlusHp = 3;
  user.Vorns[3]->Protected = true;
  user.Vorns[1]->LimitBreakCount = 1;
  // Orders are for descending sorts. Under ATTACK vorns 3 and 1 tie at 70 and rarity 6 goes before
  // 5; under PLUS the three without bonuses follow by level 9, 2, 1. With no target armament,
  // ABILITY_UP is the order by level.
  const struct {
    SortKey key;
    std::vector<int64_t> ids;
  } cases[] = {{SortKey::ID, {4, 3, 2, 1}},        {SortKey::RANK, {3, 1, 4, 2}},
               {SortKey::LEVEL, {2, 1, 4, 3}},     {SortKey::PROTECT, {4, 3, 1, 2}},
               {SortKey::ATTACK, {2, 3, 1, 4}},    {SortKey::PROPERTY, {4, 3, 2, 1}},
               {SortKey::PLUS, {1, 2, 4, 3}},      {SortKey::LIMIT_BREAK, {2, 1, 4, 3}},
               {SortKey::ABILITY_UP, {2, 1, 4, 3}}};
  // Copied, not referenced, because ids is reversed below. Ascending has to be the exact reverse,
  // ties included.
  for (auto [key, ids] : cases) {
    SortOption option;
    option.SortKey = key;
    user.Sort(option);
    EXPECT_EQ(Ids(user.Vorns), ids) << int(key);
    option.IsDesc = false;
    user.Sort(option);
    std::ranges::reverse(ids);
    EXPECT_EQ(Ids(user.Vorns), ids) << int(key);
  }

  using Master::AbilityTemplate;
  AbilityTemplate::Dict = Master::RowDict<int32_t, AbilityTemplate>(
      Master::Rows<AbilityTemplate>{MakeRow<AbilityTemplate>({{"id", "31"}, {"max_level", "4"}})});
  const auto sword = std::make_shared<Armament>();
  sword->SoulId0 = 31;
  SortOption::target_arm = sword;
  // The last sort was ascending, so the first vorn is 3, which has the lowest level and came last
  // in the descending order. If it now comes first, the ability has outweighed the level.
  user.Vorns[0]->Template->ShieldAbilityId = 31;
  const auto raising = user.Vorns[0];
  SortOption option;
  option.SortKey = SortKey::ABILITY_UP;
  user.Sort(option);
  // The target is static and would otherwise steer later sorts.
  SortOption::target_arm = nullptr;
  EXPECT_EQ(user.Vorns[0], raising);
  // Level 4 is the max_level of ability 31, so the same vorn has nothing left to teach.
  sword->SoulLevel0 = 4;
  EXPECT_FALSE(sword->LearnsFrom(*raising)) << "an ability at its top";
}

TEST_F(UserDataVorns, HidesWhatTheFilterLeavesOut) {
  // Vorns get ids 1 to 5 in this order. The second has no words, and the last has an element that
  // no filter knows.
  const std::pair<const char*, std::vector<std::string>> kinds[] = {{"FIRE", {"exp"}},
                                                                    {"FIRE", {}},
                                                                    {"WATER", {"exp"}},
                                                                    {"FIRE", {"exp", "gold"}},
                                                                    {"ODD", {"exp"}}};
  user.Vorns.clear();
  for (int32_t card = 1; const auto& [property, words] : kinds) {
    auto& row = *Master::VornTemplate::Dict.Find(card);
    row.Property = property;
    row.AttributeList = words;
    user.Vorns.push_back(Vorn(card, card));
    ++card;
  }
  const auto shown = [&](int flags) {
    // Sort sets Filtered on the vorns as well as ordering them, so each call replaces the marks of
    // the one before.
    SortOption option;
    option.FilterKey = FilterKey(flags);
    option.IsDesc = false;
    user.Sort(option);
    std::vector<int64_t> ids;
    for (const auto& vorn : user.Vorns) {
      if (!vorn->Filtered) ids.push_back(vorn->Id);
    }
    // The hidden ones are the last in both directions.
    EXPECT_TRUE(std::ranges::is_sorted(user.Vorns, {}, &MonsterVorn::Filtered)) << flags;
    return ids;
  };
  const int fire = int(FilterKey::Fire), exp = int(FilterKey::Exp);
  // A vorn needs a match among the elements and another among the words, so a flag from one group
  // alone shows nothing. One matching word is enough: vorn 4 is found by exp and by gold. Other
  // stands for vorns without words. Even with All, the odd element of vorn 5 stays hidden.
  EXPECT_THAT(shown(fire | exp), ElementsAre(1, 4));
  EXPECT_THAT(shown(fire | int(FilterKey::Other)), ElementsAre(2));
  EXPECT_THAT(shown(fire | int(FilterKey::Gold)), ElementsAre(4));
  EXPECT_THAT(shown(fire), IsEmpty());
  EXPECT_THAT(shown(exp), IsEmpty());
  EXPECT_THAT(shown(int(FilterKey::All)), ElementsAre(1, 2, 3, 4));
}

TEST_F(UserDataVorns, RemembersTheOrderOfEachScreen) {
  using MarloxLib::Qs::PlayerPrefs;
  const auto option = user.GetSortOption("box");
  EXPECT_EQ(option->ToText(), R"({"SortKey":0,"FilterKey":1023,"IsDesc":true})");
  // The first request for a screen stores an empty object, not the defaults written out.
  EXPECT_EQ(PlayerPrefs::GetString("sort_option.box"), "{}");
  option->SortKey = SortKey::HP;
  user.SetSortOption("sell", option);
  EXPECT_EQ(PlayerPrefs::GetString("sort_option.sell"),
            R"({"SortKey":9,"FilterKey":1023,"IsDesc":true})");
  // FilterKey is missing from the stored text and takes its default, while the other two keys are
  // read.
  PlayerPrefs::SetString("sort_option.merge", R"({"SortKey":2,"IsDesc":false})");
  EXPECT_EQ(user.GetSortOption("merge")->ToText(),
            R"({"SortKey":2,"FilterKey":1023,"IsDesc":false})");
  // Both calls give the same object, so a change to the option a screen holds is seen by whoever
  // asks next.
  EXPECT_EQ(user.GetLastSortOption(), user.GetSortOption("merge"));
  // Text that does not parse and a key of the wrong type both give the defaults, without throwing.
  for (const char* damaged : {"", "[", R"({"SortKey":"x"})"}) {
    EXPECT_EQ(SortOption::FromText(damaged)->ToText(), SortOption().ToText()) << damaged;
  }
}

TEST_F(UserDataVorns, ThreeOfTheBestHelpFriends) {
  user.Vorns = {Vorn(1), Vorn(2)};
  user.Vorns[0]->Hp = 1400;
  user.Vorns[1]->Hp = 500;
  // Having a skill outweighs 900 more hit points, so vorn 2 goes first. The third place stays
  // empty with two vorns owned.
  user.Vorns[1]->PvpSkill = std::make_shared<Master::PvpSkill>();
  // Has to run first: it builds the party of records from FriendParties, and AutoEquipFriendVorns
  // fills that party.
  user.UpdateFriendVorns();
  user.AutoEquipFriendVorns(false);
  EXPECT_THAT(Ids(user.FriendPartyVorns.at(0)), ElementsAre(2, 1, 0));
  EXPECT_THAT(GetServer().calls, IsEmpty());

  const auto saving = user.SaveFriendVorns();
  EXPECT_THAT(GetServer().calls, IsEmpty());
  // Raised after the request was made but before the subscription, so finding it in the body shows
  // that the request is put together on subscribing.
  TutorialState::isTutorial = true;
  int saved = 0;
  saving.Subscribe([&] { ++saved; });
  TutorialState::isTutorial = false;
  EXPECT_THAT(GetServer().calls,
              ElementsAre("user/set_friend_party "
                          R"({"ids":[[2,1,0]],"current_party":0,"is_tutorial":true})"));
  EXPECT_EQ(saved, 1);
  // Saving also takes the sent ids over into the account's own list.
  EXPECT_THAT(user.FriendParties, ElementsAre(ElementsAre(2, 1, 0)));

  user.FriendParties.clear();
  user.UpdateFriendVorns();
  user.AutoEquipFriendVorns(true);  // nobody to help: nothing to do
}

TEST_F(UserDataVorns, PartiesAndStandings) {
  user.Vorns = {Vorn(5)};
  user.Pvp.Parties = {{5, 0, 7}, {0}};
  // Vorn 7 is not owned, so its place is empty in the party, but SaveParty below still sends the
  // id 7 as it is kept.
  EXPECT_THAT(Ids(user.Pvp.GetParty(0)), ElementsAre(5, 0, 0));
  // A party beyond the last has PartyMax empty places, so callers can go through it like a real
  // one.
  EXPECT_THAT(Ids(user.Pvp.GetParty(2)),
              testing::AllOf(testing::SizeIs(UserPvp::PartyMax), testing::Each(0)));
  // Goes out at once, with no subscription, unlike the saving of friend vorns.
  user.Pvp.SaveParty();
  EXPECT_THAT(
      GetServer().calls,
      ElementsAre("pvp/set_parties "
                  R"({"ids":[[5,0,7],[0]],"current_party":0,"current_solo_duel_party":0})"));

  const auto ranking = [](int64_t id) {
    auto made = std::make_shared<PvpLeagueRanking>();
    made->Id = id;
    return made;
  };
  user.Pvp.Rankings = {ranking(1), ranking(2)};
  // As with vorns, the result holds the records that were replaced; 3 is new and not among them.
  EXPECT_THAT(Ids(user.Pvp.UpdateRankings({ranking(2), ranking(3)})), ElementsAre(2));
  EXPECT_THAT(Ids(user.Pvp.Rankings), ElementsAre(1, 2, 3));
}

}  // namespace
