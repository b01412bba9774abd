#pragma once

// Device services for a test: while one of these lives, all of them write down what the game calls,
// in order, and the test raises their events.
//
//   RecordedDevices devices;
//   devices.ready.insert("Home");                        // has something to show there
//   ...
//   engine::Devices::Get().offers->dismissed.Raise("Home");
//   EXPECT_THAT(devices.Calls(), ElementsAre("offers.Show Home"));

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/device/Devices.h"

class RecordedDevices {
 public:
  RecordedDevices();
  ~RecordedDevices();
  RecordedDevices(const RecordedDevices&) = delete;
  RecordedDevices& operator=(const RecordedDevices&) = delete;

  // "service.Function argument, argument"
  const std::vector<std::string>& Calls() const { return notes_->calls; }
  void Forget() { notes_->calls.clear(); }
  // Of what the game asks elsewhere, in between.
  void Note(std::string call) { notes_->calls.push_back(std::move(call)); }

  // The web view that was created last, or none when it is closed.
  engine::WebView* WebView() const { return notes_->webView; }

  // What the services answer.
  std::set<std::string, std::less<>> ready;  // placements, and places of adverts
  std::string promptText;
  std::string promptButton = "Cancel";
  bool moviePlays = false;
  bool locationEnabled = false;
  float latitude = 0;
  float longitude = 0;
  bool opensAddresses = true;
  bool isDebugBuild = false;
  std::string deviceId = "00000000000000000000000000000000";

 private:
  template <typename Service>
  friend class Recorder;

  // Web views belong to the game and may outlive the test's services.
  struct Notes {
    std::vector<std::string> calls;
    engine::WebView* webView = nullptr;
  };
  std::shared_ptr<Notes> notes_ = std::make_shared<Notes>();
};
