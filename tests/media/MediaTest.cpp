/*
 * Checks the page and movie code without a view: how links are resolved, how HTML is laid out at a
 * given width, which pages are refused, and what a movie file yields. The layout tests build a
 * PageLayout from a string, with a PageParts that can supply pictures and style sheets, and read
 * the places of its words and pictures. The movie tests start from the opening movie in the
 * content folder.
 */
#include <algorithm>

#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "media/movies/MovieFile.h"
#include "media/pages/PageAddress.h"
#include "media/pages/PageLayout.h"
#include "tests/support/SourceFolder.h"

namespace {

TEST(PageAddress, LinksLeadToTheWebOrNowhere) {
  const std::pair<const char*, const char*> cases[] = {
      {"../help?a=1", "https://game.example/help?a=1"},
      {"//other.example/x", "https://other.example/x"},
      {"http://other.example/", "http://other.example/"},
      {"file:///etc/passwd", ""},
      {"app://shop", ""},
      {"app:SendMessage,A,B", ""}};
  // Links take what they lack from the page's address, so //other.example/x gets its https;
  // schemes other than http and https give an empty address.
  for (const auto& [link, address] : cases) {
    EXPECT_EQ(media::ResolveAddress("https://game.example/pages/news", link), address) << link;
  }
}

TEST(PageLayout, TextStaysInsideAndNoLineBeginsWithPunctuation) {
  media::PageParts none;
  for (const float width : {200.0f, 224.0f, 248.0f}) {
    const media::PageLayout page(
        "<script>hidden()</script><p>とびらをあけて、「なか」へはいってください。ゆっくり、どうぞ。"
        " Several words in a row.</p>",
        {width, 100}, none);
    EXPECT_GT(page.height, 100);
    for (const auto& word : page.words) {
      EXPECT_LE(word.place.x + word.place.width, width) << word.text;
      // Holds for each piece of text, so no line can begin with this punctuation or end with an
      // opening bracket; "hidden" would show that the script was laid out as text.
      EXPECT_THAT(word.text, testing::Not(testing::ContainsRegex("^(、|。|」|hidden)|「$")));
    }
  }
}

TEST(PageLayout, JapaneseLinesEndBetweenPhrases) {
  const std::tuple<float, std::string, std::string> cases[] = {
      {640, "道中で見つけたものは、すべてプレゼントの箱に", "届いています。"},
      {560, "ずるをせず、ときどき休みながら", "遊んでください。"},
      {640, "ヴォルンに残ります。契りの石もジュエルの", "かわりになりますが、残りません。"}};
  for (const auto& [width, first, second] : cases) {
    media::PageParts none;
    const media::PageLayout page("<p>" + first + second + "</p>", {width, 100}, none);
    std::string lines;
    float line = page.words.front().place.y;
    for (const auto& word : page.words) {
      // A new height means a new line: exchange stores this word's y and gives back that of the
      // word before.
      if (std::exchange(line, word.place.y) != word.place.y) lines += '\n';
      lines += word.text;
    }
    EXPECT_EQ(lines, first + '\n' + second);
  }
}

TEST(PageLayout, HasPicturesStylesAndLinks) {
  struct Parts : media::PageParts {
    std::shared_ptr<engine::Texture> PictureAt(const std::string& link) override {
      return link == "a.png" ? std::make_shared<engine::Texture>(engine::Image(800, 400)) : nullptr;
    }
    std::string StyleSheetAt(const std::string&) override {
      // The sheet imports itself and is given for every address, so the layout has to end such a
      // ring on its own.
      return "@import url(self.css);body{margin:0}a{color:#f00}";
    }
  } parts;
  const media::PageLayout page(
      "<link rel=stylesheet href=self.css><img src=a.png><img src=lost.png>"
      "<p><a href='app://shop'><b>Shop</b></a></p>",
      {600, 800}, parts);

  ASSERT_EQ(page.pictures.size(), 1u);
  // 800 by 400 is scaled to the page's width of 600, hence 300 high; the picture that isn't found
  // leaves no entry.
  EXPECT_EQ(page.pictures[0].place.width, 600);
  EXPECT_EQ(page.pictures[0].place.height, 300);
  const auto& link = page.words.back();
  EXPECT_EQ(link.colour, (engine::Colour32{255, 0, 0, 255}));
  EXPECT_EQ(page.LinkAt({link.place.x + 10, link.place.y + 10}), "app://shop");
  EXPECT_EQ(page.LinkAt({link.place.x + 300, link.place.y + 10}), "");
}

TEST(PageLayout, RefusesWhatWouldTakeTooLong) {
  const auto times = [](int count, std::string_view text) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
  };
  const auto isRefused = [](const std::string& html) {
    media::PageParts none;
    try {
      const media::PageLayout page(html, {640, 900}, none);
      return false;
    } catch (const engine::Error&) {
      return true;
    }
  };
  // By the HTML standard, elements like these, left open, are opened anew in each following
  // paragraph, but at most three equal ones; the titles make all four differ. So 450 paragraphs,
  // which pass alone, are too much with them.
  const std::string bold = "<b title=1><b title=2><b title=3><b title=4>";
  const std::pair<std::string, bool> cases[] = {
      {"", false},
      {times(8, "<table><tr><td>"), false},
      {times(40, "<table><tr><td>"), true},
      {times(8, "<table><tr><td>") + times(10'000, "word "), true},
      {times(40, "<div style='float:left'>word "), true},
      {times(40, "<b style='display:inline-block'>word "), true},
      {times(40, "<div style='position:absolute;margin:-9px'>word "), true},
      {times(450, "<p>word"), false},
      {times(550, "<p>word"), true},
      {"<p>" + bold + times(450, "<p>word"), true},
      {times(1'000'000, "<div>"), true},
      {times(1'000'000, "word "), true},
      {"<table><tr><td colspan=100000000>wide", false},
      {"<table><tr><th colspan=-100000000>wide", false},
      {"<table><tr><td rowspan=-3>high<td>word", false}};
  for (const auto& [html, refused] : cases) {
    EXPECT_EQ(isRefused(html), refused) << html.substr(0, 60);
  }
}

TEST(MovieFile, GivesEachPictureOnceAndTheWholeSound) {
  media::MovieFile movie(SourceFolder() / "content/files/opening.mp4");
  const auto light = [](const engine::Image& image) { return image.At(320, 600).r; };
  const engine::Image first = movie.PictureAt(0);
  ASSERT_EQ(first.Width(), 640);
  // 0.01 s still belongs to the first picture, which has been given already, so an empty image
  // comes back.
  EXPECT_EQ(movie.PictureAt(0.01).Width(), 0);
  EXPECT_GT(light(movie.PictureAt(1)), light(first) + 20);  // it fades in

  const std::vector<float> sound = movie.Sound();
  // The samples of two channels stand in one list, so half their number over the rate is the
  // length in seconds.
  EXPECT_NEAR(sound.size() / 2.0 / movie.kSoundRate, movie.Length(), 0.1);
  EXPECT_GT(*std::max_element(sound.begin(), sound.end()), 0.05);
}

TEST(MovieFile, RefusesDamagedFilesAndListsOfOtherFiles) {
  const engine::Path whole = SourceFolder() / "content/files/opening.mp4";
  const std::string bytes = engine::Files::Read(whole).value();
  const engine::Path file = engine::Files::ProgramFolder() / "damaged.mp4";
  // An empty file, the first 600 bytes of the movie, and a playlist that names the whole movie:
  // the last must be refused although the file it points to can be opened.
  for (const std::string& content :
       {std::string(), bytes.substr(0, 600),
        "#EXTM3U\n#EXT-X-TARGETDURATION:9\n#EXTINF:9,\n" + whole.string() + "\n#EXT-X-ENDLIST\n"}) {
    engine::Files::Write(file, content);
    EXPECT_THROW(media::MovieFile{file}, engine::Error);
  }
}

}  // namespace
