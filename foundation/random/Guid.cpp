/*
 * Fills a GUID with secret random words, then fixes the bits that mark it as random, version 4.
 */
#include "foundation/random/Guid.h"

#include <cstdint>
#include <cstdio>

#include "engine/system/GeneralRandom.h"

std::string NewGuid() {
  // Whoever could foresee a player's device id would have the account.
  uint32_t words[4];
  for (uint32_t& word : words) word = engine::GeneralRandom::Secret();
  const uint32_t version = (words[1] & 0xFFFF0FFF) | 0x4000;
  // The top bits become 10, so this group starts with 8, 9, a or b.
  const uint32_t variant = (words[2] & 0x3FFFFFFF) | 0x80000000;
  char text[37];
  std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%04x%08x", words[0], version >> 16,
                version & 0xFFFF, variant >> 16, variant & 0xFFFF, words[3]);
  return text;
}
