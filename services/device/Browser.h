#pragma once

#include <string_view>

// Opens a page outside the game. Where the machine has no browser, the player gets the address.
void OpenInBrowser(std::string_view address);
