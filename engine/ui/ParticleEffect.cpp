#include "engine/ui/ParticleEffect.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/GeneralRandom.h"

namespace engine {

namespace {

constexpr size_t kMostParticles = 2000;

}  // namespace

void ParticleEffect::OnEnable() {
  if (playsAutomatically) Play();
}

void ParticleEffect::OnDisable() {
  isSending_ = false;
  particles_.clear();
}

void ParticleEffect::Play() {
  particles_.clear();
  isSending_ = true;
  time_ = due_ = 0;
  Send(burst);
}

void ParticleEffect::Stop() { isSending_ = false; }

void ParticleEffect::Send(int count) {
  for (int i = 0; i < count && particles_.size() < kMostParticles; ++i) {
    const float degrees = direction + GeneralRandom::Range(-spread / 2, spread / 2);
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    particles_.push_back({{}, Vector2{std::cos(angle), std::sin(angle)} * speed, 0});
  }
}

void ParticleEffect::OnMotionStep() {
  if (!IsPlaying()) return;
  const float seconds = Clock::DeltaTime();
  for (Particle& particle : particles_) {
    particle.age += seconds;
    particle.velocity = particle.velocity + force * seconds;
    particle.position = particle.position + particle.velocity * seconds;
  }
  std::erase_if(particles_, [&](const Particle& particle) { return particle.age >= lifetime; });
  if (!isSending_) return;

  due_ += perSecond * seconds;
  const float whole = std::floor(due_);
  due_ -= whole;
  Send(static_cast<int>(whole));
  time_ += seconds;
  if (time_ < duration) return;
  isSending_ = loops;
  if (!loops) return;
  time_ = 0;
  Send(burst);
}

void ParticleEffect::Draw(DrawList& list, const View& view) {
  if (particles_.empty()) return;
  const Placement& world = Owner().WorldPlacement();
  std::vector<Vertex> quads;
  quads.reserve(particles_.size() * 4);
  for (const Particle& particle : particles_) {
    const float age = lifetime > 0 ? particle.age / lifetime : 1;
    const float half = Lerp(startSize, endSize, age) * 0.5f;
    const Colour32 colour = ToColour32(startColour * Colour{1, 1, 1, 1 - age});
    for (const Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}}) {
      const Vector3 point = world.Point({particle.position.x + (corner.x * 2 - 1) * half,
                                         particle.position.y + (corner.y * 2 - 1) * half, 0});
      quads.push_back({{point.x, point.y}, corner, colour});
    }
  }
  material_->Draw(list, quads, view);
}

void ParticleEffect::Register() {
  Registry::Class<ParticleEffect, Drawable>("ParticleEffect")
      .Field("duration", &ParticleEffect::duration)
      .Field("loops", &ParticleEffect::loops)
      .Field("playsAutomatically", &ParticleEffect::playsAutomatically)
      .Field("perSecond", &ParticleEffect::perSecond)
      .Field("burst", &ParticleEffect::burst)
      .Field("lifetime", &ParticleEffect::lifetime)
      .Field("speed", &ParticleEffect::speed)
      .Field("direction", &ParticleEffect::direction)
      .Field("spread", &ParticleEffect::spread)
      .Field("force", &ParticleEffect::force)
      .Field("startSize", &ParticleEffect::startSize)
      .Field("endSize", &ParticleEffect::endSize)
      .Field("startColour", &ParticleEffect::startColour)
      .Property<&ParticleEffect::GetTexture, &ParticleEffect::SetTexture>("texture")
      .Operation<&ParticleEffect::Play>("Play")
      .Operation<&ParticleEffect::Stop>("Stop");
}

}  // namespace engine
