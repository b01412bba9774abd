/*
 * Plays one movie at a time on a screen object of its own. Play creates that object and adds a
 * Projector, whose Begin opens the file, reads all of its sound and shows the first picture; after
 * that OnFrame moves time_ on and asks the file for the picture due then. The sound is started
 * from time_ as well, which keeps the two together after a pause. A touch, the back key, the
 * movie's end and a damaged file all lead to the destruction of the object.
 */
#include "media/movies/ScreenMovies.h"

#include <algorithm>
#include <optional>

#include "engine/audio/AudioClip.h"
#include "engine/audio/Voice.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "media/movies/MovieFile.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"

namespace media {
namespace {

using engine::MovieControls;
using engine::MovieScaling;
using engine::Vector2;

// AspectFit takes the smaller ratio, so the whole picture is seen; the remaining case takes the
// larger, so the screen is covered. A picture of 640 by 360 on a screen of 1280 by 960 has the
// ratios 2 and 2.67, and becomes 1280 by 720 or about 1707 by 960.
Vector2 ScaledSize(Vector2 picture, Vector2 screen, MovieScaling scaling) {
  if (scaling == MovieScaling::None) return picture;
  if (scaling == MovieScaling::Fill) return screen;
  const auto [fit, fill] = std::minmax({screen.x / picture.x, screen.y / picture.y});
  return picture * (scaling == MovieScaling::AspectFit ? fit : fill);
}

class Projector : public engine::Component {
 public:
  void Begin(const engine::Movie& movie) {
    scaling_ = movie.scaling;
    const auto [red, green, blue] = movie.background;
    Part<engine::Widget>("Back").SetColour({red, green, blue, 1});
    OfferControls(movie.controls);
    // This stands before the file is opened, which may throw: OnDestroy pops the key in any case,
    // and needs a push to match.
    AndroidBackKeyManager::PushForce(Owner(), "OnBackKey");
    file_.emplace(movie.file);
    sound_ = file_->Sound();
    ShowPicture();
    PlaySound();
  }

  // It ends what a touch could end, and reaches nothing behind the movie.
  void OnBackKey() {
    if (mayEnd_) End();
  }

  void OnDestroy() override { AndroidBackKeyManager::PopForce(Owner()); }

  void OnFrame() override try {
    if (!isPaused_) time_ += engine::Clock::UnscaledDeltaTime();
    if (time_ >= file_->Length()) return End();
    ShowPicture();
  } catch (const engine::Error& error) {
    engine::Log::Warning(error.what());
    End();
  }

 private:
  template <class T>
  T& Part(std::string_view path) const {
    return *Owner().Find("Screen")->Find(path)->Get<T>();
  }

  void OfferControls(MovieControls controls) {
    const auto offer = [this](std::string_view name, bool offered, std::function<void()> action) {
      auto& button = Part<engine::Button>(name);
      button.Owner().SetActive(offered);
      button.clicked.Add(std::move(action));
    };
    mayEnd_ = controls != MovieControls::Hidden;
    const bool isFull = controls == MovieControls::Full;
    offer("Anywhere", controls == MovieControls::CancelOnInput, [this] { End(); });
    offer("Skip", isFull || controls == MovieControls::Minimal, [this] { End(); });
    offer("Pause", isFull, [this] { PauseOrResume(); });
    Part<engine::ProgressBar>("Progress").Owner().SetActive(isFull);
  }

  void ShowPicture() {
    auto& picture = Part<engine::Picture>("Picture");
    // An empty image means that the texture still holds the due picture. The size is set below all
    // the same, as the screen may have changed.
    if (engine::Image image = file_->PictureAt(time_); image.Width() > 0) {
      size_ = {1.0f * image.Width(), 1.0f * image.Height()};
      if (picture.GetTexture()) {
        picture.GetTexture()->Replace(std::move(image));
      } else {
        picture.SetTexture(std::make_shared<engine::Texture>(std::move(image)));
      }
    }
    const engine::Rect screen = Part<engine::Widget>("Back").LocalRect();
    const Vector2 size = ScaledSize(size_, {screen.width, screen.height}, scaling_);
    picture.SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    Part<engine::ProgressBar>("Progress").SetValue(static_cast<float>(time_ / file_->Length()));
  }

  // From the present time on, as loud as the player likes music.
  void PlaySound() {
    // Whole moments are counted before doubling, so the cut falls on a left sample: 1.5 seconds
    // give 2 * 66150 = 132300. A silent movie, or sound that ends before the pictures, returns in
    // the next line.
    const size_t heard = 2 * static_cast<size_t>(time_ * MovieFile::kSoundRate);
    if (heard >= sound_.size()) return;
    voice_.SetClip(std::make_shared<engine::AudioClip>(
        "movie", std::vector(sound_.begin() + heard, sound_.end()), 2, MovieFile::kSoundRate));
    if (const SoundManager* sounds = SoundManager::Instance()) {
      voice_.SetVolume(sounds->VolumeBgm());
      voice_.SetMute(sounds->MuteFlag());
    }
    voice_.Play();
  }

  void PauseOrResume() {
    isPaused_ = !isPaused_;
    isPaused_ ? voice_.Stop() : PlaySound();
    Part<engine::Sprite>("Pause/Icon").SetSpriteName(isPaused_ ? "icon_play" : "icon_pause");
  }

  void End() { Owner().DestroyNow(); }

  std::optional<MovieFile> file_;
  std::vector<float> sound_;
  engine::Voice voice_;
  MovieScaling scaling_ = MovieScaling::AspectFit;
  // Not zero, since ScaledSize may divide by it before a picture has come.
  Vector2 size_{1, 1};
  double time_ = 0;
  bool isPaused_ = false;
  bool mayEnd_ = false;
};

}  // namespace

void ScreenMovies::Register() {
  if (engine::Registry::Find("Projector")) return;
  engine::Registry::Class<Projector, engine::Component>("Projector")
      .Operations<&Projector::OnBackKey>();
}

void ScreenMovies::Play(const engine::Movie& movie) {
  if (screen_) screen_->DestroyNow();
  screen_ = engine::Resources::Create("Common/MovieScreen");
  try {
    screen_->Add<Projector>().Begin(movie);
  } catch (const engine::Error& error) {
    engine::Log::Warning(error.what());
    // Begin may have failed after it took the back key; destroying the screen gives it back
    // through OnDestroy.
    if (screen_) screen_->DestroyNow();
  }
}

}  // namespace media
