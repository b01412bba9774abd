// The pictures behind the frames.

#include "engine/motion/Tweens.h"
#include "engine/ui/Widget.h"
#include "foundation/ObservableExtension.h"
#include "foundation/text/Text.h"
#include "services/screens/WindowManager.h"

using engine::AlphaTween;
using engine::Colour;
using engine::ColourTween;
using engine::Tween;
using engine::Widget;

namespace {
constexpr float kFadeTime = 0.2f;
}

// Keys are the second part of an object's name split at colons, so "bg:forest" is found as
// "forest". A name without a colon gets no key, and of two with the same key the later one stays.
void WindowManager::OnAwake() {
  ScnSingleton::OnAwake();
  for (const engine::Ref<Widget>& background : backgrounds) {
    const auto parts = Split(background->Owner().name, ":");
    if (parts.size() > 1) backgroundDict[std::string(parts[1])] = background;
  }
}

void WindowManager::ChangeBackground(const std::string& background) {
  ChangeBackground(background, {1, 1, 1, 1});
}

void WindowManager::ChangeBackground(const std::string& background, Colour backgroundColor) {
  if (WindowManager* manager = Instance()) manager->DoChangeBackground(background, backgroundColor);
}

void WindowManager::DoChangeBackground(const Frame& frame) {
  if (frame) DoChangeBackground(frame->Option->Background, frame->Option->BackgroundColor);
}

void WindowManager::DoChangeBackground(const std::string& background, Colour backgroundColor) {
  if (background == curBackground) return TintBackground(backgroundColor);

  // Has to run before curBackground changes, since it takes the name of the picture now shown. Its
  // delayed check holds a copy of that name and compares it with the member as it is by then.
  HideLater(curBackground);
  if (Widget* old = FindBackground(curBackground)) {
    old->SetDepth(0);
    // A new picture fades in on depth 1 and covers the old one on depth 0, which can stay opaque.
    // With nothing to cover it, the old one has to fade by itself.
    if (background.empty()) Tween::Begin<AlphaTween>(old->Owner(), kFadeTime, 0);
  }
  curBackground = background;
  curBackgroundColor = backgroundColor;

  if (Widget* shown = FindBackground(background)) {
    shown->SetDepth(1);
    shown->Owner().SetActive(true);
    // Starts fully transparent for the fade to 1, so the alpha of the given colour plays no part
    // here.
    shown->SetColour({backgroundColor.r, backgroundColor.g, backgroundColor.b, 0});
    Tween::Begin<AlphaTween>(shown->Owner(), kFadeTime, 1);
  } else if (background.empty() && mainBg) {
    mainBg->SetActive(true);
  }
}

void WindowManager::TintBackground(Colour colour) {
  Widget* shown = FindBackground(curBackground);
  if (!shown || colour == curBackgroundColor) return;
  curBackgroundColor = colour;
  Tween::Begin<ColourTween>(shown->Owner(), kFadeTime, colour);
}

// When the next one covers it, unless it has come back meanwhile.
void WindowManager::HideLater(const std::string& background) {
  // An empty name stands for mainBg, while an unknown one gives null and hides nothing.
  SceneObjectRef object = mainBg;
  if (!background.empty()) {
    const Widget* widget = FindBackground(background);
    object = widget ? &widget->Owner() : nullptr;
  }
  ObservableExtension::Delay(engine::Done(), kFadeTime)
      .Subscribe([=, this] {
        if (object && background != curBackground) object->SetActive(false);
      })
      .EndWith(this);
}

Widget* WindowManager::FindBackground(const std::string& name) const {
  const auto found = backgroundDict.find(name);
  return found == backgroundDict.end() ? nullptr : found->second.Get();
}
