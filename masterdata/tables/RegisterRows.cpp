/*
 * Makes the rows of the tables known to the registry and gives scripts some members of them beyond
 * the columns. RegisterRows works in three steps: it registers the listed types one by one, calls
 * RegisterRow again for those with extra members and chains these onto what it returns, and at
 * last lists the values of Species by name. A new table needs its header among the includes and
 * its type in the list given to RegisterEach.
 */
#include "masterdata/tables/RegisterRows.h"

#include "engine/object/Registry.h"
#include "masterdata/tables/core/RegisterRow.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/EnemyAnim.h"
#include "masterdata/tables/dungeon/EnemyAnimDistance.h"
#include "masterdata/tables/dungeon/EnemyAnimSprite.h"
#include "masterdata/tables/dungeon/GoalSetData.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/ItemName.h"
#include "masterdata/tables/dungeon/ItemNameDict.h"
#include "masterdata/tables/dungeon/MapAnimation.h"
#include "masterdata/tables/dungeon/MapIndex.h"
#include "masterdata/tables/dungeon/RoomData.h"
#include "masterdata/tables/dungeon/RoomInfo.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/dungeon/StageSetData.h"
#include "masterdata/tables/dungeon/Trap.h"
#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "masterdata/tables/meta/ExchangeItem.h"
#include "masterdata/tables/meta/ExchangeShop.h"
#include "masterdata/tables/meta/HomeLevel.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "masterdata/tables/meta/PackItem.h"
#include "masterdata/tables/meta/PresentCommand.h"
#include "masterdata/tables/meta/PresentTemplate.h"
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
#include "masterdata/tables/vorn/VornDrop.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace Master {
namespace {

// The fold over the comma calls RegisterRow once per listed type, from left to right, and drops
// what the calls return. With AreaData and DungeonData it registers AreaData first, then
// DungeonData.
template <class... Tables>
void RegisterEach() {
  (RegisterRow<Tables>(), ...);
}

// What scripts may ask of a row beyond its columns.
void RegisterRules() {
  // Members are given as template arguments, so one that is renamed or removed stops the build
  // here. The quoted name of a Property does not follow such a change and has to be kept in step
  // by hand.
  RegisterRow<VornTemplate>()
      .Fields<&VornTemplate::Species, &VornTemplate::PvpAttributes>()
      .Property<&VornTemplate::RarityString>("RarityString");

  RegisterRow<AbilityTemplate>().Operations<&AbilityTemplate::NumOfLevel>();
  RegisterRow<ActionSkill>().Operations<&ActionSkill::GetTurn, &ActionSkill::GetExpMax>();
  RegisterRow<ArmamentTemplate>().Operations<&ArmamentTemplate::GetProperty>();
  RegisterRow<PassiveSkill>().Operations<&PassiveSkill::SetPow, &PassiveSkill::SetBurstPow>();
  RegisterRow<PvpSoul>().Operations<&PvpSoul::SetTarget>();

  RegisterRow<PresentCommand>().Operations<&PresentCommand::ToDescriptionString>();
  RegisterRow<QuestTemplate>()
      .Property<&QuestTemplate::KindName>("KindName")
      .Property<&QuestTemplate::Url>("Url");
}

}  // namespace

void RegisterRows() {
  // StageSetItem and StageSetList have no header of their own among the includes. A type missing
  // from this list is no error for the compiler; RegisterRows then registers it only if
  // RegisterRules names it.
  RegisterEach<AreaData, DungeonData, Enemy, EnemyAnim, EnemyAnimDistance, EnemyAnimSprite,
               GoalSetData, Item, ItemName, ItemNameDict, MapAnimation, MapIndex, RoomData,
               RoomInfo, StageData, StageSetItem, StageSetList, StageSetData, Trap, EmeraldShopItem,
               ExchangeItem, ExchangeShop, HomeLevel, LoginBonus, LoginSheet, PackItem,
               PresentCommand, PresentTemplate, PvpGrade, PvpLeague, QuestTemplate, SoloDuel,
               SoundList, SpecialCutinOption, StringData, UserStatTemplate, AbilityTemplate,
               ActionSkill, ArmamentTemplate, LimitBreakType, MonsterLevel, PassiveSkill,
               PvpAttribute, PvpSkill, PvpSoul, PvpUnificationRule, StackItemTemplate, VornDrop,
               VornTemplate>();
  // The types named there, such as VornTemplate, were already registered by the call before, so
  // RegisterRow has to bear a second call for the same type.
  RegisterRules();
  // The numbers come from the enum, so the order of the entries does not change them. A new value
  // of Species needs an entry of its own to have a name here.
  engine::Registry::Enumeration<Species>("Species")
      .ForScripts()
      .Entry("None", Species::None)
      .Entry("Demon", Species::Demon)
      .Entry("God", Species::God)
      .Entry("Dragon", Species::Dragon)
      .Entry("Spirit", Species::Spirit)
      .Entry("Demihuman", Species::Demihuman);
}

}  // namespace Master
