// Packs resources into one file for the content store: bundle OUTPUT FILE...
//
// A resource is named by its file, without the folder and the ending. They are loaded in the order
// in which they are given here.

#include <filesystem>
#include <iostream>
#include <set>

#include "engine/resource/BundleFile.h"
#include "engine/resource/Resources.h"
#include "engine/system/Files.h"

namespace {

void Pack(const engine::Path& output, const std::vector<engine::Path>& inputs) {
  engine::AddResourceKinds();
  std::vector<engine::BundleFile> files;
  std::set<std::string> names;
  for (const engine::Path& input : inputs) {
    const std::string name = input.filename().string();
    std::optional<std::string> bytes = engine::Files::Read(input);
    if (!bytes) throw engine::Error("there is no file " + input.string());
    if (!engine::Resources::KindOf(input.extension().string())) {
      throw engine::Error("no kind of resource has this ending: " + name);
    }
    if (!names.insert(name).second) throw engine::Error("given twice: " + name);
    files.push_back({name, std::move(*bytes)});
  }
  engine::Files::Replace(output, engine::PackBundle(files));
}

}  // namespace

int main(int argumentCount, char** arguments) {
  if (argumentCount < 3) {
    std::cerr << "bundle OUTPUT FILE...\n";
    return 2;
  }
  try {
    Pack(arguments[1], {arguments + 2, arguments + argumentCount});
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
