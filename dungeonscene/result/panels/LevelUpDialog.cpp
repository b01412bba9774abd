/*
 * Lists the dialog's four labels with the registry; no text is set here.
 */
#include "dungeonscene/result/panels/LevelUpDialog.h"

#include "engine/object/Registry.h"

void LevelUpDialog::Register() {
  using C = LevelUpDialog;
  engine::Registry::Class<C, engine::Component>("LevelUpDialog")
      .Fields<&C::beforeLevel, &C::afterLevel, &C::stamina, &C::cost>();
}
