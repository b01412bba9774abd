#pragma once

// Plays movies of the content store over the whole screen. There is one, from the first scene on.
// A movie that the store lacks, or that the device cannot play, ends at once.
//
//   MoviePlayerManager::PlayMovie("prologue", true);
//   co_await Until([] { return !MoviePlayerManager::Instance()->isPlay; });

#include <string>

#include "engine/frame/Routine.h"
#include "foundation/scene/Singletons.h"

class MoviePlayerManager : public SoleComponent<MoviePlayerManager> {
 public:
  bool isPlay = false;

  static MoviePlayerManager* GetInstance() { return Instance(); }
  // PlayOneShot, unless there is no manager or a movie is playing.
  static void PlayMovie(const std::string& fileName, bool isSkip);

  // With `isSkip` a touch ends the movie.
  void PlayOneShot(const std::string& filename, bool isSkip);
  // `param` is a query such as "mode=Full&scaling=Fill&pauseBGM=1&onNext=Shop", or a link with one.
  void PlayForHome(const std::string& filename, const std::string& param);

  static void Register();

 private:
  struct Options;

  engine::Routine Play(std::string filename, Options options);
};
