#pragma once

// A card of login bonuses on the screen, five days to a row. A sheet with a look of its own has the
// template "BonusSheet_" + its id; all others are "Home/BonusSheet".

#include <optional>

#include "account/LoginBonusResult.h"
#include "engine/object/SceneObject.h"
#include "engine/stream/Stream.h"

class BonusSheet {
 public:
  using Element = LoginBonusResult::LoginSheetElement;
  using Reward = std::optional<Master::PresentAction::DisplayInfo>;
  enum class Stamp { Today, Done };  // what the newest stamp looks like

  // Gives the sheet below `parent`, and nothing when the tables have no days for it.
  static engine::Stream<engine::Ref<engine::SceneObject>> Create(const Element& sheet,
                                                                 engine::SceneObject& parent,
                                                                 Stamp stamp, std::string dayCode);

  // On the children "Sprite(Reward)" and "Label(Reward)".
  static void ShowReward(engine::SceneObject& cell, const Reward::value_type& reward);

  // None for a day that the sheet does not have, or that gives nothing.
  static Reward RewardOf(const std::string& sheetId, int32_t day);  // from 0
};
