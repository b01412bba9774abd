/*
 * Connects to the room server on a detached thread, which hands over the socket through a shared
 * atomic number. From 0 up the number is a socket, below that one of three states. The link picks
 * the socket up at the next Send or Receive, wraps it in a LineSocket and first sends the lines
 * that were waiting, in their order.
 */
#include "engine/device/rooms/NetworkRooms.h"

#include <atomic>
#include <thread>
#include <utility>
#include <vector>

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/device/rooms/LineSocket.h"

namespace engine {
namespace {

constexpr int kDialing = -1;
constexpr int kFailed = -2;
constexpr int kHungUp = -3;

int Dial(const std::string& host, const std::string& port) {
  addrinfo hints{};
  hints.ai_socktype = SOCK_STREAM;
  addrinfo* addresses = nullptr;
  if (::getaddrinfo(host.c_str(), port.c_str(), &hints, &addresses) != 0) return kFailed;
  int connected = kFailed;
  // Tries the addresses in turn until one accepts; kFailed remains if none does.
  for (const addrinfo* a = addresses; a && connected < 0; a = a->ai_next) {
    const int one = ::socket(a->ai_family, a->ai_socktype | SOCK_CLOEXEC, a->ai_protocol);
    if (one < 0) continue;
    if (::connect(one, a->ai_addr, a->ai_addrlen) == 0) {
      connected = one;
    } else {
      ::close(one);
    }
  }
  ::freeaddrinfo(addresses);
  return connected;
}

// Looking up a name and connecting can take long, so a thread does it. What is sent meanwhile
// waits.
class DialedLink : public RoomLink {
 public:
  DialedLink(std::string host, std::string port) {
    std::thread([dialed = dialed_, host = std::move(host), port = std::move(port)] {
      const int socket = Dial(host, port);
      int expected = kDialing;
      // This succeeds only while the link still waits. If the destructor has put kHungUp there
      // first, nobody will pick the socket up, so the thread closes it.
      if (!dialed->compare_exchange_strong(expected, socket) && socket >= 0) ::close(socket);
    }).detach();
  }

  ~DialedLink() override {
    const int socket = dialed_->exchange(kHungUp);
    // A socket that arrived but was not picked up has no other owner; after PickUp the LineSocket
    // closes it.
    if (socket >= 0 && !socket_) ::close(socket);
  }

  void Send(std::string_view line) override {
    PickUp();
    if (socket_) {
      socket_->Send(line);
    } else {
      early_.emplace_back(line);
    }
  }

  std::optional<std::string> Receive() override {
    PickUp();
    if (!socket_) return std::nullopt;
    socket_->Flush();
    return socket_->Receive();
  }

  // A link that is still dialing counts as open, or RoomClient::Service() would report it lost.
  bool IsOpen() override { return socket_ ? socket_->IsOpen() : *dialed_ != kFailed; }

 private:
  void PickUp() {
    if (socket_ || *dialed_ < 0) return;
    socket_ = std::make_unique<LineSocket>(*dialed_);
    for (const std::string& line : std::exchange(early_, {})) socket_->Send(line);
  }

  // Shared with the thread, which may outlast the link.
  const std::shared_ptr<std::atomic<int>> dialed_ = std::make_shared<std::atomic<int>>(kDialing);
  std::unique_ptr<LineSocket> socket_;
  std::vector<std::string> early_;
};

}  // namespace

NetworkRooms::NetworkRooms(std::string host, int port)
    : host_(std::move(host)), port_(std::to_string(port)) {}

std::unique_ptr<RoomLink> NetworkRooms::Connect(std::string_view) {
  return std::make_unique<DialedLink>(host_, port_);
}

}  // namespace engine
