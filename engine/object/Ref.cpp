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
  if (IsDestroyed()) return;
  place_->Release();
  if (!bound_) return;
  const auto all = std::move(bound_);
  for (const std::weak_ptr<Bound>& one : *all) {
    if (const auto bound = one.lock()) bound->End();
  }
}

void Object::Bind(const std::shared_ptr<Bound>& bound) {
  if (IsDestroyed()) return bound->End();
  if (!bound_) bound_ = std::make_unique<std::vector<std::weak_ptr<Bound>>>();
  // Before the list grows, it drops what has ended by itself.
  if (bound_->size() == bound_->capacity()) {
    std::erase_if(*bound_, [](const std::weak_ptr<Bound>& one) { return one.expired(); });
  }
  bound_->push_back(bound);
}

}  // namespace engine
