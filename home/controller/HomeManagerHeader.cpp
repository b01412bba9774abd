// The header, and the refresh of the account that it shows.

#include <algorithm>

#include "account/UserData.h"
#include "engine/device/Devices.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/SpriteAnimation.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqLocalization.h"
#include "home/controller/HomeManager.h"
#include "home/top/CustomButtonManager.h"
#include "home/top/HouseManager.h"
#include "home/top/InformationManager.h"
#include "home/top/StaminaBar.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/offers/pqAdsManager.h"
#include "webapi/Hack.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

namespace {

// The wait is counted in seconds from the start of the last request, not from its answer. Forced
// refreshes set the start time too, so they push back the next timed one.
constexpr double kRefreshSeconds = 60;
constexpr int32_t kTowerKey = 1013;

// Switches the label's parent on and off, so whatever frames the number goes with it. A scene may
// lack the label. A count of 0 or less empties the text and hides the badge.
void ShowBadge(const HomeManager::Label& label, int32_t count) {
  if (!label) return;
  label->SetText(count > 0 ? std::to_string(count) : "");
  label->Owner().Parent()->SetActive(count > 0);
}

// 125 seconds become the minutes 2 and the seconds 5. At 0 or below the text is empty, which
// blanks the label.
std::string StaminaClock(int32_t seconds) {
  if (seconds < 1) return {};
  return StringManager::Format("System:AFTER_TIME_MINUTE_SECOND", {seconds / 60, seconds % 60});
}

// Shows only what is left of the current period: with a period of 600, a rest of 1500 gives 300
// seconds, shown as 5 minutes. Minutes round down, so 119 seconds show as 1.
std::string DuelPointClock(int32_t restSeconds) {
  const int32_t period = Configure::IntOr("Home.RegainDpPerSec", 0);
  // Without a configured period the modulo would divide by zero; the clock stays blank instead.
  const int32_t seconds = period > 0 ? restSeconds % period : 0;
  if (seconds < 1) return {};
  return seconds < 60 ? StringManager::T("System:AFTER_TIME_SECOND", {seconds})
                      : StringManager::T("System:AFTER_TIME_MINUTE", {seconds / 60});
}

// The limit is no cap on the count. With a limit of 10, 10 keys give a plain "10/10", while 12 put
// the 12 between colour codes.
std::string TowerKeys(int32_t count) {
  const int32_t limit = Configure::IntOr("TowerTicketRecoverMax", 10);
  return count > limit ? Composed("[FF88FF]{0}[FFFFFF]/{1}", count, limit)
                       : Composed("{0}/{1}", count, limit);
}

// Two refreshes that overlap both bring what was new to the first.
void AddPresents(Records<UserData::Present>& list, const Json& answer) {
  // An answer without the key leaves the list as it was.
  if (!JsonExtension::Contains(answer, "presents")) return;
  const auto id = [](const auto& present) { return present->Id; };
  for (auto& present : JsonExtension::Get<Records<UserData::Present>>(answer, "presents")) {
    // Empty records are dropped, and an id already held is skipped: a list of 5 and 6 that
    // receives 6 and 7 ends as 5, 6, 7.
    if (present && std::ranges::find(list, present->Id, id) == list.end()) list.push_back(present);
  }
  // RequestUpdate takes the id of the last present as the latest one, so the list must end with
  // the highest id.
  std::ranges::sort(list, {}, id);
}

}  // namespace

// Copies the account into the header without asking the server. Level, experience and money are
// written at once; stamina, tower keys, badges and duel points wait until the user's data is
// ready.
void HomeManager::updateStaminaInfo(bool house_update) {
  const UserData& user = UserData::Instance();
  labelHouseLv->SetText(std::to_string(user.HouseLevel));
  const int32_t span = user.NextExpTotal - user.CurExpTotal;
  // The bar shows the part of the current level: totals of 1000 and 1500 with 1200 reached give
  // 0.4. A span of 0 would divide by zero, so it counts as a full bar.
  homeExpBar->SetValue(span > 0 ? float(user.Exp - user.CurExpTotal) / float(span) : 1);
  goldNumber->SetText(std::to_string(user.Gold));
  emeraldNumber->SetText(std::to_string(user.Emerald));
  // The exchange stores the new level and hands back the old one, so the level is reported only
  // when it differs from the last report. The emeralds below work alike, but gold and scale are
  // passed on at each call.
  if (std::exchange(reportedLevel_, user.HouseLevel) != user.HouseLevel) {
    engine::Devices::Get().offers->SetUserLevel(user.HouseLevel);
  }
  if (std::exchange(reportedEmeralds_, user.Emerald) != user.Emerald) {
    FiveRocksHelper::Emerald(user.Emerald);
  }
  FiveRocksHelper::Gold(user.Gold);
  FiveRocksHelper::Scale(user.Scale);
  if (house_update && houseManager && !houseManager->IsDemo()) houseManager->SetNowHouse();
  if (!user.IsReady) return;

  staminaBar->SetMax(user.StaminaMax);
  staminaBar->SetValue(user.StaminaNow());
  staminaBar->StaminaRest->SetText(StaminaClock(user.StaminaRestSeconds()));
  if (labelTowerKeyNum)
    labelTowerKeyNum->SetText(TowerKeys(user.FindStackItemById(kTowerKey)->Num));
  ShowBadges();
  ShowDuelPoints();
}

void HomeManager::ShowBadges() {
  const UserData& user = UserData::Instance();
  const int32_t presents = user.NewPresent();
  buttonPresent->SetSpriteName(presents > 0 ? "button_presentbox" : "button_presentbox_empty");
  ShowBadge(labelPresent, presents);
  // A whole number of draws is shown: if one draw took 100, a scale of 250 would show 2.
  ShowBadge(gachaNumber, user.Scale / ScalePerDraw);
  ShowBadge(missionLabel, user.QuestSummary.Found + user.QuestSummary.Achieved);
  ShowBadge(friendAlert, user.FriendSummary.Unopened + user.FriendSummary.Signaled);
  if (buttonTavrolin) {
    const UserData::InviteInfoData& invites = user.InviteInfo;
    // The button goes away once today's invitation is used or the count reaches the limit.
    buttonTavrolin->SetActive(Pelquin::Hack::AllowQtFanButton && !invites.UsedInToday &&
                              invites.InvitedCount < invites.Limit);
  }
}

void HomeManager::ShowDuelPoints() {
  const UserData& user = UserData::Instance();
  int32_t points = user.Pvp.DpNow();
  // The counter falls by one per gauge: with 2 points the first two are filled and the rest empty.
  // It may drop below zero, which still means empty.
  for (const Sprite& gauge : PvpGuages) {
    gauge->SetSpriteName(points-- > 0 ? "header_gauge_dp" : "header_gauge_dp_empty");
  }
  PvpCpRestTime->SetText(DuelPointClock(user.Pvp.DpRestSeconds()));
  // Sprite names run one ahead of the plate, so plate 0 uses "pvp_emblem_1".
  PvpPlateSprite->SetSpriteName(Composed("pvp_emblem_{0}", user.Pvp.GradeClass()->Plate + 1));
  if (!PvpDuelButtonSprite) return;
  // Only the exact text "true" closes the duels.
  const bool isClosed = user.GetTimeTableContent("duel_disabled") == "true";
  if (auto* animation = PvpDuelButtonSprite->Owner().Get<engine::SpriteAnimation>()) {
    isClosed ? animation->Stop() : animation->Play();
  }
  // The closed picture is set after the animation has been stopped. While duels are open no
  // picture is set here.
  if (isClosed) PvpDuelButtonSprite->SetSpriteName("portal_icon_dueldisable");
}

// An empty title hides the header but leaves its old text, the guide and the information bar
// untouched. The information text is renewed in either case.
void HomeManager::updateHeader(std::string_view title) {
  informationManager->SetLabelText(UserData::Instance().GetTimeTableContent(
      "top_info" + pqLocalization::CurrentLocaleInfo().BannerSuffix));
  spriteHeader->SetActive(!title.empty());
  if (title.empty()) return;
  ShowInformation(false);
  spriteHeaderLabel->SetText(std::string(title));
  if (spriteHeaderLabel2) spriteHeaderLabel2->SetText(std::string(title));
}

// The guide is set after the title, so the title's final place follows the new guide and not the
// one of the previous screen.
void HomeManager::ShowTitle(std::string_view titleCode, std::string_view guideCode) {
  updateHeader(StringManager::T(titleCode));
  SetGuide(StringManager::T(guideCode));
  SetBackButton(true);
}

// The label is the only store of the title, so after an empty title this still gives the previous
// one.
std::string HomeManager::HeaderTitle() { return spriteHeaderLabel->Text(); }
std::string HomeManager::Guide() { return labelGuide->Text(); }

// PlaceTitle reads the guide back from the label, so the text has to be set first.
void HomeManager::SetGuide(std::string_view text) {
  labelGuide->SetText(std::string(text));
  PlaceTitle();
}

void HomeManager::ShowInformation(bool shown) {
  informationManager->Owner().SetActive(shown);
  PlaceTitle();
}

// Alone it stands in the middle of its bar.
void HomeManager::PlaceTitle() {
  constexpr float kLineBelow = 21;
  // Either a guide or a visible information bar keeps the title at height 0; with neither it moves
  // by 21.
  const bool isAlone = Guide().empty() && !informationManager->Owner().IsActive();
  spriteHeader->SetLocalPosition({0, isAlone ? -kLineBelow : 0, 0});
}

// --- the refresh ---

bool HomeManager::IsRefreshDue() const {
  // A request started at second 100 makes the next one due from second 160 on.
  return engine::Clock::RealtimeSinceStartup() >= lastCheckStartTime + kRefreshSeconds;
}

engine::Stream<Json> HomeManager::RequestUpdate() {
  // Noted before any answer, so slow or failed requests also hold back the timed refresh for the
  // full wait.
  lastCheckStartTime = engine::Clock::RealtimeSinceStartup();
  UserData& user = UserData::Instance();
  // The id tells the server which presents are already here; 0 stands for an empty list.
  const int32_t latest = user.Presents.empty() ? 0 : user.Presents.back()->Id;
  return WebApiManager::Request("user/update_all", {{"latest_present_id", latest}})
      .Map([&user](const Json& answer) {
        AddPresents(user.Presents, answer);
        user.Update(answer);
        user.CheckVersion();
        // The answer is passed on after the user's data has changed, so subscribers already read
        // the new state.
        return answer;
      });
}

// It changes what a party may cost, also while the party's screen stands open.
void HomeManager::FollowFestival() {
  const bool isRunning = UserData::Instance().IsRadezuFesta();
  // On the first call there is no earlier state, and value_or makes both sides equal. Only a later
  // change, in either direction, forces a refresh.
  if (isFestival_.value_or(isRunning) != isRunning) UpdateUserAllForce();
  isFestival_ = isRunning;
}

// Force skips the wait but still restarts it through RequestUpdate. The reward video button is
// renewed right away, without waiting for the answer.
void HomeManager::updateUserAll(bool force) {
  if (!force && !IsRefreshDue()) return;
  pqAdsManager::UpdateHomeButton(buttonRewardVideo);
  const auto show = [](const Json& answer) {
    UserData& user = UserData::Instance();
    const Json* buttons = JsonExtension::Find(answer, "custom_buttons");
    // Anything but an array becomes an empty one, so buttons from an earlier answer do not linger.
    user.CustomButtons =
        std::make_shared<Json>(buttons && buttons->is_array() ? *buttons : Json::array());
    if (auto* manager = CustomButtonManager::Instance()) manager->UpdateButtons();
    // Emitted last, so that listeners find both the account and the custom buttons renewed.
    user.OnChange.Emit();
  };
  RequestUpdate().Subscribe(show).EndWith(this);
}

void HomeManager::RegisterHeader(Members& members) {
  members
      .Operations<&HomeManager::updateStaminaInfo, &HomeManager::updateHeader,
                  &HomeManager::updateUserAll>()
      .Operation<&HomeManager::UpdateUserAllForce>("UpdateUserAllForce", engine::kOpenToLinks);
}
