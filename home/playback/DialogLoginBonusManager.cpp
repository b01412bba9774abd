/*
 * Runs the login bonus dialog as one long routine that Show sets off by clearing IsReady. Show
 * takes the lists from the result, lays out the banners and puts up the first sheet;
 * OnStartRoutine then greets, and plays the bonuses and further sheets one after another, each
 * waiting until the player has closed the one before. NameRewards refreshes the reward names that
 * the greeting uses, so it has to run before Greet.
 */
#include "home/playback/DialogLoginBonusManager.h"

#include "account/dialogs/DialogRewardManager.h"
#include "contentstore/ResourceCache.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/playback/BonusSheet.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/host/ScriptMachine.h"
#include "services/screens/DialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

using engine::SceneObject;

namespace {

FairyDialogManager& HomeFairy() { return *HomeManager::Instance()->fairyDialog; }

void ShowBonusIcon(engine::Sprite& sprite, const LoginBonusResult::BonusElement& bonus) {
  // Without the atlas the sprite keeps the picture of its template.
  if (!ResourceCache::Exists(bonus.AtlasName)) return;
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>(bonus.AtlasName, sprite.Owner())
      .Subscribe([&sprite, name = bonus.SpriteName](const engine::Ref<engine::Atlas>& atlas) {
        sprite.SetAtlas(atlas);
        sprite.SetSpriteName(name);
      })
      .EndWith(&sprite);
}

}  // namespace

void DialogLoginBonusManager::Show(const LoginBonusResult& result) {
  Bonuses = result.Bonuses;
  Sheets = result.LoginSheets;
  // Nulls go first, so that the loop below and the use of the front sheet can dereference freely.
  std::erase(Bonuses, nullptr);
  std::erase(Sheets, nullptr);
  for (size_t i = 0; i < Bonuses.size(); ++i) AddBanner(int(i), *Bonuses[i]);
  // Cleared before the check for sheets, so that a result with bonuses alone still plays. The
  // routine cannot see the names half set, since nothing in this method suspends.
  IsReady = false;
  if (Sheets.empty()) return;

  const auto first = Sheets.front();
  Sheets.erase(Sheets.begin());
  // The limit is for the further sheets alone: of ten sheets the first is taken out, nine are
  // left, and eight are kept.
  Sheets.resize(std::min(Sheets.size(), kMostSheets));
  SheetNum = int32_t(Sheets.size());
  NameRewards(*first);
  const auto place = [this](const engine::Ref<SceneObject>& sheet) {
    firstSheet_ = sheet;
    sheet->SetLocalPosition({0, 250, 0});
    parts::ShowNamed(*sheet, "Shade", false);
    parts::ShowNamed(*sheet, "Close", false);
  };
  BonusSheet::Create(*first, Owner(), BonusSheet::Stamp::Today, "System:DAY_COUNT")
      .Subscribe(place)
      .EndWith(this);
}

void DialogLoginBonusManager::NameRewards(const LoginBonusResult::LoginSheetElement& sheet) {
  // Num counts the stamps including today's, so today is index Num - 1. In the next sheet the
  // stamp is still to come, so its Num is already the index: after 3 stamps today is day 2 and the
  // next is day 3.
  const auto today = BonusSheet::RewardOf(sheet.SheetId, sheet.Num - 1);
  const auto next = sheet.NextSheet
                        ? BonusSheet::RewardOf(sheet.NextSheet->SheetId, sheet.NextSheet->Num)
                        : std::nullopt;
  today_reward = today ? today->itemName : "";
  next_reward = next ? next->itemName : "";
  // Once true it stays true, whichever sheet is named afterwards.
  IsNextNewSheet |= sheet.NextSheet && sheet.NextSheet->SheetId != sheet.SheetId;
  if (!today || !HomeFairy().rewardObject) return;
  BonusSheet::ShowReward(*HomeFairy().rewardObject, *today);
}

void DialogLoginBonusManager::AddBanner(int index, const LoginBonusResult::BonusElement& bonus) {
  const SceneObject& base = parts::Child(Owner(), "Container(2_DailyBonus)/Sprite(Banner)Base");
  SceneObject& banner = engine::Copy(base, base.Parent());
  banner.name = "BonusBanner" + std::to_string(index);
  // Banners go down in steps of 140: -120, -260, -400.
  banner.SetLocalPosition({0, float(-140 * index - 120), 0});
  banner.SetActive(true);
  ShowBonusIcon(*banner.Get<engine::Sprite>(), bonus);
}

engine::Routine DialogLoginBonusManager::OnStartRoutine() {
  co_await engine::Until([&] { return !IsReady; });
  co_await engine::Seconds(1.5f);
  Greet();
  co_await engine::Until([] { return !HomeFairy().Owner().IsShown(); });

  HomeFairy().ClearMessage();
  int shown = 0;
  // Walks a copy, because the routine suspends inside the loop and the list is a field that
  // scripts can reach.
  for (const auto bonuses = Bonuses; const auto& bonus : bonuses) {
    if (bonus && bonus->Action && bonus->Action->GetDisplayInfo()) {
      co_await StartRoutine(ShowBonus(shown++, *bonus));
    }
  }
  // SheetNum and Sheets are both open to scripts, so the index is held within both.
  for (int32_t i = 0; i < SheetNum && i < std::ssize(Sheets); ++i) {
    if (Sheets[i]) co_await StartRoutine(ShowSheet(*Sheets[i]));
  }
  // The other sheets have taken the place of the first one, and have been closed.
  if (firstSheet_ && !firstSheet_->IsActive()) {
    DialogManager::Close();
    co_return;
  }
  // Reached when there was no first sheet, or when no further one replaced it; the player then
  // leaves by this button.
  parts::Child(Owner(), "Button (Next)").SetActive(true);
}

void DialogLoginBonusManager::Greet() const {
  ScriptMachine& scripts = *ScriptMachine::Instance();
  // A script that has this function takes over the whole greeting, and none of the lines below are
  // added.
  if (scripts.HasFunction("Hooks.PlayFairyLoginBonus")) {
    scripts.Execute("Hooks.PlayFairyLoginBonus");
    return;
  }
  FairyDialogManager& fairy = HomeFairy();
  fairy.IsOpenTutorial = false;
  fairy.ClearMessage();
  const std::string code = IsNextNewSheet ? "Fairy:LOGIN_BONUS_NEW" : "Fairy:LOGIN_BONUS";
  // With the default of 2 the codes end in 0 and 1.
  for (int i = 0; i < Configure::IntOr("FairyLoginBonusMessage", 2); ++i) {
    std::string line = StringManager::GetString(code + std::to_string(i));
    // Tested before the replacement, which would remove the mark and leave a sentence with a gap.
    if (next_reward.empty() && line.find("%%%next_reward%%%") != std::string::npos) continue;
    ReplaceAll(line, "%%%today_reward%%%", today_reward);
    ReplaceAll(line, "%%%next_reward%%%", next_reward);
    fairy.AddMessage(line);
  }
  fairy.PlayAs({.canBeHurried = false, .fades = false});  // her shade would hide the sheet
}

// The bonus is taken by value, so that the routine has its own copy across the wait.
engine::Routine DialogLoginBonusManager::ShowBonus(int index,
                                                   LoginBonusResult::BonusElement bonus) {
  const engine::Ref<SceneObject> panel =
      &engine::Copy(parts::Child(Owner(), "Dialog(Reward)Base"), &Owner());
  panel->name = "bonus" + std::to_string(index);
  panel->SetActive(true);
  const DialogRewardManager& reward = *panel->Get<DialogRewardManager>();
  reward.labelReward->SetText(bonus.Name);
  ShowBonusIcon(*reward.spriteReward, bonus);
  Util::FindByName<engine::Label>(*panel, "Label(Kakutoku)")
      ->SetText(StringManager::T("System:LOGIN_BONUS_PRESENT_MESSAGE",
                                 {bonus.Action->GetDisplayInfo()->itemName}));
  SoundManager::PlaySE("202_rankup");
  // Ends when the panel is hidden and also when it is destroyed, or the whole sequence would hang.
  co_await engine::Until([&] { return !panel || !panel->IsShown(); });
}

engine::Routine DialogLoginBonusManager::ShowSheet(LoginBonusResult::LoginSheetElement sheet) {
  NameRewards(sheet);
  const auto made =
      BonusSheet::Create(sheet, Owner(), BonusSheet::Stamp::Today, "System:LOGIN_BONUS_DAY");
  // A sheet without days gives an empty stream, which becomes null here and is skipped.
  const engine::Ref<SceneObject> object = (co_await engine::FirstOf(made)).value_or(nullptr);
  if (!object) co_return;
  // The first sheet is hidden only once its successor exists. OnStartRoutine reads this state at
  // the end to choose between closing and showing the button.
  if (firstSheet_) firstSheet_->SetActive(false);
  // This dialog's barrier has darkened the screen already.
  parts::ShowNamed(*object, "Shade", false);
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.LoginBonusSheet", {object});
  co_await engine::Until([&] { return !object || !object->IsShown(); });
}

void DialogLoginBonusManager::Register() {
  using Dialog = DialogLoginBonusManager;
  engine::Registry::Class<Dialog, engine::Component>("DialogLoginBonusManager")
      .ForScripts()
      .Fields<&Dialog::IsReady, &Dialog::today_reward, &Dialog::next_reward,
              &Dialog::IsNextNewSheet, &Dialog::Bonuses, &Dialog::SheetNum, &Dialog::Sheets>();
}
