#include "webapi/LockedCall.h"

#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "webapi/WebApiManager.h"

void LockedCall(std::string_view call, const Json& body, engine::Ref<engine::Object> life,
                std::function<void(const Json& answer)> answered) {
  ObservableExtension::ScreenLock(WebApiManager::Request(call, body))
      .Subscribe(std::move(answered))
      .EndWith(life);
}
