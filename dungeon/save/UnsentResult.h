#pragma once

// The result of a cleared run that the player has put off, since the server did not take it. The
// run's save keeps it, and sends it when the run is resumed. Home does not delete that save, and
// resumes it before the next departure: the server knows only the newest run.
class UnsentResult {
 public:
  static void PutOff(int dungeonId);
  static bool IsWaiting();

  // The dungeon scene opens. Unless the player departs on a new run, it resumes the one that was
  // waiting, in its own dungeon. Returns whether one was.
  static bool TakeUp(bool isDeparture);
};
