#pragma once

// Hosts a boss that is an animated figure and no sprite. Its object is named after the boss's type
// and has a FigurePlayer on "Animation_Poses_Control/Animation_Poses". The script
// TYPE.EndSSAnimation hears of the end of a pose, and texts in the animation are commands:
// "lua=NAME" (calls TYPE.NAME), "PlaySE=NAME", "PlayBGM=NAME" and "StopBGM".

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"

class BOSSPanel : public engine::Component {
 public:
  static BOSSPanel* Instance() { return instance.Get(); }

  engine::Ref<engine::SceneObject> ssobj;
  std::string animationName;

  void SetCelanim(engine::SceneObject& object, engine::SceneObject& parent);  // destroys the last
  void UnsetCelanim();
  void SetPTN(const std::string& name, int loop);  // "hide" hides it

  void OnAwake() override { instance = this; }
  void OnFrame() override;

  static void Register();

 private:
  void FollowPanel();
  void Obey(std::string_view text);
  void CallScript(std::string_view function);

  static inline engine::Ref<BOSSPanel> instance;
  std::vector<std::string> userEventData;  // not yet obeyed
  bool hasEnded_ = false;                  // and the script has not been told
};
