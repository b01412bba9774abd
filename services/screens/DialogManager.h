#pragma once

// The modal dialogs of a scene. Each new one stands over those that are open, and over a barrier
// that keeps touches from all that lies below. The back key closes the front one.
//
//   DialogManager::Open(*panel);    // a panel of the scene or of a template's copy
//   DialogManager::Close();
//
// A closed panel stays in the scene, hidden, unless it is a frame.

#include <cstdint>
#include <vector>

#include "engine/object/Ref.h"
#include "foundation/scene/Singletons.h"

namespace engine {
class Panel;
}

class DialogManager {
 public:
  // The state, which ends with the scene.
  class Singleton : public ScnAutoSingleton<Singleton> {
   public:
    int32_t CurrentDepth = 2000;                    // of the next dialog
    std::vector<engine::Ref<engine::Panel>> Stack;  // the front dialog is the last
    engine::Ref<engine::Panel> Barrier;             // made when it is needed first

    void Close();  // for the back key
  };
  static Singleton& S();

  static engine::Panel& Open(engine::Panel& panel);
  // The front dialog, which fades out while the screen is locked; null when none is open.
  static engine::Panel* Close();
  static bool HasDialog();
  static bool IsOpen(const engine::Panel& panel);

  // Shows the barrier at that depth, for those who change the depth of their dialog.
  static void SetBarrier(int32_t depth);

  static void Register();
};
