#pragma once

// The server's banners as an endless strip: it goes on by itself, can be dragged and stepped, and a
// tap opens a banner's page. The set stands three times in a row, and the strip jumps back to the
// same picture of the middle one whenever it comes to rest outside it.

#include <optional>
#include <string>
#include <vector>

#include "account/UserRecords.h"
#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

namespace engine {
class ScrollView;
class Texture;
}  // namespace engine

class HomeBannerManager : public engine::Component {
 public:
  static constexpr int screenWidth = 640;  // from one banner to the next
  static constexpr int multipleFactor = 3;
  static constexpr float autoScrollWaitTime = 4;

  bool isGacha = false;                        // the banners of the draw window
  engine::Ref<engine::SceneObject> objMainBG;  // the strip is shown with it
  int32_t bannerWidth = 540, bannerHeight = 100;

  void UpdateBanners(const std::string& banners_json);
  void OnPushLeft() { StepTo(NearestIndex() + 1); }
  void OnPushRight() { StepTo(NearestIndex() - 1); }
  void OpenWebView();

  void OnEnable() override;
  void OnFrame() override;

  static void Register();

 private:
  void ReadTimeTable(bool ofDraws);
  engine::Routine Build();
  void AddBanner(size_t place, const std::shared_ptr<engine::Texture>& picture);

  engine::ScrollView& View() const;
  float Position() const;  // 0 at the first banner of the first set
  void MoveTo(float position);
  int NearestIndex() const;
  void StepTo(int index);
  void Step();
  void Settle();
  void SetControlsUsable(bool usable);

  std::string bannersJson;
  std::vector<UserRecords::Banner> banners;
  std::vector<engine::Ref<engine::SceneObject>> bannerButtons;
  engine::RoutineHandle building_;
  bool isLoad = false;
  std::optional<int> target_no;  // while a step runs
  float autoScrolltime = 0;      // since when it rests
  float checkedAt = 0;           // seconds since the time table was read
};
