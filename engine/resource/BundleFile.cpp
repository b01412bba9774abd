/*
 * Packs named files into one string and unpacks them again. PackBundle writes the body first,
 * since the checksum that stands in front covers all of it. UnpackBundle works on a view that Take
 * shortens from the front, so each read starts where the last one ended.
 */
#include "engine/resource/BundleFile.h"

#include <cstdint>

#include "engine/system/Error.h"

namespace engine {
namespace {

constexpr std::string_view kMagic = "BUNDLE 1";

// Keeps only the lowest `size` bytes, so the number must fit into them: 258 in 2 bytes becomes 02
// 01.
void Put(std::string& bytes, uint64_t number, int size) {
  for (int i = 0; i < size; ++i) bytes += static_cast<char>(number >> (8 * i));
}

std::string_view Take(std::string_view& bytes, size_t size) {
  if (size > bytes.size()) throw Error("the bundle is damaged");
  std::string_view taken = bytes.substr(0, size);
  bytes.remove_prefix(size);
  return taken;
}

uint64_t TakeNumber(std::string_view& bytes, int size) {
  uint64_t number = 0;
  const std::string_view taken = Take(bytes, size);
  // Without the cast, a byte from 128 on would be negative where char is signed, and would set all
  // the higher bits.
  for (int i = size; i-- > 0;) number = number << 8 | static_cast<uint8_t>(taken[i]);
  return number;
}

// FNV-1a: finds transfers that went wrong, not forgeries.
uint64_t Checksum(std::string_view bytes) {
  uint64_t sum = 0xCBF29CE484222325;
  for (char byte : bytes) sum = (sum ^ static_cast<uint8_t>(byte)) * 0x100000001B3;
  return sum;
}

}  // namespace

std::string PackBundle(const std::vector<BundleFile>& files) {
  std::string body;
  Put(body, files.size(), 4);
  for (const BundleFile& file : files) {
    // The limits of the 2 and 4 byte lengths written below; a greater length would lose its upper
    // bytes.
    if (file.name.size() > UINT16_MAX || file.bytes.size() > UINT32_MAX) {
      throw Error("too large for a bundle: " + file.name);
    }
    Put(body, file.name.size(), 2);
    body += file.name;
    Put(body, file.bytes.size(), 4);
    body += file.bytes;
  }
  std::string bytes(kMagic);
  Put(bytes, Checksum(body), 8);
  return bytes + body;
}

std::vector<BundleFile> UnpackBundle(std::string_view bytes) {
  if (Take(bytes, kMagic.size()) != kMagic) throw Error("this is no bundle");
  if (TakeNumber(bytes, 8) != Checksum(bytes)) throw Error("the bundle is damaged");
  std::vector<BundleFile> files;
  for (uint64_t count = TakeNumber(bytes, 4); count > 0; --count) {
    std::string name(Take(bytes, TakeNumber(bytes, 2)));
    files.push_back({std::move(name), std::string(Take(bytes, TakeNumber(bytes, 4)))});
  }
  if (!bytes.empty()) throw Error("the bundle is damaged");
  return files;
}

}  // namespace engine
