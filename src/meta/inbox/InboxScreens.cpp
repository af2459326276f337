/*
 * Shows the inbox: the entry button with its count, the list of letters, and the popup for a
 * single one. A tap on a cell goes to InboxPopup::Open, which shows the letter, marks it read and
 * has that saved; when the letter closes, the list refreshes its cells and may lead on to the
 * town. The letters belong to InboxManager and can be replaced by a new load, so the list holds
 * them weakly. InboxMessagePopup carries out the button's action, and only gifts have to wait for
 * a save before the letter is marked.
 */
#include "meta/inbox/InboxScreens.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/InboxSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "delivery/IPictureNetwork.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/Clock.h"
#include "engine/Links.h"
#include "engine/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/DeepLinks.h"
#include "meta/MetaPreviewRunner.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/inbox/InboxManager.h"
#include "meta/map/MapUpgradeSelectionRunner.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/ModelManager.h"
#include "services/StorageServiceSaveResponse.h"
#include "state/conditions/ConditionUpdater.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"
#include "ui/widgets/BreadcrumbUIController.h"

namespace mirrowen {

SCREEN_TYPE(InboxEntrypoint, AbstractEntrypointItem, (m_numberedBreadcrumb), (OnEntryPointButton))
SCREEN_TYPE(InboxMessageCell,
            Component,
            (m_titleText, m_senderText, m_dateText, m_icon, m_rewardTag, m_newTag),
            (Open))
SCREEN_TYPE(InboxPopup, DefaultSoundsPopupBase, (m_messageCellsContainer, m_emptyText, m_waitingText, m_cell))
SCREEN_TYPE(InboxMessagePopup,
            DefaultSoundsPopupBase,
            (m_titleText,
             m_senderText,
             m_dateText,
             m_bodyText,
             m_ctaButtonText,
             m_icon,
             m_headerImage,
             m_rewards,
             m_ctaButton,
             m_rewardsClaimedWrapper,
             m_beside),
            (ExecuteCta))

static InboxManager& inbox() { return Injection::Need<InboxManager>(); }

int32_t InboxEntrypoint::GetBreadcrumbNumber() const { return inbox().HasUnreadMessages() ? 1000 : 0; }

// The event tells only of changes, so the count is also set once by hand.
void InboxEntrypoint::Initialise() {
  inbox().onMessagesStatusChanged.add(*this, [this] { UpdateViewState(); });
  UpdateViewState();
}

void InboxEntrypoint::UpdateViewState() {
  if (m_numberedBreadcrumb) m_numberedBreadcrumb->SetBreadcrumb(inbox().GetUnreadMessagesCount());
}

void InboxEntrypoint::OnEntryPointButton() { InboxPopup::ShowPopup(); }

void InboxPopup::ShowPopup() {
  Injection::Need<MoravelUIPopupController>().ShowPopup<InboxPopup>(
      assetGuid(CMS::settings()->m_inboxSettings->m_popup));
}

void InboxPopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  if (auto* list = m_messageCellsContainer->findAbove<ScrollView>()) list->setNormalizedPosition({0, 1});
  // Clears the cells and m_letters together, so that the first visible letters differ from what is
  // remembered and get their cells.
  show({});
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this, ConditionUpdater::TimeInterval, [this] { updateLetters(); });
}

// They come as soon as the server's time is known. Those that are shown stay when it isn't any more.
void InboxPopup::updateLetters() {
  std::vector<Weak<InboxMessage>> letters;
  bool isWaiting = false;
  for (const Ref<InboxMessage>& message : inbox().Messages()) {
    if (message->IsVisible()) letters.emplace_back(message);
    isWaiting |= message->IsWaitingForTime();
  }
  // When the server's time grows old, every letter that could be seen turns to waiting and the new
  // list comes out empty. Without this return the cells would vanish under the player's hand.
  if (isWaiting && !m_letters.empty()) return;
  // With nothing to show, just one of the two texts appears: the waiting one if some letter may
  // still turn out to be visible, the empty one otherwise.
  setActive(m_emptyText, letters.empty() && !isWaiting);
  setActive(m_waitingText, letters.empty() && isWaiting);
  // show() destroys and rebuilds all cells, so it runs only when the letters or their order have
  // changed.
  if (letters != m_letters) show(std::move(letters));
}

void InboxPopup::show(std::vector<Weak<InboxMessage>> letters) {
  // Walks over a copy, because destroying a cell can change the list of children.
  for (const auto& cell : std::vector(m_messageCellsContainer->children())) cell->destroy();
  for (const Weak<InboxMessage>& message : letters)
    m_cell.instantiate(*m_messageCellsContainer)->Initialise(*message);
  m_letters = std::move(letters);
}

void InboxPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  // The newest letters stand on top, and those that wait may be older.
  std::vector<SceneObject*> unread;
  for (auto* cell : m_messageCellsContainer->findAllBelow<InboxMessageCell>()) {
    if (cell->IsUnread()) unread.push_back(&cell->object());
  }
  leadListToNearest(unread);
}

void InboxPopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  Injection::Need<ConditionUpdater>().RemoveConditionUpdater(*this);
}

// "May 5 2026", as the player counts days: a letter has no zero before its day.
static std::string dateOf(const InboxMessage& message) {
  std::string date = Loc::GetDate(Injection::Need<Clock>().toLocal(message.SentDate()));
  // In "May 05 2026" the gap is found at 3 and the character at 4 goes, which leaves "May 5 2026".
  // "May 15 2026" has no such gap and stays as it is.
  if (const size_t gap = date.find(" 0"); gap != date.npos) date.erase(gap + 1, 1);
  return date;
}

void InboxMessageCell::Initialise(InboxMessage& message) {
  m_message = &message;
  const auto write = [](const Weak<Label>& label, const std::string& text) {
    if (label) label->m_text = text;
  };
  write(m_titleText, message.TitleText);
  write(m_senderText, message.Sender);
  write(m_dateText, dateOf(message));
  if (m_icon && !message.icon().empty()) m_icon->Show(message.icon());
  Refresh();
}

// A letter with gifts still to take has the reward tag and full strength, even after it was
// opened. An unread one without gifts has the new tag, and one that is done with has neither and
// is dimmed. Called again after the letter closes, so each part is set both ways.
void InboxMessageCell::Refresh() {
  if (!m_message) return;
  const bool isRead = m_message->ShouldAppearAsRead();
  const bool hasGifts = m_message->HasPendingRewards();
  const InboxTagDefinition* tag =
      hasGifts ? CMS::settings()->m_inboxTagDefinitions->GetById("reward") : nullptr;
  if (tag && !tag->m_prefab) Log::Error("Tag is missing a prefab " + tag->id());
  // A missing tag or prefab hides the reward tag, so that a cell never shows an empty one.
  const bool isTagged = tag && tag->m_prefab;
  if (m_rewardTag && isTagged) m_rewardTag->Show(assetGuid(tag->m_prefab));
  if (m_rewardTag) m_rewardTag->object().setActive(isTagged);
  setActive(m_newTag, !isRead && !hasGifts);
  if (auto* group = object().find<CanvasGroup>()) group->m_alpha = isRead ? 0.72f : 1;
}

void InboxMessageCell::Open() {
  auto* list = object().findAbove<InboxPopup>();
  if (m_message && list) list->Open(*m_message);
}

// The list looks after it: its cells go when another letter comes meanwhile.
void InboxPopup::Open(InboxMessage& letter) {
  // hadGifts is noted before the player can claim anything, for onLetterClosed to compare with.
  // The letter is held strongly, because a new load may drop it from the manager while it is open.
  // The list is held weakly and tested before the callback uses it.
  Injection::Need<MoravelUIPopupController>().ShowPopup<InboxMessagePopup>(
      assetGuid(CMS::settings()->m_inboxSettings->m_messagePopup),
      [this, list = Weak(this), letter = Ref(&letter), hadGifts = letter.HasPendingRewards()](
          InboxMessagePopup& popup) {
        popup.Initialise(*letter);
        if (!list) return;
        popup.onClosed.set(
            *this, [this, letter, hadGifts](BaseLayerElement&) { onLetterClosed(*letter, hadGifts); });
      });
  letter.Read();
  inbox().UpdatePlayerData();
}

// Looks only at the first item of the first gift of that kind; null if there is none or if it
// isn't an upgrade option.
static const ShopItemDefinitionUpgradeOption* decorationIn(const InboxMessage& message) {
  const auto* items = message.HasRewardType<RewardItemSupportShopItem>();
  if (!items || items->m_itemIds.empty()) return nullptr;
  return dynamic_cast<const ShopItemDefinitionUpgradeOption*>(
      CMS::content()->m_shopItems->GetById(items->m_itemIds.front()));
}

static void showInTown(const ShopItemDefinitionUpgradeOption& decoration) {
  if (!decoration.m_upgrade.value()) return;
  const auto view = make<MapUpgradeSelectionRunner>();
  view->Configure(*decoration.m_upgrade.value(), SelectionMode::Never, true, -1);
  view->SetupSceneLoadAll();
  view->Start(decoration.m_optionIndex, -1);
  MetaPreviewRunner::CreateActiveRunner().Initialize(view);
}

// What has changed the town is looked at there.
void InboxPopup::onLetterClosed(const InboxMessage& letter, bool hadGifts) {
  for (auto* cell : m_messageCellsContainer->findAllBelow<InboxMessageCell>(Inactive::Include))
    cell->Refresh();
  // True only if the gifts were taken during this opening. A letter whose gifts went earlier had
  // none pending when it was opened, so reading it again doesn't lead to the town.
  const auto* decoration = hadGifts && letter.CtaUsed() ? decorationIn(letter) : nullptr;
  if (!decoration) return;
  Close();
  showInTown(*decoration);
}

void InboxMessagePopup::Initialise(InboxMessage& message) {
  m_message = &message;
  m_titleText->m_text = message.TitleText;
  m_bodyText->m_text = message.BodyText;
  if (m_senderText) m_senderText->m_text = message.Sender;
  if (m_dateText) m_dateText->m_text = dateOf(message);
  if (m_icon && !message.iconBig().empty()) m_icon->Show(message.iconBig());
  if (m_headerImage) {
    // Hidden until the picture has arrived, so a slow or failed download leaves no empty frame.
    m_headerImage->object().setActive(false);
    if (!MoravelStringUtil::IsBlank(message.HeaderImageUrl()))
      (void)showHeaderImage(message.HeaderImageUrl());
  }
  if (m_rewards) {
    m_rewards->object().setActive(!message.gifts().empty());
    m_rewards->SetRewards(message.gifts(), true);
  }
  RefreshCtaSection();
}

// Takes the address by value, since the coroutine goes on after the caller's string may be gone.
Async<> InboxMessagePopup::showHeaderImage(std::string url) {
  const Ref<Picture> picture = co_await Injection::Need<IPictureNetwork>().GetPicture(url);
  // During the wait the letter may have gone, or the popup may have been given another one.
  // Comparing addresses keeps a late picture from appearing over the wrong letter.
  if (!picture || !m_message || m_message->HeaderImageUrl() != url) co_return;
  m_headerImage->m_picture = picture;
  m_headerImage->object().setActive(true);
}

// Run again after each action. A letter with gifts first has its claim button; once they are taken
// GetAction() gives None, so the button goes, and m_beside and the claimed mark appear. A link
// keeps its button after use.
void InboxMessagePopup::RefreshCtaSection() {
  std::string text;
  const bool hasButton = m_message->GetAction(text) != InboxMessage::CtaAction::None;
  m_ctaButton->object().setActive(hasButton);
  setActive(m_beside, !hasButton);
  m_ctaButtonText->m_text = text;
  if (m_rewardsClaimedWrapper)
    m_rewardsClaimedWrapper->setActive(!m_message->gifts().empty() && m_message->CtaUsed());
}

// To a page on the web, or to a place in the game. That is shown once the letters are put away.
static void followLink(const std::string& link) {
  if (!IsDeepLink(link)) return void(Links::open(link));
  auto& popups = Injection::Need<MoravelUIPopupController>();
  // The letter is closed before the list under it. Either may be absent, so both are looked up and
  // tested.
  for (PopupBase* open : {static_cast<PopupBase*>(popups.GetPopupOfType<InboxMessagePopup>()),
                          static_cast<PopupBase*>(popups.GetPopupOfType<InboxPopup>())}) {
    if (open) open->Close();
  }
  Injection::Need<DeepLinkManager>().HandleDeepLink(link);
}

// A link or a plain closing button is marked and saved at once. Claiming returns early instead,
// because ClaimRewards() marks the letter itself when the save has succeeded.
void InboxMessagePopup::ExecuteCta() {
  if (!m_message) return;
  std::string text;
  const InboxMessage::CtaAction action = m_message->GetAction(text);
  if (action == InboxMessage::CtaAction::GoToUrl) {
    followLink(m_message->ButtonActionUrl());
  } else if (action == InboxMessage::CtaAction::Claim) {
    ClaimRewards();
    RefreshCtaSection();
    // Once the tick was seen, the letter goes back to the others.
    tweenWait(object().world(), *this, 0.9f)->completed.add(*this, [this] { Close(); });
    return;
  } else {
    Close();
  }
  m_message->CallToAction();
  inbox().UpdatePlayerData();
  RefreshCtaSection();
}

void InboxMessagePopup::ClaimRewards() {
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const ApplyRewardData gifts(
      m_message->gifts(), RewardContext::Gift(), RewardReasonGift::Inbox(), m_message->Id());
  const auto [isGiven, flight] =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(gifts, {}, FlySourceType::UI);
  // No transaction has been added yet, so the letter still counts as having pending gifts and
  // keeps its claim button.
  if (!isGiven) return;  // they wait on
  if (flight && m_rewards) flight->ResetPosition(m_rewards->cells(), false);
  MergerUIRewardController::Play(flight.get());
  // Must come after the gifts were applied and before the save, so that gifts and transaction are
  // in the model together when it is written. Saved apart, a game that ends in between could lose
  // the gifts or give them twice.
  m_message->TakeGifts();
  // The callback belongs to the manager and holds the letter itself, because the popup closes
  // after 0.9 seconds and the save may take longer.
  Injection::Get<ModelManager>()->ForceSave(false)->OnComplete(
      inbox(), [taken = Ref(m_message.get())](const StorageServiceSaveResponse& saved) {
        // After a failed save m_claimed stays false, so the backend isn't told of gifts that the
        // saved game may lack. The transaction in memory still hides the claim button, and
        // LoadState() completes the mark later if it finds the transaction.
        if (saved.AllRequestsSuccess()) taken->CallToAction();
        inbox().UpdatePlayerData();
      });
}

}  // namespace mirrowen
