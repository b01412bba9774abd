#include "home/shop/GachaMainManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "masterdata/formats/StringManager.h"
#include "services/ports/TutorialState.h"
#include "services/scripted/LuaBehavihour.h"
#include "services/widgets/Parts.h"

engine::Stream<engine::Unit> GachaMainManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = StringManager::T("System:GACHA_MAIN_TOP");
  opt->HeaderDesc = StringManager::T("System:GACHA_MAIN_INFO");
  Owner().Get<LuaBehavihour>()->OnEnable();
  return Step("OnFrameStart", {opt});
}

engine::Stream<engine::Unit> GachaMainManager::Step(std::string_view method,
                                                    std::vector<engine::Value> more) {
  more.insert(more.begin(), engine::Value(this));
  return Owner().Get<LuaBehavihour>()->CallMethodThread(method, std::move(more)).As<engine::Unit>();
}

void GachaMainManager::OnFrame() { Owner().Get<LuaBehavihour>()->CallMethod("OnUpdate"); }

void GachaMainManager::OnButtonClick() {
  Owner().Get<LuaBehavihour>()->CallMethod("OnButton", {engine::Button::Pressed().Owner().name});
}

engine::Routine PremiumGachaManager::OnStartRoutine() {
  while (!UserData::Instance().IsReady) co_await engine::NextFrame();
  CheckPremiumTicket();
}

void PremiumGachaManager::CheckPremiumTicket() {
  const int32_t count = UserData::Instance().FindStackItemById(premium_ticket_id)->Num;
  parts::Part<engine::Label>(Owner(), "Sprite(Frame)/Label(Num)").SetText(std::to_string(count));
  ShowPrice(count > 0 && !TutorialState::isTutorial);
}

void PremiumGachaManager::ShowPrice(bool isTicket) {
  for (const auto& part : {spriteEmerald, labelEmerald}) {
    if (part) part->SetActive(!isTicket);
  }
  for (const auto& part : {spriteTicket, labelTicket}) {
    if (part) part->SetActive(isTicket);
  }
}

void GachaMainManager::Register() {
  using Premium = PremiumGachaManager;
  engine::Registry::Class<GachaMainManager, FrameWindowBase>("GachaMainManager")
      .ForScripts()
      .Operations<&GachaMainManager::OnButtonClick>();
  engine::Registry::Class<Premium, engine::Component>("PremiumGachaManager")
      .ForScripts()
      .Fields<&Premium::spriteEmerald, &Premium::spriteTicket, &Premium::labelEmerald,
              &Premium::labelTicket>()
      .Operations<&Premium::CheckPremiumTicket, &Premium::DisablePremiumTicket>();
}
