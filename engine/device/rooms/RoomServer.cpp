/*
 * Carries lines between TCP sockets and the room host, all on the thread that calls Serve. One
 * call polls the listener and the clients; if something has happened it reads from whoever is
 * ready, accepts at most one newcomer and has the host send its changed room lists. Both sides
 * know a client by the number from the host's AddClient, and the host's lines come back through
 * the function given to it in the constructor.
 */
#include "engine/device/rooms/RoomServer.h"

#include <vector>

#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/system/Error.h"

namespace engine {
namespace {

constexpr size_t kMostClients = 1000;

// What one client may send at once, while the others wait.
constexpr size_t kMostBytesAtOnce = 2 * 1024 * 1024;
constexpr size_t kBytesOfAnyLine = 10 * 1024;  // short ones take their time, too

}  // namespace

RoomServer::RoomServer(int port, Reach reach)
    : listener_(::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)),
      host_([this](int client, const std::string& line) { clients_.at(client)->Send(line); }) {
  const int on = 1;
  ::setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(reach == Reach::Everybody ? INADDR_ANY : INADDR_LOOPBACK);
  address.sin_port = htons(static_cast<uint16_t>(port));
  if (::bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 ||
      ::listen(listener_, SOMAXCONN) != 0) {
    ::close(listener_);
    throw Error("The room server cannot use port " + std::to_string(port));
  }
}

RoomServer::~RoomServer() { ::close(listener_); }

int RoomServer::Port() const {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
  return ntohs(address.sin_port);
}

void RoomServer::Serve(int milliseconds) {
  std::vector<pollfd> waiting = {{listener_, POLLIN, 0}};
  std::vector<int> ids;
  for (const auto& [id, socket] : clients_) {
    // A socket with nothing to send is nearly always writable, so asking for POLLOUT then would
    // end each wait at once.
    const int events = POLLIN | (socket->HasUnsent() ? POLLOUT : 0);
    waiting.push_back({socket->Number(), static_cast<short>(events), 0});
    ids.push_back(id);
  }
  if (::poll(waiting.data(), waiting.size(), milliseconds) <= 0) return;
  // Goes by the copied ids because Read may erase the client from clients_. The listener is entry
  // 0, hence i + 1.
  for (size_t i = 0; i < ids.size(); ++i) {
    if (waiting[i + 1].revents != 0) Read(ids[i], *clients_.at(ids[i]));
  }
  if (waiting[0].revents != 0) Accept();
  host_.SendRoomLists();
}

void RoomServer::Accept() {
  const int socket = ::accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
  if (socket < 0) return;
  auto client = std::make_unique<LineSocket>(socket);
  if (clients_.size() < kMostClients) clients_[host_.AddClient()] = std::move(client);
}

void RoomServer::Read(int id, LineSocket& socket) {
  socket.Flush();
  bool makesSense = true;
  for (size_t bytes = 0; makesSense;) {
    const std::optional<std::string> line = socket.Receive();
    if (!line) break;
    // The extra charge bounds the number of lines as well as their size: even empty ones reach the
    // 2 MiB at the 205th (205 * 10240 = 2099200), and that ends the connection.
    bytes += line->size() + kBytesOfAnyLine;
    makesSense = bytes < kMostBytesAtOnce && host_.Receive(id, *line);
  }
  if (makesSense && socket.IsOpen()) return;
  host_.RemoveClient(id);
  // This destroys what `socket` refers to, so it has to come last.
  clients_.erase(id);
}

}  // namespace engine
