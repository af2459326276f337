/*
 * Lets the player choose a name and an avatar for the leaderboard and sends them to the profile
 * service. Edit opens the popup and waits for its answer, which DoCompleteClose gives whichever
 * way the popup closes. While typing, findFault judges the name and refresh shows the verdict;
 * confirming starts send, which repeats while saving fails and the player wants another try. The
 * avatar popup works the same way: it answers with its choice on closing, and chooseAvatar takes
 * that over.
 */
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
#include "engine/draw/TextPictures.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "liveops/screens/LiveOpOfflinePopup.h"
#include "services/AnalyticsEvents.h"
#include "services/IServiceManager.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/BootstrapPopupBase.h"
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

// Kana, kanji and hangul are syllables or whole words: one of them can be a name.
static bool isSyllable(char32_t letter) { return letter >= U'ぁ' && letter <= U'힣'; }

// Emojis are pictures wherever texts are drawn; the font has none.
static bool canBeDrawn(const std::string& name) {
  const Ref<Font>& font = Theme::current().text("input").font;
  const Ref<TextPictures>& pictures = Theme::current().pictures();
  // Without a font there is nothing to check against, and each name passes. The index moves by
  // whole characters, not by bytes.
  for (size_t at = 0; font && at < name.size();) {
    if (pictures && pictures->emoji(name, at)) continue;
    const char32_t letter = nextCharacter(name, at);
    // Control characters are refused even if the font should have them.
    if (letter < U' ' || !font->has(letter)) return false;
  }
  return true;
}

static const AbstractLeaderboardLiveOpFeatureDefinition* contentOf(const AbstractLiveOpPhase& phase) {
  const auto* feature = phase.liveOpEvent().TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
  return feature ? &feature->definition() : nullptr;
}

// The start of an event may have a popup of its own for it.
static VeskAssetReferenceWrapper* profilePopupOf(const AbstractLiveOpPhase& phase) {
  // The phase's own assets come first, fixed or skinned; the leaderboard's popup serves only
  // phases with neither kind.
  const AbstractLiveOpExtraAssets* assets = phase.definition().m_extraPhaseAssets.get();
  if (const auto* fixed = dynamic_cast<const LeaderboardStartPhaseAssets*>(assets))
    return fixed->m_profilePopup.get();
  if (const auto* skinned = dynamic_cast<const LeaderboardStartPhaseSkinnedAssets*>(assets))
    return skinned->m_profilePopup.AssetWrapper();
  return contentOf(phase) ? contentOf(phase)->m_profilePopup.AssetWrapper() : nullptr;
}

// The phase comes as a pointer: a coroutine owns the object that it is called with, and this one may be gone
// with its event before the player has a name.
Async<bool> ProfilePopup::Edit(AbstractLiveOpPhase* phase, std::function<Async<>()> whenSaved) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  VeskAssetReferenceWrapper* popup = phase ? profilePopupOf(*phase) : nullptr;
  if (!popups || !popup) {
    Log::Error("There is no popup for the player's profile");
    co_return false;
  }
  co_return co_await reply<bool>([&](auto answer) {
    // The phase is held weakly because it may end before the popup is set up. In that case the
    // popup closes at once, with the answer already stored so that the waiting caller gets it.
    popups->ShowPopup<ProfilePopup>(assetGuid(Ref(popup)),
                                    [phase = Weak(phase), whenSaved, answer](ProfilePopup& shown) {
                                      shown.m_whenSaved = whenSaved;
                                      shown.m_answer = answer;
                                      phase ? shown.Initialise(*phase) : shown.Close();
                                    });
  });
}

// Those with a priority below 0 belong to somebody.
static std::vector<const PlayerAvatarIconDefinition*> avatarsInOrder() {
  std::vector<const PlayerAvatarIconDefinition*> avatars;
  for (const PlayerAvatarIconDefinition& avatar : *CMS::settings()->m_playerAvatars) {
    if (avatar.m_priority >= 0) avatars.push_back(&avatar);
  }
  // Highest priority first, and equal ones keep their order in the content: priorities 0, 5, -1, 5
  // give the two 5s as listed, then 0.
  std::ranges::stable_sort(avatars, std::ranges::greater(), &PlayerAvatarIconDefinition::m_priority);
  return avatars;
}

// Once for each time that it is opened: it is shown anew whenever another popup on it closes.
void ProfilePopup::OnInitialise() {
  const auto* profile = IServiceManager::Find<ISocialProfileService>();
  const std::string avatar = profile ? profile->AvatarUrl() : std::string();
  const std::string name = profile ? profile->DisplayName() : std::string();
  // An avatar that the settings no longer know counts as none, and the default below takes its
  // place.
  m_avatar = CMS::settings()->m_playerAvatars->GetById(avatar) ? avatar : std::string();
  // Newcomers begin with the first of them: a name is enough to take part.
  if (const auto avatars = avatarsInOrder(); m_avatar.empty() && !avatars.empty())
    m_avatar = avatars.front()->m_Id;
  // Name and avatar get marks only once there is something to judge, so a newcomer doesn't start
  // with an error on an empty name.
  m_hasTriedToSelectAvatar = !m_avatar.empty();
  m_hasTriedToEnterText = !name.empty();
  m_isSaved = false;
  if (m_inputField) {
    m_inputField->m_placeholder = Loc::GetTranslationById("profile-name");
    m_inputField->setText(name);
    m_inputField->changed.set(*this, [this](const std::string& text) {
      // Refreshing before the flag is set spares the first letter an error: "A" in an empty field
      // shows nothing yet, and "Al" then shows that it is too short. A first change that brings
      // "Ana" whole is valid, and the second refresh shows so at once.
      refresh();  // the first letters can't be right yet
      m_hasTriedToEnterText = true;
      if (findFault(text).empty()) refresh();  // Japanese keyboards send a whole name at once
    });
  }
  setIsSending(false);
  refresh();
}

std::string ProfilePopup::findFault(const std::string& name) const {
  const size_t length = utf16Length(name);
  // One syllable or ideograph anywhere lifts the minimum, so "李" passes with length 1. An emptied
  // field has none and is too short, though only after the player has tried.
  if (length < shortestName && m_hasTriedToEnterText && std::ranges::none_of(charactersOf(name), isSyllable))
    return "profile-name-short";
  // Characters beyond the basic plane take two units each: eight emojis such as 😀 make 16 and are
  // too long.
  if (length > longestName) return "profile-name-long";
  return canBeDrawn(name) ? std::string() : "profile-name-letters";
}

void ProfilePopup::refresh() {
  const std::string fault = findFault(m_inputField ? m_inputField->m_text : std::string());
  setActive(m_validNameIndicator, m_hasTriedToEnterText && fault.empty());
  setActive(m_invalidNameIndicator, !fault.empty());
  setActive(m_validAvatarIndicator, m_hasTriedToSelectAvatar && !m_avatar.empty());
  setActive(m_invalidAvatarIndicator, m_hasTriedToSelectAvatar && m_avatar.empty());
  // The old text stays when the fault is gone, as its indicator is hidden then anyway.
  if (m_invalidNameText && !fault.empty()) m_invalidNameText->m_text = Loc::GetTranslationById(fault);
  if (m_avatarImage) ShowAvatar(*m_avatarImage, m_avatar);
}

// Locks field, confirm button and close button together, so that name and popup stay as they are
// while the request is out.
void ProfilePopup::setIsSending(bool isSending) {
  if (m_inputField) m_inputField->m_interactable = !isSending;
  if (m_button) m_button->m_interactable = !isSending;
  setActive(m_loadingIcon, isSending);
  setActive(m_enlistingLabel, !isSending);
  setActive(m_closeButton, !isSending);
}

void ProfilePopup::OnConfirmButtonClicked() {
  // Set before the check: findFault lets an empty name pass until the player has tried, and
  // confirming counts as trying.
  m_hasTriedToEnterText = m_hasTriedToSelectAvatar = true;
  refresh();
  if (m_inputField && findFault(m_inputField->m_text).empty() && !m_avatar.empty()) (void)send();
}

Async<> ProfilePopup::send() {
  do {
    setIsSending(true);
    if (auto* service = IServiceManager::Find<ISocialProfileService>()) {
      const auto sent = co_await answerOf(service->UpdateSocialProfile(m_inputField->m_text, m_avatar));
      // Without a service m_isSaved stays false, which leads to the same question as a failed
      // request.
      m_isSaved = sent->isSuccess();
    }
  } while (!m_isSaved && co_await LiveOpOfflinePopup::Ask(m_phase.get()));
  if (m_isSaved) track(SocialProfileUpdatedEvent{m_inputField->m_text, m_avatar});
  // Has to finish before Close, since DoCompleteClose drops m_whenSaved. The popup stays locked
  // meanwhile.
  if (m_isSaved && m_whenSaved) co_await m_whenSaved();
  Close();
}

Async<> ProfilePopup::chooseAvatar() {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* content = m_phase ? contentOf(*m_phase) : nullptr;
  VeskAssetReferenceWrapper* popup = content ? content->m_avatarPopup.AssetWrapper() : nullptr;
  if (!popups || !popup) co_return;
  // From here on a missing avatar is marked as a fault, even if the player chooses none.
  m_hasTriedToSelectAvatar = true;
  const std::string chosen = co_await reply<std::string>([&](auto answer) {
    popups->ShowPopup<SelectAvatarPopup>(
        assetGuid(Ref(popup)),
        [before = m_avatar, answer](SelectAvatarPopup& choosing) { choosing.Setup(before, answer); });
  });
  // An empty answer keeps the avatar from before.
  if (!chosen.empty()) m_avatar = chosen;
  refresh();
}

void ProfilePopup::DoCompleteClose() {
  AbstractLiveOpPhasePopup::DoCompleteClose();
  m_whenSaved = nullptr;
  // The exchange empties m_answer before the call, so the caller is answered once even if closing
  // completes again.
  if (const auto answer = std::exchange(m_answer, nullptr)) answer(m_isSaved);
}

void AvatarToggle::Setup(const PlayerAvatarIconDefinition& avatar) {
  m_avatarId = avatar.m_Id;
  object().name = m_avatarId;
  if (m_avatarImage) ShowAvatar(*m_avatarImage, m_avatarId);
}

void SelectAvatarPopup::Setup(const std::string& avatarId, std::function<void(const std::string&)> answer) {
  // Has to come before DoShow, which takes this as the avatar to begin with.
  m_avatar = avatarId;
  m_answer = std::move(answer);
}

void SelectAvatarPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const auto avatars = avatarsInOrder();
  // Cells are made once; when the popup is shown again only the choice is renewed, and no handler
  // is added twice.
  if (m_toggleContainer && m_avatarToggles.empty()) {
    for (const PlayerAvatarIconDefinition* avatar : avatars) {
      AvatarToggle* cell = m_avatarToggleTemplate.instantiate(*m_toggleContainer);
      m_avatarToggles.push_back(cell);
      cell->Setup(*avatar);
      if (!cell->m_toggle) continue;
      cell->m_toggle->m_group = m_toggleContainer->find<ToggleGroup>();
      cell->m_toggle->changed.add(*this, [this, id = avatar->m_Id](bool isOn) {
        // A toggle going off is ignored, as the one going on in its place reports the choice.
        if (isOn) choose(id);
      });
    }
  }
  const bool isKnown =
      std::ranges::find(avatars, m_avatar, &PlayerAvatarIconDefinition::m_Id) != avatars.end();
  // An id that isn't on offer, such as an empty one or one with a priority below 0, gives way to
  // the first in the list.
  if (!avatars.empty()) choose(isKnown ? m_avatar : avatars.front()->m_Id);
}

void SelectAvatarPopup::choose(const std::string& avatarId) {
  m_avatar = avatarId;
  if (m_chosenAvatarImage) ShowAvatar(*m_chosenAvatarImage, avatarId);
  for (const Weak<AvatarToggle>& cell : m_avatarToggles) {
    // Set silently so that the toggles don't report back and call choose again from within.
    if (cell && cell->m_toggle) cell->m_toggle->setSilently(cell->avatarId() == avatarId);
  }
}

void SelectAvatarPopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  // Any way of closing hands over the current choice; there is no separate confirmation here.
  if (const auto answer = std::exchange(m_answer, nullptr)) answer(m_avatar);
}

}  // namespace mirrowen
