#pragma once

// One pass of the frame loop, of a dungeon as of a party battle. It goes through a row of gates,
// each of which holds it for this frame while something is still playing. Only behind the last one
// is the engine stepped, and only when all that its last step has queued has been shown. The order
// of the gates is the behaviour: a script that holds the scene, for one, stops neither a scroll nor
// a wait.

#include <string_view>
#include <vector>

#include "dungeonscene/controller/presentation/Catalogue.h"

namespace RogueLib {
class EnemyClass;
}

class FramePass {
 public:
  explicit FramePass(GameManager& gm) : gm_(gm) {}
  virtual ~FramePass() = default;

  void Run();

 protected:
  GameManager& gm_;

  static void Hook(std::string_view name);  // of the scripts
  static bool IsPast(float start, float seconds);
  bool Tell(const char* state);  // for developers; true
  bool IsComing(RogueLib::Message message) const;

  // --- The gates, in their order; true holds the pass ---

  virtual bool IsSuspended() = 0;  // the scene opens, stands still or is over
  bool Scrolls();
  bool Waits();
  virtual bool HeroMoves() { return false; }
  virtual bool PlaysDeferred();
  virtual bool EnemyDies();
  virtual bool IsInterrupted() = 0;  // by a question, a talk, a script or the end

  virtual void OnStandstill() {}  // the view has not moved for a while
  virtual void PlayDeferredEffect() = 0;
  virtual std::vector<RogueLib::EnemyClass*> Enemies() const = 0;

  // --- The engine's step, and the walk through what it has queued ---

  virtual void StepEngine();
  virtual void UpdateEngine() = 0;
  virtual void OnIdle() {}    // it has queued nothing
  virtual void OnQueued() {}  // before the first command is shown
  void Walk();
  virtual void Present(Catalogue::Showing& showing) = 0;
  virtual void CatchUpWithEngine() = 0;  // everything has been shown
  virtual void EndPass() {}
};
