/*
 * Checks stack items, presents and statistics, above all what happens for things the account does
 * not have. Looking up an unknown item gives an empty record, whereas passing null to a changing
 * method throws. Statistics are kept by id as the server sends them, but the client raises them by
 * name, so both template dictionaries have to be filled from the same rows.
 */
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "tests/account/AccountTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

using UserDataItems = AccountTest;

TEST_F(UserDataItems, ItemsThatNobodyOwnsCountAsNone) {
  user.StackItems.clear();
  // Callers may read the result without a null check. The record is made for the answer and not
  // added to StackItems, which stays empty.
  const auto none = user.FindStackItemById(99);
  EXPECT_EQ(none->Num, 0);
  EXPECT_EQ(none->Template, nullptr);
  EXPECT_EQ(none->Type(), "");
  EXPECT_EQ(user.FriendPoint(), 0);
  EXPECT_THAT(user.StackItems, IsEmpty());
}

TEST_F(UserDataItems, ScriptsMustPassARecord) {
  // Null fails with an exception that can be caught, before anything is read through it.
  EXPECT_THROW(user.UpdateStackItem(nullptr), engine::MissingReference);
  EXPECT_THROW(user.UseItem(nullptr, false), engine::MissingReference);
  EXPECT_THROW(user.AchieveMission(nullptr), engine::MissingReference);
}

TEST_F(UserDataItems, PresentsAreReadOrNot) {
  using MarloxLib::Qs::JsonUtil;
  // A present without a read field counts as unread, so 2 and 3 are new. One without an action
  // still gives an action whose amounts are zero.
  user.Presents = JsonUtil::Deserialize<Records<UserData::Present>>(
      Json{{{"id", 1}, {"read", true}}, {{"id", 2}, {"action", {{"gold", 50}}}}, {{"id", 3}}});
  EXPECT_EQ(user.NewPresent(), 2);
  EXPECT_THAT(Ids(user.UnreadPresents()), ElementsAre(2, 3));
  EXPECT_THAT(Ids(user.ReadDonePresents()), ElementsAre(1));
  EXPECT_EQ(user.Presents[1]->ActionInfo().Gold, 50);
  EXPECT_EQ(user.Presents[2]->ActionInfo().Gold, 0);
}

TEST_F(UserDataItems, CountsWhatTheServerCounts) {
  using Master::UserStatTemplate;
  const Master::Rows<UserStatTemplate> rows = {MakeRow<UserStatTemplate>(
      {{"id", "5"}, {"name", "steps"}, {"desc", "歩数"}, {"desc_en", "Steps"}})};
  // Both are needed: UpdateStat finds its rows by id, IncreaseStat and GetStatNum by name.
  UserStatTemplate::Dict = Master::RowDict<int32_t, UserStatTemplate>(rows);
  UserStatTemplate::DictByName =
      Master::RowDict<std::string, UserStatTemplate>(rows, &UserStatTemplate::Name);
  // Each entry is an id and a number. 99999 has no template row and is dropped, which leaves one
  // statistic.
  user.UpdateStat(Json{{5, 10}, {99999, 1}});
  EXPECT_THAT(user.Stat, SizeIs(1));
  // Raises Num to 13 but leaves OrigNum at the 10 the server sent. No row is named falls, so the
  // next call changes nothing.
  user.IncreaseStat("steps", 3);
  user.IncreaseStat("falls", 3);
  EXPECT_EQ(user.GetStatNum("steps"), 13);
  EXPECT_EQ(user.GetStatById(5)->OrigNum, 10);
  EXPECT_EQ(user.GetStatNum("falls"), 0);
  EXPECT_EQ(user.GetStatById(5)->Desc(), "歩数");
  pqLocalization::SetLocale("en");
  EXPECT_EQ(user.GetStatById(5)->Desc(), "Steps");
  // An entry without its number throws and leaves the count at 13.
  EXPECT_THROW(user.UpdateStat(Json{{5}}), JsonError);
  EXPECT_EQ(user.GetStatNum("steps"), 13);
}

}  // namespace
