/*
 * Rewrites an outline so that objects written "from" a template become the template's own lines
 * with the user's changes applied. Expand reads the theme first, then for each root fills in
 * values and styles and resolves the templates. Use does the same for a template file, which may
 * itself be made from another one, and Change applies what the user wrote below the object. Lines
 * hold only views, so each text made here goes through Keep. Line numbers tell the file, which
 * both messages and the search for names depend on.
 */
#include "engine/layout/Templates.h"

#include <algorithm>
#include <utility>

#include "engine/layout/Placeholders.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr std::string_view kFrom = " from ";

// Of "object NAME from PATH".
std::string_view NameOf(const OutlineLine& line) {
  const std::string_view rest = line.After("object");
  // The last " from " separates, so "object Sun from Sky from Kit/Glow" has the name "Sun from
  // Sky". Without one the whole rest is the name.
  return rest.substr(0, rest.rfind(kFrom));
}

std::string_view TemplateOf(const OutlineLine& line) {
  const std::string_view rest = line.After("object");
  const size_t from = rest.rfind(kFrom);
  return from == rest.npos ? std::string_view() : rest.substr(from + kFrom.size());
}

bool IsObject(const OutlineLine& line) { return !line.After("object").empty(); }

// Follows the path one name at a time. The result points into the list of its owner and is valid
// only until that list changes.
OutlineLine& Inner(OutlineLine& object, std::string_view path) {
  const size_t slash = path.find('/');
  const auto found = std::ranges::find(object.below, path.substr(0, slash), NameOf);
  if (found == object.below.end()) {
    throw Error(std::string(NameOf(object)) + " has no object " + Quoted(path.substr(0, slash)));
  }
  return slash == path.npos ? *found : Inner(*found, path.substr(slash + 1));
}

void Remove(OutlineLine& object, std::string_view path) {
  const size_t slash = path.rfind('/');
  OutlineLine& owner = slash == path.npos ? object : Inner(object, path.substr(0, slash));
  // Without a slash this is npos + 1, which is 0, and so the whole path.
  const std::string_view name = path.substr(slash + 1);
  const auto isMeant = [&](const OutlineLine& line) {
    // Matches a component by its full line and an object by its name; all that match are removed.
    return line.text == name || NameOf(line) == name;
  };
  if (std::erase_if(owner.below, isMeant) == 0) throw Error("there is no " + Quoted(path));
}

// In the place of the last line with its key, where there is one.
void SetLine(std::vector<OutlineLine>& lines, OutlineLine line) {
  const auto same = std::ranges::find(lines.rbegin(), lines.rend(), line.Key(), &OutlineLine::Key);
  // Lines without a key, such as components, events and objects, are added. Without this check the
  // first of them found would be replaced.
  if (line.Key().empty() || same == lines.rend()) {
    lines.push_back(std::move(line));
  } else {
    *same = std::move(line);
  }
}

void Renumber(OutlineLine& line, int first) {
  line.number += first;
  for (OutlineLine& below : line.below) Renumber(below, first);
}

}  // namespace

OutlineLine Templates::Expand(OutlineLine top) {
  // Has to come first, as Fill starts from the values and styles of the theme.
  ReadTheme();
  for (OutlineLine& root : top.below) {
    if (!IsObject(root)) continue;
    // Nobody sets the parameters of the layout itself, so they have their defaults.
    Lines none;
    Fill(root, none);
    Resolve(root);
  }
  return top;
}

const OutlineLine* Templates::File(const std::string& name) {
  if (const auto known = files_.find(name); known != files_.end()) return &known->second;
  // Layouts are downloaded too; they must not lead out of the folder.
  if (!Files::StaysInside(name)) return nullptr;
  std::optional<std::string> text = Files::Read(Files::ProgramFolder() / name);
  if (!text) return nullptr;
  // Numbers are not shifted yet, so problems of the outline are gathered apart under this name.
  // They leave as one error, and the file is not remembered then.
  TextProblems own(name);
  OutlineLine top = ReadOutline(Keep(std::move(*text)), own);
  own.ThrowIfAny();
  // From here on the numbers tell this file from the others.
  Renumber(top, problems_.AddFile(name));
  return &(files_[name] = std::move(top));
}

void Templates::ReadTheme() {
  const OutlineLine* theme = File("Kit/Theme.txt");
  if (!theme) return;
  for (const OutlineLine& line : theme->below) {
    problems_.Try(line.number, [&] {
      if (const std::string_view style = line.After("style"); !style.empty()) {
        Lines lines = line.below;
        // Filled in where the style is defined, so a style can use only the values and styles
        // above it, and later needs no filling when it is used.
        Substitute(lines, shared_);
        styles_[style] = std::move(lines);
      } else if (!line.Key().empty()) {
        shared_[std::string(line.Key())] = FillPlaceholders(line.Value(), shared_);
      } else {
        throw Error("a value or a style is needed here");
      }
    });
  }
}

// Puts values and styles into all lines below the root of a file. The lines that set its parameters
// are taken out of `given`.
void Templates::Fill(OutlineLine& root, Lines& given) {
  // A copy, so that a parameter can hide a theme value of the same name for this file alone.
  Values values = shared_;
  const auto declared = std::ranges::find(root.below, "parameters", &OutlineLine::text);
  if (declared != root.below.end()) {
    for (const OutlineLine& parameter : declared->below) {
      problems_.Try(parameter.number, [&] {
        if (parameter.Key().empty()) throw Error("a parameter is written \"name: value\"");
        // A default can refer to parameters above it. A given value replaces it unfilled, because
        // the user's file has already been filled with its own values.
        std::string value = FillPlaceholders(parameter.Value(), values);
        for (const OutlineLine& line : given) {
          if (line.Key() == parameter.Key()) value = line.Value();
        }
        std::erase_if(given,
                      [&](const OutlineLine& line) { return line.Key() == parameter.Key(); });
        values[std::string(parameter.Key())] = std::move(value);
      });
    }
    // Taken out, or the block would later pass for a component.
    root.below.erase(declared);
  }
  Substitute(root.below, values);
}

void Templates::Substitute(Lines& lines, const Values& values) {
  // The list is emptied and built anew, since one "use" line can become many. A line that fails is
  // left out, with its problem noted.
  for (OutlineLine& line : std::exchange(lines, {})) {
    problems_.Try(line.number, [&] {
      if (line.text.find('$') != line.text.npos) {
        // Placeholders come first, so a parameter can also name the style in a "use" line.
        line.text = Keep(FillPlaceholders(line.text, values));
      }
      std::string_view names = line.After("use");
      // A null pointer means that this is no "use" line; it is kept and the lines below it are
      // filled too.
      if (!names.data()) {
        Substitute(line.below, values);
        lines.push_back(std::move(line));
      }
      while (!names.empty()) {
        const std::string_view name = TakeWord(names);
        const auto style = styles_.find(name);
        if (style == styles_.end()) throw Error("there is no style " + Quoted(name));
        lines.insert(lines.end(), style->second.begin(), style->second.end());
      }
    });
  }
}

void Templates::Resolve(OutlineLine& object) {
  const std::string_view path = TemplateOf(object);
  if (path.empty()) {
    for (OutlineLine& line : object.below) {
      if (IsObject(line)) Resolve(line);
    }
    return;
  }
  // An exception from Use skips its pop_back, so the chain is cut back to this length afterwards.
  const size_t depth = using_.size();
  problems_.Try(object.number, [&] {
    OutlineLine made = Use(path, std::exchange(object.below, {}));
    // Before the number changes: Rename gives the former name the number that `made` has from the
    // template file, so that lines of that file still find the object by it.
    Rename(made, NameOf(object));
    made.number = object.number;
    object = std::move(made);
  });
  using_.resize(depth);
}

OutlineLine Templates::Use(std::string_view path, Lines changes) {
  // using_ is the chain of templates being worked on. A path that is already in it would never
  // come to an end.
  if (std::ranges::count(using_, path) > 0) throw Error(Quoted(path) + " is made of itself");
  const OutlineLine* file = File(std::string(path) + ".layout");
  if (!file) throw Error("there is no template " + Quoted(path));
  if (file->below.size() != 1 || !IsObject(file->below[0])) {
    throw Error(Quoted(path) + " is not one object with all others below it");
  }
  // A copy, because the remembered file serves further uses with other parameters.
  OutlineLine root = file->below[0];
  Fill(root, changes);
  // The new children belong to the user, who may well put a template into another of its kind.
  for (OutlineLine& change : changes) ResolveAdded(change);

  using_.push_back(path);
  if (const std::string_view base = TemplateOf(root); !base.empty()) {
    // The template's root is itself made from another: its own lines become changes to that base.
    // The user's are put after them, so where both set the same key the user's wins.
    root.below.insert(root.below.end(), changes.begin(), changes.end());
    OutlineLine made = Use(base, std::move(root.below));
    Rename(made, NameOf(root));
    made.number = root.number;
    root = std::move(made);
  } else {
    // Inner templates are resolved before the changes, so that "inside" and "without" can reach
    // the objects that come from them.
    Resolve(root);
    for (OutlineLine& change : changes) {
      problems_.Try(change.number, [&] { Change(root, std::move(change)); });
    }
  }
  using_.pop_back();
  return root;
}

// Goes down only through "inside" lines, where added objects can stand too; other changes hold no
// objects.
void Templates::ResolveAdded(OutlineLine& change) {
  if (IsObject(change)) return Resolve(change);
  if (change.After("inside").empty()) return;
  for (OutlineLine& inner : change.below) ResolveAdded(inner);
}

void Templates::Change(OutlineLine& object, OutlineLine change) {
  if (const std::string_view path = change.After("inside"); !path.empty()) {
    OutlineLine& inner = Inner(object, path);
    for (OutlineLine& line : change.below) {
      problems_.Try(line.number, [&] { Change(inner, std::move(line)); });
    }
  } else if (const std::string_view gone = change.After("without"); !gone.empty()) {
    Remove(object, gone);
  } else if (change.Key() == "name") {
    Rename(object, change.Value());
  } else if (const auto same = std::ranges::find(object.below, change.text, &OutlineLine::text);
             same != object.below.end() && !IsObject(change) && change.Key().empty()) {
    // The component is there already: only the fields given are replaced or added, the others
    // stay.
    for (OutlineLine& field : change.below) SetLine(same->below, std::move(field));
  } else {
    // Sets a line such as "position: 0 0", or adds a new object, component or event.
    SetLine(object.below, std::move(change));
  }
}

// The former name stays as a line of its own, for the references in the template. The new text has
// no "from", so the object is not resolved again.
void Templates::Rename(OutlineLine& object, std::string_view name) {
  const std::string former = std::string(kFormerName) + ": " + std::string(NameOf(object));
  object.below.push_back({object.number, Keep(former), {}});
  object.text = Keep("object " + std::string(name));
}

}  // namespace engine
