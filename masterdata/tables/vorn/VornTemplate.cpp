/*
 * Completes vorn rows after loading and answers questions about their rarity and opening date.
 * OnDeserialized turns words and ids into a species and attribute rows, so it needs the
 * PvpAttribute table loaded first to fill the latter.
 */
#include "masterdata/tables/vorn/VornTemplate.h"

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/vorn/PvpAttribute.h"

namespace Master {

template class RowOf<VornTemplate>;
template class RowOf<VornTemplate::Types::StackItemBonusEntry>;
template class RowOf<VornTemplate::Types::DropStackItemBonusEntry>;
template class RowOf<VornTemplate::Types::StackItemBonus>;

RowDict<int32_t, VornTemplate> VornTemplate::Dict;

void VornTemplate::OnDeserialized() {
  for (const std::string& word : AttributeList) {
    const ::Species species = ParseSpecies(word);
    if (species != ::Species::None) Species = species;
  }
  // Without that table the species is still set, and PvpAttributes stays as it was.
  if (!PvpAttribute::Dict.IsLoaded()) return;
  Rows<PvpAttribute> attributes;
  for (const std::string* id :
       {&PvpAttribute0, &PvpAttribute1, &PvpAttribute2, &PvpAttribute3, &PvpAttribute4}) {
    if (!id->empty()) attributes.push_back(PvpAttribute::Dict.At(*id));
  }
  // Assigned only once every id is found, so a throw above leaves the former list.
  PvpAttributes = std::move(attributes);
}

Species VornTemplate::ParseSpecies(std::string_view word) {
  constexpr std::string_view kWords[] = {"", "demon", "god", "dragon", "spirit", "demihuman"};
  // Index 0 is skipped so that an empty word names no species. The order must match the Species
  // values: "Dragon" is found at 3.
  for (size_t i = 1; i < std::size(kWords); ++i) {
    if (EqualIgnoringCase(word, kWords[i])) return static_cast<::Species>(i);
  }
  return ::Species::None;
}

const std::string& VornTemplate::RarityString() const {
  static const std::string labels[] = {"", "N", "N+", "R", "R+", "SR", "SR+"};
  // Checked before indexing; 5 gives "SR" and 0 an empty label.
  if (Rarity < 0 || static_cast<size_t>(Rarity) >= std::size(labels)) {
    throw engine::Error("There is no rarity " + std::to_string(Rarity));
  }
  return labels[Rarity];
}

DateTime VornTemplate::OpenAtDate() const {
  if (OpenAt.empty()) return {};
  const auto date = DateTime::Parse(OpenAt);
  if (!date) throw engine::Error("Not a date: " + OpenAt);
  return date->On(DateTime::Kind::Local);
}

bool VornTemplate::IsOpen(DateTime now) const {
  try {
    return OpenAtDate() <= now.On(DateTime::Kind::Local);  // a day begins at the player's midnight
  } catch (const engine::Error& error) {
    engine::Log::Warning("Vorn " + std::to_string(Id) + ": " + error.what());
    // A broken date closes this one vorn instead of throwing at the caller.
    return false;
  }
}

}  // namespace Master
