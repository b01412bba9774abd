/*
 * Shows web pages inside a rectangle of the screen. Load and each redirect go through Open, which
 * drops the parts of the last page and sends the request; the answers of the page and of its parts
 * lead to Refresh, which lays the page out from the start with what has arrived. During that
 * layout PageLayout asks this view for pictures and style sheets, and the first mention of one
 * sends for it. Taps come back through Follow, which loads the link here, hands it to the browser
 * or raises it as a message.
 */
#include "media/pages/PageView.h"

#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/resource/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Touching.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Uri.h"
#include "media/pages/PageAddress.h"
#include "media/pages/PageSheet.h"
#include "services/device/Browser.h"

namespace media {

PageView::PageView() {
  const engine::Camera* camera = engine::Camera::ForWidgets();
  if (camera) object_ = engine::Resources::Create("Common/PageView", &camera->Owner());
  if (!object_) return;
  object_->name = "WebViewObject";
  sheet_ = &object_->Find("View/Sheet")->Add<PageSheet>();
  sheet_->followed = [this](const std::string& link) { Follow(link); };
  object_->Find("Failure/Retry")->Get<engine::Button>()->clicked.Add([this] {
    // A copy, because Open assigns to address_ and must not be given a view of that same string.
    Load(std::string(address_));
  });
  SetMargins(0, 0, 0, 0);
}

PageView::~PageView() {
  if (object_) object_->DestroyNow();
}

void PageView::SetVisible(bool visible) {
  if (object_) object_->SetActive(visible);
}

// The margins are pixels of the screen. Two opposite corners are taken through the camera into
// units of the parent, and their difference is the window.
void PageView::SetMargins(int left, int top, int right, int bottom) {
  if (!object_) return;
  const engine::SceneObject& parent = *object_->Parent();
  const auto unitsOf = [&](int x, int y) {
    return parent.ToLocal(parent.Get<engine::Camera>()->ToWorld({1.0f * x, 1.0f * y}));
  };
  const engine::Vector3 low = unitsOf(left, bottom);
  const engine::Vector3 high =
      unitsOf(engine::Screen::Width() - right, engine::Screen::Height() - top);
  // Margins that meet or overlap would give a size of zero or less, so a unit is kept.
  window_ = {std::max(std::round(high.x - low.x), 1.0f),
             std::max(std::round(high.y - low.y), 1.0f)};
  const int width = static_cast<int>(window_.x), height = static_cast<int>(window_.y);

  object_->SetLocalPosition({(low.x + high.x) / 2, (low.y + high.y) / 2, 0});
  object_->Find("Paper")->Get<engine::Widget>()->SetSize(width, height);
  object_->Find("View")->Get<engine::Panel>()->clipSize = window_;
  // The object lies at the middle of the window, and the sheet hangs from the upper left: at -300,
  // 200 for a window of 600 by 400.
  sheet_->Owner().SetLocalPosition({-window_.x / 2, window_.y / 2, 0});
  engine::SceneObject& bar = *object_->Find("Front/Bar");
  bar.SetLocalPosition({window_.x / 2 - 8, 0, 0});
  bar.Get<engine::Widget>()->SetHeight(height - 16);
  // A new width breaks the lines elsewhere, so the page is laid out again.
  Refresh();
}

void PageView::Load(std::string_view address) {
  constexpr int kMostRedirects = 10;
  Open(address, kMostRedirects);
}

void PageView::TakeAnswer(int redirectsLeft) {
  if (request_.Status() / 100 != 3) return Refresh();
  // The header may hold a relative address, which counts from the one that answered.
  const std::string next = ResolveAddress(address_, std::string(request_.Header("LOCATION")));
  // Fetch sends agent_ to the origin of address_, and after Open that is the new host. It is
  // therefore cleared first, while address_ still names the old one.
  if (!Uri(next).HasOriginOf(address_)) agent_.clear();
  // Ten redirects are followed; the eleventh opens an empty address, which is refused and shows
  // the failure.
  Open(redirectsLeft > 0 ? next : "", redirectsLeft - 1);
}

void PageView::Open(std::string_view address, int redirectsLeft) {
  address_ = address;
  parts_.clear();
  // Without a base, only a full address of http or https gets through.
  isRefused_ = ResolveAddress({}, address_).empty();
  request_ = isRefused_ ? engine::WebRequest() : Fetch(address_);
  if (!isRefused_) request_.WhenDone([=, this] { TakeAnswer(redirectsLeft); });
  Refresh();
  if (!object_) return;
  engine::Touching::Renewed(sheet_->Owner());
  // To the top by hand: the view may be hidden, and then it cannot measure its content.
  engine::SceneObject& view = *object_->Find("View");
  view.Get<engine::ScrollView>()->ResetToStart();
  view.SetLocalPosition({});
  view.Get<engine::Panel>()->clipOffset = {};
}

engine::WebRequest PageView::Fetch(const std::string& address) const {
  engine::WebHeaders headers = {{"Accept-Language", pqLocalization::Locale() + ";q=1,en;q=0.9"}};
  // Parts from other origins are fetched without it.
  if (Uri(address).HasOriginOf(address_)) headers.emplace_back("User-Agent", agent_);
  return engine::WebRequest::Get(address, std::move(headers));
}

// Asks for it the first time; the page is laid out again when it arrives.
PageView::Part* PageView::ArrivedPart(const std::string& link) {
  constexpr size_t kMostParts = 64;
  const std::string address = ResolveAddress(address_, link);
  // The full address is the key, so two spellings of a link share a request. A failed part stays
  // in the list and is not asked for again, though each Refresh mentions it anew.
  if (const auto known = parts_.find(address); known != parts_.end()) {
    const engine::WebRequest& request = known->second.request;
    return request.IsDone() && request.Error().empty() ? &known->second : nullptr;
  }
  if (address.empty() || parts_.size() >= kMostParts) return nullptr;
  (parts_[address].request = Fetch(address)).WhenDone([this] { Refresh(); });
  return nullptr;
}

std::shared_ptr<engine::Texture> PageView::PictureAt(const std::string& link) {
  Part* part = ArrivedPart(link);
  // Marked before the attempt, so a damaged picture is not decoded again at each layout.
  if (part && !std::exchange(part->isDecoded, true)) {
    try {
      part->picture = engine::Texture::FromFile(part->request.Body());
    } catch (const engine::Error& error) {
      engine::Log::Warning(std::string("a picture of a page is left out: ") + error.what());
    }
  }
  return part ? part->picture : nullptr;
}

std::string PageView::StyleSheetAt(const std::string& link) {
  const Part* part = ArrivedPart(link);
  return part ? part->request.Body() : "";
}

void PageView::Follow(const std::string& link) {
  if (link.starts_with('#')) return;
  const std::string address = ResolveAddress(address_, link);
  // A link to the page's own origin stays in this view.
  if (Uri(address).HasOriginOf(address_)) return Load(address);
  if (!address.empty()) {
    OpenInBrowser(address);
  } else if (const size_t colon = link.find(':'); colon != std::string::npos) {
    const std::string rest = link.substr(colon + 1);
    messageReceived.Raise({rest.starts_with("//") ? link : rest, address_});
  }
}

void PageView::Refresh() {
  if (!object_) return;
  std::shared_ptr<const PageLayout> page;
  if (request_.IsDone() && request_.Error().empty() && !isRefused_) {
    try {
      page.reset(new PageLayout(request_.Body(), window_, *this));
    } catch (const engine::Error& error) {
      // Keeps later arrivals of parts from trying the same page again; Open sets it anew.
      isRefused_ = true;
      engine::Log::Warning(std::string("a page is not shown: ") + error.what());
    }
  }
  // Failure, loading and a shown page exclude each other, and the sheet is blank in the first two.
  const bool hasFailed = isRefused_ || (request_.IsDone() && !request_.Error().empty());
  object_->Find("Failure")->SetActive(hasFailed);
  object_->Find("Front/Loading")->SetActive(!hasFailed && !page);
  sheet_->Show(page, window_);
  if (page) {
    const engine::Colour32 paper = page->paper;
    object_->Find("Paper")->Get<engine::Widget>()->SetColour(
        {paper.r / 255.0f, paper.g / 255.0f, paper.b / 255.0f, 1});
  }
  // Comes after Show, which gives the content its new size.
  object_->Find("View")->Get<engine::ScrollView>()->ContentChanged();
}

}  // namespace media
