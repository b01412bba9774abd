#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

class EquipVornPlate;

// The vorns of the current party, on the top of the vorn menu. It follows the account by itself.
class MonsterMenuBeltManager : public engine::Component {
 public:
  enum class MODE { NONE, NORMAL };

  view::Object NormalPanel;
  std::vector<engine::Ref<EquipVornPlate>> objects;  // one for each slot

  void SetMode(MODE next);
  MODE GetMode() const { return mode; }
  void OpenMonsterInfo();  // a tap on a slot

  void OnEnable() override { OnFrame(); }
  void OnFrame() override;

  static void Register();

 private:
  MODE mode = MODE::NONE;
};
