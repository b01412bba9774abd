#include "home/top/FooterButtonManager.h"

#include <algorithm>

#include "account/Progress.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/SpriteAnimation.h"
#include "foundation/ObservableExtension.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/shop/ShopManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using Footer = FooterButtonManager;

struct FooterTab {
  std::string_view name;
  void (HomeManager::*open)();
};

// The place of a tab is its mode. The last two need no button in the footer.
constexpr FooterTab kTabs[] = {
    {Footer::kHome, nullptr},
    {Footer::kDungeon, &HomeManager::OpenAreaSelect},
    {Footer::kMonster, &HomeManager::OpenMonsterMenu},
    {Footer::kShop, &HomeManager::OpenShop},
    {Footer::kGacha, &HomeManager::OpenGacha},
    {Footer::kOption, &HomeManager::OpenOption},
    {Footer::kPvp, &HomeManager::OpenPvp},
    {Footer::kSoloDuel, &HomeManager::OpenSoloDuel},
};

}  // namespace

void FooterButtonManager::OnEnable() {
  objAlertDungeon->SetActive(Progress::HasUnenteredDungeon());
}

void FooterButtonManager::OnPause(bool paused) {
  if (paused) return;
  for (const auto& button : footerButton) parts::Part<engine::SpriteAnimation>(*button).Restart();
}

void FooterButtonManager::OnPushButton() {
  if (HomeManager::Instance()->CheckCfsHash() || is_footer_disable || is_wait_next) return;
  const std::string_view tab = engine::Button::Pressed().Owner().name;
  SoundManager::PlaySE("button_home");
  OnSelectingButton(tab);
  if (checkMoveMode(tab)) ChangeMode(tab);
}

// A link may want more of a tab than what it shows at present, so this one always opens it anew.
void FooterButtonManager::OnChangeButton(std::string_view target_name) {
  if (is_wait_next) return;
  SoundManager::PlaySE("button_home");
  OnSelectingButton(target_name);
  ChangeMode(target_name);
}

void FooterButtonManager::OnSelectingButton(std::string_view target_name) {
  for (const auto& button : footerButton) {
    const bool isChosen = button->name == target_name;
    parts::Child(*button->Parent(), "Sprite(On)").SetActive(isChosen);
    auto& glint = parts::Part<engine::SpriteAnimation>(*button);
    glint.SetFramesPerSecond(isChosen ? 3 : 0);
    if (!isChosen) glint.Restart();
  }
}

// False for the tab that is open already; some of them go back to their top then.
bool FooterButtonManager::checkMoveMode(std::string_view tab) {
  const HomeManager& home = *HomeManager::Instance();
  if (tab == kPvp || tab == kSoloDuel) return !WindowManager::HasFrame();
  if (!home.IsTabOpen(tab) || (tab == kMonster && WindowManager::HasFrame())) return true;
  if (tab == kShop) home._shopManager->SetTopMenuMode();
  if (tab == kMonster) {
    home.PartyDialog().UpdateVornSet();
    home._monsterManager->SetTopMenuMode();
  }
  return false;
}

// What is open slides out under the screen lock, and then the tab's screen comes.
void FooterButtonManager::ChangeMode(std::string_view tab) {
  const auto* found = std::ranges::find(kTabs, tab, &FooterTab::name);
  if (found == std::end(kTabs)) return;
  HomeManager& home = *HomeManager::Instance();
  home.CloseDialog(tab == kHome);
  home.PlayBgm("bgm_home");
  if (tab == kDungeon) objAlertDungeon->SetActive(false);

  is_wait_next = true;
  const auto open = [this, &home, found](engine::Unit done) {
    is_wait_next = false;
    if (found->open) (home.*found->open)();
    return done;
  };
  const auto pause = ObservableExtension::Delay(engine::Done(), SlidingPanel::kAfterAnother);
  ObservableExtension::ScreenLock(pause.Map(open).Delay(0)).Subscribe().EndWith(this);
}

void FooterButtonManager::changeNextModeNow(int mode) {
  HomeManager& home = *HomeManager::Instance();
  home.PlayBgm("bgm_home");
  if (mode > 0 && mode < std::ssize(kTabs)) (home.*kTabs[mode].open)();
}

void FooterButtonManager::SetUsable(bool usable) {
  is_footer_disable = !usable;
  for (const auto& button : footerButton) parts::Part<engine::Button>(*button).SetEnabled(usable);
}

void FooterButtonManager::Register() {
  engine::Registry::Class<Footer, engine::Component>("FooterButtonManager")
      .Property<&HomeManager::GetInstance>("homeManager")
      .Fields<&Footer::footerButton, &Footer::objAlertDungeon>()
      .Operations<&Footer::OnPushButton, &Footer::OnChangeButton, &Footer::OnSelectingButton,
                  &Footer::changeNextModeNow, &Footer::SetFooterDisable,
                  &Footer::SetFooterEnable>();
}
