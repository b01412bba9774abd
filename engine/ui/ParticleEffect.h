#pragma once

#include <string>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/screen/Drawable.h"
#include "engine/ui/Atlas.h"

namespace engine {

// Sends out small pictures that fly, fade and vanish. It runs on game time and moves with its
// object. One that stands still and grows is a ring or a flash: all effects are made of these.
class ParticleEffect : public Drawable {
 public:
  // --- when ---
  float delay = 0;
  float duration = 1;  // of sending them out
  bool loops = true;
  bool playsAutomatically = true;  // whenever the object is shown
  float perSecond = 20;
  int burst = 0;  // at once, at the start of each round
  float lifetime = 1;

  // --- their way ---
  float speed = 100;                   // away from the middle, units per second
  float direction = 90, spread = 360;  // degrees; 90 is up
  Vector2 force;                       // units per second, gained each second
  bool isEven = false;                 // a burst is spread in equal steps, not by chance
  float radius = 0;                    // how far along their direction they start
  Vector2 area;                        // and anywhere in a rectangle of this size around that
  float drag = 0;                      // how often in a second their speed halves
  float orbit = 0;                     // around the middle, degrees per second
  float flatness = 0;                  // towards 1, their ways are seen more from the side
  float variety = 0;                   // each one is slower and smaller by up to this part

  // --- their look ---
  float startSize = 20, endSize = 0;
  Curve sizeCurve = Curve::Linear;
  Vector2 stretch{1, 1};
  float turn = 0, turnSpread = 0, spin = 0;  // degrees; spin per second
  bool facesWay = false;                     // the top of the picture points where it flies
  Colour startColour;
  float fadeIn = 0, fadeOut = 1;  // parts of the lifetime

  // A sprite of an atlas goes before the texture.
  Ref<Atlas> atlas;
  std::string spriteName;
  bool IsAdditive() const { return material_->GetKind() == Material::Kind::Additive; }
  void SetAdditive(bool isAdditive);

  std::shared_ptr<Texture> GetTexture() const { return material_->GetTexture(); }
  void SetTexture(std::shared_ptr<Texture> texture) { material_->SetTexture(std::move(texture)); }
  std::shared_ptr<Material> GetMaterial() const override { return material_; }

  void Play();  // from the start
  void Stop();  // those that fly, fly on
  // Until the last one has vanished.
  bool IsPlaying() const { return isSending_ || !particles_.empty(); }

  void OnEnable() override;
  void OnDisable() override;
  void OnMotionStep() override;
  void Draw(DrawList& list, const View& view) override;

  static void Register();

 private:
  struct Particle {
    Vector2 position, velocity;
    float age, heading, turn, size;
  };
  void Send(int count);
  void Fly(float seconds);
  Placement PlacementOf(const Particle& particle, float life) const;
  Rect TakePicture();

  std::shared_ptr<Material> material_ =
      std::make_shared<Material>(nullptr, Material::Kind::Additive);
  std::vector<Particle> particles_;
  bool isSending_ = false;
  float waits_ = 0;  // what is left of the delay
  float time_ = 0;   // of this round
  float due_ = 0;    // particles, the started one included
};

}  // namespace engine
