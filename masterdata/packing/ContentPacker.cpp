/*
 * Reads the content folder into memory, checks it as a whole and writes it as encoded files named
 * by their hashes. One Packer does a run: its reading steps fill the sources and the lists of
 * names, and put finished files into the bucket. Problems are gathered rather than thrown at once,
 * and Stop throws those found so far together. Tables are encoded only after the checks, since
 * these work on rows, and the store is first touched in the last step, so a failed check leaves it
 * as it was.
 */
#include "masterdata/packing/ContentPacker.h"

#include <algorithm>
#include <set>

#include "contentstore/Bucket.h"
#include "contentstore/Codec.h"
#include "contentstore/ResourceCache.h"
#include "engine/layout/Outline.h"
#include "engine/resource/BundleFile.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/MasterTables.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/packing/MapSource.h"
#include "masterdata/packing/References.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/meta/ExchangeItem.h"
#include "masterdata/tables/meta/ExchangeShop.h"
#include "masterdata/tables/vorn/VornDrop.h"

namespace Packing {
namespace {

using Cfs::ContentAttr;
using engine::Files;
using engine::Path;

// Several rows of these share a first column.
constexpr std::string_view kManyRowsPerKey[] = {"room_data", "solo_duel"};

// Gives each row class a factory of one and the same function type, so that a constexpr table can
// hold them.
template <class T>
std::shared_ptr<Master::Row> Create() {
  return std::make_shared<T>();
}

// Tables of the game server, which reads them where they lie. Here they are only checked.
constexpr struct {
  std::string_view name;
  std::shared_ptr<Master::Row> (*create)();
} kServerTables[] = {{"exchange_item", Create<Master::ExchangeItem>},
                     {"exchange_shop", Create<Master::ExchangeShop>},
                     {"vorn_drop", Create<Master::VornDrop>}};

// What editors leave beside a file that is open or was changed, and their folders.
bool IsOfEditor(const Path& path) {
  // Both ".room.map.swp" and "room.map~" are left out by this.
  const std::string name = path.filename().string();
  return name.starts_with('.') || name.starts_with('#') || name.ends_with('~');
}

// A missing folder counts as an empty one. The list is sorted because directories are walked in no
// fixed order, and the packed bytes depend on the order of the files.
std::vector<Path> FilesBelow(const Path& folder) {
  std::vector<Path> files;
  if (!std::filesystem::exists(folder)) return files;
  for (std::filesystem::recursive_directory_iterator entry(folder), end; entry != end; ++entry) {
    if (IsOfEditor(entry->path())) {
      // Keeps the walk out of a folder such as ".git". For a plain file this has no effect.
      entry.disable_recursion_pending();
    } else if (entry->is_regular_file()) {
      files.push_back(entry->path());
    }
  }
  std::ranges::sort(files);
  return files;
}

class Packer {
 public:
  explicit Packer(const Path& content) : content_(content) {}

  void Pack(const Path& store, const MoreChecks& checks) {
    // A folder that was mistaken for the content must not clear the store.
    if (!std::filesystem::exists(content_ / "tables")) {
      throw engine::Error("this folder holds no content: " + content_.string());
    }
    // The maps yield the table of rooms, which is then checked like those from files. ReadChips
    // has to follow ReadTables, because it searches the rows for stages that use a set of chips.
    ReadMaps();
    ReadTables();
    ReadServerTables();
    ReadChips();
    for (const Path& file : FilesBelow(content_ / "scripts")) {
      // The same text serves the checks and the packed file. scripts/a/b.lua is packed as
      // "a/b.lua.txt".
      sources_.scripts.push_back({Name(file), Written(file)});
      Add(Inside(file, "scripts") + ".txt", sources_.scripts.back().text, ContentAttr::All);
    }
    ReadFiles();
    ReadResources();
    AddBundles();
    // Whatever builds on these would be told as well.
    if (isUnreadable_ || isLegendBroken_) Stop();
    CheckDuplicates();
    CheckReferences(sources_.tables, others_, problems_);
    // The caller may pass no function, and calling an empty std::function would throw.
    if (checks) checks(sources_, problems_);
    Stop();
    for (const SourceTable& table : sources_.tables) AddTable(table);
    AddSkillTexts("action_skill", "pqPatchMasterActiveSkill.txt");
    AddSkillTexts("passive_skill", "pqPatchMasterPassiveSkill.txt");
    Write(store);
  }

 private:
  // Sounds are known by file name alone: bundles/ui/click.ogg is noted as "click".
  void NoteSound(const Path& file) {
    if (file.extension() == ".ogg" || file.extension() == ".wav")
      others_["sound"].push_back(file.stem().string());
  }

  // A failed read is noted and gives an empty text, so that the other files are still read. The
  // flag lets callers tell this from a file that really is empty.
  std::string Text(const Path& file) {
    try {
      return Files::Read(file).value_or("");
    } catch (const engine::Error& error) {
      problems_.emplace_back(error.what());
      isUnreadable_ = true;
      return "";
    }
  }
  // What people write is UTF-8. Of anything else the first line that is none is told, and no more.
  std::string Written(const Path& file) {
    std::string text = Text(file);
    // A zero byte is valid UTF-8, so it needs its own test: plain Latin letters saved as UTF-16
    // would otherwise pass.
    if (IsUtf8(text) && text.find('\0') == text.npos) return text;
    int line = 1;
    std::string_view rest = text;
    // The loop breaks before its step, so `line` stays at the faulty line: for a fault in the
    // third, two steps have run and it is 3. The last line must break as well, since npos + 1 is 0
    // and would remove nothing.
    for (size_t end = 0; end != rest.npos; rest.remove_prefix(end + 1), ++line) {
      end = rest.find('\n');
      const std::string_view one = rest.substr(0, end);
      if (!IsUtf8(one) || one.find('\0') != one.npos || end == rest.npos) break;
    }
    problems_.push_back(Name(file) + ":" + std::to_string(line) +
                        ": this text is not UTF-8; save the file in that encoding");
    isUnreadable_ = true;
    return "";
  }
  // For files/a/b.txt this gives "a/b.txt", the packed name, while Name gives "files/a/b.txt", the
  // one used in messages. Both have forward slashes on every platform.
  std::string Inside(const Path& file, const char* folder) const {
    return file.lexically_relative(content_ / folder).generic_string();
  }
  std::string Name(const Path& file) const {
    return file.lexically_relative(content_).generic_string();
  }

  // Runs a reader of one file, which reports to the problems that it is given.
  template <class Read>
  void Try(const Path& file, Read read) {
    // ThrowIfAny turns reported problems into an exception, so readers that report and readers
    // that throw end in the same place. The lines are stored one by one, which lets Stop drop
    // repeated ones.
    try {
      engine::TextProblems problems(Name(file));
      read(problems);
      problems.ThrowIfAny();
    } catch (const engine::TextError& error) {
      for (const std::string_view line : Split(error.what(), "\n")) problems_.emplace_back(line);
    } catch (const std::exception& error) {
      problems_.push_back(Name(file) + ": " + error.what());
    }
  }

  void ReadMaps() {
    PbxFileWriter maps;
    SourceTable rooms{"room", "maps", {}};
    for (const Path& file : FilesBelow(content_ / "maps")) {
      const std::string name = file.stem().string();
      Try(file, [&](engine::TextProblems& problems) {
        const std::string text = Written(file);
        // The failed read is noted already, and parsing nothing would only add to it. The flag
        // stays set from earlier files, so a map that is really empty may be skipped here too, but
        // Pack fails then anyway.
        if (text.empty() && isUnreadable_) return;
        const MapSource source = ReadMap(
            text, name, [&](const std::string& other) { return Files::Read(content_ / other); },
            problems);
        sources_.maps.push_back({{Name(file), text}, source});
        if (source.map.height == 0) {  // a legend for others, which are wrong where it is
          isLegendBroken_ |= problems.Any();
          return;
        }
        others_["map"].push_back(name);
        maps.Add(name, source.map.Pack());
        rooms.rows.push_back({source.info, 1, {}});
      });
    }
    // Without rooms there is neither a map file nor a room table.
    if (rooms.rows.empty()) return;
    Add("map-content.pbx", maps.Result(), ContentAttr::None);
    sources_.tables.push_back(std::move(rooms));
  }

  void ReadTables() {
    for (const Path& file : FilesBelow(content_ / "tables")) {
      const std::string stem = file.stem().string();
      // The name of the table ends at the first hyphen: "item-extra" belongs to "item". Without a
      // hyphen, find gives npos and substr keeps the whole stem.
      const std::string name = stem.substr(0, stem.find('-'));
      const MasterTable* table = MasterTable::Find(name);
      if (!table) {
        problems_.push_back(Name(file) + ": there is no table " + name);
        continue;
      }
      Try(file, [&](engine::TextProblems& problems) {
        // Try throws only after the reader has returned, so a table with reported problems is kept
        // and its rows still take part in the later checks.
        sources_.tables.push_back(
            {name, Name(file), ReadTable(Written(file), table->create, problems)});
        // Indexed tables are exempt, as AddTable stores each of their records under a key.
        if (table->form != MasterTable::Form::Indexed)
          CheckEmptyRows(sources_.tables.back(), problems);
      });
    }
  }

  // These files are optional. Their rows join the others for the checks on keys and references,
  // and AddTable leaves them out by their path.
  void ReadServerTables() {
    for (const auto& table : kServerTables) {
      const std::string name(table.name);
      const Path file = content_ / "server" / (name + ".txt");
      if (!Files::Exists(file)) continue;
      Try(file, [&](engine::TextProblems& problems) {
        sources_.tables.push_back(
            {name, Name(file), ReadTable(Written(file), table.create, problems)});
      });
    }
  }

  // A row with nothing set takes no bytes: readers of a list would stop at it.
  static void CheckEmptyRows(const SourceTable& table, engine::TextProblems& problems) {
    for (const SourceRow& row : table.rows) {
      const auto isSet = [&](const Master::Column& column) { return column.IsSet(*row.row); };
      if (std::ranges::none_of(row.row->Columns(), isSet)) {
        problems.Add(row.line, "this row has no column with a value other than 0");
      }
    }
  }

  // The game reads the chips of stages only. Others serve the walls of maps, which need one list.
  bool HasStageWith(std::string_view chips) const {
    return std::ranges::any_of(sources_.tables, [&](const SourceTable& table) {
      return std::ranges::any_of(table.rows, [&](const SourceRow& row) {
        // Stages are found by the type of the row, so the name of their table and its split into
        // parts do not matter.
        const auto* stage = dynamic_cast<const Master::StageData*>(row.row.get());
        return stage && stage->MapchipName == chips;
      });
    });
  }

  void ReadChips() {
    for (const Path& file : FilesBelow(content_ / "chips")) {
      const std::string text = Written(file);
      if (!(text.empty() && isUnreadable_) && IsJson(file, text)) {
        const Json chips = ReadJson(text);
        if (HasStageWith(file.stem().string())) {
          // The result is dropped. The call is made for the exceptions, which Try turns into
          // problems.
          Try(file, [&](engine::TextProblems&) { StageDataManager::ParseChips(chips); });
        }
        // The name has no folder, so chips of the same name in two subfolders clash, which Add
        // reports. The parsed value is written, not the text of the file.
        Add(file.filename().string(), chips.dump(), ContentAttr::All);
      }
      // Noted even when the file is faulty, so that tables naming it are not reported as well.
      others_["mapchip"].push_back(file.stem().string());
    }
  }

  // Reports a file of JSON that is none.
  bool IsJson(const Path& file, const std::string& text) {
    // Try swallows the exception, so a longer list of problems is the only sign that the check
    // failed.
    const size_t before = problems_.size();
    Try(file, [&](engine::TextProblems& problems) {
      try {
        CheckJson(text);
      } catch (const JsonFault& fault) {
        problems.Add(fault.line, fault.what());
      }
    });
    return problems_.size() == before;
  }

  void ReadFiles() {
    for (const Path& file : FilesBelow(content_ / "files")) {
      // Read without a check of the encoding, because these may be binary. Those ending in .txt
      // are read again below by Written, which does check it.
      Add(Inside(file, "files"), Text(file), ContentAttr::None);
      NoteSound(file);
      if (file.extension() == ".mp4") {
        // Movies keep their folder and lose their ending: files/intro/a.mp4 becomes "intro/a".
        sources_.movies.push_back(Path(Inside(file, "files")).replace_extension().generic_string());
      }
      if (file.extension() != ".txt") continue;
      SourceFile source{Name(file), Written(file)};
      // A text that starts with a brace is taken for JSON. A broken one is emptied in the sources,
      // so that later checks do not stumble over it again.
      if (source.text.starts_with('{') && !IsJson(file, source.text)) source.text.clear();
      sources_.texts.push_back(std::move(source));
    }
  }

  // What comes with the program is not packed, but tables may name it.
  void ReadResources() {
    for (const Path& file : FilesBelow(content_ / "resources")) {
      if (file.extension() != ".layout") continue;
      const std::string name = Path(Inside(file, "resources")).replace_extension().generic_string();
      others_["bundle"].push_back(name);
      sources_.bundles.push_back(name);
      // Never thrown, so whatever ReadOutline reports here goes no further.
      engine::TextProblems reportedByTheGame("");
      NoteSprites(engine::ReadOutline(Text(file), reportedByTheGame), sources_.sprites);
    }
  }

  void AddBundles() {
    engine::AddResourceKinds();
    std::map<Path, std::vector<engine::BundleFile>> bundles;
    for (const Path& file : FilesBelow(content_ / "bundles")) {
      if (!engine::Resources::KindOf(file.extension().string())) {
        problems_.push_back(Name(file) + ": no kind of resource has this ending");
      }
      const Path inside = Inside(file, "bundles");
      // A bundle is the direct content of one folder: ui/icons/b.png belongs to "ui/icons". A file
      // at the top, such as click.wav, makes the bundle "click".
      const Path bundle = inside.has_parent_path() ? inside.parent_path() : inside.stem();
      // Files arrive sorted and the map orders the bundles, so the same sources give the same
      // bytes.
      bundles[bundle].push_back({file.filename().string(), Text(file)});
      NoteSound(file);
      others_["bundle"].push_back(bundle.generic_string());
      if (file.extension() == ".layout") {
        engine::TextProblems reportedByTheGame("");
        sources_.layouts.push_back({Name(file), Written(file)});
        NoteSprites(engine::ReadOutline(sources_.layouts.back().text, reportedByTheGame),
                    others_["sprite"]);
      }
    }
    // Until here the sources hold only the sprites of the program's own layouts. "sprite" keeps to
    // those of the bundles, while "picture" gets both.
    sources_.sprites.insert(sources_.sprites.end(), others_["sprite"].begin(),
                            others_["sprite"].end());
    others_["picture"] = sources_.sprites;
    // The game reads them where they lie, so they are not encoded.
    for (const auto& [bundle, files] : bundles) {
      // Done only when the bundles are complete, since a picture may sort after the layout that
      // names it.
      for (const engine::BundleFile& file : files) CheckPictures(bundle, file, files);
      sources_.bundles.push_back(bundle.generic_string());
      Add(ResourceCache::BundleFile(bundle.generic_string()), engine::PackBundle(files),
          ContentAttr::None);
    }
  }

  // A name without a path means a file beside the layout.
  void CheckPictures(const Path& bundle, const engine::BundleFile& layout,
                     const std::vector<engine::BundleFile>& files) {
    constexpr std::string_view kKey = "texture: ";
    if (!layout.name.ends_with(".layout")) return;
    int line = 0;
    for (std::string_view text : Split(layout.bytes, "\n")) {
      ++line;
      text = Trim(text);
      // Only lines like "texture: frame" are checked, and frame.png in the same bundle satisfies
      // that one, as endings are ignored. A '/' or '#' anywhere in the line skips it.
      if (!text.starts_with(kKey) || text.find_first_of("/#") != text.npos) continue;
      const std::string_view name = Trim(text.substr(kKey.size()));
      if (std::ranges::any_of(files,
                              [&](const auto& file) { return Path(file.name).stem() == name; }))
        continue;
      problems_.push_back("bundles/" + (bundle / layout.name).generic_string() + ":" +
                          std::to_string(line) + ": there is no picture " + std::string(name));
    }
  }

  // Of the atlases in a layout. An entry is "- NAME X Y WIDTH HEIGHT".
  static void NoteSprites(const engine::OutlineLine& line, std::vector<std::string>& sprites) {
    for (const engine::OutlineLine& below : line.below) {
      // The key belongs to the parent: below "sprites" each line is an entry, and below anything
      // else the search goes deeper.
      if (line.Key() != "sprites") {
        NoteSprites(below, sprites);
        continue;
      }
      const std::string_view entry = below.After("-");
      // The name ends at the first space. An entry without one is taken whole, as npos reaches to
      // the end.
      sprites.emplace_back(entry.substr(0, entry.find(' ')));
    }
  }

  void CheckDuplicates() {
    std::map<std::string, std::string> places;  // by table and key
    for (const SourceTable& table : sources_.tables) {
      if (std::ranges::count(kManyRowsPerKey, table.name)) continue;
      for (const SourceRow& row : table.rows) {
        const Master::Column& key = row.row->Columns().All().front();
        const std::string text = key.ToText(*row.row);
        const std::string place = table.file + ":" + std::to_string(row.line);
        // The key holds the name of the table, not of the file, so a key that stands in both
        // item.txt and item-extra.txt is found. emplace leaves the first place as it is, for the
        // message.
        const auto [first, isNew] = places.emplace(table.name + " " + text, place);
        if (isNew) continue;
        problems_.push_back(place + ": column " + key.name + ": " + text +
                            " is there already, at " + first->second);
      }
    }
  }

  void AddTable(const SourceTable& table) {
    // Has to come before Find, whose result is used without a test for null. ReadTables lets in
    // only names that Find knows; "room", which ReadMaps adds, must be known too.
    if (table.file.starts_with("server/")) return;
    const MasterTable& kind = *MasterTable::Find(table.name);
    // For item-extra.txt the rest of the stem is "-extra" and the prefix "content-extra-"; for
    // item.txt it is "content-". The file of the room table is "maps", no longer than "room", so
    // it has no part either.
    const std::string part = Path(table.file).stem().string();
    const std::string prefix =
        "content" + (part.size() > table.name.size() ? part.substr(table.name.size()) : "") + "-";
    if (kind.form == MasterTable::Form::Indexed) {
      PbxFileWriter file;
      for (const SourceRow& row : table.rows) {
        std::string record;
        row.row->WriteTo(record);
        const Master::Column& key = row.row->Columns().All().front();
        // The first column of an indexed table must therefore be an int32_t.
        file.Add(key.Value<int32_t>(*row.row), record);
      }
      return Add(prefix + table.name + ".pbx", file.Result(), ContentAttr::None);
    }
    PbFileWriter file;
    for (const SourceRow& row : table.rows) file.Add(*row.row);
    const bool isOne = kind.form == MasterTable::Form::OneList;
    Add((isOne ? "" : prefix) + table.name + ".pb", file.Result(), ContentAttr::All);
  }

  // The game takes the translated texts of skills from a file of their own, not from the rows.
  void AddSkillTexts(std::string_view table, const std::string& file) {
    // All parts of a table go into this one object, and a table without rows gives no file.
    Json skills = Json::object();
    for (const SourceTable& source : sources_.tables) {
      if (source.name != table) continue;
      for (const SourceRow& row : source.rows) {
        const Master::ColumnList& columns = row.row->Columns();
        // The reference is to the entry inside `skills`, so the loop below fills it in place. A
        // skill without translations keeps an empty object.
        Json& texts = skills[columns.All().front().ToText(*row.row)] = Json::object();
        for (const Master::Column& column : columns) {
          // A further language needs its ending here, or its texts stay out of the file.
          const bool isTranslation =
              column.name.ends_with("_en") || column.name.ends_with("_zh_tw");
          if (isTranslation && column.IsSet(*row.row)) {
            texts[column.property] = column.ToText(*row.row);
          }
        }
      }
    }
    if (!skills.empty()) Add(file, skills.dump(), ContentAttr::All);
  }

  // Notes size and hash twice: of the plain bytes, and of the encoded ones, whose hash is also the
  // file's name in the store.
  void Add(const std::string& name, std::string bytes, ContentAttr attributes) {
    Cfs::FileInfo info;
    info.Filename = name;
    info.OrigSize = static_cast<int32_t>(bytes.size());
    info.OrigHash = FileManager::FileHash::CalcMD5(bytes);
    info.Attr = attributes;
    std::string stored = Cfs::Encode(bytes, attributes, key_);
    info.Size = static_cast<int32_t>(stored.size());
    info.Hash = FileManager::FileHash::CalcMD5(stored);
    // Two names with the same encoded bytes share one stored file.
    stored_[info.Hash] = std::move(stored);
    // try_emplace keeps the first entry and tells that the name was taken.
    if (!bucket_.Files.try_emplace(name, info).second) {
      problems_.push_back("two sources make the file " + name);
    }
  }

  // Does nothing while there are no problems, so it can be called after each stage.
  void Stop() const {
    if (problems_.empty()) return;
    std::string text;
    std::set<std::string> told;  // what stands in the defaults is wrong in every row
    for (const std::string& problem : problems_) {
      if (told.insert(problem).second) text += (text.empty() ? "" : "\n") + problem;
    }
    throw engine::Error(text);
  }

  void Write(const Path& store) {
    const std::string index = Cfs::Encode(bucket_.ToText(), ContentAttr::All, key_);
    const std::string indexHash = FileManager::FileHash::CalcMD5(index);
    // The index is stored like any other file. Being in this map also keeps it from the removal
    // below.
    stored_[indexHash] = index;
    for (const auto& [hash, bytes] : stored_) {
      // The name is the hash of the content, so a file that exists needs no writing.
      if (!Files::Exists(store / hash)) Files::Replace(store / hash, bytes);
    }
    // The order matters: the new files are in place before "index" names them, and old ones go
    // only when it no longer does. A run that breaks off in between leaves no index without its
    // files.
    Files::Replace(store / "index", indexHash);
    for (const Path& file : Files::List(store)) {
      const std::string name = file.filename().string();
      // Only names that are hashes are removed, so "index" and other files in the folder stay.
      if (Cfs::IsHash(name) && !stored_.contains(name)) Files::Delete(file);
    }
  }

  const Path content_;
  const Cfs::ContentKey key_ = Cfs::ContentKey::OfSettings();
  Sources sources_;
  OtherNames others_;
  Cfs::Bucket bucket_;
  std::map<std::string, std::string> stored_;  // by hash
  std::vector<std::string> problems_;
  // Once set, neither is cleared during the run. Either makes Pack stop before the checks across
  // files.
  bool isUnreadable_ = false, isLegendBroken_ = false;
};

}  // namespace

void PackContent(const Path& content, const Path& store, const MoreChecks& checks) {
  // Each call has its own Packer, so nothing carries over from one run to the next.
  Packer(content).Pack(store, checks);
}

std::string PackedIndex(const Path& store) {
  const std::optional<std::string> hash = Files::Read(store / "index");
  if (!hash) throw engine::Error("this folder holds no packed content: " + store.string());
  return *hash;
}

}  // namespace Packing
