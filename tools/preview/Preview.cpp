/*
 * Turns one layout into pictures without the game. Draw reads the object trees, applies the
 * switches, enters the trees into the scene, steps the engine's frames up to each moment and draws
 * the canvases as they then stand. Problems in the layout are sifted line by line, so that names
 * and classes which belong to the game do not count as faults. Screen size and scene belong to the
 * whole engine, so layouts are drawn one after another, and the scene is emptied in between.
 */
#include "Preview.h"

#include <iostream>
#include <set>
#include <sstream>

#include "engine/draw/ImageRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/layout/Assembly.h"
#include "engine/layout/LayoutReader.h"
#include "engine/resource/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/ScreenFaults.h"
#include "engine/screen/ScreenRoot.h"
#include "foundation/text/Text.h"

using engine::Files;
using engine::Path;
using engine::Resources;
using engine::SceneObject;

namespace {

constexpr float kFrame = 1 / 60.0f;

// As in a bundle, the files beside the layout go before those of the program.
engine::Value FindBeside(const Path& folder, const engine::ClassInfo& type, std::string_view name) {
  for (const Path& file : Files::List(folder)) {
    const Resources::Kind* kind = Resources::KindOf(file.extension().string());
    if (!kind || file.stem() != name) continue;
    // A layout also serves for another type when that type has `fromObject`; otherwise the kind of
    // file must match the type asked for.
    if (kind->type != &type && !(type.fromObject && file.extension() == ".layout")) continue;
    // Names inside the file that was found are looked up in the same way, so this folder goes
    // first for them too.
    const auto find = [&](const auto& inner, auto path) { return FindBeside(folder, inner, path); };
    return Resources::SeenAs(type, kind->read(*Files::Read(file), file.filename(), find));
  }
  return Resources::Find(type, name);
}

// Of the objects in all layouts: a panel names those of the screen and scene that it stands in.
std::set<std::string> ObjectNames() {
  std::set<std::string> names;
  for (const auto& file : std::filesystem::recursive_directory_iterator(Files::ProgramFolder())) {
    if (file.path().extension() != ".layout") continue;
    const std::string text = Files::Read(file.path()).value_or("");
    for (const std::string_view line : Split(text, "\n")) {
      constexpr std::string_view kObject = "object ";
      const std::string_view name = Trim(line);
      // "object Row from Kit/Line" gives "Row". Without " from " the search yields npos, and the
      // rest of the line is the name.
      if (name.starts_with(kObject))
        names.emplace(name.substr(0, name.find(" from ")).substr(kObject.size()));
    }
  }
  return names;
}

// What only the game knows is no fault.
bool IsOfTheGame(const std::string& problem) {
  constexpr std::string_view kNamed = "is named \"";
  const size_t found = problem.find(kNamed);
  if (found == problem.npos) {
    return problem.find("unknown class") != problem.npos ||
           problem.find("has no operation") != problem.npos;
  }
  // The walk through all layouts happens once, at the first problem that names something, and its
  // result serves later layouts too.
  static const std::set<std::string> names = ObjectNames();
  const std::string name = problem.substr(found + kNamed.size());
  // Just the first step of a path is looked up: for "Menu/Button" it is enough that some layout
  // has an object "Menu".
  return names.contains(name.substr(0, name.find_first_of("/\"")));
}

// Sets `isSound` to false for a problem that it prints but never back to true, so the caller must
// start with true. Throws when the file cannot be read.
std::vector<SceneObject*> ReadWhatIsKnown(const Path& layout, bool& isSound) {
  std::optional<std::string> text = Files::Read(layout);
  if (!text) throw engine::Error("there is no " + layout.string());
  engine::LayoutReader reader(std::move(*text), layout.filename(), [&](auto& type, auto name) {
    return FindBeside(layout.parent_path(), type, name);
  });
  while (reader.ReadOn()) {
  }
  std::string problems;
  // The trees are handed over in spite of problems, so a faulty layout still gets its picture.
  std::vector<SceneObject*> trees = reader.TakeAnyway(problems);
  std::istringstream lines(problems);
  for (std::string line; std::getline(lines, line);) {
    if (IsOfTheGame(line)) continue;
    std::cerr << line << '\n';
    isSound = false;
  }
  return trees;
}

// A screen for layouts that bring none along; returns the object to put them below.
SceneObject* MakeStage(float height, const std::string& caption) {
  // The caption comes last because it is appended to the open "text: " line.
  const std::string stage =
      "object Stage\n  ScreenRoot\n    height: " + std::to_string(static_cast<int>(height)) + R"(
  Camera
  Panel
  object Caption
    Label
      use light small
      width: 2000
      height: 26
      topAnchor: Screen none 1
      text: )" +
      caption;
  SceneObject* root = engine::Layout::ReadTemplate(stage, "stage", Resources::Find);
  engine::Assembly::Enter({&root, 1});
  return root;
}

// True when there is such an object.
bool Switch(SceneObject& object, const std::string& name, bool isShown) {
  bool isFound = object.name == name;
  // `|=` does not stop at the first hit, so objects that share the name are all switched.
  for (SceneObject* child : object.Children()) isFound |= Switch(*child, name, isShown);
  // Showing "Row" also activates the objects above it, since it would stay unseen in an inactive
  // parent. Hiding touches the named objects alone.
  if (isShown ? isFound : object.name == name) object.SetActive(isShown);
  return isFound;
}

// No frame runs here: the caller must have stepped the time to the moment that is wanted.
engine::Image Picture(const std::string& background) {
  engine::TextProblems problems("--back");
  const auto colour = engine::FieldText(nullptr, problems).Read<engine::Colour>(background);
  engine::Canvas::Update();
  engine::DrawList list;
  engine::Canvas::Draw(list);
  engine::ImageRenderer renderer;
  renderer.Draw(list, engine::ToColour32(colour));
  return renderer.Picture();
}

}  // namespace

bool Preview::Draw(const Path& layout, std::vector<engine::Image>& pictures) const {
  // Pixels, cut to whole ones: 640x1136 at zoom 0.5 gives 320x568. The stage below takes its
  // height in units instead.
  engine::Screen::SetSize(static_cast<int>(size.x * zoom), static_cast<int>(size.y * zoom));
  bool isSound = true;
  const std::vector<SceneObject*> trees = ReadWhatIsKnown(layout, isSound);
  bool hasScreen = false;
  for (SceneObject* tree : trees) {
    // Roots are activated before the switches, so that a switch can still hide one.
    tree->SetActive(true);
    for (const auto& [name, isShown] : switches) Switch(*tree, name, isShown);
    hasScreen |= tree->Get<engine::ScreenRoot>() != nullptr;
  }
  const std::string caption = hasCaption ? layout.stem().string() : "";
  // MakeStage runs while the arguments are prepared, so the stage is in the scene before the trees
  // are put below it.
  engine::Assembly::Enter(trees, hasScreen ? nullptr : MakeStage(size.y, caption));

  // The first frame counts as time 0, hence the start one frame before it. The half frame absorbs
  // rounding: for 0.1, which is 6/60, frames 0 to 6 run, seven in all. Time runs on between
  // moments, so one that is earlier than its predecessor runs no frame and shows the same state
  // again.
  float time = -kFrame;
  for (const float moment : moments) {
    for (; time + kFrame / 2 < moment; time += kFrame) engine::Frame::Run(kFrame);
    pictures.push_back(Picture(background));
  }
  // Looks at the state that the last moment has left.
  for (const std::string& fault : engine::ScreenFaults::OfScene(isEnglish)) {
    std::cerr << fault << '\n';
    isSound = false;
  }
  engine::Scenes::Clear();
  return isSound;
}
