#include "engine/object/Ref.h"

#include <deque>
#include <mutex>
#include <vector>

namespace engine {
namespace {

// Objects of the scene come from the main thread, loaded resources also from pool threads.
struct Places {
  std::mutex mutex;
  std::deque<LifePlace> all;
  std::vector<LifePlace*> free;
  uint64_t lastNumber = 1;
};

Places& ThePlaces() {
  static Places* places = new Places;  // outlives every static reference
  return *places;
}

}  // namespace

LifePlace LifePlace::nothing{nullptr, 1};

LifePlace* LifePlace::Take(Object* object) {
  Places& places = ThePlaces();
  std::lock_guard lock(places.mutex);
  if (places.free.empty()) {
    places.free.push_back(&places.all.emplace_back());
  }
  LifePlace* place = places.free.back();
  places.free.pop_back();
  *place = {object, ++places.lastNumber};
  return place;
}

void LifePlace::Release() {
  Places& places = ThePlaces();
  std::lock_guard lock(places.mutex);
  *this = {nullptr, 0};
  places.free.push_back(this);
}

Object::~Object() { EndLife(); }

void Object::EndLife() {
  if (!IsDestroyed()) place_->Release();
}

}  // namespace engine
