#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "account/SortOption.h"
#include "engine/stream/Stream.h"
#include "home/vorns/cells/View.h"
#include "services/screens/FrameWindowBase.h"

// The dialog in which the player sorts and filters a list of vorns. A sort key closes it.
class MonsterSortButtonManager : public FrameWindowBase {
 public:
  using Order = std::shared_ptr<SortOption>;

  // Opens it on `order`, and gives a copy of that when it has closed.
  static engine::Stream<Order> Ask(const std::string& title, const Order& order);
  static std::string Caption(const SortOption& order);  // "Level▼"

  view::Label TitleLabel;
  // Each is named after its key: "Button:Fire", "Button:LEVEL".
  std::vector<view::Button> FilterButtons, SortButtons;
  Order Option = std::make_shared<SortOption>();
  std::function<void(MonsterSortButtonManager&)> OnClose;

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameFinish() override;
  void OnFilterButtonPushed();
  void OnSortButtonPushed();
  void OnCloseButtonPushed();

  static void Register();

 private:
  void Refresh();

  bool isClosing_ = false;
};
