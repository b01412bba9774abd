#include "services/offers/RegisterOffers.h"

void RegisterOffers() {}
