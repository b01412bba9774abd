#pragma once

#include <memory>

#include "engine/object/Component.h"

namespace engine {
class Button;
class Label;
class Sprite;
}  // namespace engine
class PvpHistory;
class VornButtonManager;

// One row of the history: against whom a duel was, when, and how it ended.
class PvpHistoryItemManager : public engine::Component {
 public:
  engine::Ref<engine::Label> targetNameLabel, targetRankLabel, dateLabel, resultLabel;
  engine::Ref<engine::Sprite> resultSprite;
  engine::Ref<VornButtonManager> targetVorn;
  engine::Ref<engine::Button> replayButton;

  void SetItem(std::shared_ptr<PvpHistory> record);
  void OnLateFrame() override;

  static void Register();

 private:
  std::shared_ptr<PvpHistory> item;
  bool dirty = true;
};
