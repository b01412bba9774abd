#pragma once

// The file in which the server keeps everything. Several processes may have it open: each
// transaction waits for the others, and is on the disk when Commit returns. Failures throw.

#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/system/Files.h"

struct sqlite3;
struct sqlite3_stmt;

namespace gameserver {

class Database {
 public:
  using Values = std::initializer_list<std::variant<int64_t, std::string_view>>;

  // What is not committed by its end has never happened.
  class Transaction {
   public:
    explicit Transaction(Database& database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    int64_t Changes() const;  // rows that it has written so far
    void Commit();

   private:
    Database& database_;
    int64_t changesBefore_;
  };

  explicit Database(const engine::Path& file);  // makes it, or brings it to the present schema

  // `values` take the places of the question marks. Returns the first column of every row.
  std::vector<std::string> Run(const std::string& sql, Values values = {});
  std::optional<std::string> Text(const std::string& sql, Values values = {});  // of the first row
  std::optional<int64_t> Number(const std::string& sql, Values values = {});

 private:
  struct Close {
    void operator()(sqlite3* connection) const;
    void operator()(sqlite3_stmt* statement) const;
  };

  void UseWriteAheadLog();
  void Migrate();
  void Execute(const char* statements);
  [[noreturn]] void Fail() const;

  std::unique_ptr<sqlite3, Close> connection_;
  std::map<std::string, std::unique_ptr<sqlite3_stmt, Close>> statements_;
};

}  // namespace gameserver
