/*
 * Registers a few small classes and then reaches their members by name, to check that the registry
 * finds, converts and guards them. RegisterZoo runs while the statics of the program are
 * initialised, so the descriptions are ready before a test starts. The fixture puts a Dog on an
 * inactive object and wraps it in a Reference: Read and Write look a field up in the class
 * description and go through that reference, while Send starts at the object and finds the
 * component itself. Results are compared with the plain C++ members of dog.
 */
#include <gtest/gtest.h>

#include "engine/frame/Frame.h"
#include "engine/object/BaseClasses.h"
#include "engine/object/Calls.h"
#include "engine/object/MemberList.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "tests/support/Expect.h"

using namespace engine;

namespace {

enum class Mood { Calm = 1, Wild = 5 };

struct Prize {
  int amount = 3;
  std::string name = "gold";
};

class Animal : public Component {
 public:
  int legs = 4;
  Mood mood = Mood::Calm;
  // The empty braces make a default Prize, so index 0 holds 3 gold and index 1 holds 5 gem.
  std::vector<Prize> prizes{{}, {5, "gem"}};
  tsl::ordered_map<std::string, int> ages{{"young", 1}};
  Ref<SceneObject> friendOfIt;
  std::string said;
  static inline int count = 2;

  float Weight() const { return weight_; }
  void SetWeight(float weight) { weight_ = weight; }
  // The three forms leave different marks, so the text in said tells which one ran: calls with
  // nothing, "b" and 1 give "?b2".
  void Say() { said += "?"; }
  void Say(const std::string& text) { said += text; }
  void Say(int number) { said += std::to_string(number + 1); }
  // Returns the old amount and raises it afterwards. A prize of 50 gives 50 and then holds 51,
  // which would not show in the list if the argument were a copy.
  int Take(Prize& prize) { return prize.amount++; }
  // The dream is taken by value because the routine goes on in a later frame, when a reference to
  // the caller's text could be dangling.
  Routine Sleep(std::string dream) {
    co_await NextFrame();
    said += dream;
  }
  void Bite() { throw Error("bitten"); }

 private:
  float weight_ = 1.5f;
};

class Dog : public Animal {
 public:
  int age = 1;
};

bool RegisterZoo() {
  RegisterBaseClasses();
  Registry::Enumeration<Mood>("Zoo.Mood").Entry("Calm", Mood::Calm).Entry("Wild", Mood::Wild);
  Registry::Class<Prize>("Zoo.Prize").Fields<&Prize::amount, &Prize::name>();
  // Taking picks one overload, as the bare name would be ambiguous. The forms of Say are
  // registered apart, yet MemberList shows them together at the place of the first.
  Registry::Class<Animal, Component>("Zoo.Animal")
      .Fields<&Animal::legs, &Animal::mood, &Animal::prizes, &Animal::ages, &Animal::friendOfIt,
              &Animal::count>()
      .Property<&Animal::Weight, &Animal::SetWeight>("weight")
      .Operation<Taking<>(&Animal::Say)>("Say")
      .Operation<&Animal::Take>("Take", kOpenToLinks)
      .Operation<Taking<const std::string&>(&Animal::Say)>("Say")
      .Operations<&Animal::Sleep, &Animal::Bite>()
      .Operation<Taking<int>(&Animal::Say)>("Say");
  Registry::Class<Dog, Animal>("Zoo.Animal+Dog").Fields<&Dog::age>();
  return true;
}

const bool registered = RegisterZoo();

class RegistryTest : public testing::Test {
 protected:
  void TearDown() override { Scenes::Clear(); }

  // These members are initialised in the order of their declaration, and dog and self depend on
  // the ones before them.
  SceneObject* object = SceneObject::Create("Kennel", nullptr, false);
  Dog& dog = object->Add<Dog>();
  const ClassInfo& info = *Registry::Find("Zoo.Animal+Dog");
  Reference self = ReferTo(&dog);

  Value Read(const char* field) { return ClassInfo::Read(self, *info.FindField(field)); }
  void Write(const char* field, Value value) {
    ClassInfo::Write(self, *info.FindField(field), value);
  }
};

TEST_F(RegistryTest, ReadsAndWritesFieldsOfTheClassAndItsBase) {
  Write("legs", 3);
  Write("age", 9.0);
  Write("weight", 2.5f);
  // A static field is written through the reference to an instance, but the value lands in the
  // class and stays there after this test.
  Write("count", 8);
  Write("friendOfIt", object);
  EXPECT_EQ(dog.legs, 3);
  EXPECT_EQ(dog.age, 9);
  EXPECT_EQ(Read("weight").To<float>(), 2.5f);
  EXPECT_EQ(Animal::count, 8);
  EXPECT_EQ(Read("friendOfIt").To<SceneObject*>(), object);
  EXPECT_EQ(Read("mood"), Value(Mood::Calm));
  EXPECT_THROW(Write("legs", "three"), ConversionError);
  EXPECT_THROW(Write("friendOfIt", &dog), ConversionError);
  EXPECT_EQ(info.SimpleName(), "Dog");
}

TEST_F(RegistryTest, RecordsListsAndMapsAreReadByReference) {
  Value prizes = Read("prizes");
  const Reference& list = *prizes.AsReference();
  Value second = list.type->list->get(list.pointer, 1, list);
  const Reference& prize = *second.AsReference();
  // The write goes through two references, list and element, and must arrive in the vector of the
  // dog itself.
  ClassInfo::Write(prize, *prize.type->FindField("amount"), 50);
  EXPECT_EQ(dog.prizes[1].amount, 50);
  Value none = Value(&dog);
  EXPECT_EQ(ClassInfo::Call(self, info.FindOperations("Take"), std::span(&second, 1)), Value(50));
  EXPECT_EQ(dog.prizes[1].amount, 51);

  Value ages = Read("ages");
  const Reference& map = *ages.AsReference();
  map.type->map->set(map.pointer, "old", 12);
  EXPECT_EQ(dog.ages["old"], 12);

  // References into the dog die with its object, even the one to an element of its list.
  object->DestroyNow();
  EXPECT_FALSE(list.IsAlive());
  EXPECT_THROW(ClassInfo::Read(prize, *prize.type->FindField("amount")), MissingReference);
}

TEST_F(RegistryTest, SendChoosesTheOverloadAndReachesHiddenObjects) {
  Send(*object, "Say");
  Send(*object, "Say", "b");
  Send(*object, "Say", 1);
  EXPECT_EQ(dog.said, "?b2");
  // A message without a receiver is ignored unless Receiver::Required is given.
  Send(*object, "Sing");
  EXPECT_THROW(Send(*object, "Sing", {}, Receiver::Required), Error);
  // Say was registered without kOpenToLinks, so a link does not reach it although Send does.
  EXPECT_FALSE(SendFromLink(*object, "Say", "x"));
  Ref<SceneObject> gone = object;
  object->DestroyNow();
  EXPECT_THROW(Send(*gone, "Say"), MissingReference);
}

TEST_F(RegistryTest, RoutinesAreStartedByName) {
  Send(*object, "Sleep", "bones");
  EXPECT_EQ(dog.said, "");
  Frame::Run(0.1);
  EXPECT_EQ(dog.said, "bones");
}

TEST_F(RegistryTest, AnErrorComesBackWhenAllReceiversWereCalled) {
  // Both dogs throw. One error comes back to the caller and the other one is logged, hence the
  // count of 1.
  object->Add<Dog>();
  ExpectErrors errors;
  EXPECT_THROW(Send(*object, "Bite"), Error);
  EXPECT_EQ(errors.Count(), 1);  // of the second one
}

TEST_F(RegistryTest, FieldsAreListedWithTheOwnBeforeThoseOfTheBase) {
  std::string names;
  for (const Field* field : info.AllFields()) names += field->name + " ";
  EXPECT_TRUE(names.starts_with("age legs mood prizes ages friendOfIt count weight "));
}

TEST_F(RegistryTest, AClassIsListedForPeople) {
  EXPECT_EQ(MemberList(info), "Zoo.Animal+Dog : Zoo.Animal\n  int32 age\n");
  EXPECT_EQ(MemberList(*info.base),
            "Zoo.Animal : Component\n"
            "  int32 legs\n  Zoo.Mood mood\n  list of Zoo.Prize prizes\n  map to int32 ages\n"
            "  SceneObject friendOfIt\n  static int32 count\n  real32 weight\n"
            "  nothing Say()\n  nothing Say(text)\n  nothing Say(int32)\n"
            "  int32 Take(Zoo.Prize) (open to links)\n"
            "  nothing Sleep(text)\n  nothing Bite()\n");
}

TEST_F(RegistryTest, ANameTwiceIsAnError) {
  EXPECT_THROW((Registry::Class<SceneObject>("Zoo.Animal")), std::logic_error);
}

}  // namespace
