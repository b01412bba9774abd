#pragma once

// Company for the player of a road: a room server on a free port, and a second game in a process of
// its own, which shares the accounts and does what it is told. The two take turns.

#include <memory>
#include <string>
#include <vector>

#include <sys/types.h>

#include "foundation/json/JsonFwd.h"

namespace engine {
class LineSocket;
class LuaState;
class RoomClient;
class RoomServer;
}  // namespace engine

class Company {
 public:
  static constexpr const char* kSecondDevice = "fedcba9876543210fedcba9876543210";

  Company();  // before the game server starts
  ~Company();

  static bool IsSecondGame();
  static bool IsKept() { return isKept_; }  // then answers take real time
  void OfferTo(engine::LuaState& lua);
  static void Obey(engine::LuaState& lua);  // the life of the second game

 private:
  void OpenRooms();
  void Serve(int milliseconds);
  void AddStranger(const std::string& name);
  void AddHost(const std::string& name, const std::string& server);
  void StartSecondGame();
  Json Order(const std::string& code);

  static inline bool isKept_ = false;
  std::unique_ptr<engine::RoomServer> rooms_;
  std::vector<std::unique_ptr<engine::RoomClient>> strangers_;
  std::unique_ptr<engine::LineSocket> orders_;
  pid_t second_ = 0;
};
