#pragma once

// All that one call sees: rules, tables, the moment, the dice, and the accounts that it opens. It
// is one transaction: unless Commit is reached, nothing has happened to any of them.

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "tools/gameserver/rules/ArmamentOdds.h"
#include "tools/gameserver/rules/GameTables.h"
#include "tools/gameserver/rules/Rules.h"
#include "tools/gameserver/store/Database.h"
#include "tools/gameserver/world/Calendar.h"
#include "tools/gameserver/world/Chance.h"

namespace gameserver {

class Account;

// Nobody can guess it, and it has none of the signs that people mistake for each other.
std::string SecretText(size_t length);

// What outlasts a call. It opens and reads at first need, and reads anew when the content was
// packed again.
class Realm {
 public:
  Realm(std::string address, engine::Path packedStore, engine::Path accounts);
  ~Realm();

  engine::Path RulesFolder() const { return packedStore.parent_path() / "server"; }

  const std::string address;
  const engine::Path packedStore;
  Chance chance;

 private:
  friend class World;
  struct Content;
  Content& CurrentContent();
  Database& OpenDatabase();

  engine::Path accounts_;
  std::unique_ptr<Content> content_;
  std::unique_ptr<Database> database_;
};

class World {
 public:
  World(Realm& realm, bool inJapanese);
  ~World();

  // All of them give none for somebody who is not there. An account lasts as long as the world.
  Account* Find(int32_t id);
  Account* FindByDevice(std::string_view device);
  Account* FindByUserCode(int64_t code);
  Account* FindByInviteId(std::string_view code);
  Account* FindBySecretCode(std::string_view code);
  Account* FindByMovingCode(std::string_view code);

  Account& NewAccount(std::string_view device);
  std::string IssueMovingCode(const Account& account);  // in place of an earlier one
  // Uses up the account's moving code. The account that the device had is put aside.
  void Move(const Account& account, std::string_view device);

  int64_t Save();  // into the transaction; returns how many rows that has written so far
  void Commit();

  // In the caller's language.
  std::string Text(const std::string& code) const { return Text(code, inJapanese); }
  const std::string& Local(const std::string& japanese, const std::string& english) const {
    return Local(japanese, english, inJapanese);
  }
  // In somebody else's.
  std::string Text(const std::string& code, bool wantsJapanese) const;
  static const std::string& Local(const std::string& japanese, const std::string& english,
                                  bool wantsJapanese) {
    return wantsJapanese || english.empty() ? japanese : english;
  }

  // This month's part of a row of festivals.txt. It has values only while it runs.
  struct Feast {
    DateTime begin, end;
    std::vector<int32_t> values;
  };
  Feast FeastOf(const std::string& festival) const;

  const std::string& address;  // of the server; ends in '/'
  const bool inJapanese;
  const DateTime now;
  Chance& chance;
  Database& database;
  const GameTables& tables;
  const Rules& rules;
  const Numbers& numbers;
  ArmamentOdds& odds;
  const Calendar calendar;

 private:
  World(Realm& realm, Realm::Content& content, bool inJapanese);
  Account* FindBy(const std::string& column, Database::Values value);

  GameTables::InUse inUse_;
  Database::Transaction transaction_;
  std::map<int32_t, std::unique_ptr<Account>> accounts_;
};

}  // namespace gameserver
