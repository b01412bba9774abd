/*
 * Runs the foundation's scene helpers against the real engine: singletons, tree searches, line
 * breaking, streams, timers, the object pool, tweens and the script interface. Tests build small
 * object trees from text and move time on by hand with Frame::Run, whose arguments are the seconds
 * per frame and the number of frames. Scenes and clock are shared by all tests, so the fixture
 * clears both afterwards. The last test calls the same helpers by name through the registry, as
 * scripts do.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/PlainPicture.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/ObservableExtension.h"
#include "foundation/RegisterFoundation.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/ports/Screen.h"
#include "foundation/scene/DontDestroyParent.h"
#include "foundation/scene/ScenelingPool.h"
#include "foundation/scene/SelfTimers.h"
#include "foundation/scene/Singletons.h"
#include "foundation/scene/TweenPositionInt.h"
#include "foundation/scene/Util.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "tests/foundation/TestSecrets.h"

namespace scenetest {

// Each class passes itself to its base template, so every one has an instance of its own, apart
// from the others.
class Newest : public ScnSingleton<Newest> {};
class ByName : public ScnSingletonByName<ByName> {};
class Auto : public ScnAutoSingleton<Auto> {};
class First : public ScnImortalSingleton<First> {};
class Scenelet : public SingletonScenelet<Scenelet> {};

}  // namespace scenetest

namespace {

using namespace engine;
using namespace scenetest;
using testing::ElementsAre;

class SceneTest : public testing::Test {
 protected:
  SceneTest() { RegisterEngine(); }
  ~SceneTest() override {
    // Objects, singletons attached to them and a changed time scale would otherwise reach into the
    // next test.
    Scenes::Clear();
    Clock::Reset();
  }

  // "A(B(C) D)" below `parent`.
  static SceneObject* Tree(std::string_view text, SceneObject* parent = nullptr) {
    // Reads the text from left to right: "(" makes the last object the parent, ")" goes back up
    // one level, and a space only separates. For "A(B(C) D)", C goes below B, ")" returns to A,
    // and D becomes B's sibling. Between ")" and the space the name is empty, so no object is
    // made. The result is the first object, not the last.
    SceneObject* first = nullptr;
    SceneObject* last = nullptr;
    while (!text.empty()) {
      const size_t end = std::min(text.find_first_of("() "), text.size());
      if (end > 0) last = SceneObject::Create(std::string(text.substr(0, end)), parent);
      if (!first) first = last;
      if (end < text.size() && text[end] == '(') parent = last;
      if (end < text.size() && text[end] == ')') parent = parent->Parent();
      text.remove_prefix(std::min(end + 1, text.size()));
    }
    return first;
  }

  template <class Objects>
  static std::string Names(const Objects& objects) {
    std::string names;
    // Each name is followed by a space, which is why the expected texts end in one.
    for (const SceneObject* object : objects) names += object->name + " ";
    return names;
  }
};

using SingletonsTest = SceneTest;
using UtilTest = SceneTest;
using StreamsTest = SceneTest;
using TimersTest = SceneTest;
using PoolTest = SceneTest;
using TweenPositionIntTest = SceneTest;

TEST_F(SingletonsTest, TheNewerScnSingletonTakesOver) {
  EXPECT_EQ(Newest::Instance(), nullptr);
  SceneObject* old = SceneObject::Create("a");
  old->Add<Newest>();
  Newest& second = SceneObject::Create("b")->Add<Newest>();
  EXPECT_EQ(Newest::Instance(), &second);
  EXPECT_EQ(SingletonRepository::GetInstance("Newest").To<Newest*>(), &second);

  // Removing the older object leaves Instance() with the second, but the repository's entry of
  // that name is emptied.
  old->DestroyNow();
  EXPECT_EQ(Newest::Instance(), &second);
  EXPECT_TRUE(SingletonRepository::GetInstance("Newest").IsNone());
  second.Owner().DestroyNow();
  EXPECT_FALSE(Newest::HasInstance());
}

TEST_F(SingletonsTest, SomeAreFoundByTheNameOfTheirObject) {
  SceneObject* root = Tree("UI(Panel(ByName))");
  EXPECT_EQ(ByName::Instance(), nullptr);  // not below a root of widgets
  root->Add<ScreenRoot>();
  EXPECT_EQ(ByName::Instance(), nullptr);  // without its component
  // All three conditions now hold: a ScreenRoot above, an object with the name of the class, and
  // the component on it. The repository is not told about this kind.
  ByName& named = Util::FindByName(*root, "ByName")->Add<ByName>();
  EXPECT_EQ(ByName::Instance(), &named);
  EXPECT_TRUE(SingletonRepository::GetInstance("ByName").IsNone());
}

TEST_F(SingletonsTest, SomeAreMadeOrUnique) {
  Auto* made = Auto::Instance();
  EXPECT_EQ(made, Auto::Instance());
  EXPECT_EQ(made->Owner().name, "ScnAutoSingleton<scenetest.Auto>");
  // HasInstance() only looks, whereas Instance() creates an object when there is none. After the
  // first one is destroyed, the next call makes another.
  made->Owner().DestroyNow();
  EXPECT_FALSE(Auto::HasInstance());
  EXPECT_TRUE(Auto::Instance());

  First& first = SceneObject::Create("first")->Add<First>();
  // A Ref turns false once its object is gone. A second First takes its whole object with it at
  // once, without a frame in between.
  Ref<SceneObject> copy = SceneObject::Create("copy");
  copy->Add<First>();
  EXPECT_FALSE(copy);
  EXPECT_EQ(First::Instance(), &first);

  Scenelet& kept = SceneObject::Create("kept")->Add<Scenelet>();
  SceneObject* other = SceneObject::Create("other");
  other->Add<Scenelet>();
  // A surplus Scenelet loses only its component, and its object stays. A frame is run before this
  // is checked.
  Frame::Run(0.1);
  EXPECT_EQ(Scenelet::Instance(), &kept);
  EXPECT_TRUE(other->Components().empty());
}

TEST_F(SingletonsTest, TheRepositoryKeepsNothingAlive) {
  struct Record {};
  auto record = std::make_shared<Record>();
  SingletonRepository::SetInstance("Record", record);
  EXPECT_FALSE(SingletonRepository::GetInstance("Record").IsNone());
  // The repository does not share ownership, so the entry reads as none when the last shared_ptr
  // lets go. A null instance reads as none from the beginning.
  record.reset();
  EXPECT_TRUE(SingletonRepository::GetInstance("Record").IsNone());
  SingletonRepository::SetInstance("Absent", nullptr);
  EXPECT_TRUE(SingletonRepository::GetInstance("Absent").IsNone());
}

TEST_F(SingletonsTest, ObjectsAreCarriedOverOneChangeOfScene) {
  Ref<SceneObject> carried = Tree("a(b)");
  // The object is moved below a helper object that survives the next change of scene.
  DontDestroyParentEX::DontDestroyOnNextLoad(*carried, *carried);
  EXPECT_EQ(carried->Parent()->name, "DontDestroyParent");
  // The source does nothing, so the scenes load empty and whatever is left afterwards was carried
  // over.
  Scenes::SetSource([](const std::string&) {});
  Scenes::Load("next");
  Frame::Run(0.1, 3);
  ASSERT_TRUE(carried);
  // After the first change the object is a root again and the helper is gone, so it belongs to the
  // new scene. That is why the second change destroys it.
  EXPECT_EQ(carried->Parent(), nullptr);
  EXPECT_EQ(Scenes::Find("DontDestroyParent"), nullptr);
  Scenes::Load("last");
  Frame::Run(0.1, 3);
  EXPECT_FALSE(carried);
}

TEST_F(UtilTest, FindsObjects) {
  SceneObject* top = Tree("A(Panel(Button Panel(Button(x))) Button)");
  // Children come depth first, each parent before its own children, and the starting object is
  // left out.
  EXPECT_EQ(Names(Util::EachChildren(*top)), "Panel Button Panel Button x Button ");
  SceneObject* x = Util::FindByName(*top, "x");
  EXPECT_EQ(Names(Util::EachAncestors(*x, false)), "Button Panel Panel A ");
  EXPECT_EQ(Names(Util::EachAncestors(*x, true)), "x Button Panel Panel A ");
  // FindByName searches only below the start, while FindSub, and FindName with a path, also accept
  // the start itself.
  EXPECT_EQ(Util::FindByName(*top, "A"), nullptr);
  EXPECT_EQ(Util::FindSub(*top, "A"), top);
  EXPECT_EQ(Util::FindName(*top, "A/A"), top);
  // The nearest match wins: the parent of x is a Button, and the panel above that is the inner
  // one.
  EXPECT_EQ(Util::FindAncestorByName(*x, "Panel"), x->Parent()->Parent());

  // The inner panel's button belongs to both panels.
  const auto buttons = Util::FindNames(*top, "Panel/Button");
  // The outer panel yields its own button and the inner one, then the inner panel yields its
  // button again. The button directly below A is under no panel and is left out.
  EXPECT_EQ(buttons.size(), 3u);
  EXPECT_EQ(buttons[1], buttons[2]);
  EXPECT_EQ(Util::FindName(*top, "Panel/Nothing"), nullptr);

  x->Parent()->Add<Sprite>();
  // The typed search passes over objects without the component: the first Button has no Sprite, so
  // the inner one is found.
  EXPECT_EQ(&Util::FindByName<Sprite>(*top, "Button")->Owner(), x->Parent());
  EXPECT_EQ(Util::FindAncestorByName<Sprite>(*x, "Panel"), nullptr);
}

TEST_F(UtilTest, SeesChangesWhileItWalks) {
  SceneObject* top = Tree("A(b c d)");
  std::string names;
  // The walk reads the tree as it goes. At b the sibling c is destroyed and never visited; at d a
  // child is added and still visited, giving "bde". A list collected beforehand would hold a
  // destroyed object.
  for (SceneObject* object : Util::EachChildren(*top)) {
    names += object->name;
    if (object->name == "b") top->Children()[1]->DestroyNow();
    if (object->name == "d") SceneObject::Create("e", object);
  }
  EXPECT_EQ(names, "bde");
}

TEST_F(UtilTest, ReadsIdsInNames) {
  SceneObject* list = Tree("List:3(Item:12:y plain)");
  // The id is the part after the first colon, so "Item:12:y" gives 12. "plain" has none of its own
  // and takes the 3 of its parent.
  EXPECT_EQ(Util::GetId(*list->Children()[0]), 12);
  EXPECT_EQ(Util::GetStringId(*list->Children()[1]), "3");
  SceneObject* other = Tree("other:x(a)");
  // The id found for `a` is its parent's "x", which is no number, so GetId throws. GetStringId
  // gives nullopt when there is no id on the way up.
  EXPECT_THROW(Util::GetId(*other->Children()[0]), engine::Error);
  EXPECT_EQ(Util::GetStringId(*Tree("none")), std::nullopt);
}

TEST_F(UtilTest, SwitchesSubtrees) {
  SceneObject* top = Tree("A(b c)");
  Sprite& shown = top->Children()[0]->Add<Sprite>();
  Sprite& hidden = top->Children()[1]->Add<Sprite>();
  hidden.Owner().SetActive(false);
  // Objects that are not active are passed over, so the hidden sprite keeps its flag.
  // SetComponentsEnable does reach it, and accepts a null object without doing anything.
  Util::switchCompornents(*top, false);
  EXPECT_FALSE(shown.IsEnabled());
  EXPECT_TRUE(hidden.IsEnabled());
  Util::SetComponentsEnable<Sprite>(top, false);
  EXPECT_FALSE(hidden.IsEnabled());
  Util::SetComponentsEnable<Sprite>(nullptr, false);
  Util::switchChildCompornents(*top, true);
  EXPECT_TRUE(shown.IsEnabled());
  Util::setLayer(*top, 8);
  EXPECT_EQ(hidden.Owner().layer, 8);

  EXPECT_EQ(Util::getBoundSize(*top), -1);  // widgets do not count
  PlainPicture& picture = SceneObject::Create("picture", top)->Add<PlainPicture>();
  picture.width = 60;
  picture.height = 80;
  // The diagonal of 60 by 80 is 100, and the size is half of it, as a radius. Without any renderer
  // the answer is -1.
  EXPECT_FLOAT_EQ(Util::getBoundSize(*top), 50);
  Util::setColor(*top, {1, 0, 0, 1});
  EXPECT_EQ(picture.GetMaterial()->GetColour(), (Colour{1, 0, 0, 1}));
  // setRenderer and switchCompornents divide the work: the first changes pictures but not widgets,
  // the second leaves pictures alone. `picture` is therefore still enabled after the last call.
  Util::setRenderer(*top, false);
  EXPECT_FALSE(picture.IsEnabled());
  EXPECT_TRUE(shown.IsEnabled());
  Util::setRenderer(*top, true);
  Util::switchCompornents(*top, false);
  EXPECT_TRUE(picture.IsEnabled());
}

TEST_F(UtilTest, SwitchesAnimations) {
  SceneObject* top = Tree("A(b)");
  SceneObject* figure = top->Children()[0];
  auto& player = figure->Add<ClipPlayer>();
  player.playAutomatically = false;
  // The clip moves 200 units in 2 seconds, so 100 a second at normal speed.
  player.defaultClip = Clip::Read("position\n  0 0 0\n  2 200 0\n", "Run");
  player.clips = {player.defaultClip};
  const auto positionAfter = [&](int frames) {
    Frame::Run(0.25, frames);
    return figure->LocalPosition().x;
  };
  EXPECT_EQ(positionAfter(2), 0);
  Util::switchAnimations(*top, true);
  const float moved = positionAfter(3);
  EXPECT_GT(moved, 0);
  Util::pauseAnimations(*top, true);
  EXPECT_EQ(positionAfter(2), moved);
  Util::setSpeedAnimations(*top, 2);
  // One frame of 0.25 seconds at double speed covers 0.25 * 2 * 100 = 50 units. It also shows that
  // setting a speed ends the pause, and that the clip goes on from where it stood.
  EXPECT_FLOAT_EQ(positionAfter(1), moved + 50);
  Util::switchAnimations(*top, false);
  EXPECT_FALSE(player.IsPlaying());
}

TEST_F(UtilTest, MeasuresAngles) {
  // The result is signed: positive from the first direction to the second against the clock,
  // negative the other way. Opposite directions give 180, and a zero vector gives 90.
  EXPECT_FLOAT_EQ(Util::calcAngle({1, 0}, {0, 5}), 90);
  EXPECT_FLOAT_EQ(Util::calcAngle({0, 1}, {1, 0}), -90);
  EXPECT_FLOAT_EQ(Util::calcAngle({1, 0}, {-1, 0}), 180);
  EXPECT_FLOAT_EQ(Util::calcAngle({0, 0}, {1, 0}), 90);
  // The full turn would be -90; the speed limits its size to 10 and keeps its sign.
  EXPECT_FLOAT_EQ(Util::calcAngleAndRotSpeed({0, 1}, {1, 0}, 10), -10);
}

TEST_F(UtilTest, BreaksJapaneseLines) {
  Label& label = SceneObject::Create("label")->Add<Label>();
  label.SetFontSize(20);
  label.SetSize(100, 1000);  // five characters
  // A full stop may not begin a line, so お moves down with it, and an opening bracket may not end
  // one. Breaks already in the text stay, with "\r\n" turned into "\n". In the last text the
  // second break would fall before "、" and is put after "。" instead, where the remaining five
  // characters fit on one line.
  const std::pair<const char*, const char*> texts[] = {
      {"", ""},
      {"あいう\r\nえお", "あいう\nえお"},
      {"あいうえお。か", "あいうえ\nお。か"},
      {"あいうえ「お」", "あいうえ\n「お」"},
      {"あいうえお\n。", "あいうえお\n。"},
      {"あいうえお。かきく、こ", "あいうえ\nお。\nかきく、こ"}};
  for (const auto& [text, broken] : texts) {
    std::string shown;
    // The result passes through the label's own wrapping, so the test compares what is finally
    // shown and not just the text with breaks inserted.
    label.Wrap(Util::JPText(label, text), shown);
    EXPECT_EQ(shown, broken);
  }

  label.SetSize(20, 1000);  // one: nothing helps, but it ends
  EXPECT_EQ(Util::JPText(label, "あ。」」"), "あ。」」");
  Util::SetJPText(label, "い");
  EXPECT_EQ(label.Text(), "い");
}

TEST_F(UtilTest, ReadsCommaSeparatedTexts) {
  std::vector<std::vector<std::string>> fields;
  const auto lines =
      Util::csvToList("\n a , b\t,c\r\n\"x, \"\"y\"\"\nz\"  \t,2,\n\n \"open, \"\"\n", fields);
  EXPECT_THAT(fields, ElementsAre(ElementsAre("a", "b", "c"), ElementsAre("x, \"y\"\nz", "2", ""),
                                  ElementsAre(""), ElementsAre("open, \"")));
  EXPECT_EQ(lines[0], "a,b,c");
  EXPECT_EQ(lines.size(), 4u);
  // The rows of the previous call are replaced, not extended, and an empty text still gives one
  // row with one empty field.
  Util::csvToList("", fields);
  EXPECT_THAT(fields, ElementsAre(ElementsAre("")));
}

TEST_F(StreamsTest, LockTheScreenWhileTheyRun) {
  struct Locks : Screen {
    // Counts the locks held; the returned function gives up the one it belongs to.
    std::function<void()> Lock() override {
      ++count;
      return [this] { --count; };
    }
    int count = 0;
  };
  Locks locks;
  const Port<Screen> locksPort(locks);
  Subject<int> work;
  const Stream<int> locked = ObservableExtension::ScreenLock(work.AsStream());
  // Wrapping the stream locks nothing yet. Each subscription takes its own lock, so two
  // subscribers hold two, and disposing one frees only that one.
  EXPECT_EQ(locks.count, 0);
  const Subscription first = locked.Subscribe();
  int countAtEnd = -1;
  locked.Subscribe([](int) {}, {}, [&] { countAtEnd = locks.count; });
  EXPECT_EQ(locks.count, 2);
  first.Dispose();
  EXPECT_EQ(locks.count, 1);
  work.Complete();
  // The lock is given back before the subscriber hears of the end, so its handler may already use
  // the screen.
  EXPECT_EQ(countAtEnd, 0);
}

TEST_F(StreamsTest, TweenNumbers) {
  const auto run = [](float duration, float start, float end) {
    std::vector<float> values;
    bool ended = false;
    ObservableExtension::StartTween(duration, start, end)
        .Subscribe([&](float value) { values.push_back(value); }, {}, [&] { ended = true; });
    // The limit of ten frames keeps a tween that never ends from hanging the test.
    for (int i = 0; i < 10 && !ended; ++i) Frame::Run(0.25);
    EXPECT_TRUE(ended);
    return values;
  };
  Frame::Run(0.25);
  // Four frames of a quarter second give 25 to 100, and the end value is sent once more before
  // completion. With a duration of 0 it is sent just once.
  EXPECT_THAT(run(1, 0, 100), ElementsAre(25, 50, 75, 100, 100));
  EXPECT_THAT(run(0.5, 4, 0), ElementsAre(2, 0, 0));
  EXPECT_THAT(run(0, 3, 3), ElementsAre(3));
}

TEST_F(StreamsTest, DelayByGameTime) {
  // At double speed one second of game time lasts half a real second: not over after 0.25, but
  // over after 0.75.
  Clock::SetTimeScale(2);
  int count = 0;
  ObservableExtension::Delay(Stream<int>::Of(1), 1).Subscribe([&] { ++count; });
  Frame::Run(0.25);
  EXPECT_EQ(count, 0);
  Frame::Run(0.25, 2);
  EXPECT_EQ(count, 1);
  // When game time stands still, the delay still ends: not within 0.75 real seconds, but within
  // 1.25.
  Clock::SetTimeScale(0);
  ObservableExtension::Delay(Stream<int>::Of(1), 1).Subscribe([&] { ++count; });
  Frame::Run(0.25, 3);
  EXPECT_EQ(count, 1);
  Frame::Run(0.25, 2);
  EXPECT_EQ(count, 2);
}

TEST_F(TimersTest, ActAfterTheirTime) {
  Frame::Run(0.25);
  SceneObject* notice = SceneObject::Create("notice");
  notice->Add<SelfDeactivator>().deactive_time = 0.5;
  Ref<SceneObject> effect = SceneObject::Create("effect");
  effect->Add<SelfEffectDestroyer>().total_frame = 15;  // half a second
  Ref<SceneObject> spark = SceneObject::Create("spark");
  spark->Add<SelfDestroyer>().destroy_time = 0.5;

  // The destroyer counts from when it was shown and acts in the third frame. The other two count
  // from their start, which takes this first frame, and so act in the fourth.
  Frame::Run(0.25);  // their start
  Frame::Run(0.25);
  EXPECT_TRUE(spark);  // half a second after it was shown: not yet
  Frame::Run(0.25);
  EXPECT_FALSE(spark);
  EXPECT_TRUE(notice->IsActive());
  EXPECT_TRUE(effect);
  Frame::Run(0.25);
  EXPECT_FALSE(notice->IsActive());
  EXPECT_FALSE(effect);

  // Showing the object again starts the time afresh. Its start has already been done, so three
  // frames are enough now instead of four.
  notice->SetActive(true);
  Frame::Run(0.25, 2);
  EXPECT_TRUE(notice->IsActive());
  Frame::Run(0.25);
  EXPECT_FALSE(notice->IsActive());
}

TEST_F(PoolTest, GivesTheLastReleasedFirst) {
  SceneObject* original = Tree("Coin(Shine)");
  ScenelingPool pool(original);
  SceneObject& a = pool.Create();
  SceneObject& b = pool.Create();
  EXPECT_NE(&a, &b);
  EXPECT_EQ(a.Children().size(), 1u);
  pool.Release(a);
  pool.Release(b);
  // Spare objects are reused last in, first out, so b comes back before a.
  EXPECT_EQ(&pool.Create(), &b);
  a.DestroyNow();  // a spare one that has gone is no harm
  // The spare a was destroyed outside the pool, so Create has to pass over it and make a new
  // object.
  const Ref<SceneObject> c = &pool.Create();
  const Ref<SceneObject> used = &pool.Create();
  pool.Release(*c);

  // Dispose may be called twice. It destroys the spare objects, seen here after a frame, but not
  // those still in use, which remain their user's. Create and Release throw from then on.
  pool.Dispose();
  pool.Dispose();
  EXPECT_THROW(pool.Create(), engine::Error);
  EXPECT_THROW(pool.Release(*used), engine::Error);
  Frame::Run(0.1);
  EXPECT_FALSE(c);
  EXPECT_TRUE(used);
  // Both helpers accept a reference whose object is gone: setting does nothing and asking gives
  // false.
  ScenelingPartial::SafeActive(c, true);
  EXPECT_FALSE(ScenelingPartial::SafeActiveSelf(c));
  ScenelingPartial::SafeActive(used, false);
  EXPECT_FALSE(ScenelingPartial::SafeActiveSelf(used));
}

TEST_F(TweenPositionIntTest, SetsWholeNumbers) {
  SceneObject* object = SceneObject::Create("a");
  auto& tween = TweenPositionInt::Begin(*object, 1, {5, -5, 0});
  // Halfway the values are 2.5 and -2.5. Fractions are cut off towards zero, giving 2 and -2,
  // where rounding down would give -3.
  tween.Sample(0.5f);
  EXPECT_EQ(object->LocalPosition(), (Vector3{2, -2, 0}));
  // With a duration of 0 the end position is set within Begin, so no frame is needed.
  TweenPositionInt::Begin(*object, 0, {7.9f, 0, 1.5f});
  EXPECT_EQ(object->LocalPosition(), (Vector3{7, 0, 1}));
  EXPECT_FALSE(tween.IsPlaying());

  // An anchored widget keeps its place only when its anchors move.
  SceneObject* screen = SceneObject::Create("screen");
  screen->Add<ScreenRoot>();
  SceneObject* widget = SceneObject::Create("widget", screen);
  Sprite& sprite = widget->Add<Sprite>();
  sprite.leftAnchor = {AnchorSide::To::Parent, nullptr, 0, 10};
  TweenPositionInt::Begin(*widget, 0, {3, 0, 0});
  // Moving the widget by 3 has to move the anchor's offset from 10 to 13; otherwise the anchor
  // would pull the widget back.
  EXPECT_EQ(sprite.leftAnchor.offset, 13);
}

TEST_F(UtilTest, IsOpenToScripts) {
  RegisterFoundation();
  // Looks up class and operation by their registered names and passes no object, so it reaches
  // only static operations. RegisterFoundation must have run before, or the names are not found.
  const auto call = [](const char* name, const char* operation, std::vector<Value> arguments) {
    const ClassInfo* info = Registry::Find(name);
    return ClassInfo::Call({info, nullptr, {}, {}, false}, info->FindOperations(operation),
                           arguments);
  };
  SceneObject* top = Tree("A(b(c))");
  EXPECT_EQ(call("Util", "FindByName", {top, "c"}).To<SceneObject*>()->name, "c");
  const Value children = call("Util", "EachChildren", {top});
  // Scripts see the walk as a list with a size: b and c make 2.
  EXPECT_EQ(children.AsReference()->type->list->size(children.AsReference()->pointer), 2);
  call("Configure", "Parse", {"Scripts.Number=5"});
  EXPECT_EQ(call("Configure", "GetInt", {"Scripts.Number"}), Value(5));
  EXPECT_EQ(call("Configure", "GetInt", {"Scripts.Absent", 3}), Value(3));
  EXPECT_TRUE(call("Configure", "Get", {"Scripts.Absent"}).IsNone());

  UseTestSecrets();
  const std::string file = (engine::Files::PersistentFolder() / "state1.dat").string();
  engine::Files::Write(file, "run");
  // The hash is computed from the same text that was written to the file, so the entry describes
  // that file.
  call("MarloxLib.Qs.DataPrefs", "SetNext", {"state", 3, FileManager::FileHash::CalcMD5("run")});
  const Value entry = call("MarloxLib.Qs.DataPrefs", "GetNow", {"state"});
  EXPECT_EQ(call("MarloxLib.Qs.DataPrefs", "LoadFile", {file, entry}), Value("run"));

  // Neither other files nor the login are for scripts.
  for (const std::string& path : {std::string("/etc/passwd"), file + "/../../other.dat"}) {
    EXPECT_THROW(call("MarloxLib.Qs.DataPrefs", "LoadFile", {path}), engine::Error);
  }
  EXPECT_THROW(call("MarloxLib.Qs.PlayerPrefs", "GetString", {"DeviceId"}), engine::Error);
  EXPECT_THROW(call("MarloxLib.Qs.PlayerPrefs", "SetInt", {"DeviceId", 1}), engine::Error);
  EXPECT_THROW(call("MarloxLib.Qs.PlayerPrefs", "GetString", {"user_no_text2"}), engine::Error);
  // The first setting is harmless and the second is not, so a text of several lines has to be
  // judged line by line.
  EXPECT_THROW(call("Configure", "Parse", {"a=1\nURL.WebApi=https://other"}), engine::Error);

  call("MarloxLib.Qs.PlayerPrefs", "SetFloat", {"Volume", 0.5});
  const Value table = call("MarloxLib.Qs.PlayerPrefs", "GetHashtable", {});
  const Reference& all = *table.AsReference();
  EXPECT_EQ(all.type->map->get(all.pointer, "Volume", all), Value(0.5));
  all.type->map->set(all.pointer, "DeviceId", "mine");  // it is a copy
  EXPECT_FALSE(MarloxLib::Qs::PlayerPrefs::HasKey("DeviceId"));
}

}  // namespace
