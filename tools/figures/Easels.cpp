/*
 * Stores painting orders as jobs that write into atlas sprites, then runs them on several threads
 * that share one counter.
 */
#include "Easels.h"

#include <atomic>
#include <future>
#include <thread>
#include <utility>

namespace Figures {

void Easels::Order(Atlas& atlas, std::vector<std::string> names, std::function<Picture()> paint) {
  // The job keeps an index, since sprites may move in memory when more are added.
  orders_.push_back([&atlas, index = atlas.sprites.size(), paint = std::move(paint)] {
    atlas.sprites[index].picture = paint();
  });
  atlas.sprites.emplace_back().names = std::move(names);
}

void Easels::PaintAll() {
  const auto orders = std::exchange(orders_, {});
  std::atomic<size_t> next = 0;
  const auto work = [&] {
    for (size_t i = next++; i < orders.size(); i = next++) orders[i]();
  };
  std::vector<std::future<void>> painters(std::max(1u, std::thread::hardware_concurrency()));
  for (auto& painter : painters) painter = std::async(std::launch::async, work);
  // get() rethrows what a paint function threw in its thread.
  for (auto& painter : painters) painter.get();
}

}  // namespace Figures
