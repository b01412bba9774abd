#pragma once

// Plays clips on its object and those below it.
//
//   auto& player = *panel->Get<ClipPlayer>();
//   player.Play("AnimationGacha10");
//   co_await Until([=] { return !player->IsPlaying(); });   // with a Ref<ClipPlayer>
//
// Every event of a clip whose time has passed is called, once and in order, however long a frame
// was. While the object is hidden, its clip stands still.

#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Clip.h"
#include "engine/object/SceneObject.h"

namespace engine {

class ClipPlayer : public Component {
 public:
  std::vector<std::shared_ptr<const Clip>> clips;
  std::shared_ptr<const Clip> defaultClip;
  bool playAutomatically = true;  // the default clip, whenever the object is shown

  // Plays from where that clip stands: its start, or where Seek has put it. One that is playing
  // goes on, any other one stops. A name that is not there stops all.
  void Play(std::string_view name);
  void Play();                                 // the default clip
  void Stop();                                 // and back to the start
  bool IsPlaying() const { return playing_; }  // from the call of Play on

  // Of one clip, also while it plays. A missing one has length 0.
  float Length(std::string_view name);
  void Seek(std::string_view name, float time);
  void SetSpeed(std::string_view name, float speed);  // below 0: backwards
  void SetSpeed(float speed);                         // of all clips
  // Shows at once what the present clip has at its time.
  void Sample();

  void OnEnable() override;
  void OnDisable() override;
  void OnMotionStep() override;
  void OnLateFrame() override;

  static void Register();

 private:
  using Targets = std::vector<Reference>;  // one for each track; none where the object lacks it
  // A clip as this player has it.
  struct State {
    std::shared_ptr<const Clip> clip;
    float time = 0;  // of what shows
    float speed = 1;
    std::shared_ptr<const Targets> targets;
  };

  State* Find(std::string_view name);
  State& StateOf(const std::shared_ptr<const Clip>& clip);
  State& Current() { return states_[current_]; }
  void Play(State& state);
  void Launch(float position);
  void FindTargets(State& state);
  static void Show(std::shared_ptr<const Clip> clip, std::shared_ptr<const Targets> targets,
                   float time);

  std::vector<State> states_;
  size_t current_ = 0;
  bool playing_ = false;
  bool chosen_ = false;  // by Play, while hidden: the default clip gives way
  bool isFirstStep_ = false;
  float launchTime_ = 0;  // the clip stood at launchPosition_ then; hidden time is left out
  float launchPosition_ = 0;
  float heldSince_ = 0;
};

}  // namespace engine
