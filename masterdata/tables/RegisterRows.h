#pragma once

namespace Master {

// Lists the rows of all tables in the registry, above all for scripts. Called once at program
// start.
void RegisterRows();

}  // namespace Master
