#pragma once

// Making room in the box: by selling vorns (here), or by paying for more cells.
//
// The vorn box does the picking. Nothing that is locked or stands in a party is ever sent.

#include <cstdint>
#include <vector>

#include "engine/object/Component.h"
#include "foundation/json/JsonFwd.h"
#include "home/vorns/cells/View.h"

class MonsterSellModeManager : public engine::Component {
 public:
  static constexpr size_t kMostAtOnce = 10;

  view::Label labelGold, labelTotal, labelSelect, labelDialogSelect, labelDialogTotal;
  view::Button buttonSell;
  view::Object dialogConfirm;
  std::vector<view::Sprite> dialogIcons;  // what is about to be sold

  int64_t auto_add_id = 0;  // above 0 when the panel first starts: that vorn is chosen

  void AddSellMonster(int64_t id);  // or takes it back
  void Remove(int64_t id);
  void ClearSellData();
  void SetNowSellMark() const;

  void OpenConfirm();
  void CloseConfirm();
  void StartMonsterSell();

  void OnStart() override;
  void OnEnable() override { ShowTotal(); }
  void OnDisable() override;

  static void Register();

 private:
  view::Vorns Selection() const;
  void ShowTotal();
  void HideConfirm();
  void TakeSale(const Json& answer);

  std::vector<int64_t> targetSellMonsters = std::vector(kMostAtOnce, view::kNoVorn);
  int32_t selectNum = 0, totalGold = 0;
  bool isSellRequest = false;
};
