// The developers' button and keys.

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/input/Input.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/controller/HomeManager.h"
#include "home/developer/DeveloperMenu.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/formats/CompositeFormat.h"
#include "scripting/host/ScriptMachine.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

void ShowPlateAtOnce(const MonsterDetailManager& window) {
  constexpr std::string_view kClip = "AnimationMonsterDetailStatusOpen";
  // The player is not on the plate itself but on one of the objects found upwards from it.
  const engine::Ref player(window.plateStatus->GetInParents<engine::ClipPlayer>());
  // Position and speed are both set before the clip plays, so that it starts late, runs at twenty
  // times the speed and ends with the plate open.
  player->Seek(kClip, 10);
  player->SetSpeed(kClip, 20);
  player->Play(kClip);
}

void HomeManager::OnDebugPushed() { Configure::Condition("Dev", DeveloperMenu::OpenMain); }

engine::Routine HomeManager::DebugShowAllvorn() {
  if (!Configure::GetBool("Dev")) co_return;
  const engine::Ref<MonsterDetailManager> window = view::Box()._detailManager;
  // The list is held by the loop itself, because it has to live through the waits in between.
  for (const auto cards = Master::VornTemplate::Dict.All(); const auto& card : cards) {
    const Vorn vorn = MonsterVorn::FromCardId(card.first);
    window->Open(vorn, MonsterDetailManager::kOwn);
    engine::Log::Write(Composed("ID={0} Prefab={1} ({2}", vorn->Id, vorn->CardId, vorn->Name()));
    ShowPlateAtOnce(*window);
    // Waits until the developer has closed the window; only then does the same window open with
    // the next card.
    co_await engine::Until([&] { return !window || !window->Owner().IsShown(); });
  }
}

void HomeManager::ListenToDeveloperKeys() {
  using engine::Key;
  // Each shortcut needs its key and its own setting, which is looked up only once the key is down.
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
  // G comes last, as it is the only key that leaves the function early.
  if (!isPressed(Key::G, "melvar")) return;
  // Without "Dev" the draw starts at once with what the user has.
  if (!Configure::GetBool("Dev")) return gachaPremiumPlay10();
  // With "Dev" 50 emeralds are added on the server first, and the draw waits for the answer. The
  // balance is taken over from that answer, not counted up here. The subscription ends with this
  // manager, since the handler uses it.
  WebApiManager::Request("user/add", {{"emerald", 50}})
      .Subscribe([this](const Json& answer) {
        UserData::Instance().Emerald = JsonExtension::Get<int32_t>(answer, "emerald");
        gachaPremiumPlay10();
      })
      .EndWith(this);
}
