// The sections of a record, each value in its place. The characters' own are in
// CharacterFields.cpp.

#include "dungeon/save/RecordLayout.h"

#include "dungeon/enemy/EnemyClass.h"
#include "dungeon/player/PlayerClass.h"
#include "dungeon/save/ReadBuffer.h"
#include "dungeon/save/RecordStream.h"

namespace RogueLib::LOADSAVE {
namespace {

// While writing, the text stays equal to the name and the check passes. While reading, it is
// replaced by what stands in the record, so a value before it that was read with the wrong size
// usually shows up here.
void Section(RecordStream& stream, const char* name) {
  std::string text = name;
  stream.Text(text);
  if (text != name) throw MissingSection(name);
}

// A count, then the entries in their order. A key that is read twice throws.
template <class Stored, class Value, class Layout>
void Table(RecordStream& stream, OrderedMap<int, Value>& table, Layout layout) {
  // While reading, the table has to be empty at the start, since a key it already holds counts as
  // a repeated one.
  const int count = stream.Count<Stored>(table.size());
  for (int i = 0; i < count; ++i) {
    std::pair<int, Value> entry;
    if (!stream.IsReading()) entry = *table.nth(i);
    stream.UInt16(entry.first);
    layout(stream, entry.second);
    // With the keys 3, 5, 3 the third insert is refused and throws; otherwise the table would
    // silently hold two entries for a count of three.
    if (stream.IsReading() && !table.insert(std::move(entry)).second) {
      throw engine::Error("A key stands twice in a table");
    }
  }
}

void RunValues(RecordStream& stream, SYSTEM::Data& run) {
  stream.Byte(run.isStartBit);
  stream.Int32(run.gameSeed);
  stream.Text(run.stageDropVorns, run.bgmAfterContinue, run.playGuid);
  stream.SpareText();
  stream.Float(run.playTime);
  stream.UInt16(run.continueCount, run.stageStepCount, run.floorStepCount);
  stream.Bits(run.isClearBit);
}

void StageValues(RecordStream& stream, int version, StageHeader& header) {
  MAP::STAGE::Data& stage = header.stage;
  stream.SpareText();
  // An older record has no such text, and floorAvailableItems stays as the buffer had it, which is
  // empty in a new one.
  if (version >= 23) stream.Text(header.floorAvailableItems);
  stream.Int32(stage.seed, stage.randomCounter, stage.dungeonId, stage.stageId, header.nextStageId);
  stream.Bool(stage.isTeleportReadyFlag);
}

void CellValues(RecordStream& stream, MAP::FLOOR& cell) {
  // Holds the places of bits without a meaning, so that the flags after them keep theirs. It is
  // written as false, and what is read into it is dropped.
  bool spare = false;
  stream.Text(cell.eventCommand, cell.goalCommand, cell.damageCommand);
  stream.UInt16(cell.baseMapChipId, cell.backMapChipId, cell.backFrontMapChipId,
                cell.frontMapChipId);
  stream.Byte(cell.roomNo, cell.enemyNo, cell.itemNo, cell.trapExcelId, cell.floorBit,
              cell.elementPositiveBit, cell.elementNegativeBit, cell.walkMoveBit, cell.flyMoveBit,
              cell.directAttackBit, cell.rangeAttackBit, cell.enemyDirection, cell.isObstacles,
              cell.isSlantProtection);
  stream.Bits(cell.isHazeBit, cell.isFogBit, cell.isMistBit, spare, spare, cell.isTeleportBit,
              cell.isWalkBit, cell.isDoorBit);
  stream.Bits(spare, cell.isMonsterHouseBit, cell.isViewTrapBit, cell.isBossHouseBit,
              cell.isWalkmapBit, cell.isViewmapBit, cell.isMinimapBit, cell.isPlusTurnBit);
}

void DelayValues(RecordStream& stream, MAP::DELAYEVENT::DelayEvent& event) {
  stream.Text(event.function, event.param);
  stream.Float(event.delayTime);
  stream.Bool(event.deleteFlag);
  stream.Byte(event.point.x, event.point.y);
}

void TriggerValues(RecordStream& stream, TriggerEvent& trigger) {
  MAP::TRIGGEREVENT::TriggerEvent& event = trigger.event;
  stream.Text(trigger.targetId, event.command, event.goalCommand);
  stream.Byte(event.point.x, event.point.y, event.triggerType, event.isActiveBit);
}

void ArmamentValues(RecordStream& stream, Armament& arm) {
  stream.Int64(arm.Id);
  stream.Int32(arm.ArmId, arm.Level, arm.FixedHp, arm.FixedAttack, arm.FixedDefense, arm.SlotNum,
               arm.SoulId0, arm.SoulLevel0, arm.SoulId1, arm.SoulLevel1, arm.SoulId2,
               arm.SoulLevel2, arm.SoulId3, arm.SoulLevel3);
}

void PlayerValues(RecordStream& stream, int version, Player& player) {
  // The record gives no length for the player's values, so PlayerFields runs over them with a
  // throwaway player to find their end, and the bytes themselves are kept. They stay in the layout
  // of their version, so whoever unpacks them later needs the same version.
  stream.Packed(player.fields, [version](RecordStream& fields) {
    PlayerClass nobody;
    std::string getVorns;
    PlayerFields(fields, version, nobody, getVorns);
  });
  for (Player::VornSlot& slot : player.vorns) {
    stream.Text(slot.lent);  // was spare: always empty in older games, which pass over it
    stream.Int64(slot.vornId);
    stream.Int32(slot.vornBurstCost, slot.vornBurstPoint, slot.vornSkillCooldown);
    stream.Bool(slot.vornBursted);
  }
  const int usedCount = stream.Count<int32_t>(player.usedVornIds.size());
  // The count has a sign in the record, so a damaged one can be below 0. It is refused before
  // Entries gets it.
  if (usedCount < 0) throw engine::Error("The count of used vorns is negative");
  stream.Entries(usedCount, player.usedVornIds, [](RecordStream& s, int64_t& id) { s.Int64(id); });
  // For a record older than version 24 the list stays empty.
  if (version >= 24) stream.List<int32_t>(player.armament, ArmamentValues);
  // Attack and defense alternate element by element: attack 0, defense 0, attack 1, defense 1. Two
  // loops, one for each array, would give another layout.
  for (size_t i = 0; i < player.elementAttack.size(); ++i) {
    stream.Int16(player.elementAttack[i], player.elementDefense[i]);
  }
}

// What all items have, wherever they are.
void NumberAndWear(RecordStream& stream, ItemData& item) {
  stream.Byte(item.itemNo, item.parentNo, item.durability);
  stream.SignedByte(item.attackAdjust, item.defenseAdjust);
  stream.Byte(item.attackPercent, item.defensePercent);
}

void BagValues(RecordStream& stream, PlayerBag& slot) {
  PLAYER::BAG& item = slot.item;
  stream.Text(slot.param);
  stream.Int64(item.sortValue);
  stream.UInt16(item.excelId);
  NumberAndWear(stream, item);
  // A stack in the bag has one byte, so at most 255, and comes after the wear; ItemValues gives it
  // 16 bits and puts it before. That is why stackCount is not part of NumberAndWear.
  stream.Byte(item.stackCount, item.fitted);
  stream.Bits(item.isGetNotificationBit, item.isEquipmentBit, item.isJudgeBit, item.isCurseBit,
              item.isCoatingBit, item.isPickupedBit);
}

void ExBagValues(RecordStream& stream, PLAYER::EXBAG& stack) {
  stream.Int32(stack.itemId, stack.itemNum);
}

void EnemyValues(RecordStream& stream, Enemy& enemy) {
  // The number stands behind texts of any length, so it has no fixed place in the bytes.
  // EnemyFields reads them all into a throwaway enemy, and the number is lifted out for use
  // without unpacking again.
  stream.Packed(enemy.fields, [&enemy](RecordStream& fields) {
    EnemyClass unplaced;
    std::string driverParam;
    EnemyFields(fields, unplaced, driverParam);
    enemy.enemyNo = unplaced.enemyNo;
  });
}

void ItemValues(RecordStream& stream, Item& entry) {
  MAP::ITEM::DATA& item = entry.item;
  bool spare = false;
  stream.Text(entry.param);
  stream.UInt16(item.excelId, item.stackCount);
  NumberAndWear(stream, item);
  // The unused seventh place keeps isShowBit in the eighth.
  stream.Bits(item.isGetNotificationBit, item.isFloorBit, item.isJudgeBit, item.isCurseBit,
              item.isCoatingBit, item.isPickupedBit, spare, item.isShowBit);
}

void RoomValues(RecordStream& stream, MAP::ROOM::DATA& room) {
  stream.Text(room.eventCommand);
  stream.List<uint16_t>(room.position,
                        [](RecordStream& s, POINT& cell) { s.UInt16(cell.x, cell.y); });
  Table<uint16_t>(stream, room.maskPattern, [](RecordStream& s, int& shape) { s.UInt16(shape); });
}

void EnemyPointValues(RecordStream& stream, std::vector<POINTINT>& points) {
  stream.List<uint16_t>(points, [](RecordStream& s, POINTINT& point) {
    // The coordinates have one byte each here, so at most 255, while the cells of a room have 16
    // bits.
    s.Byte(point.x, point.y);
    s.Int32(point.Value);
  });
}

void ItemNameValues(RecordStream& stream, ItemName& name) {
  stream.Text(name.itemCode);
  stream.UInt16(name.id);
  stream.Bool(name.isJudge);
}

}  // namespace

bool RecordHead(RecordStream& stream, int& version) {
  // Preset for writing, where the result is therefore true. While reading, the version is taken
  // before the tag is judged, so it means nothing when the result is false.
  std::string tag = "game";
  stream.Text(tag);
  stream.Byte(version);
  return tag == "game";
}

void RecordBody(RecordStream& stream, ReadBuffer& buffer) {
  // Has to be set before the call: LoadRecord puts in what the head said, and Capture fills it for
  // a save. It decides which values are expected, so a wrong one shifts everything after the first
  // difference.
  const int version = buffer.gameHeaderData.version;
  RunValues(stream, buffer.gameHeaderData.run);

  Section(stream, "stage");
  StageValues(stream, version, buffer.stageHeaderData);
  // These six counts stand together here, far ahead of their lists, and are kept in locals until
  // each section comes. Each has one byte, so a list can have at most 255 entries. While reading,
  // the result is the record's count and not the size passed in.
  const int delayEventCount = stream.Count<uint8_t>(buffer.delayEventList.size());
  const int triggerEventCount = stream.Count<uint8_t>(buffer.triggerEventList.size());
  const int playerBagCount = stream.Count<uint8_t>(buffer.playerBagList.size());
  const int playerExBagCount = stream.Count<uint8_t>(buffer.playerExBagList.size());
  const int enemyCount = stream.Count<uint8_t>(buffer.enemyList.size());
  const int itemCount = stream.Count<uint8_t>(buffer.itemList.size());

  Section(stream, "floor");
  // No count is written for the cells: their number is that of the grid itself, here and in
  // "mapdata1". A grid of another size could not read the older records.
  for (MAP::FLOOR& cell : buffer.floorData) CellValues(stream, cell);
  Section(stream, "delayEvent");
  stream.Entries(delayEventCount, buffer.delayEventList, DelayValues);
  Section(stream, "triggerEvent");
  stream.Entries(triggerEventCount, buffer.triggerEventList, TriggerValues);
  Section(stream, "player");
  PlayerValues(stream, version, buffer.playerData);
  Section(stream, "playerBag");
  stream.Entries(playerBagCount, buffer.playerBagList, BagValues);
  Section(stream, "playerExBag");
  stream.Entries(playerExBagCount, buffer.playerExBagList, ExBagValues);
  Section(stream, "enemy");
  stream.Entries(enemyCount, buffer.enemyList, EnemyValues);
  Section(stream, "item");
  stream.Entries(itemCount, buffer.itemList, ItemValues);
  Section(stream, "mapdata1");
  for (uint8_t& marks : buffer.cellMarks) stream.Byte(marks);
  Section(stream, "mapdata2");
  // From here on a list has its count directly before its entries, so nothing about it stands in
  // the "stage" section.
  stream.List<uint16_t>(buffer.rooms, RoomValues);
  Section(stream, "mapdata3");
  Table<uint8_t>(stream, buffer.enemyTypeDict, EnemyPointValues);
  Section(stream, "itemNameCache");
  stream.List<uint16_t>(buffer.itemNameCache, ItemNameValues);
}

}  // namespace RogueLib::LOADSAVE
