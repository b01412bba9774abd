#include "home/top/CustomButton.h"

#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Picture.h"
#include "engine/web/Download.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/controller/HomeManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/Hack.h"

using MarloxLib::Qs::JsonExtension;

void CustomButton::SetButton(const std::string& json_data, bool is_refresh) {
  if (is_refresh || json_data != my_json) {
    download_.Dispose();
    my_json = json_data;
    try {
      if (!my_json.empty()) Define();
    } catch (const std::exception& error) {
      engine::Log::Warning(std::string("A button of the server is malformed: ") + error.what());
      my_json.clear();
    }
  }
  Show(isLoad && !my_json.empty());
}

void CustomButton::Define() {
  const Json definition = MarloxLib::Qs::JsonUtil::Deserialize(my_json);
  const auto image = JsonExtension::Get<std::string>(definition, "image");
  action_str = JsonExtension::GetOrDefault(definition, "action", "");
  _parent = JsonExtension::GetOrDefault(definition, "parent", "");
  pos_x = JsonExtension::GetOrDefault(definition, "pos_x", 0);
  pos_y = JsonExtension::GetOrDefault(definition, "pos_y", 0);
  const auto failed = [this](std::exception_ptr) {
    my_json.clear();  // so that the next refresh tries again
    Show(false);
  };
  download_ =
      engine::DownloadPicture(Pelquin::Hack::InterpolateURL(image))
          .Subscribe([this](const std::shared_ptr<engine::Texture>& picture) { Place(picture); },
                     failed)
          .EndWith(this);
}

void CustomButton::Place(const std::shared_ptr<engine::Texture>& picture) {
  auto& background = parts::Part<engine::Picture>(Owner(), "Background");
  background.SetTexture(picture);
  background.MakePixelPerfect();
  Owner().Get<engine::BoxCollider>()->size = {float(background.Width()), float(background.Height()),
                                              0};

  const HomeManager& home = *HomeManager::Instance();
  engine::SceneObject* parent =
      _parent.empty() ? home.panelHome.Get() : home.anchorUITop->Find(_parent);
  if (parent) Owner().SetParent(parent, engine::Keep::LocalValues);
  Owner().SetLocalPosition({float(pos_x), float(pos_y), 0});
  isLoad = true;
  Show(true);
}

void CustomButton::Show(bool shown) {
  Owner().SetLocalScale(shown ? engine::Vector3{1, 1, 1} : engine::Vector3{});
  Owner().Get<engine::BoxCollider>()->SetEnabled(shown);
}

void CustomButton::OnClick() {
  if (!isLoad || action_str.empty()) return;
  SoundManager::PlaySE("button_on");
  HomeManager::Instance()->OpenUrl(action_str);
}

void CustomButton::Register() {
  engine::Registry::Class<CustomButton, engine::Component>("CustomButton")
      .Operations<&CustomButton::SetButton, &CustomButton::SetButtonForce,
                  &CustomButton::OnClick>();
}
