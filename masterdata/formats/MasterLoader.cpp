/*
 * Runs the loaders of the master data and turns their ends into one stream of progress. Start
 * wraps each loader so that an exception becomes a plain value, puts it on the main thread or the
 * pool and merges the results. Load counts those values and holds back the first error until the
 * merge completes. Work for the pool carries a copy of one shared pointer, whose use count answers
 * IsAtWork.
 */
#include "masterdata/formats/MasterLoader.h"

#include <algorithm>
#include <vector>

#include "engine/device/Devices.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"

namespace {

using engine::Stream;
using Loader = std::function<void()>;
using Failure = std::exception_ptr;  // none when all went well

// All work for other threads has a copy. Copies are made and destroyed on the main thread only.
const std::shared_ptr<int>& Share() {
  static const auto share = std::make_shared<int>();
  return share;
}

template <class Manager>
Loader BindOf() {
  return [manager = Manager::Instance()] { manager->Bind(); };
}

Failure FailureOf(const Loader& bind) {
  try {
    bind();
    return nullptr;
  } catch (...) {
    return std::current_exception();
  }
}

// One value for each loader, as it ends.
Stream<Failure> Start(const Loader& bindSounds) {
  const Loader tables = BindOf<MasterDataManager>(), items = BindOf<ExcelDataManager>(),
               stages = BindOf<StageDataManager>(), texts = BindOf<StringManager>();
  const std::string_view mode = Configure::Get("LoadMasterMode", "");
  const bool isParallel = mode == "MultiThread";
  const bool isOnPool = isParallel || mode == "TwoThread";
  std::vector<Loader> loaders = {bindSounds, tables, items, stages, texts};
  int atOnce = 1;
  if (isParallel) {
    loaders = {stages, tables, texts, bindSounds, items};  // the longest first
    // Half of the processors, but at least one: 8 gives 4, while 1 gives 0 and is raised to 1.
    atOnce = std::max(1, engine::Devices::Get().app->ProcessorCount() / 2);
    engine::Log::Write("cpus: " + std::to_string(atOnce));
  }
  std::vector<Stream<Failure>> streams;
  for (const Loader& bind : loaders) {
    const auto load = [bind] { return FailureOf(bind); };
    const auto inNextFrame = engine::Done().Delay(0).Map([load](engine::Unit) { return load(); });
    const auto onPool = [load, share = Share()] { return load(); };
    streams.push_back(isOnPool ? Stream<Failure>::OnPool(onPool) : inNextFrame);
  }
  // With atOnce at 1, a stream starts when the one before has ended, so each Delay(0) counts from
  // there and the loaders fall into separate frames.
  return Stream<Failure>::Merge(streams, atOnce);
}

}  // namespace

Stream<int> MasterLoader::Load(Loader bindSounds) {
  return Stream<int>::From([bindSounds](const engine::Observer<int>& to) {
    struct Progress {
      int done = 0;
      Failure first;
    };
    const auto progress = std::make_shared<Progress>();
    // After a failure the count stands still: if the second of five loaders to end has failed, the
    // subscriber gets 1, then the error once all five have ended.
    const auto count = [=](const Failure& failure) {
      if (!progress->first) progress->first = failure;
      if (!progress->first) to.Next(++progress->done);
    };
    const auto end = [=] { progress->first ? to.Fail(progress->first) : to.Complete(); };
    Start(bindSounds).Subscribe(count, {}, end);
  });
}

// The static pointer itself is one use; more than that belongs to work for the pool.
bool MasterLoader::IsAtWork() { return Share().use_count() > 1; }
