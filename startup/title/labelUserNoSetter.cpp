/*
 * Rewrites the label on its own object in each frame, so a changed help line or redirect shows
 * without any notification.
 */
#include "startup/title/labelUserNoSetter.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "webapi/WebApiManager.h"

void labelUserNoSetter::OnFrame() {
  const std::string colour = WebApiManager::IsRedirect() ? "[888888]" : "";
  Owner().Get<engine::Label>()->SetText(colour + WebApiManager::HelpLine());
}

void labelUserNoSetter::Register() {
  engine::Registry::Class<labelUserNoSetter, engine::Component>("labelUserNoSetter");
}
