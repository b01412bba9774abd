#pragma once

// The player's house on the home top: one child for each picture, and one for the change to the
// next.

#include "engine/motion/ClipPlayer.h"

class HouseManager : public engine::Component {
 public:
  void SetNowHouse();
  void SetChangeHouseDemo();
  bool IsDemo() const { return changeAnime && changeAnime->IsPlaying(); }

  static void Register();

 private:
  void ShowOnly(std::string_view child);

  int32_t house_image_id = -1;
  engine::Ref<engine::ClipPlayer> changeAnime;
};
