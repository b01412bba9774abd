/*
 * Brings the home screen back when the base of the stack is uncovered: closes its dialog and
 * starts its music, or does nothing without a home controller.
 */
#include "services/screens/DummyFrame.h"

#include "engine/object/Registry.h"
#include "services/ports/HomeController.h"

engine::Stream<engine::Unit> DummyFrame::OnFrameActivate() {
  if (HomeController* home = Port<HomeController>::Find()) {
    home->CloseDialog(true);
    home->PlayBgm("bgm_home");
  }
  return engine::Done();
}

void DummyFrame::Register() { engine::Registry::Class<DummyFrame, FrameWindowBase>("DummyFrame"); }
