#pragma once

// What every scene needs, a folder for each: dialogs, stacked screens, texts, sound, icons, offers.
// They know no scene: what they ask of one goes through ports/.

// Lists what layouts and scripts may name of this library. Called at program start.
void RegisterServices();
