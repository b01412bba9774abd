#pragma once

// Turns the folder in which people write the content into the store that the game reads. Below it
// are
//
//   tables/NAME.txt       a table (TableSource.h); a large one may have files NAME-PART.txt
//   maps/NAME.map         room maps (MapSource.h); the table of rooms follows from them
//   chips/NAME.mapchip    the chips of a tile set, as JSON
//   scripts/NAME.lua      scripts
//   bundles/NAME/…        what ResourceCache loads by that name: templates, pictures, sounds. A
//                         file NAME.wav beside the folders is a bundle by itself
//   files/…               everything else, under its own path
//
// The same sources and the same secret settings give the same bytes.

#include <functional>
#include <string>
#include <vector>

#include "engine/system/Files.h"
#include "masterdata/packing/MapSource.h"
#include "masterdata/packing/References.h"

namespace Packing {

struct SourceFile {
  std::string name;  // within the content
  std::string text;
};

struct SourceMap {
  SourceFile file;
  MapSource source;
};

// What has been read, for checks that need to know more of the game than this library does.
struct Sources {
  std::vector<SourceTable> tables;
  std::vector<SourceMap> maps;  // legends, too, whose maps are empty
  std::vector<SourceFile> scripts;
  std::vector<SourceFile> layouts;  // of the bundles
  std::vector<SourceFile> texts;    // files/NAME.txt
  std::vector<std::string> bundles;
  std::vector<std::string> sprites;  // of all atlases, also of those that come with the program
  std::vector<std::string> movies;   // files/NAME.mp4
};
using MoreChecks = std::function<void(const Sources& sources, std::vector<std::string>& problems)>;

// Writes the files under their hashes into `store`, with the index, whose hash stands in the file
// "index"; files that are no longer named are removed. Throws an Error with all that is wrong in
// the sources, one line each, and writes nothing then.
void PackContent(const engine::Path& content, const engine::Path& store,
                 const MoreChecks& checks = {});

// The hash of the index of a packed store; throws when the folder has none.
std::string PackedIndex(const engine::Path& store);

}  // namespace Packing
