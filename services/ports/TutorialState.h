#pragma once

#include <cstdint>

// Whether a tutorial or a story is running, and which one. Much of the game behaves differently
// meanwhile: dialogs keep off the back key, runs are not saved. Only the tutorials write here.
struct TutorialState {
  static inline bool isTutorial = false;
  static inline int32_t tutorialNo = 0;  // of the running tutorial, or of the last one
};
