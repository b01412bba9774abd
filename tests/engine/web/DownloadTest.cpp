/*
 * Replaces the network with an answering function and writes down what each subscriber hears. An
 * empty answer leaves a transfer waiting, so the first Poll() delivers nothing and the second,
 * with answers switched on, finishes those still alive.
 */
#include <gmock/gmock.h>

#include "engine/draw/Image.h"
#include "engine/draw/Texture.h"
#include "engine/object/SceneObject.h"
#include "engine/web/Download.h"
#include "engine/web/WebRequest.h"

namespace engine {
namespace {

// Six subscriptions are made before the first Poll(). One is disposed and one ends with its
// destroyed screen, so four calls are answered. They give "value" and "end", then "404", then one
// error for bytes that are no picture, then "value" and "end": six entries.
TEST(DownloadTest, EachSubscriberGetsTheBytesOrTheError) {
  int calls = 0;
  bool answers = false;
  WebRequest::AnswerWith([&](const WebCall& call) -> std::optional<WebAnswer> {
    if (!answers) return std::nullopt;
    ++calls;
    if (call.address == "http://files/bad") return WebAnswer{.status = 404};
    if (call.address == "http://files/dot") {
      return WebAnswer{.status = 200, .body = Image(1, 1, {255, 0, 0, 255}).EncodePng()};
    }
    return WebAnswer{.status = 200, .body = "bytes"};
  });
  std::vector<std::string> heard;
  const auto listen = [&](const auto& stream) {
    return stream.Subscribe([&](const auto&) { heard.push_back("value"); },
                            [&](std::exception_ptr error) {
                              try {
                                std::rethrow_exception(error);
                              } catch (const Error& failure) {
                                heard.push_back(failure.what());
                              }
                            },
                            [&] { heard.push_back("end"); });
  };
  const Stream<std::string> good = Download("http://files/good");
  EXPECT_EQ(calls, 0);
  listen(good);
  listen(good).Dispose();  // and its transfer with it
  SceneObject* screen = SceneObject::Create("Screen");
  listen(good).EndWith(screen);
  screen->DestroyNow();
  listen(Download("http://files/bad"));
  listen(DownloadPicture("http://files/good"));  // no picture
  listen(DownloadPicture("http://files/dot"));
  WebRequest::Poll();
  EXPECT_TRUE(heard.empty());
  answers = true;
  WebRequest::Poll();
  EXPECT_EQ(calls, 4);
  // Stops the test here on a mismatch, as the lines below index into the list.
  ASSERT_EQ(heard.size(), 6u);
  EXPECT_EQ(heard[0] + heard[1], "valueend");
  EXPECT_EQ(heard[2], "404");
  EXPECT_NE(heard[3], "value");
  EXPECT_EQ(heard[4] + heard[5], "valueend");

  listen(good);  // given up at the end of the program
  // The answering function refers to local variables, so it must be gone before they are.
  WebRequest::AnswerWith(nullptr);
}

}  // namespace
}  // namespace engine
