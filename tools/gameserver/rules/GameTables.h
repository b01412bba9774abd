#pragma once

// The server's own copy of the game's tables, read from the packed store.
//
// The formulas that it shares with the game look rows up in the static containers of the row
// classes. A server in the game's process must neither need nor disturb what the game has loaded
// there, so it puts its own rows in their place only while it works:
//
//   const GameTables::InUse inUse(tables);
//   MonsterVorn::FromCardId(card);

#include <functional>
#include <string>
#include <vector>

#include "engine/system/Files.h"
#include "masterdata/tables/core/RowDict.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/dungeon/StageSetData.h"
#include "masterdata/tables/meta/StringData.h"

namespace gameserver {

class GameTables {
 public:
  class InUse {
   public:
    explicit InUse(GameTables& tables) : tables_(tables) { tables_.Swap(); }
    ~InUse() { tables_.Swap(); }
    InUse(const InUse&) = delete;
    InUse& operator=(const InUse&) = delete;

   private:
    GameTables& tables_;
  };

  explicit GameTables(const engine::Path& packedStore);  // throws when it is damaged

  static std::string HashOf(const engine::Path& packedStore);

  // The floors that can be reached from a dungeon's first one.
  Master::Rows<Master::StageData> StagesOf(const Master::DungeonData& dungeon) const;
  // Those of a floor's spawn set, each once.
  Master::Rows<Master::Enemy> EnemiesOf(const Master::StageData& stage) const;

  const std::string hash;
  Master::Rows<Master::AreaData> story;  // by AreaNo
  Master::RowDict<int32_t, Master::AreaData> areas;
  Master::RowDict<int32_t, Master::DungeonData> dungeons;
  Master::RowDict<int32_t, Master::StageData> stages;
  Master::RowDict<int32_t, Master::StageSetData> spawnSets;
  Master::RowDict<int32_t, Master::Enemy> enemies;
  Master::RowDict<int32_t, Master::Item> items;
  Master::RowDict<std::string, Master::StringData> texts;
  std::string armamentScript;

 private:
  template <class Container>
  void Hold(Container& place, Container rows);
  void Swap();
  void LinkAreas();

  std::vector<std::function<void()>> swaps_;
};

// An empty one without an id when the dungeon's area is not in the tables any more: its event is
// over, but somebody may still be in there.
const Master::AreaData& AreaOf(const Master::DungeonData& dungeon);

}  // namespace gameserver
