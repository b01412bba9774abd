#pragma once

// The result of a cleared run that the player has put off, since the server did not take it. The
// run's save keeps it, and sends it when the run is resumed. Home does not delete that save, and
// resumes it before the next departure: the server knows only the newest run.
class UnsentResult {
 public:
  static void PutOff();
  static bool IsWaiting();
  static bool TakeUp();  // the run is resumed; answers whether it was waiting
};
