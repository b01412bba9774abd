/*
 * Plays clips by working out, at each motion step, where the clip stands from the clock and a
 * launch point, then showing all tracks there and sending the events passed since the last step.
 * Each clip has a state with its time, speed and targets, made when it is first asked for; only
 * the current one plays. Play looks up the targets before it launches, as showing needs one for
 * each track. Hidden time is taken out by moving the launch time. Setters, hooks and events may
 * call back into the player, so the steps copy what they still need.
 */
#include "engine/motion/ClipPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Callback.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"

namespace engine {
namespace {

Value FieldValueAt(const Clip::Track& track, float time) {
  if (track.numbers == 0) return track.frames.ValueAt(time);
  const auto [a, b, c, d] = track.frames.NumbersAt(time);
  switch (track.numbers) {
    case 1:
      return a;
    case 2:
      return Vector2{a, b};
    case 3:
      return Vector3{a, b, c};
    default:
      return Colour{a, b, c, d};
  }
}

void ShowTrack(const Clip::Track& track, float time, const Reference& target) {
  if (track.target == Clip::Target::Field) {
    return ClassInfo::Write(target, *track.field, FieldValueAt(track, time));
  }
  // The cast holds because FindTarget refers to the object itself for all tracks but those of
  // fields.
  auto& object = static_cast<SceneObject&>(*target.guard);
  if (track.target == Clip::Target::Active) {
    return object.SetActive(track.frames.ValueAt(time).To<bool>());
  }
  const auto [x, y, z, unused] = track.frames.NumbersAt(time);
  switch (track.target) {
    case Clip::Target::Position:
      return object.SetLocalPosition({x, y, z});
    case Clip::Target::Rotation:
      return object.SetLocalRotation(Quaternion::Euler({x, y, z}));
    default:
      return object.SetLocalScale({x, y, z});
  }
}

Reference FindTarget(SceneObject& owner, const Clip::Track& track) {
  SceneObject* object = track.object.empty() ? &owner : owner.Find(track.object);
  if (!object || track.target != Clip::Target::Field) return ReferTo(object);
  for (Component* component : object->Components()) {
    // The first component that is of the class, or derived from it, gets the values.
    if (component->Class().IsA(*track.componentClass)) return ReferTo(component);
  }
  return {};
}

}  // namespace

// --- clips by name ---

ClipPlayer::State& ClipPlayer::StateOf(const std::shared_ptr<const Clip>& clip) {
  for (State& state : states_) {
    if (state.clip == clip) return state;
  }
  // Growing the vector can move all states, so a State& must not be kept across this call;
  // current_ is an index for that reason.
  return states_.emplace_back(State{clip, 0, 1, {}});
}

ClipPlayer::State* ClipPlayer::Find(std::string_view name) {
  for (const auto& clip : clips) {
    // The list goes before the default clip, and the first of two clips with the same name wins.
    if (clip && clip->name == name) return &StateOf(clip);
  }
  return defaultClip && defaultClip->name == name ? &StateOf(defaultClip) : nullptr;
}

float ClipPlayer::Length(std::string_view name) {
  State* state = Find(name);
  return state ? state->clip->length : 0;
}

// --- playing ---

void ClipPlayer::Play(std::string_view name) {
  if (State* state = Find(name)) {
    Play(*state);
  } else {
    Stop();
  }
}

void ClipPlayer::Play() {
  if (defaultClip) {
    Play(StateOf(defaultClip));
  } else {
    Stop();
  }
}

void ClipPlayer::Play(State& state) {
  const size_t index = &state - states_.data();
  // Set even if the clip already plays: a call made while hidden keeps OnEnable from starting the
  // default clip instead.
  chosen_ = !IsActiveAndEnabled();
  if (playing_ && current_ == index) return;
  // Must come before current_ changes: it sets the time of the old clip to 0, while the new one
  // keeps the time that Seek gave it.
  Stop();
  current_ = index;
  playing_ = true;
  FindTargets(state);
  Launch(state.time);
}

void ClipPlayer::Stop() {
  if (playing_) Current().time = 0;
  playing_ = false;
}

void ClipPlayer::Launch(float position) {
  isFirstStep_ = true;
  launchPosition_ = position;
  // heldSince_ is set too, for a launch while hidden: launched at 10 and shown at 13, OnEnable
  // moves the launch time by 3, and no time is lost.
  launchTime_ = heldSince_ = Clock::Time();
}

void ClipPlayer::Seek(std::string_view name, float time) {
  State* state = Find(name);
  if (!state) return;
  state->time = std::clamp(time, 0.0f, state->clip->length);
  if (playing_ && state == &Current()) Launch(state->time);
}

void ClipPlayer::SetSpeed(std::string_view name, float speed) {
  State* state = Find(name);
  if (!state) return;
  if (playing_ && state == &Current()) {
    const float now = IsActiveAndEnabled() ? Clock::Time() : heldSince_;
    // What has run so far is settled at the old speed, or the clip would jump. After 2 seconds at
    // speed 1 the launch point becomes position 2 at this moment. While hidden, the moment of
    // hiding counts, as OnEnable adds the rest.
    launchPosition_ += (now - launchTime_) * state->speed;
    launchTime_ = now;
  }
  state->speed = speed;
}

void ClipPlayer::SetSpeed(float speed) {
  for (const auto& clip : clips) {
    if (clip) SetSpeed(clip->name, speed);
  }
  if (defaultClip) SetSpeed(defaultClip->name, speed);
}

void ClipPlayer::FindTargets(State& state) {
  Targets targets;
  for (const Clip::Track& track : state.clip->tracks) {
    targets.push_back(FindTarget(Owner(), track));
    // Warns only at the first search; Play searches again each time, as objects may have come or
    // gone.
    if (state.targets || targets.back().pointer) continue;
    Log::Warning("clip " + state.clip->name + ": " + Owner().PathName() + " lacks " +
                 (track.object.empty() ? track.componentClass->name : track.object));
  }
  state.targets = std::make_shared<Targets>(std::move(targets));
}

// Showing an object runs its hooks. They may do anything, to this player as well.
void ClipPlayer::Show(std::shared_ptr<const Clip> clip, std::shared_ptr<const Targets> targets,
                      float time) {
  for (size_t i = 0; i < targets->size(); ++i) {
    // Clip and targets are held by value, since a hook may start another clip or replace the
    // targets. An earlier track may also destroy a later target, hence the check for each.
    if ((*targets)[i].IsAlive()) ShowTrack(clip->tracks[i], time, (*targets)[i]);
  }
}

void ClipPlayer::Sample() {
  if (!playing_) {
    if (!defaultClip) return;
    // With nothing playing, the default clip becomes the current one and shows at its own time,
    // but does not start.
    current_ = &StateOf(defaultClip) - states_.data();
    FindTargets(Current());
  }
  Show(Current().clip, Current().targets, Current().time);
}

// --- the frame ---

void ClipPlayer::OnEnable() {
  if (playAutomatically && defaultClip && !chosen_) {
    // Stop puts a clip that was playing back to 0; without it Play would let the default clip
    // simply go on.
    Stop();
    Play();
  } else if (playing_) {
    launchTime_ += Clock::Time() - heldSince_;
  }
  chosen_ = false;
}

void ClipPlayer::OnDisable() { heldSince_ = Clock::Time(); }

// The start must show in the picture of this frame, also when its motion step is over.
void ClipPlayer::OnLateFrame() {
  // Sample sends no events and leaves isFirstStep_ set, so the motion step still treats its next
  // run as the first.
  if (playing_ && isFirstStep_) Sample();
}

void ClipPlayer::OnMotionStep() {
  if (!playing_) return;
  State& state = Current();
  const std::shared_ptr<const Clip> held = state.clip;
  const Clip& clip = *held;
  const float now = Clock::Time();
  // Seconds of the clip still to run, before speed: with length 2.5, launched at 0.5 at speed 2,
  // it is 2, so the clip is over after 1 second. Speed 0 is never over.
  const float left = state.speed > 0 ? clip.length - launchPosition_ : launchPosition_;
  const bool repeats = clip.repeat && clip.length > 0;
  const bool isOver =
      !repeats && state.speed != 0 && now >= launchTime_ + left / std::abs(state.speed);
  // A clip that is over stands exactly at its end, however late the step comes.
  const float position = !isOver           ? launchPosition_ + (now - launchTime_) * state.speed
                         : state.speed > 0 ? clip.length
                                           : 0;
  // Needs the old state.time and the position before it is wrapped, so it must come before the
  // lines below.
  const std::vector<Clip::Event> passed =
      PassedMarks(clip.events, state.time, position, std::exchange(isFirstStep_, false),
                  repeats ? clip.length : 0);
  state.time = position;
  if (repeats && (position < 0 || position >= clip.length)) {
    // With length 2.5, position 6 becomes 1 and -0.5 becomes 2; floor makes it right backwards
    // too.
    state.time -= std::floor(position / clip.length) * clip.length;
    launchPosition_ = state.time;
    launchTime_ = now;
  }
  const std::string callback = "event of clip " + clip.name;
  const float shown = state.time;
  // Stops before anything is shown or sent, so that a hook or event can call Play again without
  // being undone here. Stop sets the time to 0, which is why the shown time was copied.
  if (isOver) Stop();
  // From here on state is not used, as hooks can make states_ grow; the passed events are copies.
  Show(state.clip, state.targets, shown);
  for (const Clip::Event& event : passed) {
    // Hooks or an earlier event may have destroyed this player; the remaining events are then
    // dropped.
    if (IsDestroyed()) return;
    Guarded(callback, &Owner(),
            [&] { Send(Owner(), event.operation, event.argument, Receiver::Required); });
  }
}

void ClipPlayer::Register() {
  Registry::Class<ClipPlayer, Component>("ClipPlayer")
      .ForScripts()
      .Fields<&ClipPlayer::clips, &ClipPlayer::defaultClip, &ClipPlayer::playAutomatically>()
      .Property<&ClipPlayer::IsPlaying>("isPlaying")
      .Operation<Taking<>(&ClipPlayer::Play)>("Play")
      .Operation<Taking<std::string_view>(&ClipPlayer::Play)>("Play")
      .Operations<&ClipPlayer::Stop>();
}

}  // namespace engine
