/*
 * Answers the buttons and sliders of the options screen and shows or hides the credits panel. A
 * volume change goes to PlayerPrefs and to SoundManager at once, and OnEnable reads the same keys
 * back into the sliders. Pages open either in the web view of HomeManager or in the browser. A
 * name change can go round: OpenChangeName picks the first dialog, ShowChangeName takes the text,
 * SendName sends it, and a refusal leads back to ShowChangeName with the refused text.
 */
#include "home/options/OptionManager.h"

#include "account/UserData.h"
#include "engine/device/Devices.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "services/device/Browser.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/MessageBox.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "startup/title/TitleMenuManager.h"
#include "webapi/LockedCall.h"
#include "webapi/URL.h"
#include "webapi/WebApiManager.h"

namespace {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

// Stores and flushes on each change, so the setting does not wait for a later save. The key must
// be the one that OnEnable reads, or the slider comes back at its default.
void KeepVolume(const engine::Slider& slider, std::string_view key, void (*setVolume)(float)) {
  PlayerPrefs::SetFloat(key, slider.Value());
  PlayerPrefs::TryFlush();
  setVolume(slider.Value());
}

void OpenOwnPage(const std::string& url, std::string_view titleCode) {
  SoundManager::PlaySE("button_home");
  HomeManager::Instance()->OpenWebView(url, StringManager::T(titleCode));
}

void OpenOutside(std::string_view url) {
  SoundManager::PlaySE("button_home");
  OpenInBrowser(url);
}

// The name is captured by value because the answer's handler needs it after this function has
// returned.
void SendName(const std::string& name) {
  LockedCall(
      "user/set_name", {{"name", name}}, WebApiManager::Instance(), [name](const Json& answer) {
        // Only the exact word success counts, so an answer without a result is handled as a
        // refusal.
        const std::string result = JsonExtension::GetOrDefault(answer, "result", "");
        if (result == "success") {
          // The name in the answer wins over the one that was sent, which is kept only when the
          // answer has none.
          UserData::Instance().Name = JsonExtension::GetOrDefault(answer, "name", name);
          return MessageBox::Tell({"System:CHANGE_NAME_SUCCESS", {}, "System:CONFIRM"});
        }
        // The message code is built from the result: too_long, for example, would look up
        // System:CHANGE_NAME_TOO_LONG. A result with no text of its own gets the general message.
        std::string reason = StringManager::GetString("System:CHANGE_NAME_" + AsciiUpper(result));
        if (reason.empty()) reason = StringManager::T("System:CHANGE_NAME_FAILED");
        MessageBox::Tell(MessageBox::Ready(StringManager::T("System:ERROR"), reason),
                         [name] { OptionManager::ShowChangeName(name); });
      });
}

}  // namespace

void OptionManager::OnEnable() {
  // Full volume, 1, until the player has stored a value.
  volumeBGMslider->SetValue(PlayerPrefs::GetFloat("volumeBGM", 1));
  volumeSEslider->SetValue(PlayerPrefs::GetFloat("volumeSE", 1));
  volumeVOICEslider->SetValue(PlayerPrefs::GetFloat("volumeVOICE", 1));
}

void OptionManager::ChangeBGMVolume() {
  KeepVolume(*volumeBGMslider, "volumeBGM", SoundManager::SetVolumeBGM);
}

void OptionManager::ChangeSEVolume() {
  KeepVolume(*volumeSEslider, "volumeSE", SoundManager::SetVolumeSE);
}

void OptionManager::ChangeVOICEVolume() {
  KeepVolume(*volumeVOICEslider, "volumeVOICE", SoundManager::SetVolumeVOICE);
}

void OptionManager::OpenMoreGame() {
  OpenOutside(Configure::Get("MoreGamesUrl", Pelquin::URL::HomePage()));
}

void OptionManager::OpenReview() {
  // This replaces whatever the player had on the clipboard, and it is done before the browser
  // opens.
  engine::Devices::Get().clipboard->SetText(AsciiUpper(UserData::Instance().InviteId));
  OpenOutside(Configure::Get("UpdateUrl", Pelquin::URL::HomePage()));
}

void OptionManager::OpenHelp() { OpenOwnPage(Pelquin::URL::WebView_Help(), "System:FAQ"); }

void OptionManager::OpenCredit() {
  OpenOwnPage(Pelquin::URL::WebView_Credit(), "System:PORTAL_CREDIT");
}

void OptionManager::OpenInfo() {
  OpenOwnPage(Pelquin::URL::WebView_AppInfo(), "System:PORTAL_INFORMATION");
}

void OptionManager::OpenGuide() {
  SoundManager::PlaySE("button_home");
  TavrolinUtil::OpenOutgoingLink([home = engine::Ref(HomeManager::Instance())](bool yes) {
    // HomeManager is held through a Ref and tested here, because the scene may be gone by the time
    // the player answers.
    if (!yes || !home) return;
    home->OpenWebView(Pelquin::URL::WebView_Guide(),
                      StringManager::T("System:PORTAL_OFFICIAL_GUIDE_SITE"));
  });
}

void OptionManager::OpenSupport() {
  SoundManager::PlaySE("button_home");
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnSupport");
}

void OptionManager::DeleteCacheData() { TitleMenuManager::ClearCache(); }

void OptionManager::OpenMoving() {
  // The options go onto the stack first, so that they lie below MovingMain and are there again
  // when it is popped.
  WindowManager::PushOldTypeFrame(&Owner());
  WindowManager::PushFrame("MovingMain");
}

void OptionManager::OpenChangeName() {
  UserData::Instance().Name.empty() ? ShowInitName() : ShowUserInfo();
}

void OptionManager::ShowInitName() {
  MessageBox::Ask({"System:INIT_NAME", {UserData::Instance().Name}}, [] { ShowChangeName(); });
}

void OptionManager::ShowUserInfo() {
  // Answer 0 is the first button, System:MODIFY; with any other answer the name stays as it is.
  const auto answered = [](int answer) {
    if (answer == 0) ShowChangeName();
  };
  CommonDialog::Instance().Open2(StringManager::T("System:USER_INFO_TITLE"),
                                 StringManager::T("System:USER_INFO", {UserData::Instance().Name}),
                                 answered, StringManager::T("System:MODIFY"),
                                 StringManager::T("System:CLOSE"));
}

void OptionManager::ShowChangeName(const std::optional<std::string>& name) {
  // The text goes on as typed, with no check of length or content here; the server's result
  // decides.
  const auto entered = [](bool yes, const std::string& text) {
    if (yes) SendName(text);
  };
  TavrolinUtil::ShowInputDialog(StringManager::T("System:CHANGE_NAME_TITLE"),
                                StringManager::T("System:CHANGE_NAME"), entered,
                                name.value_or(UserData::Instance().Name));
}

void CreditManager::Show(bool shown) {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(shown);
  // Push and Pop must stay in pairs, or the back key would keep a panel that is already hidden.
  // The handler is given by name, so "ClosePanel" has to match the operation registered below.
  shown ? AndroidBackKeyManager::Push(Owner(), "ClosePanel") : AndroidBackKeyManager::Pop(Owner());
}

void OptionManager::Register() {
  using Options = OptionManager;
  engine::Registry::Class<Options, engine::Component>("OptionManager")
      .Fields<&Options::volumeBGMslider, &Options::volumeSEslider, &Options::volumeVOICEslider>()
      .Operations<&Options::ChangeBGMVolume, &Options::ChangeSEVolume, &Options::ChangeVOICEVolume,
                  &Options::OpenMoreGame, &Options::OpenReview, &Options::OpenHelp,
                  &Options::OpenSupport, &Options::OpenGuide, &Options::OpenCredit,
                  &Options::OpenInfo, &Options::DeleteCacheData, &Options::OpenMoving,
                  &Options::OpenChangeName>();
  engine::Registry::Class<CreditManager, engine::Component>("CreditManager")
      .Operations<&CreditManager::OpenPanel, &CreditManager::ClosePanel>();
}
