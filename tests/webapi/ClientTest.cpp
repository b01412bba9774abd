/*
 * Runs the game's web client against a server that the test supplies as a function. The
 * constructor starts the engine, fills in classes, secrets, settings and clock, builds a screen
 * for dialogs and then takes over the answering of web requests. A new request is opened, noted in
 * calls and handed to server, whose answer goes back to the client. Nothing moves by itself: a
 * test lets frames pass with Wait and then looks at TakeNames or Dialog.
 */
#include "tests/webapi/ClientTest.h"

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/system/Clock.h"
#include "foundation/Configure.h"
#include "foundation/RegisterFoundation.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/PlayerAccount.h"
#include "masterdata/RegisterMasterData.h"
#include "scripting/host/RegisterScripting.h"
#include "services/RegisterServices.h"
#include "tests/foundation/TestSecrets.h"
#include "webapi/RegisterWebApi.h"
#include "webapi/WebAPIEncDec.h"
#include "webapi/WebApiManager.h"

using engine::Engine;
using engine::WebCall;
using WebApiManagerLib::WebAPIEncDec;

namespace {

void RegisterOnce() {
  // The commas run these from left to right, and the static keeps it to once per process, although
  // each test builds a fixture.
  static const bool done = (RegisterFoundation(), RegisterMasterData(), RegisterScripting(),
                            RegisterServices(), RegisterWebApi(), true);
  (void)done;
}

}  // namespace

ClientTest::ClientTest() {
  Engine::Start(Engine::Display::Image);
  RegisterOnce();
  UseTestSecrets();
  Configure::Parse("Url.WebApi=https://game/api\nUrl.Webview=https://game/pages/\nDev=false");
  pqLocalization::SetLocale("en");
  // One tick past the full second, so a time that loses its fraction on the way no longer equals
  // the clock.
  engine::Clock::SetUtcNowTicks(DateTime::Of(2026, 3, 4, 5, 6, 7)->ticks + 1);
  flowPort_.Open(*this);
  // Has to follow the settings, from which the manager takes its address.
  WebApiManager::Reset();

  engine::SceneObject* screen = engine::SceneObject::Create("Screen");
  screen->Add<engine::ScreenRoot>();
  engine::SceneObject::Create("Camera", screen)->Add<engine::Camera>().isForWidgets = true;

  engine::WebRequest::AnswerWith([this](const WebCall& call) {
    // A body carries its sequence number, so the same bytes mean the same request. It is not noted
    // twice, but server is asked again each time and may give none until its answer is due.
    if (call.body != last_) {  // else it is asked once more whether the answer is there
      last_ = call.body;
      const WebAPIEncDec::Message message = WebAPIEncDec::OpenRequest(call.body);
      calls.push_back(
          {call.address, call.headers, message.sequence, message.text, Json::parse(message.text)});
    }
    return server(calls.back());
  });
}

ClientTest::~ClientTest() {
  Engine::Stop();
  // The handler holds this fixture, so it must be taken away before the fixture is gone.
  engine::WebRequest::AnswerWith({});
  engine::Clock::Reset();
}

// Sealed in the form that WebAPIEncDec::Decrypt opens, so a test can write its answer as plain
// JSON.
engine::WebAnswer ClientTest::Answer(const Json& answer) {
  return {200,
          "",
          {{"CONTENT-TYPE", "application/marloxrune"}},
          WebAPIEncDec::SealAnswer(answer.dump())};
}

std::vector<std::string> ClientTest::TakeNames() {
  std::vector<std::string> names;
  // taken_ stays where the last call left it, so each name is given out once.
  for (; taken_ < calls.size(); ++taken_) {
    names.push_back(calls[taken_].address.substr(std::string("https://game/api/").size()));
  }
  return names;
}

void ClientTest::Wait(double seconds) {
  constexpr int kFramesPerSecond = 20;
  // Frames of 0.05 seconds: Wait(0.5) runs 10 of them. The cast drops a part of a frame, so less
  // than 0.05 runs none.
  engine::Frame::Run(1.0 / kFramesPerSecond, int(seconds * kFramesPerSecond));
}

std::string ClientTest::Dialog() {
  auto* dialog = engine::Scenes::FindFirst<CommonDialog>();
  if (!dialog) return {};
  // A dialog with two buttons gives four parts, "title|message|ok|cancel"; one with a single
  // button gives three.
  const std::string buttons = dialog->Ok2Button->IsActive()
                                  ? dialog->Ok2Label->Text() + "|" + dialog->Cancel2Label->Text()
                                  : dialog->OkLabel->Text();
  return dialog->TitleLabel->Text() + "|" + dialog->MessageLabel->Text() + "|" + buttons;
}
