/*
 * Runs work on a few threads and calls its done function on the thread that calls Deliver. A task
 * goes from the waiting queue, through one run, to the ended queue, with its exception if it
 * threw. One mutex guards both queues and the count of open tasks. Without threads, Deliver runs
 * the waiting tasks itself.
 */
#include "engine/stream/Pool.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/frame/Callback.h"

namespace engine {
namespace {

struct Task {
  std::function<void()> work;
  std::function<void(std::exception_ptr)> done;
  std::exception_ptr error;
};

class Workers {
 public:
  ~Workers() { Stop(); }

  // Each thread ends after the task that it has. Tasks that wait are left for TakeEnded.
  void Stop() {
    {
      std::lock_guard lock(mutex_);
      ending_ = true;
    }
    wake_.notify_all();
    for (std::thread& thread : std::exchange(threads_, {})) thread.join();
    // The threads are joined by now. Cleared, the flag lets a later Add start threads that stay.
    ending_ = false;
  }

  void Add(Task task) {
    if (useThreads && threads_.empty()) Start();
    {
      std::lock_guard lock(mutex_);
      waiting_.push_back(std::move(task));
      ++open_;
    }
    wake_.notify_one();
  }

  std::deque<Task> TakeEnded() {
    std::unique_lock lock(mutex_);
    if (threads_.empty()) {
      // The count is taken first: work that adds work leaves that for the next call, so this loop
      // ends.
      for (size_t count = waiting_.size(); count > 0; --count) RunFirst(lock);
    }
    return std::exchange(ended_, {});
  }

  bool WaitForAll() {
    std::unique_lock lock(mutex_);
    idle_.wait(lock, [this] { return open_ == 0 || threads_.empty(); });
    // Without threads nothing is waited for, and open tasks alone give true: the Deliver that
    // follows in Finish runs them.
    return !ended_.empty() || open_ > 0;
  }

  bool useThreads = true;  // main thread only

 private:
  void Start() {
    // 0 means that the number is not known and gives 2 threads; 16 gives 8.
    unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);
    for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { Work(); });
  }

  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      wake_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
      if (ending_) return;
      RunFirst(lock);
    }
  }

  // Takes the lock held and gives it back held, but frees it during the work, so that tasks can be
  // added and taken meanwhile.
  void RunFirst(std::unique_lock<std::mutex>& lock) {
    Task task = std::move(waiting_.front());
    waiting_.pop_front();
    lock.unlock();
    try {
      task.work();
    } catch (...) {
      task.error = std::current_exception();
    }
    lock.lock();
    ended_.push_back(std::move(task));
    if (--open_ == 0) idle_.notify_all();
  }

  std::mutex mutex_;
  std::condition_variable wake_;
  std::condition_variable idle_;
  std::deque<Task> waiting_;
  std::deque<Task> ended_;
  int open_ = 0;
  bool ending_ = false;
  std::vector<std::thread> threads_;
};

Workers& TheWorkers() {
  static Workers workers;
  return workers;
}

}  // namespace

void Pool::Run(std::function<void()> work, std::function<void(std::exception_ptr)> done) {
  TheWorkers().Add({std::move(work), std::move(done), nullptr});
}

void Pool::UseThreads(bool threads) {
  TheWorkers().useThreads = threads;
  if (!threads) TheWorkers().Stop();
}

void Pool::Deliver() {
  for (Task& task : TheWorkers().TakeEnded()) {
    Guarded("pool work", nullptr, [&] { task.done(task.error); });
  }
}

void Pool::Finish() {
  while (TheWorkers().WaitForAll()) Deliver();
}

}  // namespace engine
