/*
 * Measures how fast item lists are decoded, how fast the content tables are bound and how fast
 * single stage rows are fetched. The decoding benchmark makes its bytes in memory, the binding one
 * reads the packed store beside the program, and the two access benchmarks install small files of
 * their own. Those that need files hold an OwnFolders throughout, which points the engine at a
 * temporary folder and deletes it afterwards.
 */
#include <chrono>

#include <benchmark/benchmark.h>

#include "Item.pb.h"
#include "engine/stream/Pool.h"
#include "masterdata/formats/ByteReader.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/packing/ContentPacker.h"
#include "masterdata/tables/dungeon/Item.h"
#include "tests/contentstore/TestStore.h"

namespace {

using Master::Item;

constexpr int kRows = 100000;

// The remainders keep the rows from being all alike: i = 7 gives Id 8, SortId 70, "herb" (7 % 3 is
// 1), power 7 and Rarity 1.
std::shared_ptr<Item> MakeItem(int i) {
  auto item = std::make_shared<Item>();
  item->Id = i + 1;
  item->SortId = i * 10;
  item->ItemCode = "HERB" + std::to_string(i);
  item->Mapchip = "item_herb";
  item->Name = "薬草" + std::to_string(i);
  item->NameEn = "Herb " + std::to_string(i);
  item->Type = "ITEM";
  item->FittingType = i % 3 ? "herb" : "potion";
  item->Param = R"({"use":{"type":"heal","power":)" + std::to_string(i % 90) + "}}";
  item->Durability = i % 40;
  item->Rarity = i % 6;
  item->Price = i % 900;
  item->SoundName = "SE_USE";
  item->IsPickup = item->IsUse = item->IsDrop = true;
  item->Description = "体力を少し回復する。";
  item->DescEn = "Restores a little health.";
  return item;
}

// Shows bytes without copying them.
class View : public Cfs::InputStream {
 public:
  // Only looks at the bytes, so their owner has to outlive the stream.
  explicit View(std::string_view bytes) : bytes_(bytes) {}
  size_t Read(char* buffer, size_t count) override {
    // `copy` stops at the end of the view and returns what it copied, so an exhausted view gives
    // 0, the end of a stream.
    count = bytes_.copy(buffer, count);
    bytes_.remove_prefix(count);
    return count;
  }

 private:
  std::string_view bytes_;
};

double SecondsOf(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

std::vector<std::unique_ptr<stock::Item>> DecodeWithLibrary(const std::string& bytes) {
  std::vector<std::unique_ptr<stock::Item>> rows;
  // Two bytes stand before the first record. Each record is its size, then that many bytes.
  ByteReader reader(std::string_view(bytes).substr(2));
  while (reader.Left() > 0) {
    const int32_t size = reader.Int();
    rows.push_back(std::make_unique<stock::Item>());
    rows.back()->ParseFromArray(reader.Bytes(static_cast<size_t>(size)).data(), size);
  }
  return rows;
}

// A list file of 100,000 rows takes at most 1.3 times what the library's generated class takes for
// the same bytes.
void DecodeList(benchmark::State& state) {
  PbFileWriter writer;
  for (int i = 0; i < kRows; ++i) writer.Add(*MakeItem(i));
  const std::string& bytes = writer.Result();
  double ours = 0, library = 0;
  for (auto _ : state) {
    // Both decoders run in each iteration, so a slow spell of the machine weighs on both sums.
    // Both also destroy their rows within the measured time.
    ours += SecondsOf([&] {
      View stream(bytes);
      Master::Rows<Item> rows;
      PbFile::ReadPbList<Item>(stream).AddTo(rows);
      benchmark::DoNotOptimize(rows);
    });
    library += SecondsOf([&] { benchmark::DoNotOptimize(DecodeWithLibrary(bytes)); });
  }
  // Divides the sums, not single runs: 5.2 s against 4 s gives 1.3. The time that the benchmark
  // itself reports covers both decoders.
  state.counters["ratio"] = ours / library;
}
BENCHMARK(DecodeList)->Unit(benchmark::kMillisecond)->Iterations(10);

struct OwnFolders {
  OwnFolders() { engine::Files::SetFolders(top, top, program); }
  ~OwnFolders() { engine::Files::Delete(top); }
  const engine::Path top = std::filesystem::temp_directory_path() / "tavrolin-bench";
  // Initialized before the constructor's body runs, so it holds the folder as it was before
  // SetFolders.
  const engine::Path program = engine::Files::ProgramFolder();
};

// The whole content, as the title screen binds it: under 150 ms.
void BindContent(benchmark::State& state) {
  const OwnFolders folders;
  const engine::Path store = folders.program / "store";
  if (!engine::Files::Exists(store / "index"))
    return state.SkipWithError("build the content first");
  engine::AddResourceKinds();
  pqLocalization::SetLocale("en");
  _G::Cfs = std::make_shared<Cfs::Cfs>(store, "", "");
  _G::Cfs->LoadIndex(Packing::PackedIndex(store));
  MasterDataManager tables;
  ExcelDataManager items;
  StageDataManager stages;
  StringManager texts;
  for (auto _ : state) {
    tables.Bind();
    items.Bind();
    stages.Bind();
    texts.Bind();
  }
  // The store is global and would outlive this benchmark. It is let go only after the pool has
  // been finished.
  engine::Pool::Finish();
  _G::Cfs = nullptr;
}
BENCHMARK(BindContent)->Unit(benchmark::kMillisecond);

// A row of an indexed file: the first access under 50 us, later ones under 50 ns.
class StageFiles {
 public:
  StageFiles() {
    Master::StageData stage;
    stage.StageTitle = "The cave below the old mill";
    stage.DriverParam = R"({"roomCount":"5-8","bossRoomGroupId":3,"extraHallway":1})";
    std::string record;
    stage.WriteTo(record);
    PbxFileWriter writer;
    for (int i = 0; i < kStages; ++i) writer.Add(i, record);
    files_.Add("a-stage_data.pbx", writer.Result());
    files_.Add("map_animation.pb", PbFileWriter().Result());
    files_.Install();
  }

  static constexpr int kStages = 1000;

 private:
  // Declared before files_, so the folders are set before the store is made and deleted after it
  // is gone.
  OwnFolders folders_;
  TestStore files_;
};

void FirstAccess(benchmark::State& state) {
  const StageFiles files;
  StageDataManager stages;
  // Starts at the limit so that the first iteration binds.
  int i = StageFiles::kStages;
  for (auto _ : state) {
    // After 1,000 accesses each row has been asked for once, so the tables are bound anew with the
    // clock stopped.
    if (i == StageFiles::kStages) {
      state.PauseTiming();
      stages.Bind();
      i = 0;
      state.ResumeTiming();
    }
    benchmark::DoNotOptimize(stages.GetStageData(i++));
  }
}
BENCHMARK(FirstAccess)->Unit(benchmark::kMicrosecond);

void LaterAccess(benchmark::State& state) {
  const StageFiles files;
  StageDataManager stages;
  stages.Bind();
  // Fetches each row once outside the timed loop, which then meets no first access.
  for (int i = 0; i < StageFiles::kStages; ++i) stages.GetStageData(i);
  int i = 0;
  for (auto _ : state) benchmark::DoNotOptimize(stages.GetStageData(i++ % StageFiles::kStages));
}
BENCHMARK(LaterAccess);

}  // namespace
