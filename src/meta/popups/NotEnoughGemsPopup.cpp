/*
 * Tells the player how many gems are missing and for what, and offers the way to the shop.
 * NotEnoughGemsPopup::ShowPopup goes straight to the shop or picks one of two templates, and Setup
 * fills either through the common base class. The derived popup differs in when it offers the shop
 * and in how it closes: it can wait under the shop until a purchase succeeds and its rewards have
 * arrived.
 */
#include "meta/popups/NotEnoughGemsPopup.h"

#include <cstdlib>

#include "board/entities/GameEntity.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/popups/TimerNotEnoughGemsContext.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "state/features/FeatureModel.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(NotEnoughGemsPopupOld,
            DefaultSoundsPopupBase,
            (m_missingGemsAmountLabel,
             m_contextLabel,
             m_contextCostLabel,
             m_contextItem,
             m_contextImage,
             m_timer,
             m_goToBankButton,
             m_okButton),
            (OnGoToBankButton, OnOkButton))
SCREEN_TYPE(NotEnoughGemsPopup, NotEnoughGemsPopupOld, ())

// So many gems are only in the large bundles.
static constexpr int32_t mostGemsOfPacks = 7500;

// The first mapping with this context wins. An unknown context is logged and gets the first entry
// of the list; with an empty list the result is null, which Setup checks for.
static const NotEnoughGemsContextMapping* mappingOf(NotEnoughGemsContext context) {
  const auto mappings = ExtractValues(CMS::currency()->m_notEnoughGemsSettings->m_contexts);
  for (const auto* mapping : mappings) {
    if (mapping && mapping->m_context == context) return mapping;
  }
  Log::Error("Could not find mapping for NotEnoughGemsContext, sending default");
  return mappings.empty() ? nullptr : mappings.front();
}

void NotEnoughGemsPopupOld::Setup(int32_t requiredAmount,
                                  int32_t cost,
                                  NotEnoughGemsContext context,
                                  const GameEntity* target,
                                  const GameEntityDefinition* item) {
  // What stands on the board decides; the item passed in counts only without a target.
  if (target) item = target->definition();
  if (m_timer) {
    // The timer needs an entity to follow, so the context alone is not enough.
    const bool recharges = target && context == NotEnoughGemsContext::Generator;
    m_timer->object().setActive(recharges);
    if (recharges) m_timer->SetContext(*target);
  }
  // Callers may pass the difference as a negative number: -120 is shown as 120. The cost is
  // treated alike.
  m_requiredAmount = std::abs(requiredAmount);
  m_missingGemsAmountLabel->m_text = std::to_string(m_requiredAmount);
  // Exactly one of the two buttons is meant to be seen. The answer is virtual: the base class also
  // says no while the shop is open, the derived one asks only whether there is a shop.
  const bool canGoThere = canGoToBank();
  setActive(m_goToBankButton, canGoThere);
  setActive(m_okButton, !canGoThere);
  if (m_contextCostLabel) m_contextCostLabel->m_text = std::to_string(std::abs(cost));
  if (m_contextItem) m_contextItem->object().setActive(item != nullptr);
  if (m_contextItem && item) m_contextItem->SetGameEntity(*item);
  const auto* mapping = mappingOf(context);
  if (!mapping) return;
  // The general picture gives way to that of the item, but stays if the template has no place for
  // an item.
  if (m_contextImage) m_contextImage->object().setActive(!m_contextItem || !item);
  if (m_contextLabel) m_contextLabel->m_text = Loc::Translate(mapping->m_loc);
  if (m_contextImage) m_contextImage->Show(assetGuid(mapping->m_icon));
}

static bool hasBank() { return FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature); }

bool NotEnoughGemsPopupOld::canGoToBank() const {
  return hasBank() && !Injection::Need<IBank>().IsBankOpen();
}

bool NotEnoughGemsPopup::canGoToBank() const { return hasBank(); }

void NotEnoughGemsPopupOld::OnGoToBankButton() {
  Injection::Need<IBank>().ShowBank(StorePlacementId::Bank_Section_Gems);
  Close();
}

// Seen when the shop is open already or there is none. The event goes out in both cases, the shop
// is asked for only if the feature is active.
void NotEnoughGemsPopupOld::OnOkButton() {
  Injection::Need<EventDispatcher>().Dispatch(NotEnoughGemsForBankItemEvent());
  if (hasBank()) Injection::Need<IBank>().ShowBank(StorePlacementId::Bank_Section_Gems);
  Close();
}

// Under a shop that opens it waits for what the player does there.
void NotEnoughGemsPopup::OnGoToBankButton() {
  auto& bank = Injection::Need<IBank>();
  // Asked before ShowBank, after which the shop may be open in any case. A popup that was already
  // over the shop closes; one that opened it stays.
  const bool isInBank = bank.IsBankOpen();
  bank.ShowBank(StorePlacementId::Bank_Section_DailyBundles);
  if (isInBank) Close();
}

void NotEnoughGemsPopup::ShowPopup(int32_t delta,
                                   int32_t cost,
                                   NotEnoughGemsContext context,
                                   const UILayerDefinition* layer,
                                   const GameEntity* target,
                                   const GameEntityDefinition* item) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups) return;
  auto& bank = Injection::Need<IBank>();
  const bool hasOffers = FeatureModel::IsFeatureActive(GameFeature::MiniShop_Feature);
  // With offers active, 7500 missing gems still bring up the popup, while 7501, or -7501, lead
  // directly to the bundles.
  if (hasOffers && std::abs(delta) > mostGemsOfPacks)
    return bank.ShowBank(StorePlacementId::Bank_Section_DailyBundles);

  const auto& source = hasOffers ? CMS::currency()->m_notEnoughGemsSettings->m_popup
                                 : CMS::settings()->m_uiSettings->m_notEnoughGemsPopup;
  // Asked for as the base class, since either template must fit. Target and item are held weakly:
  // what is gone by the time of the setup arrives as null, and Setup allows for that.
  popups->ShowPopup<NotEnoughGemsPopupOld>(
      assetGuid(source),
      [delta, cost, context, target = Weak(target), item = Weak(item)](NotEnoughGemsPopupOld& popup) {
        popup.Setup(delta, cost, context, target.get(), item.get());
      },
      layer);
}

std::string NotEnoughGemsPopup::Callout() const {
  return Loc::Translate(CMS::currency()->m_notEnoughGemsSettings->m_valueCallout);
}

// With the gems on their way there is nothing more to say.
void NotEnoughGemsPopup::DoShow() {
  NotEnoughGemsPopupOld::DoShow();
  auto& bank = Injection::Need<IBank>();
  // Listens from here until DoCompleteClose, so a purchase made while the popup waits under the
  // shop is still noticed.
  bank.onPurchaseSuccess.set(*this, [this](IStoreProduct&, MergerRewardUISequenceQueue* flight) {
    // Over the shop it would come back just when the goods are shown.
    const bool isOverShop = Injection::Need<IBank>().IsBankOpen();
    // Without a queue, or with one that is done, no completion would follow, and waiting for it
    // would leave the popup open. Otherwise it closes when the queue completes.
    if (isOverShop || !flight || flight->state() == ExecutionQueueState::Completed) return Close();
    flight->onComplete.add(*this, [this](AbstractQueueItem&) { Close(); });
  });
}

void NotEnoughGemsPopup::DoCompleteClose() {
  // The bank is optional here, so that the popup can finish closing even when the bank is already
  // gone.
  if (auto* bank = Injection::Get<IBank>()) bank->onPurchaseSuccess.remove(*this);
  NotEnoughGemsPopupOld::DoCompleteClose();
}

}  // namespace mirrowen
