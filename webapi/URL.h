#pragma once

#include <cstdint>
#include <string>

namespace Pelquin {

// The addresses of the pages that the game shows or opens. Those of the information pages hang on
// the web-view address of the server that the player has chosen.
class URL {
 public:
  // What holds until a server is chosen, from the settings that came with the program.
  static std::string DefaultWebAPI();
  static std::string HomePage();
  static std::string HostList();  // of the servers that developers may choose

  static std::string WebViewBase();
  static std::string WebView_Maintenace() { return WebViewBase(); }
  static std::string WebView_AppInfo() { return WebViewBase() + "app_info"; }
  static std::string WebView_Help() { return WebViewBase() + "help"; }
  static std::string WebView_Guide() { return WebViewBase() + "guide"; }
  static std::string WebView_Migrate() { return WebViewBase() + "moving_code"; }
  static std::string WebView_Develop() { return WebViewBase() + "_qt_develop_web/"; }
  static std::string WebView_DuelInfo() { return WebViewBase() + "about_duel/"; }
  static std::string WebView_AboutTower() { return WebViewBase() + "about_tower/"; }
  static std::string WebView_Credit() { return WebViewBase() + "credit/"; }
  static std::string WebView_PrivacyPolicy() { return WebViewBase() + "privacy-policy/"; }
  static std::string WebView_TermsAndConditions() {
    return WebViewBase() + "terms-and-conditions/";
  }

  static std::string WebView_BuyOST();
  static std::string WebView_Exchange(int32_t exchange_id);  // of the player's own items

  // False for the two servers that are named in the settings, and in developers' builds.
  static bool IsProductionServer();
};

}  // namespace Pelquin
