#pragma once

#include <cstdint>
#include <memory>
#include <string>

enum class DialogMode { Info, Confirm };

// The form of the common dialog that WindowManager::ShowDialog shows.
class DialogOption {
 public:
  DialogOption();

  DialogMode Mode = DialogMode::Info;
  std::string CloseText;           // of the one button in mode Info
  std::string OkText, CancelText;  // of the two in mode Confirm

  static std::shared_ptr<DialogOption> Default();

  static void Register();
};

// For scripts only: nothing in the game reads it.
class DialogManagerOption {
 public:
  int32_t X = 0;
  int32_t Y = 0;

  static void Register();
};
