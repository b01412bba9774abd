#pragma once

// Starts the game, each time that the scene "00_Initialize" opens: logo, choice of server and
// language, outside services, login, first downloads, and on to the title. What one step needs of
// the one before it makes the order; OnStartRoutine has it as a list. Never comes back from a login
// that fails: the client of the game server tells the player, who can try again.

#include <string>
#include <string_view>
#include <vector>

#include "engine/device/PushService.h"
#include "engine/frame/Routine.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Label.h"
#include "foundation/scene/Singletons.h"

class InitializeManager : public ScnSingleton<InitializeManager> {
 public:
  engine::Ref<engine::ClipPlayer> logoAnimation;
  engine::Ref<engine::Widget> backSprite;
  engine::Ref<engine::Label> labelConnection;  // notes for developers
  engine::Ref<engine::SceneObject> playRecorder;
  engine::Ref<engine::SceneObject> DevelopPanel;  // has the button to the developer menu
  engine::Ref<engine::SceneObject> crashReporter;

  bool developMenuOpened = false;  // the start waits
  float touchTime = 0;             // for how many seconds three fingers have been held

  // The devices that start in developer mode when the game is new on them.
  static std::vector<std::string> debugDevices();

  // Where the list of game servers is: the folder, and the file of this version in it.
  static std::string HOST_SETTINGS_URI();
  static std::string HOST_SETTINGS_FILE();

  void OnDevelopMenuButtonPushed();
  // From the next server choice on, developers are connected to this address.
  static void SetConnection(std::string_view host);

  // Another game has the player's folders: this one only says so, and ends.
  static inline bool isSecondGame = false;

  static void ApplyVolumes();  // that the player has chosen
  // For what must be said before the language has been chosen.
  static void TranslateTexts();

  engine::Routine OnStartRoutine() override;
  void OnFrame() override;

  static void Register();

 private:
  // --- before the login ---
  engine::Routine TellAndQuit(std::string_view obstacle);
  engine::Routine GoToLogin();
  static void HearPushMessages();
  static void OnTokenReceived(const std::string& token);
  static void OnMessageReceived(const engine::PushMessage& message);
  static void MarkDeveloperDevice();
  void TurnDeveloperModeOn();
  void ConnectDeveloper();
  void StartCrashReports();
  static void StartInstallTracking();
  static void checkMigration();
  static void ReportActivation();
  static void ReportLaunch();

  // --- after it ---
  void OnLogin();
  void ShowDeveloperNotes();
  static void DescribePlayer();
  void StartRecording();
  static void FetchOffers();
  static void ReportFirstStart();
  static void OpenContentStore();
  static engine::Routine DownloadContent();
  static bool RunFirstScript();  // or starts the game anew
  static void QueueFiles(std::string_view partOfName);
};
