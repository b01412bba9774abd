/*
 * Gives tests the SOURCE_FOLDER constant as an engine path.
 */
#include "tests/support/SourceFolder.h"

engine::Path SourceFolder() { return SOURCE_FOLDER; }
