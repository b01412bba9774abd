#pragma once

// A few threads for long work that touches nothing of the engine: decoding, decompressing, reading
// tables. What comes of it is told on the main thread. Streams (Stream::OnPool) are the usual way
// here.

#include <exception>
#include <functional>

namespace engine {

class Pool {
 public:
  // Runs `work` on a pool thread, then `done` on the main thread, with the exception that ended the
  // work, if any. Both are destroyed on the main thread.
  static void Run(std::function<void()> work, std::function<void(std::exception_ptr)> done);

  // Calls `done` of all work that has ended. A service of the frame's step Results.
  static void Deliver();

  // Tests, and runs that must go the same way each time: without threads, the work is done inside
  // Deliver, in its order.
  static void UseThreads(bool threads);

  // Waits until nothing is left to do, and delivers it. For tests and for the end of the program.
  static void Finish();
};

}  // namespace engine
