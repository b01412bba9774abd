/*
 * Derives the sprite name from an attribute's image and picks the type mark out of a list.
 */
#include "masterdata/tables/vorn/PvpAttribute.h"

#include "foundation/text/Text.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpAttribute>;

RowDict<std::string, PvpAttribute> PvpAttribute::Dict;

std::string PvpAttribute::SpriteName() const {
  // Works on a copy, so Image keeps its extension.
  std::string name = Image;
  ReplaceAll(name, ".png", "");
  return name;
}

std::shared_ptr<PvpAttribute> PvpAttribute::TypeMark(const Rows<PvpAttribute>& attributes) {
  for (const auto& attribute : attributes) {
    // Entries must not be null.
    if (attribute->Id.find("type") != std::string::npos) return attribute;
  }
  return nullptr;
}

}  // namespace Master
