/*
 * Registers the screen movies, then puts page views and movies into the engine's device slots.
 */
#include "media/Media.h"

#include "engine/device/Devices.h"
#include "media/movies/ScreenMovies.h"
#include "media/pages/PageView.h"

void UseMedia() {
  media::ScreenMovies::Register();
  engine::Devices::Get().webViews = std::make_unique<media::PageViews>();
  engine::Devices::Get().movies = std::make_unique<media::ScreenMovies>();
}
