/*
 * Passes the call on to PlacementManager, the one class registered here.
 */
#include "services/offers/RegisterOffers.h"

#include "services/offers/PlacementManager.h"

void RegisterOffers() { PlacementManager::Register(); }
