#pragma once

// This folder has the frames that change an armament: they power it up, raise its abilities, or add
// one. All of them end in the same way, which stands here: the server rolls the dice, what was put
// in is gone whatever comes of it, and "ArmamentMergeEffect" plays the result.

#include <vector>

#include "foundation/json/JsonFwd.h"
#include "home/armaments/forge/ArmamentMergeEffectManager.h"
#include "home/vorns/cells/VornButtonManager.h"

namespace forge {

struct Work {
  std::string_view call;
  std::string_view effectUrl;
  ArmamentMergeEffectManager::Option shown;  // but for AfterItem; MergeItem is used up
  view::Vorns vorns;                         // used up as well
};

// The account changes with the answer. `seen` gets the new record when the player has closed the
// result, while `life` lasts; after a refusal nothing happens.
void Send(Work work, const Json& body, engine::Ref<engine::Object> life,
          std::function<void(const armoury::Arm& after)> seen);

// These tell the player why not. Things can be locked in their details after they were chosen.
bool MayUseUp(const Armament& material);
bool MayUseUp(view::Vorns& vorns);  // takes out those that may not be

std::vector<int64_t> IdsOf(const view::Vorns& vorns);
view::Vorns SelectedInBox();
void ShowVorns(const std::vector<engine::Ref<VornButtonManager>>& icons, const view::Vorns& vorns);

}  // namespace forge
