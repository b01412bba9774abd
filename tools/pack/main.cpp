// The content packer:
//
//   pack CONTENT OUT       packs the folder in which content is written into a store for the game
//   pack show FILE [ID]    prints a packed table or room map: one JSON object per row and line
//   pack columns TABLE     prints the columns that a table can have, and what they name
//
// In a store, "OUT/content-item.pb" is the table of items, whatever the file is called there.

#include <iostream>
#include <string_view>

#include "masterdata/packing/ContentPacker.h"
#include "masterdata/packing/PackedText.h"
#include "tools/pack/checks/ContentChecks.h"

int main(int argumentCount, char** arguments) {
  const std::string_view order = argumentCount > 1 ? arguments[1] : "";
  const bool isShow = order == "show";
  if (argumentCount < 3 || argumentCount > (isShow ? 4 : 3)) {
    std::cerr
        << "pack CONTENT OUT\npack show FILE [ID]    as in: pack show OUT/content-item.pb 24\n"
           "pack columns TABLE     as in: pack columns enemy\n";
    return 2;
  }
  try {
    if (order == "columns") {
      Packing::ShowColumns(arguments[2], std::cout);
    } else if (isShow) {
      const auto id = argumentCount > 3 ? std::optional<std::string>(arguments[3]) : std::nullopt;
      Packing::ShowPacked(arguments[2], id, std::cout);
    } else {
      Packing::PackContent(arguments[1], arguments[2], Packing::CheckContent);
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
