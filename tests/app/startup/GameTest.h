#pragma once

// The game as the program starts it, with a game server beside it and outside services that write
// down what they are asked. Frames follow each other as fast as they can.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include <gmock/gmock.h>

#include "engine/web/WebRequest.h"
#include "foundation/json/Json.h"
#include "tests/support/RecordedDevices.h"
#include "tests/tools/gameserver/TestServer.h"

class GameTest : public testing::Test {
 protected:
  static constexpr double kFrame = 1 / 30.0;
  static constexpr const char* kDevice = TestServer::kDevice;

  GameTest();
  ~GameTest() override;

  static void Start();  // or starts it anew

  // Plays until then, for a minute at most.
  static bool PlayUntil(const std::function<bool()>& isThere);
  static bool PlayTo(std::string_view scene);  // and until the player can do something there
  static bool PlayToTitle() { return PlayTo("01_Title"); }

  // Of the services, without the keys, which every machine has of its own.
  std::vector<std::string> Calls() const;

  // Into the folder TAVROLIN_PICTURES, when somebody wants to look at the screens.
  void SavePicture(const std::string& name) const;

  RecordedDevices devices;
  TestServer server;

 private:
  const char* pictures_ = std::getenv("TAVROLIN_PICTURES");
};
