#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// The running program and the machine below it. These are the real values; what reaches outside
// (other programs, the screen) is silent until there is a window.
class App {
 public:
  virtual ~App() = default;

  // The frame loop ends after the current frame.
  virtual void Quit() { quits_ = true; }
  bool IsQuitting() const { return quits_; }

  // Opens the address in the system's browser, or in the named app when it is installed. False when
  // nothing was opened.
  virtual bool OpenAddress(std::string_view /*address*/) { return false; }
  virtual bool OpenApp(std::string_view /*app*/, std::string_view /*address*/) { return false; }

  virtual std::string
  DeviceId();  // 32 hexadecimal digits; the same as long as the game is installed
  virtual std::string DeviceName();
  virtual std::string DeviceModel();
  virtual std::string SystemText();  // name and version of the operating system
  virtual std::string Language();    // that the player's system speaks: "ja", "en", ...
  virtual int ProcessorCount();
  virtual bool IsDebugBuild();

  virtual void SetNeverSleeps(bool /*never*/) {}
  virtual void SetFullScreen(bool /*full*/) {}
  virtual void SetCacheLimit(int64_t /*bytes*/) {}  // bundles are read from their files: no cache

 private:
  bool quits_ = false;
};

// A link of the game's own scheme among the program's arguments is kept under the preference
// "tavrolin", where the game picks it up.
void StoreAppLink(int argumentCount, const char* const* arguments);

}  // namespace engine
