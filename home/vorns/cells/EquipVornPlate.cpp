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
      .Field("vornButton", &C::vornButton)
      .Field("nameLabel", &C::nameLabel)
      .Field("costLabel", &C::costLabel)
      .Field("levelLabel", &C::levelLabel)
      .Field("braveLabel", &C::braveLabel)
      .Field("hpLabel", &C::hpLabel)
      .Field("attackLabel", &C::attackLabel)
      .Field("defenseLabel", &C::defenseLabel)
      .Field("index", &C::index)
      .Property<&C::vorn, &C::SetVorn>("vorn")
      .Field("filledObject", &C::filledObject)
      .Field("emptyObject", &C::emptyObject);
}
