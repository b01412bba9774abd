#include "tools/gameserver/store/Database.h"

#include <sqlite3.h>

#include "engine/system/Error.h"
#include "foundation/text/Text.h"

namespace gameserver {
namespace {

constexpr int kPatienceMilliseconds = 30'000;

// Step n leads from version n of the schema to version n + 1. Add steps, never change one. Records
// are the JSON of their classes, so a new member with a default needs none.
constexpr const char* kSchemaSteps[] = {R"(
  CREATE TABLE accounts (
    id INTEGER PRIMARY KEY,
    device TEXT UNIQUE,  -- null for an account that was put aside
    user_code INTEGER NOT NULL UNIQUE,
    invite_id TEXT NOT NULL UNIQUE,
    secret_code TEXT NOT NULL UNIQUE,
    moving_code TEXT UNIQUE,
    profile TEXT NOT NULL) STRICT;
  CREATE TABLE vorns (account INTEGER, id INTEGER, record TEXT NOT NULL,
    PRIMARY KEY (account, id)) STRICT;
  CREATE TABLE armaments (account INTEGER, id INTEGER, record TEXT NOT NULL,
    PRIMARY KEY (account, id)) STRICT;
  CREATE TABLE presents (account INTEGER, id INTEGER, record TEXT NOT NULL,
    PRIMARY KEY (account, id)) STRICT;
  CREATE TABLE duels (account INTEGER, id INTEGER, record TEXT NOT NULL,
    PRIMARY KEY (account, id)) STRICT;
  CREATE TABLE answers (device TEXT, call TEXT, uuid TEXT, day INTEGER NOT NULL,
    answer TEXT NOT NULL, PRIMARY KEY (device, call, uuid)) STRICT;
)"};

}  // namespace

// SQLite refuses to close a connection that still has statements. The member statements_ is
// declared after connection_, so it is destroyed first; keep that order.
void Database::Close::operator()(sqlite3* connection) const { sqlite3_close(connection); }
void Database::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

// It takes the lock for writing at once: two that have both read could not both go on to write.
Database::Transaction::Transaction(Database& database) : database_(database) {
  database_.Run("BEGIN IMMEDIATE");
  changesBefore_ = sqlite3_total_changes64(database_.connection_.get());
}

Database::Transaction::~Transaction() {
  sqlite3* connection = database_.connection_.get();
  // Autocommit is back on after a Commit, and also when SQLite has rolled back by itself after an
  // error. A ROLLBACK would then find no transaction.
  if (sqlite3_get_autocommit(connection)) return;
  sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

int64_t Database::Transaction::Changes() const {
  return sqlite3_total_changes64(database_.connection_.get()) - changesBefore_;
}

// The log is emptied at once: what is left in it would be read again with a backup that is copied
// over the file.
void Database::Transaction::Commit() {
  database_.Run("COMMIT");
  sqlite3* connection = database_.connection_.get();
  sqlite3_busy_timeout(connection, 0);  // while somebody else reads, a later call empties it
  // The result is ignored because the commit already stands; a checkpoint that could not finish
  // only leaves the log longer.
  sqlite3_wal_checkpoint_v2(connection, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
  sqlite3_busy_timeout(connection, kPatienceMilliseconds);
}

Database::Database(const engine::Path& file) {
  std::filesystem::create_directories(file.parent_path());
  // Only the owner may enter the directory, which covers the log files that SQLite puts beside the
  // database too.
  std::filesystem::permissions(file.parent_path(), std::filesystem::perms::owner_all);
  sqlite3* connection = nullptr;
  const int status = sqlite3_open(file.c_str(), &connection);
  // Owned before the status is checked: a failed open usually still yields a handle, which Fail
  // needs for its message and which must be closed.
  connection_.reset(connection);
  if (status != SQLITE_OK) Fail();
  sqlite3_busy_timeout(connection, kPatienceMilliseconds);
  UseWriteAheadLog();
  // With a write-ahead log, NORMAL would not sync at each commit, and a power cut could lose the
  // latest ones.
  Execute("PRAGMA synchronous = FULL");
  Migrate();
}

// This one statement does not wait by itself for another process that makes the same file.
void Database::UseWriteAheadLog() {
  constexpr int kPause = 10;
  for (int waited = 0;; waited += sqlite3_sleep(kPause)) {
    const int status =
        sqlite3_exec(connection_.get(), "PRAGMA journal_mode = WAL", nullptr, nullptr, nullptr);
    if (status == SQLITE_OK) return;
    if (status != SQLITE_BUSY || waited > kPatienceMilliseconds) Fail();
  }
}

void Database::Migrate() {
  constexpr auto kVersion = int64_t(std::size(kSchemaSteps));
  // The version is read under the write lock, so of two processes that start together the second
  // finds the work done. A new file has version 0, runs step 0 and is marked 1, all in one commit.
  Transaction transaction(*this);
  const int64_t version = Number("PRAGMA user_version").value_or(0);
  if (version == kVersion) return;
  if (version < 0 || version > kVersion) {
    throw engine::Error("The accounts were written by a newer game server");
  }
  for (int64_t step = version; step < kVersion; ++step) Execute(kSchemaSteps[step]);
  Execute(("PRAGMA user_version = " + std::to_string(kVersion)).c_str());
  transaction.Commit();
}

// Runs several statements in one text, where Run would compile just the first.
void Database::Execute(const char* statements) {
  if (sqlite3_exec(connection_.get(), statements, nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
}

void Database::Fail() const {
  throw engine::Error(std::string("The accounts: ") + sqlite3_errmsg(connection_.get()));
}

std::vector<std::string> Database::Run(const std::string& sql, Values values) {
  // Each different text stays prepared as long as the database is open, so pass changing values
  // through question marks, not in the SQL.
  auto& kept = statements_[sql];
  if (!kept) {
    sqlite3_stmt* made = nullptr;
    if (sqlite3_prepare_v2(connection_.get(), sql.c_str(), -1, &made, nullptr) != SQLITE_OK) Fail();
    kept.reset(made);
  }
  // Resets the statement on every way out, also when Fail throws. Without it the next binding
  // would be refused, and an unfinished read would stay open.
  const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> running(kept.get(), sqlite3_reset);
  sqlite3_stmt* statement = running.get();
  int place = 0;
  for (const auto& value : values) {
    const auto* text = std::get_if<std::string_view>(&value);
    // An empty view may have a null pointer, which SQLite would store as NULL. The text is not
    // copied, so it must live until Run returns.
    const int status =
        text ? sqlite3_bind_text(statement, ++place, text->empty() ? "" : text->data(),
                                 int(text->size()), nullptr)
             : sqlite3_bind_int64(statement, ++place, std::get<int64_t>(value));
    if (status != SQLITE_OK) Fail();
  }
  std::vector<std::string> column;
  int status = SQLITE_OK;
  while ((status = sqlite3_step(statement)) == SQLITE_ROW) {
    // Ask for the text before its length, since the conversion to text settles the byte count.
    // NULL becomes an empty string.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, 0));
    column.emplace_back(text ? text : "", size_t(sqlite3_column_bytes(statement, 0)));
  }
  if (status != SQLITE_DONE) Fail();
  return column;
}

// Nullopt means that there was no row; a NULL in the first row comes back as an empty string.
std::optional<std::string> Database::Text(const std::string& sql, Values values) {
  std::vector<std::string> column = Run(sql, values);
  if (column.empty()) return std::nullopt;
  return std::move(column.front());
}

std::optional<int64_t> Database::Number(const std::string& sql, Values values) {
  return ToInt64(Text(sql, values).value_or(""));
}

}  // namespace gameserver
