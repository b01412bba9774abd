#pragma once

namespace RogueLib {

void RegisterCore();

}  // namespace RogueLib
