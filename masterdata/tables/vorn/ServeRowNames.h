#pragma once

namespace Master {

// Lets the rooms above name vorns and armaments. Called once at program start.
void ServeRowNames();

}  // namespace Master
