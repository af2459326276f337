/*
 * Checks two popups that can stand in the player's way, and which links may leave the game. SignIn
 * serves as service manager and as authentication service at once, and keeps each login request
 * open until the test ends it with an error of its choice. The popups are built from small JSON
 * hierarchies, and a few frames pass where they need time to appear or to go.
 */
#include "engine/Links.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "meta/popups/ForceUpdatePopupController.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "services/IAuthenticationService.h"
#include "services/IServiceManager.h"
#include "ui/ScreenFixture.h"

namespace mirrowen {
namespace {

// A player who is signed in, or not yet.
class SignIn final : public Object,
                     public IServiceManager,
                     public IAuthenticationService,
                     public IAuthenticationServiceCallbacks {
 public:
  Request<User> Login(const AuthenticationParameters&) override { return RetryLogin(); }
  // Each try replaces the request, so a test has to raise its errors on the latest one.
  Request<User> RetryLogin() override { return request = make<ServiceRequest<User>>(); }
  Request<bool> Logout() override { return nullptr; }
  bool IsLoggedIn() const override { return user.has_value(); }
  const User* GetLoggedInUser() const override { return user ? &*user : nullptr; }
  void SetEnvironment(const IEnvironmentConfig&) override {}
  std::optional<DateTime> lastLoggedInAt() const override { return {}; }

  Request<User> request;
  // Empty means not signed in. Both IsLoggedIn and GetLoggedInUser answer from it.
  std::optional<User> user;

 protected:
  void* findService(const std::type_info& interface) const override {
    auto* self = const_cast<SignIn*>(this);
    // The cast has to come before the pointer turns into void*: each base lies at its own address
    // within the object, and the caller can only cast back to the interface it asked for.
    if (interface == typeid(IAuthenticationService)) return static_cast<IAuthenticationService*>(self);
    if (interface == typeid(IAuthenticationServiceCallbacks))
      return static_cast<IAuthenticationServiceCallbacks*>(self);
    return nullptr;
  }
};

using StartPopupsTest = ScreenTest;

TEST_F(StartPopupsTest, AsksForTheConnectionUntilItIsBack) {
  const auto services = make<SignIn>();
  Injection::Map<IServiceManager>(services);
  auto& popup = build<ServerConnectionRequiredPopup>(R"({
    "ServerConnectionRequiredPopup": {
      "title": "title", "message": "message", "retryButton": "retry", "connectingMessage": "connecting", "accountDeletedMessage": "deleted", "deviceFullMessage": "full"
    },
    "children": [
      { "name": "title", "LocTextField": {} }, { "name": "message", "Label": {} }, { "name": "retry", "Button": {} },
      { "name": "connecting", "Label": {} }, { "name": "deleted", "Label": {} }, { "name": "full", "Label": {} }
    ]
  })");
  Ref<ServiceRequest<bool>> retried;
  int restored = 0;
  // The first callback makes the request of a new try, the second counts how often the connection
  // was reported as restored.
  popup.Init([&]() -> Ref<IServiceRequest> { return retried = make<ServiceRequest<bool>>(); },
             [&] { ++restored; });
  popup.Place(nullptr);
  popup.Show();
  frames(3);
  const auto offersRetry = [&] { return popup.retryButton->object().activeInHierarchy(); };
  // The first try begins by itself as the popup is shown, without a tap.
  EXPECT_TRUE(popup.connectingMessage->object().activeSelf());
  services->request->RaiseError(FrameworkError::NotConnected);
  EXPECT_TRUE(offersRetry());
  popup.TryToReconnect();
  // An account about to be deleted can't be helped by trying again, so the message takes the place
  // of the button.
  services->request->RaiseError(FrameworkError::Authentication_PendingAccountDeletion);
  EXPECT_TRUE(popup.accountDeletedMessage->object().activeSelf());
  EXPECT_FALSE(offersRetry());
  popup.TryToReconnect();
  services->request->RaiseError(FrameworkError::DuplicateRequest);
  EXPECT_TRUE(popup.accountDeletedMessage->object().activeSelf()) << "what was known stays true";

  // With a user there, the popup no longer logs in but tries through the callback given to Init.
  // From here on the errors are therefore raised on retried and not on services->request.
  services->user.emplace();
  popup.Close();
  frames(3);
  EXPECT_EQ(restored, 1);
  popup.Init([&]() -> Ref<IServiceRequest> { return retried = make<ServiceRequest<bool>>(); },
             [&] { ++restored; });
  popup.Place(nullptr);
  popup.Show();
  frames(3);
  retried->RaiseError(FrameworkError::NotConnected);
  EXPECT_TRUE(offersRetry());
  popup.TryToReconnect();
  // Holding the refused request keeps its address in use, so the comparison below can't mistake a
  // new request for it.
  const Ref<IServiceRequest> tooSoon = retried;
  retried->RaiseError(FrameworkError::DuplicateRequest);
  EXPECT_FALSE(offersRetry()) << "one tap is enough";
  // After a duplicate the popup waits and asks again by itself, and forty frames are enough for
  // that.
  frames(40);
  ASSERT_NE(retried, tooSoon);
  // Success only starts the closing. The callback comes once the popup is gone, a few frames
  // later.
  retried->RaiseSuccess();
  EXPECT_EQ(restored, 1) << "only when it has gone";
  frames(3);
  EXPECT_EQ(restored, 2);
}

// Also where nobody has said on which page of the store the game is.
TEST_F(StartPopupsTest, ARequiredUpdateStaysInTheWay) {
  auto& popup = build<ForceUpdatePopupController>(
      R"({"ForceUpdatePopupController": {"CloseButton": "close"}, "children": [{"name": "close"}]})");
  popup.Place(nullptr);
  popup.Show();
  frames(3);
  // The required case has to come first: it leaves the popup standing for the second round, which
  // closes it.
  for (const bool isRequired : {true, false}) {
    popup.SetRequired(isRequired);
    EXPECT_EQ(popup.CloseButton->activeSelf(), !isRequired);
    popup.NavigateToStore();
    frames(3);
    EXPECT_EQ(popup.isShown(), isRequired);
  }
}

TEST(Links, OnlyWebPagesAreOpened) {
  // Static, so that the lambda can reach it without a capture.
  static std::string opened;
  Links::opener = [](const std::string& url) {
    opened += url + "\n";
    return true;
  };
  engine::ConsoleRecorder console;
  // The first two are let through, and the scheme may be in capitals. Another scheme, an empty
  // text or a space within the address keeps the opener from being called.
  for (const char* url : {"https://a.example/x?y=1",
                          "HTTP://b.example",
                          "file:///etc/passwd",
                          "",
                          "ftp://c.example",
                          "https://a b"}) {
    Links::open(url);
  }
  // An opener that fails leads to an error which names scheme and host only. Path and query, here
  // with the player's number, stay out of the log.
  Links::opener = [](const std::string&) { return false; };
  Links::open("https://a.example/x?player=7");
  // The opener is shared by the whole program, so it mustn't outlast the test.
  Links::opener = nullptr;
  EXPECT_EQ(console.errors.back(), "Nothing here can open https://a.example")
      << "who asks is nobody's business";
  EXPECT_EQ(opened, "https://a.example/x?y=1\nHTTP://b.example\n");
  // Works on bytes: é is two of them in UTF-8 and becomes %C3%A9, while letters, digits and ~ stay
  // as they are.
  EXPECT_EQ(Links::percentEncoded("a b&c=é~1"), "a%20b%26c%3D%C3%A9~1");
}

}  // namespace
}  // namespace mirrowen
