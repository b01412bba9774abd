#pragma once

#include <map>
#include <memory>

#include "engine/device/rooms/LineSocket.h"
#include "engine/device/rooms/RoomHost.h"

namespace engine {

// The room service on a port of this machine.
class RoomServer {
 public:
  static constexpr int kUsualPort = 5055;

  enum class Reach { ThisMachine, Everybody };

  // Port 0 takes a free one; throws when the port is taken.
  explicit RoomServer(int port, Reach reach = Reach::ThisMachine);
  ~RoomServer();
  RoomServer(const RoomServer&) = delete;
  RoomServer& operator=(const RoomServer&) = delete;

  int Port() const;

  // Waits for what the clients send, at most so long, and answers it.
  void Serve(int milliseconds);

 private:
  void Accept();
  void Read(int client, LineSocket& socket);

  int listener_;
  std::map<int, std::unique_ptr<LineSocket>> clients_;
  RoomHost host_;
};

}  // namespace engine
