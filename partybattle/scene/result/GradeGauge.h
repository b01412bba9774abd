#pragma once

#include <string>
#include <vector>

// How the points of a duel run over the bar of the result: once for each grade that they touch.
struct GradeGauge {
  struct Segment {
    int fromPoint;
    int toPoint;
    int nowGrade;
    bool operator==(const Segment&) const = default;
  };

  static std::vector<Segment> Segments(int oldGrade, int oldPoint, int newGrade, int newPoint);
  static std::string Text(int point, int grade);
  // The part of the bar that is still covered. The highest grade has nothing left to reach.
  static float Cover(int point, int grade);
};
