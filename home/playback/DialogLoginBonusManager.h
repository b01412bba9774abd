#pragma once

// Plays the login bonus below the day's sheet: the fairy's greeting, a panel for each bonus, the
// further sheets, and then the button that leads on. What is missing in the content is passed over.

#include <string>
#include <vector>

#include "account/LoginBonusResult.h"
#include "account/Records.h"
#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

class DialogLoginBonusManager : public engine::Component {
 public:
  static constexpr size_t kMostSheets = 8;

  bool IsReady = true;  // it waits while this is true
  std::string today_reward, next_reward;
  bool IsNextNewSheet = false;  // tomorrow's stamp goes to another sheet
  Records<LoginBonusResult::BonusElement> Bonuses;
  Records<LoginBonusResult::LoginSheetElement> Sheets;  // but for the first
  int32_t SheetNum = 0;                                 // so many of them are shown

  void Show(const LoginBonusResult& result);

  engine::Routine OnStartRoutine() override;

  static void Register();

 private:
  void NameRewards(const LoginBonusResult::LoginSheetElement& sheet);
  void AddBanner(int index, const LoginBonusResult::BonusElement& bonus);
  void Greet() const;
  engine::Routine ShowBonus(int index, LoginBonusResult::BonusElement bonus);
  engine::Routine ShowSheet(LoginBonusResult::LoginSheetElement sheet);

  engine::Ref<engine::SceneObject> firstSheet_;
};
