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
    int place = Count() - 1;
    while (place != 0) {
      const int parent = (place - 1) / 2;
      if (!less_(InnerList[place], InnerList[parent])) break;
      std::swap(InnerList[place], InnerList[parent]);
      place = parent;
    }
    return place;
  }

  // There must be an item.
  T Pop() {
    std::swap(InnerList.front(), InnerList.back());
    T least = std::move(InnerList.back());
    InnerList.pop_back();
    for (int place = 0;;) {
      int next = place;
      for (const int child : {2 * place + 1, 2 * place + 2}) {
        if (child < Count() && less_(InnerList[child], InnerList[next])) next = child;
      }
      if (next == place) return least;
      std::swap(InnerList[place], InnerList[next]);
      place = next;
    }
  }

 private:
  std::vector<T> InnerList;
  [[no_unique_address]] Less less_;
};

}  // namespace RogueLib::Algorithm::AStar
