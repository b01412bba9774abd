#pragma once

// Shows a figure and plays its animations. It is no widget: its queue number tells between which
// panels it is drawn.
//
//   player->ended = [=] { ... };
//   player->marked = [=](const std::string& text) { ... };
//   player->Play(player->figure->FindAnimation("attack"), false);

#include <functional>
#include <memory>
#include <string>

#include "engine/motion/Figure.h"
#include "engine/screen/Drawable.h"
#include "engine/ui/Atlas.h"

namespace engine {

// Mix: the colour covers the figure as far as its alpha says. Add: it is added as light.
enum class FigureBlend { None, Mix, Add };

class FigurePlayer : public Drawable {
 public:
  std::shared_ptr<const Figure> figure;
  Ref<Atlas> atlas;
  std::string animation;  // plays endlessly whenever the object is shown; empty for none

  std::function<void()> ended;                          // not of an endless one
  std::function<void(const std::string& text)> marked;  // none is lost when a frame was long

  // From its start. The last picture of a single play stays. An unknown number shows nothing new.
  void Play(int index, bool endlessly);
  void Play(std::string_view name, bool endlessly);
  bool IsPlaying() const { return playing_; }

  // Of the whole figure.
  void SetBlend(FigureBlend blend, Colour colour = {});

  void OnEnable() override;
  void OnMotionStep() override;
  void Draw(DrawList& list, const View& view) override;

  static void Register();

 private:
  void MakeMaterials();
  const Figure::Animation* Current() const;

  int index_ = -1;
  float time_ = 0;
  bool playing_ = false;
  bool endlessly_ = false;
  bool isFirstStep_ = false;

  FigureBlend blend_ = FigureBlend::None;
  Colour blendColour_;
  std::shared_ptr<Material> material_, light_;  // made anew when the blend or the texture changes
};

// Gives all figures of its object one place between the panels.
class FigureQueue : public Component {
 public:
  int offset = Drawable::kFirstQueue;
  void Refresh();

  static void Register();
};

}  // namespace engine
