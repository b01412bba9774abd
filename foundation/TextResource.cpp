#include "foundation/TextResource.h"

#include "engine/system/Files.h"

std::optional<std::string> LoadTextResource(std::string_view name) {
  return engine::Files::Read(engine::Files::ProgramFolder() / (std::string(name) + ".txt"));
}
