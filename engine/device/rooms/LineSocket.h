#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A connected socket that carries lines of text both ways and never blocks. Owns the socket.
class LineSocket {
 public:
  explicit LineSocket(int socket);
  ~LineSocket();
  LineSocket(const LineSocket&) = delete;
  LineSocket& operator=(const LineSocket&) = delete;

  void Send(std::string_view line);
  std::optional<std::string> Receive();  // none when no whole line waits
  void Flush();                          // sends on what the network did not take at once

  bool IsOpen() const { return isOpen_; }
  bool HasUnsent() const { return !unsent_.empty(); }
  int Number() const { return socket_; }

 private:
  void ReadOn();

  int socket_;
  bool isOpen_ = true;
  std::string unsent_;
  std::string received_;
  size_t searched_ = 0;  // no line ends before this
};

}  // namespace engine
