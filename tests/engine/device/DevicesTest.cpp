/*
 * Checks what the services of a device do when no real device stands behind them, and how device
 * events travel. Events are queued when raised and reach their handlers only in
 * DeviceEvents::Deliver, so the tests call it before they look at results. Recorded devices stand
 * in where a test has to raise events of its own.
 */
#include <gmock/gmock.h>

#include "engine/device/Devices.h"
#include "engine/system/Preferences.h"
#include "tests/support/RecordedDevices.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(DevicesTest, SilentServicesNeitherSucceedNorCallBack) {
  Devices devices;
  bool told = false;
  devices.offers->failed.SetHandler([&](const std::string&) { told = true; });
  devices.offers->dismissed.SetHandler([&](const std::string&) { told = true; });
  devices.firstAdverts->closed.SetHandler([&](AdvertKind) { told = true; });
  devices.offers->Request("Home");
  devices.offers->Show("Home");
  devices.firstAdverts->Cache(AdvertKind::RewardedVideo, "");
  devices.firstAdverts->Show(AdvertKind::RewardedVideo, "");
  devices.movies->Play({.file = "film.mp4"});
  // Without this call a wrongly raised event would wait unseen and the test would prove nothing.
  DeviceEvents::Deliver();
  EXPECT_FALSE(told);
  EXPECT_FALSE(devices.offers->IsAvailable("Home"));
  EXPECT_FALSE(devices.movies->IsPlaying());
  EXPECT_FALSE(devices.app->OpenAddress("https://game/"));
}

TEST(DevicesTest, ASilentPromptAnswersCancelOnceInALaterFrame) {
  TextPrompt prompt;
  std::vector<std::string> answers;
  prompt.Ask({.title = "Name", .message = "?", .text = "old"}, [&](auto& text, auto& button) {
    answers.push_back(text + "|" + button);
    // Asking again from within the answer must work. The second Deliver may answer this new
    // question, but must not repeat the answer to the first.
    prompt.Ask({.title = "Again", .message = "?", .text = ""}, [](auto&, auto&) {});
  });
  EXPECT_TRUE(answers.empty());
  DeviceEvents::Deliver();
  DeviceEvents::Deliver();
  // The text comes back as it was given, together with the name of the button.
  EXPECT_THAT(answers, ElementsAre("old|Cancel"));
}

TEST(DevicesTest, MessagesOfAClosedPageAreLost) {
  RecordedDevices recorded;
  auto view = Devices::Get().webViews->Create();
  int messages = 0;
  view->messageReceived.SetHandler([&](const PageMessage&) { ++messages; });
  recorded.WebView()->messageReceived.Raise({.text = "one", .page = "https://game/"});
  DeviceEvents::Deliver();
  recorded.WebView()->messageReceived.Raise({.text = "two", .page = "https://game/"});
  // The second message was raised while the page was open but not yet delivered. Closing the page
  // drops it, so a handler is not called for a view that has gone.
  view.reset();
  DeviceEvents::Deliver();
  EXPECT_EQ(messages, 1);
  EXPECT_THAT(recorded.Calls(), ElementsAre("webViews.Create", "webView.Destroy"));
}

TEST(DevicesTest, TheDeviceKeepsItsIdAndTakesLinks) {
  App app;
  const std::string id = app.DeviceId();
  EXPECT_THAT(id, testing::MatchesRegex("[0-9a-f]{32}"));
  // A new App gives the same id, so the id is kept outside the object.
  EXPECT_EQ(App().DeviceId(), id);
  EXPECT_GT(app.ProcessorCount(), 0);

  // Only the third argument is stored, with its query unchanged: the first is a bare name without
  // "://", the second an option, the last has another scheme.
  const char* const arguments[] = {"tavrolin", "--fast", "tavrolin://shop?tab=2&new", "https://x/"};
  Preferences::Load();
  StoreAppLink(4, arguments);
  EXPECT_EQ(Preferences::GetString("tavrolin"), "tavrolin://shop?tab=2&new");
}

}  // namespace
}  // namespace engine
