#pragma once

// Puts the account in its place for earlier libraries, and lists what layouts and scripts may name
// of it. Called at program start.
void RegisterAccount();
