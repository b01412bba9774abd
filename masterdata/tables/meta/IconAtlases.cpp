/*
 * Holds the icon service, which starts as a default that finds nothing.
 */
#include "masterdata/tables/meta/IconAtlases.h"

std::unique_ptr<IconAtlases>& IconAtlases::Service() {
  static auto service = std::make_unique<IconAtlases>();
  return service;
}
