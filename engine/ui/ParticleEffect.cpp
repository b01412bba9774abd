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
    const float size = Lerp(startSize, endSize, age);
    const Vector2 corner = particle.position - Vector2{size, size} * 0.5f;
    const auto quad = Quad(world, {corner.x, corner.y, size, size}, {0, 0, 1, 1},
                           ToColour32(startColour * Colour{1, 1, 1, 1 - age}));
    quads.insert(quads.end(), quad.begin(), quad.end());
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
