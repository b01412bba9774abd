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

  // Reports a word that is none of these, with the nearest of them; answers whether it is one.
  bool Expect(std::string_view what, std::string_view word, const Words& known) const;

  // For lists that content may add to: reports only what looks like one of these, misspelt.
  void Suspect(std::string_view what, std::string_view word, const Words& known) const;

 private:
  std::string where_;
  std::vector<std::string>* problems_;
};

// The sources, as the checks ask for them.
class Content {
 public:
  using Visit = std::function<void(const std::string& text, const Place& place)>;

  Content(const Sources& all, std::vector<std::string>& problems)
      : sources(all), problems_(problems) {}

  const Sources& sources;

  // Each value of a column that is set. What `visit` throws is a problem of that place.
  void ForEach(std::string_view table, std::string_view column, const Visit& visit) const;
  // Each row of a table, with its numbers by the names of their columns, also those at 0. The place
  // is that of `column`.
  using Numbers = std::function<int(std::string_view column)>;
  void ForEachRow(
      std::string_view table, std::string_view column,
      const std::function<void(const Numbers& number, const Place& place)>& visit) const;
  Words Values(std::string_view table, std::string_view column) const;

  Place At(const SourceTable& table, const SourceRow& row, const Master::Column& column) const;
  Place At(const SourceFile& file, std::string_view firstWords) const;  // the line that has them

  bool ScriptsMention(std::string_view name) const;

 private:
  std::vector<std::string>& problems_;
  mutable std::map<std::string, std::vector<std::string>> values_;  // by table and column
};

}  // namespace Packing
