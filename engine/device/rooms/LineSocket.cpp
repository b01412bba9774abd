/*
 * Carries newline-ended lines over a non-blocking TCP socket, with one buffer for each direction.
 * Send appends to unsent_ and flushes at once; what the system does not take stays there for the
 * next Send or Flush. Receive reads from the socket only when received_ holds no whole line yet.
 * An error or the end of the stream clears isOpen_, but whole lines that came before can still be
 * taken out.
 */
#include "engine/device/rooms/LineSocket.h"

#include <cerrno>

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr size_t kLongestLine = 256 * 1024;
constexpr size_t kMostUnsent = 4 * 1024 * 1024;

// A phone that has gone is noticed after half a minute.
constexpr int kQuietSeconds = 10;
constexpr int kProbes = 4;
constexpr int kProbeSeconds = 5;

void Set(int socket, int level, int option, int value) {
  ::setsockopt(socket, level, option, &value, sizeof value);
}

bool WouldWait() { return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR; }

}  // namespace

LineSocket::LineSocket(int socket) : socket_(socket) {
  ::fcntl(socket, F_SETFL, ::fcntl(socket, F_GETFL) | O_NONBLOCK);
  Set(socket, IPPROTO_TCP, TCP_NODELAY, 1);
  Set(socket, SOL_SOCKET, SO_KEEPALIVE, 1);
  Set(socket, IPPROTO_TCP, TCP_KEEPIDLE, kQuietSeconds);
  Set(socket, IPPROTO_TCP, TCP_KEEPCNT, kProbes);
  Set(socket, IPPROTO_TCP, TCP_KEEPINTVL, kProbeSeconds);
  // Keepalive probes cover an idle connection; this limit covers sent data that nobody
  // acknowledges. Both give 10 + 4 * 5 = 30 seconds, here in milliseconds.
  Set(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, (kQuietSeconds + kProbes * kProbeSeconds) * 1000);
}

LineSocket::~LineSocket() { ::close(socket_); }

void LineSocket::Send(std::string_view line) {
  if (!isOpen_) return;
  unsent_.append(line).push_back('\n');
  Flush();
  if (unsent_.size() > kMostUnsent) isOpen_ = false;
}

void LineSocket::Flush() {
  while (isOpen_ && !unsent_.empty()) {
    const ssize_t count = ::send(socket_, unsent_.data(), unsent_.size(), MSG_NOSIGNAL);
    if (count < 0) {
      isOpen_ = WouldWait();
      return;
    }
    unsent_.erase(0, static_cast<size_t>(count));
  }
}

std::optional<std::string> LineSocket::Receive() {
  if (received_.find('\n', searched_) == std::string::npos) {
    // What has been looked through is not searched again, so a long line arriving in pieces stays
    // cheap.
    searched_ = received_.size();
    ReadOn();
  }
  const size_t end = received_.find('\n', searched_);
  if (end == std::string::npos) return std::nullopt;
  std::string line = received_.substr(0, end);
  received_.erase(0, end + 1);
  searched_ = 0;
  return line;
}

void LineSocket::ReadOn() {
  char buffer[16 * 1024];
  while (isOpen_ && received_.size() <= kLongestLine) {
    const ssize_t count = ::recv(socket_, buffer, sizeof buffer, 0);
    if (count > 0) {
      received_.append(buffer, static_cast<size_t>(count));
      continue;
    }
    // A count of 0 means that the other side has closed.
    isOpen_ = count < 0 && WouldWait();
    return;
  }
  // More than a line's length has come: fine if lines end in it.
  if (received_.find('\n', searched_) == std::string::npos) isOpen_ = false;
}

}  // namespace engine
