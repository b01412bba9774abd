#pragma once

#include <atomic>
#include <string>
#include <thread>
#include <vector>

// A server on this machine that gives each request the next of some raw answers, byte for byte, and
// then closes the connection. To an empty answer it says nothing and stays connected.
class ScriptedServer {
 public:
  explicit ScriptedServer(std::vector<std::string> answers);
  ~ScriptedServer();
  ScriptedServer(const ScriptedServer&) = delete;
  ScriptedServer& operator=(const ScriptedServer&) = delete;

  std::string Address() const;

  int RequestCount() const { return requestCount_; }

  // The requests as they came; once the last answer has been sent.
  const std::vector<std::string>& Requests();

 private:
  void Serve();

  std::vector<std::string> answers_;
  std::vector<std::string> requests_;
  std::atomic<int> requestCount_ = 0;
  std::vector<int> silent_;
  int listener_;
  int port_;
  std::thread thread_;
};
