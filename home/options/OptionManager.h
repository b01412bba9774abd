#pragma once

// The options of the home scene: volumes, pages, the player's name, codes, and moving the account
// to another device.

#include <optional>
#include <string>

#include "engine/object/SceneObject.h"
#include "engine/ui/Slider.h"

class OptionManager : public engine::Component {
 public:
  engine::Ref<engine::Slider> volumeBGMslider, volumeSEslider, volumeVOICEslider;

  void ChangeBGMVolume();
  void ChangeSEVolume();
  void ChangeVOICEVolume();

  void OpenMoreGame();
  void OpenReview();
  void OpenHelp();
  void OpenSupport();
  void OpenGuide();
  void OpenCredit();
  void OpenInfo();
  void DeleteCacheData();
  void OpenMoving();

  void OpenChangeName();
  static void ShowInitName();
  static void ShowUserInfo();
  // The prompt begins with `name`, or else with the account's.
  static void ShowChangeName(const std::optional<std::string>& name = std::nullopt);

  void OnEnable() override;

  static void Register();
};

// A panel with the names of the makers.
class CreditManager : public engine::Component {
 public:
  void OpenPanel() { Show(true); }
  void ClosePanel() { Show(false); }

 private:
  void Show(bool shown);
};
