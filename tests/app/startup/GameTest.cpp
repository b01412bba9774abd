/*
 * Runs the whole game inside a test, frame by frame and without worker threads, so that a test
 * decides when time passes. The constructor sets up engine, configuration and the player's
 * account; Start then opens the first scene or reboots, and PlayUntil drives frames until a
 * condition holds. The devices record what the game asks of outside services, and Calls gives that
 * record in a form that tests can compare.
 */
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
  engine::Pool::UseThreads(false);  // a test's frames do not wait for them
  // Pictures are drawn only if the environment variable is set; SavePicture checks the same
  // pointer before it asks for one.
  Engine::Start(pictures_ ? Engine::Display::Image : Engine::Display::None);
  Configure::Parse(
      "Platform=test\nTapjoyPlacements=Home,Clear\nInstallTracking.AppId=7\n"
      "Attribution.Package=game.of.test\nMinEyecatchWait=0");
  pqLocalization::SetLocale("en");
  devices.deviceId = kDevice;
  server.Change([](gameserver::Account& me) {
    me.Scale = 3;
    me.Gold = 400;
    me.Emerald = 50;
    // Index 5 is the sixth entry of the list, so this player is reported at level 6.
    me.Exp = Master::HomeLevel::List.at(5)->Exp;
    me.AreaNo = 2;
    me.DungeonNo = 4;
  });
}

GameTest::~GameTest() {
  Engine::Stop();
  engine::Pool::UseThreads(true);
  // The pointer is global: left set, it would let a later test that waits for content storage go
  // on at once.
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
  // Counts game time, not real time: 60 s in steps of 1/30 s are about 1800 frames. A condition
  // that already holds costs no frame.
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
  // The keys differ between machines, so fixed words take their place before a test compares the
  // calls.
  for (std::string& call : calls) {
    ReplaceAll(call, Secrets::Get("InitializeManager.installTrackingKey"), "INSTALL-KEY");
    ReplaceAll(call, Secrets::Get("InitializeManager.attributionKey"), "ATTRIBUTION-KEY");
  }
  return calls;
}

void GameTest::SavePicture(const std::string& name) const {
  if (!pictures_) return;
  engine::Files::Write(engine::Path(pictures_) / (name + ".png"), Engine::Picture().EncodePng());
}
