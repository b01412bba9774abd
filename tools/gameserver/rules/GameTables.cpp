/*
 * Loads the tables from a packed store. The hash in the store's index leads to a bucket, the
 * bucket leads to the files of each table, and their rows end up in one of two places. Tables of
 * dungeons, items and texts become members, while those with static containers are held in swaps_
 * until an InUse exchanges them. The constructor then links dungeons to their areas and completes
 * the rows, which needs the held ones in place.
 */
#include "tools/gameserver/rules/GameTables.h"

#include <algorithm>

#include "contentstore/Bucket.h"
#include "contentstore/Codec.h"
#include "engine/system/Error.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "masterdata/tables/meta/HomeLevel.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/PvpLeague.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/meta/SoloDuel.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/LimitBreakType.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace gameserver {
namespace {

// Finds content by name in a folder whose files are named by their hashes. The bucket is the
// directory that turns a name into a hash and the attributes needed to decode it.
class PackedStore {
 public:
  // The bucket is itself a file under its hash. No entry describes it, so its form is given here
  // as All. It is read in the body, when folder_ and key_ are ready for Open.
  PackedStore(engine::Path folder, const std::string& hash) : folder_(std::move(folder)) {
    bucket_ = Cfs::Bucket::Parse(Open(hash, Cfs::ContentAttr::All)->ReadAll(),
                                 [](std::string_view) { return true; });
  }

  std::string Text(const std::string& name) const {
    const auto file = bucket_.Files.find(name);
    if (file == bucket_.Files.end()) throw engine::Error("The content has no " + name);
    return Open(file->second.Hash, file->second.Attr)->ReadAll(size_t(file->second.OrigSize));
  }

  // From list files and from indexed ones.
  template <class T>
  Master::Rows<T> Rows(const std::string& table) const {
    // Rows of all matching files are joined in the order of the bucket. A table without a file
    // gives no rows and no error, unlike Text, which throws.
    Master::Rows<T> rows;
    for (const auto& [name, file] : bucket_.Files) {
      // The dash keeps tables with similar endings apart: "1-item.pb" belongs to item, but
      // "1-stack_item.pb" does not.
      if (name.ends_with("-" + table + ".pb")) {
        PbFile::ReadPbList<T>(*Open(file.Hash, file.Attr)).AddTo(rows);
      } else if (name.ends_with("-" + table + ".pbx")) {
        // An indexed file is opened by its path and not through Open, so its attributes play no
        // part here. Each id in its index leads to the stream of one row.
        const PbxFile records(folder_ / file.Hash);
        for (const auto& [id, place] : records.IntIndex()) {
          rows.push_back(T::ParseFrom(records.GetStream(id)->ReadAll()));
        }
      }
    }
    return rows;
  }

  template <class Key, class T>
  void Read(const std::string& table, Master::RowDict<Key, T>& dict) const {
    dict = Master::RowDict<Key, T>(Rows<T>(table));
  }
  template <class T>
  void Read(const std::string& table, Master::Rows<T>& list) const {
    list = Rows<T>(table);
  }

 private:
  std::unique_ptr<Cfs::InputStream> Open(const std::string& hash, Cfs::ContentAttr form) const {
    return Cfs::Decode(std::make_unique<Cfs::FileStream>(folder_ / hash), form, key_);
  }

  engine::Path folder_;
  Cfs::ContentKey key_ = Cfs::ContentKey::OfSettings();
  Cfs::Bucket bucket_;
};

}  // namespace

// Keeps rows for a static container without touching it yet. The first call of the stored function
// puts them in place and keeps the game's rows in held, and the second call reverses that. The
// function refers to place, which must therefore outlive these tables.
template <class Container>
void GameTables::Hold(Container& place, Container rows) {
  swaps_.push_back([&place, held = std::move(rows)]() mutable { std::swap(place, held); });
}

GameTables::GameTables(const engine::Path& packedStore) : hash(HashOf(packedStore)) {
  const PackedStore store(packedStore, hash);
  // The type of the container chooses the Read overload, so the same call serves a Dict and a
  // List.
  const auto hold = [&]<class Container>(const char* table, Container& place) {
    Container rows;
    store.Read(table, rows);
    Hold(place, std::move(rows));
  };
  hold("vorn_template", Master::VornTemplate::Dict);
  hold("action_skill", Master::ActionSkill::Dict);
  hold("passive_skill", Master::PassiveSkill::Dict);
  hold("pvp_attribute", Master::PvpAttribute::Dict);
  hold("home_level", Master::HomeLevel::List);
  hold("monster_level", Master::MonsterLevel::List);
  hold("limit_break_type", Master::LimitBreakType::Dict);
  hold("stack_item_template", Master::StackItemTemplate::Dict);
  hold("emerald_shop_item", Master::EmeraldShopItem::Dict);
  hold("pvp_grade", Master::PvpGrade::List);
  hold("pvp_league", Master::PvpLeague::Dict);
  hold("quest_template", Master::QuestTemplate::Dict);
  hold("user_stat_template", Master::UserStatTemplate::Dict);
  hold("login_sheet", Master::LoginSheet::Dict);
  hold("login_bonus", Master::LoginBonus::List);
  hold("solo_duel", Master::SoloDuel::List);
  hold("armament_template", Master::ArmamentTemplate::Dict);
  hold("ability_template", Master::AbilityTemplate::Dict);
  // No file is read for this one. An empty container is held so that the game's names are set
  // aside together with its Dict, and do not mix with the server's rows.
  Hold(Master::UserStatTemplate::DictByName, {});

  store.Read("area_data", areas);
  store.Read("dungeon_data", dungeons);
  store.Read("stage_data", stages);
  store.Read("townpage", spawnSets);
  store.Read("enemy", enemies);
  store.Read("item", items);
  store.Read("string_data", texts);
  armamentScript = store.Text("armament.lua.txt");
  LinkAreas();

  // CompleteRows is given no tables, so the server's rows must be in the static containers while
  // it runs. When inUse ends, also by a throw, the game's rows return and the completed ones go
  // back into swaps_.
  const InUse inUse(*this);
  MasterDataManager::CompleteRows();
}

// A missing index gives an empty hash here and not an error. Being static, it can tell the hash of
// a store without loading its tables.
std::string GameTables::HashOf(const engine::Path& packedStore) {
  return std::string(Trim(engine::Files::Read(packedStore / "index").value_or("")));
}

// Its own inverse, so calls must come in pairs. Two InUse of the same tables at a time would
// cancel each other: the inner one would bring the game's rows back.
void GameTables::Swap() {
  for (const auto& swap : swaps_) swap();
}

// Gives each area its list of dungeons by following NextDungeonId from the first one, and numbers
// both from 0. Areas of other kinds than NORMAL get their dungeons too, but no place in the story.
void GameTables::LinkAreas() {
  for (const auto& [id, area] : areas) {
    if (area->Kind == "NORMAL") {
      area->AreaNo = int32_t(story.size());
      story.push_back(area);
    }
    auto next = dungeons.Find(area->StartDungeonId);
    // The chain ends at an id without a row or at a dungeon that already has an area. The latter
    // also stops a circle: with 5 leading to 6 and 6 back to 5, they get the numbers 0 and 1, and
    // the second visit to 5 ends the loop. A dungeon in two chains stays with the area that came
    // first.
    for (; next && next->area.expired(); next = dungeons.Find(next->NextDungeonId)) {
      next->area = area;
      next->DungeonNo = int32_t(area->dungeons.size());
      area->dungeons.push_back(next);
    }
  }
}

// Searches breadth first, with the result serving as the queue. If floor 1 leads to 2 and 3, and 2
// leads to 3 again, the result is 1, 2, 3. Ids without a row are passed over.
Master::Rows<Master::StageData> GameTables::StagesOf(const Master::DungeonData& dungeon) const {
  Master::Rows<Master::StageData> reached;
  const auto reach = [&](int32_t id) {
    const auto stage = stages.Find(id);
    if (stage && !std::ranges::count(reached, stage)) reached.push_back(stage);
  };
  reach(dungeon.StartStageId);
  // Calls of reach make the list grow during the loop, so it goes by index and asks for the size
  // each time. An iterator could be left dangling.
  for (size_t i = 0; i < reached.size(); ++i) {
    for (const int32_t id : Master::ParseNextStages(reached[i]->NextStageParam).stages) reach(id);
  }
  return reached;
}

// A spawn set holds lists of entries whose text contains the enemy's id. An unknown set gives an
// empty result, and an unknown enemy is left out.
Master::Rows<Master::Enemy> GameTables::EnemiesOf(const Master::StageData& stage) const {
  Master::Rows<Master::Enemy> listed;
  const auto set = spawnSets.Find(stage.EnemySetId);
  if (!set) return listed;
  for (const auto& list : set->EnemySetsList) {
    for (const auto& entry : list->ItemsList) {
      const auto enemy = enemies.Find(Master::ParseEnemyEntry(entry->Id).id);
      if (enemy && !std::ranges::count(listed, enemy)) listed.push_back(enemy);
    }
  }
  return listed;
}

// The dungeon has only a weak pointer to its area. The lock ends on return, so the result may be
// used only as long as the tables live.
const Master::AreaData& AreaOf(const Master::DungeonData& dungeon) {
  const auto area = dungeon.area.lock();  // which the tables keep
  return area ? *area : *Master::AreaData::DefaultInstance();
}

}  // namespace gameserver
