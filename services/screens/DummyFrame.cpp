#include "services/screens/DummyFrame.h"

#include "engine/object/Registry.h"
#include "services/ports/SceneControllers.h"

engine::Stream<engine::Unit> DummyFrame::OnFrameActivate() {
  if (HomeController* home = SceneControllers::Get().home) {
    home->CloseDialog(true);
    home->PlayBgm("bgm_home");
  }
  return engine::Done();
}

void DummyFrame::Register() { engine::Registry::Class<DummyFrame, FrameWindowBase>("DummyFrame"); }
