#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/device/DeviceEvent.h"

namespace engine {

struct PageMessage {
  std::string text;
  std::string page;  // the address of the page that sent it
};

// A web page over the game's screen. Destroying the view closes it. New ones are hidden.
class WebView {
 public:
  virtual ~WebView() = default;

  // Stands at the end of the user agent of every load from now on.
  virtual void SetUserAgentAddition(std::string_view /*text*/) {}
  virtual void SetMargins(int /*left*/, int /*top*/, int /*right*/, int /*bottom*/) {}  // in pixels
  virtual void Load(std::string_view /*address*/) {}
  virtual void RunScript(std::string_view /*script*/) {}
  virtual void SetVisible(bool /*visible*/) {}

  DeviceEvent<PageMessage> messageReceived;
};

class WebViews {
 public:
  virtual ~WebViews() = default;
  virtual std::unique_ptr<WebView> Create() { return std::make_unique<WebView>(); }
};

}  // namespace engine
