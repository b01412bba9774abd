/*
 * Follows scene objects through their life: the order of hooks, destruction from inside a hook,
 * lookup by name, new parents and errors in callbacks. Witness appends the name of its object and
 * the hook to the shared history, and Take hands that text out and empties it, so an expectation
 * covers what happened since the Take before it. Time passes through Frame::Run, which gets the
 * length of a frame and, where needed, the number of frames.
 */
#include <gtest/gtest.h>

#include "engine/frame/Frame.h"
#include "engine/frame/Routine.h"
#include "engine/object/Calls.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Log.h"
#include "tests/support/Expect.h"

using namespace engine;

namespace {

std::string history;

// Logs its hooks under the name of its object.
class Witness : public Component {
 public:
  void OnAwake() override { Note("awake"); }
  void OnEnable() override { Note("enable"); }
  void OnStart() override { Note("start"); }
  void OnFrame() override { Note("frame"); }
  void OnLateFrame() override { Note("late"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }

 private:
  void Note(const char* hook) { history += Owner().name + ":" + hook + " "; }
};

std::string Take() { return std::exchange(history, {}); }

class SceneObjectTest : public testing::Test {
 protected:
  // Clearing the scenes after the previous test can run hooks that still write to the history, so
  // it is emptied here.
  void SetUp() override { Take(); }
  void TearDown() override { Scenes::Clear(); }
};

TEST_F(SceneObjectTest, HooksRunInTheirOrder) {
  SceneObject* parent = SceneObject::Create("P", nullptr, false);
  SceneObject* child = SceneObject::Create("C", parent);
  child->Add<Witness>();
  parent->Add<Witness>();
  EXPECT_EQ(Take(), "");

  parent->SetActive(true);
  // Waking goes from parent to child and is complete for the whole tree before the first component
  // is enabled. The child's Witness was added first, but that has no influence here.
  EXPECT_EQ(Take(), "P:awake C:awake P:enable C:enable ");
  Frame::Run(0.1);
  // Start and the frame hooks follow the order in which the components were added, so the child
  // comes before its parent. Each kind of hook finishes for both before the next kind begins.
  EXPECT_EQ(Take(), "C:start P:start C:frame P:frame C:late P:late ");

  parent->SetActive(false);
  EXPECT_EQ(Take(), "P:disable C:disable ");
  Frame::Run(0.1);
  EXPECT_EQ(Take(), "");

  parent->SetActive(true);
  // Waking and starting happen once in a life; showing the object again brings just the enable
  // hooks.
  EXPECT_EQ(Take(), "P:enable C:enable ");
  parent->Destroy();
  Frame::Run(0.1);
  // Destroy lets the current frame run to its end. Then both components are disabled before the
  // first one is destroyed, parent first.
  EXPECT_EQ(Take(), "C:frame P:frame C:late P:late P:disable C:disable P:destroy C:destroy ");

  SceneObject* neverShown = SceneObject::Create("N", nullptr, false);
  neverShown->Add<Witness>();
  neverShown->DestroyNow();
  // A component that never woke gets no destroy hook either.
  EXPECT_EQ(Take(), "");
}

class SwitchesOff : public Component {
 public:
  Ref<Component> other;
  // Expects a first child with a Witness. The parent wakes first, so the child is switched off
  // before its own waking hook has run.
  void OnAwake() override { Owner().Children()[0]->Get<Witness>()->SetEnabled(false); }
};

TEST_F(SceneObjectTest, AComponentDisabledWhileWakingDoesNothingUntilItIsEnabled) {
  SceneObject* parent = SceneObject::Create("P", nullptr, false);
  auto& child = SceneObject::Create("C", parent)->Add<Witness>();
  parent->Add<SwitchesOff>();
  parent->SetActive(true);
  Frame::Run(0.1);
  // The disabled component still wakes with its tree, but enable, start and the frame hooks wait
  // until SetEnabled(true).
  EXPECT_EQ(Take(), "C:awake ");
  child.SetEnabled(true);
  Frame::Run(0.1);
  EXPECT_EQ(Take(), "C:enable C:start C:frame C:late ");
}

class EndsItself : public Component {
 public:
  int value = 7;
  // The owner is gone for every Ref as soon as DestroyNow returns, while this callback is still
  // running in the component. Its fields can be read until it ends, but going through the dead Ref
  // throws.
  void OnFrame() override {
    Ref<SceneObject> self = &Owner();
    Owner().DestroyNow();
    EXPECT_FALSE(self);
    EXPECT_EQ(value, 7);  // the memory stays valid
    EXPECT_THROW(self->IsShown(), MissingReference);
  }
};

TEST_F(SceneObjectTest, AnObjectMayDestroyItselfInItsOwnCallback) {
  Ref<SceneObject> object = SceneObject::Create("Short-lived");
  object->Add<Witness>();
  object->Add<EndsItself>();
  // The second frame shows that nothing is called any more. There is no "late" in the history,
  // since the object goes during the frame hooks, after its Witness had its turn.
  Frame::Run(0.1, 2);
  EXPECT_FALSE(object);
  // A Ref to a destroyed object equals an empty one.
  EXPECT_EQ(object, Ref<SceneObject>());
  EXPECT_EQ(Take(),
            "Short-lived:awake Short-lived:enable Short-lived:start Short-lived:frame "
            "Short-lived:disable Short-lived:destroy ");
}

// Its last hook ends the object above, or itself once more.
class TakesAllAlong : public Component {
 public:
  Ref<SceneObject> above;
  // Both branches enter a destruction that is already under way. The hook must not be called again
  // for it, or the calls would nest without end.
  void OnDestroy() override { above ? above->DestroyNow() : SceneObject::DestroyNow(*this); }
};

TEST_F(SceneObjectTest, ALastHookMayDestroyWhatIsBeingDestroyed) {
  Ref<SceneObject> parent = SceneObject::Create("P");
  SceneObject* child = SceneObject::Create("C", parent.Get());
  child->Add<Witness>();
  child->Add<TakesAllAlong>().above = parent;
  Ref<Component> alone = &SceneObject::Create("A")->Add<TakesAllAlong>();
  Take();
  child->DestroyNow();
  SceneObject::DestroyNow(*alone);
  EXPECT_FALSE(parent);
  EXPECT_FALSE(alone);
  // The child is reached twice, directly and through its parent, but its Witness hears of the end
  // once.
  EXPECT_EQ(Take(), "C:disable C:destroy ");
  Frame::Run(0.1);
}

TEST_F(SceneObjectTest, DestructionAfterSecondsFollowsGameTime) {
  Ref<SceneObject> object = SceneObject::Create("Timed");
  object->DestroyAfter(1);
  Clock::SetTimeScale(0);
  // Twenty frames are 5 seconds of real time and none of game time, so the delay of 1 second has
  // not begun to shrink.
  Frame::Run(0.25, 20);
  EXPECT_TRUE(object);
  Clock::SetTimeScale(2);
  // At scale 2 a frame of 0.25 counts as 0.5 seconds. After two frames the full second is just
  // reached and the object still exists; the third frame removes it.
  Frame::Run(0.25, 2);
  EXPECT_TRUE(object);
  Frame::Run(0.25);
  EXPECT_FALSE(object);

  object = SceneObject::Create("No time");
  // A delay of 0 does not destroy inside the call. The next frame does it, even while game time
  // stands still.
  object->DestroyAfter(0);
  EXPECT_TRUE(object);
  Clock::SetTimeScale(0);
  Frame::Run(0.25);
  EXPECT_FALSE(object);
  // The clock outlives the test, so its scale is put back.
  Clock::SetTimeScale(1);
}

TEST_F(SceneObjectTest, FindsByEachRule) {
  SceneObject* hidden = SceneObject::Create("Panel", nullptr, false);
  SceneObject::Create("Sprite(Cursor)(Clone)", hidden);
  SceneObject* root = SceneObject::Create("Root");
  SceneObject* panel = SceneObject::Create("Panel", SceneObject::Create("a b:1", root));
  SceneObject* cursor = SceneObject::Create("Sprite(Cursor)(Clone)", panel);
  SceneObject* second = SceneObject::Create("Panel", root);

  // The search over the scenes goes to any depth and passes over the inactive Panel that was
  // created first. The first part of a path may likewise lie deep in the tree.
  EXPECT_EQ(Scenes::Find("Panel"), panel);
  EXPECT_EQ(Scenes::Find("Panel/Sprite(Cursor)(Clone)"), cursor);
  EXPECT_EQ(Scenes::Find("Sprite(Cursor)(Clone)"), cursor);
  // From an object, the first part must be a direct child, so the deeper Panel under "a b:1" does
  // not count.
  EXPECT_EQ(root->Find("Panel"), second);
  EXPECT_EQ(root->Find("a b:1/Panel/Sprite(Cursor)(Clone)"), cursor);
  EXPECT_EQ(hidden->Find("Sprite(Cursor)(Clone)")->name, "Sprite(Cursor)(Clone)");
  EXPECT_EQ(root->Find("Sprite(Cursor)(Clone)"), nullptr);
  EXPECT_EQ(Scenes::Find("panel"), nullptr);

  // Of equal names, the first with the whole chain below it; hidden ones only where they count.
  SceneObject* hiddenRow = SceneObject::Create("Row", SceneObject::Create("Panel", root), false);
  SceneObject* row = SceneObject::Create("Row", SceneObject::Create("Panel", root));
  // Root now has three children called Panel: one without a Row, one with an inactive Row and one
  // with an active Row. The search from an object accepts the inactive one, the search over the
  // scenes goes on to the third.
  EXPECT_EQ(root->Find("Panel/Row"), hiddenRow);
  EXPECT_EQ(Scenes::Find("Root/Panel/Row"), row);

  auto& witness = cursor->Add<Witness>();
  // The search upwards begins with the object itself and accepts a base class as the type.
  EXPECT_EQ(cursor->GetInParents<Component>(), &witness);
  EXPECT_EQ(SceneObject::Create("Below", cursor, false)->GetInParents<Witness>(), &witness);
  EXPECT_EQ(Scenes::FindFirst<Witness>(), &witness);
  EXPECT_EQ(root->GetInChildren<Component>(), &witness);
  panel->SetActive(false);
  EXPECT_EQ(Scenes::FindFirst<Witness>(), nullptr);
  EXPECT_EQ(root->GetInChildren<Witness>(true), &witness);
}

TEST_F(SceneObjectTest, ANewParentKeepsThePlaceOnScreenOrTheLocalValues) {
  SceneObject* parent = SceneObject::Create("P");
  parent->SetLocalPosition({10, 0, 0});
  parent->SetLocalScale({2, 2, 2});
  parent->SetLocalRotation(Quaternion::Euler({0, 0, 90}));
  SceneObject* child = SceneObject::Create("C");
  child->SetLocalPosition({10, 4, 0});

  // The child lies 4 above the parent. Turning that offset back by 90 degrees gives (4, 0), and
  // halving it for the parent's scale gives (2, 0). The local scale becomes 1 / 2 to keep the
  // size.
  child->SetParent(parent);
  EXPECT_NEAR(child->LocalPosition().x, 2, 1e-5);
  EXPECT_NEAR(child->LocalPosition().y, 0, 1e-5);
  EXPECT_NEAR(child->WorldPosition().y, 4, 1e-5);
  EXPECT_NEAR(child->LocalScale().x, 0.5, 1e-5);

  // The local x of 2 is now taken as the place in the world.
  child->SetParent(nullptr, Keep::LocalValues);
  EXPECT_NEAR(child->WorldPosition().x, 2, 1e-5);
  EXPECT_THROW(parent->SetParent(parent), Error);
}

TEST_F(SceneObjectTest, ASurvivingRootBecomesAnOrdinaryChild) {
  SceneObject* parent = SceneObject::Create("P");
  SceneObject* child = SceneObject::Create("C");
  child->SurviveSceneLoads();
  // Surviving is a matter of roots; below a parent the mark is lost.
  child->SetParent(parent);
  EXPECT_FALSE(child->SurvivesSceneLoads());
  EXPECT_EQ(Scenes::Roots(), std::vector{parent});
}

class Thrower : public Component {
 public:
  void OnAwake() override { Throw(); }
  void OnEnable() override { Throw(); }
  void OnStart() override { Throw(); }
  // Without a co_await this is an ordinary function, so it throws before there is a routine to
  // run.
  Routine OnStartRoutine() override { throw Error("bad"); }
  void OnFixedStep() override { Throw(); }
  void OnMotionStep() override { Throw(); }
  void OnFrame() override { Throw(); }
  void OnLateFrame() override { Throw(); }
  void OnDisable() override { Throw(); }
  void OnDestroy() override { Throw(); }
  void OnPause(bool) override { Throw(); }
  void OnFocus(bool) override { Throw(); }
  void OnQuit() override { Throw(); }

 private:
  static void Throw() { throw Error("bad"); }
};

TEST_F(SceneObjectTest, AnErrorEndsOnlyItsOwnCallback) {
  ExpectErrors errors;
  std::vector<std::string> places;
  const int listener = Log::AddListener([&](std::string_view text, std::string_view place, auto) {
    EXPECT_EQ(text, "bad");
    // A frame can have several fixed steps.
    if (places.empty() || places.back() != place) places.emplace_back(place);
  });
  SceneObject* bad = SceneObject::Create("Bad", SceneObject::Create("Parent"));
  bad->Add<Thrower>();
  bad->Add<Witness>();
  SceneObject::Create("Good")->Add<Witness>();
  Frame::Run(0.1, 2);
  Frame::Pause(true);
  Frame::Pause(false);
  Frame::Focus(false);
  Frame::Quit();
  bad->DestroyNow();
  // Thrower comes before Witness on the same object, so these entries show that neither the next
  // component nor the next object misses a hook because of an error.
  EXPECT_EQ(Take(),
            "Bad:awake Bad:enable Good:awake Good:enable Bad:start Good:start "
            "Bad:frame Good:frame Bad:late Good:late Bad:frame Good:frame Bad:late Good:late "
            "Bad:disable Bad:destroy ");

  // Lines still waiting are handed out before the listener goes. It must be removed before the
  // test ends, because it holds a reference to the local places.
  Log::Deliver();
  Log::RemoveListener(listener);
  // Two frames were run, so the hooks from OnFixedStep to OnLateFrame come twice, and the starting
  // hooks once.
  std::vector<std::string> hooks = {
      "OnAwake", "OnEnable",    "OnStart",     "OnStartRoutine", "OnFixedStep", "OnMotionStep",
      "OnFrame", "OnLateFrame", "OnFixedStep", "OnMotionStep",   "OnFrame",     "OnLateFrame",
      "OnPause", "OnFocus",     "OnQuit",      "OnDisable",      "OnDestroy"};
  for (std::string& hook : hooks) hook += " of Parent/Bad";
  EXPECT_EQ(places, hooks);
}

}  // namespace
