#include "foundation/ProgramText.h"

#include "engine/system/Files.h"

std::optional<std::string> ReadProgramText(std::string_view name) {
  if (!engine::Files::StaysInside(name)) return std::nullopt;
  return engine::Files::Read(engine::Files::ProgramFolder() / (std::string(name) + ".txt"));
}
