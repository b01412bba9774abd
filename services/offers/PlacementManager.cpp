/*
 * Keeps a table of named places and takes each through request, load, show and finish. Fetch
 * enters a place and asks the service for it; the handlers set in OnAwake bring the service's
 * reports back to HasLoaded and Finish. DoShow puts the caller's callback into the entry, and
 * Finish or Answer takes it out again before calling it. Rewards go their own way through the game
 * server and do not touch the table.
 */
#include "services/offers/PlacementManager.h"

#include <utility>

#include "engine/device/Devices.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/ports/GameServer.h"
#include "services/dialogs/MessageBox.h"
#include "services/ports/HomeController.h"

using MarloxLib::Qs::JsonExtension;

namespace {

constexpr float kSecondsAfterFailure =
    30;  // a service that fails at once would be asked every frame

engine::OfferService& Service() { return *engine::Devices::Get().offers; }

void RefreshHome() { Port<HomeController>::Get().UpdateUserAllForce(); }

}  // namespace

void PlacementManager::OnAwake() {
  // A place may be fetched in one scene and shown in another, so the table has to outlive a scene
  // load.
  Owner().SurviveSceneLoads();
  engine::OfferService& service = Service();
  service.requested.SetHandler([](const std::string& name) { Instance()->HasLoaded(name); });
  const auto finish = [](const std::string& name) { Instance()->Finish(name, 0); };
  service.failed.SetHandler(
      [](const std::string& name) { Instance()->Finish(name, kSecondsAfterFailure); });
  service.dismissed.SetHandler(finish);
  service.videoCompleted.SetHandler([](const std::string&) { RefreshHome(); });
  service.rewardRequested.SetHandler(&Reward);
}

void PlacementManager::Fetch(std::string_view name, bool showOnReady, bool autoFetch) {
  // The entry is written before the request goes out, so that a report arriving during the call
  // already finds it.
  Instance()->placements[std::string(name)] = {showOnReady, autoFetch, {}};
  Service().Request(name);
}

bool PlacementManager::IsAvailable(std::string_view name) {
  return Instance()->placements.contains(name) && Service().IsReady(name);
}

bool PlacementManager::Show(const std::vector<std::string>& names, Callback callback) {
  return Instance()->DoShow(names, std::move(callback));
}

bool PlacementManager::DoShow(const std::vector<std::string>& names, Callback callback) {
  const bool showsAll = Configure::GetBool("TapjoyTestPlacement");
  for (const std::string& name : names) {
    auto found = placements.find(name);
    if (found == placements.end()) continue;
    // With the test setting on, readiness is not asked, but a place still needs an entry in the
    // table to be shown.
    if (!showsAll && !(Service().IsAvailable(name) && Service().IsReady(name))) continue;
    // Somebody may still wait for what this place was to show before.
    const Callback last = std::exchange(found.value().OnFinish, std::move(callback));
    // The new callback is in the entry by now, so a report that comes while Open runs finds it.
    // The one it replaced is told afterwards, from a local that no longer depends on the entry.
    Open(name);
    if (last) last(false);
    return true;
  }
  if (callback) callback(false);
  return false;
}

void PlacementManager::Open(const std::string& name) {
  // A setting for each place, such as "TapjoyPlacementDialog.Clear" for "Clear", names the dialog
  // to ask first; without one the offer is shown directly.
  const std::string_view key = Configure::Get("TapjoyPlacementDialog." + name, {});
  if (key.empty()) {
    Service().Show(name);
    return;
  }
  const std::string code = "System:TAPJOY_DIALOG_" + std::string(key);
  MessageBox::Choose(
      code, [name](bool isYes) { isYes ? Service().Show(name) : Instance()->Answer(name); });
}

void PlacementManager::HasLoaded(const std::string& name) {
  const auto found = placements.find(name);
  if (found != placements.end() && found->second.ShowOnReady) DoShow({name}, {});
}

// Runs when the player says no to the dialog. The entry stays in the table, unlike in Finish, so
// the place can still be shown later.
void PlacementManager::Answer(const std::string& name) {
  auto found = placements.find(name);
  if (found == placements.end()) return;
  const Callback callback = std::exchange(found.value().OnFinish, {});
  if (callback) callback(false);
}

// With AutoFetch the entry stays and the next request goes out now, or after 30 seconds when the
// load failed; without it the entry is erased. The callback runs last, so a Fetch or Show made
// from it meets a table that is already settled.
void PlacementManager::Finish(const std::string& name, float secondsToNext) {
  auto found = placements.find(name);
  if (found == placements.end()) return;
  // Who is told may show the same place again.
  const Callback callback = std::exchange(found.value().OnFinish, {});
  if (found->second.AutoFetch && secondsToNext > 0) {
    engine::Schedule::Call(Owner(), secondsToNext, [name] { Service().Request(name); });
  } else if (found->second.AutoFetch) {
    Service().Request(name);
  } else {
    placements.erase(found);
  }
  if (callback) callback(false);
}

void PlacementManager::Reward(const engine::OfferReward& reward) {
  const Json body = {{"request_id", reward.requestId},
                     {"token", reward.token},
                     {"item_id", reward.itemId},
                     {"quantity", reward.quantity}};
  Port<GameServer>::Get().Request(
      "user/placement_reward", body, [requestId = reward.requestId](const Json& answer) {
        MessageBox::Tell(MessageBox::Ready(JsonExtension::GetOrDefault(answer, "title", ""),
                                           JsonExtension::GetOrDefault(answer, "message", "")));
        // The reward is completed only once the game server's answer is here. The id was copied
        // into the closure because the answer can come after the reward reference has ended.
        Service().CompleteReward(requestId);
        RefreshHome();
      });
}

void PlacementManager::Register() {
  engine::Registry::Class<PlacementManager, engine::Component>("PlacementManager");
}
