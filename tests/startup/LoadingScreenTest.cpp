/*
 * Starts the engine, loads the content's first scene and checks that the loading screen fills its
 * bar, counts the areas and names them in the chosen language. Each parameter pairs a locale with
 * a piece of the text expected on the screen.
 */
#include <cstdlib>

#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Files.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/formats/StageDataManager.h"
#include "startup/LoadingScreen.h"

namespace {

// The comma expression runs Register while static objects are set up, so the class is known before
// a scene is loaded.
const bool registered = (LoadingScreen::Register(), true);

// The program's first seconds with the real content, once in each language.
class FirstScreen : public testing::TestWithParam<std::pair<const char*, const char*>> {};

TEST_P(FirstScreen, LoadsTheContentAndCountsIt) {
  const auto [locale, areas] = GetParam();
  engine::Engine::Start(engine::Engine::Display::Image);
  pqLocalization::SetLocale(locale);
  engine::Scenes::LoadAtOnce("00_Initialize");
  engine::Frame::Run(1 / 60.0, 3);
  auto* screen = engine::Scenes::FindFirst<LoadingScreen>();
  ASSERT_TRUE(screen);
  // The bar must still be short after three frames, and ten more must be enough to fill it.
  EXPECT_LT(screen->bar->Value(), 1);
  engine::Frame::Run(1 / 60.0, 10);
  EXPECT_EQ(screen->bar->Value(), 1);
  EXPECT_GT(StageDataManager::Instance()->areaDataDict.Size(), 0u);
  EXPECT_THAT(screen->text->Text(), testing::HasSubstr(areas));
  // Pictures are written only on request, and the locale in the name keeps one language from
  // overwriting the other.
  if (const char* folder = std::getenv("TAVROLIN_PICTURES")) {
    engine::Files::Write(engine::Path(folder) / ("first_screen_" + std::string(locale) + ".png"),
                         engine::Engine::Picture().EncodePng());
  }
  engine::Engine::Stop();
}

INSTANTIATE_TEST_SUITE_P(Languages, FirstScreen,
                         testing::Values(std::pair("jp", "エリア"), std::pair("en", " areas,")));

}  // namespace
