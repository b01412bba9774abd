#pragma once

// Objects of the tree, one by one, read while the loop goes: it sees what has changed in between.
// Every loop starts anew.

#include <functional>
#include <iterator>
#include <utility>

#include "engine/object/SceneObject.h"

class ObjectSequence {
 public:
  using Next = std::function<engine::SceneObject*()>;  // null at the end

  class Iterator {
   public:
    explicit Iterator(Next next) : next_(std::move(next)), object_(next_()) {}
    engine::SceneObject* operator*() const { return object_; }
    Iterator& operator++() {
      object_ = next_();
      return *this;
    }
    friend bool operator==(const Iterator& it, std::default_sentinel_t) { return !it.object_; }

   private:
    Next next_;
    engine::SceneObject* object_;
  };

  explicit ObjectSequence(std::function<Next()> start) : start_(std::move(start)) {}
  Iterator begin() const { return Iterator(start_()); }
  std::default_sentinel_t end() const { return {}; }

 private:
  std::function<Next()> start_;
};
