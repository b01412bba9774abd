// Content that changes while somebody plays, and content that lacks something.

#include <filesystem>

#include "foundation/text/Text.h"
#include "tests/tools/gameserver/ServerTest.h"

namespace {

namespace fs = std::filesystem;
using engine::Files;

// Runs the server from a folder of links to the shipped store and server files, so that a test can
// swap single files while the game stays logged in. The links must be in place before the restart,
// which opens this store instead of the usual one.
class Content : public ServerTest {
 protected:
  Content() {
    for (const char* folder : {"store", "server"}) {
      fs::create_directories(own_ / folder);
      for (const engine::Path& file : Files::List(Files::ProgramFolder() / folder)) {
        fs::create_symlink(file, own_ / folder / file.filename());
      }
    }
    server.Restart(own_ / "store");
  }

  // Gives the same content a new name. The index holds the name of a file in the store: from "h"
  // it becomes "h+", a link to "h" beside it. Another call adds "h++", which leads to "h" through
  // "h+", so names never repeat within a test.
  void PackAgain() {
    const std::string hash = *Files::Read(own_ / "store/index");
    fs::create_symlink(hash, own_ / "store" / (hash + "+"));
    Files::Replace(own_ / "store/index", hash + "+");
  }
  // With another text in a file of the server.
  void PackWith(const std::string& file, const std::string& from, const std::string& to) {
    // Read from the shipped file and not from the own folder, so that edits of one file do not add
    // up. With equal `from` and `to` the call puts the shipped text back.
    std::string text = *Files::Read(Files::ProgramFolder() / "server" / file);
    // A text that is not found would leave the file as it was, and the test would check nothing.
    // The assertion ends only this helper; the test itself goes on.
    ASSERT_NE(text.find(from), text.npos) << from;
    ReplaceAll(text, from, to);
    Files::Replace(own_ / "server" / file, text);
    PackAgain();
  }

 private:
  const engine::Path own_ = Files::CacheFolder() / "packed";
};

TEST_F(Content, NobodyPaysAPriceThatHisGameDoesNotShow) {
  server.PrepareVeteran();
  const std::string agent = "tavrolin:" + server.Profile().SecretCode;
  // The word is read at the time of the call, so it belongs to the latest question asked.
  const auto answerYes = [&] {
    Get("api/exchange/buy/101?word=" + server.Profile().ExchangeWord, agent);
  };
  Get("api/exchange/ask/101", agent);
  PackAgain();
  answerYes();
  EXPECT_EQ(Items(1), 7);  // the price is still the same

  const auto buyLunch = [this](const char* uuid) {
    return game.Call("shop/buy_emerald_shop_item", {{"id", "lunch"}, {"transaction_uuid", uuid}});
  };
  const Json lunch = buyLunch("a")["present_result"];
  Get("api/exchange/ask/101", agent);
  PackWith("exchange_item.txt", "101 | 1 | 3 |", "101 | 1 | 5 |");

  // The uuid "a" was answered before the price changed, so its repetition gets that answer again,
  // while the new uuid "b" is turned away.
  EXPECT_EQ(buyLunch("a")["present_result"], lunch);  // whose answer got lost
  EXPECT_EQ(buyLunch("b")["error"], "require_relogin");
  for (const char* other : {"game/start", "game/unlock_area", "vorns/merge", "vorns/replace_jewel",
                            "armament/upgrade_arm", "lot/draw", "solo_duel/start"}) {
    EXPECT_EQ(game.Call(other)["error"], "require_relogin") << other;
  }
  game("user/update_all");
  answerYes();
  // Still 7, as before the price changed: the yes bought nothing, although its question had been
  // asked at the old price.
  EXPECT_EQ(std::pair(server.Profile().Emerald, Items(1)), std::pair(999, 7));
  game.Login();
  // The refusal was not kept as the answer to "b", so the same uuid buys the lunch after a login.
  EXPECT_EQ(buyLunch("b")["present_result"]["action"], lunch["action"]);
}

TEST_F(Content, TheServerNamesWhatItsRulesLack) {
  const struct {
    const char *file, *from, *to, *problem;
  } cases[] = {
      {"rules.txt", "\nday_begins_at: 4", "", "one row, which begins with day_begins_at"},
      {"rules.txt", "\n  vorn_box: 50", "", "vorn_box is missing"},
      {"rules.txt", "kept: 50", "kept: -1", "read_presents_kept must be 0 or more"},
      {"rules.txt", "growth_step: 5", "growth_step: 0", "growth_step must be 1 or more"},
      {"rules.txt", "\n  merge_rate", "\n  # ", "merge_rates need a value"},
      {"draws.txt", "odds: 0,0,1", "odds: 0,1", "its odds bring none of its cards that are in use"},
      {"treasure.txt", "| true |", "| false |", "must have a better box"},
      {"treasure.txt", "| false |", "| true |", "a box that is not better"},
  };
  for (const auto& [file, from, to, problem] : cases) {
    PackWith(file, from, to);
    EXPECT_THAT(Caller::Objection(game.Call("version")), testing::HasSubstr(problem));
    // Puts the file back, since the next case may edit another file and would otherwise meet this
    // problem too.
    PackWith(file, from, from);
  }
  PackWith("rules.txt", "day_begins_at: 4", "day_begins_at: -5");  // it is later where players live
  EXPECT_EQ(Caller::Objection(game.Call("version")), "");
}

TEST_F(Content, AnEleventhCardComesFromAnyOdds) {
  // Takes the last two places out of the odds, so that the best card left is of the fourth. The
  // next line is part of the searched text to tell this row from others with equal odds.
  PackWith("draws.txt", "odds: 0,0,55,30,12,3\n  emerald", "odds: 0,0,60,40\n  emerald");
  game.Login();
  server.Change([](Account& me) { me.Emerald = 50; });
  EXPECT_EQ(game("lot/draw", {{"kind", "PREMIUM"}, {"num", 11}})["vorns"].size(), 11);
}

TEST_F(Content, APresentComesWithoutItsText) {
  // The line break in front ties the match to the start of a row. With its key renamed, the login
  // present finds no text, and its message is made from what it brings.
  PackWith("present_template.txt", "\nlogin |", "\nanother |");
  game("user/login_bonus");
  EXPECT_EQ(game.All()["presents"].at(0)["message"], "Emerald x5");
}

}  // namespace
