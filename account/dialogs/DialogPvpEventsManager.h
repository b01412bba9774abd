#pragma once

#include <memory>

#include "services/screens/FrameWindowBase.h"

namespace engine {
class Label;
}
struct PvpLeagueRanking;

// Tells after a party battle where the player stands in the league. Its template is
// "Pvp/DialogPvpEvents".
class DialogPvpEventsManager : public FrameWindowBase {
 public:
  engine::Ref<engine::Label> labelHeader, labelPoint, labelRank;
  engine::Ref<engine::Label> labelMessage, labelRankName, labelEventDate;  // left to scripts
  std::shared_ptr<PvpLeagueRanking> pvplr;

  void SetEvent(std::shared_ptr<PvpLeagueRanking> ranking);
  void OnClose();

  static void Register();
};
