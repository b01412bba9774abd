#pragma once

// The records of one kind that an account has, by their member Id. A call reads only those that it
// asks for, changes them in place, and Save writes what has changed.

#include <map>
#include <memory>
#include <string>

#include "account/Records.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "tools/gameserver/store/Database.h"

namespace gameserver {

template <class T>
class Shelf {
 public:
  Shelf(Database& database, std::string table, int32_t account)
      : database_(database), table_(std::move(table)), account_(account) {}

  std::shared_ptr<T> Find(int64_t id) {  // none when the account has no such record
    if (const auto taken = taken_.find(id); taken != taken_.end()) return taken->second.record;
    auto text = database_.Text("SELECT record FROM " + table_ + " WHERE account = ? AND id = ?",
                               {account_, id});
    return text ? Take(std::move(*text)) : nullptr;
  }

  // Both with the lowest id first.
  Records<T> All() {
    Records<T> records;
    for (std::string& text : Texts(0)) records.push_back(Take(std::move(text)));
    return records;
  }
  Json AsJson(int64_t aboveId = 0) {
    Json records = Json::array();
    for (const std::string& text : Texts(aboveId)) records.push_back(ReadJson(text));
    return records;
  }

  void Add(const std::shared_ptr<T>& record) { taken_[record->Id] = {record, {}, {}}; }
  void Remove(int64_t id) {
    taken_.erase(id);
    database_.Run("DELETE FROM " + table_ + " WHERE account = ? AND id = ?", {account_, id});
  }
  void KeepNewest(size_t count) {
    Save();
    const auto old = database_.Run(
        "SELECT id FROM " + table_ + " WHERE account = ? ORDER BY id DESC LIMIT -1 OFFSET ?",
        {account_, int64_t(count)});
    for (const std::string& id : old) Remove(std::stoll(id));
  }

  void Save() {
    for (auto& [id, taken] : taken_) {
      std::string text = MarloxLib::Qs::JsonUtil::Serialize(*taken.record);
      if (text == taken.read) continue;
      taken.stored = taken.stored.empty() ? text : WithChanges(taken, text);
      database_.Run("REPLACE INTO " + table_ + " VALUES (?, ?, ?)", {account_, id, taken.stored});
      taken.read = std::move(text);
    }
  }

 private:
  struct Taken {
    std::shared_ptr<T> record;
    std::string stored;  // as it lies in the database
    std::string read;    // as the record was made of it: one of a lost card passes for another
  };

  // What no call has changed stays as it was written.
  static std::string WithChanges(const Taken& taken, std::string_view text) {
    Json stored = ReadJson(taken.stored);
    const Json before = ReadJson(taken.read), after = ReadJson(text);
    for (const auto& [key, value] : after.items()) {
      if (value != before.at(key)) stored[key] = value;
    }
    return stored.dump();
  }

  std::vector<std::string> Texts(int64_t aboveId) {
    Save();
    return database_.Run(
        "SELECT record FROM " + table_ + " WHERE account = ? AND id > ? ORDER BY id",
        {account_, aboveId});
  }

  // One that was taken before stays the same object.
  std::shared_ptr<T> Take(std::string text) {
    auto record = std::make_shared<T>(MarloxLib::Qs::JsonUtil::Deserialize<T>(ReadJson(text)));
    Taken taken{record, std::move(text), MarloxLib::Qs::JsonUtil::Serialize(*record)};
    return taken_.try_emplace(record->Id, std::move(taken)).first->second.record;
  }

  Database& database_;
  std::string table_;
  int32_t account_;
  std::map<int64_t, Taken> taken_;
};

}  // namespace gameserver
