/*
 * Moves a model's shapes into a named pose and leaves out those whose moods do not match. Posed
 * finds the pose's block, has a short-lived Pose read it into motions by part name, then asks it
 * of each shape whether it shows and which transform goes in front of its place. The model itself
 * is not changed, so it can serve many poses.
 */
#include "Pose.h"

namespace Figures {

namespace {

class Pose {
 public:
  explicit Pose(const Model& model) : model_(model) {}

  void Read(const Block& block) {
    for (const Line& line : block.lines) {
      Words words(line);
      const std::string& subject = words.Word();
      if (subject == "mood") {
        while (!words.AtEnd()) moods_.insert(words.Word());
        continue;
      }
      Transform move, turn, stretch;
      while (!words.AtEnd()) {
        if (words.Take("move")) {
          move = Transform::Move(words.Triple());
        } else if (words.Take("turn")) {
          turn = Transform::Turn(words.Triple());
        } else if (words.Take("size")) {
          stretch = Transform::Scale(words.Triple());
        } else {
          words.End();
        }
      }
      // Whatever the order of the words, size acts first, then turn, then move; a second line for
      // the same part replaces the first.
      motions_[subject] = move * turn * stretch;
    }
  }

  bool Shows(const Shape& shape) const {
    const auto isMood = [&](const std::string& mood) { return moods_.contains(mood); };
    return std::ranges::all_of(shape.when, isMood) && std::ranges::none_of(shape.unless, isMood);
  }

  // A hand goes with its arm. Legs stay on the ground when the body leans; all else goes with it.
  Transform Of(const Shape& shape) const {
    // The body gets no motion here, since the last line applies it and it would count twice.
    Transform own = shape.part == "body" ? Transform() : Motion(shape.part, shape.side);
    if (shape.part == "hand") own = Motion("arm", shape.side) * own;
    return Motion("all", 0) * (shape.part.ends_with("leg") ? own : Motion("body", 0) * own);
  }

 private:
  // Motions are written for the left one of a pair, and mirrored for the right.
  Transform Motion(const std::string& part, int side) const {
    const auto known = model_.pivots.find(part);
    const Vec pivot = known == model_.pivots.end() ? Vec() : known->second;
    const bool isPair = pivot.x > 0.5f, isRight = isPair && side < 0;
    // For a pair, a line for one side wins over the line for both.
    auto motion = isPair ? motions_.find((isRight ? "right-" : "left-") + part) : motions_.end();
    if (motion == motions_.end()) motion = motions_.find(part);
    if (motion == motions_.end()) return {};
    const Transform mirror = Transform::Scale({isRight ? -1.f : 1.f, 1, 1});
    // For a right arm with its pivot at x = 5, a point at -5 is mirrored to 5, shifted to 0,
    // moved, and then shifted and mirrored back.
    return mirror * Transform::Move(pivot) * motion->second * Transform::Move(pivot * -1) * mirror;
  }

  const Model& model_;
  std::map<std::string, Transform> motions_;
  std::set<std::string> moods_;
};

}  // namespace

std::vector<Shape> Posed(const Model& model, const std::string& name, Library& library,
                         const Line& asker) {
  Pose pose(model);
  // With no name nothing moves, and shapes that need a mood stay out.
  if (!name.empty()) {
    const Block* own = library.Find("pose", model.gait + "-" + name);
    pose.Read(own ? *own : library.Get("pose", name, asker));
  }
  std::vector<Shape> shapes;
  for (const Shape& shape : model.shapes) {
    if (pose.Shows(shape)) shapes.emplace_back(shape).place = pose.Of(shape) * shape.place;
  }
  return shapes;
}

}  // namespace Figures
