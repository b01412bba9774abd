#include "tests/app/startup/GameTest.h"

#include "app/RegisterGame.h"
#include "contentstore/Cfs.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Pool.h"
#include "engine/system/Clock.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/store/Secrets.h"
#include "foundation/store/SystemPrefs.h"
#include "foundation/text/Text.h"
#include "services/screens/WindowManager.h"
#include "startup/flow/SceneChanger.h"
#include "webapi/WebApiManager.h"

using engine::Engine;
using engine::Scenes;

GameTest::GameTest() {
  RegisterGame();
  engine::Clock::SetUtcNowTicks(engine::Clock::UtcNowTicks());  // real time passes with the frames
  engine::Pool::UseThreads(false);  // a test's frames do not wait for them
  Engine::Start(pictures_ ? Engine::Display::Image : Engine::Display::None);
  engine::WebRequest::AnswerWith([this](const engine::WebCall& call) { return Answer(call); });
  Configure::Parse(server_.SettingsOfGame());
  Configure::Parse(
      "Version=1.0.0\nPlatform=test\nTapjoyPlacements=Home,Clear\nInstallTracking.AppId=7\n"
      "Attribution.Package=game.of.test\nMinEyecatchWait=0");
  WebApiManager::Reset();  // takes its address from the settings
  pqLocalization::SetLocale("en");
  devices.deviceId = kDevice;
  MarloxLib::Qs::SystemPrefs::SetDeviceId(kDevice);  // by which the server knows the account
  LocalAccounts(accounts_).Keep(kDevice, LocalAccounts::NewAccount());
  ChangeAccount({{"id", 17},
                 {"scale", 3},
                 {"gold", 400},
                 {"emerald", 50},
                 {"home_level", 6},
                 {"area_no", 2},
                 {"dungeon_no", 4}});
}

GameTest::~GameTest() {
  Engine::Stop();
  engine::WebRequest::AnswerWith(nullptr);
  engine::Pool::UseThreads(true);
  engine::Clock::Reset();
  _G::Cfs = nullptr;
}

void GameTest::Start() {
  if (SceneChanger* changer = SceneChanger::Instance()) {
    changer->Reboot();
  } else {
    Scenes::LoadAtOnce("00_Initialize");
  }
}

bool GameTest::PlayUntil(const std::function<bool()>& isThere) {
  for (double time = 0; time < 60; time += kFrame) {
    if (isThere()) return true;
    engine::Frame::Run(kFrame);
  }
  return false;
}

bool GameTest::PlayTo(std::string_view scene) {
  return PlayUntil([=] {
    return Scenes::CurrentName() == scene && !WindowManager::IsScreenLocked() &&
           SceneChanger::Instance()->State() == SceneChangerState::NONE;
  });
}

std::vector<std::string> GameTest::Calls() const {
  std::vector<std::string> calls = devices.Calls();
  for (std::string& call : calls) {
    ReplaceAll(call, Secrets::Get("InitializeManager.installTrackingKey"), "INSTALL-KEY");
    ReplaceAll(call, Secrets::Get("InitializeManager.attributionKey"), "ATTRIBUTION-KEY");
  }
  return calls;
}

void GameTest::ChangeAccount(const Json& changes) const {
  Json account = Account();
  account.update(changes);
  LocalAccounts(accounts_).Keep(kDevice, account);
}

void GameTest::SavePicture(const std::string& name) const {
  if (!pictures_) return;
  engine::Files::Write(engine::Path(pictures_) / (name + ".png"), Engine::Picture().EncodePng());
}

std::optional<engine::WebAnswer> GameTest::Answer(const engine::WebCall& call) {
  if (!refusedCall.empty() && call.address.ends_with("/" + refusedCall)) {
    return engine::WebAnswer{500, "500 Internal Server Error", {}, {}};
  }
  if (!deniedCall.empty() && call.address.ends_with("/" + deniedCall)) {
    return engine::WebAnswer{200, "", {}, R"({"error": "denied"})"};
  }
  return server_.Answer(call);
}
