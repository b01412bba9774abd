/*
 * Tests how the list of armaments is sorted and labelled, and how a stored sort option is read.
 * The fixture builds four templates and one armament of each, then gives the armaments different
 * levels, slots and protection. Order sorts a copy of them with the option's Compare and returns
 * the template ids, which the tests compare with the expected order.
 */
#include <algorithm>

#include <gmock/gmock.h>

#include "account/Armament.h"
#include "home/armaments/box/ArmamentSortOption.h"
#include "tests/support/Expect.h"

namespace {

using Key = ArmamentSortKey;

class ArmamentSortOptionTest : public testing::Test {
 protected:
  ArmamentSortOptionTest() {
    Master::Rows<Master::ArmamentTemplate> rows;
    // Adds a template and an armament that refers to it. Ids follow the number of rows and start
    // at 1, so arms[0] belongs to template 1.
    const auto add = [&](const char* kind, const char* element, int32_t rarity, int32_t gold) {
      const auto row = rows.emplace_back(std::make_shared<Master::ArmamentTemplate>());
      row->Id = int32_t(rows.size());
      row->Kind = kind;
      row->Property = element;
      row->Rarity = rarity;
      row->Gold = gold;
      row->MaxLevel = 10;
      Armament& arm = arms.emplace_back();
      // The four ids run from 2^32 - 2 to 2^32 + 1. Cut to 32 bits, the third would be 0 and sort
      // in the wrong place.
      arm.Id = kFirstId + (arm.ArmId = row->Id);
    };
    add("W", "NONE", 3, 100);
    add("S", "FIRE", 1, 100);
    add("M", "DARK", 2, 900);
    add("W", "FIRE", 2, 50);
    Master::ArmamentTemplate::Dict = decltype(Master::ArmamentTemplate::Dict)(rows);
    arms[0].Level = 10;
    arms[1].Level = 4;
    arms[1].FixedDefense = 20;
    arms[1].SlotNum = 2;
    arms[1].SoulId0 = arms[1].SoulId2 = 7;
    arms[2].Protected = true;
  }
  // The table is static and would otherwise stay filled for later tests.
  ~ArmamentSortOptionTest() override { Master::ArmamentTemplate::Dict = {}; }

  // The sort is not stable, so the result is fixed only if Compare decides ties too and never
  // calls two of these armaments equal.
  std::vector<int32_t> Order(const ArmamentSortOption& option) const {
    std::vector<Armament> sorted = arms;
    std::ranges::sort(sorted, [&](auto& a, auto& b) { return option.Compare(a, b) < 0; });
    std::vector<int32_t> templates;
    for (const Armament& arm : sorted) templates.push_back(arm.ArmId);
    return templates;
  }

  static constexpr int64_t kFirstId = (int64_t(1) << 32) - 3;  // the ids cross 32 bits
  std::vector<Armament> arms;
};

// With Protect, template 3 leads and the others tie: 4 and 2 are FIRE, the one of rarity 2 before
// that of rarity 1, and NONE comes last. Ascending order must be the exact reverse, ties included.
TEST_F(ArmamentSortOptionTest, TiesGoByElementAndRarityAndTurnWithTheDirection) {
  const std::pair<Key, std::vector<int32_t>> cases[] = {
      {Key::Id, {4, 3, 2, 1}},       {Key::Level, {1, 2, 4, 3}},  {Key::Rarity, {1, 4, 3, 2}},
      {Key::Status, {2, 1, 4, 3}},   {Key::Gold, {3, 1, 2, 4}},   {Key::SlotNum, {2, 4, 3, 1}},
      {Key::Property, {4, 2, 3, 1}}, {Key::Protect, {3, 4, 2, 1}}};
  for (auto [key, order] : cases) {
    EXPECT_EQ(Order({.SortKey = key}), order) << int(key);
    std::ranges::reverse(order);
    EXPECT_EQ(Order({.SortKey = key, .IsDesc = false}), order) << int(key);
  }
}

TEST_F(ArmamentSortOptionTest, TheLabelShowsWhatTheListIsSortedBy) {
  // Id and Rarity have no label of their own and show the level, in colour once it reaches
  // MaxLevel, as 10 of 10 does here. An armament without levels has an empty label.
  const std::tuple<Key, size_t, const char*> cases[] = {
      {Key::Id, 0, "[FFFF00]+10"}, {Key::Rarity, 1, "+4"}, {Key::Level, 3, ""},
      {Key::Status, 1, "24"},      {Key::Status, 2, "-"},  {Key::Gold, 2, "900G"},
      {Key::SlotNum, 1, "2/3"}};
  for (const auto& [key, index, label] : cases) {
    EXPECT_EQ(ArmamentSortOption{.SortKey = key}.GetLabel(arms[index]), label);
  }
}

TEST_F(ArmamentSortOptionTest, WhatCannotBeReadGivesTheDefault) {
  EXPECT_EQ(ArmamentSortOption::Read(R"({"sort_key":7})").SortKey, Key::SlotNum);
  ExpectErrors errors;
  // A key out of range discards the whole option: 8 comes with is_desc false, yet IsDesc is true
  // afterwards. Only one of the four texts is reported as an error.
  for (const char* stored : {"", "{", R"({"sort_key":8,"is_desc":false})", R"({"sort_key":-1})"}) {
    const ArmamentSortOption option = ArmamentSortOption::Read(stored);
    EXPECT_EQ(option.SortKey, Key::Id) << stored;
    EXPECT_TRUE(option.IsDesc) << stored;
  }
  EXPECT_EQ(errors.Count(), 1);
}

}  // namespace
