/*
 * Builds the developers' menu and carries out what its buttons ask for. While it is open, a flag
 * on the start-up holds that back; closing the menu clears the flag. Buttons that change the
 * login, the language or the stored data load the start scene again, while a chosen server is only
 * stored, for the start-up to pick up later.
 */
#include "startup/boot/DevelopMenu.h"

#include "engine/scene/Scenes.h"
#include "engine/system/Preferences.h"
#include "engine/web/WebRequest.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "services/developer/DebugPanel.h"
#include "services/developer/FPSDebugManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "startup/boot/InitializeManager.h"
#include "webapi/URL.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::PlayerPrefs;

namespace {

void StartAgain() { engine::Scenes::LoadAtOnce(scenes::kStart); }

void LogOut() {
  WebApiManager::Clear();
  SoundManager::StopBGM(0);
  StartAgain();
}

void ShowFrameRate() {
  // The setting covers displays that read it later; one already in the scene has to be enabled by
  // hand.
  Configure::Parse("ShowFPS=true");
  engine::SceneObject* object = engine::Scenes::Find("FPSDebugManager");
  if (auto* display = object ? object->Get<FPSDebugManager>() : nullptr) display->Enable();
}

void ForgetEverything() {
  engine::Preferences::DeleteAll();
  // The game has two stores, and each must be emptied.
  PlayerPrefs::DeleteAll();
  pqLocalization::SetLocale("");
  StartAgain();
}

void ForgetLocale() {
  pqLocalization::SetLocale("--");
  StartAgain();
}

// Each line names a server and its address.
engine::Routine ListConnections(engine::Ref<DebugPanel> panel) {
  const auto list = engine::WebRequest::Get(Pelquin::URL::HostList());
  co_await engine::Until([&] { return list.IsDone(); });
  // On a failed download the panel stays without servers, and closing it leads back to the menu.
  if (!list.Error().empty()) co_return;
  for (std::string_view line : Split(list.Body(), "\n")) {
    const auto fields = Split(line, ",");
    // Skips blank lines and others without a comma.
    if (fields.size() < 2) continue;
    // The address is copied, because the button outlives the downloaded text that the fields point
    // into.
    panel->AddButton(std::string(fields[0]), [host = std::string(fields[1]), panel] {
      InitializeManager::SetConnection(host);
      panel->Close();
    });
  }
}

}  // namespace

void DevelopMenu::Open(InitializeManager& startUp) {
  // Set before the menu exists and cleared in OnClose; the start-up polls it each frame.
  startUp.developMenuOpened = true;
  DebugPanel& menu = DebugPanel::Create("開発メニュー", engine::Scenes::Find("Camera"));
  menu.AddButton("接続先選択", [&menu] { OpenConnections(menu); });
  menu.AddButton("キャッシュ削除", LogOut);
  menu.AddButton("強制チュートリアル解除", [&menu] {
    PlayerPrefs::SetBool("is_tutorial_continue", false);
    PlayerPrefs::Flush();
    menu.Close();
  });
  menu.AddButton("開発モードOFF", [&menu] { LeaveDeveloperMode(menu); });
  menu.AddButton("FPS表示ON", ShowFrameRate);
  menu.AddButton("PlayerPrefs全消し", ForgetEverything);
  menu.AddButton("語系重選", ForgetLocale);
  // The start scene may have been loaded anew by then, so the manager is held by a reference that
  // can be empty.
  menu.OnClose = [startUp = engine::Ref(&startUp)] {
    if (startUp) startUp->developMenuOpened = false;
  };
}

void DevelopMenu::OpenConnections(DebugPanel& menu) {
  // Hidden rather than closed: closing would run OnClose and let the start-up go on before a
  // server is chosen.
  menu.Show(false);
  DebugPanel& panel = DebugPanel::Create("接続先選択", engine::Scenes::Find("Camera"));
  panel.OnClose = [menu = engine::Ref(&menu)] {
    if (menu) menu->Show(true);
  };
  panel.StartRoutine(ListConnections(&panel));
}

// The menu stays open, though hidden: the start-up waits until the player quits.
void DevelopMenu::LeaveDeveloperMode(DebugPanel& menu) {
  WebApiManager::GetInstance();  // stores the device's id when the preferences lack it
  Json body = {{"device_id", PlayerPrefs::GetString("DeviceId").value_or("")}};
  WebApiManager::Request("unset_role", body, [menu = engine::Ref(&menu)](const Json&) {
    // Happens only in the answer to the request. The next start looks for "On" here and then
    // leaves developer mode off, unless it is a debug build.
    engine::Preferences::SetString("SecretMode", "");
    engine::Preferences::Save();
    MessageBox::Tell(
        MessageBox::Ready("Dev解除", "Dev設定を解除しました。このままアプリを終了させて下さい。"));
    if (menu) menu->Show(false);
  });
}
