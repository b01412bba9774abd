#pragma once

#include <vector>

#include "engine/ui/Drawable.h"

namespace engine {

// Sends out small pictures that fly, fade and vanish. It runs on game time and moves with its
// object.
class ParticleEffect : public Drawable {
 public:
  float duration = 1;  // of sending them out
  bool loops = true;
  bool playsAutomatically = true;  // whenever the object is shown
  float perSecond = 20;
  int burst = 0;  // at once, at the start of each round
  float lifetime = 1;
  float speed = 100;                   // away from the middle, units per second
  float direction = 90, spread = 360;  // degrees; 90 is up
  Vector2 force;                       // units per second, gained each second
  float startSize = 20, endSize = 0;
  Colour startColour;  // the alpha fades to 0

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
    float age;
  };
  void Send(int count);

  std::shared_ptr<Material> material_ =
      std::make_shared<Material>(nullptr, Material::Kind::Additive);
  std::vector<Particle> particles_;
  bool isSending_ = false;
  float time_ = 0;  // of this round
  float due_ = 0;   // particles, the started one included
};

}  // namespace engine
