// Draws layouts into a picture without starting the game, straight from content/. Only the engine's
// classes take part: what the game's own would fill in stays as the layout has it. Ends with 1 when
// it had a fault to tell of; the picture is there all the same.

#include <algorithm>
#include <iostream>
#include <sstream>

#include "Preview.h"
#include "engine/Engine.h"
#include "engine/draw/Font.h"
#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "engine/ui/Label.h"
#include "foundation/locale/pqLang.h"

namespace {

// Also the text of the error for an order that cannot be read, which main prints before it ends
// with 1.
constexpr const char* kUsage = R"(preview LAYOUT... PICTURE.png [OPTION...]
  --jp             in Japanese, not in English
  --show NAME      shows the objects with that name, and those above them; also --hide NAME
  --at 0.1,0.3     a picture for each of these seconds; 1 without it
  --size 300x300   of each picture, in units; 640x1136 without it
  --zoom 0.5       pixels for each unit
  --columns 4      pictures side by side; without it, the moments of one layout
  --back 6B7A5C    the colour behind it all
)";

// Commas and "x" both separate, so "0.1,0.3" gives two numbers and "300x300" as well. Reading must
// stop at the end of the text: "1,a" stops at the "a" and throws, as does a text without numbers.
// The list returned is therefore never empty, and callers may use front() and back() unchecked.
std::vector<float> Numbers(std::string text) {
  std::ranges::replace_if(
      text, [](char c) { return c == ',' || c == 'x'; }, ' ');
  std::istringstream words(text);
  std::vector<float> numbers;
  for (float number; words >> number;) numbers.push_back(number);
  if (numbers.empty() || !words.eof()) throw engine::Error("no numbers: " + text);
  return numbers;
}

struct Order {
  Preview preview;
  std::vector<engine::Path> layouts;
  engine::Path picture;
  size_t columns = 0;

  void TakeOption(std::string_view option, const std::string& value) {
    // Kept in the order of the command line, in which Draw applies them: for the same name, a
    // later switch overrides an earlier one.
    if (option == "--show" || option == "--hide") {
      preview.switches.emplace_back(value, option == "--show");
    } else if (option == "--at") {
      preview.moments = Numbers(value);
    } else if (option == "--size") {
      // A single number gives a square, because it is both front and back: "300" means 300x300.
      preview.size = {Numbers(value).front(), Numbers(value).back()};
    } else if (option == "--zoom") {
      preview.zoom = Numbers(value).front();
    } else if (option == "--columns") {
      // Cut to a whole number. A 0 counts as not given, and ReadOrder then picks the columns.
      columns = static_cast<size_t>(Numbers(value).front());
    } else if (option == "--back") {
      preview.background = value;
    } else {
      throw engine::Error(kUsage);
    }
  }
};

Order ReadOrder(const std::vector<std::string>& words) {
  Order order;
  for (auto word = words.begin(); word != words.end(); ++word) {
    if (*word == "--jp") {
      order.preview.isEnglish = false;
    } else if (word->starts_with("--") && word + 1 != words.end()) {
      // The word after an option is its value whatever it looks like, so "--show" can take a name
      // that ends in ".png". The extra step keeps that value from being read again as a word of
      // its own.
      order.TakeOption(*word, *(word + 1));
      ++word;
    } else if (word->ends_with(".png")) {
      order.picture = *word;
    } else {
      // Made absolute so that ResourcesFor can climb through all folders above the layout, not
      // just those that were typed.
      order.layouts.push_back(std::filesystem::absolute(*word));
    }
  }
  if (order.layouts.empty() || order.picture.empty()) throw engine::Error(kUsage);
  if (order.columns == 0) {
    const size_t moments = order.preview.moments.size();
    // With several moments each layout gets a row: 2 layouts at 3 moments make 6 pictures in 3
    // columns. With one moment all layouts stand in a single row.
    order.columns = moments > 1 ? moments : order.layouts.size();
  }
  // One layout needs no name beside it; among several, the caption tells them apart.
  order.preview.hasCaption = order.layouts.size() > 1;
  return order;
}

// The content that the layout belongs to, or else that below the present folder.
engine::Path ResourcesFor(const engine::Path& layout) {
  // Climbs from the layout upwards, so the nearest fitting folder wins. The root has no relative
  // path, which ends the loop.
  for (auto folder = layout; folder.has_relative_path(); folder = folder.parent_path()) {
    if (std::filesystem::exists(folder / "resources/Kit")) return folder / "resources";
  }
  return std::filesystem::absolute("content/resources");
}

// Lays the pictures out row by row, with 2 pixels between them and none at the outer edge. The
// first picture sets the size of each cell, so all must be equally large, and there must be at
// least one picture and one column. Five pictures of 300x300 in 4 columns need (5 + 3) / 4 = 2
// rows, a sheet of 1206x602, and the fifth goes to 0, 302.
engine::Image Sheet(const std::vector<engine::Image>& pictures, size_t columns) {
  const int across = static_cast<int>(columns), count = static_cast<int>(pictures.size());
  const int width = pictures[0].Width() + 2, height = pictures[0].Height() + 2;
  engine::Image sheet(width * across - 2, height * ((count + across - 1) / across) - 2, {0, 0, 0});
  for (int i = 0; i < count; ++i) {
    sheet.Put(i % across * width, i / across * height, pictures[static_cast<size_t>(i)]);
  }
  return sheet;
}

// False when a layout has a fault.
bool Run(const Order& order) {
  using engine::Files;
  engine::Font::Default();  // while the program folder is still the one with the fonts
  const engine::Path nowhere = std::filesystem::temp_directory_path() / "preview";
  // The first layout decides on the resources for all of them. This comes before the start of the
  // engine and before any layout is read.
  Files::SetFolders(nowhere, nowhere, ResourcesFor(order.layouts[0]));
  engine::Engine::Start(engine::Engine::Display::None);
  if (order.preview.isEnglish) {
    pqLang::Use(pqLang::ReadEmbedTable("en"));
    // A phrase that the table lacks is shown as it is. With "--jp" no translator is set here.
    engine::Label::SetTranslator([](std::string_view phrase) {
      const auto found = pqLang::Table().find(phrase);
      return found != pqLang::Table().end() ? found->second : std::string(phrase);
    });
  }
  std::vector<engine::Image> pictures;
  bool isSound = true;
  // `&=` calls Draw even after a fault, so later layouts are still drawn and checked, and the
  // sheet is complete.
  for (const engine::Path& layout : order.layouts) isSound &= order.preview.Draw(layout, pictures);
  Files::Write(std::filesystem::absolute(order.picture),
               Sheet(pictures, order.columns).EncodePng());
  engine::Engine::Stop();
  return isSound;
}

}  // namespace

int main(int argumentCount, char** arguments) {
  try {
    // An error thrown before the picture is written also gives 1, but then leaves no new picture.
    return Run(ReadOrder({arguments + 1, arguments + argumentCount})) ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
