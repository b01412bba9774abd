#pragma once

#include <cstdint>
#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

class MonsterMenuBeltManagerVorn;

// The vorns of the current party, on the top of the vorn menu. It follows the account by itself.
class MonsterMenuBeltManager : public engine::Component {
 public:
  enum class MODE { NONE, NORMAL };

  engine::Ref<MonsterMenuBeltManagerVorn> NormalPanel;

  void SetMode(MODE next);
  MODE GetMode() const { return mode; }
  void SetCardId(int index, int64_t id);
  void OpenMonsterInfo();  // a tap on a slot

  void OnEnable() override;
  void OnFrame() override;

  static void Register();

 private:
  MODE mode = MODE::NONE;
  std::vector<int64_t> card_id = std::vector<int64_t>(5);  // the owned vorns that the slots show
};
