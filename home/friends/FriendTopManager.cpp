/*
 * Runs the entrance to the friend frames and the search by user code. The top frame sets its
 * titles once at the start, but reads points and badges from UserData at each activation, so
 * counters cleared by a list are up to date on return. Its buttons push other frames by address.
 * The search asks for a code, sends it to the server and opens FriendInfo with the id that comes
 * back.
 */
#include "home/friends/FriendTopManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Uri.h"
#include "home/controller/HomeManager.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "webapi/LockedCall.h"

engine::Stream<engine::Unit> FriendTopManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = StringManager::T("System:FRIEND_TOP_TITLE");
  opt->HeaderDesc = StringManager::T("System:FRIEND_TOP_INFO");
  return engine::Done();
}

engine::Stream<engine::Unit> FriendTopManager::OnFrameActivate() {
  constexpr int32_t kPointsOfGoodDay = 300;
  const UserData& user = UserData::Instance();
  dailyFriendPointLabel->SetText(
      StringManager::T("System:TODAYS_FRIEND_POINT", {user.DailyFriendPoint}));
  // The face shows from 300 points of the day on: not at 299, but at 300.
  saleladyHotFace->SetActive(user.DailyFriendPoint >= kPointsOfGoodDay);
  // A badge is hidden at 0, though its number is still written.
  signaledBadge->SetActive(user.FriendSummary.Signaled > 0);
  signaledNum->SetText(std::to_string(user.FriendSummary.Signaled));
  linkedBadge->SetActive(user.FriendSummary.Unopened > 0);
  linkedNum->SetText(std::to_string(user.FriendSummary.Unopened));
  // Fills in the total at once, so the label does not wait for the next frame.
  OnFrame();
  return engine::Done();
}

// The exchange, a page over this frame, spends them.
void FriendTopManager::OnFrame() {
  friendPointLabel->SetText(std::to_string(UserData::Instance().FriendPoint()));
}

void FriendTopManager::Open(const std::string& url) {
  SoundManager::PlaySE("button_on");
  WindowManager::PushFrame(url);
}

// Opens a web page over this frame instead of pushing a frame. The address is built at each click
// from the configured "site_url".
void FriendTopManager::OnExchangeClick() {
  SoundManager::PlaySE("button_on");
  HomeManager::Instance()->OpenWebView(
      std::string(Configure::Get("site_url", "")) + "/exchange/list/2015",
      StringManager::T("System:FRIEND_TOP_EXCHANGE_SHOP"));
}

engine::Stream<engine::Unit> FriendSearchManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = StringManager::T("System:FRIEND_SEARCH_TITLE");
  opt->HeaderDesc = StringManager::T("System:FRIEND_SEARCH_INFO");
  UserCodeLabel->SetText(std::to_string(UserData::Instance().UserCode));
  return engine::Done();
}

void FriendSearchManager::OnSearchClick() {
  SoundManager::PlaySE("button_on");
  // The dialog can outlast this frame, hence the check of self; cancelling sends nothing.
  const auto entered = [self = engine::Ref(this)](bool yes, const std::string& code) {
    if (!yes || !self) return;
    // The frame is passed along as the life of the call, and the code goes out as the text that
    // was typed.
    LockedCall("friend/search", {{"user_code", code}}, self.Get(), [](const Json& answer) {
      const auto id = MarloxLib::Qs::JsonExtension::Get<std::string>(answer, "user_id");
      // Encoded, so that a character such as "&" in the id cannot start another parameter. No
      // Param is given, which makes FriendInfo fetch the player by this id.
      WindowManager::PushFrame("FriendInfo?id=" + PercentEncoded(id));
    });
  };
  TavrolinUtil::ShowInputDialog(StringManager::T("System:FRIEND_SEARCH_TITLE"),
                                StringManager::T("System:FRIEND_SEARCH"), entered);
}

// Registers FriendSearchManager too, which has no Register of its own.
void FriendTopManager::Register() {
  using Top = FriendTopManager;
  engine::Registry::Class<Top, FrameWindowBase>("FriendTopManager")
      .Fields<&Top::friendPointLabel, &Top::dailyFriendPointLabel, &Top::signaledNum,
              &Top::linkedNum, &Top::saleladyHotFace, &Top::signaledBadge, &Top::linkedBadge>()
      .Operations<&Top::OnSetVornClick, &Top::OnSearchClick, &Top::OnListClick, &Top::OnAllowClick,
                  &Top::OnSignalingClick, &Top::OnExchangeClick>();
  engine::Registry::Class<FriendSearchManager, FrameWindowBase>("FriendSearchManager")
      .Fields<&FriendSearchManager::UserCodeLabel>()
      .Operations<&FriendSearchManager::OnSearchClick>();
}
