#include "services/sound/UIPlaySoundVolume.h"

#include "engine/audio/ClickSound.h"
#include "engine/object/SceneObject.h"
#include "foundation/store/PlayerPrefs.h"

void UIPlaySoundVolume::OnStart() {
  static constexpr const char* kKeys[] = {nullptr, "volumeBGM", "volumeSE", "volumeVOICE"};
  auto* sound = Owner().Get<engine::ClickSound>();
  if (!sound || targetType == TargetType::NONE) return;
  sound->volume = MarloxLib::Qs::PlayerPrefs::GetFloat(kKeys[static_cast<int>(targetType)], 1);
}
