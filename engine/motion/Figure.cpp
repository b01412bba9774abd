/*
 * Turns the text of a figure into parts and animations, and works out how the parts stand at a
 * time of an animation. Nested parts are laid out in one list, where a part knows the one above it
 * by index, and tracks point into the same list. As lines are read from top to bottom, a track
 * finds just the parts written before its animation. Errors are gathered line by line and thrown
 * together at the end.
 */
#include "engine/motion/Figure.h"

#include <algorithm>

namespace engine {
namespace {

struct TargetName {
  std::string_view word;
  Figure::Target target;
};
constexpr TargetName kTargets[] = {{"position", Figure::Target::Position},
                                   {"rotation", Figure::Target::Rotation},
                                   {"scale", Figure::Target::Scale},
                                   {"alpha", Figure::Target::Alpha},
                                   {"sprite", Figure::Target::Sprite}};

// The words serve both as keys in a part and after the dot of a track. An unknown word throws,
// which the Try around the line takes up as a problem of that line.
Figure::Target TargetOf(std::string_view word) {
  for (const TargetName& known : kTargets) {
    if (known.word == word) return known.target;
  }
  throw Error("a part has no \"" + std::string(word) + "\"");
}

// What a key or a line of a part says goes into the part in the same way.
void Set(Figure::Part& part, Figure::Target target, const KeyFrames::Key& key) {
  const auto [x, y, z, unused] = key.numbers;
  switch (target) {
    case Figure::Target::Position:
      part.position = {x, y};
      break;
    case Figure::Target::Rotation:
      part.rotation = x;
      break;
    case Figure::Target::Scale:
      part.scale = {x, y};
      break;
    case Figure::Target::Alpha:
      part.alpha = x;
      break;
    case Figure::Target::Sprite:
      part.sprite = key.value.ToText();
      break;
  }
}

class FigureReader {
 public:
  FigureReader(Figure& figure, const std::string& file)
      : figure_(figure), problems_(file), fields_(nullptr, problems_) {}

  void Read(std::string_view text) {
    const OutlineLine top = ReadOutline(text, problems_);
    for (const OutlineLine& line : top.below) {
      // Tried line by line, so that a wrong line does not keep the later ones from being read.
      problems_.Try(line.number, [&] {
        if (std::string_view part = line.After("part"); !part.empty()) {
          ReadPart(part, line, -1);
        } else if (std::string_view animation = line.After("animation"); !animation.empty()) {
          ReadAnimation(animation, line);
        } else {
          throw Error("\"part\" or \"animation\" and a name are needed here");
        }
      });
    }
    problems_.ThrowIfAny();
  }

 private:
  void ReadPart(std::string_view name, const OutlineLine& line, int above) {
    // The part joins the list before the parts below it, so its index is higher than that of the
    // part above it. FigurePlayer::Draw relies on this order.
    const int index = static_cast<int>(figure_.parts.size());
    figure_.parts.push_back({std::string(name), above, {}, {}, 0, {1, 1}, 1});
    for (const OutlineLine& below : line.below) {
      problems_.Try(below.number, [&] {
        if (std::string_view part = below.After("part"); !part.empty()) {
          return ReadPart(part, below, index);
        }
        const Figure::Target target = TargetOf(below.Key());
        KeyFrames::Key key;
        ReadValue(target, below.Value(), key);
        // Goes by index, since a nested part read in between makes the list grow and could leave a
        // reference dangling.
        Set(figure_.parts[index], target, key);
      });
    }
  }

  void ReadValue(Figure::Target target, std::string_view text, KeyFrames::Key& key) const {
    if (target == Figure::Target::Sprite) {
      key.value = fields_.Read<std::string>(text);
    } else if (target == Figure::Target::Scale) {
      const Vector3 scale = fields_.ReadScale(text);
      key.numbers = {scale.x, scale.y, 0, 0};
    } else if (target == Figure::Target::Position) {
      const auto position = fields_.Read<Vector2>(text);
      key.numbers = {position.x, position.y, 0, 0};
    } else {
      key.numbers[0] = fields_.Read<float>(text);
    }
  }

  void ReadAnimation(std::string_view name, const OutlineLine& line) {
    Figure::Animation animation{std::string(name), 0, {}, {}};
    float last = 0;
    for (const OutlineLine& below : line.below) {
      problems_.Try(below.number, [&] {
        if (below.Key() == "length") {
          animation.length = fields_.Read<float>(below.Value());
        } else if (below.text == "texts") {
          last = std::max(last, ReadTexts(below, animation));
        } else {
          animation.tracks.push_back(ReadTrack(below));
          last = std::max(last, animation.tracks.back().frames.End());
        }
      });
    }
    // Without a length above 0, the last time of texts and tracks counts: texts up to 0.4 and a
    // track up to 0.9 give 0.9.
    if (animation.length <= 0) animation.length = last;
    figure_.animations.push_back(std::move(animation));
  }

  float ReadTexts(const OutlineLine& line, Figure::Animation& animation) {
    for (const OutlineLine& below : line.below) {
      problems_.Try(below.number, [&] {
        std::string_view text = below.text;
        const float time = KeyFrames::ReadTime(text, fields_);
        animation.texts.push_back({time, fields_.Read<std::string>(text)});
      });
    }
    // PassedMarks needs them in the order of time. Texts of the same time keep the order of their
    // lines.
    std::stable_sort(animation.texts.begin(), animation.texts.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    return animation.texts.empty() ? 0 : animation.texts.back().time;
  }

  Figure::Track ReadTrack(const OutlineLine& line) {
    // "Arm.rotation" has its last dot at 3, which gives "Arm" and "rotation"; the last one counts,
    // so a part's own name may hold dots. Without a dot the whole line is the name and the target
    // is empty, so one of the two lookups below throws.
    const size_t dot = std::min(line.text.rfind('.'), line.text.size());
    const std::string_view name = line.text.substr(0, dot);
    const auto part = std::find_if(figure_.parts.begin(), figure_.parts.end(),
                                   [&](const Figure::Part& one) { return one.name == name; });
    if (part == figure_.parts.end()) throw Error("unknown part \"" + std::string(name) + "\"");
    const int index = static_cast<int>(part - figure_.parts.begin());
    const Figure::Target target = TargetOf(line.text.substr(std::min(dot + 1, line.text.size())));
    // Sprites jump instead of running, so the last word of their lines is not tried as a curve.
    return {index, target,
            KeyFrames::Read(
                line, target != Figure::Target::Sprite, fields_, problems_,
                [&](std::string_view text, KeyFrames::Key& key) { ReadValue(target, text, key); })};
  }

  Figure& figure_;
  // Must stand before fields_, which is built with it: members are initialised in the order of
  // their declaration.
  TextProblems problems_;
  FieldText fields_;
};

}  // namespace

int Figure::FindAnimation(std::string_view name) const {
  for (size_t i = 0; i < animations.size(); ++i) {
    if (animations[i].name == name) return static_cast<int>(i);
  }
  return -1;
}

// Starts from a copy of the resting parts, so what no track moves keeps its value. The animation
// must belong to this figure, as its tracks hold indexes into these parts. The results are still
// relative to the part above.
std::vector<Figure::Part> Figure::At(const Animation& animation, float time) const {
  std::vector<Part> now = parts;
  for (const Track& track : animation.tracks) {
    KeyFrames::Key key;
    if (track.target == Target::Sprite) {
      key.value = track.frames.ValueAt(time);
    } else {
      key.numbers = track.frames.NumbersAt(time);
    }
    Set(now[track.part], track.target, key);
  }
  return now;
}

std::shared_ptr<const Figure> Figure::Read(std::string_view text, const std::string& name) {
  auto figure = std::make_shared<Figure>();
  FigureReader(*figure, name).Read(text);
  return figure;
}

}  // namespace engine
