#pragma once

#include "services/screens/FrameWindowBase.h"
#include "services/scripted/LuaBehavihour.h"

// A frame whose four steps are methods of the LuaBehavihour on the same object. The stack waits for
// each, so a step may take many frames.
class LuaFrameWindow : public FrameWindowBase {
 public:
  LuaBehavihour& GetLuaBehaviour() const;  // throws when there is none

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override { return Step("OnFrameActivate"); }
  engine::Stream<engine::Unit> OnFrameDeactivate() override { return Step("OnFrameDeactivate"); }
  engine::Stream<engine::Unit> OnFrameFinish() override { return Step("OnFrameFinish"); }

  static void Register();

 private:
  engine::Stream<engine::Unit> Step(std::string_view method, LuaBehavihour::Values args = {}) const;
};
