/*
 * Plays the game in place of a person: it starts the engine without a display, answers web
 * requests from a test server and advances time by running frames of fixed length. OfferTo hands
 * these abilities to a road as functions of the Lua table Player. Input goes in as touches and
 * keys, and Sight tells what came of it. A step that cannot be done throws with a description of
 * the screen, while a wrong log line or picture only marks the test as failed and lets the road go
 * on.
 */
#include "tests/roads/TestPlayer.h"

#include <chrono>
#include <cstdlib>
#include <cstring>
#include <random>
#include <regex>

#include <gtest/gtest.h>

#include "contentstore/Cfs.h"
#include "dungeon/core/commands/CommandData.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/map/MapManager.h"
#include "engine/Engine.h"
#include "engine/draw/Font.h"
#include "engine/draw/ImageRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/object/Calls.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/ScreenFaults.h"
#include "engine/script/LuaState.h"
#include "engine/stream/Pool.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/Widget.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/JsonValue.h"
#include "foundation/locale/pqLocalization.h"
#include "media/Media.h"
#include "scripting/host/ScriptMachine.h"
#include "services/dialogs/ScreenPrompt.h"
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"
#include "startup/flow/SceneChanger.h"
#include "tests/roads/HostileScript.h"
#include "tests/roads/Sight.h"
#include "webapi/UrlSchemeManager.h"
#include "webapi/WebAPIEncDec.h"

using engine::Input;
using engine::Value;
using engine::Vector2;
using MarloxLib::Qs::JsonUtil;

namespace {

constexpr double kPatience = 20;  // seconds of the game

double FramesPerSecond() {
  const char* wanted = std::getenv("ROAD_RATE");
  return wanted ? std::atof(wanted) : 30;
}

// Every frame lasts this long for the game, however long it takes to compute. It is set at program
// start, so a later change of ROAD_RATE has no effect.
const double kFrame = 1 / FramesPerSecond();  // in seconds

// What the game logs, not as an error, when a sound is missing.
constexpr const char* kMissingSound[] = {"サウンドファイル '", "excel未定義"};

// Where Touch last began. Tap compares with it to notice that it is about to touch the same spot
// again.
Vector2 lastTouch;

[[noreturn]] void GiveUp(const std::string& what) {
  throw engine::Error(what + "\n" + Sight::Describe());
}

engine::SceneObject& Seen(const std::string& name) {
  engine::SceneObject* object = Sight::Find(name);
  if (!object) GiveUp("there is no \"" + name + "\" to see");
  return *object;
}

// Roads count as pictures do, from the upper left corner.
Vector2 Flipped(Vector2 point) { return {point.x, float(engine::Screen::Height()) - point.y}; }

// The key is held for one frame so that the game sees it down, and two frames follow the release
// for the reaction.
void PressKey(engine::Key key) {
  Input::PressKey(key);
  engine::Frame::Run(kFrame);
  Input::ReleaseKey(key);
  engine::Frame::Run(kFrame, 2);
}

// Hidden ones too.
Value ComponentNamed(const std::string& className) {
  const engine::ClassInfo* wanted = engine::Registry::Find(className);
  Value found;
  for (engine::SceneObject* root : engine::Scenes::Roots()) {
    root->Visit([&](engine::SceneObject& object) {
      for (engine::Component* component : object.Components()) {
        // Derived classes count as well. An unknown class name finds nothing and gives nil, as an
        // absent component does.
        if (wanted && found.IsNone() && component->Class().IsA(*wanted)) found = component;
      }
      // False stops the visit once something is found.
      return found.IsNone();
    });
  }
  return found;
}

}  // namespace

TestPlayer::TestPlayer(const std::string& language) : language_(language) {
  engine::Pool::UseThreads(false);  // a test's frames do not wait for them
  engine::Engine::Start(engine::Engine::Display::None);
  // Nobody plays by universal time: these are the summer clocks of New York and Tokyo.
  const int64_t hoursAhead = language == "jp" ? 9 : -4;
  // The moment stays the real one and only the offset is set: 9 hours ahead for "jp", 4 behind for
  // any other language.
  engine::Clock::SetUtcNowTicks(engine::Clock::UtcNowTicks(), hoursAhead * DateTime::kTicksPerHour);
  Configure::Parse("MinEyecatchWait=0");
  pqLocalization::SetLocale(language);
  devices_.deviceId = device_;
  MarloxLib::Qs::SystemPrefs::SetDeviceId(device_);
  // From here on requests of the game end in Answer. Both this handler and the log listener hold a
  // pointer to the player.
  engine::WebRequest::AnswerWith([this](const engine::WebCall& call) { return Answer(call); });
  logListener_ = engine::Log::AddListener([this](auto text, auto, engine::LogKind kind) {
    NoteLogLine(text, kind == engine::LogKind::Error || kind == engine::LogKind::Exception);
  });
}

TestPlayer::~TestPlayer() {
  // Lines still queued are delivered while the listener exists, or errors at the end of a road
  // would be lost. Then the listener goes, before the object it points to.
  engine::Log::Deliver();
  engine::Log::RemoveListener(logListener_);
  engine::Engine::Stop();
  engine::Pool::UseThreads(true);
  // The pointer is global and would otherwise outlast the player.
  _G::Cfs = nullptr;
}

engine::WebAnswer TestPlayer::Answer(const engine::WebCall& call) {
  // Status 0 stands for no answer at all. Such calls are not recorded, so Requests does not count
  // what was sent while unplugged.
  if (isServerGone_) return {0, "Could not connect to the server", {}, {}};
  const std::string api = WebApiManager::WEBAPI_URL() + "/";
  if (call.address.starts_with(api)) {
    // Kept without the common address, which is how roads name a call. Repeated calls are listed
    // each time, but bodies_ holds just the latest body of each.
    requests_.push_back(call.address.substr(api.size()));
    bodies_[requests_.back()] = call.body;
  }
  return server_.Answer(call);
}

// Without what the game adds to every request.
std::string TestPlayer::BodyOf(const std::string& call) const {
  if (!bodies_.contains(call)) GiveUp(call + " has not been called");
  // The body was recorded as sent, so it has to be opened before it can be read as JSON.
  Json body = ReadJson(WebApiManagerLib::WebAPIEncDec::OpenRequest(bodies_.at(call)).text);
  for (const char* added : {"transaction_uuid", "time_travel"}) body.erase(added);
  return body.dump();
}

// Exceptions fail every test, not only a road.
void TestPlayer::NoteLogLine(std::string_view text, bool isError) const {
  const auto isInText = [text](std::string_view words) { return text.find(words) != text.npos; };
  // Expected words are looked for anywhere in the line, and come first: they also excuse a missing
  // sound.
  if (std::ranges::any_of(expectedErrors_, isInText)) return;
  const std::string& scene = engine::Scenes::CurrentName();
  const bool hasSounds = scene != "00_Initialize" && scene != "99_Dummy";  // they are downloaded
  if (isError || (hasSounds && std::ranges::any_of(kMissingSound, isInText)))
    ADD_FAILURE() << "logged: " << text;
}

// As after a crash: what was not saved is lost.
void TestPlayer::Start() {
  if (SceneChanger* changer = SceneChanger::Instance()) {
    // Saving is turned off before the reboot, so that leaving the dungeon cannot store its state
    // on the way.
    if (RogueLib::RogueEngine::HasInstance()) RogueLib::RogueEngine::Instance().StateSaveDisable();
    changer->Reboot();
  } else {
    // The first start in this process: there is nothing to reboot yet.
    engine::Scenes::LoadAtOnce("00_Initialize");
  }
  Wait(kFrame);
}

void TestPlayer::Wait(double seconds) {
  // Runs whole frames until the time is covered, and none for 0 seconds.
  for (double time = 0; time < seconds; time += kFrame) engine::Frame::Run(kFrame);
}

// Ends when the condition holds or time is up. Normally only game time counts, which may pass far
// faster than real time. With other players in the room or another process, answers take real
// time, so frames go on until both clocks have run out.
bool TestPlayer::PlayUntil(const std::function<bool()>& isThere, double seconds) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  const auto mayStillCome = [&] {
    return Company::IsKept() && std::chrono::steady_clock::now() < end;
  };
  for (double time = 0; time < seconds || mayStillCome(); time += kFrame) {
    if (isThere()) return true;
    engine::Frame::Run(kFrame);
  }
  // One more look, since the last frame may have brought it about.
  return isThere();
}

// Nothing blocks the screen and no change of scene is under way. Before the scene changer exists
// the game does not count as idle.
bool TestPlayer::IsIdle() {
  const SceneChanger* changer = SceneChanger::Instance();
  return !WindowManager::IsScreenLocked() && changer && changer->State() == SceneChangerState::NONE;
}

// Waits until the thing is within reach and stands still.
void TestPlayer::Tap(const std::string& name, double seconds) {
  std::optional<Vector2> point;
  const auto standsStill = [&] {
    // Compares with the point of the look before, one frame earlier, and accepts less than 2
    // pixels of movement. The first look has nothing to compare with, so a tap needs at least two.
    // A thing out of reach clears the point and the comparison starts over.
    const auto before = std::exchange(point, Sight::Reach(name));
    return point && before && (*point - *before).Length() < 2;
  };
  const auto reach = [&] {
    if (!PlayUntil(standsStill, kPatience)) GiveUp("\"" + name + "\" cannot be touched");
  };
  reach();
  if ((*point - lastTouch).Length() < 60) {
    Wait(1);  // or what has come there would not take the tap yet
    // Looked for again because a second has passed and the thing may have moved or gone. The old
    // point is still held, so one look suffices if it has not moved.
    reach();
  }
  Touch(*point, *point, seconds);
}

void TestPlayer::Touch(Vector2 from, Vector2 to, double seconds) {
  lastTouch = from;
  Input::Press(from);
  // At least one frame, even for 0 seconds. A drag of 0.2 seconds at 30 frames per second takes 6,
  // and after the third the finger is halfway.
  const int frames = std::max(1, int(seconds / kFrame));
  for (int frame = 1; frame <= frames; ++frame) {
    engine::Frame::Run(kFrame);
    if (from != to) Input::Move(from + (to - from) * (float(frame) / float(frames)));
  }
  // The last move comes after the last frame of the loop. Without this frame the finger would lift
  // before the game saw it arrive.
  if (from != to) engine::Frame::Run(kFrame);
  Input::Release();
  engine::Frame::Run(kFrame, 2);
}

void TestPlayer::PressBackKey() { PressKey(engine::Key::Escape); }

void TestPlayer::TouchAtRandom(int frames, int seed) {
  // This generator gives the same numbers on every platform, so a seed repeats its touches as long
  // as the screen offers the same things.
  std::mt19937 random(static_cast<uint32_t>(seed));
  const auto anywhere = [&] {
    const auto x = float(random() % uint32_t(engine::Screen::Width()));
    return Vector2{x, float(random() % uint32_t(engine::Screen::Height()))};
  };
  // Counts frames of the game, not touches. The last action is finished even if it runs past the
  // end.
  for (const int end = engine::Clock::FrameCount() + frames; engine::Clock::FrameCount() < end;) {
    const std::vector<Vector2> things = Sight::Touchable();
    // Of ten kinds, 0 to 5 touch a thing, 5 of them for 0.8 seconds; 6 and 7 touch anywhere, 8
    // drags between two random points and 9 presses the back key. With nothing to touch, the first
    // six go anywhere too.
    const auto kind = random() % 10;
    const Vector2 from =
        kind < 6 && !things.empty() ? things[random() % things.size()] : anywhere();
    const Vector2 to = kind == 8 ? anywhere() : from;
    kind == 9 ? PressBackKey() : Touch(from, to, kind == 5 ? 0.8 : 0);
    engine::Frame::Run(kFrame, int(random() % 8));
  }
}

// Draws into an image, as the engine runs without a display. The update comes first, so that
// changes since the last frame are in the picture.
engine::Image TestPlayer::Picture() {
  engine::DrawList list;
  engine::Canvas::Update();
  engine::Canvas::Draw(list);
  engine::ImageRenderer renderer;
  renderer.Draw(list, {0, 0, 0, 255});
  return renderer.Picture();
}

// What was made for another state of the screen is still there: texts can read right and look
// wrong.
void TestPlayer::ComparePicture() {
  const engine::Image before = Picture();
  for (engine::SceneObject* root : engine::Scenes::Roots()) {
    // Tells every widget that it has changed, so that the second picture is built from the present
    // state. A difference means that something had not been renewed by itself.
    for (auto* widget : root->GetAllInChildren<engine::Widget>()) widget->Changed();
  }
  const engine::Image after = Picture();
  const size_t bytes = size_t(after.Width()) * size_t(after.Height()) * sizeof(engine::Colour32);
  // Compares all rows in one go from the first, which relies on rows that follow each other
  // without gaps and on pictures of equal size.
  if (std::memcmp(before.Row(0), after.Row(0), bytes) != 0) {
    ADD_FAILURE() << "the screen shows something outdated\n" << Sight::Describe();
  }
}

void TestPlayer::CheckScreen() const {
  static const std::regex code(R"(^\w+:\w+ \{.*\}$)");  // what stands for a missing text
  for (const std::string& fault : engine::ScreenFaults::OfScene(language_ != "jp")) {
    ADD_FAILURE() << fault;
  }
  for (const std::string& text : Sight::Texts()) {
    // A text such as "menu:title {}" has this shape.
    if (std::regex_search(text, code)) ADD_FAILURE() << "there is no text for " << text;
  }
}

void TestPlayer::SavePicture(const std::string& name) const {
  const char* folder = std::getenv("TAVROLIN_PICTURES");
  // Pictures are made only on request. "Menu" in English becomes "Menu.en.png" in that folder, so
  // the languages do not overwrite each other.
  if (!folder) return;
  engine::Files::Write(engine::Path(folder) / (name + "." + language_ + ".png"),
                       Picture().EncodePng());
}

void TestPlayer::OfferTo(engine::LuaState& lua) {
  using Text = const std::string&;
  using Seconds = std::optional<double>;
  // Must run before anything is offered, and before company_.OfferTo in particular, which looks up
  // the same Offer function.
  lua.Run("Player = {} function Offer(name, action) Player[name] = action end", "player");
  const auto offer = [&](const char* name, auto action) {
    engine::LuaState::Call(lua.Find("Offer"), name, std::function(action));
  };

  company_.OfferTo(lua);
  offer("Start", Start);
  offer("Wait", Wait);
  offer("IsIdle", IsIdle);
  offer("Scene", [] { return engine::Scenes::CurrentName(); });
  offer("Until", [](std::function<Value()> isThere, Seconds seconds) {
    const auto isTrue = [&] {
      const Value answer = isThere();
      // Truth as Lua has it: only nil and false count as no, so 0 and an empty text end the wait.
      return !answer.IsNone() && answer != Value(false);
    };
    if (!PlayUntil(isTrue, seconds.value_or(kPatience))) GiveUp("it did not come to that");
  });

  offer("Tap", [](Text name, Seconds seconds) { Tap(name, seconds.value_or(0)); });
  offer("Drag", [](float x, float y, float toX, float toY, Seconds seconds) {
    // Roads give points from the upper left corner, Touch takes them from the lower left.
    Touch(Flipped({x, y}), Flipped({toX, toY}), seconds.value_or(0.2));
  });
  offer("Back", PressBackKey);
  offer("Key", [](Text letter) { PressKey(engine::Key(letter.at(0))); });
  offer("Type", [](Text text) {
    Input::Type(text);
    Wait(kFrame);
  });
  offer("TouchAtRandom", TouchAtRandom);
  offer("WillType", [this](Text text, std::optional<std::string> button) {
    // Prepares the answer; it is used when the game next asks for text.
    devices_.promptText = text;
    devices_.promptButton = button.value_or("Ok");
  });
  // Shared by the two functions below, which live on after OfferTo has returned. The text is fixed
  // at Copy, so later changes on the screen do not affect what is pasted.
  const auto copied = std::make_shared<std::string>();
  offer("Copy", [copied](Text name) { *copied = Sight::TextOf(Seen(name)); });
  offer("WillPaste", [this, copied] { devices_.promptText = *copied; });

  offer("Sees", [](Text name) { return Sight::Find(name) != nullptr; });
  offer("IsGrey", [](Text name) {
    return !engine::Ref(engine::Ref(Sight::Find(name))->Get<engine::Button>())->IsEnabled();
  });
  // Asks in the same way as Tap, so it too may leave a list scrolled to the thing.
  offer("CanTouch", [](Text name) { return Sight::Reach(name).has_value(); });
  offer("Text", [](Text name) { return Sight::TextOf(Seen(name)); });
  offer("Texts", Sight::Texts);
  offer("X", [](Text name) { return Sight::PlaceOf(Seen(name)).x; });
  offer("Y", [](Text name) { return Flipped(Sight::PlaceOf(Seen(name))).y; });
  offer("Describe", Sight::Describe);
  offer("Look", [this](std::optional<std::string> name) {
    // The checks run at every look; the name only decides whether a picture is saved.
    CheckScreen();
    if (name) SavePicture(*name);
  });
  offer("ComparePicture", ComparePicture);
  offer("Resize", engine::Screen::FitInto);
  offer("TimesCharactersMoved", [] { return engine::GlyphSheet::Version() - 1; });
  offer("Language", [this] { return language_; });

  offer("Veteran", [this](std::optional<int> vorns) {
    server_.PrepareVeteran(vorns.value_or(0), device_);
    // Gives the second game's account a name of its own, so that the two players can be told apart
    // on the screen.
    if (Company::IsSecondGame())
      server_.Change([](gameserver::Profile& me) { me.Name = "Odo"; }, device_);
  });
  offer("Account", [this] { return JsonUtil::ToJToken(server_.Profile(device_)); });
  offer("ChangeAccount", [this](Json changes) {
    server_.Change(
        [&](gameserver::Profile& profile) {
          Json all = JsonUtil::ToJToken(profile);
          // The account makes a round trip through JSON: given fields replace those of the same
          // name, and all others keep their values.
          all.update(changes);
          profile = JsonUtil::Deserialize<gameserver::Profile>(all);
        },
        device_);
  });
  offer("GiveVorn", [this](int32_t card, std::optional<int32_t> level) {
    int64_t id = 0;
    server_.Change(
        [&](gameserver::Account& me) {
          // The id is handed out through the captured variable, as Change itself does not pass on
          // a result.
          id = me.Adopt(gameserver::MakeVorn(card, level.value_or(1)))->Id;
        },
        device_);
    return id;
  });
  offer("Vorn", [this](int64_t id) {
    Json vorn;
    server_.Change(
        [&](gameserver::Account& me) {
          // Stays null if the account has no such vorn, which lets a road check that it is gone.
          if (const auto owned = me.vorns.Find(id)) vorn = JsonUtil::ToJToken(*owned);
        },
        device_);
    return vorn;
  });
  offer("GiveArmament", [this](Json fields) {
    int64_t id = 0;
    server_.Change([&](gameserver::Account& me) {
      // Begins with a complete armament made from "arm_id", which is therefore required, and then
      // lays the given fields over it. A road names only what matters to it.
      Json all = JsonUtil::ToJToken(*gameserver::MakeArmament(fields.at("arm_id").get<int32_t>()));
      all.update(fields);
      id = me.Adopt(std::make_shared<Armament>(JsonUtil::Deserialize<Armament>(all)))->Id;
    });
    return id;
  });
  offer("Armament", [this](int64_t id) {
    Json kept;
    server_.Change([&](gameserver::Account& me) {
      if (const auto arm = me.arms.Find(id)) kept = JsonUtil::ToJToken(*arm);
    });
    return kept;
  });
  offer("Deny", [this](Text call, const std::optional<std::string>& error) {
    // There is room for one denied call; naming another replaces it.
    server_.deniedCall = call;
    server_.denial = error.value_or("denied");
  });
  offer("BreakDown", [this](Text call) { server_.failingCall = call; });
  offer("LoseAnswer", [this](Text call) { server_.lostCall = call; });
  // Stays in force until a road calls it again with false.
  offer("Unplug", [this](bool isGone) { isServerGone_ = isGone; });
  offer("Body", [this](Text call) { return BodyOf(call); });
  // Counts exact matches since the player was made.
  offer("Requests", [this](Text call) { return std::ranges::count(requests_, call); });
  offer("PassTime",
        [](int64_t seconds) { TestServer::PassTime(seconds * DateTime::kTicksPerSecond); });

  offer("Find", [](Text name) { return Sight::Find(name); });
  offer("Component", ComponentNamed);
  offer("Send", [](const Value& component, Text operation, const Value& argument) {
    // The message goes to the object that owns the component, not to the component alone, and a
    // receiver is required.
    engine::Send(component.To<engine::Ref<engine::Component>>()->Owner(), operation, argument,
                 engine::Receiver::Required);
  });
  offer("File", [](Text name) {
    const auto bytes = engine::Files::Read(engine::Files::PersistentFolder() / name);
    // A missing file gives nil, an empty one an empty text.
    return bytes ? Value(*bytes) : Value();
  });
  offer("Add", [](engine::Ref<engine::SceneObject> object, Text className) {
    const engine::ClassInfo* wanted = engine::Registry::Find(className);
    if (!wanted) throw engine::Error("there is no class " + className);
    return Value(&object->Add(*wanted));
  });
  offer("New", [](Text className) {
    const engine::ClassInfo* wanted = engine::Registry::Find(className);
    // Only classes with a create function can be made this way; components are put on an object
    // with Add instead.
    if (!wanted || !wanted->create) throw engine::Error("there is no record " + className);
    const std::shared_ptr<void> record = wanted->create();
    // The reference takes the shared pointer along, so the record lasts beyond this function.
    return Value(engine::Reference{wanted, record.get(), record, {}, false});
  });
  offer("SetField", [](const Value& holder, Text name, const Value& value) {
    const engine::Reference* thing = holder.AsReference();
    // Writes through the class description, as scripts do, so a road can set fields that have no
    // function here.
    const auto* field = thing ? thing->type->FindField(name) : nullptr;
    if (!field) throw engine::Error("there is no field " + name);
    engine::ClassInfo::Write(*thing, *field, value);
  });
  offer("Queue", [](Text action, Text id, Json fields) {
    using RogueLib::COMMAND::ACTION;
    const auto cell = [&](const char* key) {
      // A missing cell counts as 0, 0.
      const auto place = fields.value(key, std::array{0, 0});
      return RogueLib::POINT(place[0], place[1]);
    };
    RogueLib::COMMAND::DATA command(
        action == "NOTIFICATION" ? ACTION::NOTIFICATION : ACTION::MESSAGE,
        RogueLib::MessageCode(id), R"({"0":"Somebody","1":"7"})");
    command.itemNo = fields.value("item", 0);
    command.targetNo = fields.value("target", 0);
    command.trapExcelId = fields.value("trap", 0);
    command.FromTo(cell("from"), cell("to")).Extra(cell("to")).Queue();
  });
  offer("DropItem", [](int id, int x, int y) {
    const auto item = std::make_shared<RogueLib::MAP::ITEM::DATA>();
    item->excelId = id;
    RogueLib::MapManager::Instance().dropItem(x, y, item);
  });
  // Runs in the state of the game's script machine, not in the one that the road runs in.
  offer("Script", [](Text code) { ScriptMachine::Instance()->GetLua().Run(code, "road"); });
  offer("PlayHostileScript", [] {
    for (const std::string& crash : PlayHostileScript()) ADD_FAILURE() << crash;
  });
  offer("DamageContent", [](Text name) {
    const engine::Path file = _G::Cfs->LocalPathFromFile(name);
    // The size stays the same, so only a check of the content itself can notice the damage.
    engine::Files::Write(file, std::string(engine::Files::Size(file).value(), 'x'));
  });
  offer("FillDisk",
        [](bool isFull) { isFull ? engine::Files::StopAfter(0) : void(engine::Files::Resume()); });
  offer("ThingsForScripts", ThingsForScripts);
  offer("HarmlessMembers", HarmlessMembers);
  offer("InLesson", [](bool isOn) { TutorialState::isTutorial = isOn; });
  offer("Set", [](Text settings) { Configure::Parse(settings); });
  offer("LoadScene", [](Text scene) { engine::Scenes::LoadAtOnce(scene); });
  offer("OpenLink", [](Text link) {
    // Stores the link in the preferences first, because that is where the manager reads it from.
    engine::Preferences::SetString(UrlSchemeManager::schemeName, link);
    UrlSchemeManager::Instance()->LoadPlayerPrefs();
  });
  offer("UseMedia", [] {
    UseMedia();
    engine::Devices::Get().prompt = std::make_unique<ScreenPrompt>();
  });
  offer("DeviceCalls", [this] { return devices_.Calls(); });
  offer("PageSays", [this](Text page, Text message) {
    if (!devices_.WebView()) GiveUp("no page is open");
    engine::PageMessage said;
    said.page = page;
    said.text = message;
    devices_.WebView()->messageReceived.Raise(said);
    // One frame, so that the game has dealt with the message when the road goes on.
    Wait(kFrame);
  });
  offer("Pause", engine::Frame::Pause);
  offer("CloseWindow", engine::Frame::Quit);
  offer("HasOffer", [this](Text placement) { devices_.ready.insert(placement); });
  offer("ExpectError", [this](Text words) {
    // Has to come before the error, as lines are judged when they are delivered. The words stay
    // excused for the rest of the road.
    expectedErrors_.push_back(words);
    if (!exceptions_) exceptions_.emplace();
  });
}
