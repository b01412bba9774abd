/*
 * Checks how records, maps and loose Json values are turned into text and back, reached by name,
 * handed to scripts, merged and split. Machine and Wheel are the sample records: JSON_MEMBERS
 * names the fields that take part, and that list is what reading, writing and the lookup by name
 * go by. Later tests use the Json functions directly, without records.
 */
#include <memory>
#include <optional>

#include <gmock/gmock.h>

#include "foundation/collections/OrderedMap.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/MergeExtensions.h"
#include "foundation/json/RegisterRecord.h"
#include "foundation/json/StringExtensions.h"
#include "foundation/json/StringToDictionary.h"

namespace {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;
using MarloxLib::Qs::MergeExtensions;
using MarloxLib::Qs::MergeOptionArrayHandling;
using MarloxLib::Qs::StringExtensions;
using MarloxLib::Qs::StringToDictionary;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

enum class Metal : uint8_t { Tin = 1, Gold = 2 };

// Contains a list of its own type, so its description has to cope with referring to itself.
struct Wheel {
  int32_t Id = 0;
  std::vector<Wheel> Inner;
  JSON_MEMBERS(Wheel, Id, Inner)
};

// Has no member list of its own; Machine names the inherited ServerId in its list.
struct Owned {
  int64_t ServerId = 0;
};

// Holds one field of each kind that the tests convert. The defaults differ from zero where a test
// must see whether a field was left alone.
struct Machine : Owned {
  std::string UserName = "nobody";
  bool Ready = false;
  float HPMax = 0.1f;
  Metal Kind = Metal::Tin;
  int8_t Small = 0;
  DateTime BuiltAt;
  Json Extra;
  Wheel Main;
  std::vector<Wheel> Spares;
  std::vector<std::vector<int32_t>> Sets;
  OrderedMap<std::string, int32_t> Counts;
  std::shared_ptr<Wheel> Shared;
  std::optional<int32_t> Limit;
  int wheels = 0;

  // Runs after the fields are filled, as it counts Spares: one spare and Main give 2.
  void OnDeserialized() { wheels = int(Spares.size()) + 1; }

  // The order here is the order in the written text. A field left out, like wheels, is neither
  // read nor written.
  JSON_MEMBERS(Machine, ServerId, UserName, Ready, HPMax, Kind, Small, BuiltAt, Extra, Main, Spares,
               Sets, Counts, Shared, Limit)
};

TEST(Json, NamesMembers) {
  // A capital gets an underscore before it unless it opens the name or the capital before it has
  // just got one. In ABC the B gets one and the C does not, so UserID becomes user_id but ID
  // becomes i_d.
  const std::pair<const char*, const char*> names[] = {{"", ""},
                                                       {"X", "x"},
                                                       {"xY", "x_y"},
                                                       {"ABC", "a_bc"},
                                                       {"CardId", "card_id"},
                                                       {"ID", "i_d"},
                                                       {"UserID", "user_id"},
                                                       {"SoulId0", "soul_id0"},
                                                       {"Items0List", "items0_list"},
                                                       {"already_snake", "already_snake"}};
  for (const auto& [name, json] : names) {
    EXPECT_EQ(StringExtensions::ToDelimitedString(name, '_'), json);
  }
}

TEST(Json, RecordsSurviveTheRoundTrip) {
  const char* text =
      R"({"server_id":5000000000,"user_name":"名","ready":true,"h_pmax":0.3,"kind":2,"small":-3,)"
      R"("built_at":"2016-04-01T12:30:00.25Z","extra":{"CamelKey":[1]},)"
      R"("main":{"id":1,"inner":[{"id":2,"inner":[]}]},"spares":[{"id":3,"inner":[]}],)"
      R"("sets":[[1,2],[]],"counts":{"b":1,"a":2},"shared":{"id":4,"inner":[]},"limit":9})";
  const auto machine = JsonUtil::Deserialize<Machine>(text);
  ASSERT_TRUE(machine);
  EXPECT_EQ(machine->Kind, Metal::Gold);
  EXPECT_EQ(machine->Main.Inner.at(0).Id, 2);
  EXPECT_EQ(machine->wheels, 2);
  // Equal to the letter, so the order of members, the short form 0.3 of a float and the key
  // CamelKey inside Extra must all be kept.
  EXPECT_EQ(JsonUtil::Serialize(*machine), text);
  EXPECT_EQ(JsonUtil::ToJToken(std::vector<int32_t>{1, 2}).dump(), "[1,2]");
}

TEST(Json, RecordsKeepDefaultsAndSkipStrangers) {
  const Json json = Json::parse(R"({"USER_NAME":null,"stranger":1,"Limit":null,"main":null})");
  const auto machine = JsonUtil::Deserialize<Machine>(json);
  // A null empties a text instead of leaving its default "nobody"; a member that is absent, such
  // as HPMax, keeps its default.
  EXPECT_EQ(machine.UserName, "");  // the letter case of a key does not matter
  EXPECT_EQ(machine.HPMax, 0.1f);
  EXPECT_EQ(machine.Limit, std::nullopt);
  EXPECT_EQ(machine.Shared, nullptr);
  // Empty text gives no record at all, while without a record type it gives a null value.
  EXPECT_FALSE(JsonUtil::Deserialize<Machine>(""));
  EXPECT_TRUE(JsonUtil::Deserialize("").is_null());
}

TEST(Json, MapKeysAreRenamedOnlyWhenWritten) {
  using Map = OrderedMap<std::string, int32_t>;
  // Written keys go to snake case but read keys stay as they are, so a map with capitals in its
  // keys does not come back the same.
  EXPECT_EQ(JsonUtil::Serialize(Map{{"HpMax", 1}, {"level", 2}}), R"({"hp_max":1,"level":2})");
  const auto back = JsonUtil::Deserialize<Map>(R"({"HpMax":1,"level":2})");
  EXPECT_THAT(back.value(), ElementsAre(Pair("HpMax", 1), Pair("level", 2)));
}

TEST(Json, SaysWhatDoesNotConvert) {
  // Returns the message of the error, or an empty text when the conversion went through.
  const auto errorOf = [](std::string_view text) -> std::string {
    try {
      JsonUtil::Deserialize<Machine>(text);
      return "";
    } catch (const JsonError& error) {
      return error.what();
    }
  };
  // Each record on the way puts its type and field in front, so the message leads from the
  // outermost to the failing field.
  EXPECT_THAT(errorOf(R"({"main":{"inner":[{"id":"x"}]}})"),
              HasSubstr("Machine.Main: Wheel.Inner: Wheel.Id: "));
  // Among these, 128 is one more than an int8_t holds and 1e30 is beyond 64 bits. Null is refused
  // for a bool and for the whole record, though a text or the nested main accepts it.
  for (const char* text :
       {"{", "[]", "null", R"({"small":128})", R"({"ready":null})", R"({"built_at":"soon"})",
        R"({"spares":{}})", R"({"counts":[]})", R"({"user_name":[]})", R"({"server_id":1e30})"}) {
    EXPECT_NE(errorOf(text), "") << text;
  }
}

TEST(Json, FieldsAreReachedByName) {
  Machine machine;
  const auto& type = MarloxLib::Qs::RecordTypeOf<Machine>();
  const auto* member = type.Find("Small");
  ASSERT_TRUE(member);
  // Of gives the address of the field within this machine, and the type of the member writes
  // through it.
  member->type->setInteger(member->Of(&machine), 7);
  EXPECT_EQ(machine.Small, 7);
  EXPECT_EQ(type.Find("wheels"), nullptr);
}

TEST(Json, RecordsReachScripts) {
  RegisterRecord<Machine>("Test.Machine");
  const auto machine = std::make_shared<Machine>();
  machine->Extra = Json::parse(R"({"list":[1,"two"],"yes":true})");
  machine->Counts = {{"a", 1}};
  const engine::Reference reference = *engine::Value(machine).AsReference();
  const auto field = [&](const char* name) { return reference.type->FindField(name); };

  engine::ClassInfo::Write(reference, *field("Small"), 7);
  EXPECT_EQ(machine->Small, 7);
  EXPECT_EQ(engine::ClassInfo::Read(reference, *field("UserName")), engine::Value("nobody"));
  // An empty optional reads as none, and writing a number fills it.
  EXPECT_TRUE(engine::ClassInfo::Read(reference, *field("Limit")).IsNone());
  engine::ClassInfo::Write(reference, *field("Limit"), 3);
  EXPECT_EQ(machine->Limit, 3);

  // Objects and arrays are handed on as they stand, not copied.
  const engine::Reference extra =
      *engine::ClassInfo::Read(reference, *field("Extra")).AsReference();
  EXPECT_EQ(extra.type->map->get(extra.pointer, "yes", extra), engine::Value(true));
  const engine::Reference list = *extra.type->map->get(extra.pointer, "list", extra).AsReference();
  EXPECT_EQ(list.type->list->size(list.pointer), 2);
  EXPECT_EQ(list.type->list->get(list.pointer, 1, list), engine::Value("two"));
  list.type->list->set(list.pointer, 0, 5);
  // Index 2 equals the size at this point, so the element is added at the end.
  list.type->list->insert(list.pointer, 2, Json::parse("[null]"));
  extra.type->map->remove(extra.pointer, "yes");
  EXPECT_EQ(machine->Extra.dump(), R"({"list":[5,"two",[null]]})");
  // The list now has three elements, so 3 is the first index past the end.
  EXPECT_THROW(list.type->list->get(list.pointer, 3, list), engine::ConversionError);

  const engine::Reference counts =
      *engine::ClassInfo::Read(reference, *field("Counts")).AsReference();
  EXPECT_EQ(counts.type->map->get(counts.pointer, "a", counts), engine::Value(1));
}

TEST(Json, ReadsTexts) {
  const std::pair<const char*, const char*> texts[] = {
      {R"( {"b":[1,-2,0.5,{"x":null}],"a":{"":true,"c":[]},"d":{}} )",
       R"({"b":[1,-2,0.5,{"x":null}],"a":{"":true,"c":[]},"d":{}})"},
      {R"({"a":{"x":1},"b":2,"a":[3]})", R"({"a":[3],"b":2})"},  // the last one of a name counts
      {"\"x\"", "\"x\""},
      {"18446744073709551615", "18446744073709551615"}};
  for (const auto& [text, dumped] : texts) EXPECT_EQ(JsonUtil::Deserialize(text).dump(), dumped);
  // A lone space is an error, unlike empty text. 1e999 is too large for a double, and the byte FF
  // cannot occur in UTF-8.
  for (const char* text : {" ", "{", "[1,]", "{\"a\":1}x", "1e999", "\"\xFF\""}) {
    EXPECT_THROW(JsonUtil::Deserialize(text), JsonError) << text;
  }
}

TEST(Json, ReadsSingleMembers) {
  const Json json = Json::parse(
      R"({"int":7,"text":"12","half":2.5,"odd":3.5,"yes":true,"null":null,"list":[1],
          "date":"2016/04/01 09:00"})");
  // The type of the default decides the conversion, and its value serves only when the member is
  // absent.
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "int", 1), 7);
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "absent", 1), 1);
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "text", 1), 12);
  // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "half", 1), 2);
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "odd", 1), 4);
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "int", 0.5f), 7.0f);
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "int", ""), "7");
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "half", ""), "2.5");
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "yes", ""), "True");
  // The member is there, so its null becomes an empty text and not the default. Asked for as a
  // number, the same null throws.
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "null", "default"), "");
  EXPECT_EQ(JsonExtension::GetOrDefault(json, "date", DateTime()), DateTime::Of(2016, 4, 1, 9));
  EXPECT_THROW(JsonExtension::GetOrDefault(json, "null", 1), JsonError);
  EXPECT_THROW(JsonExtension::GetOrDefault(json, "list", ""), JsonError);
  EXPECT_THROW(JsonExtension::Get<int32_t>(json, "absent"), JsonError);
  EXPECT_THROW(JsonExtension::Contains(json["list"], "x"), JsonError);
  EXPECT_TRUE(JsonExtension::Contains(json, "null"));

  // A single value is wrapped, a list stays as it is, and null gives an empty list.
  EXPECT_EQ(JsonExtension::ToJArray(json["int"]).dump(), "[7]");
  EXPECT_EQ(JsonExtension::ToJArray(json["list"]).dump(), "[1]");
  EXPECT_EQ(JsonExtension::ToJArray(json["null"]).dump(), "[]");

  // White space in front is skipped, the wide U+3000 included.
  EXPECT_TRUE(JsonUtil::StartWithJsonObjectChar(" \r\n\u3000{"));
  for (const char* text : {"", "  ", "[", "x{"}) {
    EXPECT_FALSE(JsonUtil::StartWithJsonObjectChar(text)) << text;
  }
}

TEST(Json, MergesObjects) {
  struct Case {
    const char *left, *right, *overwritten, *concatenated;
  };
  // An object on the left is not replaced by a plain value or a list on the right, but a list on
  // the left gives way to an object. A key such as a.b[0] is followed as a path if the left has
  // that place; a.x has none there and is added as an ordinary name.
  const Case cases[] = {
      {R"({"l":[1,2]})", R"({"l":[3]})", R"({"l":[3]})", R"({"l":[1,2,3]})"},
      {R"({"a":{"b":1}})", R"({"a":1,"c":2})", R"({"a":{"b":1},"c":2})", R"({"a":{"b":1},"c":2})"},
      {R"({"a":{"b":1}})", R"({"a":{"b":2,"c":3}})", R"({"a":{"b":2,"c":3}})",
       R"({"a":{"b":2,"c":3}})"},
      {R"({"a":{"b":[1]}})", R"({"a.b[0]":5,"a.x":6})", R"({"a":{"b":[5]},"a.x":6})",
       R"({"a":{"b":[5]},"a.x":6})"},
      {R"({"a":1})", "[1]", R"({"a":1})", R"({"a":1})"},
      {"[1]", R"({"a":1})", R"({"a":1})", R"({"a":1})"}};
  for (const auto& [left, right, overwritten, concatenated] : cases) {
    const Json l = Json::parse(left), r = Json::parse(right);
    EXPECT_EQ(MergeExtensions::Merge(l, r).dump(), overwritten);
    EXPECT_EQ(MergeExtensions::Merge(l, r, {MergeOptionArrayHandling::Concat}).dump(),
              concatenated);
    // The merge returns a new value and must leave its left side as it was.
    EXPECT_EQ(l.dump(), left);
  }
}

TEST(Json, SplitsDelimitedTexts) {
  EXPECT_THAT(StringToDictionary::Parse("DRAGONBLESS, 5, A ,1", ","),
              ElementsAre(Pair("DRAGONBLESS", "5"), Pair("A", "1")));
  // Reading stops at the first repeated key, so the second b ends it and c is not taken. Each
  // character of the last argument is a separator.
  EXPECT_THAT(StringToDictionary::Parse("b,1,a,2,b,3,c,4", ",;"),
              ElementsAre(Pair("b", "1"), Pair("a", "2")));
  // A key without a value at the end is dropped.
  EXPECT_THAT(StringToDictionary::Parse("a, 1, b", ","), ElementsAre(Pair("a", "1")));
  EXPECT_THAT(StringToDictionary::Parse("", ","), ElementsAre());
  EXPECT_THAT(StringToDictionary::Parse("a,1", ""), ElementsAre());
  // Unlike Parse, this keeps spaces and empty parts, and it throws if there are no separators.
  EXPECT_THAT(StringToDictionary::ParseArray("a, b,,", ","), ElementsAre("a", " b", "", ""));
  // The separators are compared as whole characters, not as the bytes of their UTF-8 form.
  EXPECT_THAT(StringToDictionary::ParseArray("木、水", "、,"), ElementsAre("木", "水"));
  EXPECT_THROW(StringToDictionary::ParseArray("a", ""), engine::Error);
  // Parts are trimmed and must match as a whole, so MIMETICS does not count.
  EXPECT_TRUE(StringToDictionary::FindString("x, MIMETIC ,y", "MIMETIC", ","));
  EXPECT_FALSE(StringToDictionary::FindString("x,MIMETICS", "MIMETIC", ","));
  EXPECT_FALSE(StringToDictionary::FindString("", "", ","));
}

}  // namespace
