#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

// On what darkens the screen below a dialog. The answer to one dialog often leads to the next, but
// some frames later, when the server has to be asked: so that the screen does not flash until then,
// dusk stays where a dialog goes, and clears when nothing more is awaited. It takes no touches.
class DialogShade : public engine::Component {
 public:
  // While anybody has one, another dialog may follow: the game talks to its server, or shows
  // several in a row.
  class NextAwaited {
   public:
    NextAwaited() { ++count; }
    ~NextAwaited() { --count; }
    NextAwaited(const NextAwaited&) = delete;
    NextAwaited& operator=(const NextAwaited&) = delete;

    static bool ByAnybody() { return count > 0; }

   private:
    static inline int count = 0;
  };

  // Leaves it below `parent` by hand, for a shade that goes together with more than its panel.
  static void LeaveDusk(const engine::Widget& shade, const engine::Panel& panel,
                        engine::SceneObject& parent);

  void OnEnable() override;
  void OnDisable() override;

  static void Register();

 private:
  bool IsTranslucent() const;

  static inline int newest = 0;  // the frame in which the last one came
  static inline engine::Ref<engine::SceneObject> dusk;
};
