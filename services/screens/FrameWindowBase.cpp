/*
 * Gives frames steps that are over at once, and turns the closing of a dialog into the closing of
 * modal frames.
 */
#include "services/screens/FrameWindowBase.h"

#include "engine/object/Registry.h"
#include "engine/system/Log.h"

using engine::Stream;
using engine::Unit;

Stream<Unit> FrameWindowBase::OnFrameStart(std::shared_ptr<FrameOption>) { return engine::Done(); }
Stream<Unit> FrameWindowBase::OnFrameActivate() { return engine::Done(); }
Stream<Unit> FrameWindowBase::OnFrameDeactivate() { return engine::Done(); }
Stream<Unit> FrameWindowBase::OnFrameFinish() { return engine::Done(); }

void FrameWindowBase::CloseFromDialogManager() {
  engine::Log::Write("CloseFromDialogManager()");
  // With closingsBefore and modalClosings both at 3 the frame is not closing yet, and the count
  // goes to 4. A frame that is closing already must not raise it again, since that would also end
  // modal frames opened in between.
  if (!IsClosing()) WindowManager::CloseModalFrame();
}

void FrameWindowBase::Register() {
  engine::Registry::Class<FrameWindowBase, WindowManager::IFrameWindow>("FrameWindowBase")
      .Operations<&FrameWindowBase::CloseFromDialogManager>();
}
