#pragma once

// Somebody who plays the whole game for a test: against the game server, by touching what is on the
// screen, on the game's own clock. Roads call it as the global table `Player`; README.md lists what
// it can do.
//
// A `name` is the name of a shown object, a chain such as "List/Row/Button", or the text of a
// label; "Row#2" is the second one that fits, counted from the top. What cannot be done throws.

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Value.h"
#include "tests/roads/Company.h"
#include "tests/support/Expect.h"
#include "tests/support/RecordedDevices.h"
#include "tests/tools/gameserver/TestServer.h"

namespace engine {
class LuaState;
}

class TestPlayer {
 public:
  explicit TestPlayer(const std::string& language);
  ~TestPlayer();

  void OfferTo(engine::LuaState& lua);

 private:
  // The game.
  static void Start();
  static void Wait(double seconds);
  static bool PlayUntil(const std::function<bool()>& isThere, double seconds);
  static bool IsIdle();

  // The screen.
  static void Tap(const std::string& name, double seconds);
  static void Touch(engine::Vector2 from, engine::Vector2 to, double seconds);
  static void PressBackKey();
  static void TouchAtRandom(int frames, int seed);
  void CheckScreen() const;
  static engine::Image Picture();
  static void ComparePicture();
  void SavePicture(const std::string& name) const;

  engine::WebAnswer Answer(const engine::WebCall& call);
  std::string BodyOf(const std::string& call) const;
  void NoteLogLine(std::string_view text, bool isError) const;

  const std::string language_;
  const std::string device_ =
      Company::IsSecondGame() ? Company::kSecondDevice : TestServer::kDevice;
  Company company_;
  RecordedDevices devices_;
  TestServer server_;
  std::vector<std::string> requests_;
  std::map<std::string, std::string> bodies_;  // of the last request to each call
  bool isServerGone_ = false;
  std::vector<std::string> expectedErrors_;
  std::optional<ExpectErrors> exceptions_;  // from then on NoteLogLine judges them alone
  int logListener_;
};
