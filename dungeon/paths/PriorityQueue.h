#pragma once

#include <functional>
#include <utility>
#include <vector>

namespace RogueLib::Algorithm::AStar {

// A binary heap with the least item on top. It is our own because routes depend on which of several
// equal items comes out first, and the standard library leaves that open.
template <class T, class Less = std::less<T>>
class PriorityQueue {
 public:
  int Count() const { return static_cast<int>(InnerList.size()); }
  const std::vector<T>& Items() const { return InnerList; }  // in the order of the heap
  T Peek() const { return InnerList.empty() ? T{} : InnerList.front(); }
  void Clear() { InnerList.clear(); }

  // Returns where the item came to rest.
  int Push(T item) {
    InnerList.push_back(std::move(item));
    return Rise(Count() - 1);
  }

  // There must be an item.
  T Pop() {
    std::swap(InnerList.front(), InnerList.back());
    T least = std::move(InnerList.back());
    InnerList.pop_back();
    Sink(0);
    return least;
  }

  // Another item in a place of the heap, and the order restored after such a change.
  void Set(int place, T item) {
    InnerList.at(place) = std::move(item);
    Update(place);
  }
  void Update(int place) {
    if (Rise(place) == place) Sink(place);
  }

 private:
  int Rise(int place) {
    while (place != 0) {
      const int parent = (place - 1) / 2;
      if (!less_(InnerList[place], InnerList[parent])) break;
      std::swap(InnerList[place], InnerList[parent]);
      place = parent;
    }
    return place;
  }

  void Sink(int place) {
    while (true) {
      int next = place;
      for (const int child : {2 * place + 1, 2 * place + 2}) {
        if (child < Count() && less_(InnerList[child], InnerList[next])) next = child;
      }
      if (next == place) return;
      std::swap(InnerList[place], InnerList[next]);
      place = next;
    }
  }

  std::vector<T> InnerList;
  [[no_unique_address]] Less less_;
};

}  // namespace RogueLib::Algorithm::AStar
