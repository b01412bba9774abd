/*
 * Tells Resources which file endings belong to which type, and how the bytes of such a file become
 * a Value. The readers are thin adapters with one common signature. Only ReadTemplate hands the
 * finder on, so that a template can get at other resources.
 */
#include "engine/audio/AudioClip.h"
#include "engine/draw/Font.h"
#include "engine/draw/Texture.h"
#include "engine/layout/Layout.h"
#include "engine/motion/Clip.h"
#include "engine/motion/Figure.h"
#include "engine/resource/Resources.h"

namespace engine {
namespace {

using Finder = Resources::Finder;

Value ReadText(std::string bytes, const std::string&, const Finder&) {
  return std::make_shared<TextResource>(TextResource{std::move(bytes)});
}

Value ReadTexture(std::string bytes, const std::string&, const Finder&) {
  return Texture::FromFile(bytes);
}

Value ReadFont(std::string bytes, const std::string&, const Finder&) {
  return std::make_shared<Font>(std::move(bytes));
}

Value ReadSound(std::string bytes, const std::string& name, const Finder&) {
  std::shared_ptr<AudioClip> clip = AudioClip::FromFile(bytes);
  // The bare name: in "Sounds/Hit.wav" the slash is at 6 and the dot at 10, so the 3 characters
  // from 7 on give "Hit". Without a slash, npos + 1 wraps round to 0 and the length comes out
  // right as well.
  clip->name = name.substr(name.rfind('/') + 1, name.rfind('.') - name.rfind('/') - 1);
  return clip;
}

Value ReadClip(std::string bytes, const std::string& name, const Finder&) {
  return Clip::Read(bytes, name);
}

Value ReadFigure(std::string bytes, const std::string& name, const Finder&) {
  return Figure::Read(bytes, name);
}

Value ReadTemplate(std::string bytes, const std::string& name, const Finder& find) {
  return Layout::ReadTemplate(bytes, name, find);
}

constexpr bool kOnAnyThread = true;

}  // namespace

void AddResourceKinds() {
  // A second call would enter the kinds twice.
  if (Resources::KindOf(".layout")) return;
  Resources::AddKind({&ClassOf<SceneObject>(), {".layout"}, ReadTemplate});
  Resources::AddKind({&ClassOf<Clip>(), {".clip"}, ReadClip});
  Resources::AddKind({&ClassOf<Figure>(), {".figure"}, ReadFigure});
  // Endings are tried in this order: where both files exist, the .png is taken.
  Resources::AddKind({&ClassOf<Texture>(), {".png", ".jpg"}, ReadTexture, kOnAnyThread});
  Resources::AddKind({&ClassOf<Font>(), {".ttf"}, ReadFont});
  Resources::AddKind({&ClassOf<AudioClip>(), {".wav", ".ogg"}, ReadSound, kOnAnyThread});
  Resources::AddKind({&ClassOf<TextResource>(), {".txt", ".json", ".lua"}, ReadText, kOnAnyThread});
}

}  // namespace engine
