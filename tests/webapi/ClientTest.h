#pragma once

// The game's client with a server that does what the test says, and a screen on which dialogs show.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include <gmock/gmock.h>

#include "engine/web/WebRequest.h"
#include "foundation/json/Json.h"
#include "foundation/ports/SceneFlow.h"
#include "services/dialogs/CommonDialog.h"
#include "tests/support/RecordedDevices.h"

class ClientTest : public testing::Test, private SceneFlow {
 protected:
  struct Call {
    std::string address;
    engine::WebHeaders headers;
    int sequence = 0;
    std::string text;
    Json body;
  };
  // None: the answer is still on its way.
  using Server = std::function<std::optional<engine::WebAnswer>(const Call&)>;

  ClientTest();
  ~ClientTest() override;

  static engine::WebAnswer Answer(const Json& answer = Json::object());
  static engine::WebAnswer Failure(std::string error) { return {0, std::move(error), {}, {}}; }

  // The names of the calls that have come in since this was last asked.
  std::vector<std::string> TakeNames();
  static void Wait(double seconds);

  // The dialog on the screen as "title|message|buttons"; empty when there is none.
  static std::string Dialog();
  static void Press() { CommonDialog::Instance().Close(); }

  std::vector<Call> calls;
  Server server = [](const Call&) { return Answer(); };
  RecordedDevices devices;
  bool isSceneChanging = false;
  int reboots = 0;

 private:
  bool IsChanging() override { return isSceneChanging; }
  void Reboot() override { ++reboots; }

  Port<SceneFlow> flowPort_;
  size_t taken_ = 0;
  std::string last_;
};
