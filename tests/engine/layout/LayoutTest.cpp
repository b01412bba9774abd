/*
 * Checks how layout text becomes object trees and how such trees are copied. Reading builds
 * objects, fields and references but wakes nothing; Assembly::Enter puts the trees into the scene,
 * and that is when OnAwake runs. The cooks note their calls in one static string, which the tests
 * compare in order. Trees that were read and not entered stay with the fixture, which destroys
 * them at the end.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/layout/Assembly.h"
#include "engine/layout/Copy.h"
#include "engine/layout/Layout.h"
#include "engine/object/Handlers.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"

using namespace engine;

namespace {

enum class Taste { Sweet, Sour };

// In a list, a pot is written either on one line with its values in the order of Fields, so "5
// Label" is amount 5 and place Label, or as an indented block of named fields.
struct Pot {
  int amount = 1;
  Ref<SceneObject> place;
};

struct Picture {};

class Cook : public Component {
 public:
  bool busy = false;
  int16_t small = 0;
  float speed = 1;
  std::string words;
  Taste taste = Taste::Sweet;
  Vector3 size{1, 1, 1};
  Colour colour;
  std::vector<int> numbers;
  std::vector<std::string> names;
  std::vector<Pot> pots;
  Ref<SceneObject> target;
  Ref<Cook> helper;
  std::shared_ptr<Picture> picture;
  Handlers clicked;

  // The text reaches heat through this getter and its setter by way of Property, so the field
  // itself can stay private.
  float Heat() const { return heat_; }
  void SetHeat(float heat) { heat_ = heat; }
  void Serve(int number) { served += std::to_string(number) + " "; }
  void Stop() { served += "stop "; }
  void OnAwake() override { served += "awake:" + words + " "; }

  static inline std::string served;

 private:
  float heat_ = 0;
};

bool RegisterKitchen() {
  RegisterEngine();
  Registry::Enumeration<Taste>("Taste").Entry("Sweet", Taste::Sweet).Entry("Sour", Taste::Sour);
  Registry::Class<Pot>("Pot").Fields<&Pot::amount, &Pot::place>();
  Registry::Class<Cook, Component>("Kitchen.Cook")
      .Fields<&Cook::busy, &Cook::small, &Cook::speed, &Cook::words, &Cook::taste, &Cook::size,
              &Cook::colour, &Cook::numbers, &Cook::names, &Cook::pots, &Cook::target,
              &Cook::helper, &Cook::picture, &Cook::clicked>()
      .Property<&Cook::Heat, &Cook::SetHeat>("heat")
      .Operations<&Cook::Serve, &Cook::Stop>();
  return true;
}

// Initialising this constant registers the classes before the tests run; without it the reader
// would not know Kitchen.Cook.
const bool registered = RegisterKitchen();

// The helper names an object that comes later, so it cannot be resolved until that object has been
// read. In this raw string the \n in words is a backslash and an n, which the reader turns into a
// line break. The second cook is disabled and is still woken on entering.
constexpr std::string_view kKitchen = R"(
# Two cooks and their pots
object Panel(Kitchen)
  position: 0 80
  scale: 2
  rotation: 90
  layer: 8
  Kitchen.Cook
    busy: yes
    small: -5
    speed: 2.5
    words: Hello: "you"\n[3]
    taste: Sour
    size: 3 4
    colour: FF0000
    numbers: 1 2 3
    names:
      - salt: fine
      - "  pepper "
    pots:
      - 5 Label
      -
        amount: 7
        place: Stove/Label
    target: Label
    helper: Second Cook
    picture: Pictures/Soup
    heat: 9
    clicked -> Serve 3 on Second Cook
    clicked -> Stop
  object Stove
    active: no
    object Label
  object Label
object Second Cook
  Kitchen.Cook
    enabled: no
    words: two
    target: Panel(Kitchen)/Label
)";

class LayoutTest : public testing::Test {
 protected:
  void SetUp() override { Cook::served.clear(); }
  void TearDown() override {
    for (SceneObject* tree : trees) tree->DestroyNow();
    Scenes::Clear();
  }

  // The last argument looks up names of things outside the text. An empty Value means not found
  // and ends as the error "nothing that fits is named". If Layout::Read throws, trees keeps its
  // former value.
  void Read(std::string_view text) {
    trees = Layout::Read(text, "kitchen", [this](const ClassInfo&, std::string_view name) {
      return name == "Pictures/Soup" ? Value(soup) : Value();
    });
  }
  // Empties trees while handing them over, so that TearDown does not destroy what is in the scene
  // by then.
  void Enter() { Assembly::Enter(std::exchange(trees, {})); }

  std::vector<SceneObject*> trees;
  std::shared_ptr<Picture> soup = std::make_shared<Picture>();
};

TEST_F(LayoutTest, ReadsObjectsComponentsAndFields) {
  Read(kKitchen);
  ASSERT_EQ(trees.size(), 2u);
  SceneObject& panel = *trees[0];
  const Cook& cook = *panel.Get<Cook>();
  EXPECT_EQ(panel.name, "Panel(Kitchen)");
  // Values left out keep their default: 0 80 gives z 0, and a size of 3 4 keeps the 1 that Cook
  // sets. A lone number for scale counts for all three axes.
  EXPECT_EQ(panel.LocalPosition(), (Vector3{0, 80, 0}));
  EXPECT_EQ(panel.LocalScale(), (Vector3{2, 2, 2}));
  EXPECT_NEAR(panel.LocalRotation().EulerAngles().z, 90, 1e-3);
  EXPECT_EQ(panel.layer, 8);
  // Stove/Label has no layer of its own and takes the 8 of the panel.
  EXPECT_EQ(panel.Find("Stove/Label")->layer, 8);
  EXPECT_TRUE(cook.busy);
  EXPECT_EQ(cook.small, -5);
  EXPECT_EQ(cook.speed, 2.5f);
  EXPECT_EQ(cook.words, "Hello: \"you\"\n[3]");
  EXPECT_EQ(cook.taste, Taste::Sour);
  EXPECT_EQ(cook.size, (Vector3{3, 4, 1}));
  EXPECT_EQ(cook.colour, (Colour{1, 0, 0, 1}));
  EXPECT_EQ(cook.numbers, (std::vector<int>{1, 2, 3}));
  EXPECT_EQ(cook.names, (std::vector<std::string>{"salt: fine", "  pepper "}));
  ASSERT_EQ(cook.pots.size(), 2u);
  EXPECT_EQ(cook.pots[0].amount, 5);
  EXPECT_EQ(cook.pots[1].amount, 7);
  EXPECT_EQ(cook.pots[1].place, panel.Find("Stove/Label"));
  EXPECT_EQ(cook.target, panel.Find("Stove/Label"));  // the first one below
  EXPECT_EQ(cook.helper, trees[1]->Get<Cook>());
  EXPECT_EQ(cook.picture, soup);
  EXPECT_EQ(cook.Heat(), 9);
  // This path names the direct child, while the plain word Label above was searched depth first
  // and met Stove/Label.
  EXPECT_EQ(trees[1]->Get<Cook>()->target, panel.Find("Label"));
  EXPECT_EQ(Cook::served, "");

  Enter();
  EXPECT_EQ(Cook::served, "awake:Hello: \"you\"\n[3] awake:two ");
  Cook::served.clear();
  cook.clicked.Call("click", panel);
  // The bindings run in the order of the text, and the 3 reaches Serve on the other cook as a
  // number.
  EXPECT_EQ(Cook::served, "3 stop ");
}

TEST_F(LayoutTest, NamesFileLineAndWordOfEveryError) {
  // The reader goes on after a mistake and throws once, with one line per error, so these texts
  // hold two or three mistakes. In the last one, four spaces set the depth below A, and two then
  // fit neither that nor the top level.
  const struct {
    const char* text;
    const char* error;
  } cases[] = {
      {"object A\n  Kitchen.Cok\n  Taste\n",
       "kitchen:2: unknown class \"Kitchen.Cok\"\nkitchen:3: \"Taste\" is no component"},
      {"object A\n  Kitchen.Cook\n    sped: 1\n    speed: fast\n",
       "kitchen:3: Kitchen.Cook has no field \"sped\"\nkitchen:4: \"fast\" is no number"},
      {"object A\n  Kitchen.Cook\n    clicked -> Sing\n    clicked -> Stop on B\n",
       "kitchen:3: A has no operation \"Sing\"\nkitchen:4: nothing that fits is named \"B\""},
      {"object A\n  Kitchen.Cook\n    helper: A/B\n    picture: Pictures/Tea\n    taste: Salty\n",
       "kitchen:3: nothing that fits is named \"A/B\"\n"
       "kitchen:4: nothing that fits is named \"Pictures/Tea\"\n"
       "kitchen:5: unknown word \"Salty\"; there are Sweet, Sour"},
      {"object A\n  Kitchen.Cook\n    small: 70000\n    size: 1 2 3 4\n    busy: maybe\n",
       "kitchen:3: \"70000\" is too large\nkitchen:4: too many values: \"4\"\n"
       "kitchen:5: \"maybe\" is neither yes nor no"},
      {"object A\n    layer: 1\n  layer: 2\nthing\n",
       "kitchen:3: indented unlike the lines above\n"
       "kitchen:4: \"object\" and a name are needed here"},
  };
  for (const auto& one : cases) {
    try {
      Read(one.text);
      ADD_FAILURE() << "no error: " << one.text;
    } catch (const TextError& error) {
      EXPECT_STREQ(error.what(), one.error);
    }
  }
}

// Damaged text has to end in trees or in a TextError; another kind of exception fails the test.
TEST_F(LayoutTest, DamagedTextsAreReadOrRefused) {
  std::string text(kKitchen);
  auto read = [&](std::string_view damaged) {
    try {
      Read(damaged);
      // Trees that could be read are destroyed at once, and the exchange keeps TearDown from
      // meeting them again.
      for (SceneObject* tree : std::exchange(trees, {})) tree->DestroyNow();
    } catch (const TextError&) {
    }
  };
  for (size_t length = 0; length < text.size(); ++length) read(text.substr(0, length));
  // The fixed seed makes each run damage the same places.
  uint32_t random = 1;
  for (int i = 0; i < 2000; ++i) {
    std::string damaged = text;
    for (int change = 0; change < 3; ++change) {
      random = random * 1664525 + 1013904223;
      // The top three bits give 0 to 7, and index 7 is the terminating null of the literal, so
      // null bytes get into the text too. The lowest bits are left out because they repeat quickly
      // in a generator of this kind.
      damaged[(random >> 8) % damaged.size()] = " \n:->\"0"[random >> 29];
    }
    read(damaged);
  }
  read(std::string(100000, ' ') + "object A");
}

TEST_F(LayoutTest, ATreeMovesWithTheParentThatItEnters) {
  SceneObject* parent = SceneObject::Create("Parent");
  parent->SetLocalPosition({10, 0, 0});
  SceneObject* tree = &Assembly::NewObject("Tree", nullptr);
  tree->SetLocalPosition({1, 0, 0});
  EXPECT_EQ(tree->WorldPosition().x, 1);
  // Entering keeps the local position: 1 below a parent at 10 gives 11 in the world.
  Assembly::Enter({&tree, 1}, parent);
  EXPECT_EQ(tree->WorldPosition().x, 11);
}

// --- copies ---

TEST_F(LayoutTest, ACopyHasItsOwnReferencesAndTheBindingsOfTheLayout) {
  Read(kKitchen);
  SceneObject& panel = *trees[0];
  // Added by code and not by the text, so the copy goes without it: its call below gives "3 stop "
  // and no "added ".
  panel.Get<Cook>()->clicked.Add([] { Cook::served += "added "; });
  SceneObject* parent = SceneObject::Create("Parent");
  // The parent is in the scene, so the copy wakes at once, while the panel has only been read and
  // stays silent.
  SceneObject& copy = Copy(panel, parent);
  EXPECT_EQ(Cook::served, "awake:Hello: \"you\"\n[3] ");
  EXPECT_EQ(copy.name, "Panel(Kitchen)(Clone)");
  EXPECT_EQ(copy.Parent(), parent);
  EXPECT_EQ(copy.LocalPosition(), panel.LocalPosition());
  EXPECT_FALSE(copy.Find("Stove")->IsActive());

  const Cook& cook = *copy.Get<Cook>();
  EXPECT_EQ(cook.names, panel.Get<Cook>()->names);
  EXPECT_EQ(cook.Heat(), 9);
  EXPECT_EQ(cook.target, copy.Find("Stove/Label"));
  EXPECT_EQ(cook.pots[1].place, copy.Find("Stove/Label"));
  // References into the copied tree lead to the matching object of the copy; this one leads
  // outside and stays as it is.
  EXPECT_EQ(cook.helper, trees[1]->Get<Cook>());
  Cook::served.clear();
  cook.clicked.Call("click", copy);
  EXPECT_EQ(Cook::served, "3 stop ");
  // Stop names no object and so acts on the component's own. It follows to the copy here, and to
  // parent when the component alone is copied below.
  EXPECT_EQ(cook.clicked.bindings[1].object, &copy);

  Cook& added = static_cast<Cook&>(CopyComponent(*panel.Get<Cook>(), *parent));
  EXPECT_EQ(added.clicked.bindings[1].object, parent);
  EXPECT_EQ(added.words, cook.words);
}

}  // namespace
