#pragma once

#include "engine/ui/Label.h"

// For layouts of a floor's tally. Floors are not rated, so its labels keep their texts.
class FloorResultManager : public engine::Component {
 public:
  engine::Ref<engine::Label> labelResultEnemyText, labelResultEnemyRankText,
      labelResultEnemyBonusText, labelResultTimeText, labelResultTimeRankText,
      labelResultTimeBonusText;

  void SetResult(int /*destroy_enemy*/, int /*total_enemy*/, float /*spend_time*/,
                 float /*target_time*/) {}
  void PlaySE();

  static void Register();
};
