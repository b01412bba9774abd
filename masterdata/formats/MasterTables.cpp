/*
 * Lists the tables of the content in one constant array, each entry pairing a file name with
 * functions for its row class. Bound entries can be read whole into the static container of that
 * class, while Held entries only create empty rows and leave the reading to a manager. Callers
 * walk the array through All, checking bind for null, or look up one entry with Find. The array
 * lasts as long as the program, so pointers to entries stay valid.
 */
#include "masterdata/formats/MasterTables.h"

#include <algorithm>

#include "masterdata/formats/PbFile.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/EnemyAnim.h"
#include "masterdata/tables/dungeon/EnemyAnimDistance.h"
#include "masterdata/tables/dungeon/EnemyAnimSprite.h"
#include "masterdata/tables/dungeon/GoalSetData.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/MapAnimation.h"
#include "masterdata/tables/dungeon/RoomData.h"
#include "masterdata/tables/dungeon/RoomInfo.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/dungeon/StageSetData.h"
#include "masterdata/tables/dungeon/Trap.h"
#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "masterdata/tables/meta/HomeLevel.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "masterdata/tables/meta/PackItem.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/PvpLeague.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/meta/SoloDuel.h"
#include "masterdata/tables/meta/SoundList.h"
#include "masterdata/tables/meta/SpecialCutinOption.h"
#include "masterdata/tables/meta/StringData.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/LimitBreakType.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/PvpUnificationRule.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace {

using namespace Master;
using Form = MasterTable::Form;

// Gives an empty row under the base type, so that code with only a table entry can make rows
// without knowing their class.
template <class T>
std::shared_ptr<Row> Create() {
  return std::make_shared<T>();
}

template <class T>
void Bind(std::string_view name) {
  // All files are read before the container is touched: if one is damaged, the exception leaves
  // the earlier rows in place.
  auto rows = PbFile::ReadPbListFiles<T>(name);
  // Chosen at compile time: a class with a static Dict gets its rows there, and others, such as
  // MonsterLevel and LoginBonus, get them in List. A class that declared both would have only Dict
  // filled.
  if constexpr (requires { T::Dict; }) {
    T::Dict = decltype(T::Dict)(rows);
  } else {
    T::List = std::move(rows);
  }
}

// The form is fixed to List because Bind reads list files only.
template <class T>
constexpr MasterTable Bound(std::string_view name) {
  return {name, Form::List, Create<T>, Bind<T>};
}

// The null bind makes MasterDataManager pass over the table.
template <class T>
constexpr MasterTable Held(std::string_view name, Form form = Form::List) {
  return {name, form, Create<T>, nullptr};
}

// Names are those of the files and need not match the class: RoomInfo goes with room, StageSetData
// with townpage.
constexpr MasterTable kTables[] = {
    Bound<VornTemplate>("vorn_template"),
    Bound<ActionSkill>("action_skill"),
    Bound<PassiveSkill>("passive_skill"),
    Bound<PvpSkill>("pvp_skill"),
    Bound<PvpSoul>("pvp_soul"),
    Bound<PvpAttribute>("pvp_attribute"),
    Bound<HomeLevel>("home_level"),
    Bound<MonsterLevel>("monster_level"),
    Bound<LimitBreakType>("limit_break_type"),
    Bound<StackItemTemplate>("stack_item_template"),
    Bound<EmeraldShopItem>("emerald_shop_item"),
    Bound<PackItem>("pack_item"),
    Bound<PvpGrade>("pvp_grade"),
    Bound<PvpLeague>("pvp_league"),
    Bound<PvpUnificationRule>("pvp_unification_rule"),
    Bound<QuestTemplate>("quest_template"),
    Bound<UserStatTemplate>("user_stat_template"),
    Bound<LoginSheet>("login_sheet"),
    Bound<LoginBonus>("login_bonus"),
    Bound<SpecialCutinOption>("special_cutin_option"),
    Bound<SoloDuel>("solo_duel"),
    Bound<EnemyAnim>("enemy_anim"),
    Bound<EnemyAnimDistance>("enemy_anim_distance"),
    Bound<EnemyAnimSprite>("enemy_anim_sprite"),
    Bound<ArmamentTemplate>("armament_template"),
    Bound<AbilityTemplate>("ability_template"),
    Held<Item>("item"),
    Held<Trap>("trap"),
    Held<AreaData>("area_data"),
    Held<DungeonData>("dungeon_data"),
    Held<GoalSetData>("goal_set_data"),
    Held<RoomInfo>("room"),
    Held<RoomData>("room_data"),
    Held<StringData>("string_data"),
    Held<SoundList>("sound_list"),
    Held<MapAnimation>("map_animation", Form::OneList),
    Held<Enemy>("enemy", Form::Indexed),
    Held<StageData>("stage_data", Form::Indexed),
    Held<StageSetData>("townpage", Form::Indexed),
};

}  // namespace

std::span<const MasterTable> MasterTable::All() { return kTables; }

// The name must match exactly, so item does not find pack_item. Gives null for a name that is not
// in the array.
const MasterTable* MasterTable::Find(std::string_view name) {
  const auto* found = std::ranges::find(kTables, name, &MasterTable::name);
  return found == std::end(kTables) ? nullptr : found;
}
