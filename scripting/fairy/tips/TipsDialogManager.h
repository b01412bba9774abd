#pragma once

// The small window that dialogues and tutorials open between the fairy's lines. It shows its lines
// one at a time; its object is active while it does. The template is "FairyDialog/TipsWindow".
//
//   tips->ClearMessage();
//   tips->AddMessage("[MAPCHIP:mc_item_herb]A herb for you!");   // with that picture as a present
//   tips->AddMessage("[GETGOLD:100]And 100 gold.");               // which the player really gets
//   tips->DispMessage();

#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "foundation/scene/Singletons.h"

namespace engine {
class Label;
class ParticleEffect;
class Sprite;
}  // namespace engine
class FairyDialogManager;

class TipsDialogManager : public ScnSingleton<TipsDialogManager> {
 public:
  bool isBackFairy = false;  // the dialogue goes on when the window closes
  engine::Ref<FairyDialogManager> dialogFairy;
  engine::Ref<engine::Label> labelMessage;
  engine::Ref<engine::SceneObject> backSprite, objPresent, buttonClose;
  engine::Ref<engine::Sprite> spriteMapChip;
  engine::Ref<engine::ParticleEffect> presentParticle;

  void ClearMessage();
  void AddMessage(std::string_view message);  // the first one may be a message code
  void DispMessage();
  void NextMessage();  // past the last line it closes
  void CloseDialog();
  void DispButton();
  void SetBack();

  static void Register();

 private:
  void ShowLine(std::string text, bool mayPresent);
  engine::Routine Present();

  std::vector<std::string> messageQue;
  size_t nowStringNo = 0;
};
