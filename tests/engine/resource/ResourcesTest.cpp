/*
 * Writes small files into a program folder of its own and checks how they are loaded by path and
 * type, refer to each other, fail, or arrive later through a stream. Show is the component whose
 * fields are filled from names in a layout. The fixture switches threads off and lets
 * Pool::Deliver run in a step of the frame, so results arrive at known points. BundleTest packs
 * the same files into one and loads that instead.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/draw/Texture.h"
#include "engine/frame/Frame.h"
#include "engine/layout/Copy.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/resource/Bundle.h"
#include "engine/resource/BundleFile.h"
#include "engine/resource/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Pool.h"
#include "engine/system/Log.h"

using namespace engine;

namespace {

// The clip and the texture are shared, so a Show keeps them alive. The two Refs merely point at
// something that can be destroyed under them.
class Show : public Component {
 public:
  std::shared_ptr<const Clip> clip;
  std::shared_ptr<Texture> texture;
  Ref<SceneObject> other;
  Ref<Show> show;
};

bool Register() {
  RegisterEngine();
  AddResourceKinds();
  Registry::Class<Show, Component>("Resource.Show")
      .Fields<&Show::clip, &Show::texture, &Show::other, &Show::show>();
  return true;
}
const bool registered = Register();

// The last two fields name the same object, but the type of the field decides what is stored: the
// object itself for other, its Show component for show.
constexpr const char* kPanel =
    "object Panel\n"
    "  Resource.Show\n"
    "    clip: Jump\n"
    "    texture: Dot\n"
    "    other: Label\n"
    "    show: Label\n";
constexpr const char* kLabel = "object Label\n  Resource.Show\n";
constexpr const char* kJump = "position\n  0 0 0\n  1 0 80\n";

class ResourcesTest : public testing::Test {
 protected:
  void SetUp() override {
    Clock::Reset();
    // The first two folders stay as they are; just the program folder is moved to the one of the
    // test.
    Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), folder);
    Frame::Add(Frame::Step::Results, Pool::Deliver);
    Pool::UseThreads(false);
  }
  void TearDown() override {
    // The delivery step added in SetUp is taken out again, so that the next test does not run it
    // twice in a frame.
    Frame::RemoveServices();
    Resources::SetResultsDelayed(false);
    Resources::Clear();
    Scenes::Clear();
  }

  void Write(const char* name, std::string_view bytes) { Files::Write(folder / name, bytes); }
  static std::string Dot() { return Image(1, 1, {255, 0, 0, 255}).EncodePng(); }

  // "value end", "end", "error"
  template <class T>
  void Listen(const Stream<T>& stream) {
    // The callbacks hold the fixture and may run in a later frame. "end" has no space after it, so
    // two streams that finish one after the other give "endend".
    stream.Subscribe([this] { heard += "value "; },
                     [this](std::exception_ptr) { heard += "error"; }, [this] { heard += "end"; });
  }
  std::string Take() { return std::exchange(heard, {}); }

  const Path folder = Files::PersistentFolder() / "program";
  std::string heard;
};

TEST_F(ResourcesTest, LoadsByPathAndTypeWhateverIsNamed) {
  Write("Panel.layout", kPanel);
  Write("Label.layout", kLabel);
  Write("Jump.clip", kJump);
  Write("Dot.png", Dot());
  Write("Misc/Hello.txt", "Hello");
  Ref<SceneObject> panel = Resources::Load<SceneObject>("Panel");
  ASSERT_TRUE(panel);
  const Show& show = *panel->Get<Show>();
  // Equal pointers mean that the layout and the direct request share one loaded clip.
  EXPECT_EQ(show.clip, Resources::Load<const Clip>("Jump"));
  EXPECT_EQ(show.clip->name, "Jump");
  EXPECT_EQ(show.texture->Width(), 1);
  EXPECT_EQ(show.other, Resources::Load<SceneObject>("Label"));
  EXPECT_EQ(show.show, Resources::Load<Show>("Label"));
  EXPECT_EQ(Resources::LoadText("Misc/Hello"), "Hello");

  EXPECT_EQ(Resources::Create("Panel", SceneObject::Create("Parent"))->PathName(),
            "Parent/Panel(Clone)");
  EXPECT_EQ(Resources::Create("Missing"), nullptr);
  // Jump exists as a clip, but the type asked for is part of the question.
  EXPECT_FALSE(Resources::Load<SceneObject>("Jump"));
  EXPECT_FALSE(Resources::Load<Texture>("Missing"));
  EXPECT_TRUE(Resources::Exists("Misc/Hello"));
  // This path would lead out of the folder and back to an existing file, and is refused all the
  // same.
  EXPECT_FALSE(Resources::Exists("../program/Jump"));
}

TEST_F(ResourcesTest, ADamagedOneIsLoggedAndNone) {
  // The two layouts need each other. Loading Panel starts Panel2, which cannot get the unfinished
  // Panel and fails; then Panel fails for want of Panel2. So the inner error is logged first.
  Write("Panel.layout", "object Panel\n  Resource.Show\n    show: Panel2\n");
  Write("Panel2.layout", "object Panel2\n  Resource.Show\n    show: Panel\n");
  std::string logged;
  int listener = Log::AddListener([&](std::string_view text, std::string_view, LogKind) {
    logged += std::string(text) + "\n";
  });
  EXPECT_FALSE(Resources::Load<SceneObject>("Panel"));
  Log::Deliver();
  Log::RemoveListener(listener);
  EXPECT_EQ(logged,
            "Panel2.layout:3: nothing that fits is named \"Panel\"\n"
            "Panel.layout:3: nothing that fits is named \"Panel2\"\n");
}

TEST_F(ResourcesTest, LaterMeansTheNextFrameOrInsideTheCall) {
  Write("Jump.clip", kJump);
  Listen(Resources::LoadLater("Jump"));
  Listen(Resources::LoadLater("Missing"));
  EXPECT_EQ(Take(), "");
  Frame::Run(0.1);
  // The first stream gives a value and its end. The missing resource gives just an end, without an
  // error.
  EXPECT_EQ(Take(), "value endend");
  // What is already loaded is answered inside the call, unless results are set to be delayed.
  Listen(Resources::LoadLater("Jump"));
  EXPECT_EQ(Take(), "value end");
  Resources::SetResultsDelayed(true);
  Listen(Resources::LoadLater("Jump"));
  EXPECT_EQ(Take(), "");
  Frame::Run(0.1);
  EXPECT_EQ(Take(), "value end");
}

// --- bundles ---

class BundleTest : public ResourcesTest {
 protected:
  std::shared_ptr<Bundle> Load(std::string_view bytes) {
    Write("Enemy.ab", bytes);
    std::shared_ptr<Bundle> result;
    auto stream = Bundle::Load(folder / "Enemy.ab");
    stream.Subscribe([&](const std::shared_ptr<Bundle>& bundle) { result = bundle; },
                     [](std::exception_ptr) {});
    // Finish must come before the return, because the callback writes to the local result. After
    // an error the result stays null.
    Pool::Finish();
    return result;
  }
  // The order here is the order of the bundle's assets, which carry their names without the
  // extension: index 3 is Dot.
  const std::vector<BundleFile> files{
      {"Panel.layout", kPanel}, {"Label.layout", kLabel}, {"Jump.clip", kJump}, {"Dot.png", Dot()}};
};

TEST_F(BundleTest, ItsAssetsReferToEachOtherAndEndWithIt) {
  Write("Jump.clip", "position\n  0 0 0\n");  // the one of the bundle goes before it
  std::shared_ptr<Bundle> bundle = Load(PackBundle(files));
  ASSERT_TRUE(bundle);
  ASSERT_EQ(bundle->Assets().size(), 4u);
  EXPECT_EQ(bundle->Assets()[3].name, "Dot");
  Ref<SceneObject> panel = bundle->Find<SceneObject>("Panel");
  EXPECT_EQ(panel->Get<Show>()->clip, bundle->Find<const Clip>("Jump"));
  EXPECT_EQ(panel->Get<Show>()->other, bundle->Find<SceneObject>("Label"));
  // A name that fits is not enough when the type asked for is the bare base class.
  EXPECT_TRUE(bundle->Find("Panel", ClassOf<Object>()).IsNone());

  // The copy is not part of the bundle and survives it. Its Ref to Label dies with the bundle, but
  // its share in the texture keeps that alive.
  SceneObject& copy = Copy(*panel);
  bundle->Unload();
  EXPECT_FALSE(panel);
  EXPECT_FALSE(copy.Get<Show>()->other);
  EXPECT_EQ(copy.Get<Show>()->texture->Width(), 1);
}

TEST_F(BundleTest, EveryDamageIsAnError) {
  const std::string whole = PackBundle(files);
  // Tries each beginning of the file, from no bytes up to all but the last.
  for (size_t length = 0; length < whole.size(); ++length) {
    EXPECT_THROW(UnpackBundle(whole.substr(0, length)), Error);
  }
  uint32_t random = 1;
  for (int i = 0; i < 3000; ++i) {
    // A fixed start makes the damage the same in each run; the unsigned arithmetic wraps as
    // intended. The upper bits choose the byte, and the top three, a number from 0 to 7, the one
    // bit to flip.
    random = random * 1664525 + 1013904223;
    std::string damaged = whole;
    damaged[(random >> 8) % whole.size()] ^= static_cast<char>(1 << (random >> 29));
    EXPECT_THROW(UnpackBundle(damaged), Error);
  }
  // Even with the right checksum, no number is trusted.
  for (size_t at = 16; at < whole.size(); ++at) {
    std::string forged = whole;
    forged[at] = static_cast<char>(0xFF);
    // Computes the checksum anew over the bytes from 16 on and stores it in bytes 8 to 15, lowest
    // byte first. The cast to uint8_t keeps bytes above 127 from being extended with their sign.
    uint64_t sum = 0xCBF29CE484222325;
    for (char byte : forged.substr(16)) sum = (sum ^ static_cast<uint8_t>(byte)) * 0x100000001B3;
    for (int i = 0; i < 8; ++i) forged[8 + i] = static_cast<char>(sum >> (8 * i));
    try {
      EXPECT_EQ(UnpackBundle(forged).size(), files.size());  // only a name or a file has changed
    } catch (const Error&) {
    }
  }
  // Failures of different layers end the same way, without a bundle: a cut file, a broken layout,
  // an image that is none, and a name without an extension.
  EXPECT_FALSE(Load(whole.substr(0, 100)));
  EXPECT_FALSE(Load(PackBundle({{"Panel.layout", "object"}})));
  EXPECT_FALSE(Load(PackBundle({{"Dot.png", "none"}})));
  EXPECT_FALSE(Load(PackBundle({{"Dot", "none"}})));
}

}  // namespace
