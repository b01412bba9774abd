/*
 * Keeps a strip of tappable banners in step with the time table and moves it. OnFrame drives it:
 * about every three seconds it has the stored text handed to UpdateBanners, which on a change
 * parses it and starts Build, a routine that waits for the pictures, lays out three sets and
 * raises isLoad. With banners in place, a frame then does one thing: go on with a step, wait for a
 * drag, begin the next step or settle. A position is a distance along the strip, an index counts
 * banners across the three sets, and target_no holds the index a step runs to.
 */
#include "home/top/HomeBannerManager.h"

#include <algorithm>
#include <cmath>

#include "account/UserData.h"
#include "engine/input/Input.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"
#include "engine/web/Download.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "masterdata/formats/CompositeFormat.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/Hack.h"

using engine::Clock;

namespace {

constexpr std::string_view kBannerName = "BannerBase";
constexpr float kBannerSpeed = 5120;  // units per second
constexpr float kTimeTableSeconds = 3;

}  // namespace

// Hiding it has ended a build that was not done.
void HomeBannerManager::OnEnable() {
  // Forgetting the text makes the next UpdateBanners see a difference and start the build again.
  if (!isLoad) bannersJson.clear();
  // The time table is then read in the next frame that gets that far, without the usual wait.
  checkedAt = kTimeTableSeconds;
}

void HomeBannerManager::ReadTimeTable(bool ofDraws) {
  checkedAt = 0;
  UpdateBanners(
      UserData::Instance().GetTimeTableContent(ofDraws ? "gacha_banners" : "home_banners"));
}

void HomeBannerManager::UpdateBanners(const std::string& banners_json) {
  // The new text is stored before it is parsed, so a text that fails is not parsed again in each
  // round. The banners and the strip then stay as they were.
  if (std::exchange(bannersJson, banners_json) == banners_json) return;
  try {
    using List = std::vector<UserRecords::Banner>;
    banners = MarloxLib::Qs::JsonUtil::Deserialize<List>(bannersJson).value_or(List());
  } catch (const std::exception& error) {
    return engine::Log::Warning(Composed(
        "error in HomeBannerManager.UpdateBanner(), json={0} ex={1}", bannersJson, error.what()));
  }
  // A build still waiting for pictures reads banners by index, so it has to end before the new one
  // works on the new list.
  building_.Stop();
  building_ = StartRoutine(Build());
}

engine::Routine HomeBannerManager::Build() {
  // Until this is true again OnFrame leaves the strip alone, as the old banners go now and the new
  // ones come after the last download.
  isLoad = false;
  target_no.reset();
  for (const auto& button : std::exchange(bannerButtons, {})) button->DestroyNow();

  std::vector<std::shared_ptr<engine::Texture>> pictures(banners.size());
  for (size_t i = 0; i < banners.size(); ++i) {
    const auto download =
        engine::DownloadPicture(Pelquin::Hack::InterpolateURL(banners[i].ImageUrl));
    try {
      pictures[i] = (co_await engine::FirstOf(download)).value_or(nullptr);
    } catch (const engine::Error&) {
      // The banner stays empty, and still leads to its page.
    }
  }
  // With two banners the places 0 to 5 get the pictures 0, 1, 0, 1, 0, 1. With none the loop does
  // not run, so nothing is divided by zero.
  for (size_t place = 0; place < multipleFactor * banners.size(); ++place) {
    AddBanner(place, pictures[place % banners.size()]);
  }
  // The first banner of the middle set: 1280 for two banners. From there a full set lies on either
  // side.
  MoveTo(float(screenWidth * banners.size()));
  autoScrolltime = Clock::Time();
  SetControlsUsable(true);
  isLoad = true;
}

void HomeBannerManager::AddBanner(size_t place, const std::shared_ptr<engine::Texture>& picture) {
  engine::SceneObject& base = parts::Child(Owner(), "Scroll View/Container/BannerBase");
  engine::SceneObject& banner = engine::Copy(base, base.Parent());
  // OpenWebView reads the number back from the name, so it counts within the set: of three
  // banners, the one at place 4 is BannerBase0001.
  banner.name = Composed("{0}{1:D4}", kBannerName, place % banners.size());
  banner.SetLocalPosition({float(screenWidth * place), 0, 0});
  auto& face = parts::Part<engine::Picture>(banner, "SpriteButtonBannerBase");
  face.SetTexture(picture);
  face.SetSize(bannerWidth, bannerHeight);
  banner.SetActive(true);
  bannerButtons.emplace_back(&banner);
}

void HomeBannerManager::OnFrame() {
  const HomeManager* home = HomeManager::Instance();
  if (!home || !UserData::Instance().IsReady) return;
  if (engine::Input::IsKeyDown(engine::Key::U) && Configure::GetBool("brenik")) ReadTimeTable(true);
  if (home->DialogMonsterDetail && home->DialogMonsterDetail->IsShown()) return;
  // Only the view's object is switched off, not this component's own, so OnFrame still runs and
  // can show the strip again. The strip of the draw window is not covered this way.
  const bool isCovered = !isGacha && objMainBG && !objMainBG->IsActive();
  View().Owner().SetActive(!isCovered);
  if (isCovered) return;

  checkedAt += Clock::DeltaTime();
  if (checkedAt >= kTimeTableSeconds) ReadTimeTable(isGacha);
  if (!isLoad || banners.empty()) return;
  if (target_no) {
    Step();
  } else if (View().IsDragging()) {
    // The waiting time starts over while the finger is down, so the strip does not move on right
    // after a drag.
    autoScrolltime = Clock::Time();
  } else if (banners.size() > 1 && Clock::Time() - autoScrolltime > autoScrollWaitTime) {
    OnPushLeft();
  } else {
    Settle();
  }
}

// --- moving ---

engine::ScrollView& HomeBannerManager::View() const {
  return parts::Part<engine::ScrollView>(Owner(), "Scroll View");
}

// The view's object moves left as the strip goes on, hence the sign.
float HomeBannerManager::Position() const { return -View().Owner().LocalPosition().x; }

void HomeBannerManager::MoveTo(float position) {
  // What is left of a flick would carry the strip past the position set here.
  View().SetMomentum({});
  View().MoveBy({Position() - position, 0, 0});
}

int HomeBannerManager::NearestIndex() const {
  // Rounds to the nearest banner: 1500 gives 2 and 1700 gives 3.
  return int(std::floor(Position() / screenWidth + 0.5f));
}

void HomeBannerManager::StepTo(int index) {
  if (bannerButtons.empty()) return;
  target_no = std::clamp(index, 0, int(bannerButtons.size()) - 1);
  SetControlsUsable(false);
}

// At 60 frames a second reach is about 85 units, so one banner's width takes an eighth of a
// second. The clamp keeps the last frame from overshooting.
void HomeBannerManager::Step() {
  const float way = float(*target_no * screenWidth) - Position();
  const float reach = kBannerSpeed * Clock::DeltaTime();
  MoveTo(Position() + std::clamp(way, -reach, reach));
  if (std::abs(way) > reach) return;
  target_no.reset();
  SetControlsUsable(true);
  autoScrolltime = Clock::Time();
}

// Runs in each frame at rest. With three banners the middle set is 3 to 5: page 2 moves on to 5
// and page 6 back to 3, a jump by a whole set that shows the same picture. What is then still off
// by more than half a unit is closed by a step.
void HomeBannerManager::Settle() {
  const int count = int(banners.size());
  const int page = View().PageAfterDrag(float(screenWidth));
  const int shift = page < count ? count : page >= 2 * count ? -count : 0;
  if (shift != 0) MoveTo(Position() + float(shift * screenWidth));
  if (std::abs(Position() - float((page + shift) * screenWidth)) > 0.5f) StepTo(page + shift);
}

void HomeBannerManager::SetControlsUsable(bool usable) {
  for (const auto& banner : bannerButtons) {
    for (auto* button : banner->GetAllInChildren<engine::Button>(true)) button->SetEnabled(usable);
    for (const char* arrow : {"Sprite(Left)", "Sprite(Right)"}) {
      if (auto* object = banner->Find(arrow)) object->SetActive(usable && banners.size() > 1);
    }
  }
}

void HomeBannerManager::OpenWebView() {
  const std::string_view name = engine::Button::Pressed().Owner().Parent()->name;
  // A name without a readable number counts as the first banner, and at() throws for a number
  // beyond the list.
  const auto index = size_t(ToInt32(name.substr(kBannerName.size())).value_or(0));
  SoundManager::PlaySE("button_on");
  HomeManager::Instance()->OpenWebView(banners.at(index).Href, "");
}

void HomeBannerManager::Register() {
  engine::Registry::Class<HomeBannerManager, engine::Component>("HomeBannerManager")
      .Fields<&HomeBannerManager::isGacha, &HomeBannerManager::objMainBG,
              &HomeBannerManager::bannerWidth, &HomeBannerManager::bannerHeight>()
      .Operations<&HomeBannerManager::UpdateBanners, &HomeBannerManager::OnPushLeft,
                  &HomeBannerManager::OnPushRight, &HomeBannerManager::OpenWebView>();
}
