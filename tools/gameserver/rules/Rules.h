#pragma once

// What only the server knows: the tables in content/server/, which are written like the game's own
// and explain themselves there. Chances are percentages.

#include "engine/system/Files.h"
#include "masterdata/tables/core/RowDict.h"
#include "masterdata/tables/meta/ExchangeItem.h"
#include "masterdata/tables/meta/ExchangeShop.h"
#include "masterdata/tables/meta/PresentCommand.h"
#include "masterdata/tables/meta/PresentTemplate.h"
#include "masterdata/tables/vorn/VornDrop.h"

namespace Master {
class VornTemplate;
}

namespace gameserver {

class GameTables;

// Stack items that the program knows by their numbers.
constexpr int32_t kFriendTicket = 1006;
constexpr int32_t kDuelMedal = 1007;
constexpr int32_t kJewelPowder = 1012;
constexpr int32_t kTowerKey = 1013;
constexpr int32_t kFriendPoint = 2015;

// The one row of rules.txt.
class Numbers : public Master::RowOf<Numbers> {
 public:
  COLUMN(1, int32_t, DayBeginsAt);  // the hour, by the machine's local time

  COLUMN(2, Master::Nested<Master::PresentCommand>, StartingGift);
  COLUMN(3, int32_t, VornBox);  // sizes at the start
  COLUMN(4, int32_t, ArmamentBox);
  COLUMN(5, int32_t, FriendList);

  COLUMN(6, int32_t, RefillPrice);  // of stamina or duel points; prices are emeralds
  COLUMN(7, int32_t, ContinuePrice);
  COLUMN(8, int32_t, GrowthPrice);  // of a box or the list of friends, by GrowthStep
  COLUMN(9, int32_t, GrowthStep);
  COLUMN(10, int32_t, LargestBox);
  COLUMN(11, int32_t, LargestFriendList);

  COLUMN(12, int32_t, SecondsPerStamina);
  COLUMN(13, int32_t, DropChance);       // of each kind of monster on each floor
  COLUMN(14, int32_t, DropBonusChance);  // that a dropped vorn has a bonus point
  COLUMN(15, int32_t, FirstClearEmeralds);
  COLUMN(16, int32_t, ClearItems);  // of the dungeon's own stack item
  COLUMN(17, int32_t, LevelEmeralds);
  COLUMN(18, int32_t, MostScaleOfRun);  // what a game reports beyond these three is cut off
  COLUMN(19, int32_t, MostItemsOfRun);
  COLUMN(20, int32_t, MostArmamentsOfRun);
  COLUMN(21, int32_t, ArmamentSpread);  // by which a found one differs from its row
  COLUMN(22, int32_t, IncenseMinutes);
  COLUMN(23, int32_t, MostGoldOfGift);  // gold that the game asks for without a run that was paid
  COLUMN(24, int32_t, MostGiftGoldOfDay);

  COLUMN(25, std::vector<int32_t>, MergeRatesList);  // percent of the preview's experience
  COLUMN(26, std::vector<int32_t>, MergeRateWeightsList);

  COLUMN(27, int32_t, ReadPresentsKept);
  COLUMN(28, std::vector<std::string>, LoginSheetsList);       // in a row; the last one for ever
  COLUMN(29, std::vector<std::string>, ExtraLoginSheetsList);  // once, beside them
  COLUMN(30, int32_t, InviteEmeralds);
  COLUMN(31, int32_t, LongestName);

  COLUMN(32, std::vector<int32_t>, DuelStagesList);  // while no area is of the kind "PVP"
  COLUMN(33, int32_t, WinPoints);
  COLUMN(34, int32_t, LossPoints);
  COLUMN(35, int32_t, WinExp);  // for each vorn
  COLUMN(36, int32_t, LossExp);
  COLUMN(37, std::vector<int32_t>, LeagueOfGradeList);
  COLUMN(38, Master::Nested<Master::PresentCommand>, LeaguePrize);  // for first place

  COLUMN(39, int32_t, DailyTowerKeys);  // up to which they are filled
  COLUMN(40, int32_t, WoundHours);      // until a huge boss has recovered
  COLUMN(41, int32_t, FriendAssistPoints);
  COLUMN(42, int32_t, StrangerAssistPoints);
  COLUMN(43, int32_t, PointsPerBetterBox);

  COLUMN(44, int32_t, BetEmeralds);
  COLUMN(45, int32_t, BonusChancePerLevel);  // that a bonus draw is a premium one

  COLUMN(46, int32_t, MostOffers);  // rewards of an offer wall, for one account
};

class DrawList : public Master::RowOf<DrawList> {
 public:
  // The weight of the card's rarity, or 0 when it never comes from here.
  int32_t OddsOf(const Master::VornTemplate& card) const;

  COLUMN(1, std::string, Id);
  COLUMN(2, std::vector<int32_t>, OddsList);
  COLUMN(3, std::vector<int32_t>, CardsList);
  COLUMN(4, bool, WithFeed);
  COLUMN(5, int32_t, Scale);
  COLUMN(6, int32_t, Emerald);
  COLUMN(7, int32_t, Ticket);
  COLUMN(8, int32_t, Most);             // in one call
  COLUMN(9, int32_t, ElevenEmerald);    // the price of eleven together
  COLUMN(10, int32_t, EleventhRarity);  // at least
  COLUMN(11, bool, ForDevelopers);
  COLUMN(12, bool, OnlyOnce);
};

class Rival : public Master::RowOf<Rival> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, int32_t, UserCode);
  COLUMN(3, std::string, InviteId);
  COLUMN(4, int32_t, HomeLevel);
  COLUMN(5, int32_t, Wins);
  COLUMN(6, bool, AsksFirst);
  COLUMN(7, std::vector<int32_t>, CardsList);
  COLUMN(8, std::vector<int32_t>, LevelsList);
  COLUMN(9, std::string, Name);
  COLUMN(10, std::string, NameEn);
};

class SerialCode : public Master::RowOf<SerialCode> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, Master::Nested<Master::PresentCommand>, Reward);
};

class DungeonLoot : public Master::RowOf<DungeonLoot> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, int32_t, Item);
  COLUMN(3, std::vector<int32_t>, ArmsList);
  COLUMN(4, bool, Boss);
};

class Treasure : public Master::RowOf<Treasure> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, bool, Better);
  COLUMN(3, int32_t, Weight);
  COLUMN(4, std::string, Sprite);
  COLUMN(5, Master::Nested<Master::PresentCommand>, Reward);
};

class NamedValue : public Master::RowOf<NamedValue> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Value);
};

class Festival : public Master::RowOf<Festival> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, int32_t, FirstDay);
  COLUMN(3, int32_t, Days);
  COLUMN(4, std::vector<int32_t>, ValuesList);
};

class InfoPage : public Master::RowOf<InfoPage> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Title);
  COLUMN(3, std::string, TitleEn);
  COLUMN(4, std::vector<std::string>, TextList);
  COLUMN(5, std::vector<std::string>, TextEnList);
};

struct Rules {
  static constexpr int32_t kFirstAccountId = 1001;  // those below belong to rivals

  // Throws with file and line of what is wrong, also of what the game's tables, which must be in
  // use, do not have.
  Rules(const engine::Path& folder, const GameTables& tables);

  std::shared_ptr<Numbers> numbers;
  Master::RowDict<std::string, DrawList> draws;
  Master::RowDict<int32_t, Rival> rivals;
  Master::RowDict<std::string, SerialCode> codes;
  Master::RowDict<int32_t, DungeonLoot> loot;
  Master::RowDict<int32_t, Master::VornDrop> drops;
  Master::Rows<Treasure> treasure;
  Master::RowDict<int32_t, Master::ExchangeShop> shops;
  Master::RowDict<int32_t, Master::ExchangeItem> offers;
  Master::RowDict<std::string, Master::PresentTemplate> presents;
  Master::Rows<NamedValue> settings;
  Master::Rows<NamedValue> timeTables;
  Master::RowDict<std::string, Festival> festivals;
  Master::RowDict<std::string, InfoPage> pages;
};

}  // namespace gameserver
