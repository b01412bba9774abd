/*
 * Opens the state that one call works with, and writes it back. A Realm lasts across calls and
 * keeps the content and the database; a World takes both from it, along with a fixed time and a
 * transaction. Accounts are loaded when first asked for and then shared within that World. Changes
 * to them stay in memory until Save, and Commit saves before it ends the transaction.
 */
#include "tools/gameserver/world/World.h"

#include "engine/system/GeneralRandom.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "tools/gameserver/world/Account.h"

namespace gameserver {
namespace {

Rules ReadRules(const engine::Path& folder, GameTables& tables) {
  // The tables stay marked as in use while the rules are read from them, and the mark ends with
  // this function.
  const GameTables::InUse inUse(tables);
  return {folder, tables};
}

DateTime WholeSecondNow() {
  const DateTime now = DateTime::UtcNow();
  // Drops the fraction of a second, so 12:00:05.9 becomes 12:00:05.
  return now - now.ticks % DateTime::kTicksPerSecond;
}

}  // namespace

std::string SecretText(size_t length) {
  // Leaves out 0, 1, i, l and o, which are easily confused when a code is copied by hand.
  constexpr std::string_view kSigns = "23456789abcdefghjkmnpqrstuvwxyz";
  std::string text;
  while (text.size() < length) text += kSigns[engine::GeneralRandom::Secret() % kSigns.size()];
  return text;
}

struct Realm::Content {
  explicit Content(const Realm& realm)
      : tables(realm.packedStore),
        rules(ReadRules(realm.RulesFolder(), tables)),
        odds(tables.armamentScript) {
    // What it tells every game holds for the server, too.
    for (const auto& row : rules.settings) Configure::Parse(row->Id + "=" + row->Value);
  }

  // Members are built in this order, and it matters: the rules read the tables, and the odds need
  // the script in them.
  GameTables tables;
  Rules rules;
  ArmamentOdds odds;
};

Realm::Realm(std::string address, engine::Path packedStore, engine::Path accounts)
    : address(std::move(address)),
      packedStore(std::move(packedStore)),
      chance(engine::GeneralRandom::Secret()),
      accounts_(std::move(accounts)) {}

Realm::~Realm() = default;

// Compares the hash of the store with that of the loaded tables, so new content is picked up
// without a restart. The new content is complete before it replaces the old; if building it
// throws, the old one stays and the next call tries again.
Realm::Content& Realm::CurrentContent() {
  if (!content_ || content_->tables.hash != GameTables::HashOf(packedStore)) {
    content_ = std::make_unique<Content>(*this);
  }
  return *content_;
}

Database& Realm::OpenDatabase() {
  if (!database_) database_ = std::make_unique<Database>(accounts_ / "accounts.sqlite");
  return *database_;
}

World::World(Realm& realm, bool inJapanese) : World(realm, realm.CurrentContent(), inJapanese) {}

World::World(Realm& realm, Realm::Content& content, bool inJapanese)
    : address(realm.address),
      inJapanese(inJapanese),
      now(WholeSecondNow()),
      chance(realm.chance),
      database(realm.OpenDatabase()),
      tables(content.tables),
      rules(content.rules),
      numbers(*content.rules.numbers),
      odds(content.odds),
      calendar(now, numbers.DayBeginsAt),
      inUse_(content.tables),
      transaction_(database) {}

World::~World() = default;

// Gives the same object for the same id throughout this World, so two parts of a call cannot work
// on different copies. Null means that there is no such account.
Account* World::Find(int32_t id) {
  if (const auto open = accounts_.find(id); open != accounts_.end()) return open->second.get();
  auto stored = database.Text("SELECT profile FROM accounts WHERE id = ?", {id});
  if (!stored) return nullptr;
  auto account = std::make_unique<Account>(*this, id, std::move(*stored));
  return (accounts_[id] = std::move(account)).get();
}

// The column becomes part of the statement itself, so it must be a fixed name like those below;
// only the value is bound. Going through Find keeps to the one shared object.
Account* World::FindBy(const std::string& column, Database::Values value) {
  const auto id = database.Number("SELECT id FROM accounts WHERE " + column + " = ?", value);
  return id ? Find(int32_t(*id)) : nullptr;
}

Account* World::FindByDevice(std::string_view device) { return FindBy("device", {device}); }
Account* World::FindByUserCode(int64_t code) { return FindBy("user_code", {code}); }
Account* World::FindByInviteId(std::string_view code) { return FindBy("invite_id", {code}); }
Account* World::FindBySecretCode(std::string_view code) { return FindBy("secret_code", {code}); }
Account* World::FindByMovingCode(std::string_view code) { return FindBy("moving_code", {code}); }

Account& World::NewAccount(std::string_view device) {
  constexpr int32_t kFirstUserCode = 100'000'000;  // nine digits
  const int64_t last = database.Number("SELECT max(id) FROM accounts").value_or(0);
  // Ids go up from the highest one stored, but begin at kFirstAccountId when the table is empty.
  const auto id = int32_t(std::max<int64_t>(last + 1, Rules::kFirstAccountId));
  int32_t userCode = 0;
  std::string inviteId;
  do {
    // The remainder lies between 0 and 899,999,999, so the code runs from 100,000,000 to
    // 999,999,999 and fits int32_t.
    userCode = kFirstUserCode + int32_t(engine::GeneralRandom::Secret() % (9 * kFirstUserCode));
    inviteId = SecretText(8);
  } while (FindByUserCode(userCode) || FindByInviteId(inviteId));
  const std::string secretCode = SecretText(12);
  // The row must exist before Find can open the account. Its profile is empty at first; what is
  // set below is written by Save.
  database.Run("INSERT INTO accounts VALUES (?, ?, ?, ?, ?, NULL, '{}')",
               {id, device, userCode, inviteId, secretCode});

  Account& account = *Find(id);
  account.UserCode = userCode;
  account.InviteId = inviteId;
  account.SecretCode = secretCode;
  account.Furnish();
  return account;
}

// Each account has room for one code, so a new one replaces the one before.
std::string World::IssueMovingCode(const Account& account) {
  std::string code = SecretText(12);
  database.Run("UPDATE accounts SET moving_code = ? WHERE id = ?", {code, account.Id});
  return code;
}

void World::Move(const Account& account, std::string_view device) {
  // The device is first taken from whichever account had it, so that FindByDevice leads to one
  // account only. The moving code is cleared along with the move and works once.
  database.Run("UPDATE accounts SET device = NULL WHERE device = ?", {device});
  database.Run("UPDATE accounts SET device = ?, moving_code = NULL WHERE id = ?",
               {device, account.Id});
}

int64_t World::Save() {
  for (const auto& [id, account] : accounts_) account->Save();
  return transaction_.Changes();
}

void World::Commit() {
  // Accounts keep their changes in memory, so without this step the transaction would end without
  // them.
  Save();
  transaction_.Commit();
}

std::string World::Text(const std::string& code, bool wantsJapanese) const {
  const auto row = tables.texts.Find(code);
  // An unknown code is shown as it is, rather than as an empty text.
  if (!row) return code;
  std::string text = Local(row->Text, row->TextEn, wantsJapanese);
  // The tables spell a line break as a backslash and an n; here it becomes a real one.
  ReplaceAll(text, "\\n", "\n");
  return text;
}

// Days count from the beginning of the game month. FirstDay 10 with 3 Days runs from the start of
// day 10 to the start of day 13, which is already outside. The dates are given at any time, but
// the values only while the feast runs.
World::Feast World::FeastOf(const std::string& festival) const {
  const auto row = rules.festivals.Find(festival);
  if (!row) return {};
  const DateTime begin = calendar.SeasonBegin() + (row->FirstDay - 1) * DateTime::kTicksPerDay;
  const DateTime end = begin + row->Days * DateTime::kTicksPerDay;
  const bool isRunning = begin <= now && now < end;
  return {begin, end, isRunning ? row->ValuesList : std::vector<int32_t>()};
}

}  // namespace gameserver
