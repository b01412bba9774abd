/*
 * Gives tests a logged-in player and a server of their own. TestAccount registers the classes,
 * resets stores and settings, sets the clock, fills the tables and only then logs in, because the
 * login builds on all of these. Server notes each request as a line of text and replies with
 * whatever JSON the test has put in answer. UserData is a single instance shared by the tests, so
 * it is cleared before each login.
 */
#pragma once

#include <string>
#include <vector>

#include <gmock/gmock.h>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/RegisterAccount.h"
#include "account/UserData.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/web/WebRequest.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tests/foundation/TestSecrets.h"
#include "tests/masterdata/TestRows.h"
#include "tests/services/screens/GameServices.h"
#include "webapi/RegisterWebApi.h"
#include "webapi/WebApiManager.h"

// The account of a player who has just logged in, at noon by both clocks. Every id of a vorn or an
// item from 1 to 9 has a row.
class TestAccount {
 protected:
  // Writes down the requests, and answers them as the test has said.
  struct Server {
    engine::WebAnswer Answer(const engine::WebCall& call) {
      Json body = Json::parse(call.body);
      // This id is made for the single request, so it is dropped to let tests compare the whole
      // text.
      body.erase("transaction_uuid");
      calls.push_back(call.address.substr(WebApiManager::WEBAPI_URL().size() + 1) + " " +
                      body.dump());
      // Refusals go out with status 200 as well; the game recognises them by the "error" field in
      // the body.
      return {200, "", {}, answer.dump()};
    }
    std::vector<std::string> calls;
    Json answer = Json::object();
  };

  TestAccount() {
    RegisterServicesOnce();
    // The registry outlasts a single test, so the classes are registered only when the first
    // fixture is built.
    if (!engine::Registry::Find("UserData")) {
      RegisterWebApi();
      RegisterAccount();
    }
    UseTestSecrets();
    MarloxLib::Qs::PlayerPrefs::Reset();
    MarloxLib::Qs::DataPrefs::Reset();
    pqLocalization::Reset();
    pqLocalization::SetLocale("jp");
    Configure::Parse("Home.RegainDpPerSec=0");
    // Keeps the request bodies plain, since Server parses them as JSON.
    Configure::Parse("WebApiManager.UseAes=false");
    engine::WebRequest::AnswerWith(
        [this](const engine::WebCall& call) { return server_.Answer(call); });
    // The same moment as "now" in Login, so the two clocks do not differ unless a test sets
    // TimeDiff.
    SetDeviceClock("2026-04-01 12:00:00");
    LoadTables();
    user.Clear();
    user.Init(Login());
  }
  ~TestAccount() {
    // The handler holds a pointer to this object and must be gone before the object is.
    engine::WebRequest::AnswerWith({});
    engine::Clock::Reset();
    pqLocalization::Reset();
  }

  static void SetDeviceClock(std::string_view time) {
    engine::Clock::SetUtcNowTicks(DateTime::Parse(time)->ticks);
  }

  static Json Login() {
    return {{"name", "Mira"},
            {"now", "2026-04-01 12:00:00"},
            {"last_stamina_changed_at", "2026-04-01 12:00:00"},
            {"stamina", 10},
            {"stamina_max", 50},
            {"scale", 3},
            {"gold", 200},
            {"emerald", 7},
            {"cost_max", 40},
            {"home_level", 5},
            {"home_image_base", 2},
            {"exp", 900},
            {"cur_exp_total", 800},
            {"next_exp_total", 1000},
            {"area_no", 2},
            {"dungeon_no", 4},
            {"vorn_box", 60},
            {"current_equip_vorn_set", 1},
            {"trophy", {{"ruzudud", {{"num_clear", 1}}}}},
            {"missions", {{{"id", 1}, {"dungeon_id", 12}, {"mission_idx", 2}}}},
            {"friend_parties", {{1, 0, 99}}},
            {"current_friend_party", 0},
            {"time_tables", Json::array()},
            {"settings", {{"server_version", "1.2.0"}}},
            {"invite_info", Json::object()},
            {"event", Json::object()}};
  }

  // The card must have a row, so cardId runs from 1 to 9 here; the id of the vorn itself is free.
  static std::shared_ptr<MonsterVorn> Vorn(int64_t id, int32_t cardId = 1) {
    auto vorn = MonsterVorn::FromCardId(cardId);
    vorn->Id = id;
    return vorn;
  }
  static std::vector<int64_t> Ids(const auto& records) {
    std::vector<int64_t> ids;
    // An empty record counts as 0, so a gap in a list shows up in the comparison.
    for (const auto& record : records) ids.push_back(record ? int64_t(record->Id) : 0);
    return ids;
  }

  // What has been asked so far is answered first.
  Server& GetServer() {
    // An answer set through the returned reference is therefore meant for the requests that
    // follow.
    engine::Frame::Run(0, 10);
    return server_;
  }

  UserData& user = UserData::Instance();

 private:
  Server server_;

  static void LoadTables() {
    using namespace Master;
    Rows<VornTemplate> cards;
    Rows<StackItemTemplate> items;
    for (int32_t id = 1; id < 10; ++id) {
      cards.push_back(std::make_shared<VornTemplate>());
      cards.back()->Id = id;
      cards.back()->MaxLevel = 10;
      items.push_back(std::make_shared<StackItemTemplate>());
      items.back()->Id = id;
      items.back()->Name = "Item " + std::to_string(id);
    }
    // New rows replace those of the previous test, so a test may change a row without touching the
    // next one.
    VornTemplate::Dict = RowDict<int32_t, VornTemplate>(cards);
    StackItemTemplate::Dict = RowDict<int32_t, StackItemTemplate>(items);
  }
};

// The account is set up before the engine starts, and the engine stops before the account takes
// back its handler and the clock.
class AccountTest : public testing::Test, protected TestAccount {
 protected:
  AccountTest() { engine::Engine::Start(engine::Engine::Display::None); }
  ~AccountTest() override { engine::Engine::Stop(); }
};
