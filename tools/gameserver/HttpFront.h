#pragma once

// A free port of this machine, which no other machine reaches. Pages in a browser on this machine
// could, so whatever names another host or comes from another origin is refused.

#include <functional>
#include <memory>
#include <string>

#include "engine/web/WebRequest.h"

namespace httplib {
class Server;
}

namespace gameserver {

class HttpFront {
 public:
  static constexpr size_t kLongestBody = 1 << 20;  // as it is read, after any decompression
  using Answer = std::function<engine::WebAnswer(const engine::WebCall&)>;

  HttpFront();  // takes the port; throws when there is none
  ~HttpFront();

  std::string Address() const { return "http://" + host_ + "/"; }

  // Until Stop is called from another thread, and what came before is answered. `answer` gets one
  // request at a time.
  void Serve(const Answer& answer);
  void Stop();

 private:
  std::unique_ptr<httplib::Server> http_;
  std::string host_;  // with the port
};

}  // namespace gameserver
