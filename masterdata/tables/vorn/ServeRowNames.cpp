/*
 * Puts an object that looks names up in the vorn and armament tables into the shared Neighbours,
 * so that code there needs no table types.
 */
#include "masterdata/tables/vorn/ServeRowNames.h"

#include "foundation/ports/Neighbours.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace Master {
namespace {

class NamesOfTables : public RowNames {
 public:
  std::optional<std::string> Vorn(int cardId) override {
    const auto row = VornTemplate::Dict.Find(cardId);
    // An unknown id gives no name rather than an empty one.
    return row ? std::optional(pqMasterDataPatch::pqNameOrBase(*row)) : std::nullopt;
  }
  // Always the base name.
  std::optional<std::string> Armament(int armsId) override {
    const auto row = ArmamentTemplate::Dict.Find(armsId);
    return row ? std::optional(row->Name) : std::nullopt;
  }
};

}  // namespace

// Reads no table yet; each lookup does.
void ServeRowNames() { Neighbours::Get().rowNames = std::make_unique<NamesOfTables>(); }

}  // namespace Master
