#pragma once

#include "foundation/scene/Singletons.h"

namespace Master {
class VornTemplate;
}

// Loads the tables that every screen needs into the containers of their row classes: vorns, skills,
// armaments, shop, quests, login bonuses and the like.
class MasterDataManager : public SoleComponent<MasterDataManager> {
 public:
  // Reads all tables anew, puts the texts of the player's language over them and fills what rows
  // know beyond their columns. May run on a worker, while nobody reads. Throws when something is
  // wrong with the content; rows of an earlier load stay as they are for those who hold them.
  void Bind();
  // The step of Bind that fills vorns, levels, login sheets and statistics. Once for each reading.
  static void CompleteRows();

  // The first vorn with this passive skill, or none.
  std::shared_ptr<Master::VornTemplate> GetVornDataBySoul(int32_t soul_id) const;

  static void Register();
};
