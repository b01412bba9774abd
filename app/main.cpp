// The program that players start. With "--picture FILE" it draws without a display, until
// everything stands still, and saves what it shows.

#include <iostream>
#include <string_view>

#include "dungeon/RegisterDungeon.h"
#include "engine/Engine.h"
#include "engine/device/App.h"
#include "engine/device/Devices.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Files.h"
#include "foundation/Registration.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/RegisterMasterData.h"
#include "startup/LoadingScreen.h"

using engine::Engine;

namespace {

constexpr const char* kTitle = "Tavrolin";

void ChooseLocale() {
  if (pqLocalization::IsValidLocale()) return;
  const bool isJapanese = engine::Devices::Get().app->Language() == "ja";
  pqLocalization::SetLocale(isJapanese ? "jp" : "en");
}

int SavePicture(const char* file) {
  constexpr int kFrames = 120;
  engine::Frame::Run(1 / 60.0, kFrames);
  engine::Files::Replace(file, Engine::Picture().EncodePng());
  return 0;
}

int Run(int argumentCount, char** arguments) {
  const bool isPicture = argumentCount == 3 && std::string_view(arguments[1]) == "--picture";
  engine::StoreAppLink(argumentCount, arguments);
  Engine::Start(isPicture ? Engine::Display::Image : Engine::Display::Window, kTitle);
  RegisterFoundation();
  RegisterMasterData();
  RegisterDungeon();
  LoadingScreen::Register();
  ChooseLocale();
  engine::Scenes::LoadAtOnce("00_Initialize");
  const int status = isPicture ? SavePicture(arguments[2]) : Engine::Run();
  Engine::Stop();
  return status;
}

}  // namespace

int main(int argumentCount, char** arguments) {
  try {
    return Run(argumentCount, arguments);
  } catch (const std::exception& error) {
    std::cerr << kTitle << ": " << error.what() << '\n';
    return 1;
  }
}
