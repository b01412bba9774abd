#include "services/offers/RegisterOffers.h"

#include "engine/object/Registry.h"
#include "services/offers/PlacementManager.h"

void RegisterOffers() {
  engine::Registry::Class<PlacementManager, engine::Component>("PlacementManager");
}
