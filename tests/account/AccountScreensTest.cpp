/*
 * Tests what the account tells the player in dialogs and what it asks of the home screen: using
 * items, saving, full boxes and outdated games. Home stands behind the port and writes each call
 * down as text, while Use collects what the stream of a use gives in result. A dialog often holds
 * the outcome back until it is closed, so many tests look once before closing it and once after.
 */
#include "engine/ui/Label.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/ports/HomeController.h"
#include "tests/account/AccountTest.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tests/support/RecordedDevices.h"
#include "webapi/WebApiManager.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// What the account shows the player, and asks the home screen to do.
class AccountScreens : public SmallScreen, protected TestAccount {
 protected:
  class Home : public HomeController {
   public:
    void OpenUrl(std::string_view address) override { Note("OpenUrl", address); }
    void OpenWebView(std::string_view address, std::string_view title) override {
      Note("OpenWebView", std::string(address) + " " + std::string(title));
    }
    void OpenDialogLotsMaxError(bool full) override { Note("Full", full ? "yes" : "no"); }
    void gachaTicketPlay(std::string_view kind) override { Note("Draw", kind); }
    void updateStaminaInfo(bool) override { Note("Redraw", ""); }

    std::vector<std::string> calls;

   private:
    void Note(const std::string& call, std::string_view argument) {
      calls.push_back(call + " " + std::string(argument));
    }
  };

  // Sets item 4 back to a count of 3 and gives it the type wanted, so that one use in a test does
  // not depend on the one before.
  std::shared_ptr<UserData::StackItem> Item(const char* type, const char* special = "") {
    auto item = user.FindStackItemById(4);
    item->Num = 3;
    item->Template->Type = type;
    item->Template->Special = special;
    return item;
  }

  // What the player hears of the use: "+", "-", or nothing yet.
  void Use(const std::shared_ptr<UserData::StackItem>& item, bool confirm = false) {
    result.clear();
    user.UseItem(item, confirm).Subscribe([this](bool used) { result += used ? "+" : "-"; });
    // Called only for the frames it runs, in which a request is sent and answered; a dialog that
    // opens stays for the test to close.
    GetServer();
  }

  static std::string Message() { return CommonDialog::Instance().MessageLabel->Text(); }

  Home home;
  Port<HomeController> homePort{home};
  std::string result;
};

TEST_F(AccountScreens, ItemsAreNotWasted) {
  Configure::Parse("Home.RegainDpPerSec=3600");
  GetServer().answer = {{"error", "refused"}};
  // A stamina item is refused at 50, the maximum from the login, and accepted at 49. A dp item is
  // refused at 3 and accepted at 2. The other value plays no part: full stamina does not stop a dp
  // item.
  const struct {
    const char* special;
    int32_t stamina, dp;
    bool isRefused;
  } cases[] = {{"stamina", 50, 0, true},
               {"stamina", 49, 3, false},
               {"dp", 0, 3, true},
               {"dp", 50, 2, false},
               {"", 50, 3, false}};
  for (const auto& [special, stamina, dp, isRefused] : cases) {
    GetServer().calls.clear();
    user.Stamina = stamina;
    user.Pvp.Dp = dp;
    // Stamped with the present, so nothing has been regained since and Dp counts as written.
    user.Pvp.LastDpChangedAt = user.ServerNow();
    Use(Item("consume", special));
    EXPECT_EQ(result, isRefused ? "-" : "") << special << stamina << dp;
    // A refusal by the account itself comes at once and sends nothing. Otherwise the request goes
    // out, and result stays empty until the server's refusal has been closed.
    EXPECT_EQ(GetServer().calls.empty(), isRefused) << special << stamina << dp;
    EXPECT_EQ(Message().find("ALREADY_MAX") != std::string::npos, isRefused);
    CommonDialog::Instance().Close();
    EXPECT_EQ(result, "-");  // a refusal of the server ends the use, too
  }

  // One incense does not put out another.
  user.RateUpType = "exp_up";
  user.RateUpDesc = "Double experience";
  user.RateUpDisabledAt = user.ServerNow() + 2 * DateTime::kTicksPerHour;
  // With exp_up running for two more hours, gold is refused as another incense, while exp is of
  // the running kind and goes on to the server.
  for (const char* special : {"gold", "exp"}) {
    Use(Item("consume", special));
    const bool isRefused = special == std::string_view("gold");
    EXPECT_EQ(result, isRefused ? "-" : "");
    EXPECT_EQ(Message().find("OTHER_INCENSE") != std::string::npos, isRefused);
    CommonDialog::Instance().Close();
  }
}

TEST_F(AccountScreens, RefusedSavesEndWithoutAValue) {
  GetServer().answer = {{"error", "refused"}};
  user.UpdateFriendVorns();
  for (const auto& saving :
       {user.Pvp.SaveParty(), user.UserArms.SaveEquipSet(), user.SaveFriendVorns()}) {
    result.clear();
    // On a refusal the stream gives no value, only its end, and that not before the dialog is
    // closed. Code that must run after a failed save therefore belongs in the end handler.
    saving.Subscribe([this] { result += "value"; }, {}, [this] { result += "end"; });
    GetServer();
    EXPECT_EQ(result, "");
    CommonDialog::Instance().Close();
    EXPECT_EQ(result, "end");
  }
}

TEST_F(AccountScreens, ThePlayerCanDecline) {
  Use(Item("soloduel"), true);
  EXPECT_THAT(CommonDialog::Instance().TitleLabel->Text(), HasSubstr("CONFIRM"));
  // Declining gives a plain false and sends no request, so the item is not spent.
  CommonDialog::Instance().OnCloseExPushed();
  EXPECT_EQ(result, "-");
  EXPECT_THAT(GetServer().calls, IsEmpty());

  Use(Item("soloduel"), true);
  GetServer().answer = {{"stack_item", {{"stack_item_id", 4}, {"num", 2}}}};
  CommonDialog::Instance().Close();
  GetServer();
  EXPECT_EQ(result, "+");
  EXPECT_THAT(GetServer().calls, ElementsAre(R"(user/use_item {"stack_item_id":4})"));
  // The count comes from the server's stack_item: 3 before the use, 2 after it.
  EXPECT_EQ(user.FindStackItemById(4)->Num, 2);
}

TEST_F(AccountScreens, UsedItemsRestoreWhatTheyAreFor) {
  GetServer().answer = {{"stamina", 60},
                        {"last_stamina_changed_at", "2026-04-01 11:58:00"},
                        {"dp", 3},
                        {"last_dp_changed_at", "2026-04-01 11:59:00"},
                        {"rate_up_type", "weekend"},
                        {"stack_item", {{"stack_item_id", 4}, {"num", 2}}},
                        {"message", "Yummy"}};
  // The server is taken to be a minute ahead, so its 11:58:00 for stamina is stored as 11:57:00 by
  // the device's clock. The time of the last dp change is kept as sent, 11:59:00.
  user.TimeDiff = DateTime::kTicksPerMinute;
  Use(Item("consume", "stamina"));
  EXPECT_EQ(user.Stamina, 60);
  EXPECT_EQ(user.LastStaminaChangedAt, *DateTime::Parse("2026-04-01 11:57:00"));
  // The answer carries dp as well, but a stamina item leaves it alone; the exp item further down
  // takes dp and the rate-up from the same answer.
  EXPECT_EQ(user.Pvp.Dp, 0);
  EXPECT_THAT(home.calls, ElementsAre("Redraw "));
  EXPECT_EQ(Message(), "Yummy");
  // Stamina is set and the home screen redrawn while the message is still open; only the caller
  // has to wait for it to close.
  EXPECT_EQ(result, "");
  CommonDialog::Instance().Close();
  EXPECT_EQ(result, "+");

  Use(Item("consume", "exp"));
  EXPECT_EQ(user.Pvp.Dp, 3);
  EXPECT_EQ(user.Pvp.LastDpChangedAt, *DateTime::Parse("2026-04-01 11:59:00"));
  EXPECT_EQ(user.RateUpType, "weekend");
}

TEST_F(AccountScreens, TicketsAndCoinsGoToTheHomeScreen) {
  const auto ticket = Item("gacha");
  Use(ticket);
  EXPECT_EQ(result, "+");
  // The answer holds no stack_item here, so the step from 3 to 2 is the account's own count.
  EXPECT_EQ(ticket->Num, 2);
  // The ampersand shows that the id is escaped: it arrives as a%26c, where a bare one would end
  // the parameter after the a.
  WebApiManager::DeviceId() = "a&c";
  WebApiManager::WEBAPI_URL() = "https://game/api";
  Configure::Parse("site_url=http://site");
  Use(Item("event"));
  EXPECT_EQ(result, "+");
  EXPECT_THAT(
      home.calls,
      ElementsAre("Draw TICKET4", HasSubstr("https://game/api/exchange/list/4?device_id=a%26c ")));
  Use(Item("permanent"));
  EXPECT_EQ(result, "-");
}

TEST_F(AccountScreens, FullBoxesStopThePlayer) {
  user.Vorns = {Vorn(1), Vorn(2)};
  user.MonsterBoxMax = 2;
  user.Armaments = {std::make_shared<Armament>()};
  user.UserArms.ArmamentBox = 1;
  // True means that the player is stopped. Two vorns fill a box of two, which the home screen is
  // told; during the tutorial the same full box is let through.
  EXPECT_TRUE(user.ValidateVornCount(false));
  EXPECT_THAT(home.calls, ElementsAre("Full no"));
  TutorialState::isTutorial = true;
  EXPECT_FALSE(user.ValidateVornCount(false));
  TutorialState::isTutorial = false;

  user.MonsterBoxMax = 3;
  // Now the vorns have room, but one armament fills a box of one. That stops the player only when
  // the argument is false.
  EXPECT_FALSE(user.ValidateVornCount(true));
  home.calls.clear();
  EXPECT_TRUE(user.ValidateVornCount(false));
  CommonDialog::Instance().Close();
  EXPECT_TRUE(user.ValidateVornCount(false));
  CommonDialog::Instance().OnCloseExPushed();
  // Yes leads to the shop. The other button goes home first, and the armament screen follows only
  // after further steps.
  EXPECT_THAT(home.calls, ElementsAre("OpenUrl /shop", "OpenUrl /home"));
  Step(20);
  EXPECT_EQ(home.calls.back(), "OpenUrl /ArmamentTop");
  user.UserArms.ArmamentBox = 2;
  EXPECT_FALSE(user.ValidateVornCount(false));
}

TEST_F(AccountScreens, OldGamesAreSentForTheNewOne) {
  RecordedDevices devices;
  Configure::Parse("Version=1.10.0");
  // The parts are compared as numbers: 1.10.0 is newer than 1.2.0, though it would sort before it
  // as text. A word such as "soon" is no version and holds nobody back.
  for (const char* wanted : {"", "1.2.0", "1.10.0", "soon"}) {
    user.Settings.RequireAndroidVersion = wanted;
    EXPECT_TRUE(user.CheckVersion()) << wanted;
  }
  // The AppPass edition goes by its own setting, and 1.11 is above the running 1.10.0.
  user.Settings.RequireAppPassVersion = "1.11";
  Configure::Parse("AppPass=true");
  EXPECT_FALSE(user.CheckVersion());
  CommonDialog::Instance().Close();  // there is no address to go to
  EXPECT_TRUE(CommonDialog::IsShown());
  Configure::Parse("UpdateUrl=http://store");
  EXPECT_FALSE(user.CheckVersion());
  Configure::Parse("AppPass=false");
  EXPECT_THAT(devices.Calls(), IsEmpty());
  CommonDialog::Instance().Close();
  // Nothing reaches the device until the dialog is closed; then the address is opened first and
  // the game quits after it.
  EXPECT_THAT(devices.Calls(), ElementsAre(HasSubstr("http://store"), HasSubstr("Quit")));

  user.Settings.ServerVersion = "1.2.0";
  // A server at 1.2.0 satisfies the shorter 1.2 but not 1.2.1.
  EXPECT_TRUE(user.IsServerAfter("1.2"));
  EXPECT_FALSE(user.IsServerAfter("1.2.1"));
}

}  // namespace
