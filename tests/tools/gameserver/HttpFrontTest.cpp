/*
 * Serves an HttpFront on a second thread and calls it through a real HTTP client, to see which
 * calls reach its handler. The handler notes the size of each body, which tells the calls apart in
 * the final check. That list is read only after Stop and join, when no other thread writes to it.
 */
#include <thread>

#include <gmock/gmock.h>
#include <httplib.h>

#include "tools/gameserver/HttpFront.h"

namespace {

using gameserver::HttpFront;

TEST(HttpFrontTest, PassesOnOnlyWhatItsOwnGameSends) {
  HttpFront front;
  std::vector<size_t> passed;
  std::thread serving([&] {
    front.Serve([&](const engine::WebCall& call) {
      passed.push_back(call.body.size());
      return engine::WebAnswer{200, "", {}, call.address};
    });
  });
  const std::string origin = front.Address().substr(0, front.Address().size() - 1);
  httplib::Client client(origin);
  // 0 when the server has hung up before all was sent.
  const auto post = [&](const httplib::Headers& headers, size_t size) {
    const auto result = client.Post("/api/login", headers, std::string(size, ' '), "text/plain");
    return result ? result->status : 0;
  };

  const auto page = client.Get("/pages/help?a=1");
  EXPECT_EQ(page ? page->body : "", origin + "/pages/help?a=1");
  EXPECT_EQ(post({{"Origin", origin}}, 1), 200);
  const auto turnedAway = [](int status) { return testing::AnyOf(status, 0); };
  EXPECT_THAT(post({{"Origin", "http://elsewhere.example"}}, 2), turnedAway(403));
  EXPECT_THAT(post({{"Host", "elsewhere.example"}}, 3), turnedAway(403));
  EXPECT_THAT(post({}, HttpFront::kLongestBody + 1), turnedAway(413));
  client.set_compress(true);
  // Spaces pack very small, so this is refused only if the limit counts the unpacked size.
  EXPECT_THAT(post({}, 4 * HttpFront::kLongestBody), turnedAway(413));
  EXPECT_EQ(post({}, HttpFront::kLongestBody), 200);

  front.Stop();
  serving.join();
  // The page without a body, the post from the own origin, and the body of exactly the longest
  // size.
  EXPECT_THAT(passed, testing::ElementsAre(0, 1, HttpFront::kLongestBody));
}

}  // namespace
