/*
 * Registers tweens, clips and figures in one go; the name that Tween gets by it turns a second
 * call back.
 */
#include "engine/motion/Motion.h"

#include "engine/motion/ClipPlayer.h"
#include "engine/motion/FigurePlayer.h"
#include "engine/motion/TweenPlayer.h"
#include "engine/motion/Tweens.h"

namespace engine {

void RegisterMotion() {
  if (!ClassOf<Tween>().name.empty()) return;
  RegisterTweens();
  TweenPlayer::Register();
  ClipPlayer::Register();
  FigurePlayer::Register();
  FigureQueue::Register();
}

}  // namespace engine
