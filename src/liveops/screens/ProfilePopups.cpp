#include "liveops/screens/ProfilePopups.h"

#include <algorithm>
#include <utility>

#include "content/CMSService.h"
#include "content/data/liveops/LeaderboardFeatureDefinitions.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/settings/PlayerAvatars.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/Unicode.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Theme.h"
#include "engine/canvas/Toggle.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "liveops/screens/LiveOpOfflinePopup.h"
#include "services/AnalyticsEvents.h"
#include "services/IServiceManager.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(ProfilePopup,
            AbstractLiveOpPhasePopup,
            (m_avatarImage,
             m_inputField,
             m_button,
             m_validAvatarIndicator,
             m_invalidAvatarIndicator,
             m_validNameIndicator,
             m_invalidNameIndicator,
             m_invalidNameText,
             m_loadingIcon,
             m_enlistingLabel,
             m_closeButton),
            (OnConfirmButtonClicked, OnCloseButtonClicked, OnChooseAvatarButtonClicked))
SCREEN_TYPE(AvatarToggle, Component, (m_avatarImage, m_toggle))
SCREEN_TYPE(SelectAvatarPopup,
            DefaultSoundsPopupBase,
            (m_chosenAvatarImage, m_toggleContainer, m_avatarToggleTemplate))

// In UTF-16 units.
static constexpr size_t shortestName = 3, longestName = 15;

static const AbstractLeaderboardLiveOpFeatureDefinition* contentOf(const AbstractLiveOpPhase& phase) {
  const auto* feature = phase.liveOpEvent().TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
  return feature ? &feature->definition() : nullptr;
}

// The start of an event may have a popup of its own for it.
static VeskAssetReferenceWrapper* profilePopupOf(const AbstractLiveOpPhase& phase) {
  const AbstractLiveOpExtraAssets* assets = phase.definition().m_extraPhaseAssets.get();
  if (const auto* fixed = dynamic_cast<const LeaderboardStartPhaseAssets*>(assets))
    return fixed->m_profilePopup.get();
  if (const auto* skinned = dynamic_cast<const LeaderboardStartPhaseSkinnedAssets*>(assets))
    return skinned->m_profilePopup.AssetWrapper();
  return contentOf(phase) ? contentOf(phase)->m_profilePopup.AssetWrapper() : nullptr;
}

void ProfilePopup::Edit(AbstractLiveOpPhase& phase,
                        const Object& owner,
                        std::function<void()> onSaved,
                        std::function<void()> onClosed) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  VeskAssetReferenceWrapper* popup = profilePopupOf(phase);
  if (!popups || !popup) return Log::Error("There is no popup for the player's profile");
  popups->ShowPopup<ProfilePopup>(assetGuid(Ref(popup)),
                                  [phase = Weak(&phase),
                                   owner = Weak(&owner),
                                   onSaved = std::move(onSaved),
                                   onClosed = std::move(onClosed)](ProfilePopup& shown) {
                                    if (phase) shown.Initialise(*phase);
                                    shown.m_owner = owner;
                                    shown.m_onSaved = onSaved;
                                    shown.m_onClosed = onClosed;
                                  });
}

// Those with a priority below 0 belong to somebody.
static std::vector<const PlayerAvatarIconDefinition*> avatarsInOrder() {
  std::vector<const PlayerAvatarIconDefinition*> avatars;
  for (const PlayerAvatarIconDefinition& avatar : *CMS::settings()->m_playerAvatars) {
    if (avatar.m_priority >= 0) avatars.push_back(&avatar);
  }
  std::ranges::stable_sort(avatars, std::ranges::greater(), &PlayerAvatarIconDefinition::m_priority);
  return avatars;
}

// Once for each time that it is opened: it is shown anew whenever another popup on it closes.
void ProfilePopup::OnInitialise() {
  const auto* profile = IServiceManager::Find<ISocialProfileService>();
  const std::string avatar = profile ? profile->AvatarUrl() : std::string();
  const std::string name = profile ? profile->DisplayName() : std::string();
  m_avatar = CMS::settings()->m_playerAvatars->GetById(avatar) ? avatar : std::string();
  // Newcomers begin with the first of them: a name is enough to take part.
  if (const auto avatars = avatarsInOrder(); m_avatar.empty() && !avatars.empty())
    m_avatar = avatars.front()->m_Id;
  m_hasTriedToSelectAvatar = !m_avatar.empty();
  m_hasTriedToEnterText = !name.empty();
  m_isSaved = false;
  if (m_inputField) {
    m_inputField->m_placeholder = Loc::GetTranslationById("profile-name");
    m_inputField->setText(name);
    m_inputField->changed.set(*this, [this](const std::string&) {
      refresh();  // the first letters can't be right yet
      m_hasTriedToEnterText = true;
    });
  }
  setIsSending(false);
  refresh();
}

std::string ProfilePopup::findFault(const std::string& name) const {
  const size_t length = utf16Length(name);
  if (length < shortestName && m_hasTriedToEnterText) return "profile-name-short";
  if (length > longestName) return "profile-name-long";
  const Ref<Font>& font = Theme::current().text("input").font;
  const bool canBeRead = !font || std::ranges::all_of(charactersOf(name), [&font](char32_t letter) {
    return letter >= U' ' && font->has(letter);
  });
  return canBeRead ? std::string() : "profile-name-letters";
}

void ProfilePopup::refresh() {
  const std::string fault = findFault(m_inputField ? m_inputField->m_text : std::string());
  const auto show = [](const Weak<SceneObject>& object, bool isShown) {
    if (object) object->setActive(isShown);
  };
  show(m_validNameIndicator, m_hasTriedToEnterText && fault.empty());
  show(m_invalidNameIndicator, !fault.empty());
  show(m_validAvatarIndicator, m_hasTriedToSelectAvatar && !m_avatar.empty());
  show(m_invalidAvatarIndicator, m_hasTriedToSelectAvatar && m_avatar.empty());
  if (m_invalidNameText && !fault.empty()) m_invalidNameText->m_text = Loc::GetTranslationById(fault);
  if (m_avatarImage) ShowAvatar(*m_avatarImage, m_avatar);
}

void ProfilePopup::setIsSending(bool isSending) {
  if (m_inputField) m_inputField->m_interactable = !isSending;
  if (m_button) m_button->m_interactable = !isSending;
  if (m_loadingIcon) m_loadingIcon->setActive(isSending);
  if (m_enlistingLabel) m_enlistingLabel->setActive(!isSending);
  if (m_closeButton) m_closeButton->setActive(!isSending);
}

void ProfilePopup::OnConfirmButtonClicked() {
  m_hasTriedToEnterText = m_hasTriedToSelectAvatar = true;
  refresh();
  if (m_inputField && findFault(m_inputField->m_text).empty() && !m_avatar.empty()) send();
}

void ProfilePopup::send() {
  setIsSending(true);
  auto* service = IServiceManager::Find<ISocialProfileService>();
  const auto request = service ? service->UpdateSocialProfile(m_inputField->m_text, m_avatar)
                               : failedRequest<SocialProfile>(FrameworkError::Connection_ServiceUnavailable);
  request->OnComplete(m_answer, [this](ServiceRequest<SocialProfile>& request) {
    m_isSaved = request.isSuccess();
    if (m_isSaved) {
      track(SocialProfileUpdatedEvent{m_inputField->m_text, m_avatar});
      return Close();
    }
    const auto* content = m_phase ? contentOf(*m_phase) : nullptr;
    auto* offline = content ? content->m_offlinePopup.AssetWrapper() : nullptr;
    if (!LiveOpOfflinePopup::Ask(
            offline, *this, [this] { send(); }, [this] { Close(); }))
      Close();
  });
}

void ProfilePopup::OnChooseAvatarButtonClicked() {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* content = m_phase ? contentOf(*m_phase) : nullptr;
  VeskAssetReferenceWrapper* popup = content ? content->m_avatarPopup.AssetWrapper() : nullptr;
  if (!popups || !popup) return;
  m_hasTriedToSelectAvatar = true;
  popups->ShowPopup<SelectAvatarPopup>(
      assetGuid(Ref(popup)), [self = Weak(this)](SelectAvatarPopup& choosing) {
        if (!self) return;
        choosing.Setup(self->m_avatar, *self, [self](const std::string& avatar) {
          self->m_avatar = avatar;
          self->refresh();
        });
      });
}

void ProfilePopup::DoCompleteHide() {
  m_answer.stopListening();
  AbstractLiveOpPhasePopup::DoCompleteHide();
}

void ProfilePopup::DoCompleteClose() {
  AbstractLiveOpPhasePopup::DoCompleteClose();
  const auto answer = std::exchange(m_isSaved ? m_onSaved : m_onClosed, nullptr);
  if (m_owner && answer) answer();
}

void AvatarToggle::Setup(const PlayerAvatarIconDefinition& avatar) {
  m_avatarId = avatar.m_Id;
  object().name = m_avatarId;
  if (m_avatarImage) ShowAvatar(*m_avatarImage, m_avatarId);
}

void SelectAvatarPopup::Setup(const std::string& avatarId,
                              const Object& owner,
                              std::function<void(const std::string&)> onClose) {
  m_avatar = avatarId;
  m_owner = &owner;
  m_onClose = std::move(onClose);
}

void SelectAvatarPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const auto avatars = avatarsInOrder();
  if (m_toggleContainer && m_avatarToggles.empty()) {
    for (const PlayerAvatarIconDefinition* avatar : avatars) {
      AvatarToggle* cell = m_avatarToggleTemplate.instantiate(*m_toggleContainer);
      m_avatarToggles.push_back(cell);
      cell->Setup(*avatar);
      if (!cell->m_toggle) continue;
      cell->m_toggle->m_group = m_toggleContainer->find<ToggleGroup>();
      cell->m_toggle->changed.add(*this, [this, id = avatar->m_Id](bool isOn) {
        if (isOn) choose(id);
      });
    }
  }
  const bool isKnown =
      std::ranges::find(avatars, m_avatar, &PlayerAvatarIconDefinition::m_Id) != avatars.end();
  if (!avatars.empty()) choose(isKnown ? m_avatar : avatars.front()->m_Id);
}

void SelectAvatarPopup::choose(const std::string& avatarId) {
  m_avatar = avatarId;
  if (m_chosenAvatarImage) ShowAvatar(*m_chosenAvatarImage, avatarId);
  for (const Weak<AvatarToggle>& cell : m_avatarToggles) {
    if (cell && cell->m_toggle) cell->m_toggle->setSilently(cell->avatarId() == avatarId);
  }
}

void SelectAvatarPopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  const auto answer = std::exchange(m_onClose, nullptr);
  if (m_owner && answer) answer(m_avatar);
}

}  // namespace mirrowen
