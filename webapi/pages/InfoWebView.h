#pragma once

// Shows information pages over a panel of the scene, and carries out what they ask for.
//
//   webView->ResetObject();
//   webView->SetMarginPosition(0, 74);
//   webView->Load(address);
//   webView->Show();
//
// Only the game's own pages learn who the player is, and only they are listened to. Their messages:
//   SendMessage,OBJECT,OPERATION[,TEXT]   calls an operation that is registered with kOpenToLinks
//   tavrolin://shop                       the same as "SendMessage,_HomeManager,GotoUrlScheme,…"
//   OpenURL:ADDRESS                       loads that page in place
//   ADDRESS                               opens a web address in the system's browser

#include <memory>
#include <string>
#include <string_view>

#include "engine/device/WebView.h"
#include "engine/object/Component.h"

class InfoWebView : public engine::Component {
 public:
  std::string Url;  // the last one given to Load

  void ResetObject();  // a new view, hidden; without one, the others do nothing
  void DeleteObject() { webViewObject = nullptr; }
  bool CheckWebObjectNull() const { return !webViewObject; }

  void Show();
  void Hide();
  void Load(const std::string& url);
  void EvaluateJS(std::string_view js);

  // `side` in pixels; `vertical` is the room above, in units of a screen that is 640 wide.
  void SetMarginPosition(int side, int vertical);
  void SetTopPosition(int pos_y);
  void SetBottonPosition(int /*height*/) { SetTopPosition(60); }
  static float calcWidthMargine();  // on screens that are wider than 2:3

  static bool IsOwnAddress(std::string_view address);

  static void Register();

 private:
  void OnMessage(const engine::PageMessage& message);

  std::unique_ptr<engine::WebView> webViewObject;
};
