/*
 * Follows the game's shared dialog from a question to its answer: 0 for the only or the first
 * button, 1 for cancel and 2 for the third. Ask opens it and the callback puts the number into
 * answers. A closed dialog is destroyed unless autoDestroy is off, and Instance then provides
 * another, so the tests fetch it again rather than keep a reference. The other tests cover the
 * dusk between two dialogs, scripts, long texts and opening by a text's code.
 */
#include <optional>
#include <utility>

#include "engine/script/LuaState.h"
#include "engine/system/Clock.h"
#include "engine/ui/BoxCollider.h"
#include "masterdata/TavrolinUtil.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/DialogShade.h"
#include "services/dialogs/MessageBox.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

using testing::ElementsAre;

class CommonDialogTest : public SmallScreen {
 protected:
  void Ask(int buttons) {
    const auto answered = [this](int answer) { answers.push_back(answer); };
    CommonDialog& dialog = CommonDialog::Instance();
    if (buttons == 1) {
      dialog.Open("お知らせ", "フレンドが3人増えました。", answered, "閉じる");
    } else {
      dialog.Open2("スタミナ不足", "エメラルドを1個使って\nスタミナを回復しますか？", answered,
                   "はい", "いいえ",
                   buttons == 3 ? std::optional<std::string>("フレンドに頼む") : std::nullopt);
    }
    // Lets the dialog be seen for a frame; one that is closed before that leaves no dusk.
    Step();
  }

  std::vector<std::string> ShownButtons() const {
    std::vector<std::string> names;
    for (auto* button : camera->GetAllInChildren<engine::Button>()) {
      names.push_back(button->Owner().name);
    }
    return names;
  }

  std::vector<int> answers;
};

TEST_F(CommonDialogTest, AnswersWithThePressedButton) {
  struct {
    int buttons;
    // The back key counts as cancel where there is such a button, and as the only button
    // otherwise.
    const char* pressed;  // null: the back key
    int answer;
  } const cases[] = {{1, "OkButton", 0}, {1, nullptr, 0},         {2, "Ok2Button", 0},
                     {2, nullptr, 1},    {3, "Cancel2Button", 1}, {3, "Other2Button", 2}};
  for (const auto& [buttons, pressed, answer] : cases) {
    Ask(buttons);
    // Becomes null when the dialog is destroyed, which is checked below.
    const engine::Ref<CommonDialog> dialog = &CommonDialog::Instance();
    EXPECT_EQ(ShownButtons().size(), size_t(buttons));
    pressed ? Click(dialog->Owner(), pressed) : PressBackKey();
    Step();
    EXPECT_THAT(answers, ElementsAre(answer));
    EXPECT_FALSE(dialog);
    EXPECT_TRUE(backKey->notifyObjectStack.empty());
    answers.clear();
  }
}

TEST_F(CommonDialogTest, CanBeOpenedFromItsAnswer) {
  // The answer opens the next dialog while the first is still closing, and that closing must not
  // take the new one along.
  CommonDialog::Instance().Open2(
      "", "", [this](int) { Ask(1); }, "", "");
  CommonDialog::Instance().OnCloseExPushed();
  EXPECT_THAT(ShownButtons(), ElementsAre("OkButton"));
  CommonDialog::Instance().Close();
  EXPECT_THAT(answers, ElementsAre(0));
}

// So that the screen does not flash while the server is asked for what the next one tells.
TEST_F(CommonDialogTest, LeavesDuskUntilTheNextOne) {
  const auto isDusk = [this] { return camera->Find("Dusk(Clone)") != nullptr; };
  Ask(2);
  Step();
  CommonDialog::Instance().Close();
  // Each keeps the dusk for as long as it lives, and optional lets the test end them at chosen
  // moments. When the first goes, the second still holds the dusk through 30 frames.
  std::optional<DialogShade::NextAwaited> answer(std::in_place), another(std::in_place);
  answer.reset();
  Step(30);
  EXPECT_TRUE(isDusk());
  // The dusk only darkens; without a collider it stops no touches.
  EXPECT_TRUE(camera->GetAllInChildren<engine::BoxCollider>().empty());
  another.reset();
  // The dusk outlasts the last one that awaited it by a few frames, so that a dialog opened right
  // after replaces it without a flash.
  Step(3);
  EXPECT_TRUE(isDusk());
  Ask(1);
  EXPECT_FALSE(isDusk());
  Step();
  CommonDialog::Instance().Close();
  camera->SetActive(false);
  Step();
  camera->SetActive(true);
  engine::Clock::SetTimeScale(0);  // as while a battle stands still
  // The dusk must go although no game time passes and its parent was switched off for a frame.
  Step(20);
  EXPECT_FALSE(isDusk());
  engine::Clock::SetTimeScale(1);

  CommonDialog::Instance().Open([](int) {});
  CommonDialog::Instance().Close();
  Step();
  EXPECT_FALSE(isDusk()) << "after one that nobody has seen";

  Ask(1);
  Step();
  // A barrier that is already there darkens the screen, and a dusk on top would darken it twice.
  TavrolinUtil::CreateObjectFromResource("Common/Barrier", camera);
  CommonDialog::Instance().Close();
  Step();
  EXPECT_FALSE(isDusk()) << "with the shade of the next one";
}

TEST_F(CommonDialogTest, ShowsTheButtonsOfTheLastQuestion) {
  // The three questions follow one another without an answer. Those that were replaced are never
  // answered, which is why answers holds just two numbers at the end.
  Ask(3);
  Ask(2);
  EXPECT_THAT(ShownButtons(), ElementsAre("Ok2Button", "Cancel2Button"));
  Ask(1);
  EXPECT_THAT(ShownButtons(), ElementsAre("OkButton"));

  // One that stays can be shown again as it was.
  CommonDialog& dialog = CommonDialog::Instance();
  dialog.autoDestroy = false;
  dialog.Close();
  EXPECT_TRUE(ShownButtons().empty());
  // Only the callback is new; title and buttons are still those of the last question. The Close
  // before answered the old callback with 0, this one adds 7.
  dialog.Open([this](int) { answers.push_back(7); });
  EXPECT_EQ(dialog.TitleLabel->Text(), "お知らせ");
  dialog.Close();
  EXPECT_THAT(answers, ElementsAre(0, 7));
}

TEST_F(CommonDialogTest, HoldsARoutineUntilItIsAnswered) {
  // The routine has to end both when the dialog is destroyed and when it is merely hidden.
  for (const bool autoDestroy : {true, false}) {
    CommonDialog& dialog = CommonDialog::Instance();
    dialog.autoDestroy = autoDestroy;
    const engine::RoutineHandle handle = dialog.YieldOpen("", "", "");
    Step(3);
    EXPECT_TRUE(handle.IsRunning());
    dialog.Close();
    Step();
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_TRUE(ShownButtons().empty());
  }
}

TEST_F(CommonDialogTest, IsOpenToScripts) {
  engine::LuaState lua;
  lua.Run(R"(
    answers = ""
    local function note(answer) answers = answers .. answer end
    CommonDialog.Instance:Open2("", "", note, "Yes", "No")
    CommonDialog.Instance:OnCloseExPushed()
    CommonDialog.Instance:Open2("", "", note, "Yes", "No", "Later")
    CommonDialog.Instance:OnOtherPushed()
    CommonDialog.Instance:Open("", "", nil, "OK")
    CommonDialog.Instance.Callback = note
    CommonDialog.Instance:Close())",
          "test");
  // Cancel gives 1, the third button 2 and Close 0. The last dialog was opened without a callback,
  // so one set afterwards is used as well.
  EXPECT_EQ(lua.Find("answers"), engine::Value("120"));
}

TEST_F(CommonDialogTest, HasRoomForLongTextsInBothLanguages) {
  const auto check = [&](const std::string& name) {
    Save(name);
    std::string wrapped;
    for (auto* label : camera->GetAllInChildren<engine::Label>()) {
      // Only the success of Wrap matters here, not the lines it makes.
      EXPECT_TRUE(label->Wrap(label->Text(), wrapped)) << label->Text();
    }
  };
  for (const std::string locale : {"jp", "en"}) {
    pqLocalization::SetLocale(locale);
    pqLang::Enable(true);
    CommonDialog& dialog = CommonDialog::Instance();
    dialog.Open(pqLang::T("通信エラー"),
                pqLang::T("ただいまメンテナンス中です。\n\nお待たせして申し訳ありません。\n"
                          "メンテナンスが終わるまで\nしばらくお待ちください。"),
                {}, "リトライする");
    check("dialog_one_" + locale);
    dialog.Open2(pqLang::T("アップデート"),
                 pqLang::T("最新版がリリースされています。\n最新版にアップデートしてください。"),
                 {}, "詳細を見る", "閉じる", pqLang::T("アップデートする"));
    check("dialog_three_" + locale);
    dialog.Close();
    Step();
  }
}

TEST_F(CommonDialogTest, IsOpenedByTheCodeOfItsText) {
  const auto text = [] {
    const CommonDialog& dialog = CommonDialog::Instance();
    return dialog.TitleLabel->Text() + " / " + dialog.MessageLabel->Text();
  };
  MessageBox::Tell({"Shop:SOLD", {3}});  // without tables, a text shows its code and arguments
  EXPECT_EQ(text(), "Shop:SOLD_TITLE {} / Shop:SOLD {3}");
  // The third entry names the title; without it the title's code is that of the text with _TITLE
  // added, as above.
  MessageBox::Ask({"Shop:SELL", {}, "Shop:CONFIRM"}, [this] { answers.push_back(1); });
  EXPECT_EQ(text(), "Shop:CONFIRM {} / Shop:SELL {}");
  // The callback belongs to yes alone, so cancelling leaves answers empty.
  CommonDialog::Instance().OnCloseExPushed();
  EXPECT_THAT(answers, ElementsAre());

  engine::SceneObject* owner = engine::SceneObject::Create("Shop");
  const auto ask = [&] { MessageBox::Ask("Shop:SELL", owner, [this] { answers.push_back(2); }); };
  ask();
  CommonDialog::Instance().Close();
  ask();
  // The owner is gone before the second question is answered, so its callback must not run and a
  // single 2 remains.
  owner->DestroyNow();
  CommonDialog::Instance().Close();
  EXPECT_THAT(answers, ElementsAre(2));
}

}  // namespace
