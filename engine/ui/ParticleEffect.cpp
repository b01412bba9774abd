/*
 * Sends particles out, moves them and draws them as one list of quads. Play starts a round; from
 * then on OnMotionStep ages and moves the living ones through Fly, and then lets Send add new ones
 * according to the delay, the burst and the rate. Particles are kept in the object's own space,
 * and PlacementOf turns them into world placements when Draw asks, so a moving object takes its
 * particles along. Sending and flying end separately: isSending_ may be off while particles_ still
 * empties.
 */
#include "engine/ui/ParticleEffect.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/object/Registry.h"
#include "engine/screen/Area.h"
#include "engine/system/Clock.h"
#include "engine/system/GeneralRandom.h"

namespace engine {

namespace {

// Send stops at this number, and what did not fit is dropped, not made up for later.
constexpr size_t kMostParticles = 2000;
constexpr float kRadiansOfADegree = std::numbers::pi_v<float> / 180;

// Positive degrees turn counterclockwise with y upward: {1, 0} by 90 becomes {0, 1}.
Vector2 Turned(Vector2 way, float degrees) {
  const float cosine = std::cos(degrees * kRadiansOfADegree);
  const float sine = std::sin(degrees * kRadiansOfADegree);
  return {way.x * cosine - way.y * sine, way.x * sine + way.y * cosine};
}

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
  // The fraction in due_ goes as well, so that a restart does not inherit part of a particle.
  time_ = due_ = 0;
  waits_ = delay;
  // With a delay, OnMotionStep sends this first burst once waits_ has run out.
  if (waits_ <= 0) Send(burst);
}

// OnMotionStep goes on while particles are left, so they still age and vanish.
void ParticleEffect::Stop() { isSending_ = false; }

// Builds a new material around the same texture. Whoever kept the earlier one from GetMaterial
// still holds that, unchanged.
void ParticleEffect::SetAdditive(bool isAdditive) {
  const auto kind = isAdditive ? Material::Kind::Additive : Material::Kind::Plain;
  material_ = std::make_shared<Material>(GetTexture(), kind);
}

void ParticleEffect::Send(int count) {
  const auto around = [](float width) { return GeneralRandom::Range(-width / 2, width / 2); };
  for (int i = 0; i < count && particles_.size() < kMostParticles; ++i) {
    // The middle of the i-th of `count` equal slots, between -0.5 and 0.5. Four particles get
    // -0.375, -0.125, 0.125 and 0.375; with direction 90 and spread 360 they head for -45, 45, 135
    // and 225 degrees, so no two share a heading on a full circle. A single particle gets 0 and
    // goes exactly along `direction`.
    const float step = (static_cast<float>(i) + 0.5f) / static_cast<float>(count) - 0.5f;
    const float heading = direction + (isEven ? step * spread : around(spread));
    const Vector2 way = Turned({1, 0}, heading);
    const Vector2 start = way * radius + Vector2{around(area.x), around(area.y)};
    // Speed and size draw their chance separately, so a slow particle need not be small. A variety
    // of 0.25 leaves between 0.75 and 1 of each.
    const Vector2 velocity = way * (speed * (1 - GeneralRandom::Range(0.0f, variety)));
    const float size = 1 - GeneralRandom::Range(0.0f, variety);
    particles_.push_back({start, velocity, 0, heading, turn + around(turnSpread), size});
  }
}

void ParticleEffect::Fly(float seconds) {
  // The share of the speed that drag leaves: drag 2 for half a second gives exp2(-1), a half.
  // Shares of successive frames multiply, so the frame rate does not change the effect of drag.
  const float kept = std::exp2(-drag * seconds);
  for (Particle& particle : particles_) {
    particle.age += seconds;
    particle.velocity = particle.velocity * kept + force * seconds;
    particle.position = particle.position + particle.velocity * seconds;
    // At rest there is no direction to take, and atan2 of two zeros would turn the picture to 0
    // degrees; so it keeps its last heading.
    if (facesWay && particle.velocity.Length() > 0) {
      particle.heading = std::atan2(particle.velocity.y, particle.velocity.x) / kRadiansOfADegree;
    }
  }
  std::erase_if(particles_, [&](const Particle& particle) { return particle.age >= lifetime; });
}

void ParticleEffect::OnMotionStep() {
  if (!IsPlaying()) return;
  const float seconds = Clock::DeltaTime();
  // Flying comes before sending, so a new particle is first drawn at age 0 and at its start.
  Fly(seconds);
  if (!isSending_) return;
  if (waits_ > 0) {
    waits_ -= seconds;
    if (waits_ <= 0) Send(burst);
    return;
  }
  // Carries fractions from frame to frame. At 20 per second and frames of 0.016 seconds it grows
  // by 0.32: the fourth frame reaches 1.28, sends one and keeps 0.28.
  due_ += perSecond * seconds;
  const float whole = std::floor(due_);
  due_ -= whole;
  Send(static_cast<int>(whole));
  time_ += seconds;
  if (time_ < duration) return;
  isSending_ = loops;
  if (!loops) return;
  // What the round ran over its duration is dropped; the next one counts from zero.
  time_ = 0;
  Send(burst);
}

// Of its picture, a square around the origin whose side is 1.
Placement ParticleEffect::PlacementOf(const Particle& particle, float life) const {
  const float orbited = orbit * particle.age;
  // The orbit is applied to the place for drawing and not stored, so velocity and force in Fly
  // work in unturned axes.
  const Vector2 place = Turned(particle.position, orbited);
  const float size = Lerp(startSize, endSize, Bend(sizeCurve, life)) * particle.size;
  // A picture's top points to 90 degrees when it is not turned, hence the 90 taken off: a particle
  // that flies straight up keeps its picture upright.
  const float angle =
      particle.turn + spin * particle.age + (facesWay ? particle.heading + orbited - 90 : 0);
  const Placement& world = Owner().WorldPlacement();
  // Turns and scales one side of the picture, then expresses it in the object's world columns, so
  // the object's own turn and scale count too. The stretch is already in `upright`, and so follows
  // the picture's sides, not the screen's.
  const auto side = [&](Vector2 upright) {
    const Vector2 turned = Turned(upright, angle) * size;
    return world.columnX * turned.x + world.columnY * turned.y;
  };
  Placement own = world;
  // Flattening moves the places together but leaves the pictures their shape. At 1 they lie on one
  // line.
  own.origin = world.Point({place.x, place.y * (1 - flatness), 0});
  own.columnX = side({stretch.x, 0});
  own.columnY = side({0, stretch.y});
  return own;
}

// Gives the material its texture, and returns the part of that which is shown.
Rect ParticleEffect::TakePicture() {
  // Without an atlas, the whole of the texture that the material already has.
  if (!atlas) return {0, 0, 1, 1};
  const AtlasSprite* sprite = atlas->Find(spriteName);
  if (!sprite) return {};
  // Done at each drawing, so this replaces a texture given through SetTexture.
  SetTexture(atlas->GetTexture());
  return atlas->TextureRect({static_cast<float>(sprite->x), static_cast<float>(sprite->y),
                             static_cast<float>(sprite->width),
                             static_cast<float>(sprite->height)});
}

void ParticleEffect::Draw(DrawList& list, const View& view) {
  if (particles_.empty()) return;
  const Rect picture = TakePicture();
  // No width means that the atlas lacks the sprite, and then nothing is drawn.
  if (picture.width == 0) return;
  const auto* above = followsPanel ? Owner().GetInParents<Area>() : nullptr;
  const float shared = above ? above->FinalAlpha() : 1;
  std::vector<Vertex> quads;
  quads.reserve(particles_.size() * 4);
  for (const Particle& particle : particles_) {
    const float life = lifetime > 0 ? particle.age / lifetime : 1;
    // The smallest of the two fades and 1 counts. With fadeIn 0.2 a life of 0.1 gives a half; with
    // fadeOut 0.5 so does a life of 0.75. A fade of 0 is left out, which also avoids dividing by
    // it.
    const float alpha =
        std::min({1.0f, fadeIn > 0 ? life / fadeIn : 1, fadeOut > 0 ? (1 - life) / fadeOut : 1});
    // The square has side 1 around its origin, so size and stretch in the placement are its
    // measures in units.
    const auto quad = Quad(PlacementOf(particle, life), {-0.5f, -0.5f, 1, 1}, picture,
                           ToColour32(startColour * Colour{1, 1, 1, alpha * shared}));
    quads.insert(quads.end(), quad.begin(), quad.end());
  }
  material_->Draw(list, quads, view);
}

void ParticleEffect::Register() {
  // The blending and the texture live in the material, so they are registered as properties with
  // accessors, not as fields.
  Registry::Class<ParticleEffect, Drawable>("ParticleEffect")
      .Fields<&ParticleEffect::duration, &ParticleEffect::loops,
              &ParticleEffect::playsAutomatically, &ParticleEffect::perSecond,
              &ParticleEffect::burst, &ParticleEffect::lifetime, &ParticleEffect::speed,
              &ParticleEffect::direction, &ParticleEffect::spread, &ParticleEffect::force,
              &ParticleEffect::startSize, &ParticleEffect::endSize, &ParticleEffect::startColour,
              &ParticleEffect::delay, &ParticleEffect::isEven, &ParticleEffect::radius,
              &ParticleEffect::area, &ParticleEffect::drag, &ParticleEffect::orbit,
              &ParticleEffect::flatness, &ParticleEffect::variety, &ParticleEffect::sizeCurve,
              &ParticleEffect::stretch, &ParticleEffect::turn, &ParticleEffect::turnSpread,
              &ParticleEffect::spin, &ParticleEffect::facesWay, &ParticleEffect::fadeIn,
              &ParticleEffect::fadeOut, &ParticleEffect::atlas, &ParticleEffect::spriteName,
              &ParticleEffect::followsPanel>()
      .Property<&ParticleEffect::IsAdditive, &ParticleEffect::SetAdditive>("isAdditive")
      .Property<&ParticleEffect::GetTexture, &ParticleEffect::SetTexture>("texture")
      .Operations<&ParticleEffect::Play, &ParticleEffect::Stop>();
}

}  // namespace engine
