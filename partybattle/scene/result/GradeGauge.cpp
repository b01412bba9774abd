/*
 * Splits a change of points into gauge movements, one for each grade passed, and works out the
 * text and the covered share of the gauge. All of it rests on the promote and demote points in the
 * grade table.
 */
#include "partybattle/scene/result/GradeGauge.h"

#include <algorithm>

#include "masterdata/tables/meta/PvpGrade.h"

namespace {

// A grade whose promote point reaches this has no goal: Text leaves it out and Cover returns 0.
constexpr int kEndlessGrade = 10000;  // as its promote point
constexpr size_t kMostSegments = 64;

int Top(int grade) { return Master::PvpGrade::At(grade)->PromotePoint; }
int Bottom(int grade) { return Master::PvpGrade::At(grade)->DepromotePoint; }

}  // namespace

std::vector<GradeGauge::Segment> GradeGauge::Segments(int oldGrade, int oldPoint, int newGrade,
                                                      int newPoint) {
  if (oldGrade == newGrade) return {{oldPoint, newPoint, oldGrade}};
  const bool rises = oldGrade < newGrade;
  std::vector<Segment> segments;
  // Rising from grade 2 at 30 to grade 4 at 10, with tops of 100, gives 30 to 100, 0 to 100 and 0
  // to 10. The limit keeps one place free for the final grade.
  for (int grade = oldGrade; grade != newGrade && segments.size() + 1 < kMostSegments;
       grade += rises ? 1 : -1) {
    segments.push_back(
        {grade == oldGrade ? oldPoint : 0, rises ? Top(grade) : Bottom(grade), grade});
  }
  segments.push_back({rises ? 0 : Top(newGrade), newPoint, newGrade});
  return segments;
}

std::string GradeGauge::Text(int point, int grade) {
  const std::string goal = Top(grade) < kEndlessGrade ? "/" + std::to_string(Top(grade)) : "";
  return std::to_string(point) + goal;
}

float GradeGauge::Cover(int point, int grade) {
  if (Top(grade) >= kEndlessGrade) return 0;
  const float top = float(Top(grade));
  // Where nobody is demoted, 0 points stand in the middle all the same.
  const float bottom = Bottom(grade) != 0 ? float(Bottom(grade)) : -top;
  if (top <= bottom) return 1;
  // With top 100 and bottom -100, 0 points cover 0.5 and 50 points cover 0.25. The line above
  // keeps the divisor over zero.
  return std::clamp(1 - (float(point) - bottom) / (top - bottom), 0.0f, 1.0f);
}
