/*
 * Runs the real login and collection calls of the client against a game server living in the same
 * process. Web requests are handed to the server object, whose answers travel back through the web
 * API manager into the user account. The fixture has to configure the client and reset the manager
 * before the first call. Login comes before the request for the collections.
 */
#include "engine/web/WebRequest.h"
#include "tests/account/AccountTest.h"
#include "tests/foundation/TestSecrets.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tools/gameserver/LocalServer.h"
#include "webapi/WebApiManager.h"

namespace {

using engine::Files;
using testing::ElementsAre;

class LoginTest : public SmallScreen, protected TestAccount {
 protected:
  LoginTest() {
    UseTestSecrets();
    Configure::Parse(server.SettingsOfGame() + "Url.WebApi=http://local/api\nVersion=1.0.0");
    WebApiManager::Reset();
    engine::WebRequest::AnswerWith([this](const auto& call) { return server.Answer(call); });
  }
  // The handler holds a pointer to this fixture and uses its server, so it is removed here, before
  // the members are destroyed.
  ~LoginTest() override { engine::WebRequest::AnswerWith({}); }

  LocalServer server{"http://local/", Files::ProgramFolder() / "store",
                     Files::PersistentFolder() / "accounts"};
};

// The client, the account and the game server of one machine agree on what an account is.
TEST_F(LoginTest, FillsTheAccount) {
  // Cleared first, so that a true value below can only come from the login.
  user.IsReady = false;
  WebApiManager::Login();
  Step(64);
  // An assertion that ends the test, since the values below mean nothing without a finished login.
  ASSERT_TRUE(user.IsReady);
  EXPECT_EQ(user.StaminaNow(), user.StaminaMax);
  EXPECT_GT(user.UserCode, 0);
  EXPECT_EQ(user.Settings.MaxAreaNo, "2");

  WebApiManager::GetAll();
  Step(64);
  EXPECT_THAT(Ids(user.EquipVorns), ElementsAre(1, 2, 3));
  EXPECT_THAT(Ids(user.UserArms.GetCurrentArmamentSet()), ElementsAre(1, 2));
  EXPECT_TRUE(user.UserArms.GetCurrentArmamentSet()[1]->Hp() > 0);
  EXPECT_GT(user.StackItems.size(), 0u);
  EXPECT_EQ(user.Pvp.EquipVornSets().size(), size_t(UserPvp::PartyMax));
}

}  // namespace
