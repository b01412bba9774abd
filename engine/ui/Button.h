#pragma once

// An object that can be pressed. It needs a BoxCollider; its look is that of the widget on its
// object, unless `target` names another. Handlers can ask Button::Pressed() which button it was.

#include <string>

#include "engine/ui/Current.h"
#include "engine/ui/TouchTarget.h"
#include "engine/ui/Widget.h"

namespace engine {

class Button : public Component, public TouchTarget, public Current<Button> {
 public:
  static Button& Pressed() { return *Ref(GetCurrent()); }  // throws while no handler runs

  enum class State { Normal, Hover, Pressed, Disabled };
  State GetState() const { return IsEnabled() ? state_ : State::Disabled; }
  bool IsPressed() const { return GetState() == State::Pressed; }

  Handlers clicked, pressed, released, dragged;
  bool isOnClick = false;  // set by a click, until code clears it

  Ref<Widget> target;
  Ref<Widget> caption;  // what stands on it: sinks while it is pressed, fades while it is disabled
  // Empty names leave the sprite as it is.
  const std::string& NormalSprite() const { return sprites_[0]; }
  void SetNormalSprite(const std::string& name) { SetSprite(State::Normal, name); }
  const std::string& SpriteOf(State state) const { return sprites_[static_cast<size_t>(state)]; }
  void SetSprite(State state, const std::string& name);
  // The colour of the widget when it wakes, unless it is set; the other states tint it.
  Colour NormalColour() const;  // that of its face, until another is set
  void SetNormalColour(Colour colour);
  Colour hoverTint{1, 1, 1, 1};
  Colour pressedTint{0.8f, 0.8f, 0.8f, 1};
  Colour disabledTint{0.5f, 0.5f, 0.5f, 1};

  void OnAwake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnPress(const Touch& touch) override;
  void OnDrag(const Touch& touch) override;
  void OnRelease(const Touch& touch) override;
  void OnClick() override;
  void OnCover(bool isOver) override;

  static void Register();

 private:
  void ActivityChanged() override;
  Widget* Face() const { return target ? target.Get() : Owner().Get<Widget>(); }
  void SetState(State state);
  void Show();
  void ShowCaption(State before);
  template <State state>
  const std::string& StateSprite() const {
    return SpriteOf(state);
  }
  template <State state>
  void SetStateSprite(const std::string& name) {
    SetSprite(state, name);
  }

  State state_ = State::Normal;
  bool isHeld_ = false;
  std::string sprites_[4];
  Colour normalColour_;
  bool hasColour_ = false;
};

}  // namespace engine
