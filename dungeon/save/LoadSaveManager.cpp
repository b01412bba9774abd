/*
 * Moves the run between the engine and its files. A save captures the run as bytes, enciphers them
 * into the next slot and then enters that slot in the DataPrefs table, which decides at the next
 * load which file is the newest. A load walks from the newest slot to the older one and to the
 * single file, deciphers what it finds, reads it into a buffer and only then restores the run.
 * With "Dev.stateSave" on, SaveBuffer has to run before Save has anything to write.
 */
#include "dungeon/save/LoadSaveManager.h"

#include <optional>

#include "dungeon/Run.h"
#include "dungeon/save/Capture.h"
#include "dungeon/save/RecordLayout.h"
#include "dungeon/save/RecordStream.h"
#include "dungeon/save/Restore.h"
#include "engine/frame/Callback.h"
#include "engine/object/Registry.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/cipher/FileCrypt.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/FileEncryptDecrypt.h"
#include "foundation/store/FileIOManager.h"
#include "foundation/store/Secrets.h"

namespace RogueLib {
namespace {

using FileManager::FileCrypt;
using FileManager::FileIOManager;
using MarloxLib::Qs::DataPrefs;

constexpr std::string_view kSlotKey = "state";

const std::string& RgbKey() { return Secrets::Get("LoadSaveManager.rgbKey"); }
const std::string& XorKey() { return Secrets::Get("LoadSaveManager.xorKey"); }

// Number 1 gives "state1.dat" in the persistent folder. Delete lists the numbers 1 and 2 itself,
// so it must change along with the numbers that the table hands out.
std::string SlotPath(int no) {
  return FileIOManager::PersistentDataPath() + "state" + std::to_string(no) + ".dat";
}

// From before there were slots: still read, never written.
std::string SingleFilePath() { return FileIOManager::PersistentDataPath() + "RogueState.bytes"; }

void LogFile(const std::string& deed, const std::string& path) {
  Configure::Log("SaveLoad.DebugLog.FileName",
                 "<color=red><b>[" + deed + "] " + path + "</b></color>");
}

struct SaveFile {
  std::string path;
  std::string bytes;
};

std::optional<SaveFile> NewestSlot() {
  const auto entry = DataPrefs::GetNow(kSlotKey);
  if (!entry) return std::nullopt;
  std::string path = SlotPath(entry->no);
  auto bytes = DataPrefs::LoadFile(path, *entry);
  if (!bytes) return std::nullopt;
  return SaveFile{std::move(path), std::move(*bytes)};
}

// A newest slot that is not whole leaves the table for good, when there is an older one.
std::optional<SaveFile> FindSaveFile() {
  if (auto file = NewestSlot()) return file;
  // Runs also when the table has no entry at all, so its failure is caught and the search goes on.
  // As Check comes through here too, merely asking for a run can change the table.
  engine::Guarded("dropping a damaged save", nullptr, [] { DataPrefs::MovePrev(kSlotKey); });
  if (auto file = NewestSlot()) return file;
  auto bytes = DataPrefs::LoadFile(SingleFilePath());
  if (!bytes) return std::nullopt;
  return SaveFile{SingleFilePath(), std::move(*bytes)};
}

void WriteNextSlot(std::string_view record) {
  const std::string path = SlotPath(DataPrefs::GetNextNo(kSlotKey));
  int length = 0;
  std::string md5;
  MarloxLib::FileEncryptDecrypt().EncryptSave(path, RgbKey(), record, length, md5);
  // The table changes only after the file is written, and needs the length and md5 that
  // EncryptSave fills in. If that call throws, the table still names the slot before.
  DataPrefs::SetNext(kSlotKey, length, md5);
  try {
    if (engine::Files::Delete(SingleFilePath())) {
      engine::Log::Write("<color=red><b>[delete] RogueState</b></color>");
    }
  } catch (const engine::Error&) {
    // The slots come first at every load, and the next save tries again.
  }
  LogFile("save", path);
  Configure::Log("Dev", "state save:" + path);
}

// The version of a record that can be read.
std::optional<int> ReadVersion(LOADSAVE::RecordStream& stream) {
  int version = 0;
  try {
    if (!LOADSAVE::RecordHead(stream, version)) return std::nullopt;
  } catch (const engine::Error&) {
    return std::nullopt;
  }
  // Versions 21 to 24 pass. Version 25 is treated like no record at all: LoadRecord returns false
  // and leaves ErrorMessage empty.
  const bool isKnown = version >= LOADSAVE::kOldestVersion && version <= LoadSaveManager::VERSION;
  return isKnown ? std::optional(version) : std::nullopt;
}

}  // namespace

std::string LoadSaveManager::WriteStream() {
  LOADSAVE::ReadBuffer buffer = LOADSAVE::Capture();
  LOADSAVE::RecordStream stream;
  LOADSAVE::RecordHead(stream, buffer.gameHeaderData.version);
  LOADSAVE::RecordBody(stream, buffer);
  return stream.TakeBytes();
}

void LoadSaveManager::Save() {
  ErrorMessage.clear();
  if (!isEnableSaveFlag) return Configure::Log("Dev", "Save cancel");
  // Set before the writing, so a save that fails also waits its 10 seconds. After a save at 25 the
  // next unforced one comes once the time is past 35. A save cancelled above does not move it.
  nextSaveTime = engine::Scenes::SecondsSinceLoad() + NEXT_SAVE_TIME;
  engine::Guarded("saving the run", nullptr, [this] {
    if (!Configure::GetBool("Dev.stateSave")) return WriteNextSlot(WriteStream());
    // No snapshot yet: the files stay as they are.
    if (saveData.empty()) return;
    // A copy is unmasked, so the snapshot stays masked and can be saved again before the next
    // turn.
    std::string record = saveData;
    FileCrypt::DecryptXOR(record, XorKey());
    WriteNextSlot(record);
  });
}

void LoadSaveManager::StateSaveWaitTimes() {
  if (nextSaveTime < engine::Scenes::SecondsSinceLoad()) Save();
}

void LoadSaveManager::SaveBuffer() {
  if (!Configure::GetBool("Dev.stateSave")) return;
  engine::Guarded("the snapshot of a turn", nullptr, [this] {
    // Built in a local first, so that an error in WriteStream leaves the former snapshot in place.
    std::string record = WriteStream();
    FileCrypt::EncryptXOR(record, XorKey());
    saveData = std::move(record);
  });
}

bool LoadSaveManager::Check() {
  std::optional<SaveFile> file;
  engine::Guarded("looking for a saved run", nullptr, [&] { file = FindSaveFile(); });
  if (file) LogFile("check", file->path);
  return file.has_value();
}

bool LoadSaveManager::Load() {
  std::string record;
  try {
    if (const std::optional<SaveFile> file = FindSaveFile()) {
      LogFile("load", file->path);
      record = MarloxLib::FileEncryptDecrypt().Decrypt(file->bytes, RgbKey());
    }
  } catch (const engine::Error& error) {
    engine::Log::Warning(std::string("The saved run cannot be deciphered: ") + error.what());
  }
  // With no file, or one that cannot be deciphered, the record is empty here and LoadRecord
  // answers false without a message.
  return LoadRecord(record);
}

bool LoadSaveManager::LoadRecord(std::string_view record) {
  ErrorMessage.clear();
  LOADSAVE::RecordStream stream(record);
  const std::optional<int> version = ReadVersion(stream);
  if (!version) return false;

  // In the server's log, version 21 is known as "v15", 22 as "v16", and so on.
  const std::string reader = "v" + std::to_string(*version - 6) + " read中 ";
  LOADSAVE::ReadBuffer readBuffer;
  readBuffer.gameHeaderData.version = *version;
  try {
    LOADSAVE::RecordBody(stream, readBuffer);
  } catch (const LOADSAVE::MissingSection& section) {
    // Version 24 without its enemy section gives "v18 read中 header not found enemy".
    return Fail(reader + "header not found " + section.what());
  } catch (const std::exception& error) {
    return Fail(reader + "error:" + error.what());
  }
  // Reached only when the whole body was read, so a record that breaks off in the middle never
  // gets to the run.
  if (const auto failure = LOADSAVE::Restore(std::move(readBuffer))) return Fail(*failure);
  return !isAutoStartFlag ||
         engine::Guarded("starting a saved run", nullptr, [] { run::Engine().StartStage(); });
}

void LoadSaveManager::Delete() {
  for (const std::string& path : {SlotPath(1), SlotPath(2), SingleFilePath()}) {
    // Guarded one by one, so that a file that cannot be deleted does not keep the others.
    engine::Guarded("deleting the saved run", nullptr, [&] { engine::Files::Delete(path); });
  }
}

bool LoadSaveManager::Fail(const std::string& message) {
  ErrorMessage += " " + message;
  Configure::LogWarning("Dev", message);
  return false;
}

void LoadSaveManager::Register() {
  engine::Registry::Class<LoadSaveManager, engine::Component>("RogueLib.LoadSaveManager")
      .ForScripts()
      .Operations<&LoadSaveManager::Save, &LoadSaveManager::StateSaveWaitTimes,
                  &LoadSaveManager::Check, &LoadSaveManager::Delete>()
      .Fields<&LoadSaveManager::isEnableSaveFlag, &LoadSaveManager::isAutoStartFlag>();
}

}  // namespace RogueLib
