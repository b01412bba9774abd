/*
 * Runs a RoomHost in this process and keeps a queue of lines for each client. A Link hands what it
 * sends straight to the host, whose replies are in the queues before Send returns; Receive takes
 * them out one at a time. Links share the Server, so it lives on while one of them remains.
 */
#include "engine/device/rooms/LocalRooms.h"

#include <deque>
#include <map>
#include <string>
#include <utility>

#include "engine/device/rooms/RoomHost.h"

namespace engine {

struct LocalRooms::Server {
  RoomHost host{[this](int client, const std::string& line) { waiting[client].push_back(line); }};
  std::map<int, std::deque<std::string>> waiting;
  bool running = true;
};

class LocalRooms::Link : public RoomLink {
 public:
  explicit Link(std::shared_ptr<Server> server)
      : server_(std::move(server)), client_(server_->host.AddClient()) {}
  ~Link() override { Leave(); }

  void Send(std::string_view line) override {
    if (IsOpen() && !server_->host.Receive(client_, line)) Leave();
  }

  std::optional<std::string> Receive() override {
    if (!IsOpen()) return std::nullopt;
    // Changed room lists are sent out here, since nothing else in this class drives the host.
    server_->host.SendRoomLists();
    std::deque<std::string>& lines = server_->waiting[client_];
    if (lines.empty()) return std::nullopt;
    std::string line = std::move(lines.front());
    lines.pop_front();
    return line;
  }

  bool IsOpen() override { return present_ && server_->running; }

 private:
  void Leave() {
    // Runs both after a refused line and in the destructor; the exchange makes the host remove the
    // client once.
    if (std::exchange(present_, false)) server_->host.RemoveClient(client_);
    server_->waiting.erase(client_);
  }

  std::shared_ptr<Server> server_;
  int client_;
  bool present_ = true;
};

LocalRooms::LocalRooms() : server_(std::make_shared<Server>()) {}

std::unique_ptr<RoomLink> LocalRooms::Connect(std::string_view) {
  return server_->running ? std::make_unique<Link>(server_) : nullptr;
}

void LocalRooms::Stop() { server_->running = false; }

}  // namespace engine
