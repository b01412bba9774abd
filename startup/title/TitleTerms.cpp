// How the title asks a new player to accept the terms of use.

#include <cmath>

#include "account/UserData.h"
#include "engine/device/Devices.h"
#include "engine/draw/Screen.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/text/Uri.h"
#include "scripting/host/ScriptMachine.h"
#include "services/dialogs/DialogController.h"
#include "services/widgets/Parts.h"
#include "startup/title/TitleManager.h"
#include "webapi/Hack.h"
#include "webapi/URL.h"

namespace {

// The page fills a part of the dialog: its size, and how far its middle is below the screen's.
constexpr int kPageWidth = 560;
constexpr int kPageHeight = 540;
constexpr int kPageDrop = 20;

int Nearest(float pixels) { return static_cast<int>(std::nearbyint(pixels)); }

}  // namespace

void TitleManager::AskForTerms() {
  ScriptMachine* scripts = ScriptMachine::Instance();
  if (scripts && scripts->HasFunction("Title.Pause")) {
    scripts->Execute("Title.Pause", {&Owner(), true});
  }
  if (Configure::GetBool("AppPass")) {
    dialogKiyakuAppPass->SetActive(true);
  } else {
    OpenTermsDialog();
  }
  engine::Preferences::SetInt("game_play_config_speed", 1);
}

void TitleManager::OpenTermsDialog() {
  parts::Part<DialogController>(*dialogKiyaku).OpenDialog();
  if (webViewObject) return;
  webViewObject = engine::Devices::Get().webViews->Create();
  const std::string own = Pelquin::URL::WebView_TermsAndConditions();
  const std::string address = Pelquin::Hack::InterpolateURL(own);  // a script may lead elsewhere
  const std::string code = Uri(address).HasOriginOf(own) ? UserData::Instance().SecretCode : "";
  webViewObject->SetUserAgentAddition("tavrolin:" + PercentEncoded(code));
  PlaceTermsPage();
  webViewObject->SetVisible(true);
  webViewObject->Load(address);
}

void TitleManager::PlaceTermsPage() {
  const auto* root = windowTitle->Owner().GetInParents<engine::ScreenRoot>();
  const int designHeight = static_cast<int>(root->DesignHeight());
  const float scale = static_cast<float>(engine::Screen::Height()) / designHeight;
  const int side = Nearest((engine::Screen::Width() - kPageWidth * scale) / 2);
  const int margin = (designHeight - kPageHeight) / 2;
  webViewObject->SetMargins(side, Nearest(scale * (margin + kPageDrop)), side,
                            Nearest(scale * (margin - kPageDrop)));
}

void TitleManager::CloseTermsDialog() {
  parts::Part<DialogController>(*dialogKiyaku).CloseDialog();
  webViewObject = nullptr;
}

// The back key closes the dialog alone; the page must not stay behind over the title.
void TitleManager::OnFrame() {
  if (webViewObject && !dialogKiyaku->IsShown()) webViewObject = nullptr;
}
