/*
 * Runs requests against small servers in this process that play back scripted bytes, and compares
 * what a request reports with what the server sent and received. Requests move on through polling,
 * so the tests call Poll frame by frame, or PollFor, before they read the result. The last test
 * puts a function in place of the network.
 */
#include <chrono>
#include <stdexcept>
#include <thread>

#include <gmock/gmock.h>

#include "engine/system/Clock.h"
#include "engine/web/WebRequest.h"
#include "tests/support/Expect.h"
#include "tests/threads/engine/web/ScriptedServer.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;
using testing::StartsWith;

// The answering function and the clock are shared by the whole process, so the destructor sets
// both back before the next test.
class WebRequestTest : public testing::Test {
 protected:
  // A request that went through this proxy would fail to connect, so the answers expected below
  // also show that the variable is not followed.
  WebRequestTest() { ::setenv("http_proxy", "http://127.0.0.1:1", 1); }  // nobody is there
  ~WebRequestTest() override {
    WebRequest::AnswerWith(nullptr);
    Clock::Reset();
  }

  // Frames until the request is done, or `frames` have gone by.
  static void Wait(const WebRequest& request, int frames = 10'000) {
    for (int i = 0; i < frames && !request.IsDone(); ++i) {
      WebRequest::Poll();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
};

TEST_F(WebRequestTest, PostsBytesAndReadsTheWholeAnswer) {
  ScriptedServer server(
      {"HTTP/1.1 200 OK\r\nset-cookie: a=1; Path=/\r\nContent-Type:  x/y \r\n"
       "Set-Cookie: b=2\r\nContent-Length: 4\r\n\r\n\x01\xff\n!"});
  // The length is given because the body begins with a zero byte, at which a plain literal would
  // end.
  const std::string body("\0{}", 3);
  const WebRequest request = WebRequest::Post(
      server.Address() + "user/get_all", body,
      {{"Cookie", ""}, {"Accept-Language", "ja"}, {"X-Broken", "one\r\nX-Smuggled: two"}});
  EXPECT_FALSE(request.IsDone());
  Wait(request);
  EXPECT_EQ(request.Error(), "");
  EXPECT_EQ(request.Status(), 200);
  EXPECT_EQ(request.Progress(), 1);
  EXPECT_EQ(request.Body(), "\x01\xff\n!");
  EXPECT_EQ(request.Header("CONTENT-TYPE"), "x/y");
  EXPECT_EQ(request.Header("MISSING"), "");
  EXPECT_THAT(request.Headers(),
              ElementsAre(Pair("SET-COOKIE", "a=1; Path=/"), Pair("CONTENT-TYPE", "x/y"),
                          Pair("SET-COOKIE", "b=2"), Pair("CONTENT-LENGTH", "4")));

  // An empty value still sends its header line, and the line break within X-Broken must not begin
  // a header of its own.
  const std::string& sent = server.Requests().at(0);
  EXPECT_THAT(sent, StartsWith("POST /user/get_all HTTP/1.1\r\n"));
  EXPECT_THAT(sent, HasSubstr("\r\nAccept-Language: ja\r\n"));
  EXPECT_THAT(sent, HasSubstr("\r\nCookie:\r\n"));
  EXPECT_THAT(sent, Not(HasSubstr("\nX-Smuggled")));
  EXPECT_TRUE(sent.ends_with("\r\n\r\n" + body));
}

TEST_F(WebRequestTest, FollowsARedirectAndKeepsItsCookies) {
  // This server comes first because its address goes into the other's answer. Of that answer's
  // headers the cookie alone survives; X-Old, Location, the length and the body "gone" are
  // dropped.
  ScriptedServer target({"HTTP/1.1 200 OK\r\nSet-Cookie: b=2\r\n\r\nhere"});
  ScriptedServer server({"HTTP/1.1 302 Found\r\nSet-Cookie: a=1\r\nX-Old: 1\r\nLocation: " +
                         target.Address() + "\r\nContent-Length: 4\r\n\r\ngone"});
  const WebRequest request = WebRequest::Get(server.Address());
  Wait(request);
  EXPECT_EQ(request.Status(), 200);
  EXPECT_EQ(request.Body(), "here");
  EXPECT_THAT(request.Headers(), ElementsAre(Pair("SET-COOKIE", "a=1"), Pair("SET-COOKIE", "b=2")));
}

TEST_F(WebRequestTest, OnlyHttpErrorsBeginWithTheirStatus) {
  struct Case {
    const char* answer;
    const char* error;
  };
  const Case http[] = {
      {"HTTP/1.1 503 Service Unavailable\r\nContent-Length: 4\r\n\r\ndown",
       "503 Service Unavailable"},
      {"HTTP/1.1 404\r\nContent-Length: 4\r\n\r\ndown", "404"},
  };
  for (const Case& c : http) {
    ScriptedServer server({c.answer});
    const WebRequest request = WebRequest::Get(server.Address());
    Wait(request);
    EXPECT_EQ(request.Error(), c.error);
    EXPECT_EQ(request.Body(), "down");
  }

  // Each connection uses up one answer: 4 bytes of a promised 10, a cut status line, and a text
  // that is no HTTP. Hence the same address three times below.
  ScriptedServer brokenOff(
      {"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", "HTTP/1.1 2", "?"});
  const std::string addresses[] = {brokenOff.Address(),
                                   brokenOff.Address(),
                                   brokenOff.Address(),
                                   "http://127.0.0.1:1/",
                                   "ftp://127.0.0.1/",
                                   "file:///etc/hostname",
                                   "",
                                   "http://"};
  for (const std::string& address : addresses) {
    const WebRequest request = WebRequest::Get(address);
    Wait(request);
    ASSERT_TRUE(request.IsDone()) << address;
    ASSERT_NE(request.Error(), "") << address;
    // A leading digit marks an HTTP error, as in "404". The cast is needed because isdigit is
    // undefined for a negative char.
    EXPECT_FALSE(std::isdigit(static_cast<unsigned char>(request.Error()[0]))) << request.Error();
    EXPECT_THAT(request.Error(), Not(HasSubstr("127.0.0.1")));
  }
}

TEST_F(WebRequestTest, ASilentServerTimesOutByRealTime) {
  // With the time scale at 0 the timeout must still run as the clock is advanced: 29 leaves the
  // request waiting, 31 in all ends it.
  Clock::SetUtcNowTicks(0);
  Clock::SetTimeScale(0);
  ScriptedServer server({""});
  const WebRequest request = WebRequest::Get(server.Address());
  while (server.RequestCount() == 0) Wait(request, 1);
  Wait(request, 20);
  Clock::Advance(29);
  Wait(request, 5);
  EXPECT_FALSE(request.IsDone());
  Clock::Advance(2);
  Wait(request, 5);
  EXPECT_TRUE(request.IsDone());
  EXPECT_THAT(request.Error(), testing::ContainsRegex("[Tt]ime"));
}

TEST_F(WebRequestTest, CanBeDroppedAtAnyTimeAlsoByItsOwnEnd) {
  ScriptedServer server({"", "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok"});
  ExpectErrors errors;
  int calls = 0;
  {
    WebRequest dropped = WebRequest::Get(server.Address());
    dropped.WhenDone([&] { ++calls; });
    Wait(dropped, 50);
  }
  WebRequest request = WebRequest::Get(server.Address());
  WebRequest next;
  // Clearing request drops the very request whose callback is running, so the body is read before,
  // and the callback must stay alive to fill next afterwards. The exception ends up as the one
  // counted error.
  request.WhenDone([&] {
    ++calls;
    EXPECT_EQ(request.Body(), "ok");
    request = {};
    next = WebRequest::Get("ftp://nowhere/");
    throw std::runtime_error("logged, and the next one goes on");
  });
  // At first next is empty and must not count as done, or the wait would end before the callback
  // fills it.
  Wait(next);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(errors.Count(), 1);
  EXPECT_TRUE(next.IsDone());
}

TEST_F(WebRequestTest, ANearServerAnswersAChainOfRequestsInFewFrames) {
  constexpr int kFiles = 20;
  ScriptedServer server(
      std::vector<std::string>(kFiles, "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok"));
  int answers = 0;
  WebRequest request;
  std::function<void()> ask = [&] {
    request = WebRequest::Get(server.Address());
    request.WhenDone([&] {
      if (++answers < kFiles) ask();
    });
  };
  ask();
  int framesWithAnswers = 0;
  while (answers < kFiles) {
    const int before = answers;
    WebRequest::PollFor(1);
    if (answers > before) ++framesWithAnswers;
  }
  // Fewer such frames than files means that some call of PollFor carried more than one answer.
  EXPECT_LT(framesWithAnswers, kFiles);
}

TEST_F(WebRequestTest, ATestCanAnswerInPlaceOfTheNetwork) {
  int asked = 0;
  // No value means not answered yet, and each Poll asks again: twice nothing, then 502 on the
  // third.
  WebRequest::AnswerWith([&](const WebCall& call) -> std::optional<WebAnswer> {
    EXPECT_EQ(call.method + " " + call.address + " " + call.body, "POST https://game/login {}");
    if (++asked < 3) return std::nullopt;
    return WebAnswer{.status = 502, .body = "later"};
  });
  const WebRequest request = WebRequest::Post("https://game/login", "{}");
  WebRequest::Poll();
  WebRequest::Poll();
  EXPECT_FALSE(request.IsDone());
  WebRequest::Poll();
  EXPECT_TRUE(request.IsDone());
  EXPECT_EQ(request.Error(), "502");
  EXPECT_EQ(request.Body(), "later");
}

}  // namespace
}  // namespace engine
