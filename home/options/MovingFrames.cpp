/*
 * Moves an account from one device to another by means of a code. The main frame asks the server
 * for a code and shows it with its expiry in a second frame; the confirming frame takes a typed
 * code and has the server carry out the move. After a successful move the device is cleared of the
 * former account, the tutorial status of the new one is stored, and the game reboots. That order
 * matters, because the clearing would also delete the new status.
 */
#include "home/options/MovingFrames.h"

#include <algorithm>

#include "dungeon/save/LoadSaveManager.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Preferences.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqConstant.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/presents/DatePattern.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/MessageBox.h"
#include "startup/flow/SceneChanger.h"
#include "webapi/LockedCall.h"
#include "webapi/URL.h"

namespace {

using engine::Preferences;
using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

// Fills the caller's option in place and returns a stream that is already done, so the frame has
// nothing to wait for.
engine::Stream<engine::Unit> StartMovingFrame(FrameOption& option, std::string_view titleCode) {
  option.Background = "home";
  option.BackgroundColor = {0.5f, 0.5f, 0.5f, 1};
  option.HeaderTitle = StringManager::T(titleCode);
  return engine::Done();
}

// The player is told why not.
bool HasMovingSucceeded(const Json& answer) {
  // A missing result counts as a failure, so callers go on just when the server has plainly said
  // "success".
  if (JsonExtension::GetOrDefault(answer, "result", "") == "success") return true;
  MessageBox::Tell(MessageBox::Ready(StringManager::T("System:ERROR"),
                                     JsonExtension::GetOrDefault(answer, "message", "")));
  return false;
}

// Compares plain ranges, so the result does not depend on the locale, and the bytes of letters
// outside ASCII are refused even where char is signed.
bool IsLetterOrDigit(char sign) {
  return (sign >= '0' && sign <= '9') || (sign >= 'A' && sign <= 'Z') ||
         (sign >= 'a' && sign <= 'z');
}

// Keys, or how they begin: what somebody has chosen on this device, and by what the server knows
// it. All else in the two stores of small values tells of the account that has played.
constexpr std::string_view kOfDevice[] = {
    "DeviceId", "Url.WebApi", pqConstant::PrefLocale, "volume", "notification_",
    // how a dungeon and a duel are played
    "game_", "setting_", "key_digital", "minimap_stat", "actionbutton_stat", "pvp_play_speed_rate",
    // what the lists show first
    "sort_option.", "ArmamentSort__", "armement_merge_fiter_key", "home_presentbox_unreadonly"};

// Another account comes to this device.
void MakeRoomForAccount() {
  // Compares beginnings, so "game_" keeps "game_play_config_speed" too. A new setting that should
  // survive a move needs an entry in the list above, or it is deleted here.
  const auto isOfDevice = [](std::string_view key) {
    return std::ranges::any_of(kOfDevice, [key](auto name) { return key.starts_with(name); });
  };
  for (const auto& entry : PlayerPrefs::Table(PlayerPrefs::GetHashtable())) {
    if (!isOfDevice(entry.first)) PlayerPrefs::DeleteKey(entry.first);
  }
  // The same test for the second store, so that one list rules both.
  Preferences::DeleteAllBut(isOfDevice);
  constexpr const char* kSpeed = "game_play_config_speed";
  // The key begins with "game_" and has survived the clearing. A stored 3 therefore stays 3, and 1
  // is written where there was none.
  Preferences::SetInt(kSpeed, Preferences::GetInt(kSpeed, 1));  // as for everybody who begins here
  // Has to follow the clearing: the key is not in the list and would be deleted again.
  PlayerPrefs::SetBool("first_boot", true);                     // its player is no newcomer
  PlayerPrefs::Flush();
  Preferences::Save();
  MarloxLib::Qs::DataPrefs::Remove("item");  // the finds that the fairy has explained
  // A saved dungeon belongs to the former account. The scene may have no save manager, in which
  // case there is nothing to call.
  if (auto* save = engine::Scenes::FindFirst<RogueLib::LoadSaveManager>()) save->Delete();
}

void KeepTutorialStatus(const Json* status) {
  // Without a usable status nothing is written, and the keys stay deleted.
  if (!status || !status->is_object() || !status->contains("is_tutorial")) return;
  // Neither of these two keys is in kOfDevice, so this must run after MakeRoomForAccount. A
  // missing number is stored as 0.
  PlayerPrefs::SetBool("is_tutorial", JsonExtension::Get<bool>(*status, "is_tutorial"));
  PlayerPrefs::SetInt("tutorial_no", JsonExtension::GetOrDefault(*status, "tutorial_no", 0));
  PlayerPrefs::Flush();
}

}  // namespace

engine::Stream<engine::Unit> MovingMainDialogManager::OnFrameStart(
    std::shared_ptr<FrameOption> opt) {
  return StartMovingFrame(*opt, "System:USER_MOVING_CODE");
}

engine::Stream<engine::Unit> MovingMainDialogManager::OnFrameActivate() {
  // The frame can be activated while there is no home, and then no title is set.
  if (HomeManager* home = HomeManager::Instance()) {
    home->ShowTitle("System:USER_MOVING_CODE", "System:MOVING_CONFIRM_CONFIRM");
  }
  return engine::Done();
}

// The stack hides the way back when its last frame closes, but the options below still need it.
engine::Stream<engine::Unit> MovingMainDialogManager::OnFrameFinish() {
  if (HomeManager* home = HomeManager::Instance()) {
    const auto showWayBack = [home] {
      // Checked when the delay is over, not now, while this frame is still finishing. The way back
      // is shown if another frame is open or the options are.
      if (WindowManager::HasFrame() || home->panelOption->IsActive()) home->SetBackButton(true);
    };
    // Even a delay of 0 moves this behind the stack's own hiding. It is bound to home and captures
    // nothing else, since this frame is about to go.
    engine::Done().Delay(0).Subscribe(showWayBack).EndWith(home);
  }
  return engine::Done();
}

void MovingMainDialogManager::OnInfoClick() {
  HomeManager::Instance()->OpenWebView(Pelquin::URL::WebView_Migrate(),
                                       StringManager::T("System:MOVING_CODE"));
}

void MovingMainDialogManager::OnPublishClick() {
  LockedCall("user_moving/create", Json(), this, [](const Json& answer) {
    if (!HasMovingSucceeded(answer)) return;
    const auto code = JsonExtension::Get<std::string>(answer, "moving_code");
    const std::string until = FormatDate(JsonExtension::Get<DateTime>(answer, "expired_at"),
                                         StringManager::T("System:MOVING_CODE_EXPIRE_DATE"));
    // The labels exist once the frame has been pushed. The code and the date are therefore copied
    // into the callback rather than read from the answer there.
    WindowManager::PushFrame("MovingPublish")
        .Subscribe([code, until](const engine::Ref<engine::SceneObject>& frame) {
          const auto& shown = *frame->Get<MovingPublishDialogManager>();
          shown.MovingCodeLabel->SetText(code);
          shown.ExpireLabel->SetText(until);
        });
  });
}

engine::Stream<engine::Unit> MovingPublishDialogManager::OnFrameStart(
    std::shared_ptr<FrameOption> opt) {
  opt->HeaderDesc = "";
  return StartMovingFrame(*opt, "System:MOVING_CODE_EXECUTE");
}

engine::Stream<engine::Unit> MovingConfirmDialogManager::OnFrameStart(
    std::shared_ptr<FrameOption> opt) {
  return StartMovingFrame(*opt, "System:MOVING_CONFIRM_TITLE");
}

void MovingConfirmDialogManager::OnOkClick() {
  const auto entered = [self = engine::Ref(this)](bool yes, const std::string& typed) {
    // Converted before the check, so that what is tested is also what is sent.
    const std::string code = Narrowed(typed);
    // Declining, an empty text or a frame that has gone ends this silently; wrong characters alone
    // bring the error below.
    if (!self || !yes || code.empty()) return;
    if (std::ranges::all_of(code, IsLetterOrDigit)) return self->Execute(code);
    MessageBox::TellError("System:USER_MOVING_ERROR_WRONG_CODE");
  };
  TavrolinUtil::ShowInputDialog(StringManager::T("System:USER_MOVING_CODE"),
                                StringManager::T("System:MOVING_CONFIRM_INFO"), entered);
}

void MovingConfirmDialogManager::Execute(const std::string& code) {
  LockedCall("user_moving/execute", {{"moving_code", code}}, this, [](const Json& answer) {
    if (!HasMovingSucceeded(answer)) return;
    // Runs after the server has confirmed the move, so a refused code leaves the device untouched.
    MakeRoomForAccount();
    KeepTutorialStatus(JsonExtension::Find(answer, "tutorial_status"));
    // The reboot is handed to the message as its callback, after both stores have been written, so
    // that the game starts again with the new account's values.
    MessageBox::Tell({"System:MOVING_CODE_FINISHED", {}, "System:MOVING_CODE"},
                     [] { SceneChanger::Instance()->Reboot(); });
  });
}

void RegisterMovingFrames() {
  using Main = MovingMainDialogManager;
  using Publish = MovingPublishDialogManager;
  using Confirm = MovingConfirmDialogManager;
  engine::Registry::Class<Main, FrameWindowBase>("MovingMainDialogManager")
      .Operations<&Main::OnInfoClick, &Main::OnPublishClick, &Main::OnUseClick>();
  // OnPublishClick writes to both labels without a check, so the frame has to supply them.
  engine::Registry::Class<Publish, FrameWindowBase>("MovingPublishDialogManager")
      .Fields<&Publish::MovingCodeLabel, &Publish::ExpireLabel>();
  engine::Registry::Class<Confirm, FrameWindowBase>("MovingConfirmDialogManager")
      .Operations<&Confirm::OnOkClick, &Confirm::OnCancelClick>();
}
