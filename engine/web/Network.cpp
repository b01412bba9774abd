#include <algorithm>
#include <cctype>
#include <csignal>
#include <cstdlib>
#include <cstring>

#include <curl/curl.h>

#include "engine/system/Clock.h"
#include "engine/system/Error.h"
#include "engine/web/Transfer.h"

namespace engine {
namespace {

constexpr size_t kLargestBody = size_t{1} << 30;
constexpr long kMostRedirects = 10;

constexpr double kStallLimit = 30;  // seconds in which nothing moves, also while connecting

class CurlConnection;

// The set of all transfers. Never given back: requests in statics may end after everything else.
struct Multi {
  Multi() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    // A server that closes while we write must not end the program.
    std::signal(SIGPIPE, SIG_IGN);
    handle = curl_multi_init();
    if (!handle) throw Error("The web library does not start");
  }
  CURLM* handle;
  std::vector<CurlConnection*> connections;
};

Multi& Shared() {
  static Multi& multi = *new Multi;
  return multi;
}

bool SameLetters(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](unsigned char x, unsigned char y) {
    return std::tolower(x) == std::tolower(y);
  });
}

std::string_view Trimmed(std::string_view text) {
  const size_t first = text.find_first_not_of(" \t\r\n");
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

// Those of the user, and this machine: no proxy reaches the game server that runs on it.
std::string HostsWithoutProxy() {
  const char* lower = std::getenv("no_proxy");
  const char* given = lower ? lower : std::getenv("NO_PROXY");
  const std::string hosts = given ? given : "";
  return hosts == "*" ? hosts : hosts + ",localhost,127.0.0.0/8,::1";
}

class CurlConnection : public Connection {
 public:
  explicit CurlConnection(WebRequest::Transfer& transfer)
      : transfer_(transfer), easy_(curl_easy_init()), lastMove_(Clock::RealtimeSinceStartup()) {
    if (!easy_) throw Error("The web library is out of memory");
    SetRequest();
    SetRules();
    SetAnswer();
    curl_multi_add_handle(Shared().handle, easy_);
    Shared().connections.push_back(this);
  }

  ~CurlConnection() override {
    std::erase(Shared().connections, this);
    curl_multi_remove_handle(Shared().handle, easy_);
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
  }

  CurlConnection(const CurlConnection&) = delete;
  CurlConnection& operator=(const CurlConnection&) = delete;

  bool Owns(const CURL* easy) const { return easy_ == easy; }

  void End(CURLcode result) {
    WebAnswer& answer = transfer_.answer;
    if (result != CURLE_OK) {
      answer.error = tooLarge_ ? "The answer is too large" : curl_easy_strerror(result);
    } else {
      answer.error = HttpError(answer.status, reason_);
    }
    transfer_.done = true;
  }

  void EndIfStalled() {
    if (transfer_.done) return;
    const double now = Clock::RealtimeSinceStartup();
    if (const curl_off_t moved = Moved(); moved != moved_) {
      moved_ = moved;
      lastMove_ = now;
    } else if (now - lastMove_ >= kStallLimit) {
      End(CURLE_OPERATION_TIMEDOUT);
    }
  }

 private:
  void SetRequest() {
    const WebCall& call = transfer_.call;
    curl_easy_setopt(easy_, CURLOPT_URL, call.address.c_str());
    if (call.method == "POST") {
      curl_easy_setopt(easy_, CURLOPT_POST, 1L);
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDS, call.body.data());
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDSIZE_LARGE,
                       static_cast<curl_off_t>(call.body.size()));
      AddHeader("Expect:");  // a large body would wait a second for leave to go
    }
    for (const auto& [name, value] : call.headers) {
      // With a colon and no value, the library leaves the header out; a semicolon sends it empty.
      AddHeader(value.empty() ? name + ";" : name + ": " + value);
    }
    curl_easy_setopt(easy_, CURLOPT_HTTPHEADER, headers_);
  }

  void AddHeader(std::string line) {
    // A line break in a value would smuggle in a header of its own.
    std::erase_if(line, [](char c) { return c == '\r' || c == '\n' || c == '\0'; });
    headers_ = curl_slist_append(headers_, line.c_str());
  }

  void SetRules() {
    curl_easy_setopt(easy_, CURLOPT_PROTOCOLS_STR, "http,https");
    const bool secure = SameLetters(transfer_.call.address.substr(0, 6), "https:");
    curl_easy_setopt(easy_, CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
    // A user agent of the caller's tells who the player is, and must not travel on to another
    // site: such a caller gets the redirect itself.
    const bool hasAgent = std::ranges::count(transfer_.call.headers, "User-Agent",
                                             &WebHeaders::value_type::first) > 0;
    curl_easy_setopt(easy_, CURLOPT_FOLLOWLOCATION, hasAgent ? 0L : 1L);
    curl_easy_setopt(easy_, CURLOPT_MAXREDIRS, kMostRedirects);
    curl_easy_setopt(easy_, CURLOPT_SSL_VERIFYPEER, 1L);
    curl_easy_setopt(easy_, CURLOPT_SSL_VERIFYHOST, 2L);
    curl_easy_setopt(easy_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy_, CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
    curl_easy_setopt(easy_, CURLOPT_QUICK_EXIT, 1L);  // dropped while it looks up a name: no wait
    // Our own limit counts the game's real time, which tests can move.
    curl_easy_setopt(easy_, CURLOPT_CONNECTTIMEOUT_MS, 24L * 3600 * 1000);
  }

  void SetAnswer() {
    curl_easy_setopt(easy_, CURLOPT_HEADERFUNCTION, &CurlConnection::OnHeader);
    curl_easy_setopt(easy_, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(easy_, CURLOPT_WRITEFUNCTION, &CurlConnection::OnBody);
    curl_easy_setopt(easy_, CURLOPT_WRITEDATA, this);
  }

  static size_t OnHeader(char* data, size_t, size_t size, void* self) {
    static_cast<CurlConnection*>(self)->ReadHeader({data, size});
    return size;
  }

  static size_t OnBody(char* data, size_t, size_t size, void* self) {
    return static_cast<CurlConnection*>(self)->ReadBody({data, size}) ? size : 0;
  }

  void ReadHeader(std::string_view line) {
    WebAnswer& answer = transfer_.answer;
    if (line.starts_with("HTTP/")) {
      StartAnswer(line);
      return;
    }
    const size_t colon = line.find(':');
    if (colon == std::string_view::npos) return;
    std::string name(Trimmed(line.substr(0, colon)));
    std::transform(name.begin(), name.end(), name.begin(),
                   [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
    answer.headers.emplace_back(std::move(name), Trimmed(line.substr(colon + 1)));
  }

  // One transfer can bring several answers, each with a status line: "continue", redirects, the
  // real one. Of the earlier ones only the cookies stay.
  void StartAnswer(std::string_view statusLine) {
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    const size_t code = std::min(statusLine.find(' '), statusLine.size());
    const size_t reason = std::min(statusLine.find(' ', code + 1), statusLine.size());
    reason_ = Trimmed(statusLine.substr(reason));
    transfer_.answer.status = static_cast<int>(status);
    transfer_.answer.body.clear();
    std::erase_if(transfer_.answer.headers, [](const auto& h) { return h.first != "SET-COOKIE"; });
  }

  bool ReadBody(std::string_view bytes) {
    std::string& body = transfer_.answer.body;
    if (body.empty()) {
      curl_off_t length = 0;
      curl_easy_getinfo(easy_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
      transfer_.expected = length > 0 ? static_cast<uint64_t>(length) : 0;
    }
    tooLarge_ = std::max<uint64_t>(transfer_.expected, body.size() + bytes.size()) > kLargestBody;
    if (!tooLarge_) body.append(bytes);
    return !tooLarge_;
  }

  // A number that grows whenever the transfer gets on.
  curl_off_t Moved() const {
    curl_off_t connected = 0;
    curl_off_t secured = 0;
    curl_off_t sent = 0;
    curl_off_t received = 0;
    curl_easy_getinfo(easy_, CURLINFO_CONNECT_TIME_T, &connected);
    curl_easy_getinfo(easy_, CURLINFO_APPCONNECT_TIME_T, &secured);
    curl_easy_getinfo(easy_, CURLINFO_SIZE_UPLOAD_T, &sent);
    curl_easy_getinfo(easy_, CURLINFO_SIZE_DOWNLOAD_T, &received);
    return (connected > 0) + (secured > 0) + sent + received +
           static_cast<curl_off_t>(transfer_.answer.headers.size());
  }

  WebRequest::Transfer& transfer_;
  CURL* easy_;
  curl_slist* headers_ = nullptr;
  std::string reason_;
  bool tooLarge_ = false;
  double lastMove_;
  curl_off_t moved_ = 0;
};

// Connecting, asking and reading are a step each. Waits up to `patience` milliseconds for each,
// until a transfer has ended. Tells whether one has.
bool MoveOn(int patience = 0) {
  constexpr int kMostSteps = 4;
  bool hasEnded = false;
  for (int step = 0, ready = 1; step < kMostSteps && ready > 0; ++step) {
    int running = 0;
    curl_multi_perform(Shared().handle, &running);
    hasEnded = running < std::ssize(Shared().connections);
    curl_multi_wait(Shared().handle, nullptr, 0, hasEnded ? 0 : patience, &ready);
  }
  return hasEnded;
}

}  // namespace

std::unique_ptr<Connection> Network::Connect(WebRequest::Transfer& transfer) {
  auto connection = std::make_unique<CurlConnection>(transfer);
  MoveOn();
  return connection;
}

bool Network::AwaitNearServer() {
  constexpr int kMilliseconds = 2;
  return MoveOn(kMilliseconds);
}

void Network::Poll() {
  if (Shared().connections.empty()) return;
  MoveOn();
  int left = 0;
  while (const CURLMsg* message = curl_multi_info_read(Shared().handle, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    for (CurlConnection* connection : Shared().connections) {
      if (connection->Owns(message->easy_handle)) connection->End(message->data.result);
    }
  }
  for (CurlConnection* connection : Shared().connections) connection->EndIfStalled();
}

}  // namespace engine
