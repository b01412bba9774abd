#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/packing/ContentPacker.h"
#include "masterdata/packing/Nearest.h"

namespace Packing {

// Where in the sources something stands, and the means to say what is wrong with it.
class Place {
 public:
  Place(std::string where, std::vector<std::string>& problems)
      : where_(std::move(where)), problems_(&problems) {}

  void Report(const std::string& problem) const { problems_->push_back(where_ + ": " + problem); }

  // What the check throws is wrong here, with the key that it is about.
  template <class Check>
  void Try(Check check, std::string_view key = {}) const {
    try {
      check();
    } catch (const std::exception& error) {
      Report((key.empty() ? "" : "'" + std::string(key) + "': ") + error.what());
    }
  }

  // Reports a word that is none of these, with the nearest of them; answers whether it is one.
  bool Expect(std::string_view what, std::string_view word, const Words& known) const;

  // For lists that content may add to: reports only what looks like one of these, misspelt.
  void Suspect(std::string_view what, std::string_view word, const Words& known) const;

 private:
  std::string where_;
  std::vector<std::string>* problems_;
};

// Latin letters serve players of both languages.
bool NeedsEnglish(std::string_view text);

// The sources, as the checks ask for them.
class Content {
 public:
  using Visit = std::function<void(const std::string& text, const Place& place)>;

  Content(const Sources& all, std::vector<std::string>& problems)
      : sources(all), problems_(problems) {}

  const Sources& sources;

  // Each value of a column that is set. What `visit` throws is a problem of that place.
  void ForEach(std::string_view table, std::string_view column, const Visit& visit) const;
  // Each row of a class, wherever it stands.
  template <class T>
  void ForEachOf(
      const std::function<void(const T& row, const SourceTable&, const SourceRow&)>& visit) const {
    for (const SourceTable& table : sources.tables) {
      for (const SourceRow& source : table.rows) {
        if (const auto* row = dynamic_cast<const T*>(source.row.get())) visit(*row, table, source);
      }
    }
  }
  Words Values(std::string_view table, std::string_view column) const;

  Place At(const SourceTable& table, const SourceRow& row, const Master::Column& column) const;
  // For what is wrong with the row as a whole: what stands in the file's defaults is not at fault.
  Place AtRow(const SourceTable& table, const SourceRow& row, std::string_view column) const;
  Place At(const SourceFile& file, int line) const;
  Place At(const SourceFile& file, std::string_view firstWords) const;  // the line that has them

  bool ScriptsMention(std::string_view name) const;
  bool HasProblems() const { return !problems_.empty(); }

  // What stands there in the commands on the cells of all maps. Rooms are put together by lot, so
  // one may name another's.
  Words EventWords(const char* key) const;

 private:
  std::vector<std::string>& problems_;
  // By table and column, or by the key of events.
  mutable std::map<std::string, std::vector<std::string>> values_;
};

}  // namespace Packing
