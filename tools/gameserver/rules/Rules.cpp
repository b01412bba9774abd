/*
 * Loads the server's rule files into Rules and checks them against the game's tables, so that a
 * bad id or number stops the loading and not a later request. RuleReader parses a file, runs the
 * Check overload for its row type and throws the gathered problems together. The constructor of
 * Rules fixes the order of the files, because some checks look at what was read before. It adds
 * the demands that concern a whole table or two files at once.
 */
#include "tools/gameserver/rules/Rules.h"

#include <algorithm>
#include <map>

#include "account/Progress.h"
#include "masterdata/packing/TableSource.h"
#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "masterdata/tables/meta/PvpLeague.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tools/gameserver/rules/GameTables.h"
#include "tools/gameserver/world/Reward.h"

// These stand outside gameserver because C++ wants an explicit instantiation in a namespace that
// encloses its template, here Master or the global one.
template class Master::RowOf<gameserver::Numbers>;
template class Master::RowOf<gameserver::DrawList>;
template class Master::RowOf<gameserver::Rival>;
template class Master::RowOf<gameserver::SerialCode>;
template class Master::RowOf<gameserver::DungeonLoot>;
template class Master::RowOf<gameserver::Treasure>;
template class Master::RowOf<gameserver::NamedValue>;
template class Master::RowOf<gameserver::Festival>;
template class Master::RowOf<gameserver::InfoPage>;

namespace gameserver {
namespace {

// The least that a number of rules.txt may be, where that is not 0.
const std::map<std::string_view, int32_t> kLeast = {
    {"day_begins_at", INT32_MIN},  // the players may live east of the machine
    {"vorn_box", 1},
    {"armament_box", 1},
    {"growth_step", 1},
    {"largest_box", 1},
    {"seconds_per_stamina", 1},
    {"longest_name", 1},
    {"loss_points", INT32_MIN},  // who loses may gain as well
    {"points_per_better_box", 1},
};

// Inside a Check the error passes through problems.Try, which was given the row's line. Elsewhere
// it leaves the constructor as it is, so the text must say by itself what is wrong.
void Demand(bool holds, const char* rule) {
  if (!holds) throw engine::Error(rule);
}

// Discards the rows and relies on At to fail for an unknown id.
template <class Dict, class Key>
void DemandRows(const Dict& dict, const std::vector<Key>& ids) {
  for (const Key& id : ids) dict.At(id);
}

// Reads the files of a folder, and checks each row against the game's tables.
class RuleReader {
 public:
  RuleReader(engine::Path folder, const GameTables& tables, const Rules& rules)
      : folder_(std::move(folder)), tables_(tables), rules_(rules) {}

  // Appends the rows of one file. Failed checks do not end the loop, so one attempt reports the
  // problems of many rows, and ThrowIfAny then refuses the file.
  template <class T>
  void Read(const std::string& file, Master::Rows<T>& rows) const {
    const auto text = engine::Files::Read(folder_ / file);
    if (!text) throw engine::Error("The server's rules have no " + file);
    engine::TextProblems problems("server/" + file);
    const auto create = []() -> std::shared_ptr<Master::Row> { return std::make_shared<T>(); };
    const std::vector<Packing::SourceRow> sources = Packing::ReadTable(*text, create, problems);
    if constexpr (std::is_same_v<T, Numbers>) DemandNumbers(sources, problems);
    for (const Packing::SourceRow& source : sources) {
      // The cast holds because create has made each row as a T.
      rows.push_back(std::static_pointer_cast<T>(source.row));
      problems.Try(source.line, [&] { Check(*rows.back()); });
    }
    problems.ThrowIfAny();
  }

  // The dictionary is set only after the whole file has passed. A Check thus cannot look up other
  // rows of its own file in it.
  template <class Key, class T>
  void Read(const std::string& file, Master::RowDict<Key, T>& dict) const {
    Master::Rows<T> rows;
    Read(file, rows);
    dict = Master::RowDict<Key, T>(rows);
  }

 private:
  // One that is left out would be 0: a box for no vorn, for good. And 0 or -1 is never "no limit".
  static void DemandNumbers(const std::vector<Packing::SourceRow>& sources,
                            engine::TextProblems& problems) {
    // Throws at once, since the lines below and the constructor of Rules both take the first row
    // without asking.
    Demand(sources.size() == 1,
           "server/rules.txt must have one row, which begins with day_begins_at");
    const Packing::SourceRow& rules = sources.front();
    for (const Master::Column& column : rules.row->Columns()) {
      if (column.kind != Master::ColumnKind::Int) continue;
      // The value alone cannot tell a column that was left out from a written 0, but columnLines
      // has an entry only for what was given.
      const auto given = rules.columnLines.find({rules.row.get(), &column});
      if (given == rules.columnLines.end()) {
        problems.Add(rules.line, column.name + " is missing");
        continue;
      }
      // A column that is not in kLeast may be 0 but not negative. So vorn_box: 0 is reported, as
      // its least is 1, while loss_points may be -5.
      const auto other = kLeast.find(column.name);
      const int32_t least = other == kLeast.end() ? 0 : other->second;
      if (column.Value<int32_t>(*rules.row) >= least) continue;
      problems.Add(given->second, column.name + " must be " + std::to_string(least) + " or more");
    }
  }

  // Taken by row types without an overload of their own, such as NamedValue and InfoPage, which
  // therefore pass unchecked.
  static void Check(const Master::Row&) {}
  static void Check(const Reward& reward) {
    for (const auto& item : reward.StackItems) Master::StackItemTemplate::Dict.At(item->Id);
    for (const auto& card : reward.Cards) Master::VornTemplate::Dict.At(card->CardId);
    for (const auto& arm : reward.Arms) Master::ArmamentTemplate::Dict.At(arm->ArmId);
  }
  // Not static, because the floors for duels are looked up in tables_. They are not among the rows
  // that InUse puts into static containers, as sheets and leagues are.
  void Check(const Numbers& row) const {
    Check(Reward::Of(*row.StartingGift));
    Check(Reward::Of(*row.LeaguePrize));
    DemandRows(Master::LoginSheet::Dict, row.LoginSheetsList);
    DemandRows(Master::LoginSheet::Dict, row.ExtraLoginSheetsList);
    DemandRows(Master::PvpLeague::Dict, row.LeagueOfGradeList);
    DemandRows(tables_.stages, row.DuelStagesList);
    Demand(row.MergeRatesList.size() == row.MergeRateWeightsList.size(),
           "each merge rate needs a weight");
    Demand(!row.LoginSheetsList.empty() && !row.LeagueOfGradeList.empty() &&
               !row.MergeRatesList.empty(),
           "login_sheets, league_of_grade and merge_rates need a value");
  }
  static void Check(const DrawList& row) {
    DemandRows(Master::VornTemplate::Dict, row.CardsList);
    if (row.Ticket != 0) Master::StackItemTemplate::Dict.At(row.Ticket);
    // Asks OddsOf about every card there is, so that an open list can bring at least one. Odds of
    // 0, 0, 5 with only cards of rarity 1 listed fail, as that rarity has the weight 0.
    const auto comes = [&](const auto& card) { return row.OddsOf(*card.second) > 0; };
    Demand(row.Most < 1 || std::ranges::any_of(Master::VornTemplate::Dict, comes),
           "its odds bring none of its cards that are in use; most: 0 closes it");
  }
  static void Check(const Rival& row) {
    DemandRows(Master::VornTemplate::Dict, row.CardsList);
    // Leaves 1 to 1000 for rivals, so that no rival can share an id with an account.
    Demand(row.Id > 0 && row.Id < Rules::kFirstAccountId, "this id belongs to accounts");
    Demand(!row.CardsList.empty() && !row.LevelsList.empty(), "a rival needs cards and levels");
  }
  static void Check(const SerialCode& row) { Check(Reward::Of(*row.Reward)); }
  static void Check(const Treasure& row) { Check(Reward::Of(*row.Reward)); }
  static void Check(const DungeonLoot& row) {
    DemandRows(Master::ArmamentTemplate::Dict, row.ArmsList);
    // 0 stands for no item and is not looked up.
    if (row.Item != 0) Master::StackItemTemplate::Dict.At(row.Item);
  }
  static void Check(const Festival& row) {
    // The last day is FirstDay + Days - 1, which may be 28 at most, the length of the shortest
    // month. Day 22 with 7 days gives 29 and runs to the 28th; day 23 with 7 gives 30 and is
    // refused.
    Demand(row.FirstDay > 0 && row.Days > 0 && row.FirstDay + row.Days <= 29,
           "a festival must begin and end within every month");
    Demand(!row.ValuesList.empty(), "a festival needs a value");
  }
  static void Check(const Master::ExchangeShop& row) {
    Master::StackItemTemplate::Dict.At(row.StackItemId);
  }
  // Looks into rules_.shops, so the shops must have been read before the offers.
  void Check(const Master::ExchangeItem& row) const {
    rules_.shops.At(row.ExchangeShopId);
    Check(Reward::OfText(row.Action));
    Demand(row.Price > 0, "an offer needs a price");
  }

  engine::Path folder_;
  const GameTables& tables_;
  const Rules& rules_;  // as far as they have been read
};

}  // namespace

// An empty CardsList means all cards, except those for exp, gold or merging unless WithFeed is
// set. With a list, only its cards count and WithFeed has no effect.
int32_t DrawList::OddsOf(const Master::VornTemplate& card) const {
  const auto isFor = [&](const char* use) {
    return std::ranges::count(card.AttributeList, use) > 0;
  };
  const bool isListed = CardsList.empty()
                            ? WithFeed || !(isFor("exp") || isFor("gold") || isFor("merge"))
                            : std::ranges::count(CardsList, card.Id) > 0;
  // Rarities count from 1 and places from 0. With odds of 70, 25, 5, rarity 3 gives 5, and rarity
  // 4 has no place and gives 0. Rarity 0 becomes a huge size_t, which the comparison with the size
  // rejects too.
  const auto place = size_t(card.Rarity - 1);
  return isListed && !card.Unuse && place < OddsList.size() ? OddsList[place] : 0;
}

// The reader keeps a reference to this object while it is being filled, so a check sees just the
// tables that were read before it.
Rules::Rules(const engine::Path& folder, const GameTables& tables) {
  const RuleReader reader(folder, tables, *this);
  Master::Rows<Numbers> rows;
  reader.Read("rules.txt", rows);
  numbers = rows.front();
  reader.Read("draws.txt", draws);
  reader.Read("rivals.txt", rivals);
  reader.Read("codes.txt", codes);
  reader.Read("dungeons.txt", loot);
  reader.Read("vorn_drop.txt", drops);
  reader.Read("treasure.txt", treasure);
  // Treasure is demanded only if some area is a tower. Then both kinds of box, better and not,
  // need one with a weight above 0, or there would be nothing to draw of that kind.
  const bool hasTower = std::ranges::any_of(
      tables.areas, [](const auto& area) { return Progress::IsTower(*area.second); });
  for (const bool better : {false, true}) {
    const auto comes = [=](const auto& box) { return box->Better == better && box->Weight > 0; };
    Demand(!hasTower || std::ranges::any_of(treasure, comes),
           better ? "server/treasure.txt must have a better box with a weight"
                  : "server/treasure.txt must have a box that is not better, with a weight");
  }
  // Must come before the offers, each of which names its shop.
  reader.Read("exchange_shop.txt", shops);
  reader.Read("exchange_item.txt", offers);
  reader.Read("present_template.txt", presents);
  reader.Read("settings.txt", settings);
  reader.Read("time_tables.txt", timeTables);
  reader.Read("festivals.txt", festivals);
  // Compares two files, so no Check of a single row could do it. The festival may be absent, but
  // if it is there, three merge rates need exactly three values.
  const auto bonus = festivals.Find("merge_bonus");
  Demand(!bonus || bonus->ValuesList.size() == numbers->MergeRatesList.size(),
         "merge_bonus needs a weight for each merge rate");
  reader.Read("pages.txt", pages);
  // An empty file passes Read, since there is no row to check, so this has to be asked of the
  // whole table.
  Demand(rivals.Size() > 0, "server/rivals.txt must have a rival");
}

}  // namespace gameserver
