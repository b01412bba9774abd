/*
 * Plays a fixed list of raw answers to a client, one connection each and in order, and keeps the
 * requests it received. The thread that serves them ends after the last answer. Requests and the
 * destructor both join it.
 */
#include "tests/threads/engine/web/ScriptedServer.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// Reads on until the headers and the announced body are there. If the blank line starts at byte
// 100 and Content-Length is 20, the whole is 100 + 4 + 20 = 124 bytes. A connection that closes
// early yields what has come so far.
std::string ReadRequest(int connection) {
  std::string request;
  size_t whole = std::string::npos;
  while (request.size() < whole) {
    char buffer[4096];
    const ssize_t count = ::recv(connection, buffer, sizeof buffer, 0);
    if (count <= 0) break;
    request.append(buffer, static_cast<size_t>(count));
    const size_t end = request.find("\r\n\r\n");
    if (end == std::string::npos) continue;
    const size_t length = request.find("Content-Length: ");
    // The header counts only if it stands before the blank line; a missing one is found at npos,
    // which means no body.
    whole = end + 4 + (length < end ? std::stoul(request.substr(length + 16)) : 0);
  }
  return request;
}

}  // namespace

ScriptedServer::ScriptedServer(std::vector<std::string> answers)
    : answers_(std::move(answers)), listener_(::socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* any = reinterpret_cast<sockaddr*>(&address);
  if (::bind(listener_, any, size) != 0 || ::listen(listener_, 8) != 0 ||
      ::getsockname(listener_, any, &size) != 0) {
    throw std::runtime_error("the test server does not start");
  }
  port_ = ntohs(address.sin_port);
  thread_ = std::thread([this] { Serve(); });
}

ScriptedServer::~ScriptedServer() {
  ::shutdown(listener_, SHUT_RDWR);
  // The shutdown ends a waiting accept, so answers that nobody asked for do not block the join.
  if (thread_.joinable()) thread_.join();
  for (const int connection : silent_) ::close(connection);
  ::close(listener_);
}

std::string ScriptedServer::Address() const {
  return "http://127.0.0.1:" + std::to_string(port_) + "/";
}

const std::vector<std::string>& ScriptedServer::Requests() {
  // Blocks until there have been as many connections as answers, and after that the list can be
  // read without a lock.
  if (thread_.joinable()) thread_.join();
  return requests_;
}

void ScriptedServer::Serve() {
  for (const std::string& answer : answers_) {
    const int connection = ::accept(listener_, nullptr, nullptr);
    if (connection < 0) return;
    requests_.push_back(ReadRequest(connection));
    ++requestCount_;
    // An empty answer means silence: the connection stays open without a reply until the server is
    // destroyed, so the client is left waiting.
    if (answer.empty()) {
      silent_.push_back(connection);
      continue;
    }
    ::send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
    ::close(connection);
  }
}
