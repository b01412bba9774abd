/*
 * Turns the text of a clip into a Clip. The outline is read first, then each top line is taken as
 * a setting, the events, the tracks of an object below, or a track of the animated object itself.
 * Problems are gathered line by line and thrown together at the end, so a faulty text yields no
 * clip. On the way the latest time of events and keys is kept, which serves as the length when the
 * text gives none.
 */
#include "engine/motion/Clip.h"

#include <algorithm>

#include "engine/layout/FieldText.h"
#include "engine/object/Registry.h"

namespace engine {
namespace {

class ClipReader {
 public:
  ClipReader(Clip& clip, std::string_view file)
      : clip_(clip), problems_(file), fields_(nullptr, problems_) {}

  void Read(std::string_view text) {
    const OutlineLine top = ReadOutline(text, problems_);
    for (const OutlineLine& line : top.below) {
      problems_.Try(line.number, [&] {
        if (line.Key() == "length") {
          clip_.length = fields_.Read<float>(line.Value());
        } else if (line.Key() == "repeat") {
          clip_.repeat = fields_.Read<bool>(line.Value());
        } else if (line.text == "events") {
          for (const OutlineLine& event : line.below) {
            // Each event has its own Try, so that a bad one does not hide the problems of those
            // after it.
            problems_.Try(event.number, [&] { ReadEvent(event); });
          }
        } else if (std::string_view path = line.After("object"); !path.empty()) {
          for (const OutlineLine& track : line.below) ReadTrack(path, track);
        } else {
          ReadTrack("", line);
        }
      });
    }
    // The sort is stable: events of the same second keep the order of their lines.
    std::stable_sort(clip_.events.begin(), clip_.events.end(),
                     [](const Clip::Event& a, const Clip::Event& b) { return a.time < b.time; });
    // A length of 0 or less counts as not given. With a last key at 0.5 and a last event at 2.5
    // the clip lasts 2.5 seconds.
    if (clip_.length <= 0) clip_.length = last_;
    problems_.ThrowIfAny();
  }

 private:
  void ReadEvent(const OutlineLine& line) {
    std::string_view text = line.text;
    const float time = KeyFrames::ReadTime(text, fields_);
    // The time is already taken off the text, and TakeWord takes the operation, so what remains is
    // the argument: "0.5 PlaySound 2" leaves "2".
    Clip::Event event{time, std::string(TakeWord(text)), {}};
    last_ = std::max(last_, time);
    if (event.operation.empty()) throw Error("an operation is missing");
    if (!text.empty()) event.argument = ReadConstant(text);
    clip_.events.push_back(std::move(event));
  }

  void ReadTrack(std::string_view object, const OutlineLine& line) {
    problems_.Try(line.number, [&] {
      Clip::Track track;
      track.object = object;
      // Must come before the keys are read: the target decides how ReadValue parses them and
      // whether they run or jump.
      FindTarget(line.text, track);
      track.frames = KeyFrames::Read(
          line, track.numbers > 0, fields_, problems_,
          [&](std::string_view text, KeyFrames::Key& key) { ReadValue(track, text, key); });
      last_ = std::max(last_, track.frames.End());
      clip_.tracks.push_back(std::move(track));
    });
  }

  static void FindTarget(std::string_view text, Clip::Track& track) {
    constexpr std::pair<std::string_view, Clip::Target> kOwn[] = {
        {"position", Clip::Target::Position},
        {"rotation", Clip::Target::Rotation},
        {"scale", Clip::Target::Scale},
        {"active", Clip::Target::Active}};
    for (const auto& [word, target] : kOwn) {
      if (text != word) continue;
      track.target = target;
      track.numbers = target == Clip::Target::Active ? 0 : 3;
      return;
    }
    track.target = Clip::Target::Field;
    // The last dot parts class and field: "Sprite.colour" is the field colour of Sprite. Without a
    // dot there is no class, which ends in the error below.
    const size_t dot = text.rfind('.');
    track.componentClass = dot == text.npos ? nullptr : Registry::Find(text.substr(0, dot));
    if (!track.componentClass) throw Error("unknown track \"" + std::string(text) + "\"");
    track.field = track.componentClass->FindField(text.substr(dot + 1));
    if (!track.field || track.field->isStatic) {
      throw Error(track.componentClass->name + " has no field \"" +
                  std::string(text.substr(dot + 1)) + "\"");
    }
    const TypeInfo* type = track.field->type;
    // The count also stands for the type later: FieldValueAt in ClipPlayer.cpp builds a float,
    // Vector2, Vector3 or Colour from 1, 2, 3 or 4 numbers. A new running type needs a branch in
    // both.
    track.numbers = type == &TypeOf<float>()     ? 1
                    : type == &TypeOf<Vector2>() ? 2
                    : type == &TypeOf<Vector3>() ? 3
                    : type == &TypeOf<Colour>()  ? 4
                                                 : 0;
  }

  void ReadValue(const Clip::Track& track, std::string_view text, KeyFrames::Key& key) const {
    auto three = [&](Vector3 v) { key.numbers = {v.x, v.y, v.z, 0}; };
    switch (track.target) {
      case Clip::Target::Position:
        three(fields_.Read<Vector3>(text));
        break;
      case Clip::Target::Rotation:
        // Rotations stay three angles here; they become a quaternion only when shown, so the
        // angles themselves run between keys.
        three(fields_.ReadAngles(text));
        break;
      case Clip::Target::Scale:
        three(fields_.ReadScale(text));
        break;
      case Clip::Target::Active:
        key.value = fields_.Read<bool>(text);
        break;
      case Clip::Target::Field:
        key.value = fields_.Read(*track.field->type, text);
        if (track.numbers == 1) {
          key.numbers[0] = key.value.To<float>();
        } else if (track.numbers > 1) {
          // Vectors and colours are nothing but their numbers.
          const auto* numbers = static_cast<const float*>(key.value.AsReference()->pointer);
          // The count fits the type, as FindTarget took it from there: a Vector2 gives two floats.
          std::copy_n(numbers, track.numbers, key.numbers.begin());
        }
        break;
    }
  }

  Clip& clip_;
  // Must stand before fields_, which is constructed with it.
  TextProblems problems_;
  FieldText fields_;
  float last_ = 0;
};

}  // namespace

std::shared_ptr<const Clip> Clip::Read(std::string_view text, std::string name) {
  auto clip = std::make_shared<Clip>();
  ClipReader(*clip, name).Read(text);
  // Problems were reported under the full name; players know the clip by the short one, "Panel"
  // for "Kit/Panel.clip". Without a slash rfind gives npos, and npos + 1 is 0, so the whole name
  // stays.
  clip->name = name.substr(name.rfind('/') + 1);
  if (clip->name.ends_with(".clip")) clip->name.resize(clip->name.size() - 5);
  return clip;
}

}  // namespace engine
