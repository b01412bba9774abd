#pragma once

// What the phone and outside services offer the game: pages, movies, adverts, reports, push
// messages, the place on earth, the clipboard, a text prompt, the app itself. The game reaches each
// of them here and nowhere else:
//
//   Devices::Get().analytics->SetUser("17");
//
// Each service is a class whose own functions are silent: nothing happens, and no success or
// failure is reported that did not take place. A platform that has the service puts a derived class
// in its place; a test puts recorders there (tests/support/RecordedDevices.h).

#include <memory>

#include "engine/device/AdvertNetwork.h"
#include "engine/device/App.h"
#include "engine/device/Clipboard.h"
#include "engine/device/LocationService.h"
#include "engine/device/MoviePlayer.h"
#include "engine/device/NotificationService.h"
#include "engine/device/OfferService.h"
#include "engine/device/PushService.h"
#include "engine/device/ReportService.h"
#include "engine/device/TextPrompt.h"
#include "engine/device/WebView.h"
#include "engine/device/rooms/RoomLink.h"

namespace engine {

struct Devices {
  std::unique_ptr<App> app = std::make_unique<App>();
  std::unique_ptr<Clipboard> clipboard = std::make_unique<Clipboard>();
  std::unique_ptr<TextPrompt> prompt = std::make_unique<TextPrompt>();
  std::unique_ptr<WebViews> webViews = std::make_unique<WebViews>();
  std::unique_ptr<MoviePlayer> movies = std::make_unique<MoviePlayer>();
  std::unique_ptr<LocationService> location = std::make_unique<LocationService>();
  std::unique_ptr<NotificationService> notifications = std::make_unique<NotificationService>();
  std::unique_ptr<PushService> push = std::make_unique<PushService>();
  std::unique_ptr<AdvertNetwork> firstAdverts = std::make_unique<AdvertNetwork>();
  std::unique_ptr<AdvertNetwork> secondAdverts = std::make_unique<AdvertNetwork>();
  std::unique_ptr<OfferService> offers = std::make_unique<OfferService>();
  std::unique_ptr<RoomService> rooms = std::make_unique<RoomService>();
  std::unique_ptr<ReportService> analytics = std::make_unique<ReportService>();
  std::unique_ptr<ReportService> appEvents = std::make_unique<ReportService>();
  std::unique_ptr<ReportService> installTracking = std::make_unique<ReportService>();
  std::unique_ptr<ReportService> attribution = std::make_unique<ReportService>();
  std::unique_ptr<ReportService> betaDistribution = std::make_unique<ReportService>();
  std::unique_ptr<ReportService> crashReports = std::make_unique<ReportService>();

  static Devices& Get();
};

}  // namespace engine
