// The program that players start. With "--picture FILE" it draws without a display, until
// everything stands still, and saves what it shows. With "--members CLASS" it lists what layouts
// and scripts reach of a class.

#include <iostream>
#include <string_view>

#include "account/RegisterAccount.h"
#include "contentstore/RegisterContentStore.h"
#include "dungeon/RegisterDungeon.h"
#include "engine/Engine.h"
#include "engine/device/App.h"
#include "engine/device/Devices.h"
#include "engine/frame/Frame.h"
#include "engine/object/MemberList.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Files.h"
#include "foundation/Registration.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/RegisterMasterData.h"
#include "scripting/host/RegisterScripting.h"
#include "services/RegisterServices.h"
#include "startup/LoadingScreen.h"
#include "startup/RegisterStartup.h"
#include "webapi/RegisterWebApi.h"

using engine::Engine;

namespace {

constexpr const char* kTitle = "Tavrolin";

void ChooseLocale() {
  if (pqLocalization::IsValidLocale()) return;
  const bool isJapanese = engine::Devices::Get().app->Language() == "ja";
  pqLocalization::SetLocale(isJapanese ? "jp" : "en");
}

void RegisterGame() {
  engine::RegisterEngine();
  RegisterFoundation();
  RegisterContentStore();
  RegisterMasterData();
  RegisterScripting();
  RegisterServices();
  RegisterWebApi();
  RegisterAccount();
  RegisterDungeon();
  RegisterStartup();
  LoadingScreen::Register();
}

int ListMembers(const char* name) {
  RegisterGame();
  const engine::ClassInfo* info = engine::Registry::Find(name);
  if (!info) throw engine::Error("there is no class " + std::string(name));
  std::cout << engine::MemberList(*info);
  return 0;
}

int SavePicture(const char* file) {
  constexpr int kFrames = 120;
  engine::Frame::Run(1 / 60.0, kFrames);
  engine::Files::Replace(file, Engine::Picture().EncodePng());
  return 0;
}

int Run(int argumentCount, char** arguments) {
  const std::string_view option = argumentCount == 3 ? arguments[1] : "";
  if (option == "--members") return ListMembers(arguments[2]);
  const bool isPicture = option == "--picture";
  engine::StoreAppLink(argumentCount, arguments);
  Engine::Start(isPicture ? Engine::Display::Image : Engine::Display::Window, kTitle);
  RegisterGame();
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
