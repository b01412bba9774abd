#pragma once

// A web view out of the game's own widgets ("Common/PageView"). It fetches a page with its pictures
// and style sheets, lets it be scrolled, and says so when it cannot be had.
//
// A link to the same site loads in place, one to another opens in the system's browser. Any other
// link is a message to the game: "app://shop" as it stands, "app:SendMessage,…" without its scheme.
// The addition to the user agent goes to the page's own site only, also after a redirect.

#include <map>
#include <memory>
#include <string>

#include "engine/device/WebView.h"
#include "engine/object/SceneObject.h"
#include "engine/web/WebRequest.h"
#include "media/pages/PageLayout.h"

namespace media {

class PageSheet;

class PageView : public engine::WebView, private PageParts {
 public:
  PageView();
  ~PageView() override;

  void SetUserAgentAddition(std::string_view text) override { agent_ = text; }
  void SetMargins(int left, int top, int right, int bottom) override;
  void Load(std::string_view address) override;
  void SetVisible(bool visible) override;

 private:
  struct Part {
    engine::WebRequest request;
    std::shared_ptr<engine::Texture> picture;
    bool isDecoded = false;
  };

  void Open(std::string_view address, int redirectsLeft);
  void TakeAnswer(int redirectsLeft);
  engine::WebRequest Fetch(const std::string& address) const;
  Part* ArrivedPart(const std::string& link);
  std::shared_ptr<engine::Texture> PictureAt(const std::string& link) override;
  std::string StyleSheetAt(const std::string& link) override;

  void Follow(const std::string& link);
  void Refresh();

  engine::Ref<engine::SceneObject> object_;  // goes with the scene
  engine::Ref<PageSheet> sheet_;
  engine::Vector2 window_{1, 1};
  std::string agent_, address_;
  bool isRefused_ = false;  // the address is none of the web
  engine::WebRequest request_;
  std::map<std::string, Part> parts_;
};

class PageViews : public engine::WebViews {
 public:
  std::unique_ptr<engine::WebView> Create() override { return std::make_unique<PageView>(); }
};

}  // namespace media
