/*
 * Gathers the registration of the sound components in one call, which hands over to the static
 * Register of each class.
 */
#include "services/sound/RegisterSound.h"

#include "services/sound/ButtonSound.h"
#include "services/sound/MarloxVoice.h"
#include "services/sound/SoundInfo.h"
#include "services/sound/SoundManager.h"
#include "services/sound/UIPlaySoundVolume.h"

void RegisterSound() {
  ButtonSound::Register();
  MarloxVoice::Register();
  SoundInfo::Register();
  SoundManager::Register();
  UIPlaySoundVolume::Register();
}
