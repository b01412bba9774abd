#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/json/Json.h"
#include "foundation/ports/GameServer.h"
#include "services/ports/HomeController.h"

// A game server that writes down what it is asked, and answers when the test says so. The home
// scene stands before it, and counts how often the account is loaded anew.
class RecordingServer : public HomeController {
 public:
  const std::vector<std::string>& Requests() const { return requests_; }
  void Answer(const Json& answer) { onSuccess_(answer); }  // to the last request
  void UpdateUserAllForce() override { ++refreshes; }

  int refreshes = 0;

 private:
  struct Server : GameServer {
    explicit Server(RecordingServer& owner) : test(owner) {}
    void Request(std::string_view apiName, const Json& body,
                 GameServer::Answer onSuccess) override {
      test.requests_.push_back(std::string(apiName) + " " + body.dump());
      test.onSuccess_ = std::move(onSuccess);
    }
    RecordingServer& test;
  };

  std::vector<std::string> requests_;
  GameServer::Answer onSuccess_;
  Server server_{*this};
  Port<GameServer> serverPort_{server_};
  Port<HomeController> homePort_{*this};
};
