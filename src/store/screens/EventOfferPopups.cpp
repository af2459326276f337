/*
 * Fills and drives the popups in which an event or season sells something. Each looks up its
 * offer, phase or shop feature anew when it opens and falls back to closing or leaving things
 * blank when one is missing. The pass popup and the last chance popup close on a purchase success
 * that BankController reports. The shop instead redraws everything through Refresh whenever its
 * event changes, reusing the prizes and milestones it made before, and leaves scrolling to
 * lateUpdate, because positions are only known after layout.
 */
#include "store/screens/EventOfferPopups.h"

#include <algorithm>

#include "board/managers/IBoardOwner.h"
#include "content/CMSService.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/conditions/VariableModifiers.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/StoreOfferId.h"
#include "content/framework/IdentifiedVariablesContext.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "economy/RewardItemExtensions.h"
#include "engine/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/features/ShopGoalListLiveOpFeature.h"
#include "liveops/phases/ClosingPhases.h"
#include "meta/hud/ProgressBarReward.h"
#include "meta/hud/RewardImageDisplay.h"
#include "state/TimeUtil.h"
#include "store/bank/BankController.h"
#include "store/framework/StoreManager.h"
#include "store/screens/ProductDisplay.h"
#include "store/screens/ProductPreview.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/input/UILayerUtil.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocTextField.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(SeasonPremiumPassPlusBuyPopup,
            DefaultSoundsPopupBase,
            (m_baseBundle, m_premiumPlusBundle, m_upgradeBundle, m_passRows, m_energy))
COMPONENT_TYPE(SeasonPassLearnMoreProductDisplayFeature, Component, (), (ShowPopup))
SCREEN_TYPE(LiveOpsLastChancePurchasePopup,
            AbstractLiveOpPhasePopup,
            (m_productDisplay, m_rewardAnchor, m_scrollRect, m_rewardTemplate),
            (OnCloseButton))
COMPONENT_TYPE(EventShopPrize,
               Component,
               (m_reward,
                m_rewards,
                m_cost,
                m_tooltipText,
                m_buy,
                m_purchased,
                m_locked,
                m_tooltip,
                m_right,
                m_left,
                m_down),
               (OnBuy))
SCREEN_TYPE(LiveOpsRunningPopup_ItemShop,
            AbstractLiveOpPhasePopup,
            (m_progressBar,
             m_progressBarRewardContainer,
             m_itemContainer,
             m_scrollRect,
             m_ticketCountText,
             m_progressText,
             m_prize,
             m_milestone,
             m_rowSize))

// ---- The pass

static AbstractStoreProduct* productOf(const StoreOfferId* offer) {
  // Null when there is no store or no offer id, so callers can pass on an optional id unchecked
  // and test just the result.
  const auto* store = Injection::Get<StoreManager>();
  return store && offer ? store->Products.GetOfferProduct(*offer) : nullptr;
}

// An offer that isn't wanted is treated like one that doesn't exist: both give a null product, and
// one test hides the display. SetProduct is left out for a hidden display, which therefore keeps
// whatever it held before.
static void offer(const Weak<ProductDisplay>& display, const StoreOfferId* id, bool isWanted) {
  if (!display) return;
  AbstractStoreProduct* product = isWanted ? productOf(id) : nullptr;
  display->object().setActive(product && product->IsActive());
  if (product && product->IsActive()) display->SetProduct(*product, nullptr);
}

// Null outside the season.
static const SeasonPassLiveOpFeature* seasonPass() {
  const ILiveOpEvent* season = RunningSeason();
  return season ? season->TryGetFeatureProcessor<SeasonPassLiveOpFeature>() : nullptr;
}

void SeasonPassLearnMoreProductDisplayFeature::ShowPopup() {
  if (const SeasonPassLiveOpFeature* pass = seasonPass()) pass->ShowPremiumPassBuyPopup();
}

void SeasonPremiumPassPlusBuyPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  const SeasonPassLiveOpFeature* pass = seasonPass();
  // The base class has already shown the popup by now, so without a season it has to be closed
  // again and not just left empty.
  if (!pass) return Close();
  const SeasonPassLiveOpFeatureDefinition& content = pass->definition();
  // Without the pass the player sees the base and the plus bundle, with the plain pass just the
  // upgrade, and with the plus pass none of the three. An offer that isn't active stays hidden in
  // each case.
  offer(m_baseBundle, content.m_seasonPass.value(), !pass->hasPremiumPass());
  offer(m_premiumPlusBundle, content.m_seasonPassPlus.value(), !pass->hasPremiumPass());
  offer(m_upgradeBundle,
        content.m_seasonPassUpsell.value(),
        pass->hasPremiumPass() && !pass->hasPremiumPassPlus());
  for (const auto& row : m_passRows) row->setActive(!pass->hasPremiumPass());
  if (m_energy) {
    // This context lives only for the calculation: it answers how high the energy limit would be
    // with the pass's modifiers, without giving them to the player.
    IdentifiedVariablesContext withPass;
    withPass.RegisterModifiers(content.m_seasonPassModifiers);
    const CurrencyStat* energy = Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Energy);
    const auto most = int64_t(energy->config().m_maxValue.GetInContext(&withPass));
    m_energy->m_locText.m_replacements = {{LocReplacementType::Custom, Loc::GetNumber(most), "COUNT"}};
    m_energy->UpdateText();
  }
  // Earlier handlers go first, since DoShow can run again for the same popup and would otherwise
  // add a second one.
  stopListening();
  // The handler looks at neither argument, so the popup closes after whatever purchase succeeds,
  // not just one of the pass.
  if (auto* bank = Injection::Get<BankController>())
    bank->onPurchaseSuccess.add(*this, [this](const auto&, const auto&) { Close(); });
}

void SeasonPremiumPassPlusBuyPopup::DoHide() {
  stopListening();
  DefaultSoundsPopupBase::DoHide();
}

// ---- The last chance

// Things for the town first, then what there is more than one of.
static int32_t rankOf(const Ref<RewardItem>& reward) {
  // Lower ranks come first. A shop item gets 0 even when its amount is above one, 50 of something
  // else gets 1, and a single other reward gets 2.
  if (dynamic_cast<const RewardItemShopItem*>(reward.get())) return 0;
  return reward->m_rewardAmount > 1 ? 1 : 2;
}

void LiveOpsLastChancePurchasePopup::OnInitialise() {
  const auto* phase = dynamic_cast<const LastChancePurchaseLiveOpsPhase*>(m_phase.get());
  AbstractStoreProduct* product = phase ? productOf(phase->content().m_productId.value()) : nullptr;
  if (!product) return;
  // Only an offer that wasn't active is switched on and remembered in m_product. One that was
  // already on sale stays out of it, so that DoCompleteClose doesn't end a sale this popup never
  // started.
  if (!product->IsActive()) {
    m_product = product;
    product->Activate(TimeUtil::now());
  }
  if (m_productDisplay) m_productDisplay->SetProduct(*product, nullptr);
  Rewards rewards = phase->GetRewards();
  // Nulls have to go before the sort, as rankOf and the loop below dereference each reward.
  std::erase(rewards, nullptr);
  rewards = RewardItemExtensions::GroupRewards(rewards);
  // Stable, so rewards of equal rank keep the order that the grouping gave them.
  std::ranges::stable_sort(rewards, {}, rankOf);
  // Without an anchor or a template the loop runs over an empty list, and the offer is still shown
  // without its prizes.
  for (const Ref<RewardItem>& reward : m_rewardAnchor&& m_rewardTemplate ? rewards : Rewards()) {
    RewardImageDisplay* display = m_rewardTemplate.instantiate(*m_rewardAnchor);
    display->SetReward(*reward, true);
    // Asked for one reward at a time, so that each preview button opens the look of its own prize.
    // Rewards without a look get no button.
    const ShopItemDefinitionUpgradeOption* look = townPrizeAmong({reward});
    if (!look) continue;
    display->AddCollectionRewardPreviewButton(*this, [this, look] {
      auto data = PrizePreview::dataOf(*look, m_phase->liveOpEvent().eventDefinition(), "LastChance");
      data.isPremium = true;
      m_preview->show(data);
    });
  }
  // They pass by, and the best come to rest.
  if (m_scrollRect) {
    // The new displays must be laid out first: the scroll position is a share of the content's
    // size, which would otherwise still be the one from before they were added.
    needRect(object()).layOutNow();
    m_scrollRect->setNormalizedPosition({1, 1});
    tweenScroll(*m_scrollRect, {0, 0}, 3)->ease(Ease::OutQuad).unscaled();
  }
  auto* bank = Injection::Get<BankController>();
  if (!bank) return;
  bank->onPurchaseSuccess.add(*this, [this](const auto&, const auto&) {
    // What was paid for comes at once, however much the game has told already.
    auto* prizes = m_phase ? m_phase->liveOpEvent().GetPhase(LiveOpPhaseId::CollectRewards) : nullptr;
    // Shown before Close, while m_phase is still at hand to lead to the event's other phase.
    if (prizes) prizes->ShowPhasePopup();
    Close();
  });
}

// Reached by all ways of closing, bought or declined, so the temporary sale ends here. Clearing
// m_product keeps a second call from deactivating the product again.
void LiveOpsLastChancePurchasePopup::DoCompleteClose() {
  if (m_product) m_product->Deactivate(TimeUtil::now());
  m_product = nullptr;
  stopListening();
  AbstractLiveOpPhasePopup::DoCompleteClose();
}

// The phase ends with this popup, so the question comes on top of it.
void LiveOpsLastChancePurchasePopup::OnCloseButton() {
  const auto* phase = dynamic_cast<const LastChancePurchaseLiveOpsPhase*>(m_phase.get());
  const Guid question = phase ? skinnedAsset(phase->content().m_confirmationSkinAsset) : Guid();
  auto* popups = Injection::Get<MoravelUIPopupController>();
  AbstractStoreProduct* product = phase ? productOf(phase->content().m_productId.value()) : nullptr;
  // If the question can't be asked, the popup closes at once; otherwise the player could not get
  // out of it by this button.
  if (question.empty() || !popups || !product) return Close();
  auto parameters = make<PopupInstanceParameters<PopupBase>>();
  parameters->UIContextTarget = Ref<Object>(product);
  // Closing the question closes this popup too, whatever was answered, since the callback doesn't
  // look at the answer. The weak reference covers the case that this popup is gone before the
  // question is set up.
  parameters->SetupFunction = [self = Weak(this)](PopupBase& asked) {
    if (self) asked.onClosed.add(*self, [self](BaseLayerElement&) { self->Close(); });
  };
  popups->ShowPopup<PopupBase>(question, parameters);
}

// ---- The shop

void EventShopPrize::Setup(IStoreProduct& product, ShopPrizeState state, const std::string& hint) {
  // Null for a product of another type. The prize then shows no price, and OnBuy can't start a
  // purchase for it.
  m_product = dynamic_cast<StoreProduct*>(&product);
  m_hint = hint;
  m_isLocked = state == ShopPrizeState::Locked;
  if (auto* preview = object().find<ProductDisplayMetaItemPreviewFeature>())
    preview->SetProduct(state == ShopPrizeState::Purchased ? nullptr : m_product.get());
  const auto* price = m_product ? m_product->Cost<CurrencyCostDefinition>() : nullptr;
  const Rewards rewards = m_product ? m_product->GetRewardsToShow() : Rewards();
  // The panel is used from two rewards on, and only if the template has one; otherwise the single
  // image shows the first reward. The unused side is emptied, because Setup runs again on the same
  // prize and would leave the former content standing.
  const bool areSeveral = m_rewards && rewards.size() > 1;
  if (m_rewards) m_rewards->SetRewards(areSeveral ? rewards : Rewards());
  if (m_reward && areSeveral) {
    m_reward->Clear();
  } else if (m_reward && product.GetFirstReward()) {
    m_reward->SetReward(*product.GetFirstReward(), true);
  }
  if (m_cost) m_cost->m_text = price && price->m_cost ? std::to_string(price->m_cost->m_amount) : "";
  if (m_buy) {
    m_buy->object().setActive(state != ShopPrizeState::Purchased);
    // A prize that is ready but too expensive keeps a working button, as the press is what brings
    // up the hint. Only the state counts here, not the hint.
    m_buy->m_interactable = state == ShopPrizeState::Ready;
  }
  setActive(m_purchased, state == ShopPrizeState::Purchased);
  setActive(m_locked, state == ShopPrizeState::Locked);
  // Each Setup closes the tooltip, so a refresh of the shop also closes one that the player has
  // just opened.
  setActive(m_tooltip, false);
}

// Null hides all three arrows, since an existing arrow never equals it.
void EventShopPrize::PointTo(const SceneObject* arrow) {
  for (const Weak<SceneObject>& way : {m_right, m_left, m_down}) {
    if (way) way->setActive(way.get() == arrow);
  }
}

// What can't be had says why.
void EventShopPrize::OnBuy() {
  auto* bank = Injection::Get<BankController>();
  // A hint blocks the purchase even when the button can be pressed. The press then falls through
  // to the tooltip, which it opens and, at the next press, closes.
  if (m_hint.empty() && m_product && bank && m_buy && m_buy->m_interactable)
    return bank->PurchaseProduct(*m_product, nullptr);
  if (!m_tooltip || m_hint.empty()) return;
  if (m_tooltipText) m_tooltipText->m_text = m_hint;
  m_tooltip->setActive(!m_tooltip->activeSelf());
}

void LiveOpsRunningPopup_ItemShop::OnInitialise() {
  needFeature<ShopGoalListLiveOpFeature>();
  m_phase->liveOpEvent().onChange.set(*this, [this](ILiveOpEvent&) { Refresh(); });
  Refresh();
}

// Runs at the start and after each change of the event, so everything below must give the right
// picture when repeated.
void LiveOpsRunningPopup_ItemShop::Refresh() {
  const auto* shop =
      m_phase ? m_phase->liveOpEvent().TryGetFeatureProcessor<ShopGoalListLiveOpFeature>() : nullptr;
  if (!shop) return;
  const IBoardOwner* board = m_phase->liveOpEvent().board();
  auto* currencies = Injection::Get<CurrencyManager>();
  if (m_ticketCountText && board && board->definition() && currencies) {
    // The tickets are the currency that the event's board gives by default; a currency that can't
    // be found counts as 0.
    const CurrencyStat* tickets = currencies->GetCurrency(board->definition()->m_defaultRewardCurrency);
    m_ticketCountText->m_text = std::to_string(tickets ? int64_t(tickets->GetValue()) : 0);
  }
  UpdateProgressBar(*shop);
  UpdateProducts(*shop);
}

void LiveOpsRunningPopup_ItemShop::UpdateProgressBar(const ShopGoalListLiveOpFeature& shop) {
  // Goals lie end to end on one bar. With goals of 10, 20 and 30, the first completed and 5 done
  // of the second, total is 60, wanted is 10 + 20 = 30 and done is 15. The text says 15/30, while
  // the bar stands at 15/60, a quarter.
  int64_t total = 0, done = 0, wanted = 0;
  for (const ILiveOpGoal* goal : shop.Goals()) {
    total += goal->GetRequiredAmount();
    // The sum up to and including the first open goal. It stays 0 when all are completed, and the
    // text then falls back to the total.
    if (wanted == 0 && !goal->IsCompleted()) wanted = total;
  }
  int64_t passed = 0;
  size_t next = 0;
  for (const ILiveOpGoal* goal : shop.Goals()) {
    // Both sums grow before the check for a reward, so a goal without one still takes up its
    // length on the bar and only lacks a mark.
    done += goal->GetCompletedAmount();
    passed += goal->GetRequiredAmount();
    const Ref<RewardDefinition> reward = goal->reward();
    if (!m_progressBarRewardContainer || !m_milestone || !reward || reward->m_rewardItems.empty()) continue;
    // Counts marks, not goals, as goals without rewards are skipped. Marks from the last refresh
    // are used again, and a new one is made only when they run out.
    if (next == m_milestones.size())
      m_milestones.emplace_back(m_milestone.instantiate(*m_progressBarRewardContainer));
    RewardImageDisplay* mark = m_milestones[next++].get();
    if (!mark) continue;
    mark->SetReward(*reward->m_rewardItems.front(), true);
    SceneObject& place = mark->object();
    if (auto* marker = place.find<ProgressBarReward>()) {
      const auto* content = dynamic_cast<const CollectionGoalDefinition*>(&goal->definition());
      marker->Initialize(content ? content->m_goalImportance : CollectionGoalImportance::StandardPrize,
                         goal->IsCompleted(),
                         float(passed),
                         "");
    }
    // With the goals from above the marks stand at 10/60, 30/60 and 60/60 of the container's
    // width. Both anchors get the same point, so the mark moves there without being stretched.
    const float at = total > 0 ? float(passed) / float(total) : 1;
    needRect(place).m_anchorMin = needRect(place).m_anchorMax = {at, 0.5f};
  }
  // Without goals, or with goals that need nothing, the bar is full, which also avoids a division
  // by zero.
  if (m_progressBar) m_progressBar->m_value = total > 0 ? float(done) / float(total) : 1;
  if (m_progressText)
    m_progressText->m_text = std::to_string(done) + "/" + std::to_string(wanted > 0 ? wanted : total);
}

void LiveOpsRunningPopup_ItemShop::UpdateProducts(const ShopGoalListLiveOpFeature& shop) {
  const auto products = shop.GetProducts();
  if (!m_itemContainer || !m_prize) return;
  while (m_prizes.size() < products.size()) m_prizes.emplace_back(m_prize.instantiate(*m_itemContainer));
  const bool isInOrder = shop.IsInOrder();
  const auto isBought = &ShopGoalListLiveOpFeature::IsBought;
  // Equals the number of products once all are bought, so no index in the loop below matches it.
  const auto next = size_t(std::ranges::find_if_not(products, isBought) - products.begin());
  // Once nothing more can be earned, what the rest doesn't pay for is over, and all that waits behind it.
  const bool canEarn = m_phase->phaseId() == LiveOpPhaseId::Running;
  // While the phase is running the loop ends before its first step and nothing is over. Afterwards
  // a prize is over if it, or one it waits for, is neither bought nor affordable. In order it
  // waits for all before it: if the second of four is out of reach, so are the third and fourth.
  // Otherwise a replacement waits for each product that isn't one.
  const auto isOver = [&](size_t wanted) {
    for (size_t i = 0; i < products.size() && !canEarn; ++i) {
      const bool isBefore =
          isInOrder ? i < wanted : products[wanted].isReplacement && !products[i].isReplacement;
      const bool isNeeded = i == wanted || isBefore;
      if (isNeeded && !isBought(products[i]) && !products[i].product->CanAfford()) return true;
    }
    return false;
  };
  // At least 1, since the row size comes from the template and is divided by below.
  const size_t row = size_t(std::max(m_rowSize, 1));
  for (size_t i = 0; i < products.size(); ++i) {
    // Every other row runs back.
    const size_t first = i / row * row, last = std::min(first + row, products.size()) - 1;
    // Products keep their order and only the slots are mirrored. With rows of 3 and 7 products,
    // product 3 goes to slot 3 + 5 - 3 = 5 and product 5 to slot 3, while product 6 starts the
    // next row in slot 6.
    const bool runsBack = i / row % 2 == 1;
    EventShopPrize* prize = m_prizes[runsBack ? first + last - i : i].get();
    if (!prize) continue;
    const bool isOpen = isInOrder ? i == next : !products[i].isReplacement;
    // Bought is tested first, so a prize the player owns shows as purchased even if it would not
    // be open now.
    const ShopPrizeState state = isBought(products[i]) ? ShopPrizeState::Purchased
                                 : isOpen              ? ShopPrizeState::Ready
                                                       : ShopPrizeState::Locked;
    std::string hint;
    if (state == ShopPrizeState::Locked)
      hint = Loc::GetTranslationById(isInOrder ? "ui-popup-liveops-arcade-shop-tooltips-pendingpreviousitems"
                                               : "ui-popup-liveops-arcade-shop-tooltips-pendingdecorations");
    if (state == ShopPrizeState::Ready && !products[i].product->CanAfford())
      hint = Loc::GetTranslationById("ui-popup-liveops-arcade-shop-tooltips-notenoughtickets");
    // Comes last on purpose: it replaces the hints above, because earning more tickets or buying
    // the earlier prizes is no longer possible.
    if (state != ShopPrizeState::Purchased && isOver(i))
      hint = Loc::GetTranslationById("ui-popup-liveops-arcade-shop-tooltips-unlockedinnextevent");
    // Scrolls only when the next prize has changed, so a refresh for other reasons leaves the
    // player's scroll position alone. A shop without an order never scrolls by itself.
    if (i == next && isInOrder && m_next.get() != prize) {
      m_next = prize;
      m_hasToScroll = true;
    }
    prize->Setup(*products[i].product, state, hint);
    const bool isLast = i + 1 == products.size();
    // With rows of 3 and 7 products the arrows go right, right, down, left, left, down, and the
    // last prize has none.
    const Weak<SceneObject>& way = i == last ? prize->m_down : runsBack ? prize->m_left : prize->m_right;
    prize->PointTo(isInOrder && !isLast ? way.get() : nullptr);
  }
}

// To the next prize, once all have their places.
void LiveOpsRunningPopup_ItemShop::lateUpdate() {
  if (!m_hasToScroll || !m_next || !m_scrollRect || !m_scrollRect->m_content) return;
  RectTransform& list = *m_scrollRect->m_content;
  const float height = list.size().y, seen = m_scrollRect->viewport().size().y;
  // Prizes that haven't been laid out yet all sit on one spot, so two in the same place mean that
  // it is too early to measure.
  const bool isHeap = m_prizes.size() > 1 && m_prizes[0] && m_prizes[1] &&
                      m_prizes[0]->object().worldPosition() == m_prizes[1]->object().worldPosition();
  // The flag stays set on this way out, and the next frame tries again. It also guarantees that
  // height - seen below is above zero.
  if (height <= seen || isHeap) return;
  m_hasToScroll = false;
  const Vector2 middle = list.toLocal(UILayerUtil::CalculateScreenCenter(m_next->object()));
  const float depth = list.rect().bottom() - middle.y;
  // Puts the prize in the middle of the view, where 1 is the start of the list and 0 its end. With
  // a height of 1000 and 400 in view, a depth of 500 gives 300/600 and so 0.5. A depth of 100
  // would give a negative share and is held at the start.
  const Vector2 there{0, 1 - std::clamp((depth - seen / 2) / (height - seen), 0.f, 1.f)};
  tweenScroll(*m_scrollRect, there, 0.4f)->ease(Ease::InOutSine);
}

}  // namespace mirrowen
