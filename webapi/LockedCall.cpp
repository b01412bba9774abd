/*
 * Ties a server call to a screen lock and to the life of an object: the wrapper around `answered`
 * drops an answer that comes after `life` has gone.
 */
#include "webapi/LockedCall.h"

#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "webapi/WebApiManager.h"

void LockedCall(std::string_view call, const Json& body, engine::Ref<engine::Object> life,
                std::function<void(const Json& answer)> answered) {
  const auto take = [life, answered = std::move(answered)](const Json& answer) {
    if (life) answered(answer);
  };
  ObservableExtension::ScreenLock(WebApiManager::Demand(call, body, take))
      .Subscribe()
      .EndWith(life);
}
