#pragma once

// Which of its two slot files holds the newest version of each kind of data: the preferences
// ("user"), the saved run ("state"), the counter of obtained items ("item").
//
// To read: GetNow, then LoadFile of the path with the entry's number; when that gives nothing,
// MovePrev and both once more. To write: write the file of GetNextNo and, when that succeeded, call
// SetNext. The older version stays whole until then, so that no stop at any moment loses both.

#include <optional>
#include <string>
#include <string_view>

namespace MarloxLib::Qs {

struct DataFAT {
  int no = 0;
  int size = 0;
  std::string md5;

  std::string ToString() const;
};

class DataPrefs {
 public:
  static std::optional<DataFAT> GetNow(std::string_view key);  // the newest entry
  static int GetNextNo(std::string_view key);                  // the slot to write next: 1 or 2

  // Drops the newest entry for good when there is an older one.
  static bool MovePrev(std::string_view key);
  // Makes the slot that was just written the newest. When that fails, the one before stays it.
  static void SetNext(std::string_view key, int size, std::string_view md5);
  static void Remove(std::string_view key);

  // None when the file is missing, unreadable or not the one that was recorded.
  static std::optional<std::string> LoadFile(const std::string& path, const DataFAT& dataFat);
  static std::optional<std::string> LoadFile(const std::string& path);

  static void Flush();
  static std::string Serialize();
  static void Deserialize(std::string_view text);  // adds to the table
  static void WriteFile(const std::string& fileName, std::string_view bytes);

  static void Reset();  // tests: as at program start

  static void Register();
};

}  // namespace MarloxLib::Qs
