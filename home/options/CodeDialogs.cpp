/*
 * Lets the player enter a serial code or an invite code and shows the player's own invite code on
 * a label. OnOk leads to Prompt, which hands the entered text to the virtual Send, and this calls
 * the register method of the dialog in question. That method asks the server through LockedCall. A
 * result of "success" takes the reward, closes the dialog and shows a message; anything else goes
 * to Refuse, which closes it with an error.
 */
#include "home/options/CodeDialogs.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/presents/Rewards.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/sound/SoundManager.h"
#include "webapi/LockedCall.h"

namespace {

using MarloxLib::Qs::JsonExtension;

// Returns what the code has granted, in words.
std::string TakeCodeReward(const Json& answer, std::string_view source, const std::string& code) {
  const auto result = Rewards::Read(JsonExtension::Find(answer, "action_result"));
  // An answer without a readable reward grants nothing and gives empty words; the caller carries
  // on as usual.
  if (!result) return {};
  Rewards::Take(*result, source, code);
  // Comes after Take, so that it works with what has just been granted.
  HomeManager::Instance()->updateStaminaInfo(true);
  return Rewards::Describe(*result);
}

}  // namespace

void CodeDialog::startDialog() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(true);
  // The back key calls endDialog by its registered name. endDialog takes the entry off again, so
  // the two belong together.
  AndroidBackKeyManager::Push(Owner(), "endDialog");
}

void CodeDialog::endDialog() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
}

void CodeDialog::Prompt(const std::string& subject) {
  // The dialog may be gone before the player answers. The reference then tests false and the
  // answer is dropped.
  const auto entered = [self = engine::Ref(this)](bool yes, const std::string& code) {
    // Declining closes the whole dialog, not just the prompt. Both calls are virtual, so the
    // subclass decides what happens.
    if (self) yes ? self->Send(code) : self->endDialog();
  };
  TavrolinUtil::ShowInputDialog(StringManager::T(subject), StringManager::T(subject + "_INPUT"),
                                entered, inputCode);
}

void CodeDialog::Refuse(const std::string& subject, const std::string& result) {
  endDialog();
  // The server's result picks the text: "System:INVITE" with a result of "used" shows
  // "System:INVITE_USED".
  MessageBox::TellError(subject + "_" + AsciiUpper(result));
}

void SerialDialogManager::OnOk() {
  const std::string_view setting = Configure::Get("SerialCodeSetting", "");
  if (setting.empty()) return Prompt("System:SERIAL");
  // The scheme may stand anywhere in the setting, but the whole setting is opened. The player is
  // then not asked for a code.
  const bool isLink = setting.find("tavrolin://") != std::string_view::npos;
  if (isLink) HomeManager::Instance()->OpenUrl(setting);
  if (isLink || setting == "hidden") endDialog();
}

void SerialDialogManager::registerSerialCode(const std::string& code) {
  // Spaces around a pasted code are cut off once, and the request, the tracking and the reward all
  // use this form.
  const std::string trimmed(Trim(code));
  const auto answered = [this, trimmed](const Json& answer) {
    const std::string result = JsonExtension::GetOrDefault(answer, "result", "");
    // An answer without a result reads as empty and so counts as refused.
    if (result != "success") {
      FiveRocks::TrackEvent("others", "register_serial_code", "", "", 0);
      return Refuse("System:SERIAL", result);
    }
    FiveRocks::TrackEvent("others", "register_serial_code", trimmed, "", 1);
    // The words of the reward are not used here, since the message below comes from the server.
    TakeCodeReward(answer, "serialcode", trimmed);
    endDialog();
    MessageBox::Tell(MessageBox::Ready(StringManager::T("System:SERIALCODE"),
                                       JsonExtension::GetOrDefault(answer, "message", "")));
  };
  LockedCall("user/register_serial_code", {{"serial_code", trimmed}}, this, answered);
}

void InviteDialogManager::endDialog() {
  // Home is told after the dialog has closed. This also runs after a refusal, because Refuse calls
  // the virtual endDialog.
  CodeDialog::endDialog();
  HomeManager::Instance()->OnInviteDialogClose();
}

void InviteDialogManager::OnOk() {
  SoundManager::PlaySE("button_on");
  Prompt("System:INVITE");
}

void InviteDialogManager::registerInviteId(const std::string& code) {
  const auto answered = [this, code](const Json& answer) {
    const std::string result = JsonExtension::GetOrDefault(answer, "result", "");
    if (result != "success") {
      FiveRocks::TrackEvent("others", "register_invite_id", result, code, 0);
      return Refuse("System:INVITE", result);
    }
    FiveRocks::TrackEvent("others", "register_invite_id", code, "", 1);
    // Taken before the dialog closes; the words fill the gap in the success message.
    const std::string reward = TakeCodeReward(answer, "invite", code);
    endDialog();
    MessageBox::Tell({"System:INVITE_SUCCESS", {reward}, "System:INVITE"});
    // Reached on success alone, so a refused code leaves it as it was.
    UserData::Instance().InviteInfo.UsedInToday = true;
  };
  LockedCall("user/register_invite_id", {{"invite_id", code}}, this, answered);
}

void MyInviteCodeLabel::OnEnable() {
  // Read anew whenever the label is enabled, so it follows a change of the code.
  Owner().Get<engine::Label>()->SetText(AsciiUpper(UserData::Instance().InviteId));
}

void CodeDialog::Register() {
  using engine::Registry;
  // Three names lead to endDialog. As it is virtual, "OnCancel" and "OnClose" also run the invite
  // dialog's own version.
  Registry::Class<CodeDialog, engine::Component>("CodeDialog")
      .Fields<&CodeDialog::inputCode>()
      .Operations<&CodeDialog::startDialog, &CodeDialog::endDialog, &CodeDialog::OnOk>()
      .Operation<&CodeDialog::endDialog>("OnCancel")
      .Operation<&CodeDialog::endDialog>("OnClose");
  Registry::Class<SerialDialogManager, CodeDialog>("SerialDialogManager");
  Registry::Class<InviteDialogManager, CodeDialog>("InviteDialogManager");
  Registry::Class<MyInviteCodeLabel, engine::Component>("MyInviteCodeLabel");
}
