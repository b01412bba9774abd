#pragma once

#include "engine/system/Files.h"

// The top folder of the sources, for tests that compare with committed files or read the content.
engine::Path SourceFolder();
