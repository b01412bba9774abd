#pragma once

// Small moves on the objects of the scene. Each passes over what the scene does not have.

#include <optional>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}
class GameManager;

namespace scenery {

using ObjectRef = engine::Ref<engine::SceneObject>;

bool IsWarping(const GameManager& gm);  // the view waits until the hero has arrived
void ShowControls(GameManager& gm, bool isShown);
void ShowSideButtons(GameManager& gm, bool isShown);  // for the log and for auto-play
void CloseQuestion(GameManager& gm);                  // at the stairs, unanswered
void CloseWindows(GameManager& gm);  // all that the player has opened, or is about to
void ShowBossGauge(GameManager& gm, bool isShown);
void ShowFloorBanner(GameManager& gm);
void LiftFade(GameManager& gm);  // that has covered the change of floors

// A remark waits for a tap. Talk closes by itself, can be hurried and skipped, and may fade in.
enum class Speech { Remark, Talk, PlainTalk, Announcement };
void Speak(GameManager& gm, const std::vector<std::string>& lines, Speech speech);

void SetFrameRate(bool isPlaying);  // higher while a floor is set up
// Also while the change that has brought this scene is not over: it then follows that one.
void LeaveFor(const std::string& sceneName);

// The player's own, but never above `most`; the music's at most half of that.
void SetVolumes(std::optional<float> most = {});
constexpr float kVolumeOfRecordings = 0.3f;

}  // namespace scenery
