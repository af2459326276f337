#pragma once

#include <string>
#include <vector>

#include "ui/localisation/LocTextField.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// Sound and music, hints, news, vibration, the language, the account, and the way to help. Whatever is
// changed holds at once.
class MetaSettingsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  // Among the preferences: 1 for on.
  static constexpr const char *s_notifPrefsKey = "NotifsOn", *s_vibrationPrefsKey = "VibOn",
                              *s_hintPrefsKey = "HintOn";

  Weak<Slider> m_musicSlider, m_sfxSlider;
  Weak<Toggle> m_vibrationToggle, m_hintToggle, m_notificationToggle;
  Weak<SceneObject> m_signInButtonBreadcrumb, m_supportButtonBreadcrumb, m_inboxEntrypoint;
  // In the language itself.
  Weak<Label> m_selectLanguageLabel;
  Weak<Label> m_supportCodeText;
  // On the account's button, and what it says for those who have one.
  Weak<LocTextField> m_accountText;
  EngineLocTextReference m_signOutText;
  // There, too: where the player's progress is tied.
  Weak<SceneObject> m_socialNetworkSign, m_phonePlatformSign;
  // To the game's own pages elsewhere: photos, friends, films, talk. Those that there are can be seen.
  std::vector<Weak<SceneObject>> m_socialButtons;
  // Shown for a moment when the code was copied.
  Weak<SceneObject> m_copied;

  // Takes over the volumes of former versions, which knew only on and off.
  static void InitialiseVolumeValuesForUpgrade();

  // The buttons.
  void OnSelectLanguageButton();
  void OnManageAccountButtonClicked();
  void OnReportBugButton();
  void ShowNotificationsPopup();
  void OnInboxEntrypointClicked();
  void OnSupportCodeClicked();
  void TermsAndConditionsButton();
  void PrivacyPolicyButton();
  void OnInstagramClicked();
  void OnFacebookClicked();
  void OnTikTokClicked();
  void OnRedditClicked();

 protected:
  void onCreated() override;
  void DoShow() override;
  void DoHide() override;

 private:
  void showLinks();
  void showAnswers();
};

}  // namespace mirrowen
