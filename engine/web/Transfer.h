#pragma once

// One web request under way, as WebRequest.cpp and the network behind it share it.

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/web/WebRequest.h"

namespace engine {

// What the network keeps for a transfer; destroying it ends the transfer.
class Connection {
 public:
  virtual ~Connection() = default;
};

struct WebRequest::Transfer {
  WebCall call;
  WebAnswer answer;
  uint64_t expected = 0;  // length of the answer's body, 0 while unknown
  bool done = false;
  std::function<void()> whenDone;
  std::unique_ptr<Connection> connection;  // last, since it writes to the fields above
};

// Empty for a success.
std::string HttpError(int status, std::string_view reason = {});

// The network, by libcurl. Main thread only.
class Network {
 public:
  static std::unique_ptr<Connection> Connect(WebRequest::Transfer& transfer);
  static void Poll();  // sets `done` of every transfer that has ended
  // Waits a moment for the end of a transfer. False when none comes.
  static bool AwaitNearServer();
};

}  // namespace engine
