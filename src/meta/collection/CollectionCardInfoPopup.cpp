/*
 * Shows one card with the number of copies it still lacks to turn golden, and lets the player pay
 * points instead of collecting them. Setup hands the card to m_card, from which the other methods
 * read it back, so it has to run before the popup is refreshed or its button is used. RefreshUI
 * runs when the popup shows and at each change of the collection. The button checks again, spends
 * the points and gives the golden card as a reward.
 */
#include "meta/collection/CollectionCardInfoPopup.h"

#include "content/data/collection/CardDefinitions.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/rewards/CollectionRewards.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/hud/CurrencyDisplays.h"
#include "meta/hud/ScreenBannerController.h"
#include "services/Analytics.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(CollectionCardInfoPopup,
            DefaultSoundsPopupBase,
            (m_card, m_points, m_message, m_messageText, m_cost, m_buy, m_gild),
            (OnPrestigeButton))

void CollectionCardInfoPopup::ShowPopup(const CardDefinition& card) {
  // The callback holds a reference, so the card has to exist until the popup has been set up.
  Injection::Need<MoravelUIPopupController>().ShowPopup<CollectionCardInfoPopup>(
      assetGuid(CollectionManager::config()->m_collectionCardInfoPopup),
      [&card](CollectionCardInfoPopup& popup) { popup.Setup(card); });
}

void CollectionCardInfoPopup::Setup(const CardDefinition& card) {
  m_card->SetCard(card);
  // Ends earlier listening first, so that a second Setup does not leave two refreshes for each
  // change.
  stopListening();
  Injection::Need<CollectionManager>().onChange.add(*this, [this] { RefreshUI(); });
}

void CollectionCardInfoPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  RefreshUI();
}

void CollectionCardInfoPopup::RefreshUI() {
  const CardDefinition& card = *m_card->card();
  const auto& collection = Injection::Need<CollectionManager>();
  const auto* config = CollectionManager::config();
  m_card->ShowOwned();
  const bool isPlain = !collection.IsCardPrestiged(card);
  const bool hasPoints = isPlain && CollectionManager::HasLearnt(config->m_duplicatePointReceivedTutorial);
  m_message->setActive(isPlain && CollectionManager::HasLearnt(config->m_sameCardMultipleTutorial));
  m_buy->object().setActive(hasPoints);
  hasPoints ? m_points->Show() : m_points->Hide();
  // A golden card lacks nothing and has no price to show; its message and button are already
  // hidden.
  if (!isPlain) return;
  // With a threshold of 5 and 2 copies collected, the text asks for 3 more.
  const int32_t missing = card.m_prestigeThreshold - collection.GetCollectedCardCount(card);
  m_messageText->m_text = Loc::TranslateWithReplacement(
      "ui-popup-collectionfeature-carddetails-collectmoretoprestige", "COUNT", std::to_string(missing));
  m_cost->m_text = std::to_string(collection.GetPrestigeCost(card));
  // Only the look changes. The button still takes a press without enough points, and
  // OnPrestigeButton then explains why nothing is bought.
  m_buy->m_style = CanPay() ? "sun" : "stone";
}

bool CollectionCardInfoPopup::CanPay() const {
  const CardDefinition* card = m_card->card();
  const auto& collection = Injection::Need<CollectionManager>();
  // The order matters: the card is checked for null before it is used, and a price is asked only
  // for a card that is not golden yet.
  return card && !collection.IsCardPrestiged(*card) &&
         Injection::Need<CurrencyManager>().CanAffordToSpendCurrency(
             CurrencyId::CollectionPoints, float(collection.GetPrestigeCost(*card)));
}

void CollectionCardInfoPopup::OnPrestigeButton() {
  const CardDefinition& card = *m_card->card();
  const auto& collection = Injection::Need<CollectionManager>();
  auto& currencies = Injection::Need<CurrencyManager>();
  // CanPay is false for a golden card as well, so without this check a late press would tell the
  // player that points are missing.
  if (collection.IsCardPrestiged(card)) return;
  if (!CanPay()) {
    m_points->Flash();
    return Injection::Need<ScreenBannerController>().ShowMessage(
        m_buy->object(), Loc::GetTranslationById("swap-too-few-points"));
  }
  const auto cost = float(collection.GetPrestigeCost(card));
  using Reason = RewardReasonCollectionFeature;
  // Lives until the method ends, so it spans both the spending and the reward.
  const AnalyticsEventGroupScope together;
  currencies.SpendCurrency(CurrencyId::CollectionPoints, cost, true, Reason::CollectionPrestige().value);
  const auto gold = make<RewardItemCollectionPrestige>();
  // The reward's field takes a card that is not const; nothing here changes the definition.
  gold->m_cardToPrestige.setValue(const_cast<CardDefinition*>(&card));
  Injection::Need<RewardsManager>().ApplyReward(
      ApplyRewardData({gold}, RewardContext::CollectionFeature(), Reason::CollectionPrestige(), card.id()));
  m_gild->play();
}

}  // namespace mirrowen
