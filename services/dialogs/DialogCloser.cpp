/*
 * Makes CloseDialog known by name, so that layouts can call it.
 */
#include "services/dialogs/DialogCloser.h"

#include "engine/object/Registry.h"

void DialogCloser::Register() {
  engine::Registry::Class<DialogCloser, engine::Component>("DialogCloser")
      .Operations<&DialogCloser::CloseDialog>();
}
