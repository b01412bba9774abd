#pragma once

// The game server in the process of a test, with the sample content. While it lives it answers the
// game's web requests, and time stands still but for frames and PassTime. LocalServer.h shows how
// it is used. It reads the packed store, so the test must keep the machine's own secrets, and the
// classes up to those of the account must be registered.

#include <functional>
#include <optional>
#include <string>

#include "engine/system/Clock.h"
#include "foundation/Configure.h"
#include "foundation/store/SystemPrefs.h"
#include "tools/gameserver/LocalServer.h"
#include "tools/gameserver/world/Account.h"
#include "webapi/WebApiManager.h"

class TestServer {
 public:
  static constexpr const char* kAddress = "https://game/";
  static constexpr const char* kDevice = "0123456789abcdef0123456789abcdef";  // of the game

  TestServer() {
    engine::Clock::SetUtcNowTicks(DateTime::Of(2026, 4, 1, 12)->ticks);
    Restart();
    engine::WebRequest::AnswerWith([this](const engine::WebCall& call) { return Answer(call); });
    Configure::Parse(server_->SettingsOfGame() + "Url.WebApi=" + kAddress +
                     "api\nVersion=1.0.0\nHome.RegainDpPerSec=1800");
    WebApiManager::Reset();  // takes its address from the settings
    MarloxLib::Qs::SystemPrefs::SetDeviceId(kDevice);
  }
  ~TestServer() {
    engine::WebRequest::AnswerWith(nullptr);
    engine::Clock::Reset();
  }
  TestServer(const TestServer&) = delete;
  TestServer& operator=(const TestServer&) = delete;

  // The account is made when there is none. What the game already holds does not change.
  void Change(const std::function<void(gameserver::Account&)>& change,
              std::string_view device = kDevice) {
    server_->WithAccount(device, change);
  }
  gameserver::Profile Profile(std::string_view device = kDevice) {
    gameserver::Profile profile;
    Change([&](gameserver::Account& me) { profile = me; }, device);
    return profile;
  }

  // Somebody who has a name and the tutorials behind them, has reached the end of the story, and
  // has 10 of every item and much of every currency. The further vorns are free ones: the cards in
  // the order of their table, again and again.
  void PrepareVeteran(int32_t furtherVorns = 0, std::string_view device = kDevice) {
    Change([&](gameserver::Account& me) { MakeVeteran(me, furtherVorns); }, device);
  }

  static void PassTime(int64_t ticks) {
    engine::Clock::SetUtcNowTicks(engine::Clock::UtcNowTicks() + ticks,
                                  engine::Clock::LocalOffsetTicks(0));
  }

  // As if its process had ended: the accounts stay, the logins do not.
  void Restart(const engine::Path& packedStore = engine::Files::ProgramFolder() / "store") {
    server_.reset();
    server_.emplace(kAddress, packedStore, Folder());
  }
  static engine::Path Folder() { return engine::Files::CacheFolder() / "accounts"; }

  engine::WebAnswer Answer(const engine::WebCall& call) {
    if (!failingCall.empty() && call.address.ends_with("/" + failingCall)) {
      return {500, "500 Internal Server Error", {}, {}};
    }
    if (!deniedCall.empty() && call.address.ends_with("/" + deniedCall)) {
      return {200, "", {}, R"({"error": ")" + denial + "\"}"};
    }
    engine::WebAnswer answer = server_->Answer(call);
    if (!lostCall.empty() && call.address.ends_with("/" + lostCall)) return {0, "Timeout", {}, {}};
    return answer;
  }

  std::string failingCall;  // such as "login": the server breaks down at it
  std::string lostCall;     // it carries it out, and its answer gets lost
  std::string deniedCall;   // it answers with an error, the next one
  std::string denial = "denied";

 private:
  static void MakeVeteran(gameserver::Account& me, int32_t furtherVorns) {
    me.Name = "Mira";
    me.Pref = {{"is_tutorial", false}, {"tutorial_no", 99}};
    me.Gold = 1'000'000;
    me.Emerald = me.Scale = 1000;
    me.Exp = Master::HomeLevel::List.at(19)->Exp;
    me.StaminaReserve().Fill();
    me.AreaNo = int32_t(me.world.tables.story.size()) - 1;
    me.DungeonNo = int32_t(me.world.tables.story.back()->dungeons.size()) - 1;
    for (const auto& [id, item] : Master::StackItemTemplate::Dict)
      me.Items[std::to_string(id)] = 10;
    me.VornBox += furtherVorns;
    std::vector<int32_t> cards;
    for (const auto& [id, card] : Master::VornTemplate::Dict) {
      if (!card->Unuse) cards.push_back(id);
    }
    for (int32_t i = 0; i < furtherVorns; ++i) {
      const auto vorn = me.Adopt(gameserver::MakeVorn(cards[size_t(i) % cards.size()]));
      vorn->Unopen = vorn->Discovery = false;
    }
  }

  std::optional<LocalServer> server_;
};
