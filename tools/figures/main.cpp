// Run in content/, as content/make does:
//
//   figures SOURCE                       makes its atlases, and prints what it read and made
//   figures --sheet PICTURE SOURCE...    puts samples of them on one picture, to be looked at

#include <cstdio>

#include "Studio.h"
#include "TileSet.h"

namespace Figures {
namespace {

// Throws instead of returning an empty list, so that a misspelt source does not pass for a run
// with nothing to make.
std::vector<const Block*> BlocksOfSource(const Library& library, const std::string& source) {
  const std::vector<const Block*> blocks = library.BlocksOf(source);
  if (blocks.empty()) throw Mistake(source + ": no such source below figures/, or an empty one");
  return blocks;
}

// Prints a line for each path, "made" for outputs and "read" for inputs, with the inputs once
// after all blocks. A block "tiles" is handed to MakeAtlases as well.
void MakeSource(Library& library, const std::string& source) {
  const auto report = [](const char* what, const auto& paths) {
    for (const std::string& path : paths) std::printf("%s %s\n", what, path.c_str());
  };
  for (const Block* block : BlocksOfSource(library, source)) {
    if (block->Kind() == "tiles") report("made", TileSet(*block, library).Save());
    for (const Atlas& atlas : MakeAtlases(*block, library)) report("made", atlas.Save());
  }
  report("read", library.NeededFiles());
}

// Gathers the sprites of all sources in one atlas before packing, so that they share a single
// picture.
void MakeSheet(Library& library, const std::string& path, const std::vector<std::string>& sources) {
  Atlas all;
  for (const std::string& source : sources) {
    for (const Block* block : BlocksOfSource(library, source)) {
      if (block->Kind() == "tiles")
        all.sprites.push_back({{}, TileSet(*block, library).SampleFloor()});
      for (const Atlas& atlas : MakeAtlases(*block, library, true)) {
        all.sprites.insert(all.sprites.end(), atlas.sprites.begin(), atlas.sprites.end());
      }
    }
  }
  std::vector<Atlas::Place> places;
  all.Packed(1900, places, {{0.5f, 0.52f, 0.44f}, 1}).Save(path, 256);
}

}  // namespace
}  // namespace Figures

// The try spans the whole body, so a failure anywhere prints its message and gives 1; wrong usage
// gives 2.
int main(int count, char** arguments) try {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  // A sheet needs at least three words. With "--sheet a.png" alone there are two, which fits
  // neither form, so the usage is printed.
  const bool isSheet = words.size() > 2 && words[0] == "--sheet";
  if (!isSheet && words.size() != 1) {
    std::fputs("In content/: figures SOURCE, or figures --sheet PICTURE SOURCE...\n", stderr);
    return 2;
  }
  Figures::Library library;
  // The path is relative, which is why the program must be started in content/.
  library.AddFolder("figures");
  if (isSheet) {
    Figures::MakeSheet(library, words[1], {words.begin() + 2, words.end()});
  } else {
    Figures::MakeSource(library, words[0]);
  }
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
