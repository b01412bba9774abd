// The developers' button and keys.

#include "account/UserData.h"
#include "engine/input/Input.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/controller/HomeManager.h"
#include "home/developer/DeveloperMenu.h"
#include "scripting/host/ScriptMachine.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

void HomeManager::OnDebugPushed() { Configure::Condition("Dev", DeveloperMenu::OpenMain); }

void HomeManager::ListenToDeveloperKeys() {
  using engine::Key;
  const auto isPressed = [](Key key, std::string_view setting) {
    return engine::Input::IsKeyDown(key) && Configure::GetBool(setting);
  };
  if (isPressed(Key::Y, "Dev")) {
    engine::Log::Write("Reload lua");
    Configure::LoadFromResource("Misc/config_development");
    ScriptMachine::Instance()->LoadFile("all.lua");
  }
  if (isPressed(Key::U, "brenik")) UpdateUserAllForce();
  if (isPressed(Key::E, "melvar")) PlayEventGachaMulti("EXCHANGE30600:10");
  if (!isPressed(Key::G, "melvar")) return;
  if (!Configure::GetBool("Dev")) return gachaPremiumPlay10();
  WebApiManager::Request("user/add", {{"emerald", 50}})
      .Subscribe([this](const Json& answer) {
        UserData::Instance().Emerald = JsonExtension::Get<int32_t>(answer, "emerald");
        gachaPremiumPlay10();
      })
      .EndWith(this);
}
