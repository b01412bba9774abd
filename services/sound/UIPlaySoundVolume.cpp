/*
 * Copies a stored volume into the click sound on the same object, once, when the object starts; 1
 * is used when nothing is stored.
 */
#include "services/sound/UIPlaySoundVolume.h"

#include "engine/audio/ClickSound.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "foundation/store/PlayerPrefs.h"

void UIPlaySoundVolume::OnStart() {
  // Indexed by the value of targetType, so the order must follow the enum. The null for NONE is
  // not reached, since OnStart returns before the lookup.
  static constexpr const char* kKeys[] = {nullptr, "volumeBGM", "volumeSE", "volumeVOICE"};
  auto* sound = Owner().Get<engine::ClickSound>();
  if (!sound || targetType == TargetType::NONE) return;
  sound->volume = MarloxLib::Qs::PlayerPrefs::GetFloat(kKeys[static_cast<int>(targetType)], 1);
}

void UIPlaySoundVolume::Register() {
  engine::Registry::Enumeration<TargetType>("UIPlaySoundVolume.TargetType")
      .Entry("NONE", TargetType::NONE)
      .Entry("BGM", TargetType::BGM)
      .Entry("SE", TargetType::SE)
      .Entry("VOICE", TargetType::VOICE);
  engine::Registry::Class<UIPlaySoundVolume, engine::Component>("UIPlaySoundVolume")
      .Fields<&UIPlaySoundVolume::targetType>();
}
