#include "dungeonscene/result/panels/LevelUpDialog.h"

#include "engine/object/Registry.h"

void LevelUpDialog::Register() {
  using C = LevelUpDialog;
  engine::Registry::Class<C, engine::Component>("LevelUpDialog")
      .Field("beforeLevel", &C::beforeLevel)
      .Field("afterLevel", &C::afterLevel)
      .Field("stamina", &C::stamina)
      .Field("cost", &C::cost);
}
