/*
 * Converts room maps between the packed record and a list of cells. Parse and Pack walk the same
 * three plane lists in the same order, so a change to a list or its order changes the format for
 * both and makes existing records unreadable. After the planes comes a counted list of texts.
 */
#include "masterdata/formats/TmxData.h"

#include "engine/system/Error.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ByteReader.h"

namespace {

using Cell = TmxData::MapChipData;

// The planes in the order of the record: numbers, texts, bytes.
constexpr int32_t Cell::*kNumbers[] = {
    &Cell::mapchipBase, &Cell::mapchipBack, &Cell::mapchipBackFront, &Cell::mapchipFront,
    &Cell::roomId,      &Cell::enemyType,   &Cell::itemType,         &Cell::trapType};
constexpr std::string Cell::*kTexts[] = {&Cell::eventCommand, &Cell::damageCommand};
constexpr uint8_t Cell::*kBytes[] = {&Cell::startgoal, &Cell::floortype, &Cell::attribute,
                                     &Cell::control, &Cell::specialtype};

// The result is a copy, independent of the record. Text that is not UTF-8 is encoded anew.
std::string Utf8Text(ByteReader& reader) {
  const std::string_view text = reader.Text();
  return IsUtf8(text) ? std::string(text) : Utf8(CodePoints(text));
}

// What a cell takes at the least, with empty texts.
constexpr size_t kSmallestCell = 2 * std::size(kNumbers) + std::size(kTexts) + std::size(kBytes);

}  // namespace

TmxData TmxData::Parse(std::string_view record) {
  ByteReader reader(record);
  TmxData map;
  map.width = reader.Byte();
  map.height = reader.Byte();
  const auto count = static_cast<size_t>(map.width * map.height);
  // Checked before the cells are allocated. A cell takes at least 2 * 8 + 2 + 5 = 23 bytes, so a
  // map of 10 by 8 needs 1840; longer texts need more.
  if (reader.Left() < count * kSmallestCell) throw engine::Error("The data ends too early");
  map.mapChipDataList.resize(count);
  for (auto plane : kNumbers) {
    for (Cell& cell : map.mapChipDataList) cell.*plane = reader.UShort();
  }
  for (auto plane : kTexts) {
    for (Cell& cell : map.mapChipDataList) cell.*plane = Utf8Text(reader);
  }
  for (auto plane : kBytes) {
    for (Cell& cell : map.mapChipDataList) cell.*plane = reader.Byte();
  }
  for (int values = reader.UShort(); values > 0; --values) {
    map.idxValueDataList.push_back(Utf8Text(reader));
  }
  return map;
}

std::string TmxData::Pack() const {
  ByteWriter writer;
  // The casts keep only the low bits, so a width of 256 would be written as 0. The list must hold
  // width * height cells, because Parse counts on that number.
  writer.Byte(static_cast<uint8_t>(width));
  writer.Byte(static_cast<uint8_t>(height));
  for (auto plane : kNumbers) {
    for (const Cell& cell : mapChipDataList) writer.UShort(static_cast<uint16_t>(cell.*plane));
  }
  for (auto plane : kTexts) {
    for (const Cell& cell : mapChipDataList) writer.Text(cell.*plane);
  }
  for (auto plane : kBytes) {
    for (const Cell& cell : mapChipDataList) writer.Byte(cell.*plane);
  }
  writer.UShort(static_cast<uint16_t>(idxValueDataList.size()));
  for (const std::string& value : idxValueDataList) writer.Text(value);
  return writer.Result();
}
