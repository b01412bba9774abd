/*
 * Forwards the steps of a frame to script methods of the same names, turning their streams of
 * values into streams of units.
 */
#include "services/scripted/LuaFrameWindow.h"

#include "engine/object/Registry.h"
#include "services/screens/FrameOption.h"

LuaBehavihour& LuaFrameWindow::GetLuaBehaviour() const {
  return *engine::Ref<LuaBehavihour>(Owner().Get<LuaBehavihour>());
}

engine::Stream<engine::Unit> LuaFrameWindow::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  // The panel may still be inactive here, as in a modal frame, so the instance is made explicitly;
  // if it exists already, the call changes nothing.
  GetLuaBehaviour().OnEnable();
  return Step("OnFrameStart", {opt});
}

engine::Stream<engine::Unit> LuaFrameWindow::Step(std::string_view method,
                                                  LuaBehavihour::Values args) const {
  return GetLuaBehaviour().CallMethodThread(method, std::move(args)).As<engine::Unit>();
}

void LuaFrameWindow::Register() {
  engine::Registry::Class<LuaFrameWindow, FrameWindowBase>("LuaFrameWindow")
      .ForScripts()
      .Operations<&LuaFrameWindow::GetLuaBehaviour>();
}
