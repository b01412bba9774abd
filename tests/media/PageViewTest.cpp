/*
 * Drives a PageView by touches on a small screen, with a web that answers from a map. The fixture
 * installs the answers before it makes the view; requests are noted in asked and messages from
 * pages in heard, and the tests compare these texts. After a load or a touch, steps have to run
 * before the result is looked at.
 */
#include <map>

#include "engine/ui/ScrollView.h"
#include "media/pages/PageView.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

// A view over the whole screen, and a web of a few pages.
class PageOnScreen : public SmallScreen {
 protected:
  PageOnScreen() : SmallScreen(engine::Engine::Display::None) {
    engine::WebRequest::AnswerWith([this](const engine::WebCall& call) {
      asked += call.address;
      for (const auto& [name, value] : call.headers) {
        // An addition to the user agent shows in the record as " as code", so the tests see which
        // sites receive it.
        if (name == "User-Agent" && !value.empty()) asked += " as " + value;
      }
      asked += ";";
      return web.contains(call.address) ? web[call.address] : engine::WebAnswer{404, "404"};
    });
    view.emplace();
    view->messageReceived.SetHandler(
        [this](const auto& said) { heard += said.text + " @" + said.page; });
    view->SetUserAgentAddition("code");
    view->SetVisible(true);
  }
  ~PageOnScreen() override {
    // The view goes before the answers are taken away, since it asks for its pages through them.
    view.reset();
    engine::WebRequest::AnswerWith({});
  }

  void Serve(const std::string& address, const std::string& body) {
    web[address] = {200, "", {}, body};
  }
  static std::string Link(const std::string& to) {
    return "<a href='" + to + "' style='font-size:200px'>MM</a>";
  }
  void Open(const std::string& address) {
    asked.clear();
    view->Load(address);
    Step(20);
  }
  static void Touch(engine::Vector2 from, engine::Vector2 to) {
    engine::Input::Press(from);
    Step(2);
    engine::Input::Move(to);
    Step(2);
    engine::Input::Release();
    Step(20);
  }
  static bool HasFailed() { return engine::Scenes::Find("WebViewObject/Failure"); }

  // A point 150 below the top edge, as y grows upward; the large letters of Link cover it when
  // they begin the page.
  static constexpr engine::Vector2 kFirstLine{100, 1136 - 150};

  std::map<std::string, engine::WebAnswer> web;
  std::optional<media::PageView> view;
  std::string asked, heard;
};

TEST_F(PageOnScreen, LinksLoadInPlaceOrBecomeMessages) {
  Serve("https://own.example/a", Link("b") + "<img src='https://other.example/i.png'>");
  Serve("https://own.example/b", Link("app://shop"));
  Open("https://own.example/a");
  Touch(kFirstLine, kFirstLine);
  Step(15);  // 0.6 s after the first
  Touch(kFirstLine, kFirstLine);
  EXPECT_EQ(heard, "") << "a double click is meant for one page";
  // After this longer wait a touch counts again, and the link of page b becomes a message instead
  // of a load.
  Step(70);
  Touch(kFirstLine, kFirstLine);
  EXPECT_EQ(asked,
            "https://own.example/a as code;https://other.example/i.png;"
            "https://own.example/b as code;");
  EXPECT_EQ(heard, "app://shop @https://own.example/b");
}

TEST_F(PageOnScreen, ARedirectToAnotherSiteLeavesTheCodeBehind) {
  // The header's name is in capitals and its value is relative, and both must be understood.
  // own.example gets the code at both stops, other.example doesn't.
  web["https://own.example/a"] = {302, "302", {{"LOCATION", "b"}}};
  web["https://own.example/b"] = {302, "302", {{"LOCATION", "https://other.example/c"}}};
  Serve("https://other.example/c", Link("app://shop"));
  Open("https://own.example/a");
  Touch(kFirstLine, kFirstLine);
  EXPECT_EQ(asked,
            "https://own.example/a as code;https://own.example/b as code;https://other.example/c;");
  EXPECT_EQ(heard, "app://shop @https://other.example/c");

  // Now a leads to b and b back to a; such a ring must end as a failed page.
  web["https://own.example/b"] = {302, "302", {{"LOCATION", "a"}}};
  Open("https://own.example/a");
  EXPECT_TRUE(HasFailed());
}

TEST_F(PageOnScreen, APageThatWouldFreezeTheGameCountsAsMissing) {
  std::string tables;
  for (int i = 0; i < 18; ++i) tables += "<table><tr><td>";
  Serve("https://own.example/a", tables);
  Open("https://own.example/a");
  EXPECT_TRUE(HasFailed());
}

TEST_F(PageOnScreen, AMissingPageSaysSoAndCanBeTriedAgainAndScrolled) {
  Open("https://own.example/long");
  ASSERT_TRUE(HasFailed());
  Serve("https://own.example/long", "<div style='height:3000px'>Top</div>");
  Click(*camera, "Retry");
  Step(20);
  EXPECT_FALSE(HasFailed());

  // The sheet is held by reference across the second load, so the view has to keep this object and
  // move it back to the top.
  const engine::SceneObject& sheet = *engine::Scenes::Find("WebViewObject/View/Sheet");
  const float top = camera->ToLocal(sheet.WorldPosition()).y;
  Touch({320, 300}, {320, 800});
  EXPECT_GT(camera->ToLocal(sheet.WorldPosition()).y, top + 300);

  // The game loads the next page before it shows the view again.
  view->SetVisible(false);
  view->Load("https://own.example/long");
  view->SetVisible(true);
  Step(20);
  EXPECT_NEAR(camera->ToLocal(sheet.WorldPosition()).y, top, 1);
}

}  // namespace
