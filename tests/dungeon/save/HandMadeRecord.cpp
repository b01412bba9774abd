/*
 * Writes a saved record as raw bytes, section after section in one fixed order. The sections
 * follow one another without offsets, so one byte too many or too few shifts everything behind it.
 * Later versions put fields between older ones, hence the checks of the version. Values taken from
 * the HandMadeRecord let a test spoil one of them; the others are fixed here, and RecordTest
 * expects many of them by number.
 */
#include "tests/dungeon/save/HandMadeRecord.h"

#include <bit>
#include <initializer_list>

namespace {

class Pen {
 public:
  explicit Pen(const HandMadeRecord& record) : r(record) {}

  std::string All() {
    Headers();
    Floor();
    Events();
    Player();
    PlayerEquipment();
    Bags();
    Text("enemy");
    for (const auto& enemy : r.enemies) Enemy(enemy);
    Items();
    MapData();
    Text("itemNameCache");
    Numbers(2, {Size(r.itemNames)});
    for (const std::string& code : r.itemNames) {
      Text(code);
      Numbers(2, {300});
      Numbers(1, {0});
    }
    return bytes;
  }

 private:
  static int64_t Size(const auto& list) { return static_cast<int64_t>(list.size()); }

  void Numbers(int width, std::initializer_list<int64_t> values) {
    // Lowest byte first, cut to the width: 40000 in two bytes is 0x40 0x9C, and -2 is 0xFE 0xFF.
    for (const int64_t value : values) {
      for (int i = 0; i < width; ++i) bytes += static_cast<char>(value >> (8 * i));
    }
  }
  void Counting(int width, int first, int last) {
    for (int value = first; value <= last; ++value) Numbers(width, {value});
  }
  void Floats(std::initializer_list<float> values) {
    for (const float value : values) Numbers(4, {std::bit_cast<uint32_t>(value)});
  }
  void Text(const std::string& text) {
    const int64_t size = Size(text);
    // The length comes in groups of seven bits, the lowest first, with the top bit set where
    // another follows: 200 becomes the bytes 200 and 1. Two bytes reach to 16383. It counts bytes,
    // so the two characters of the hero's name count as 6 in UTF-8.
    size < 128 ? Numbers(1, {size}) : Numbers(1, {size % 128 + 128, size / 128});
    bytes += text;
  }
  void Zeros(size_t count) { bytes.append(count, '\0'); }

  void Headers() {
    Text("game");
    Numbers(1, {r.version, 0});
    Numbers(4, {-77});
    for (const char* text : {"[]", "boss"}) Text(text);
    Text(std::string(200, 'g'));
    Text("");
    Floats({12.5f});
    Numbers(2, {3, 40000, 5});
    Numbers(1, {1});
    Text("stage");
    Text("");
    if (r.version >= 23) Text("I01,B01,");
    Numbers(4, {4711, r.draws, 1, r.stageId, r.nextStageId});
    // The numbers of enemies and items stand here, far ahead of the sections that they belong to.
    Numbers(1, {0, 1, 1, r.bagSlots, 1, Size(r.enemies), Size(r.itemNos)});
  }

  void Floor() {
    Text("floor");
    // An empty cell is 27 bytes: three empty texts, four numbers of two bytes and sixteen of one.
    // A row has 42 cells, so this skips to x = 5 in row 8; three cells follow, and the rest of the
    // 42 * 68 is empty again.
    Zeros(27 * (8 * 42 + 5));
    Zeros(11);
    Numbers(1, {0, 0, 0, 0, 1, 0, 0, 8, 8, 8, 8, 0, 0, 0, 64, 16});
    Zeros(11);
    Numbers(1, {1, r.cellEnemyNo, 0, 0, 1, 0, 0, 24, 24, 24, 24, 0, 0, 0, 128 + 2, 8 + 64});
    for (const char* text : {"{}", R"({"type":"stairs"})", "[]"}) Text(text);
    Numbers(2, {1, 2, 3, 60000});
    Numbers(1, {1, 0, 192, 2, 1, 3, 4, 16, 17, 18, 19, 64, 1, 0, 32 + 1, 4 + 128});
    Zeros(27 * (42 * 68 - (8 * 42 + 8)));
  }

  void Events() {
    Text("delayEvent");
    Text(r.handler);
    Text("bell");
    Floats({0.5f});
    Numbers(1, {0, r.delayX, 9});
    Text("triggerEvent");
    for (const std::string& text : {r.targetId, std::string("{}"), std::string("goal")}) Text(text);
    Numbers(1, {7, 8, 3, 1});
  }

  void Player() {
    Text("player");
    Text("");
    Floats({0.25f, 2, 3, 4, 5});
    if (r.version >= 23) Floats({6});
    if (r.version >= 24) Floats({7});
    if (r.version >= 23) Floats({8});
    // These two forms of a negative number are not two's complement: 0x80000002 is read as -2, and
    // 0xFFFE below as -1.
    Numbers(4, {70000, 0x80000002, 90000});
    Numbers(2, {0xFFFE});
    Numbers(4, {55, 66, 9});
    Numbers(2, {10, 11, 12, 13, 14, 0xFFFF});
    if (r.version >= 22) Numbers(2, {16});
    Numbers(2, {17});
    if (r.version >= 22) Numbers(2, {18});
    Counting(2, 19, 25);
    Numbers(2, {0, 126, 27, 128, -29, 100});
    Text("ユウ");
    Text(r.getVorns);
    Numbers(1, {r.playerX, 8, 8, 101, 102, 103, 0, 1, 200, 33});
    Counting(1, 1, 36);
    Floats({1.5f, 2.5f, 3.5f, 4.5f, 5.5f, 6.5f});
    Numbers(1, {41, 42, 43, 44, 1, 0});
    if (r.version >= 24) Numbers(1, {1});
    Numbers(1, {0, 1, 5});
    Counting(4, 1, 6);
    Numbers(1, {1, 4});
    Counting(4, 51, 59);
    Zeros(4);
  }

  void PlayerEquipment() {
    for (const int slot : {0, 1, 2}) {
      Text(slot == 0 ? r.lentVorn : "");
      Numbers(8, {3 - slot});
      Numbers(4, {500 + slot, 60 + slot, 7 + slot});
      Numbers(1, {slot == 1});
    }
    Numbers(4, {r.usedVornCount});
    // The first id needs more than 32 bits. Two ids follow whatever usedVornCount says, so another
    // count makes the record wrong.
    Numbers(8, {int64_t{1} << 40, 2});
    if (r.version >= 24) {
      Numbers(4, {2});
      // The first armament is empty: an id of 8 bytes and 14 numbers of 4, laid out as in the
      // second one.
      Zeros(8 + 14 * 4);
      Numbers(8, {900});
      Counting(4, 1, 14);
    }
    // Attack and defence take turns, so the first element has -1 and 0, and the second begins with
    // 1.
    Counting(2, -1, 14);
  }

  void Bags() {
    Text("playerBag");
    Text(R"({"opened":true})");
    Numbers(8, {1234567890123});
    Numbers(2, {1});
    Numbers(1, {1, 0, 3, 0xFE, 5, 6, 7, 200, 9, 2 + 4 + 16});
    for (int slot = 1; slot < r.bagSlots; ++slot) {
      // An empty row is the length byte of an empty text and 19 more zeros, with a last byte of
      // flags behind them.
      Zeros(20);
      Numbers(1, {4});
    }
    Text("playerExBag");
    Numbers(4, {24, 3});
  }

  void Enemy(const HandMadeRecord::Enemy& enemy) {
    Text("");
    Text("FLY,BIND2:5");
    Floats({1.5f, 1, 2, 3, 4});
    Numbers(4, {5, 6, 7, 8, enemy.excelId, 102, 30, 40});
    Numbers(2, {-1, 12, 13, 50000, 60000, 0, 17, 18, 19, 20, -21, 100});
    Numbers(1, {enemy.enemyNo, 6, 8, 7, 9, 16, 4, 2});
    Counting(1, 1, 27);
    Numbers(1, {0, 1, 0, 3, 129, 0xFD, 1, 17, 129});
  }

  void Items() {
    Text("item");
    for (const int itemNo : r.itemNos) {
      Text("free");
      Numbers(2, {r.itemId, 40000});
      Numbers(1, {itemNo, 0, 3, 4, 0xFB, 6, 7, 2 + 4 + 8 + 128});
    }
  }

  void MapData() {
    Text("mapdata1");
    Zeros(8 * 42 + 5);
    Numbers(1, {16, 32, 0x3F});
    Zeros(42 * 68 - (8 * 42 + 8));
    Text("mapdata2");
    Numbers(2, {1});
    Text("{}");
    Numbers(2, {2, 7, 8, r.roomX, 8, 2, 8 * 128 + 7, 5, 7 * 128 + 5, 7});
    Text("mapdata3");
    Numbers(1, {Size(r.roomsWithEnemyPoints)});
    for (const int roomNo : r.roomsWithEnemyPoints) {
      Numbers(2, {roomNo, 1});
      Numbers(1, {6, 8});
      Numbers(4, {-2});
    }
  }

  const HandMadeRecord& r;
  std::string bytes;
};

}  // namespace

std::string HandMadeRecord::Bytes() const { return Pen(*this).All(); }
