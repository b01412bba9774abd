/*
 * Turns a movie request into Options and runs them through one coroutine, Play, which looks the
 * file up in the store, hands it to the device, waits frame by frame and then restores the music
 * and moves on. PlayOneShot fills the options from a flag, PlayForHome from a query text. The
 * shared state is isPlay: Play sets it before its first wait and clears it after the movie, and
 * PlayMovie reads it to drop a request while one runs. The other two entries do not look at it.
 */
#include "services/movies/MoviePlayerManager.h"

#include "contentstore/Cfs.h"
#include "engine/device/Devices.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "scripting/host/ScriptMachine.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"

namespace {

using engine::MovieControls;
using engine::MovieScaling;
using NextScreen = void (HomeController::*)();

template <class T>
using MovieChoice = std::pair<std::string_view, T>;

constexpr MovieChoice<MovieControls> kMovieModes[] = {
    {"CancelOnInput", MovieControls::CancelOnInput},
    {"Hidden", MovieControls::Hidden},
    {"Minimal", MovieControls::Minimal},
    {"Full", MovieControls::Full}};
constexpr MovieChoice<MovieScaling> kMovieScalings[] = {{"AspectFit", MovieScaling::AspectFit},
                                                        {"AspectFill", MovieScaling::AspectFill},
                                                        {"Fill", MovieScaling::Fill},
                                                        {"None", MovieScaling::None}};
constexpr MovieChoice<NextScreen> kNextScreens[] = {{"Shop", &HomeController::ShowShop},
                                                    {"Gacha", &HomeController::ShowDraws},
                                                    {"Event", &HomeController::ShowEventAreas}};

// A word that is none of the choices leaves the setting as it is.
template <class T, size_t N>
void Choose(T& setting, std::string_view word, const MovieChoice<T> (&choices)[N]) {
  // The match is exact and minds the case: "Full" sets a value, "full" leaves the setting alone.
  for (const auto& [name, value] : choices) {
    if (name == word) setting = value;
  }
}

}  // namespace

struct MoviePlayerManager::Options {
  engine::Movie movie;
  bool isForHome = false;
  bool pausesMusic = false;
  NextScreen next = nullptr;
};

void MoviePlayerManager::PlayMovie(const std::string& fileName, bool isSkip) {
  if (HasInstance() && !Instance()->isPlay) Instance()->PlayOneShot(fileName, isSkip);
}

void MoviePlayerManager::PlayOneShot(const std::string& filename, bool isSkip) {
  Options options;
  options.movie.controls = isSkip ? MovieControls::CancelOnInput : MovieControls::Hidden;
  StartRoutine(Play(filename, options));
}

void MoviePlayerManager::PlayForHome(const std::string& filename, const std::string& param) {
  Options options;
  options.isForHome = true;
  // npos + 1 is 0: a text without "?" is all query.
  for (const auto item : Split(std::string_view(param).substr(param.find('?') + 1), "&")) {
    const auto parts = Split(item, "=");
    // Only a plain pair counts: "mode=Full" gives two parts, while "mode" alone gives one and is
    // skipped.
    if (parts.size() != 2) continue;
    if (parts[0] == "mode") Choose(options.movie.controls, parts[1], kMovieModes);
    if (parts[0] == "scaling") Choose(options.movie.scaling, parts[1], kMovieScalings);
    if (parts[0] == "onNext") Choose(options.next, parts[1], kNextScreens);
    // Any text after the equals sign means yes, whatever it says.
    if (parts[0] == "pauseBGM") options.pausesMusic = !parts[1].empty();
  }
  StartRoutine(Play(filename, options));
}

// Both parameters are taken by value because the coroutine outlives the call: the options of
// PlayOneShot and PlayForHome are locals, gone when a later frame resumes it.
engine::Routine MoviePlayerManager::Play(std::string filename, Options options) {
  const std::string stored = filename + ".mp4";
  isPlay = _G::Cfs && _G::Cfs->Exists(stored);
  if (!isPlay) {
    Configure::Log("Dev", "Not Found Movie:" + filename);
    co_return;
  }
  options.movie.file = _G::Cfs->LocalPathFromFile(stored);
  if (options.pausesMusic) {
    SoundManager::PauseBGM(true);
    SoundManager::LockBGM();
  }

  engine::Devices::Get().movies->Play(options.movie);
  while (engine::Devices::Get().movies->IsPlaying()) co_await engine::NextFrame();
  // isPlay stays true over these two frame ends, so whoever waits on it goes on only after them.
  co_await engine::EndOfFrame();
  co_await engine::EndOfFrame();

  // Cleared before the next screen opens, so that a PlayMovie call made from there is not dropped.
  isPlay = false;
  // Only PlayForHome sets pausesMusic, and it sets isForHome too, so the lock taken above has its
  // unlock here. It comes before the music is resumed.
  if (options.isForHome) SoundManager::UnlockBGM();
  if (options.pausesMusic) SoundManager::PauseBGM(false, {});
  if (options.next) (Port<HomeController>::Get().*options.next)();
}

void MoviePlayerManager::Register() {
  using Self = MoviePlayerManager;
  engine::Registry::Class<Self, engine::Component>("MoviePlayerManager")
      .ForScripts()
      .Property<&Self::Instance>("Instance")
      .Fields<&Self::isPlay>()
      .Operations<&Self::GetInstance, &Self::PlayOneShot, &Self::PlayForHome>();
  ScriptMachine::Services().Operations<&Self::PlayMovie>();
}
