#pragma once

// Tells when the animation of its object has ended, and lets the animation's events play sounds:
//
//   effect->Get<AnimationExtension>()->Finished().Subscribe([=] { ... });

#include <cstdint>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "engine/object/Handlers.h"
#include "engine/stream/Stream.h"

class AnimationExtension : public engine::Component {
 public:
  std::vector<std::string> SoundNames;  // for PlaySound0 and so on
  bool playing = true;                  // its end has not been told yet
  engine::Handlers OnFinished;

  // Tells the next end once; also to those who subscribe after it.
  engine::Stream<engine::Unit> Finished();

  // Events of clips call these.
  void PlaySound(int32_t n);
  void PlaySound0() { PlaySound(0); }
  void PlaySound1() { PlaySound(1); }
  void PlaySound2() { PlaySound(2); }
  void PlaySound3() { PlaySound(3); }
  void PlaySound4() { PlaySound(4); }
  void PlaySound5() { PlaySound(5); }
  void FinishEvent();  // the end, for those who wait, though the clip may go on

  void OnFrame() override;

  static void Register();

 private:
  engine::ResultSubject<engine::Unit> nextEnd_;
};
