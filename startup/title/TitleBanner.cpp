/*
 * Registers the banner's two flags, of which TitleManager::HideBanner sets ChangeSceneFlag.
 */
#include "startup/title/TitleBanner.h"

#include "engine/object/Registry.h"

void TitleBanner::Register() {
  engine::Registry::Class<TitleBanner, engine::Component>("TitleBanner")
      .Fields<&TitleBanner::IsDispBanner, &TitleBanner::ChangeSceneFlag>();
}
