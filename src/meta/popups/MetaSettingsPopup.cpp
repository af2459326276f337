/*
 * Shows the player's settings and passes each change on as it is made. onCreated ties sliders and
 * toggles to the sound player, the preferences and the haptics; DoShow then reads the stored
 * values back into them and refreshes links, account signs and badges. Volumes live in the sound
 * player, the switches among the preferences. News from player support is listened to only between
 * DoShow and DoHide.
 */
#include "meta/popups/MetaSettingsPopup.h"

#include "content/CMSService.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/PlayerSupport.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/Haptics.h"
#include "engine/Links.h"
#include "engine/Preferences.h"
#include "engine/Tween.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Toggle.h"
#include "foundation/Injection.h"
#include "foundation/ShortStringObfuscation.h"
#include "meta/SettingsManager.h"
#include "meta/accounts/CloudSaveManager.h"
#include "meta/inbox/InboxManager.h"
#include "meta/inbox/InboxScreens.h"
#include "save/IdentityLinkageModel.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/IPlayerSupportService.h"
#include "services/backend/ProviderBackend.h"
#include "state/features/FeatureModel.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/WebPages.h"
#include "ui/sound/HapticsController.h"
#include "ui/sound/SoundPlayer.h"
#include "ui/widgets/BreadcrumbUIController.h"

namespace mirrowen {

SCREEN_TYPE(MetaSettingsPopup,
            DefaultSoundsPopupBase,
            (m_musicSlider,
             m_sfxSlider,
             m_vibrationToggle,
             m_hintToggle,
             m_notificationToggle,
             m_signInButtonBreadcrumb,
             m_supportButtonBreadcrumb,
             m_inboxEntrypoint,
             m_selectLanguageLabel,
             m_supportCodeText,
             m_accountText,
             m_signOutText,
             m_socialNetworkSign,
             m_phonePlatformSign,
             m_socialButtons,
             m_copied),
            (OnSelectLanguageButton,
             OnManageAccountButtonClicked,
             OnReportBugButton,
             ShowNotificationsPopup,
             OnInboxEntrypointClicked,
             OnSupportCodeClicked,
             TermsAndConditionsButton,
             PrivacyPolicyButton,
             OnInstagramClicked,
             OnFacebookClicked,
             OnTikTokClicked,
             OnRedditClicked))

static Preferences& preferences() { return Injection::Need<Preferences>(); }

// Fills only what is absent: a volume the sound player has stored already is left alone. DoShow
// calls it before it reads the volumes for the sliders.
void MetaSettingsPopup::InitialiseVolumeValuesForUpgrade() {
  auto& sounds = Injection::Need<SoundPlayer>();
  bool isNew = !sounds.hasStoredMusicVolume() || !sounds.hasStoredSoundVolume();
  const auto volume = [&isNew](const char* key, const char* switchKey) {
    if (!preferences().has(key)) {
      // The old switch is 0 or 1, the new value runs in tenths: 1 becomes 10 and is returned as
      // 1.0, 0 stays 0. With neither key the sound counts as on. A stored 7 gives 0.7.
      preferences().setInt(key, preferences().getInt(switchKey, 1) * 10);
      isNew = true;
    }
    return float(preferences().getInt(key)) / 10;
  };
  // Both are worked out even if the sound player needs neither, so that both keys get written.
  const float effects = volume("SfxVolume", "SfxOn"), music = volume("MusicVolume", "MusicOn");
  if (!sounds.hasStoredMusicVolume()) sounds.setMusicVolume(music);
  if (!sounds.hasStoredSoundVolume()) sounds.setSoundVolume(effects);
  if (isNew) sounds.SaveInternalVolumeSettings();
}

// Saved at once, so the choice doesn't depend on how the popup is left.
static void keep(const char* key, bool on) {
  preferences().setInt(key, on);
  preferences().save();
}

void MetaSettingsPopup::onCreated() {
  DefaultSoundsPopupBase::onCreated();
  // Links a slider to one setter of the sound player. The template may lack the slider, and then
  // nothing is linked.
  const auto follow = [this](const Weak<Slider>& slider, void (SoundPlayer::*set)(float)) {
    if (!slider) return;
    slider->changed.add(*this, [set](float value) {
      auto& sounds = Injection::Need<SoundPlayer>();
      (&sounds->*set)(value);
      sounds.SaveInternalVolumeSettings();
    });
  };
  follow(m_musicSlider, &SoundPlayer::setMusicVolume);
  follow(m_sfxSlider, &SoundPlayer::setSoundVolume);
  // It is heard how loud the game will be.
  if (m_sfxSlider) {
    m_sfxSlider->changed.add(*this, [](float) {
      Injection::Need<SoundPlayer>().PlayUniqueSound(TestAudioLibrarySounds::ButtonPress, 0, 1, false);
    });
  }
  const auto remember = [this](const Weak<Toggle>& toggle, const char* key) {
    if (toggle) toggle->changed.add(*this, [key](bool on) { keep(key, on); });
  };
  remember(m_hintToggle, s_hintPrefsKey);
  remember(m_notificationToggle, s_notifPrefsKey);
  remember(m_vibrationToggle, s_vibrationPrefsKey);
  // What follows is for vibration alone; listeners for other controls belong above this return.
  if (!m_vibrationToggle) return;
  m_vibrationToggle->changed.add(*this, [](bool on) {
    auto* haptics = Injection::Get<Haptics>();
    if (!haptics) return;
    // Switched before the trigger, so that the pulse goes by the new setting and turning vibration
    // on can be felt.
    haptics->enabled = on;
    haptics->trigger(HapticPreset::LightImpact);
  });
}

// An empty result means that there is no code to show: no backend, no stored id, or an id that
// could not be encoded.
static std::string supportCode() {
  const auto* backend = Injection::Need<ServiceManager>().GetProvider<ProviderBackend>();
  const std::string id = backend ? backend->storage().GetString(StorageKeys::BackendMasterId) : "";
  const std::string code = id.empty() ? "" : ShortStringObfuscation::EncodeDecodeBackendIdSupportCode(id);
  // The encoder reports failure by a special string, which must not reach the label or the
  // clipboard.
  return code == ShortStringObfuscation::s_errorString ? "" : code;
}

static const SocialLinkSettings& links() {
  static const auto none = make<SocialLinkSettings>();
  const auto& links = CMS::settings()->m_socialLinks;
  return links ? *links : *none;
}

void MetaSettingsPopup::showLinks() {
  const std::string* pages[] = {
      &links().m_instragramLink, &links().m_facebookLink, &links().m_tiktokLink, &links().m_redditLink};
  // Buttons and pages are matched by position, so the template must list them as Instagram,
  // Facebook, TikTok, Reddit. The shorter of the two lists ends the loop.
  for (size_t i = 0; i < m_socialButtons.size() && i < std::size(pages); ++i) {
    if (m_socialButtons[i]) m_socialButtons[i]->setActive(!WebPages::addressOf(*pages[i]).empty());
  }
  if (!m_supportCodeText) return;
  m_supportCodeText->m_text = supportCode();
  SceneObject& code = *m_supportCodeText->object().parent();
  // The label's parent goes with the code. Its own parent is hidden only if no other child is
  // active, so this line has to come before that count.
  code.setActive(!m_supportCodeText->m_text.empty());
  code.parent()->setActive(!code.parent()->activeChildren().empty());
}

static bool isAccountLinked() {
  return Injection::Need<IdentityLinkageModel>().state == IdentityLinkageState::IdentityLinked;
}

// Runs when the popup is shown and again whenever the support service reports a change in unread
// messages.
void MetaSettingsPopup::showAnswers() {
  setActive(m_supportButtonBreadcrumb,
            Injection::Need<SettingsManager>().ShouldIndicateCustomerSupportStateChange());
}

void MetaSettingsPopup::DoHide() {
  // The counterpart of the listener set in DoShow; a hidden popup has no badge to refresh.
  if (auto* support = IServiceManager::Find<IPlayerSupportService>()) support->onUnreadMessages.remove(*this);
  DefaultSoundsPopupBase::DoHide();
}

void MetaSettingsPopup::DoShow() {
  if (m_accountText && isAccountLinked()) {
    m_accountText->m_locText = m_signOutText;
    m_accountText->UpdateText();
  }
  using enum IdentityLinkProviderType;
  // The stored provider counts only while the account is linked; otherwise both signs go dark.
  const auto tie = isAccountLinked() ? Injection::Need<IdentityLinkageModel>().providerType : None;
  setActive(m_socialNetworkSign, tie == SocialNetwork || tie == SocialNetworkLimited);
  setActive(m_phonePlatformSign, tie == PhonePlatform);
  DefaultSoundsPopupBase::DoShow();
  // Has to precede the reading of the volumes below, or the sliders would miss values taken over
  // from the old switches.
  InitialiseVolumeValuesForUpgrade();
  const auto& sounds = Injection::Need<SoundPlayer>();
  // Set silently, here and for the toggles, so that filling in the controls doesn't set off the
  // listeners, which would save, play the sample sound or vibrate.
  if (m_musicSlider) m_musicSlider->setSilently(sounds.musicVolume());
  if (m_sfxSlider) m_sfxSlider->setSilently(sounds.soundVolume());
  // A player who has not chosen yet sees vibration off, but hints and notifications on.
  if (m_vibrationToggle) m_vibrationToggle->setSilently(preferences().getInt(s_vibrationPrefsKey, 0) == 1);
  if (m_hintToggle) m_hintToggle->setSilently(preferences().getInt(s_hintPrefsKey, 1) == 1);
  if (m_notificationToggle) m_notificationToggle->setSilently(preferences().getInt(s_notifPrefsKey, 1) == 1);
  const LanguageDefinition* language = Loc::GetCurrentLanguage();
  if (m_selectLanguageLabel && language) m_selectLanguageLabel->m_text = language->displayName;
  showLinks();
  setActive(m_copied, false);
  if (m_inboxEntrypoint) {
    m_inboxEntrypoint->setActive(FeatureModel::IsFeatureActive(GameFeature::Settings_Inbox));
    // Inactive objects are searched too, or a badge that is switched off would not be found.
    auto* letters = m_inboxEntrypoint->findBelow<BreadcrumbUIController>(Inactive::Include);
    const auto* inbox = Injection::Get<InboxManager>();
    if (letters && inbox) letters->SetBreadcrumb(inbox->GetUnreadMessagesCount());
  }

  // Once directly for the state as it is now, then through the listener for later changes.
  showAnswers();
  if (auto* support = IServiceManager::Find<IPlayerSupportService>())
    support->onUnreadMessages.set(*this, [this] { showAnswers(); });
  auto& settings = Injection::Need<SettingsManager>();
  // Read before the news is marked as seen, so the badge is still visible this time. The
  // conditions are evaluated again afterwards to let the manager take the change into account.
  const bool isNews = settings.ShouldIndicateIdentityLinkage();
  setActive(m_signInButtonBreadcrumb, isNews);
  auto& player = Injection::Need<PlayerModel>();
  if (!isNews) return;
  player.behaviour.SetSeenIdentityLinkageNotification();
  settings.EvaluateConditions();
}

// Opens a popup on the layer of the settings; the language and notification popups both come
// through here.
static void open(const Ref<VeskAssetReferenceWrapper>& popup) {
  auto parameters = make<PopupParameters>();
  parameters->LayerDefinition = &DefaultLayers::Settings;
  Injection::Need<MoravelUIPopupController>().ShowPopup(assetGuid(popup), parameters);
}

void MetaSettingsPopup::OnSelectLanguageButton() {
  open(CMS::settings()->m_uiSettings->m_selectLanguagePopup);
}
void MetaSettingsPopup::ShowNotificationsPopup() {
  open(CMS::settings()->m_metaModule->m_notificationsPromptPopup);
}
void MetaSettingsPopup::OnInboxEntrypointClicked() {
  Close();
  InboxPopup::ShowPopup();
}

void MetaSettingsPopup::OnManageAccountButtonClicked() {
  auto& accounts = Injection::Need<CloudSaveManager>();
  // Chooses by the present state of the link. The account signs are worked out only in DoShow, so
  // closing has them set afresh the next time.
  isAccountLinked() ? accounts.ShowIdentityUnlinkUI() : accounts.ShowIdentityLinkUI();
  Close();
}

void MetaSettingsPopup::OnReportBugButton() {
  WebPages::openHelp();
  // Hides only the badge and changes nothing in the manager: showAnswers may bring it back if
  // there is still something to indicate.
  setActive(m_supportButtonBreadcrumb, false);
}
void MetaSettingsPopup::TermsAndConditionsButton() {
  playClick();
  WebPages::openTerms();
}

void MetaSettingsPopup::PrivacyPolicyButton() {
  playClick();
  WebPages::openPrivacyPolicy();
}

void MetaSettingsPopup::OnSupportCodeClicked() {
  if (!m_supportCodeText || m_supportCodeText->m_text.empty()) return;
  Device::copyToClipboard(m_supportCodeText->m_text);
  if (!m_copied) return;
  m_copied->setActive(true);
  // The note stays for 1.5 seconds of real time, whatever the game's time scale. DoShow also hides
  // it, in case the popup was left earlier.
  tweenWait(world(), *m_copied, 1.5f)->unscaled().completed.add(*this, [this] {
    m_copied->setActive(false);
  });
}

static void openPage(const char* platform, const std::string& link) {
  // Reported before the page opens, as that may take the player out of the game. The address is
  // found as in showLinks, which hides a button whose address is empty.
  track(SocialPlatformEvent{"popup_clicked", "settings", platform});
  Links::open(WebPages::addressOf(link));
}

void MetaSettingsPopup::OnInstagramClicked() { openPage("instagram", links().m_instragramLink); }
void MetaSettingsPopup::OnFacebookClicked() { openPage("facebook", links().m_facebookLink); }
void MetaSettingsPopup::OnTikTokClicked() { openPage("tiktok", links().m_tiktokLink); }
void MetaSettingsPopup::OnRedditClicked() { openPage("reddit", links().m_redditLink); }

}  // namespace mirrowen
