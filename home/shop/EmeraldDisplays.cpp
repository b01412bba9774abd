#include "home/shop/EmeraldDisplays.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"

void UpdateEmerald::OnFrame() {
  const int32_t count = UserData::Instance().Emerald;
  if (std::exchange(shown_, count) == count) return;
  Owner().Get<engine::Label>()->SetText(StringManager::T("System:UNIT_EMERALD", {count}));
}

void GetEmeraldDialogManager::OnStart() {
  const auto fill = [](engine::Label& label, std::string_view mark, int32_t number) {
    std::string text = label.Text();
    ReplaceAll(text, mark, std::to_string(number));
    label.SetText(text);
  };
  const auto& info = UserData::Instance().InviteInfo;
  fill(*labelEnterGet, "%%reward%%", info.RewardEmerald);
  fill(*labelReviewGet, "%%reward%%", info.RewardEmerald);
  fill(*labelDoneAllEnterCode, "%%limit%%", info.Limit);
}

void GetEmeraldDialogManager::OnFrame() {
  const auto& info = UserData::Instance().InviteInfo;
  if (info.InvitedCount >= info.Limit) {
    buttonEnterCode->SetActive(false);
    labelDoneAllEnterCode->Owner().SetActive(true);
  } else {
    buttonEnterCode->SetActive(!info.UsedInToday);
    labelDoneEnterCode->Owner().SetActive(info.UsedInToday);
  }
  if (std::exchange(restCount, info.InviteCount) == info.InviteCount) return;
  labelCodeRest->SetText(StringManager::T("System:GET_EMERALD_NUM", {restCount}));
}

void GetEmeraldDialogManager::OnOpen() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(true);
  AndroidBackKeyManager::Push(Owner(), "OnClose");
}

void GetEmeraldDialogManager::OnClose() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
}

void RegisterEmeraldDisplays() {
  using Dialog = GetEmeraldDialogManager;
  engine::Registry::Class<UpdateEmerald, engine::Component>("UpdateEmerald");
  engine::Registry::Class<ShopTavrolinButtonManager, engine::Component>(
      "ShopTavrolinButtonManager");
  engine::Registry::Class<Dialog, engine::Component>("GetEmeraldDialogManager")
      .Fields<&Dialog::labelEnterGet, &Dialog::labelReviewGet, &Dialog::labelDoneEnterCode,
              &Dialog::labelDoneAllEnterCode, &Dialog::labelCodeRest, &Dialog::buttonEnterCode>()
      .Operations<&Dialog::OnOpen, &Dialog::OnClose>();
}
