#include "home/top/CustomButtonManager.h"

#include "account/UserData.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "home/top/CustomButton.h"

void CustomButtonManager::UpdateButtons() {
  const auto& definitions = UserData::Instance().CustomButtons;
  const size_t count = definitions && definitions->is_array() ? definitions->size() : 0;
  while (customButtons.size() < count) {
    customButtons.emplace_back(engine::Copy(*customButtonBase, &Owner()).Get<CustomButton>());
  }
  for (size_t i = 0; i < customButtons.size(); ++i) {
    if (i < count) {
      customButtons[i]->SetButton(definitions->at(i).dump(), false);
    } else {
      customButtons[i]->Show(false);
    }
  }
}

void CustomButtonManager::Register() {
  engine::Registry::Class<CustomButtonManager, engine::Component>("CustomButtonManager")
      .Fields<&CustomButtonManager::customButtonBase>()
      .Operations<&CustomButtonManager::UpdateButtons>();
}
