/*
 * Registers the classes of the developer tools with the engine and then opens the DeveloperEntries
 * port with Entries. Through that port the debug panel gets the cheat menu and the list of test
 * scenes, and the location test can be opened. RegisterDevtools has to run before a scene that
 * uses one of these classes by its registered name.
 */
#include "devtools/RegisterDevtools.h"

#include "devtools/benches/CharacterMonitor.h"
#include "devtools/benches/GeolocationTestManager.h"
#include "devtools/benches/TestAgility.h"
#include "devtools/benches/VornPickerSample.h"
#include "devtools/benches/VornViewerManager.h"
#include "devtools/cheats/DebugWindowManager.h"
#include "devtools/cheats/pqDebug.h"
#include "devtools/pilot/AutoPilotGameManager.h"
#include "devtools/pilot/AutoPilotHomeManager.h"
#include "devtools/pilot/AutoPilotResultManager.h"
#include "devtools/pilot/PvpAutoTest.h"
#include "devtools/samples/BannerSample.h"
#include "devtools/samples/DebugManager.h"
#include "devtools/samples/LogHandler.h"
#include "devtools/samples/SmallSamples.h"
#include "devtools/samples/SparePieces.h"
#include "engine/resource/Resources.h"
#include "home/controller/HomeManager.h"
#include "home/developer/DeveloperMenu.h"
#include "startup/flow/SceneChanger.h"

namespace {

void ChooseTestScene() {
  DeveloperMenu menu("Test scenes", 0);
  for (const char* scene :
       {"TestDebug", "TestAgility", "TestBanner", "TestFairyDialog", "TestWidgets"}) {
    // The lambda copies the pointer, not the text. That holds because the names are string
    // literals, which live as long as the program; a reference to the loop variable would dangle
    // once the menu is built.
    menu.Add(scene, [scene] { SceneChanger::Instance()->ChangeScene(scene).Subscribe(); });
  }
}

class Entries final : public DeveloperEntries {
 public:
  void AddDebugMenu(DebugPanel& panel) override {
    pqDebug::AddDebugMenu(*HomeManager::Instance(), panel);
    DeveloperMenu(panel).Add("Test scenes", ChooseTestScene);
  }

  void OpenLocationTest() override {
    // Closing the location test only switches its object off, so one that is still there is
    // switched on again instead of being created a second time.
    if (auto* test = GeolocationTestManager::Instance()) return test->Owner().SetActive(true);
    engine::Resources::Create("Developer/LocationTest", engine::Scenes::Find("Camera"));
  }
};

}  // namespace

void RegisterDevtools() {
  DebugWindowManager::Register();
  AutoPilotHomeManager::Register();
  AutoPilotGameManager::Register();
  AutoPilotResultManager::Register();
  PvpAutoTest::Register();
  CharacterMonitor::Register();
  TestAgility::Register();
  VornViewerManager::Register();
  VornPickerSample::Register();
  GeolocationTestManager::Register();
  DebugManager::Register();
  Pelquin::LogHandler::Register();
  BannerSample::Register();
  RegisterSmallSamples();
  SparePieces::Register();
  Port<DeveloperEntries>::OpenForGood<Entries>();
}
