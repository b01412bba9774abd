/*
 * Turns touch events into one of four states and shows that state on the face widget and the
 * caption. State changes go through SetState, which updates the caption and then the face.
 * Handlers are called through Tell after the state is set, so they see the new one. The normal
 * colour must be taken from the face before the first tint, or the tinted colour would pass for
 * it.
 */
#include "engine/ui/Button.h"

#include <utility>

#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"

namespace engine {

void Button::SetSprite(State state, const std::string& name) {
  std::string& own = sprites_[static_cast<size_t>(state)];
  if (own == name) return;
  own = name;
  // A state without a sprite of its own shows the normal one, so a new normal sprite can matter in
  // other states too.
  if (state == state_ || (state == State::Normal && SpriteOf(state_).empty())) Show();
}

Colour Button::NormalColour() const {
  const Widget* face = hasColour_ ? nullptr : Face();
  return face ? face->GetColour() : normalColour_;
}

void Button::SetNormalColour(Colour colour) {
  if (hasColour_ && normalColour_ == colour) return;
  normalColour_ = colour;
  hasColour_ = true;
  Show();
}

void Button::OnAwake() {
  const Widget* face = Face();
  if (face && !hasColour_) {
    normalColour_ = face->GetColour();
    hasColour_ = true;
  }
  if (!IsEnabled()) SetState(State::Disabled);
}

void Button::OnEnable() { SetState(State::Normal); }

void Button::OnDisable() {
  // Forgets the hold, so that a button hidden under a finger does not come back pressed.
  isHeld_ = false;
  SetState(IsEnabled() ? State::Normal : State::Disabled);
}

// A hidden button hears of being disabled only here.
void Button::ActivityChanged() {
  // Before the colour is known there is nothing to tint; OnAwake sets the state itself.
  if (hasColour_ && !IsEnabled()) SetState(State::Disabled);
}

void Button::SetState(State state) {
  if (state_ == state) return;
  // state_ is already new when ShowCaption runs, which needs the old one to undo its shift.
  ShowCaption(std::exchange(state_, state));
  Show();
}

void Button::ShowCaption(State before) {
  constexpr float kSinks = 3, kFaded = 0.45f;
  if (!caption) return;
  // The caption moves by steps, not to a fixed place, so each sinking must be undone exactly once.
  // SetState ensures it by ignoring a repeated state.
  if (before == State::Pressed) caption->MoveBy({0, kSinks});
  if (state_ == State::Pressed) caption->MoveBy({0, -kSinks});
  caption->SetAlpha(state_ == State::Disabled ? kFaded : 1);
}

void Button::Show() {
  Widget* face = Face();
  if (!face) return;
  if (auto* sprite = dynamic_cast<Sprite*>(face)) {
    const std::string& name = SpriteOf(state_).empty() ? NormalSprite() : SpriteOf(state_);
    if (!name.empty()) sprite->SetSpriteName(name);
  }
  if (!hasColour_) return;
  // In the order of State, which is the index. With the default tint, a normal red of 0.5 becomes
  // 0.4 while pressed.
  const Colour tints[] = {{}, hoverTint, pressedTint, disabledTint};
  face->SetColour(normalColour_ * tints[static_cast<size_t>(state_)]);
}

void Button::OnPress(const Touch& /*touch*/) {
  isHeld_ = true;
  SetState(State::Pressed);
  Tell(*this, "pressed", pressed);
}

void Button::OnDrag(const Touch& touch) { Tell(*this, "dragged", dragged, Value(touch.delta)); }

void Button::OnRelease(const Touch& touch) {
  isHeld_ = false;
  if (state_ == State::Pressed) {
    // A mouse still rests on the button after the release, a finger does not. If the touch had
    // slid off before, the state is no longer Pressed and stays as it is.
    SetState(touch.finger == Input::kMouse ? State::Hover : State::Normal);
  }
  Tell(*this, "released", released);
}

void Button::OnClick() {
  isOnClick = true;
  Tell(*this, "clicked", clicked);
}

void Button::OnCover(bool isOver) {
  // A held touch that slides back on presses the button again.
  SetState(!isOver ? State::Normal : isHeld_ ? State::Pressed : State::Hover);
}

void Button::Register() {
  Registry::Enumeration<State>("Button+State")
      .Entry("Normal", State::Normal)
      .Entry("Hover", State::Hover)
      .Entry("Pressed", State::Pressed)
      .Entry("Disabled", State::Disabled);
  Registry::Class<Button, Component>("Button")
      .ForScripts()
      .Fields<&Button::clicked, &Button::pressed, &Button::released, &Button::dragged,
              &Button::isOnClick, &Button::target, &Button::caption>()
      .Property<&Button::NormalSprite, &Button::SetNormalSprite>("normalSprite")
      .Property<&Button::StateSprite<State::Hover>, &Button::SetStateSprite<State::Hover>>(
          "hoverSprite")
      .Property<&Button::StateSprite<State::Pressed>, &Button::SetStateSprite<State::Pressed>>(
          "pressedSprite")
      .Property<&Button::StateSprite<State::Disabled>, &Button::SetStateSprite<State::Disabled>>(
          "disabledSprite")
      .Property<&Button::NormalColour, &Button::SetNormalColour>("normalColour")
      .Fields<&Button::hoverTint, &Button::pressedTint, &Button::disabledTint>()
      .Property<&Button::GetState>("state")
      .Property<&Button::GetCurrent>("current");
}

}  // namespace engine
