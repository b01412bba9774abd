/*
 * Registers the icon components and opens the IconAtlases port with a class that passes each
 * search on to VornIconManager, so users of the port need not know that manager.
 */
#include "services/icons/RegisterIcons.h"

#include "masterdata/tables/meta/IconAtlases.h"
#include "services/icons/EnemyFigureManager.h"
#include "services/icons/VornIconManager.h"

namespace {

class LoadedIcons : public IconAtlases {
 public:
  // Null when no atlas has the sprite, or when the manager does not exist yet.
  engine::Atlas* Find(std::string_view spriteName) override {
    return VornIconManager::GetAtlas(spriteName);
  }
};

}  // namespace

void RegisterIcons() {
  EnemyFigureManager::Register();
  VornIconManager::Register();
  Port<IconAtlases>::OpenForGood<LoadedIcons>();
}
