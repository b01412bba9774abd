/*
 * Puts a web page over the scene and acts on the messages its scripts send. ResetObject creates
 * the view and ties its messages to OnMessage, so it has to come before placing, loading or
 * showing. Load and OnMessage both rely on IsOwnAddress: the first to decide whether the player's
 * code goes along, the second whether to listen at all. A message can lead back into Load, which
 * then judges the new address afresh.
 */
#include "webapi/pages/InfoWebView.h"

#include <algorithm>

#include "engine/device/Devices.h"
#include "engine/draw/Screen.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "foundation/log/Debug.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/text/Text.h"
#include "foundation/text/Uri.h"
#include "services/device/Browser.h"
#include "webapi/Hack.h"
#include "webapi/WebApiManager.h"

namespace {

// The widest page that keeps to 2:3: a screen of 2048 by 1536 gives 1024, one of 1080 by 1920 its
// full 1080.
float PageWidth() {
  const auto height = static_cast<float>(engine::Screen::Height());
  return std::min(static_cast<float>(engine::Screen::Width()), height / 1.5f);
}

// "https://game.example" is no base of "https://game.example.org".
bool LiesUnder(std::string_view address, std::string_view base) {
  // Every address starts with an empty base, so an unset one must be turned away here.
  if (base.empty() || !address.starts_with(base)) return false;
  const std::string_view rest = address.substr(base.size());
  return base.ends_with('/') || rest.empty() || rest.find_first_of("/?#") == 0;
}

void SendFromPage(std::string_view object, std::string_view operation, const engine::Value& text) {
  // A name that is not in the scene is passed over silently.
  if (auto* found = engine::Scenes::Find(object)) engine::SendFromLink(*found, operation, text);
}

}  // namespace

bool InfoWebView::IsOwnAddress(std::string_view address) {
  return LiesUnder(address, WebApiManager::WEBVIEW_URL()) ||
         LiesUnder(address, WebApiManager::WEBAPI_URL());
}

void InfoWebView::ResetObject() {
  webViewObject = engine::Devices::Get().webViews->Create();
  // The handler may outlive this component, hence the reference that is tested before use.
  webViewObject->messageReceived.SetHandler([self = engine::Ref(this)](const auto& message) {
    if (self) self->OnMessage(message);
  });
  const int side = static_cast<int>(calcWidthMargine());
  // Until it is placed otherwise, the page fills the lowest 480 pixels.
  webViewObject->SetMargins(side, engine::Screen::Height() - 480, side, 0);
}

void InfoWebView::Show() {
  if (webViewObject) webViewObject->SetVisible(true);
}

void InfoWebView::Hide() {
  if (webViewObject) webViewObject->SetVisible(false);
}

void InfoWebView::Load(const std::string& url) {
  // Kept even when there is no view to load it.
  Url = url;
  if (!webViewObject) return;
  const std::string code = IsOwnAddress(url) ? Port<PlayerAccount>::Get().SecretCode() : "";
  // Set before loading, so that the request already carries it. For foreign addresses the code is
  // empty, which also replaces one set for an earlier page.
  webViewObject->SetUserAgentAddition("tavrolin:" + PercentEncoded(code));
  webViewObject->Load(url);
}

void InfoWebView::EvaluateJS(std::string_view js) {
  if (webViewObject) webViewObject->RunScript(js);
}

// On 2048 by 1536 this is 512 on each side; on screens no wider than 2:3 it is 0.
float InfoWebView::calcWidthMargine() { return (engine::Screen::Width() - PageWidth()) / 2; }

void InfoWebView::SetMarginPosition(int side, int vertical) {
  if (!webViewObject) return;
  const int margin = side + static_cast<int>(calcWidthMargine());
  // On a page 1280 wide, a vertical of 74 becomes 148 pixels.
  webViewObject->SetMargins(margin, static_cast<int>(vertical * PageWidth() / 640), margin, 0);
}

void InfoWebView::SetTopPosition(int pos_y) {
  if (!webViewObject) return;
  const float ratio = static_cast<float>(engine::Screen::Height() * 1136) /
                      static_cast<float>(engine::Screen::Width() * 640);
  webViewObject->SetMargins(0, pos_y, 0, ratio > 1 ? (static_cast<int>(ratio * 640) - 640) / 2 : 0);
}

void InfoWebView::OnMessage(const engine::PageMessage& message) {
  constexpr std::string_view kOpenInPlace = "OpenURL:";
  const std::string_view text = message.text;
  Marlox::Qs::Debug::Log("CallFromJS[" + message.text + "]");
  // Comes before any branch, so a foreign page can trigger none of them.
  if (!IsOwnAddress(message.page)) return;

  if (text.starts_with("SendMessage")) {
    const auto parts = Split(text, ",");
    if (parts.size() < 3) return;
    // Without a fourth part, the operation gets an empty value.
    SendFromPage(parts[1], parts[2],
                 parts.size() > 3 ? engine::Value(std::string(parts[3])) : engine::Value());
  } else if (text.starts_with("tavrolin://")) {
    // Passes the whole message, scheme included.
    SendFromPage("_HomeManager", "GotoUrlScheme", message.text);
  } else if (text.starts_with(kOpenInPlace)) {
    Load(Pelquin::Hack::InterpolateURL(PercentDecoded(text.substr(kOpenInPlace.size()))));
  } else {
    OpenInBrowser(PercentDecoded(text));
  }
}

void InfoWebView::Register() {
  engine::Registry::Class<InfoWebView, engine::Component>("InfoWebView")
      .Fields<&InfoWebView::Url>()
      .Operations<&InfoWebView::Show, &InfoWebView::Hide>();
}
