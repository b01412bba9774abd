/*
 * Tests taking an ability off an armament: the two questions, the request, the change to the
 * account, the closing notice, and the way to the screen that adds an ability. The fixture joins
 * the sample frames with the logged-in test account, whose server gives the answer a test has set.
 * Dialogs and requests move on as time is run, so the order of answering, running and closing
 * matters.
 */
#include "engine/ui/Button.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/GenericDialog.h"
#include "tests/account/AccountTest.h"
#include "tests/services/screens/SampleFrames.h"

namespace {

class AbilityRemoval : public SampleFrames, protected TestAccount {
 protected:
  AbilityRemoval() {
    hooksPort.Close();  // those of the sample frames know no requests
    sword->Id = 7;
    user.Armaments = {sword};
    user.StackItems.clear();
  }
  // The constructor empties the stack items, yet the lookup still gives a record to fill in;
  // UpdateStackItem then hands it to the account.
  void GiveOil(int32_t count) {
    const auto oil = user.FindStackItemById(Armament::kRemovalMaterial);
    oil->Num = count;
    user.UpdateStackItem(oil);
  }

  std::shared_ptr<Armament> sword = std::make_shared<Armament>();
};

TEST_F(AbilityRemoval, NeedsOilAndTwoYeses) {
  const struct {
    int32_t oil;
    std::string_view buttons;
    bool isConfirmed;
  } cases[] = {{1, "n", false}, {0, "yy", false}, {1, "yn", false}, {1, "yy", true}};
  // Each letter answers one dialog, y for yes and n for no, and nothing may be heard before the
  // last one. Without oil even two yeses give false; with one oil, "yn" fails at the second
  // question.
  for (const auto& [oil, buttons, isConfirmed] : cases) {
    GiveOil(oil);
    std::optional<bool> heard;
    sword->ConfirmRemoveAbility(1).Subscribe([&](bool answer) { heard = answer; });
    for (const char button : buttons) {
      EXPECT_FALSE(heard) << buttons;
      button == 'y' ? CommonDialog::Instance().Close() : CommonDialog::Instance().OnCloseExPushed();
      Run(0.3);
    }
    EXPECT_EQ(heard, isConfirmed) << oil << buttons;
  }
}

TEST_F(AbilityRemoval, ChangesTheAccountAndReportsAfterTheNotice) {
  Write("Effect241_RemoveAbilityGem", "object Gem\n  Panel\n  SampleFrame\n");
  GetServer().answer = {{"arm", {{"id", 7}, {"level", 3}}}, {"material", {{"id", 8}}}};
  for (const int32_t oil : {0, 2}) {  // 0: the account has not heard of the oil that was used
    if (oil > 0) GiveOil(oil);
    std::shared_ptr<Armament> after;
    sword->RemoveAbility(1).Subscribe([&](const std::shared_ptr<Armament>& arm) { after = arm; });
    EXPECT_EQ(GetServer().calls.back(),
              R"(armament/remove_soul {"base_id":7,"slot_idx":1,"stack_item_id":2024})");
    // In the second round 8 is there already, so this also shows that a repeated answer adds no
    // duplicate.
    EXPECT_THAT(Ids(user.Armaments), testing::ElementsAre(7, 8));
    // One oil is used: 2 becomes 1, while 0 stays 0 and does not turn negative.
    EXPECT_EQ(user.FindStackItemById(Armament::kRemovalMaterial)->Num, oil / 2);
    Run(0.5);
    EXPECT_FALSE(CommonDialog::IsShown());
    // The notice waits for the effect's frame to close, and the caller gets the armament only
    // after the notice is closed too.
    WindowManager::CloseModalFrame();
    Run(0.5);
    ASSERT_TRUE(CommonDialog::IsShown() && !after);
    CommonDialog::Instance().Close();
    EXPECT_EQ(after, user.Armaments[0]);
  }
}

TEST_F(AbilityRemoval, IsAskedForAgainWhenItsAnswerCannotBeRead) {
  Write("Effect241_RemoveAbilityGem", "object Gem\n  Panel\n  SampleFrame\n");
  GetServer().answer = {{"arm", "a sword"}};
  const ExpectErrors errors;
  sword->RemoveAbility(1).Subscribe();
  Run(0.5);
  // Set before the dialog is closed, because closing it sends the request again.
  GetServer().answer = {{"arm", {{"id", 7}, {"level", 3}}}, {"material", {{"id", 8}}}};
  ASSERT_TRUE(CommonDialog::IsShown());
  CommonDialog::Instance().Close();
  Run(0.5);
  EXPECT_THAT(Ids(user.Armaments), testing::ElementsAre(7, 8));
}

TEST_F(AbilityRemoval, EndsWithoutAnArmamentWhenItIsRefused) {
  GiveOil(1);
  GetServer().answer = {{"error", "show_dialog"}, {"message", "No"}};
  bool hasEnded = false;
  // A refusal ends the stream without a value, so the value handler itself fails the test.
  sword->RemoveAbility(1).Subscribe([] { ADD_FAILURE(); }, {}, [&] { hasEnded = true; });
  Run(0.5);
  ASSERT_TRUE(CommonDialog::IsShown());
  CommonDialog::Instance().Close();
  Run(0.5);
  EXPECT_TRUE(hasEnded);
  EXPECT_EQ(user.FindStackItemById(Armament::kRemovalMaterial)->Num, 1);
}

TEST_F(AbilityRemoval, ABlankSlotLeadsToTheChosenScreen) {
  Write("ArmamentAddAbilityByMaterial", "object Adding\n  Panel\n  SampleFrame\n");
  WindowManager::PushFrame("A");
  Run(1);
  sword->JumpToAppendAbility(2);
  Run(0.5);
  engine::Scenes::FindFirst<GenericDialog>()->buttons.at(2)->OnClick();
  Run(2);
  EXPECT_THAT(Events(), testing::Contains("A finish"));
  const auto& query = *Find("Adding(Clone)")->Get<SampleFrame>()->option->urlParam;
  EXPECT_EQ(query.at("id") + " " + query.at("slot"), "7 2");
}

}  // namespace
