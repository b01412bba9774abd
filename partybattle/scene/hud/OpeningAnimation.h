#pragma once

#include <string>

#include "engine/object/SceneObject.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

// The banner before a duel: who meets whom. The last event of its clip lets the battle begin.
class OpeningAnimation : public engine::Component {
 public:
  engine::Ref<engine::Label> battleTitleText, labelPlayer1, labelPlayer2, labelGrade1, labelGrade2;
  engine::Ref<engine::Sprite> spritePlate1, spritePlate2;

  void SetTitle(const std::string& title);
  void SetPlayerName(const std::string& name1, const std::string& name2);
  void SetGradeName(const std::string& name1, const std::string& name2);
  void SetPlate(int plate1, int plate2);  // from 0
  void StartAnimation();
  void Close() { Owner().SetActive(false); }

  // The events of the clip.
  void OnDispVS();
  void OnStartBattle();

  static void Register();
};
