/*
 * Makes scene objects from a layout text in two passes. Constructing a Work expands the outline
 * and makes the objects and components at once, noting for each component a part with the lines
 * that are still due. Each ReadOn then sets the fields and events of one part, looking up
 * references through Names. What goes wrong on a line is gathered with its number, and Take either
 * throws it or hands the trees over, so ReadOn has to be called until it gives false before that.
 */
#include "engine/layout/LayoutReader.h"

#include <unordered_map>
#include <utility>

#include "engine/layout/Assembly.h"
#include "engine/layout/ReadFromLayout.h"
#include "engine/layout/Templates.h"
#include "engine/object/Handlers.h"
#include "engine/object/Registry.h"

namespace engine {
namespace {

// Finds objects by what layouts call them.
class Names {
 public:
  // Files are counted from 0, so this can be none of them.
  static constexpr int kAllFiles = -1;
  void Add(std::string_view name, SceneObject& object, int file = kAllFiles) {
    objects_[std::string(name)].push_back({&object, file});
  }

  // The nearest to `from` that is named so and seen as `type`, for a line of that file.
  Object* Find(const ClassInfo& type, std::string_view path, SceneObject* from, int file) const {
    // Of "Panel/Label/Icon" only "Panel" is looked up here; "Label/Icon" is left to the Find of
    // each candidate.
    const size_t slash = path.find('/');
    auto named = objects_.find(std::string(path.substr(0, slash)));
    if (named == objects_.end()) return nullptr;
    // Each round widens the scope by one parent. The last has a null scope, which takes in the
    // whole layout. Within one scope the first in the file wins.
    for (SceneObject* scope = from;; scope = scope->Parent()) {
      for (auto [object, knownIn] : named->second) {
        // A name added for one file means nothing to lines of another, so inner names of a
        // template do not get in the way elsewhere.
        if (knownIn != kAllFiles && knownIn != file) continue;
        if (scope && !IsWithin(*object, *scope)) continue;
        if (slash != path.npos) object = object->Find(path.substr(slash + 1));
        // A candidate without that type, or without the rest of the path, is passed over and the
        // search goes on.
        if (Object* found = object ? Layout::SeenAs(type, *object) : nullptr) return found;
      }
      if (!scope) return nullptr;
    }
  }

 private:
  // True for the scope itself too, so a component can name the object that it is on.
  static bool IsWithin(const SceneObject& object, const SceneObject& scope) {
    for (const SceneObject* at = &object; at; at = at->Parent()) {
      if (at == &scope) return true;
    }
    return false;
  }

  struct Named {
    SceneObject* object;
    int file;
  };
  std::unordered_map<std::string, std::vector<Named>> objects_;  // in the order of the file
};

}  // namespace

// Must stay at one address: fields_ calls back through `this`, and parts_ point into top_.
// LayoutReader therefore holds it by pointer.
class LayoutReader::Work {
 public:
  Work(std::string text, const std::string& file, Layout::Resources resources)
      : text_(std::move(text)),
        resources_(std::move(resources)),
        problems_(file),
        fields_([this](const ClassInfo& type, std::string_view name) { return Find(type, name); },
                problems_),
        templates_(problems_),
        top_(templates_.Expand(ReadOutline(text_, problems_))) {
    for (const OutlineLine& line : top_.below) {
      if (std::string_view name = line.After("object"); !name.empty()) {
        MakeObject(name, line, nullptr);
      } else {
        problems_.Add(line.number, "\"object\" and a name are needed here");
      }
    }
  }
  ~Work() {
    for (SceneObject* tree : trees_) tree->DestroyNow();
  }

  // Fields may refer to what stands further down, so all of it exists before the first is set.
  bool ReadOn() {
    if (next_ == parts_.size()) return false;
    const Part& part = parts_[next_++];
    // Searches for names start at this object, and "this" in a field means it.
    here_ = &part.component->Owner();
    for (const OutlineLine& line : part.lines) {
      // Lines from templates can stand among those of the layout, so the file is set anew for each
      // line.
      file_ = TextProblems::FileOf(line.number);
      problems_.Try(line.number, [&] { SetField(*part.component, line); });
    }
    // Comes after the lines have been tried, so the component sees what they have set.
    if (auto* told = dynamic_cast<ReadFromLayout*>(part.component)) told->OnRead();
    return true;
  }

  float Progress() const {
    // Counted in parts: 3 of 12 gives 0.25. Without parts there is nothing to wait for.
    return parts_.empty() ? 1 : static_cast<float>(next_) / static_cast<float>(parts_.size());
  }

  std::vector<SceneObject*> Take() {
    // When this throws, the trees stay here and the destructor destroys them.
    problems_.ThrowIfAny();
    return std::exchange(trees_, {});
  }

  std::vector<SceneObject*> TakeAnyway(std::string& problems) {
    problems = problems_.All();
    return std::exchange(trees_, {});
  }

 private:
  struct Part {
    Component* component;
    std::span<const OutlineLine> lines;
  };

  void MakeObject(std::string_view name, const OutlineLine& line, SceneObject* parent) {
    SceneObject& object = Assembly::NewObject(std::string(name), parent);
    names_.Add(name, object);
    if (parent) {
      object.layer = parent->layer;
    } else {
      trees_.push_back(&object);
    }
    // The object's own lines and components come first, children and events after them. Children
    // take over the layer, which may be written further down than they are, and an event needs the
    // component that has it to exist.
    for (const OutlineLine& below : line.below) {
      if (!below.After("object").empty() || IsEvent(below)) continue;
      problems_.Try(below.number, [&] {
        if (below.Key().empty()) {
          MakeComponent(object, below);
        } else if (below.Key() == Templates::kFormerName) {
          // The line carries the number of the file that used this name, and only lines of that
          // file find the object by it.
          names_.Add(below.Value(), object, TextProblems::FileOf(below.number));
        } else {
          Place(object, below.Key(), below.Value());
        }
      });
    }
    for (const OutlineLine& below : line.below) {
      if (std::string_view child = below.After("object"); !child.empty()) {
        MakeObject(child, below, &object);
      } else if (IsEvent(below)) {
        problems_.Try(below.number, [&] { AddEvent(object, below); });
      }
    }
  }

  static bool IsEvent(const OutlineLine& line) {
    // "text: a -> b" has a key, so it is a field and no event.
    return line.Key().empty() && line.text.find(" -> ") != line.text.npos;
  }

  void AddEvent(SceneObject& object, const OutlineLine& line) {
    const std::string_view name = line.text.substr(0, line.text.find(" -> "));
    // The first component with a field of that name gets a part of this single line. The span
    // points into top_, which does not change any more. Whether the field is an event is checked
    // in SetField.
    for (Component* component : object.Components()) {
      if (component->Class().FindField(name)) return parts_.push_back({component, {&line, 1}});
    }
    throw Error(object.name + " has no event " + Quoted(name));
  }

  void MakeComponent(SceneObject& object, const OutlineLine& line) {
    const ClassInfo* info = Registry::Find(line.text);
    if (!info) throw Error("unknown class " + Quoted(line.text));
    if (!info->createComponent) throw Error(Quoted(line.text) + " is no component");
    // A component without lines gets a part as well, so that its OnRead is still called.
    parts_.push_back({&Assembly::NewComponent(object, *info), line.below});
  }

  // Runs while objects are still being made: here_ is null and later objects are missing. Only
  // values that refer to nothing can be read here.
  void Place(SceneObject& object, std::string_view key, std::string_view text) const {
    if (key == "active") {
      object.SetActive(fields_.Read<bool>(text));
    } else if (key == "layer") {
      object.layer = fields_.Read<int>(text);
    } else if (key == "position") {
      object.SetLocalPosition(fields_.Read<Vector3>(text));
    } else if (key == "rotation") {
      object.SetLocalRotation(Quaternion::Euler(fields_.ReadAngles(text)));
    } else if (key == "scale") {
      object.SetLocalScale(fields_.ReadScale(text));
    } else {
      throw Error("an object has no " + Quoted(key));
    }
  }

  void SetField(Component& component, const OutlineLine& line) {
    if (!IsEvent(line)) return fields_.SetField(ReferTo(&component), line);
    const size_t arrow = line.text.find(" -> ");
    const std::string_view name = line.text.substr(0, arrow);
    const Field* field = component.Class().FindField(name);
    if (!field || field->type != &TypeOf<Handlers>()) {
      throw Error(component.Class().name + " has no event " + Quoted(name));
    }
    Value handlers = ClassInfo::Read(ReferTo(&component), *field);
    // Adds to the bindings, so two lines for one event bind two operations. The 4 is the length of
    // " -> ".
    handlers.To<Handlers*>()->bindings.push_back(ReadBinding(line.text.substr(arrow + 4)));
  }

  // "OnClick", "OnClick 3", "OnClick on Panel/Button", "OnClick "a text" on Panel"
  Binding ReadBinding(std::string_view text) const {
    // Without "on" the operation belongs to the object whose fields are being set.
    Binding binding{here_, std::string(TakeWord(text)), {}};
    if (!text.starts_with("on ")) {
      // The search for " on " starts at the closing quote, so that a text may contain it. With "a
      // text" on Panel in the line, the quote is at 7 and the end at 8; the argument is the first
      // 8 characters and "on Panel" is left. Without a closing quote everything is argument.
      const size_t quote = text.starts_with('"') ? text.find('"', 1) : 0;
      const size_t end = quote == text.npos ? quote : text.find(" on ", quote);
      const std::string_view argument = text.substr(0, end);
      if (!argument.empty()) binding.argument = ReadConstant(argument);
      text = end == text.npos ? std::string_view() : text.substr(end + 1);
    }
    if (!text.empty()) binding.object = fields_.Read<Ref<SceneObject>>(text.substr(3));
    for (const Component* component : binding.object->Components()) {
      for (const Operation& operation : component->Class().FindOperations(binding.operation)) {
        // A binding carries one argument at most, so an operation with more parameters does not
        // count, even under the right name.
        if (operation.parameters.size() <= 1) return binding;
      }
    }
    throw Error(binding.object->name + " has no operation " + Quoted(binding.operation));
  }

  Value Find(const ClassInfo& type, std::string_view name) const {
    // Objects of the layout come before resources of the same name. Without a resource finder the
    // result is an empty Value.
    if (name == "this") return Layout::SeenAs(type, *here_);
    if (Object* found = names_.Find(type, name, here_, file_)) return found;
    return resources_ ? resources_(type, name) : Value();
  }

  // The order of the members matters: top_ is made with problems_ and templates_, and its lines
  // are views of text_ and of texts that templates_ keeps. Those have to be made before it and
  // destroyed after it.
  const std::string text_;
  const Layout::Resources resources_;
  TextProblems problems_;
  FieldText fields_;
  Templates templates_;
  const OutlineLine top_;
  Names names_;
  std::vector<SceneObject*> trees_;
  std::vector<Part> parts_;
  size_t next_ = 0;              // part whose fields are due
  SceneObject* here_ = nullptr;  // whose fields are being set
  int file_ = 0;                 // in which the line at work stands
};

LayoutReader::LayoutReader(std::string text, const std::string& file, Layout::Resources resources)
    : work_(std::make_unique<Work>(std::move(text), file, std::move(resources))) {}
// Stands here because the unique_ptr can destroy a Work only where that class is complete.
LayoutReader::~LayoutReader() = default;

bool LayoutReader::ReadOn() { return work_->ReadOn(); }
float LayoutReader::Progress() const { return work_->Progress(); }
std::vector<SceneObject*> LayoutReader::Take() { return work_->Take(); }
std::vector<SceneObject*> LayoutReader::TakeAnyway(std::string& problems) {
  return work_->TakeAnyway(problems);
}

}  // namespace engine
