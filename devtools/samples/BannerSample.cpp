/*
 * Shows a randomly chosen picture and loads another when its time is up. OnFrame starts
 * loadBanner, and isLoading keeps a second download from starting meanwhile.
 */
#include "devtools/samples/BannerSample.h"

#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"
#include "engine/ui/Picture.h"
#include "engine/web/Download.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "webapi/Hack.h"

void BannerSample::OnFrame() {
  if (!isLoading && engine::Clock::Time() - dispStartTime > dispDurationTime) {
    StartRoutine(loadBanner());
  }
}

engine::Routine BannerSample::loadBanner() {
  if (bannerURLs.empty()) co_return;
  isLoading = true;
  // The upper bound is the size, so Range must exclude it for the index to be valid.
  std::string address = bannerURLs[size_t(engine::GeneralRandom::Range(0, int(bannerURLs.size())))];
  ReplaceAll(address, "{0}", Configure::Get("Url.HostSettings", ""));
  const auto download = engine::DownloadPicture(Pelquin::Hack::InterpolateURL(address));
  // A failed download is caught here so that the lines after it still run; otherwise isLoading
  // would stay true and block further pictures.
  try {
    const auto texture = co_await engine::FirstOf(download);
    auto* picture = panelObject ? panelObject->Get<engine::Picture>() : nullptr;
    if (texture && picture) {
      picture->SetSize(480, 144);
      picture->SetTexture(*texture);
    }
  } catch (const engine::Error& error) {
    engine::Log::Warning(error.what());
  }
  // Time counts from the end of loading, not from its start.
  dispStartTime = engine::Clock::Time();
  isLoading = false;
}

void BannerSample::Register() {
  engine::Registry::Class<BannerSample, engine::Component>("BannerSample")
      .Fields<&BannerSample::panelObject, &BannerSample::bannerURLs,
              &BannerSample::dispDurationTime>();
}
