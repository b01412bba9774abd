/*
 * Shows a tip in a dialog with the fairy's portrait. Instance creates the one dialog, hidden, and
 * asks for her template; the OpenRandom methods collect the tips that exist, draw one and hand it
 * to Open. The portrait arrives on its own path: OnFrame steps the loading and, when it is over,
 * copies the template, picks a pose and lets the panel slide in. Close plays the way out, after
 * which the object is destroyed, so a dialog serves until its first Close.
 */
#include "scripting/fairy/tips/TipsDialog.h"

#include "engine/frame/Schedule.h"
#include "engine/layout/Copy.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/locale/pqLang.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/stage/BustupParam.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"
#include "services/text/JapaneseHyphenation.h"

using engine::SceneObject;

namespace {

constexpr int kLastTip = 99;
constexpr int kTipColumns = 14;
constexpr float kClosingTime = 0.5f;

std::string WithDigits(int number, size_t digits) {
  const std::string text = std::to_string(number);
  // Pads but never cuts: 7 with 4 digits gives "0007". The min keeps the unsigned difference from
  // wrapping around for longer numbers.
  return std::string(digits - std::min(digits, text.size()), '0') + text;
}

// Of the parent's children only those of that name are shown.
void ShowOnly(const SceneObject& parent, const std::string& name) {
  for (SceneObject* child : parent.Children()) child->SetActive(child->name == name);
}

// The poses stand below a body, which has the portrait's name. It stays where it is.
void ShowPose(const SceneObject& holder, const std::string& body, const std::string& pose) {
  for (SceneObject* child : holder.Children()) {
    ShowOnly(*child, pose);
    auto* entrance = child->Get<engine::PositionTween>();
    if (entrance && child->name == body) entrance->SetEnabled(false);
  }
  // What stands beside the body is hidden in the end, an "Effect" included, although its pose was
  // chosen above.
  ShowOnly(holder, body);
}

}  // namespace

TipsDialog* TipsDialog::Instance() {
  if (instance) return instance.Get();
  SceneObject* made = engine::Resources::Create("Home/TipsDialog",
                                                engine::Scenes::Find("Camera/Anchor(02_Center)"));
  if (!made) {
    engine::Log::Error("TipsDialog (Home/TipsDialog) is Null");
    return nullptr;
  }
  // Stays hidden until Open, though callers can hold it before.
  made->SetActive(false);
  instance = made->Get<TipsDialog>();
  if (!instance) {
    engine::Log::Error("TipsDialog dialogPrefab is Null");
    made->Destroy();
    return nullptr;
  }
  // A fairy kept from an earlier dialogue is ready here without a download.
  instance->fairyDialogResource.Add(FairyDialogResourceData::kFairyKey,
                                    FairyDialogResourceData::kFairyAsset);
  instance->fairyDialogResource.StepLoading();
  return instance.Get();
}

// Tries the numbers 0 to 99 and skips gaps, unlike the search by group.
void TipsDialog::OpenRandom(Closed callback) {
  std::vector<std::string> tips;
  for (int number = 0; number <= kLastTip; ++number) {
    const std::string code = "Tips:TIPS" + WithDigits(number, 4);
    if (StringManager::Has(code)) tips.push_back(StringManager::GetString(code));
  }
  OpenOneOf(tips, std::move(callback));
}

void TipsDialog::OpenRandombyGroup(const std::string& prefix, Closed callback) {
  std::vector<std::string> tips;
  for (int number = 1; number <= kLastTip; ++number) {
    const std::string code = prefix + WithDigits(number, 4);
    // A group is numbered from 1 without gaps: if 0003 is missing, 0004 and later ones are not
    // considered.
    if (!StringManager::Has(code)) break;
    tips.push_back(StringManager::GetString(code));
  }
  OpenOneOf(tips, std::move(callback));
}

void TipsDialog::OpenOneOf(const std::vector<std::string>& tips, Closed callback) {
  // With nothing to show, the dialog stays closed and the callback is not called.
  if (tips.empty()) return;
  const std::string& tip = tips[engine::GeneralRandom::Range(0, static_cast<int>(tips.size()))];
  const size_t colon = tip.find(':');
  if (colon == std::string::npos) return Open("", "", std::move(callback), "閉じる");
  // The first colon ends the title; later ones stay in the message.
  Open(tip.substr(0, colon), tip.substr(colon + 1), std::move(callback), "閉じる");
}

void TipsDialog::Open(const std::string& title, const std::string& message, Closed callback,
                      const std::string& okLabel) {
  Port<HomeController>::Get().SetTipsShown(true);
  TitleLabel->SetText(title);
  MessageLabel->SetText(JapaneseHyphenation().Convert(message, kTipColumns, 0));
  Owner().SetActive(true);
  OkLabel->SetText(pqLang::T(okLabel));
  Callback = std::move(callback);
  // Opening again while it is open replaces texts and callback but must not push a second entry
  // for the back key, since Close pops once.
  if (!std::exchange(isRunning, true)) AndroidBackKeyManager::Push(Owner(), "Close");
}

void TipsDialog::Close() {
  if (!std::exchange(isRunning, false)) return;  // a second tap while it shrinks
  SoundManager::PlaySE("cancel");
  AndroidBackKeyManager::PopForce(Owner());
  // Cleared at once rather than on destruction, so the next Instance call makes a new dialog while
  // this one is still shrinking.
  if (instance == this) instance = nullptr;
  if (SceneObject* panel = Owner().Find("Panel")) {
    engine::Tween::Begin<engine::ScaleTween>(*panel, kClosingTime, {});
  }
  engine::Tween::Begin<engine::AlphaTween>(Owner(), kClosingTime, 0);
  engine::Schedule::Call(Owner(), kClosingTime, [this] {
    Deactive();
    Owner().SetActive(false);  // nobody sees it any more
  });
  // At 1 second, twice the closing time, so the call scheduled for 0.5 seconds comes while the
  // object still exists.
  Owner().DestroyAfter(2 * kClosingTime);
  // Told right away, not after the animation. The member is emptied first, so the callback cannot
  // be told twice.
  if (const Closed told = std::exchange(Callback, nullptr)) told(0);
}

void TipsDialog::Deactive() { Port<HomeController>::Get().SetTipsShown(false); }

void TipsDialog::OnFrame() {
  if (!isRunning || hasPortrait_) return;
  fairyDialogResource.StepLoading();
  // Loading is also over when it has failed; then no portrait is found below, yet the panel still
  // comes in.
  if (fairyDialogResource.IsMustDownload()) return;
  // Keeps the setup to a single run; a second one would add another copy and raise the depths
  // again.
  hasPortrait_ = true;
  // Has to precede the next two calls, which find the portrait by the name given here.
  SetAvator(FairyDialogResourceData::kFairyKey);
  ActiveAvator(FairyDialogResourceData::kFairyKey, "7");
  SetAvatorDepth(FairyDialogResourceData::kFairyKey, 16);
  const SceneObject* panel = Owner().Find("Panel");
  if (auto* entrance = panel ? panel->Get<engine::PositionTween>() : nullptr) {
    entrance->PlayForward();
  }
}

SceneObject* TipsDialog::Portrait(const std::string& key) const {
  const std::string name = fairyDialogResource.AssetName(key);
  return name.empty() ? nullptr : avatorContainerObject->Find(name);
}

void TipsDialog::SetAvator(const std::string& key) {
  const SceneObject* model = fairyDialogResource.Get(key);
  if (!model) return engine::Log::Write("not found:" + key);
  SceneObject& portrait = engine::Copy(*model, avatorContainerObject.Get());
  // Portrait() looks for the asset's name, so the copy must carry it.
  portrait.name = fairyDialogResource.AssetName(key);
  Util::clearTransform(portrait);
  // The template's material may be shared and still show effects that another portrait switched
  // on.
  BustupEffects::ResetAll(portrait);
}

void TipsDialog::ActiveAvator(const std::string& key, const std::string& param) {
  SceneObject* portrait = Portrait(key);
  if (!portrait) return;
  const std::string& body = portrait->name;
  const std::string pose = WithDigits(ToInt32(param).value_or(0), 2);
  const auto& children = portrait->Children();
  // A child that has the body's name again below it means one more level, so the poses are chosen
  // a level deeper.
  if (std::any_of(children.begin(), children.end(), [&](auto* one) { return one->Find(body); })) {
    for (const SceneObject* holder : children) ShowPose(*holder, body, pose);
    ShowOnly(*portrait, body);
  } else {
    ShowPose(*portrait, body, pose);
  }
  portrait->SetActive(true);
}

void TipsDialog::SetAvatorDepth(const std::string& key, int depth) {
  SceneObject* portrait = Portrait(key);
  if (!portrait) return;
  for (engine::Widget* widget : portrait->GetAllInChildren<engine::Widget>(true)) {
    // Adds to the present depth, which keeps the order among the parts; the portrait's own widget
    // is left as it is.
    if (&widget->Owner() != portrait) widget->SetDepth(widget->Depth() + depth);
  }
}

void TipsDialog::Register() {
  engine::Registry::Class<TipsDialog, engine::Component>("TipsDialog")
      .ForScripts()
      .Property<&TipsDialog::Instance>("Instance")
      .Fields<&TipsDialog::TitleLabel, &TipsDialog::MessageLabel, &TipsDialog::OkLabel,
              &TipsDialog::CloseButton, &TipsDialog::avatorContainerObject>()
      .Operations<&TipsDialog::OpenRandom, &TipsDialog::OpenRandombyGroup, &TipsDialog::Open,
                  &TipsDialog::Close, &TipsDialog::OnClosePushed>();
}
