/*
 * Fills one party slot from a vorn, or blanks it on null, and does so once at the start so that an
 * unset slot shows as empty.
 */
#include "home/vorns/cells/EquipVornPlate.h"

#include "account/MonsterVorn.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "services/widgets/Parts.h"

void EquipVornPlate::SetVorn(view::Vorn vorn) {
  _vorn = vorn;
  if (vornButton) vornButton->SetVorn(vorn);
  parts::Show(filledObject, vorn != nullptr);
  parts::Show(emptyObject, vorn == nullptr);
  parts::SetText(nameLabel, vorn ? vorn->Name() : "");
  // A default vorn stands in for null so that the table below can be built without testing each
  // value. Its numbers are not displayed, because the loop writes empty text when there is no
  // vorn.
  const MonsterVorn shown = vorn ? *vorn : MonsterVorn();
  const std::pair<view::Label, int32_t> numbers[] = {
      {costLabel, shown.Cost()}, {levelLabel, shown.Level},   {braveLabel, shown.BraveGuage()},
      {hpLabel, shown.Hp},       {attackLabel, shown.Attack}, {defenseLabel, shown.Defense}};
  for (const auto& [label, number] : numbers)
    parts::SetText(label, vorn ? std::to_string(number) : "");
}

void EquipVornPlate::Register() {
  using C = EquipVornPlate;
  engine::Registry::Class<C, engine::Component>("EquipVornPlate")
      .Fields<&C::vornButton, &C::nameLabel, &C::costLabel, &C::levelLabel, &C::braveLabel,
              &C::hpLabel, &C::attackLabel, &C::defenseLabel, &C::index>()
      .Property<&C::vorn, &C::SetVorn>("vorn")
      .Fields<&C::filledObject, &C::emptyObject>();
}
