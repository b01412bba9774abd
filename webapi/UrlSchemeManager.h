#pragma once

// Links of the game's own scheme, such as "tavrolin://shop?tab=2", from the platform to the screen
// that follows them. The platform keeps a link under the preference "tavrolin" until it is
// delivered, once, to the operation that has been registered for it:
//
//   UrlSchemeManager::Instance()->SetReciever("_HomeManager", "ParseUrlScheme");
//   ... in ParseUrlScheme: Open(links->Host(), links->Query("tab"));
//
// Links wait while a lesson runs, whose spotlight would cover what they open, and while the screen
// is locked: two frames that change at once would leave none.

#include <string>
#include <string_view>

#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"

class UrlSchemeManager : public SoleComponent<UrlSchemeManager> {
 public:
  static constexpr const char* schemeName = "tavrolin";

  void SetReciever(std::string objectName, std::string funcName);
  void PauseReciever(bool pauseFlag);
  void LoadPlayerPrefs();  // looks for a new link

  // The last link.
  const std::string& Url() const { return schemeData; }
  const std::string& Host() const { return host_; }          // what it asks for: "shop"
  const std::string& Fragment() const { return fragment_; }  // with its '#'
  std::string Query(std::string_view queryKey) const;

  void OnStart() override { LoadPlayerPrefs(); }
  void OnEnable() override { LoadPlayerPrefs(); }
  void OnPause(bool paused) override;
  void OnFocus(bool focused) override;
  void OnFrame() override;

  static void Register();

 private:
  bool Parse();
  void SendRecieve();

  std::string recieverName;
  std::string recieverFunction;
  bool isPauseFlag = false;
  bool recieveFlag = false;
  bool wasBusy_ = false;
  std::string schemeData;
  OrderedMap<std::string, std::string> query;
  std::string host_;
  std::string fragment_;
};
