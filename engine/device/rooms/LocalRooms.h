#pragma once

#include <memory>

#include "engine/device/rooms/RoomLink.h"

namespace engine {

// A room server inside this program, for tests and for playing alone. What a client sends is
// answered at once and waits for the client's next Service().
class LocalRooms : public RoomService {
 public:
  LocalRooms();
  std::unique_ptr<RoomLink> Connect(std::string_view region) override;

  // As when the server ends: all connections break.
  void Stop();

 private:
  struct Server;
  class Link;

  std::shared_ptr<Server> server_;
};

}  // namespace engine
