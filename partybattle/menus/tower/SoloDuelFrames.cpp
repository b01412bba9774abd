/*
 * Gives the tower's top and its list of dungeons their backdrop, title and music, and runs a
 * script hook as each starts. The derived classes supply the hook and the text codes through the
 * constructor, and the top adds a button for a web page about the tower.
 */
#include "partybattle/menus/tower/SoloDuelFrames.h"

#include "engine/object/Registry.h"
#include "foundation/ports/ScriptHooks.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "webapi/URL.h"

engine::Stream<engine::Unit> SoloDuelFrame::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "solo_duel";
  opt->BackgroundColor = {1, 1, 1, 1};
  // The hook's name, like the codes, is only a view. The derived classes pass literals, which
  // last; a temporary string would leave it dangling.
  Port<ScriptHooks>::Get().ExecuteSafe(hook_);
  return engine::Done();
}

engine::Stream<engine::Unit> SoloDuelFrame::OnFrameActivate() {
  HomeManager& home = *engine::Ref(HomeManager::Instance());
  home.ShowTitle(titleCode_, guideCode_);
  home.ShowInformation(false);
  home.PlayBgm("soloduel");
  return engine::Done();
}

void SoloDuelFrame::OnEquipClick() {
  SoundManager::PlaySE("button_on");
  // The mode makes PvpEquipManager turn the tower's current party instead of the one for duels.
  WindowManager::PushFrame("Panel(32_PvpEquip)?mode=solo_duel");
}

void SoloDuelFrame::OnAssistClick() {
  SoundManager::PlaySE("button_on");
  WindowManager::PushFrame("FriendEquip");
}

void SoloDuelMainManager::OnDetailClick() {
  SoundManager::PlaySE("button_on");
  engine::Ref(HomeManager::Instance())
      ->OpenWebView(Pelquin::URL::WebView_AboutTower(),
                    StringManager::T("System:PORTAL_ABOUT_TOWER"));
}

void SoloDuelFrame::Register() {
  // The classes below name this one as their base, so the shared fields and operations are listed
  // just here.
  engine::Registry::Class<SoloDuelFrame, FrameWindowBase>("SoloDuelFrame")
      .Fields<&SoloDuelFrame::vornButtons>()
      .Operations<&SoloDuelFrame::Redraw, &SoloDuelFrame::OnEquipClick,
                  &SoloDuelFrame::OnAssistClick>();
  engine::Registry::Class<SoloDuelMainManager, SoloDuelFrame>("SoloDuelMainManager")
      .Operations<&SoloDuelMainManager::OnDetailClick>();
  engine::Registry::Class<SoloDuelDungeonManager, SoloDuelFrame>("SoloDuelDungeonManager");
}
