/*
 * Lays sprites out on one texture and writes the list that tells where each lies. Save picks a
 * width, lets Packed fill the places and draw, and hands the same places to List. Place i belongs
 * to sprite i, so the sprites must not change in between.
 */
#include "Atlas.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace Figures {

namespace {

// Leaves one pixel on each side of a picture, which Packed fills with its repeated edge.
constexpr int kGap = 2;

// "Enemy0001Atlas" is the list, "Enemy0001Picture" its texture.
std::string TextureOf(std::string path) {
  if (path.ends_with("Atlas")) path.resize(path.size() - 5);
  return path + "Picture";
}

}  // namespace

// Fills rows from left to right; places must come in empty. With widest 20, two pictures of 10 by
// 8 take 12 columns each: the second would reach 24, so it starts a row at y 10 and lies at (1,
// 11). A picture wider than widest gets its own row and widens the texture.
Texture Atlas::Packed(int widest, std::vector<Place>& places, Pixel background) const {
  int x = 0, y = 0, width = 0, height = 0;
  for (const Sprite& sprite : sprites) {
    if (x > 0 && x + sprite.picture.width + kGap > widest) x = 0, y = height;
    places.push_back({x + kGap / 2, y + kGap / 2});
    x += sprite.picture.width + kGap;
    width = std::max(width, x);
    height = std::max(height, y + sprite.picture.height + kGap);
  }
  Texture texture(width, height, background);
  for (size_t i = 0; i < sprites.size(); ++i) {
    // The edges are repeated into the gap, so that smoothing finds no seam between chips.
    const Picture& picture = sprites[i].picture;
    for (int row = -1; row <= picture.height; ++row) {
      for (int column = -1; column <= picture.width; ++column) {
        texture.Set(places[i].x + column, places[i].y + row,
                    picture.At(std::clamp(column, 0, picture.width - 1),
                               std::clamp(row, 0, picture.height - 1)));
      }
    }
  }
  return texture;
}

std::string Atlas::List(const std::vector<Place>& places, bool withTexture) const {
  // A bundle knows its own files by their names, the program's resources by their paths.
  const std::string texture = TextureOf(path);
  const size_t start = path.starts_with("bundles/") ? path.rfind('/') : path.find('/');
  std::ostringstream text;
  text << "# Made by content/make from content/figures.\n"
       << "object " << path.substr(path.rfind('/') + 1) << "\n  Atlas\n";
  if (withTexture) text << "    texture: " << texture.substr(start + 1) << "\n";
  text << "    sprites:\n";
  for (size_t i = 0; i < sprites.size(); ++i) {
    for (const std::string& name : sprites[i].names) {
      text << "      - " << name << ' ' << places[i].x << ' ' << places[i].y << ' '
           << sprites[i].picture.width << ' ' << sprites[i].picture.height << '\n';
    }
  }
  return text.str();
}

std::vector<std::string> Atlas::Save() const {
  float area = 0;
  for (const Sprite& sprite : sprites) area += sprite.picture.width * sprite.picture.height;
  std::vector<Place> places;
  const std::string texture = TextureOf(path) + ".png", list = path + ".layout";
  // Four sprites of 50 by 50 have an area of 10000, so rows may be 120 wide.
  Packed(static_cast<int>(std::sqrt(area) * 1.2f), places).Save(texture, colours);
  SaveText(list, List(places));
  return {texture, list};
}

void SaveText(const std::string& path, const std::string& text) {
  std::filesystem::create_directories(std::filesystem::absolute(path).parent_path());
  // Flushed before the test, so that a failed write is noticed here.
  if (!(std::ofstream(path) << text << std::flush))
    throw std::runtime_error(path + ": cannot be written");
}

}  // namespace Figures
