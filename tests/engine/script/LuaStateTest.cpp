/*
 * Runs short Lua scripts against registered C++ classes and checks what crosses between the two:
 * values, lists, functions, errors, lifetimes and limits. Types marked ForScripts can be used by
 * scripts, and Secret lacks the mark on purpose. Do wraps a body into a Lua function, calls it
 * with up to three arguments and returns the result, while ErrorOf returns the message of a
 * failure. Each test has its own LuaState and Room; globals such as kept last from one Do to the
 * next within a test, but static members of Room last beyond it.
 */
#include <gmock/gmock.h>

#include "engine/layout/Layout.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/script/Core.h"
#include "engine/script/LuaState.h"
#include "engine/script/ScriptClasses.h"
#include "engine/stream/Stream.h"
#include "engine/system/Clock.h"
#include "engine/system/NumberHash.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The numbers matter where a script puts an enumerator into an int: South arrives as 7.
enum class Way { North = 2, South = 7 };

struct Cell {
  int x = 0;
  int y = 0;
  Cell() = default;
  Cell(int x, int y) : x(x), y(y) {}
};

struct Report {
  bool enabled = false;
  int64_t id = 0;
  std::string note;
  Cell place;
  std::vector<float> rates;
};

// Copying is deleted, so a room can be handed about only by reference or shared pointer. alive
// counts the existing rooms, which lets a test see whether one was left behind.
class Room {
 public:
  static inline int count = 3;
  static inline int alive = 0;
  std::vector<Cell> cells{{1, 2}, {3, 4}};
  std::vector<std::vector<int>> heights{{0, 1}, {2, 3}};
  std::array<int, 2> size{5, 6};
  // The keys are out of order on purpose, so a walk shows whether it follows the order of
  // insertion.
  tsl::ordered_map<int, std::string> names{{9, "nine"}, {4, "four"}, {7, "seven"}};
  std::vector<std::shared_ptr<Cell>> doors{std::make_shared<Cell>(8, 8)};
  std::function<int(int)> rule;

  Room() { ++alive; }
  Room(const Room&) = delete;
  ~Room() { --alive; }

  // Each form of Put names itself in its result, so a test can read off which overload was chosen.
  std::string Put(int number) { return "integer " + std::to_string(number); }
  std::string Put(float) { return "real"; }
  std::string Put(const std::string& text) { return "text " + text; }
  std::string Put(const Cell& cell) { return "cell " + std::to_string(cell.x); }
  std::string Put(int, int) { return "two"; }
  int Sum(const std::vector<int>& numbers) {
    int sum = 0;
    // Puts the numbers together as digits, so their order shows: 4, 5, 6 gives 456.
    for (int number : numbers) sum = sum * 10 + number;
    return sum;
  }
  std::string Join(const tsl::ordered_map<std::string, int>& entries) {
    std::string all;
    for (const auto& [key, value] : entries) all += key + std::to_string(value);
    return all;
  }
  int Each(const std::function<int(Cell&)>& visit) {
    int sum = 0;
    // Passes the real cell, not a copy, so what a script changes in it stays changed.
    for (Cell& cell : cells) sum += visit(cell);
    return sum;
  }
  void Fail() {
    // This second room must be destroyed on the way out of the function. If an error left without
    // unwinding the C++ stack, alive would stay one too high.
    auto held = std::make_shared<Room>();
    throw Error("the room is closed");
  }
  static Way Opposite(Way way) { return way == Way::North ? Way::South : Way::North; }
};

class BigRoom : public Room {};
struct Secret {
  int code = 5;
};

class Lamp : public Component {
 public:
  int light = 1;
  // Part of the lamp itself, so a script that holds this place depends on the life of the lamp.
  Cell place{6, 0};
  void Switch(bool on) { light = on ? 10 : 0; }
};

Cell Sum(const Cell& a, const Cell& b) { return {a.x + b.x, a.y + b.y}; }
bool AreEqual(const Cell& a, const Cell& b) { return a.x == b.x && a.y == b.y; }

const bool registered = [] {
  // The general script classes come first; the tests use some of them, such as IntList, beside
  // those of the house.
  RegisterScriptClasses();
  Registry::Enumeration<Way>("House.Way")
      .ForScripts()
      .Entry("North", Way::North)
      .Entry("South", Way::South);
  Registry::Class<Cell>("House.Cell")
      .ForScripts()
      .Constructor<>()
      .Constructor<int, int>()
      .Fields<&Cell::x, &Cell::y>()
      .Operation<&Sum>("__add")
      .Operation<&AreEqual>("__eq");
  // The plus sign marks a nested class, which scripts reach as House.Room.Report.
  Registry::Class<Report>("House.Room+Report")
      .ForScripts()
      .Constructor<>()
      .Fields<&Report::enabled, &Report::id, &Report::note, &Report::place, &Report::rates>();
  Registry::Class<Room>("House.Room")
      .ForScripts()
      .Constructor<>()
      .Fields<&Room::count, &Room::cells, &Room::heights, &Room::size, &Room::names, &Room::doors,
              &Room::rule>()
      .Operation<Taking<int>(&Room::Put)>("Put")
      .Operation<Taking<float>(&Room::Put)>("Put")
      .Operation<Taking<const std::string&>(&Room::Put)>("Put")
      .Operation<Taking<const Cell&>(&Room::Put)>("Put")
      .Operation<Taking<int, int>(&Room::Put)>("Put")
      .Operations<&Room::Sum, &Room::Join, &Room::Each, &Room::Fail, &Room::Opposite>();
  // Adds nothing of its own, so whatever a script calls on it must be found in Room.
  Registry::Class<BigRoom, Room>("House.BigRoom");
  Registry::Class<Secret>("House.Secret").Fields<&Secret::code>();
  Registry::Class<Lamp, Component>("House.Lamp")
      .ForScripts()
      .Fields<&Lamp::light, &Lamp::place>()
      .Operations<&Lamp::Switch>();
  return true;
}();

class LuaStateTest : public testing::Test {
 protected:
  // The result of a function with this body. Its arguments are a, b and c.
  template <class... Arguments>
  Value Do(const std::string& body, const Arguments&... arguments) {
    // Defines the function anew for each call. The body starts on the first line of the chunk, so
    // errors in short bodies are reported at "test.lua:1". Arguments that are not given are nil in
    // the script.
    lua.Run("function test(a, b, c) " + body + " end", "test.lua");
    return LuaState::Call(lua.Find("test"), arguments...);
  }
  template <class... Arguments>
  std::string ErrorOf(const std::string& body, const Arguments&... arguments) {
    // Catches just ScriptError; another exception passes through and fails the test.
    try {
      Do(body, arguments...);
    } catch (const ScriptError& error) {
      return error.what();
    }
    return "no error";
  }

  // Members are destroyed in reverse order, so the fixture lets go of its room before the state is
  // closed.
  LuaState lua;
  std::shared_ptr<Room> room = std::make_shared<Room>();
};

TEST_F(LuaStateTest, AddsAndComparesWhatHasTheOperations) {
  // The sum is (3 + 1, 4 + 1). Both the addition and the comparison go to the registered
  // operations; there is none for subtraction, so that is an error.
  EXPECT_EQ(Do("return House.Cell(3, 4) + House.Cell(1, 1) == House.Cell(4, 5)").To<bool>(), true);
  EXPECT_EQ(Do("return House.Cell(3, 4) == House.Cell(4, 3)").To<bool>(), false);
  EXPECT_NE(ErrorOf("return House.Cell(3, 4) - House.Cell(1, 1)"), "no error");
}

TEST_F(LuaStateTest, CutsOffScriptsThatNeverEnd) {
  // The bodies try to run forever in different ways: by catching the error that should stop them,
  // inside coroutines, in metamethods and closing hooks, and within a single library call such as
  // a pattern match or a sort, where the interpreter executes no further instruction that could be
  // counted.
  for (const char* body :
       {"while true do pcall(function() while true do end end) end",
        "local function spin() while true do end end xpcall(spin, spin) spin()",
        "coroutine.wrap(function() while true do end end)()",
        // where Lua counts nothing
        "coroutine.wrap(function() local x <close> = setmetatable({}, {__close = function() while "
        "true do end end}) while true do end end)()",
        "getmetatable('').__tostring = function() while true do end end while true do end",
        // within one instruction
        "table.move({}, 1, math.maxinteger - 1, 2)",
        "table.concat(setmetatable({}, {__index = table.concat}), '', 1, 1 << 60)",
        "('').rep('', math.maxinteger)", "('a'):rep(200000):find(('.-'):rep(20) .. 'b')",
        "('a'):rep(3000):match('^(a*)%w*[^b]-a?(%1)()%f[b]')", "('a'):rep(200000):gsub('a*b', '')",
        "('^a'):rep(5000):gmatch('^.*.*.*b')", "local s = ('('):rep(200000) s:match('%b()')",
        "('a'):rep(1 << 20):find(('a'):rep(1 << 19) .. 'b', 1, true)",
        "local s = ('a'):rep(1 << 24) while true do pcall(s.upper, s) end",
        "('a'):rep(1 << 20):gsub('[' .. ('b'):rep(1 << 16) .. ']-', '')",
        "('a'):rep(1 << 20):gsub('%f[' .. ('b'):rep(1 << 16) .. ']', '')",
        "local s, t = ('a'):rep(1 << 23), {} for i = 1, 9999 do t[i] = i % 2 == 0 and s or s .. "
        "'b' "
        "if i > 2 then t[i] = t[i - 2] end end table.sort(t)",
        "local function nest() while true do pcall(coroutine.wrap(nest)) end end nest()"}) {
    EXPECT_THAT(ErrorOf(body), HasSubstr("takes too long")) << body;
    // After each cut the same state must work again, with time enough for an ordinary loop.
    EXPECT_EQ(Do("for i = 1, 100000 do end return 1"), Value(1));
  }
  EXPECT_THAT(ErrorOf("setmetatable({}, {__gc = print})"), HasSubstr("no finalizers"));
  // The length is 0 when first asked for and 1 << 60 from then on, so one early look at it proves
  // nothing.
  EXPECT_THAT(ErrorOf("local n = 0 table.insert(setmetatable({}, {__len = function() "
                      "n = n + 1 return n == 1 and 0 or 1 << 60 end}), 1, 1)"),
              HasSubstr("__len"));
}

TEST_F(LuaStateTest, HasOnlySoMuchTimeInAFrame) {
  const std::function<void(bool)> workAMinute = [](bool letsAFramePass) {
    // Moves the recorded start back by a minute of processor time, so the time seems used up
    // without the test having to wait.
    script::Core::asking->start -= 60 * CLOCKS_PER_SEC;
    // Advancing by 0 begins a new frame without game time passing, and with it a new allowance.
    if (letsAFramePass) Clock::Advance(0);
  };
  // The loop after the call gives the time check a chance to act once the minute is gone.
  const std::string body = "a(b) for i = 1, 10000 do end return 1";
  EXPECT_EQ(Do(body, workAMinute, true), Value(1));
  EXPECT_THAT(ErrorOf(body, workAMinute, false), HasSubstr("takes too long"));
}

TEST_F(LuaStateTest, AScriptReadsACellAndFillsARecord) {
  auto report = std::make_shared<Report>();
  // Lists do not grow by assignment, so the two places that the script's loop fills must exist
  // beforehand; the third value comes through Add.
  report->rates.resize(2);
  // cells[1] is the second cell, (3, 4). The id is 2^53 + 1, which a double cannot hold, so it
  // shows that integers cross whole. Raising b.place.x must change the record itself and not a
  // copy: 3 becomes 4.
  Do(R"(
    local cell = a.cells[1]
    b.enabled = cell.x == 3
    b.id = 9007199254740993
    b.note = "cell " .. cell.y
    b.place = House.Cell(cell.x, House.Way.South)
    b.place.x = b.place.x + 1
    for i = 0, #b.rates - 1 do b.rates[i] = i + 0.5 end
    b.rates:Add(a.count)
  )",
     room, report);
  EXPECT_TRUE(report->enabled);
  EXPECT_EQ(report->id, 9007199254740993);
  EXPECT_EQ(report->note, "cell 4");
  EXPECT_EQ(report->place.x, 4);
  EXPECT_EQ(report->place.y, 7);
  EXPECT_THAT(report->rates, ElementsAre(0.5f, 1.5f, 3.f));
}

TEST_F(LuaStateTest, AScriptSubscribesToAStreamAndIsCalledBack) {
  Subject<std::shared_ptr<Cell>> subject;
  // The script keeps its subscription in a global and returns the other stream, to show that a
  // stream also finds its way back to C++.
  Stream<int> changed = Do(R"(
    seen = 0
    subscription = a:Subscribe(
      function(cell) seen = seen + cell.x cell.x = 0 end,
      function(text) seen = text end,
      function() seen = seen + 100 end)
    return b
  )",
                           subject.AsStream(), Stream<int>::Of(5))
                            .To<Stream<int>>();
  auto cell = std::make_shared<Cell>(7, 0);
  subject.Emit(cell);
  // The script got the shared cell itself, so its x is 0 here too, while seen already holds the 7.
  EXPECT_EQ(cell->x, 0);
  EXPECT_EQ(lua.Find("seen"), Value(7));
  subject.Complete();
  // Completing adds 100 to the 7 and ends the subscription.
  EXPECT_EQ(lua.Find("seen"), Value(107));
  EXPECT_EQ(Do("return subscription:IsOver()"), Value(true));

  int got = 0;
  changed.Subscribe([&](int value) { got = value; });
  EXPECT_EQ(got, 5);
}

TEST_F(LuaStateTest, ClassesHaveConstructorsStaticMembersAndInheritance) {
  EXPECT_EQ(Do("return House.Room.Opposite(House.Way.North)"), Value(Way::South));
  // The script writes the static member of the C++ class, so the new value stays for tests that
  // run later.
  EXPECT_EQ(Do("House.Room.count = House.Room.count + 1 return House.Room.count"), Value(4));
  EXPECT_EQ(Do("return House.Room.Report().id"), Value(0));
  // The room is a BigRoom, but Sum comes from its base class: 1 * 10 + 2.
  EXPECT_EQ(Do("return a:Sum{1, 2}", std::make_shared<BigRoom>()), Value(12));
  // What is not listed for scripts can only be handed on.
  auto secret = std::make_shared<Secret>();
  EXPECT_EQ(Do("return a", secret).To<Secret*>(), secret.get());
  EXPECT_THAT(ErrorOf("return a.code", secret), HasSubstr("House.Secret has no member code"));
  EXPECT_TRUE(Do("return House.Secret").IsNone());
}

TEST_F(LuaStateTest, TheSameThingIsTheSameValue) {
  // Uses four kinds of things as table keys: an object, its list, an element of that list and a
  // shared element.
  Do("kept = {[a] = 1, [a.cells] = 2, [a.cells[0]] = 3, [a.doors[0]] = 4}", room);
  // The same things come in by other ways, the room as a bare pointer, and must hit the same keys:
  // 1 + 20 + 300 + 4000.
  EXPECT_EQ(Do("return kept[a] + kept[a.cells] * 10 + kept[a.cells[0]] * 100 + kept[b] * 1000",
               room.get(), room->doors[0]),
            Value(4321));
  EXPECT_TRUE(Do("return kept[a.cells[1]]", room).IsNone());

  // Scripts keep a thing alive as long as they need it, and no longer.
  std::weak_ptr<Room> weak = room;
  room.reset();
  // The table in the script is now what holds the room.
  EXPECT_FALSE(weak.expired());
  // Lua frees an object with a finalizer in the cycle after the one that finalized it, hence two
  // collections.
  Do("kept = nil collectgarbage() collectgarbage()");
  EXPECT_TRUE(weak.expired());
}

TEST_F(LuaStateTest, ListsCountFromZeroAndMapsGoByKey) {
  // Removing key 4 while the walk stands on it must not make the walk miss 7. Afterwards 9, 7 and
  // 1 are left, which gives the 3 before "nil".
  EXPECT_EQ(Do(R"(
    local all = ""
    for i, cell in pairs(a.cells) do all = all .. i .. "=" .. cell.x .. " " end
    for key, name in pairs(a.names) do
      all = all .. key .. "=" .. name .. " "
      if key == 4 then a.names[key] = nil end
    end
    a.names[1] = "one"
    a.heights[1][0] = 8
    a.size[1] = a.size[0]
    return all .. #a.names .. tostring(a.names[4])
  )",
               room),
            Value("0=1 1=3 9=nine 4=four 7=seven 3nil"));
  EXPECT_EQ(room->names.at(1), "one");
  EXPECT_EQ(room->heights[1][0], 8);
  EXPECT_EQ(room->size[1], 5);
  // From {0, 1}, the insertion gives 0, 5, 1, the removal 5, 1 and the addition 5, 1, 9.
  EXPECT_EQ(Do(R"(
    local list = a.heights[0]
    list:Insert(1, 5) list:RemoveAt(0) list:Add(9)
    return table.concat(list:ToTable(), ",")
  )",
               room),
            Value("5,1,9"));
  // Indexes must lie inside the list, and -1 does not count from the end. An array of fixed size
  // cannot grow, 0/0 is not a number and no key, and the list of doors takes no nil.
  for (const char* body : {"return a.cells[2]", "return a.cells[-1]", "a.cells[2] = a.cells[0]",
                           "a.size:Add(1)", "a.cells:RemoveAt(2)", "return a.cells.Add(1)",
                           "House.Room[0/0] = 1", "a.doors:Add(nil)", "a.doors[0] = nil"}) {
    EXPECT_NE(ErrorOf(body, room), "no error") << body;
  }
}

TEST_F(LuaStateTest, AnElementIsFoundAgainWhenItsListHasMoved) {
  Do("kept = a.cells[0] row = a.heights[1]", room);
  // A hundred additions make the vectors move their elements to new memory, so an address
  // remembered from before would be stale.
  for (int i = 0; i < 100; ++i) {
    room->cells.emplace_back(i, i);
    room->heights.push_back({i});
  }
  // The kept cell still equals the first one, and row is still {2, 3}, whose index 1 holds 3.
  EXPECT_EQ(Do("kept.x = 50 return kept == a.cells[0] and row[1]", room), Value(3));
  EXPECT_EQ(room->cells[0].x, 50);
  room->cells.clear();
  // With the list emptied, the index is checked at the moment of use and gives an error.
  EXPECT_THAT(ErrorOf("return kept.x"), HasSubstr("outside a list of 0"));
}

TEST_F(LuaStateTest, TheArgumentsChooseTheOverload) {
  // A whole number, a real one and a text with a digit each go to their own form; the text '7' is
  // not turned into a number.
  const std::pair<const char*, const char*> cases[] = {
      {"7", "integer 7"}, {"7.5", "real"}, {"'7'", "text 7"}, {"House.Cell(4, 0)", "cell 4"},
      {"1, 2", "two"},
  };
  for (auto [arguments, expected] : cases) {
    EXPECT_EQ(Do("return a:Put(" + std::string(arguments) + ")", room), Value(expected));
  }
  EXPECT_THAT(ErrorOf("a:Put(1, 2, 3)", room), HasSubstr("test.lua:1: no form of House.Room.Put"));
  // With a dot the number takes the place of the object, and the message points to the colon.
  EXPECT_THAT(ErrorOf("a.Put(1)", room), HasSubstr("call it with ':'"));
}

TEST_F(LuaStateTest, TablesBecomeListsAndMaps) {
  EXPECT_EQ(Do("return a:Sum{4, 5, 6}", room), Value(456));
  // The entries arrive by key, not in the order in which the table was written.
  EXPECT_EQ(Do("return a:Join{b = 2, a = 1, c = 3}", room), Value("a1b2c3"));
  EXPECT_NE(ErrorOf("a:Sum{1, 'x'}", room), "no error");
  EXPECT_THAT(Do("return {{1, 2}, {3}}").To<std::vector<std::vector<int>>>(),
              ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
  // A list of Value takes elements of any kind side by side: a number, a text, a table and a
  // function.
  Value mixed = Do("return {1, 'two', {3}, print}");
  auto values = mixed.To<std::vector<Value>>();
  ASSERT_EQ(values.size(), 4u);
  EXPECT_EQ(values[1], Value("two"));
  // The same index means two things here: a is a C++ list, counted from zero, so a[1] is "two",
  // while b is a Lua table, whose first element is b[1].
  EXPECT_EQ(Do("return a[1] .. b[1]", values, values[2]), Value("two3"));
}

TEST_F(LuaStateTest, FunctionsGoBothWays) {
  // The counter n lives in the script between the calls from C++: 1 * 1 + 3 * 2 is 7.
  EXPECT_EQ(
      Do("local n = 0 return a:Each(function(cell) n = n + 1 cell.y = 0 return cell.x * n end)",
         room),
      Value(7));
  EXPECT_EQ(room->cells[1].y, 0);
  // Calls into C++ and back also work inside a coroutine, before and after a yield. The first
  // result is 1 + 3, the second 1 + 1, which makes 4 * 10 + 2.
  EXPECT_EQ(Do(R"(
    local each = coroutine.wrap(function()
      coroutine.yield(a:Each(function(cell) return cell.x end))
      return a:Each(function(cell) return 1 end)
    end)
    return each() * 10 + each()
  )",
               room),
            Value(42));
  // What is lent for a call is gone after it.
  Do("a:Each(function(cell) kept = cell return 0 end)", room);
  // The cell came as an argument for the length of a call. Unlike one fetched from a.cells, it
  // cannot be looked up again later.
  EXPECT_THAT(ErrorOf("return kept.x"), HasSubstr("missing reference"));
  Do("a.rule = function(x) return x * 2 end", room);
  EXPECT_EQ(room->rule(21), 42);
  // The rule is a Lua function that went through a C++ field, and b is a C++ function: 8 + 4.
  EXPECT_EQ(Do("return a.rule(4) + b(3)", room, std::function([](int x) { return x + 1; })),
            Value(12));
  // A function that passes through C++ comes back as the same function, not as a wrapper around
  // it.
  EXPECT_EQ(Do("f = function() end return f == a(f)", std::function([](Value f) { return f; })),
            Value(true));
}

TEST_F(LuaStateTest, ErrorsCrossTheBorderAndNothingIsLeftBehind) {
  int alive = Room::alive;
  // pcall gets the method and the room separately, since a colon call would run before pcall could
  // guard it.
  EXPECT_EQ(Do("local ok, text = pcall(a.Fail, a) return text", room), Value("the room is closed"));
  EXPECT_EQ(Room::alive, alive);

  // Through C++ and out again, with the value that was raised.
  EXPECT_EQ(Do(R"(
    local ok, raised = pcall(a.Each, a, function() error{code = 5} end)
    return raised.code
  )",
               room),
            Value(5));
  // The message names the place of the call, and the stack of the script is added to it.
  std::string text = ErrorOf("local function inner() a:Fail() end inner()", room);
  EXPECT_THAT(text, HasSubstr("test.lua:1: the room is closed"));
  EXPECT_THAT(text, HasSubstr("in local 'inner'"));
  EXPECT_THROW(lua.Run("x = = 1", "bad.lua"), ScriptError);
  // The three bytes before the code must be skipped, or they would be a syntax error.
  lua.Run("\xEF\xBB\xBFx = 1", "saved with a byte order mark.lua");
  // The function is kept in C++ and called when no script is running; its error then arrives as an
  // exception.
  Do("a.rule = function() error('no') end", room);
  EXPECT_THROW(room->rule(1), ScriptError);
}

TEST_F(LuaStateTest, DestroyedObjectsAreNilAndCannotBeUsed) {
  SceneObject* object = SceneObject::Create("Lamp");
  Ref<Lamp> lamp = &object->Add<Lamp>();
  Do("kept = a kept:Switch(true)", lamp);
  EXPECT_EQ(lamp->light, 10);
  object->SurviveSceneLoads();
  // A script may not destroy an object that survives scene loads. C++ code still can, as a few
  // lines below.
  EXPECT_THAT(ErrorOf("a:DestroyNow()", object), HasSubstr("cannot be destroyed"));
  Do("a.doors:Add(kept.place) a.doors[0] = kept.place", room);
  // The product is 1 only if both counts are 1, so the two pointers share their count neither with
  // each other nor with the script.
  EXPECT_EQ(room->doors[0].use_count() * room->doors[1].use_count(), 1) << "they end with the lamp";
  object->DestroyNow();
  // A dead Ref becomes nil when it is handed over. The value that the script already kept is no
  // nil, but using it is an error.
  EXPECT_EQ(Do("return a == nil", lamp), Value(true));
  EXPECT_THAT(ErrorOf("kept.light = 1"), HasSubstr("missing reference"));
  EXPECT_THAT(ErrorOf("kept:Switch(true)"), HasSubstr("missing reference"));
  // This fixture does not clear the scenes itself, so tests that create objects do it at their
  // end.
  Scenes::Clear();
}

TEST_F(LuaStateTest, AKeptListKnowsWhichOfItsObjectsAreGone) {
  SceneObject* house = SceneObject::Create("House");
  const std::vector<SceneObject*> rooms = {SceneObject::Create("A", house),
                                           SceneObject::Create("B", house)};
  const std::function count = [](const std::vector<SceneObject*>& some) { return some.size(); };
  Do("kept = a", rooms);
  // The parts are the length 2, the name A, the 2 objects counted in C++ and the 1 of a table made
  // in the script.
  EXPECT_EQ(Do("return #kept .. kept[0].name .. a(kept) .. a{kept[1]}", count), Value("2A21"));
  rooms[0]->DestroyNow();
  // The list keeps its length and its places: index 0 reads as nil and B stays at index 1. Handed
  // back to C++, it holds just the object that is left.
  EXPECT_EQ(Do("return #kept .. tostring(kept[0]) .. kept[1].name .. a(kept)", count),
            Value("2nilB1"));
  Scenes::Clear();
}

TEST_F(LuaStateTest, ScriptsUseTheEnginesOwnClasses) {
  SceneObject* object = SceneObject::Create("Lamp");
  object->Add<Lamp>();
  // The lamp is switched to 10 and goes through the preferences; the missing "dark" gives its
  // default 5, so the key becomes 15. Asking for IntList shows that a known class that is no
  // component of the object gives nil.
  Value names = Do(R"(
    local lamp = a:GetComponent("House.Lamp")
    lamp:Switch(true)
    lamp.owner.active = false
    assert(a:GetComponent("IntList") == nil)
    Preferences.SetInt("light", lamp.light)
    local numbers, names = IntList(), IntTextMap()
    numbers:Add(Preferences.GetInt("light") + Preferences.GetInt("dark", 5))
    names[numbers[0]] = a.name
    return names
  )",
                   object);
  using Names = tsl::ordered_map<int, std::string, NumberHash, std::equal_to<>>;
  EXPECT_EQ(names.To<Names>().at(15), "Lamp");
  EXPECT_FALSE(object->IsActive());
  Scenes::Clear();
}

TEST_F(LuaStateTest, LayoutsCallsByNameAndScriptsUseOneRegistration) {
  // The layout sets 7, then a call by name switches the lamp to 10. The script reads both through
  // the one registration of Lamp.
  SceneObject* object = Layout::ReadTemplate("object Lamp\n  House.Lamp\n    light: 7\n", "", {});
  const auto light = [&] { return Do("return a:GetComponent('House.Lamp').light", object); };
  EXPECT_EQ(light(), Value(7));
  Send(*object, "Switch", true);
  EXPECT_EQ(light(), Value(10));
  object->DestroyNow();
}

TEST_F(LuaStateTest, FindsNamesAndReadsTables) {
  // Greet is not in the inner table itself but is found through its metatable, so looking up a
  // dotted name has to follow __index.
  lua.Run(R"(
    Base = {} Base.__index = Base
    function Base.Greet(self, name) return self.word .. name, "second" end
    Hooks = {Inner = {Base = setmetatable({word = "hello "}, Base)}, number = 5}
  )",
          "hooks.lua");
  EXPECT_TRUE(lua.HasFunction("Hooks.Inner.Base.Greet"));
  // What exists but cannot be called does not count as a function, and going on past a number or a
  // missing table answers false without an error.
  for (const char* name : {"Hooks.number", "Hooks.number.x", "Hooks.None.x", "Hooks", "None", ""}) {
    EXPECT_FALSE(lua.HasFunction(name)) << name;
  }
  auto table = lua.Find("Hooks.Inner.Base").To<std::shared_ptr<LuaTable>>();
  EXPECT_EQ(table->Get("word"), Value("hello "));
  // There is no colon on this side, so the table is passed as self. Greet returns two values and
  // the call gives the first.
  EXPECT_EQ(LuaState::Call(table->Get("Greet"), table, "you"), Value("hello you"));
  EXPECT_THROW(lua.Find("Hooks.number").To<std::shared_ptr<LuaTable>>(), ConversionError);

  Value thread = Do("return coroutine.create(function() coroutine.yield() end)");
  // The coroutine goes to C++ and back and is still the same one: resumed once, it waits at its
  // yield.
  EXPECT_EQ(Do("coroutine.resume(a) return coroutine.status(a)", thread), Value("suspended"));
}

TEST_F(LuaStateTest, ScriptsGetOnlyWhatIsSafe) {
  for (const char* name : {"io", "debug", "package", "require", "dofile", "loadfile", "os.exit",
                           "os.execute", "os.remove", "os.getenv"}) {
    EXPECT_TRUE(lua.Find(name).IsNone()) << name;
  }
  // Compiled chunks are refused even when the script asks for that mode, while source text still
  // loads, with an environment of its own.
  EXPECT_EQ(Do("return load(string.dump(function() end), 'x', 'b')"), Value());
  EXPECT_EQ(Do("return load('return x', 'x', 'bt', {x = 3})()"), Value(3));
  EXPECT_EQ(Do("return getmetatable(a)", room), Value(false));
  EXPECT_THAT(ErrorOf("return #string.rep('x', 1 << 30)"), HasSubstr("not enough memory"));
  // The recursion passes through C++ at each level, so it must end in an error before the native
  // stack runs out. The next line shows that the state still works.
  EXPECT_NE(ErrorOf("function f() return a:Each(f) end f()", room), "no error");
  EXPECT_EQ(Do("return 1"), Value(1));

  // Called on the class and not on lua. From here on the withheld word reaches scripts as three
  // stars, both in arguments and in the text of errors.
  LuaState::Withhold("K3Y");
  const std::function fail = [](const std::string& why) { throw Error(why + " K3Y"); };
  EXPECT_EQ(Do("return a .. #a", "Your id: K3Y"), Value("Your id: ***12"));
  EXPECT_THAT(Do("return select(2, pcall(a, 'no'))", fail).ToText(), HasSubstr("no ***"));

  // The first number is the start of Unix time in ticks of 100 nanoseconds, so 50 million more are
  // 5 seconds.
  Clock::SetUtcNowTicks(621'355'968'000'000'000 + 50'000'000);
  EXPECT_EQ(Do("return os.time()"), Value(5));
  EXPECT_EQ(Do("return os.date('!%S')"), Value("05"));
  Clock::Reset();
}

TEST_F(LuaStateTest, TablesAreWalkedInTheOrderOfTheirKeys) {
  // Numbers come first in rising order, then texts by the alphabet; plain Lua leaves this order
  // open. Clearing the present key during the walk is allowed, so next finds nothing at the end.
  EXPECT_EQ(Do(R"(
    local all = ""
    local t = {d = 1, c = 1, [20] = 1, [3] = 1, a = 1, [1.5] = 1, b = 1}
    for key in pairs(t) do all = all .. key .. " " t[key] = nil end
    for i, v in pairs{5, 6} do all = all .. i .. v end
    return all .. tostring(next(t))
  )"),
            Value("1.5 3 20 a b c d 1526nil"));
}

TEST(LuaStateLife, WhatOutlivesTheStateIsHarmless) {
  // Declared outside the block so that both values outlive the state they came from.
  Value function, table;
  {
    LuaState lua;
    lua.Run("function f() end t = {1}", "x.lua");
    function = lua.Find("f");
    table = lua.Find("t");
    auto room = std::make_shared<Room>();
    // Makes a circle: the script keeps the room, and the room keeps a function of the script.
    // Closing the state has to cope with it.
    lua.Run("function g(room) kept = room room.rule = function() return kept end end", "x.lua");
    LuaState::Call(lua.Find("g"), room);
  }
  // With the state gone, use of its values ends in an Error and must not touch the closed state.
  EXPECT_THROW(LuaState::Call(function), Error);
  EXPECT_THROW(table.To<std::vector<int>>(), Error);
}

}  // namespace
