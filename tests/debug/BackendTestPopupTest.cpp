/*
 * Signs in against a local backend, then presses the buttons of the testers' popup and compares
 * the text it shows.
 */
#include "debug/BackendTestPopup.h"
#include "engine/canvas/Label.h"
#include "services/BackendTest.h"
#include "ui/ScreenFixture.h"

namespace mirrowen {

TEST_F(ScreenTest, TestersSignInAndLinkFromTheirPopup) {
  const TemporaryFolder folder;
  Install install(folder.path, folder.path / "backend.db");
  // Finished before the popup is placed, because the account id it shows comes from the signed-in
  // user.
  install.services.finish(install.get<IAuthenticationService>().Login({AuthenticationMethod::Default, true}));
  Injection::Map<ServiceManager>(install.services.manager);
  auto& popup = build<BackendTestPopup>(R"({"template": "templates/debug/BackendTestPopup"})");
  popup.Place(nullptr);
  EXPECT_EQ(popup.m_backendId->m_text, install.backend.loggedInUser()->masterAccountId);

  popup.BackendSignInWithDeviceId();
  popup.SocialNetworkSignIn();
  popup.LinkPhonePlatform();
  popup.CloudSave();
  // Each action adds a line, so this also checks their order.
  EXPECT_EQ(
      popup.m_statusTextbox->m_text,
      "Already signed in\nThere is no social network\nLink failed: NotSupported\nThere are no models yet\n");
}

}  // namespace mirrowen
