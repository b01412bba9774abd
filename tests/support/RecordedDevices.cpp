/*
 * Replaces the device services with versions that write their calls as text into one shared list
 * and answer from fields that the test sets. A common template formats the lines, and each service
 * adds only its own functions. The constructor of RecordedDevices installs them all in the global
 * Devices, and its destructor puts a fresh set in their place. Questions such as IsReady are
 * answered without leaving a line, so the list holds what the game did and not how often it asked.
 */
#include "tests/support/RecordedDevices.h"

#include <sstream>
#include <string_view>
#include <utility>

using namespace engine;

// A service that writes its calls into the list of its test.
template <typename Service>
class Recorder : public Service {
 public:
  // The notes are held jointly, so a recorder that outlives the test's object can still write its
  // calls. The test itself is only a reference: functions that read answers from it must not be
  // called after it is gone.
  Recorder(RecordedDevices& test, std::string name)
      : test_(test), notes_(test.notes_), name_(std::move(name)) {}

 protected:
  template <typename... Arguments>
  void Note(std::string_view function, const Arguments&... arguments) {
    std::ostringstream line;
    line << std::boolalpha << name_ << '.' << function;
    // The first argument is preceded by a space and the later ones by a comma, as exchange hands
    // out the old separator and stores the next. SetMargins with 1, 2, 3 and 4 becomes
    // "webView.SetMargins 1, 2, 3, 4". A call without arguments never reads the separator, hence
    // the attribute.
    [[maybe_unused]] const char* separator = " ";
    ((line << std::exchange(separator, ", ") << arguments), ...);
    notes_->calls.push_back(line.str());
  }

  RecordedDevices& test_;
  const std::shared_ptr<RecordedDevices::Notes> notes_;
  const std::string name_;
};

namespace {

// Two values become "{a=1, b=2}" and an empty list "{}". A text longer than its opening brace
// already holds a value, so the next one needs a comma.
std::string TextOf(const ReportValues& values) {
  std::string text = "{";
  for (const auto& [name, value] : values) {
    text += (text.size() > 1 ? ", " : "") + name + "=" + value;
  }
  return text + "}";
}

std::string_view TextOf(AdvertKind kind) {
  return kind == AdvertKind::Interstitial ? "interstitial" : "video";
}

class RecordedApp : public Recorder<App> {
 public:
  using Recorder::Recorder;
  void Quit() override {
    Note("Quit");
    // The base class still does its part after the note, so the game sees the usual effect of
    // quitting.
    App::Quit();
  }
  bool OpenAddress(std::string_view address) override {
    Note("OpenAddress", address);
    // The call is noted whatever the answer, so a test can also check the attempts that are
    // refused.
    return test_.opensAddresses;
  }
  bool OpenApp(std::string_view app, std::string_view address) override {
    Note("OpenApp", app, address);
    return test_.opensAddresses;
  }
  std::string DeviceId() override { return test_.deviceId; }
  bool IsDebugBuild() override { return test_.isDebugBuild; }
  void SetNeverSleeps(bool never) override { Note("SetNeverSleeps", never); }
  void SetFullScreen(bool full) override { Note("SetFullScreen", full); }
  void SetCacheLimit(int64_t bytes) override { Note("SetCacheLimit", bytes); }
};

class RecordedClipboard : public Recorder<Clipboard> {
 public:
  using Recorder::Recorder;
  void SetText(std::string_view text) override {
    Note("SetText", text);
    // Passed on to the base class as well, so that the recorder adds a note without replacing what
    // the clipboard does.
    Clipboard::SetText(text);
  }
};

class RecordedPrompt : public Recorder<TextPrompt> {
 public:
  using Recorder::Recorder;
  void Ask(PromptQuestion question, Answer answer) override {
    Note("Ask", question.title, question.message, question.text);
    // The answer is posted as an event and not given inside Ask, so the game gets it only after
    // this call has returned. The text and the button are read when the event runs: a test may
    // still set them after the question, but its RecordedDevices must live until then.
    DeviceEvents::Post([&test = test_, answer = std::move(answer)] {
      answer(test.promptText, test.promptButton);
    });
  }
};

class RecordedWebView : public Recorder<WebView> {
 public:
  using Recorder::Recorder;
  ~RecordedWebView() override {
    Note("Destroy");
    // A newer view may have taken this place. If A and then B are created, closing A must leave
    // the pointer at B; only closing B clears it. Just the shared notes are used here, as the view
    // may be closed after the test's object is gone.
    if (notes_->webView == this) notes_->webView = nullptr;
  }
  void SetUserAgentAddition(std::string_view text) override { Note("SetUserAgentAddition", text); }
  void SetMargins(int left, int top, int right, int bottom) override {
    Note("SetMargins", left, top, right, bottom);
  }
  void Load(std::string_view address) override { Note("Load", address); }
  void RunScript(std::string_view script) override { Note("RunScript", script); }
  void SetVisible(bool visible) override { Note("SetVisible", visible); }
};

class RecordedWebViews : public Recorder<WebViews> {
 public:
  using Recorder::Recorder;
  std::unique_ptr<WebView> Create() override {
    Note("Create");
    auto view = std::make_unique<RecordedWebView>(test_, "webView");
    // The caller owns the view. The notes keep a plain pointer, which the view's destructor
    // clears.
    notes_->webView = view.get();
    return view;
  }
};

class RecordedMovies : public Recorder<MoviePlayer> {
 public:
  using Recorder::Recorder;
  void Play(const Movie& movie) override {
    // The two options are written as numbers, so expected lines must give their numeric values.
    Note("Play", movie.file.string(), static_cast<int>(movie.controls),
         static_cast<int>(movie.scaling));
  }
  bool IsPlaying() override { return test_.moviePlays; }
};

class RecordedLocation : public Recorder<LocationService> {
 public:
  using Recorder::Recorder;
  void Start() override {
    Note("Start");
    running_ = true;
  }
  void Stop() override {
    Note("Stop");
    running_ = false;
  }
  bool IsEnabledByUser() override { return test_.locationEnabled; }
  LocationStatus Status() override {
    // Running takes both a Start and the user's permission. The permission is read on each call,
    // so a test that clears locationEnabled after Start sees Stopped at once, and Running again
    // when it is set back.
    return running_ && test_.locationEnabled ? LocationStatus::Running : LocationStatus::Stopped;
  }
  float Latitude() override { return test_.latitude; }
  float Longitude() override { return test_.longitude; }

 private:
  bool running_ = false;
};

class RecordedNotifications : public Recorder<NotificationService> {
 public:
  using Recorder::Recorder;
  void Create(std::string_view ticker, std::string_view title, std::string_view text,
              int32_t delaySeconds) override {
    Note("Create", ticker, title, text, delaySeconds);
  }
  void Clear() override { Note("Clear"); }
};

class RecordedAdverts : public Recorder<AdvertNetwork> {
 public:
  using Recorder::Recorder;
  void Start(std::string_view appId) override { Note("Start", appId); }
  // The kind of advert plays no part: a place in the ready set is ready for interstitials and
  // videos alike, and in both advert networks.
  bool IsReady(AdvertKind, std::string_view place) override { return test_.ready.contains(place); }
  void Cache(AdvertKind kind, std::string_view place) override {
    Note("Cache", TextOf(kind), place);
  }
  void Show(AdvertKind kind, std::string_view place) override { Note("Show", TextOf(kind), place); }
};

class RecordedOffers : public Recorder<OfferService> {
 public:
  using Recorder::Recorder;
  void Request(std::string_view placement) override { Note("Request", placement); }
  // Available and ready are the same here, since both look in the one set that the adverts use
  // too.
  bool IsAvailable(std::string_view placement) override { return test_.ready.contains(placement); }
  bool IsReady(std::string_view placement) override { return test_.ready.contains(placement); }
  void Show(std::string_view placement) override { Note("Show", placement); }
  void CompleteReward(std::string_view requestId) override { Note("CompleteReward", requestId); }
  void SetUser(std::string_view id) override { Note("SetUser", id); }
  void SetUserLevel(int32_t level) override { Note("SetUserLevel", level); }
  void SetCohort(int32_t number, std::string_view group) override {
    Note("SetCohort", number, group);
  }
  void TrackEvent(std::string_view category, std::string_view name, std::string_view parameter1,
                  std::string_view parameter2, int64_t value) override {
    Note("TrackEvent", category, name, parameter1, parameter2, value);
  }
};

class RecordedReports : public Recorder<ReportService> {
 public:
  using Recorder::Recorder;
  void Start(const ReportValues& keys) override { Note("Start", TextOf(keys)); }
  void SetUser(std::string_view id) override { Note("SetUser", id); }
  void SetProperty(std::string_view name, std::string_view value) override {
    Note("SetProperty", name, value);
  }
  void Track(std::string_view event, const ReportValues& values) override {
    Note("Track", event, TextOf(values));
  }
};

}  // namespace

// Services of the same class differ only by the name given here, which starts each of their lines.
// Expected calls in tests depend on these names.
RecordedDevices::RecordedDevices() {
  Devices& devices = Devices::Get();
  devices.app = std::make_unique<RecordedApp>(*this, "app");
  devices.clipboard = std::make_unique<RecordedClipboard>(*this, "clipboard");
  devices.prompt = std::make_unique<RecordedPrompt>(*this, "prompt");
  devices.webViews = std::make_unique<RecordedWebViews>(*this, "webViews");
  devices.movies = std::make_unique<RecordedMovies>(*this, "movies");
  devices.location = std::make_unique<RecordedLocation>(*this, "location");
  devices.notifications = std::make_unique<RecordedNotifications>(*this, "notifications");
  devices.firstAdverts = std::make_unique<RecordedAdverts>(*this, "firstAdverts");
  devices.secondAdverts = std::make_unique<RecordedAdverts>(*this, "secondAdverts");
  devices.offers = std::make_unique<RecordedOffers>(*this, "offers");
  devices.analytics = std::make_unique<RecordedReports>(*this, "analytics");
  devices.appEvents = std::make_unique<RecordedReports>(*this, "appEvents");
  devices.installTracking = std::make_unique<RecordedReports>(*this, "installTracking");
  devices.attribution = std::make_unique<RecordedReports>(*this, "attribution");
  devices.betaDistribution = std::make_unique<RecordedReports>(*this, "betaDistribution");
  devices.crashReports = std::make_unique<RecordedReports>(*this, "crashReports");
}

// The recorders are destroyed by this assignment, while the fields they refer to still exist,
// since members go only after the destructor's body. Services that were installed before the test
// are not brought back.
RecordedDevices::~RecordedDevices() { Devices::Get() = Devices(); }
