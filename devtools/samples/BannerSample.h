#pragma once

#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

// Shows a downloaded picture, and after a while another. One that fails leaves the last.
class BannerSample : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> panelObject;  // has the picture
  std::vector<std::string> bannerURLs;           // "{0}" stands for the address of the server
  float dispStartTime = 0;
  float dispDurationTime = 10;
  bool isLoading = false;

  engine::Routine loadBanner();

  void OnStart() override { StartRoutine(loadBanner()); }
  void OnFrame() override;
  void OnDisable() override { isLoading = false; }

  static void Register();
};
