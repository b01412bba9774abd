#pragma once

#include "tools/pack/checks/Place.h"

namespace Packing {

// The fairy passes over what she does not understand, without a sound. This finds it in the message
// texts: unknown commands, sounds and bundles, and labels and macros that no text defines.
void CheckDialogues(const Content& content);

}  // namespace Packing
