#pragma once

// Poses move the parts of any model by their names. Those that it lacks are passed over.

#include "Model.h"

namespace Figures {

// The shapes of the model in that pose: its gait's own, "hop-step1", or else the common one.
std::vector<Shape> Posed(const Model& model, const std::string& pose, Library& library,
                         const Line& asker);

}  // namespace Figures
