/*
 * Makes the web classes known to the engine, resets the manager and then opens the GameServer
 * port, through which libraries that cannot include WebApiManager reach it.
 */
#include "webapi/RegisterWebApi.h"

#include "foundation/json/Json.h"
#include "foundation/ports/GameServer.h"
#include "webapi/NetworkingDialog.h"
#include "webapi/UrlSchemeManager.h"
#include "webapi/WebApiManager.h"
#include "webapi/pages/InfoWebView.h"
#include "webapi/pqLua.h"

namespace {

// For earlier libraries.
class WebApiServer : public GameServer {
 public:
  void Request(std::string_view apiName, const Json& body, Answer onSuccess) override {
    // The body is only lent as a const reference, so a copy is handed on, while the callback is
    // moved.
    WebApiManager::Request(apiName, Json(body), std::move(onSuccess));
  }
  void SendLog(std::string_view message, const Json& details) override {
    WebApiManager::SendLog(message, details);
  }
};

}  // namespace

void RegisterWebApi() {
  WebApiManager::Register();
  NetworkingDialog::Register();
  UrlSchemeManager::Register();
  pqLua::Register();
  InfoWebView::Register();
  WebApiManager::Reset();
  Port<GameServer>::OpenForGood<WebApiServer>();
}
