#pragma once

// Web requests over http and https, with the server's certificate checked. A request starts when it
// is made; its owner looks at it once per frame, or is called back when it is done, and may drop it
// at any time, which ends the transfer. Only the two calls that say so wait for an answer, and no
// address or body is ever logged: they carry the login identity.
//
//   auto request = WebRequest::Post(address, body, {{"Content-Type", "application/json"}});
//   ... in a later frame ...
//   if (request.IsDone() && request.Error().empty()) Use(request.Body());

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebCall {
  std::string method = "GET";  // or "POST"
  std::string address = {};
  WebHeaders headers = {};
  std::string body = {};
};

struct WebAnswer {
  int status = 0;  // 0 when there was no answer
  std::string error =
      {};  // empty after a success; an HTTP error begins with its three-digit status
  WebHeaders headers = {};  // in the order of arrival, names in upper case
  std::string body = {};
};

class WebRequest {
 public:
  WebRequest() = default;  // none: never done
  static WebRequest Get(std::string address, WebHeaders headers = {});
  static WebRequest Post(std::string address, std::string body, WebHeaders headers = {});

  bool IsDone() const;
  float Progress() const;  // of the answer's body, 0 to 1; 0 while its length is unknown

  // What has arrived; whole when IsDone().
  int Status() const;
  const std::string& Error() const;
  const std::string& Body() const;
  const WebHeaders& Headers() const;
  std::string_view Header(std::string_view upperCaseName) const;  // the first one, or empty

  // Called once, inside Poll(). The callback may drop the request. Replaces an earlier callback.
  void WhenDone(std::function<void()> callback);

  // Moves all transfers on and delivers what has ended. Tells whether callbacks have started more.
  static bool Poll();

  // For the frame loop, once per frame. When callbacks have asked for more, this waits a moment for
  // the answer of a near server, and so on for up to `seconds`: a first start fetches hundreds of
  // small files, one after the other.
  static void PollFor(double seconds);

  // For the end of the program, when no frame follows: waits until the request is done, or real
  // time has come to `end`. Returns whether it is done.
  bool WaitUntil(double end) const;

  // Tests: from now on `server` answers instead of the network. It is asked at every Poll() until
  // it returns an answer. An empty function gives the network back.
  static void AnswerWith(std::function<std::optional<WebAnswer>(const WebCall&)> server);

  struct Transfer;

 private:
  explicit WebRequest(WebCall call);

  std::shared_ptr<Transfer> transfer_;
};

}  // namespace engine
