/*
 * Tests rows of the meta tables that work something out from their columns: rewards that describe
 * and show themselves, shop items that parse their action, grades found by index and quests that
 * lead to a URL. Rewards are parsed from JSON, take names from static dictionaries and pictures
 * through the IconAtlases port. RewardTest fills all of these before each of its tests. The other
 * tests set the static collections they need themselves.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "engine/ui/Atlas.h"
#include "foundation/json/JsonUtil.h"
#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "masterdata/tables/meta/IconAtlases.h"
#include "masterdata/tables/meta/PresentCommand.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tests/contentstore/TestLocale.h"
#include "tests/masterdata/TestRows.h"

namespace {

using namespace Master;
using MarloxLib::Qs::JsonUtil;
using testing::ElementsAre;

// Without a table of texts a message is its code and what fills it.
class RewardTest : public testing::Test {
 protected:
  // Each assignment replaces a whole static dictionary, so the ids 7, 5 and 12 are the only ones
  // that rewards can find. Tests use other ids for things that do not exist.
  RewardTest() {
    UseTestLocales();
    StackItemTemplate::Dict = decltype(StackItemTemplate::Dict)(
        {MakeRow<StackItemTemplate>({{"id", "7"}, {"name", "鍵"}, {"name_en", "key"}})});
    VornTemplate::Dict = decltype(VornTemplate::Dict)({MakeRow<VornTemplate>(
        {{"id", "5"}, {"name", "竜"}, {"rarity", "4"}, {"property", "FIRE"}})});
    ArmamentTemplate::Dict = decltype(ArmamentTemplate::Dict)(
        {MakeRow<ArmamentTemplate>({{"id", "12"}, {"name", "剣"}, {"name_en", "sword"}})});

    // The names are built from ids: the armament's is padded to four digits, the vorn's is not.
    pictures.SetSprites({{.name = "arm0012"}, {.name = "vorn_icon_5"}});
    pqLocalization::SetLocale("en");
  }
  ~RewardTest() override { pictures.Owner().DestroyNow(); }

  static std::shared_ptr<PresentCommand> Command(std::string_view json) {
    return *JsonUtil::Deserialize<std::shared_ptr<PresentCommand>>(json);
  }

  struct Icons : IconAtlases {
    explicit Icons(engine::Atlas& atlas) : atlas(atlas) {}
    // Null tells the caller that no atlas has the sprite, which one test brings about by emptying
    // the pictures.
    engine::Atlas* Find(std::string_view sprite) override {
      return atlas.Has(sprite) ? &atlas : nullptr;
    }
    engine::Atlas& atlas;
  };

  // The order of these three matters: icons keeps a reference to pictures, and the port is made
  // from icons.
  engine::Atlas& pictures = engine::SceneObject::Create("Icons")->Add<engine::Atlas>();
  Icons icons{pictures};
  Port<IconAtlases> iconsPort{icons};
};

TEST_F(RewardTest, IsDescribedWhole) {
  // Amounts below zero and things without a row are left out, as are null entries. A thing without
  // a count, or with one below zero, counts as 1, so num -4 gives "R+ 竜,1". The last case uses the
  // server's name for the list, which a PresentCommand does not read.
  const struct {
    const char* json;
    const char* text;
  } cases[] = {
      {"{}", ""},
      {R"({"gold":50,"emerald":-1,"scale":2,"stack_items_list":[{"id":7},{"id":8}]})",
       "System:PRESENT_GOLD {50}\nSystem:PRESENT_SCALE {2}\nSystem:PRESENT_STACK_ITEM {key,1}"},
      {R"({"cards_list":[{"card_id":6},{"card_id":5,"num":-4},null],"arms_list":[{"arm_id":12,"num":3}]})",
       "System:PRESENT_VORN {R+ 竜,1}\nSystem:PRESENT_ARMAMENT {剣,3}"},
      {R"({"cards":[{"card_id":5}]})", ""},
  };
  for (const auto& [json, text] : cases) {
    EXPECT_EQ(Command(json)->ToDescriptionString(true), text) << json;
  }
  // With false the parts are joined by commas instead of line breaks.
  EXPECT_EQ(Command(R"({"emerald":1,"gold":2})")->ToDescriptionString(false),
            "System:PRESENT_EMERALD {1}, System:PRESENT_GOLD {2}");
}

// The tables' rewards and those of the server differ in the counts and names of their cards.
TEST_F(RewardTest, ShowsItsFirstThing) {
  struct Shown {
    std::string text, sprite;
    int32_t num;
    bool operator==(const Shown&) const = default;
  };
  const auto shown = [](const std::optional<PresentAction::DisplayInfo>& info) {
    return info ? Shown{info->itemName, info->spriteName, info->num} : Shown{};
  };
  // Gold comes before stack items, wherever it stands in the JSON, and unknown ids are passed over
  // for the next entry. A stack item without a count shows 0 here, while the description says 1.
  // For a card with num 3 the table's reward shows 3 and the server's 1. If nothing is found there
  // is no info at all, which compares as an empty Shown.
  const struct {
    const char* json;  // of the table's members, then the server's
    Shown inTable, fromServer;
  } cases[] = {
      {R"({"stack_items_list":[{"id":7}],"stack_items":[{"id":7}],"gold":50,"emerald":-3})",
       {"System:PRESENT_GOLD {50}", "mc_item_gold", 50},
       {"System:PRESENT_GOLD {50}", "mc_item_gold", 50}},
      {R"({"stack_items_list":[{"id":8},{"id":7}],"stack_items":[{"id":8},{"id":7}]})",
       {"System:PRESENT_STACK_ITEM {key,0}", "mc_stack_item7", 0},
       {"System:PRESENT_STACK_ITEM {key,0}", "mc_stack_item7", 0}},
      {R"({"cards_list":[{"card_id":5,"num":3}],"cards":[{"card_id":5,"num":3}]})",
       {"System:PRESENT_VORN {R+ 竜,3}", "vorn_icon_5", 3},
       {"System:PRESENT_VORN {R+ 竜,3}", "vorn_icon_5", 1}},
      {R"({"arms_list":[{"arm_id":1},{"arm_id":12,"num":2}],"arms":[{"arm_id":12}]})",
       {"System:PRESENT_ARMAMENT {sword,2}", "arm0012", 2},
       {"System:PRESENT_ARMAMENT {剣,1}", "arm0012", 1}},
      {R"({"cards_list":[{"card_id":6}],"cards":[{"card_id":6}]})", {}, {}},
  };
  // The same JSON is read as both types, and each takes the members it knows.
  for (const auto& [json, inTable, fromServer] : cases) {
    EXPECT_EQ(shown(Command(json)->GetDisplayInfo()), inTable) << json;
    EXPECT_EQ(shown(JsonUtil::Deserialize<PresentAction>(json)->GetDisplayInfo()), fromServer)
        << json;
  }

  const auto vorn = Command(R"({"cards_list":[{"card_id":5}]})")->GetDisplayInfo();
  EXPECT_EQ(vorn->atlas, &pictures);
  EXPECT_EQ(vorn->backSpriteName, "vorn_icon_back_1r_3");
  // Without the picture both the atlas and the sprite name stay empty, so no name is given that
  // cannot be drawn.
  pictures.SetSprites({});
  const auto sword = Command(R"({"arms_list":[{"arm_id":12}]})")->GetDisplayInfo();
  EXPECT_EQ(sword->atlas, nullptr);
  EXPECT_EQ(sword->spriteName, "");
}

TEST_F(RewardTest, StackItemsKnowTheirNames) {
  PresentCommand::Types::StackItem item;
  item.Id = 7;
  EXPECT_EQ(item.Name(), "key");
  item.Id = 8;
  // Asking an unknown item for its name throws, while descriptions leave such an item out.
  EXPECT_THROW(item.Name(), engine::Error);
}

TEST(EmeraldShopItemTest, ReadsItsRewardOnceAndListsByOrder) {
  // Holds only as long as no earlier test has filled the static Dict.
  EXPECT_TRUE(EmeraldShopItem::List().empty());
  const auto row = [](const char* id, const char* order, const char* action) {
    return MakeRow<EmeraldShopItem>({{"id", id}, {"order", order}, {"action", action}});
  };
  const Rows<EmeraldShopItem> rows = {row("a", "3", R"({"gold":5})"), row("b", "1", ""),
                                      row("c", "3", "gold")};
  EmeraldShopItem::Dict = decltype(EmeraldShopItem::Dict)(rows);
  // Sorted by order, and rows with the same order keep their place in the table: b (1), then a and
  // c (3).
  EXPECT_THAT(EmeraldShopItem::List(), ElementsAre(rows[1], rows[0], rows[2]));
  EXPECT_EQ(rows[0]->ActionCommand()->Gold, 5);
  // Both calls give the same object, so the JSON is parsed once and kept.
  EXPECT_EQ(rows[0]->ActionCommand(), rows[0]->ActionCommand());
  EXPECT_EQ(rows[1]->ActionCommand(), nullptr);
  // A broken action does no harm until it is asked for; the row and the dictionary were built
  // without an error.
  EXPECT_THROW(rows[2]->ActionCommand(), JsonError);
}

TEST(PvpGradeTest, IsFoundByItsPlace) {
  PvpGrade::List = {MakeRow<PvpGrade>({{"id", "1"}, {"name", "wood"}})};
  // Counts places from 0 and ignores the id, which is 1 here. Any other place, even a negative
  // one, gives the default instance instead of an error.
  EXPECT_EQ(PvpGrade::At(0)->Name, "wood");
  EXPECT_EQ(PvpGrade::At(1), PvpGrade::DefaultInstance());
  EXPECT_EQ(PvpGrade::At(-1), PvpGrade::DefaultInstance());
}

TEST(QuestTemplateTest, LeadsToItsPlaceOrThatOfItsStatistic) {
  // This dictionary is keyed by the member passed along, the name, rather than by the id.
  UserStatTemplate::DictByName = decltype(UserStatTemplate::DictByName)(
      {MakeRow<UserStatTemplate>({{"name", "kills"}, {"url", "/dungeon"}})},
      &UserStatTemplate::Name);
  const auto url = [](const char* own, const char* statistic) {
    return MakeRow<QuestTemplate>({{"override_url", own}, {"cond_stat", statistic}})->Url();
  };
  // A URL of its own wins, and the unknown statistic does not matter.
  EXPECT_EQ(url("/shop", "unknown"), "/shop");
  EXPECT_EQ(url("", "kills"), "/dungeon");
  // With neither a URL nor a known statistic the result is empty, not an error.
  EXPECT_EQ(url("", "unknown"), "");
}

}  // namespace
