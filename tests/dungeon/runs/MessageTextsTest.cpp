/*
 * Checks the texts of the messages in English and Japanese against the ids in Message.h, which are
 * read from the header's own source text since the enum cannot list itself. English texts are
 * fetched first, then the locale is switched and bound anew, and the two are compared id by id for
 * presence, difference and placeholders.
 */
#include <regex>
#include <set>

#include <gmock/gmock.h>

#include "dungeon/core/commands/Message.h"
#include "engine/system/Files.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/formats/StringManager.h"
#include "tests/dungeon/support/TestContent.h"
#include "tests/support/SourceFolder.h"

namespace RogueLib {
namespace {

std::vector<std::string> AllMessageIds() {
  const std::string table =
      engine::Files::Read(SourceFolder() / "dungeon/core/commands/Message.h").value();
  // Finds entries written as = Id("P13"), with the comma; one written otherwise would go
  // unchecked.
  const std::regex entry(R"re(= Id\("(\w+@?)"\),)re");
  std::vector<std::string> ids;
  for (std::sregex_iterator at(table.begin(), table.end(), entry), end; at != end; ++at)
    ids.push_back((*at)[1]);
  return ids;
}

// These are shown without a word, as are the steps for the scene and the ids that end in "@".
bool IsWordless(const std::string& id) {
  using enum Message;
  static const std::set<Message> kWordless = {
      ItemAppeared, ItemObtained,    ItemBurned,     ItemLeftBag, MarkedSpot,
      ItemFlewIn,   BombFellDormant, NewEventRoom,   NewRoom,     NewAisle,
      SilentNotice, KillBonus,       KillChainEnded, MultiSlash,  PlayerMovedDirectly,
      ShowEffect,   Callback,        FlashScreen};
  return id.starts_with('S') || id.ends_with('@') ||
         kWordless.contains(static_cast<Message>(Id(id)));
}

std::set<std::string> PlaceholdersOf(const std::string& text) {
  std::set<std::string> found;
  // Takes the brace and the two characters after it, which is all of {0} to {9}.
  for (size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at + 1))
    found.insert(text.substr(at, 3));
  return found;
}

TEST(MessageTexts, AreThereInBothLanguagesWithTheSameArguments) {
  const TestContent content;
  const std::vector<std::string> ids = AllMessageIds();
  // Without this, a pattern that no longer fits the header would give an empty list and a test
  // that passes.
  ASSERT_THAT(ids, testing::Contains("P13"));
  EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), ids.size()) << "an id has two names";

  std::vector<std::string> english;
  for (const std::string& id : ids) english.push_back(StringManager::GetString(id));
  pqLocalization::SetLocale("jp");
  StringManager::Instance()->Bind();
  for (size_t i = 0; i < ids.size(); ++i) {
    SCOPED_TRACE(ids[i]);
    const std::string japanese = StringManager::GetString(ids[i]);
    // It holds both ways: a wordless id that has a text fails as well.
    EXPECT_EQ(japanese.empty(), IsWordless(ids[i]));
    EXPECT_TRUE(japanese.empty() || japanese != english[i]);
    std::set<std::string> arguments = PlaceholdersOf(english[i]);
    if (ids[i] == "P01") arguments.erase("{0}");  // whose blow it was goes without saying
    EXPECT_EQ(PlaceholdersOf(japanese), arguments);
  }
}

}  // namespace
}  // namespace RogueLib
