/*
 * Compares the bytes and texts of table rows with those of a stock Protocol Buffers library, and
 * checks the rules that rows keep beyond that. Stock() turns text into bytes and back by a schema
 * written here, so rows and library can be tested in both directions. The later tests turn to
 * broken input, rows in sequence, builders that share rows until a change, and columns reached by
 * name.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/MapAnimation.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "tests/masterdata/StockSchema.h"

namespace Master {
namespace {

using testing::ElementsAre;

std::string Bytes(const Row& row) {
  std::string bytes;
  row.WriteTo(bytes);
  return bytes;
}

// Built at the first call and shared by the tests. Later stands for a newer schema than Enemy: it
// has columns that Enemy lacks, and number 5 with another wire type.
StockSchema& Stock() {
  static StockSchema schema({
      {"Enemy",
       "int32 id 1, string name 2, int32 hit_point 7, string drop_item255 35, string name_zh_tw "
       "47"},
      {"Later", "int32 id 1, fixed64 attribute 5, repeated string words 70, float rate 300"},
      {"AbilityTemplate", "int32 id 1, float base_num 7, int32 special 12, int32 param 13"},
      {"Anim", "repeated int32 items 1"},
      {"Entry", "int32 key 1, Anim value 2"},
      {"MapAnimation", "string id 1, repeated Entry animation 2, repeated Entry eventAnimation 3"},
  });
  return schema;
}

TEST(RowTest, WritesTheBytesAndTheTextOfTheStockLibrary) {
  Enemy enemy;
  enemy.Id = -7;
  // A quote, a line break, a control character and a backslash each need escaping in the text.
  enemy.Name = "a \"b\"\n\x01\\";
  enemy.HitPoint = 300;
  enemy.DropItem255 = "herb,12";
  EXPECT_EQ(Bytes(enemy), Stock().Bytes("Enemy", enemy.ToString()));
  EXPECT_EQ(Stock().Text("Enemy", Bytes(enemy)), enemy.ToString());

  AbilityTemplate ability;
  ability.BaseNum = 2.5f;
  ability.Special = AbilityTemplate::Types::Special::GUARD;
  EXPECT_EQ(Bytes(ability), Stock().Bytes("AbilityTemplate", "base_num: 2.5 special: 12"));
  EXPECT_EQ(ability.ToString(), "base_num: 2.5\nspecial: GUARD\n");

  const std::string text =
      "id: \"lava\"\nanimation {\n  key: 7\n  value {\n    items: 1\n    items: -1\n    items: "
      "300\n"
      "  }\n}\neventAnimation {\n  key: 8\n  value {\n  }\n}\n";
  const auto lava = MapAnimation::ParseFrom(Stock().Bytes("MapAnimation", text));
  EXPECT_EQ(lava->ToString(), text);
  EXPECT_EQ(Stock().Text("MapAnimation", Bytes(*lava)), text);
  // The value of key 8 has no items but is present, which must stay distinct from a value that is
  // missing.
  EXPECT_TRUE(lava->EventAnimationList[0]->Value);

  EXPECT_EQ(Bytes(Enemy()), "");
}

TEST(RowTest, KeepsWhatIsNoColumn) {
  const std::string later =
      Stock().Bytes("Later", "id: 3 attribute: 9 words: \"x\" words: \"\" rate: 0.5");
  const std::string group = "\x63\x08\x01\x64";  // a group of number 12, long out of use
  const auto enemy = Enemy::ParseFrom(later + group);
  EXPECT_EQ(enemy->Id, 3);
  EXPECT_EQ(enemy->Attribute, "");  // its number came with another wire type
  enemy->HitPoint = 1;
  // Known columns are written first, id 3 and then hit_point 1; what was not understood follows
  // unchanged. The substr drops the two bytes of the id, which are already there.
  EXPECT_EQ(Bytes(*enemy), "\x08\x03\x38\x01" + later.substr(2) + group);
  Enemy::Builder copy(enemy);
  copy.Change().Id = 4;
  EXPECT_EQ(Bytes(*copy.Build()), "\x08\x04\x38\x01" + later.substr(2) + group);

  // The row does not know 23 as a Param, so it does not replace the 1 read before. It is kept as
  // unknown instead and written last, after special 3 and param 1.
  const std::string numbers = Stock().Bytes("AbilityTemplate", "special: 3 param: 23");
  const auto ability =
      AbilityTemplate::ParseFrom(Stock().Bytes("AbilityTemplate", "param: 1") + numbers);
  EXPECT_EQ(ability->Param, AbilityTemplate::Types::Param::FIRE);
  EXPECT_EQ(Bytes(*ability), numbers.substr(0, 2) + "\x68\x01" + numbers.substr(2));
}

TEST(RowTest, LaterValuesReplaceAndListsGrow) {
  // Bytes joined end to end read like a merge: the second id replaces the first, and the name that
  // the second part lacks stays.
  const auto enemy = Enemy::ParseFrom(Stock().Bytes("Enemy", "id: 1 name: \"a\"") +
                                      Stock().Bytes("Enemy", "id: 2"));
  EXPECT_EQ(enemy->Id, 2);
  EXPECT_EQ(enemy->Name, "a");

  using Entry = MapAnimation::Types::AnimationEntry;
  // The length is written as one byte, so this helper serves for less than 128 bytes.
  const auto value = [](const std::string& anim) {
    return "\x12" + std::string(1, static_cast<char>(anim.size())) + anim;
  };
  // The nested value comes twice. Its parts are merged, and so the list grows to 1, 2, 3 instead
  // of starting anew.
  const auto entry =
      Entry::ParseFrom(value("\x08\x01\x08\x02") + value(Stock().Bytes("Anim", "items: 3")));
  EXPECT_THAT(entry->Value->ItemsList, ElementsAre(1, 2, 3));
}

TEST(RowTest, RefusesMalformedBytes) {
  const std::string whole = Stock().Bytes("MapAnimation", R"(
      id: "a" animation { key: 300 value { items: 1 items: 300 } })");
  size_t readable = 0;
  // Cuts the bytes at every possible place, both ends included. A cut passes only between two
  // whole columns.
  for (size_t length = 0; length <= whole.size(); ++length) {
    try {
      MapAnimation::ParseFrom(std::string_view(whole).substr(0, length));
      ++readable;
    } catch (const engine::Error&) {
    }
  }
  EXPECT_EQ(readable, 3u);  // nothing, the id alone, all

  // In turn: column number 0, twice; a wire type that does not exist; a length of -1; a length far
  // beyond the data; a group closed by the end of another; a number that breaks off. The explicit
  // sizes keep the zero bytes in the literals.
  for (std::string_view bytes :
       {std::string_view("\0\1", 2), std::string_view("\2\0", 2), std::string_view("\x0f"),
        std::string_view("\x12\xff\xff\xff\xff\x0f"), std::string_view("\x12\xff\xff\xff\xff\x07"),
        std::string_view("\x63\x6c"), std::string_view("\x08\xff")}) {
    EXPECT_THROW(Enemy::ParseFrom(bytes), engine::Error) << testing::PrintToString(bytes);
  }
  // Opens 100000 groups inside each other. This must end in an error and not use up the stack.
  EXPECT_THROW(Enemy::ParseFrom(std::string(100000, '\x63')), engine::Error);
}

TEST(RowTest, TakesOneRowAfterTheOther) {
  const std::string first = Stock().Bytes("Enemy", "id: 3 name: '" + std::string(200, 'x') + "'");
  EXPECT_EQ(Enemy::ParseFrom(first)->SerializedSize(), first.size());
  // The length 205 is written as CD 01: two bytes for the id, three before the name and its 200
  // letters. Then come a row of 2 bytes, an empty one, and one that claims 5 bytes with a single
  // byte left.
  const std::string all = "\xCD\x01" + first + "\x02\x08\x07" + std::string(1, '\0') + "\x05\x08";
  std::string_view rest = all;
  EXPECT_EQ(Enemy::ParseDelimitedFrom(rest)->Name.size(), 200u);
  EXPECT_EQ(Enemy::ParseDelimitedFrom(rest)->Id, 7);
  EXPECT_EQ(Enemy::ParseDelimitedFrom(rest)->ToString(), "");
  EXPECT_THROW(Enemy::ParseDelimitedFrom(rest), engine::Error);  // longer than what is left
}

TEST(RowTest, BuildersNeverChangeARowThatWasBuilt) {
  // Pointers are compared here, so an untouched builder must hand out the shared default row
  // itself and not an equal copy.
  EXPECT_EQ(Enemy::Builder().Build(), Enemy::DefaultInstance());

  Enemy::Builder builder;
  builder.MergeFrom(*Enemy::DefaultInstance());
  EXPECT_EQ(builder.Build(), Enemy::DefaultInstance());
  builder.Change().Id = 1;
  const auto first = builder.Build();
  EXPECT_EQ(builder.Build(), first);
  // The row handed out by Build now belongs to others as well, so this change must go into a copy.
  builder.Change().Name = "b";
  const auto second = builder.Build();
  EXPECT_EQ(first->ToString(), "id: 1\n");
  EXPECT_EQ(second->ToString(), "id: 1\nname: \"b\"\n");
  EXPECT_EQ(Enemy::DefaultInstance()->ToString(), "");

  builder.Change().Id = 5;
  Enemy::Builder other = builder.Clone();
  other.Change().Id = 6;
  EXPECT_EQ(builder.Build()->Id, 5);
  EXPECT_EQ(other.Build()->ToString(), "id: 6\nname: \"b\"\n");

  // Rows inside a row are shared as well.
  using Entry = MapAnimation::Types::AnimationEntry;
  const auto entry = Entry::ParseFrom("\x12\x02\x08\x05");
  Entry::Builder copy(entry);
  // Copies the outer row alone, with Value still shared. The merge then has to copy that too
  // before it adds its 5, or entry would end up with two items.
  copy.Change();
  copy.MergeFrom(*entry);
  EXPECT_THAT(copy->Value->ItemsList, ElementsAre(5, 5));
  EXPECT_THAT(entry->Value->ItemsList, ElementsAre(5));
  // A missing nested row tests as false, yet Get still gives a default row to read from.
  EXPECT_FALSE(Entry().Value);
  EXPECT_EQ(Entry().Value.Get(), MapAnimation::Types::Anim::DefaultInstance());
}

TEST(RowTest, ColumnsAreReachedByName) {
  Enemy enemy;
  const ColumnList& columns = enemy.Columns();
  // A column answers to its name in the schema and to that of its property.
  ASSERT_EQ(columns.Find("drop_item255"), columns.Find("DropItem255"));
  EXPECT_EQ(columns.Find("drop_item"), nullptr);
  columns.Find("hit_point")->SetText(enemy, "-12");
  *columns.FindText(enemy, "NameZhTw") = "x";
  EXPECT_EQ(columns.FindText(enemy, "HitPoint"), nullptr);
  EXPECT_EQ(enemy.ToString(), "hit_point: -12\nname_zh_tw: \"x\"\n");
  EXPECT_EQ(columns.Find("hit_point")->Value<int32_t>(enemy), -12);
  EXPECT_THROW(columns.Find("hit_point")->Value<std::string>(enemy), engine::Error);

  AbilityTemplate ability;
  const auto set = [&](const char* name, const char* text) {
    ability.Columns().Find(name)->SetText(ability, text);
  };
  set("special", "ON_DAMAGE");
  set("base_num", "0.5");
  EXPECT_EQ(ability.ToString(), "base_num: 0.5\nspecial: ON_DAMAGE\n");
  EXPECT_THROW(set("special", "on_damage"), engine::Error);
  EXPECT_THROW(set("id", "12a"), engine::Error);
  // Above 2147483647, the largest int32.
  EXPECT_THROW(set("id", "3000000000"), engine::Error);
  EXPECT_THROW(set("max_num", ""), engine::Error);

  MapAnimation set1;
  const Column& animation = *set1.Columns().Find("eventAnimation");
  EXPECT_EQ(animation.property, "EventAnimation");
  Row& entry = animation.AddNestedRow(set1);
  const Column& value = *animation.NestedColumns().Find("value");
  // Each AddNestedRow makes a row inside its parent and returns it for filling, first the entry
  // and then its value.
  value.NestedColumns().Find("items")->SetText(value.AddNestedRow(entry), "4");
  EXPECT_THAT(set1.EventAnimationList.at(0)->Value->ItemsList, ElementsAre(4));
}

}  // namespace
}  // namespace Master
