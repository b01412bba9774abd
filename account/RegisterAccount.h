#pragma once

// Puts the account in its place for the rooms above, and lists what layouts and scripts may name of
// it. Called at program start.
void RegisterAccount();
