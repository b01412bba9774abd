#pragma once

// What moves by itself: tweens (Tween.h, Tweens.h, TweenPlayer.h), clips with events (ClipPlayer.h)
// and animated figures (FigurePlayer.h). All of it follows game time and takes its turn before the
// frame steps of the components.

namespace engine {

// Registers the components of this folder. Done once, at program start; calling it again does
// nothing.
void RegisterMotion();

}  // namespace engine
