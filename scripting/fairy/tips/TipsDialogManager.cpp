/*
 * Shows queued lines one at a time and acts on the tags they carry. AddMessage fills the queue,
 * DispMessage opens the window at the current line, and NextMessage moves on until the queue is
 * used up and CloseDialog runs. Both go through ShowLine, which cuts the tags out before the label
 * gets the text. Closing leaves the queue and nowStringNo as they are, so a new set of lines
 * begins with ClearMessage; otherwise lines left unread come first.
 */
#include "scripting/fairy/tips/TipsDialogManager.h"

#include <optional>

#include "contentstore/ResourceCache.h"
#include "engine/motion/TweenPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/ParticleEffect.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/log/Debug.h"
#include "foundation/ports/GameServer.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/scene/ScenelingPool.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/ports/DungeonController.h"
#include "services/sound/SoundManager.h"

namespace {

// Cuts "[NAME:value]" out of the text, and returns the value.
std::optional<std::string> TakeTipTag(std::string& text, std::string_view opener) {
  // In "[GETGOLD:100]And 100 gold." the opener is at 0 and the bracket at 12, so the value is the
  // 3 characters from 9 on, and 13 are erased. Without the opener, start is npos, the search for
  // the bracket fails as well, and the text stays whole.
  const size_t start = text.find(opener);
  const size_t end = text.find(']', start);
  if (end == std::string::npos) return std::nullopt;
  std::string value = text.substr(start + opener.size(), end - start - opener.size());
  text.erase(start, end + 1 - start);
  return value;
}

void GrantGold(const std::string& text) {
  const auto amount = ToInt32(text);
  if (!amount) return engine::Log::Error("a tip gives gold that is no number: " + text);
  Configure::Log("Dev", "GETGOLD:" + text);
  // During a dungeon run the controller takes the gold and no request is sent from here. Otherwise
  // the server adds it, and its answer brings the account up to date.
  if (DungeonController* run = Port<DungeonController>::Find()) return run->GiveGold(*amount);
  Port<GameServer>::Get().Request("user/add", Json{{"gold", *amount}}, [](const Json& answer) {
    Port<PlayerAccount>::Get().TakeCurrencies(answer);
  });
}

}  // namespace

void TipsDialogManager::ClearMessage() {
  messageQue.clear();
  nowStringNo = 0;
}

void TipsDialogManager::AddMessage(std::string_view message) {
  // The back is shown as soon as a line is added, before DispMessage opens the window; CloseDialog
  // hides it again.
  SetBack();
  messageQue.emplace_back(message);
}

void TipsDialogManager::DispMessage() {
  if (nowStringNo >= messageQue.size()) return CloseDialog();
  Owner().SetActive(true);
  const std::string& line = messageQue[nowStringNo];
  const std::string text = StringManager::GetString(line);
  ShowLine(text.empty() ? line : text, true);
  SoundManager::PlaySE("decide");
  if (auto* entrance = Owner().Get<engine::PositionTween>()) entrance->Restart();
  // Takes off the entry of an earlier DispMessage first, so that showing the window again does not
  // pile up a second one.
  AndroidBackKeyManager::PopForce(Owner());
  AndroidBackKeyManager::PushForce(Owner(), "CloseDialog");
}

void TipsDialogManager::NextMessage() {
  const size_t stringNum = messageQue.size();
  // The step to the next line happens inside this argument, so the call cannot be dropped as mere
  // logging.
  Marlox::Qs::Debug::Log(std::to_string(++nowStringNo) + "," + std::to_string(stringNum));
  if (nowStringNo >= stringNum) return CloseDialog();
  ShowLine(messageQue[nowStringNo], false);
}

void TipsDialogManager::ShowLine(std::string text, bool mayPresent) {
  ReplaceAll(text, "\\n", "\n");
  const auto chip = TakeTipTag(text, "[MAPCHIP:");
  if (mayPresent) {
    ScenelingPartial::SafeActive(objPresent, false);
    DispButton();
  }
  if (chip && mayPresent && spriteMapChip) {
    // The atlas may arrive later, so the callback keeps its own copies of the sprite and the name.
    ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>("IconMapChips01Atlas", Owner())
        .Subscribe([sprite = spriteMapChip, name = *chip](engine::Ref<engine::Atlas> atlas) {
          sprite->SetAtlas(atlas);
          sprite->SetSpriteName(name);
        });
    // The player cannot close the window by its button until Present has shown the gift.
    ScenelingPartial::SafeActive(buttonClose, false);
    StartRoutine(Present());
  }
  if (const auto gold = TakeTipTag(text, "[GETGOLD:")) GrantGold(*gold);
  labelMessage->SetText(text);
}

// The present's tweens bring the button back when they have finished.
engine::Routine TipsDialogManager::Present() {
  co_await engine::Seconds(0.5f);
  ScenelingPartial::SafeActive(objPresent, true);
  if (auto* tweens = objPresent ? objPresent->Get<engine::TweenPlayer>() : nullptr) {
    tweens->restartOnPlay = true;
    tweens->PlayForward();
  } else {
    // Without tweens nothing else would bring the button back.
    DispButton();
  }
  SoundManager::PlaySE("appearDungeon");
  if (presentParticle) presentParticle->Play();
}

void TipsDialogManager::CloseDialog() {
  SoundManager::PlaySE("button_on");
  ScenelingPartial::SafeActive(backSprite, false);
  Owner().SetActive(false);
  AndroidBackKeyManager::PopForce(Owner());
  if (isBackFairy && dialogFairy) dialogFairy->PlayAs({});
}

void TipsDialogManager::DispButton() { ScenelingPartial::SafeActive(buttonClose, true); }

void TipsDialogManager::SetBack() { ScenelingPartial::SafeActive(backSprite, true); }

void TipsDialogManager::Register() {
  using Self = TipsDialogManager;
  engine::Registry::Class<Self, engine::Component>("TipsDialogManager")
      .ForScripts()
      .Property<&Self::Instance>("Instance")
      .Fields<&Self::isBackFairy, &Self::dialogFairy, &Self::labelMessage, &Self::backSprite,
              &Self::spriteMapChip, &Self::objPresent, &Self::presentParticle, &Self::buttonClose>()
      .Operations<&Self::ClearMessage, &Self::AddMessage, &Self::DispMessage, &Self::NextMessage,
                  &Self::CloseDialog, &Self::DispButton, &Self::SetBack>();
}
