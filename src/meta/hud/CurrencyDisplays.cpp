/*
 * Ties the counters to the player's currencies and tells the reward settings where a currency
 * should fly. A counter names its currency through currency(), and the shared GetCurrencyValue
 * fetches the matching stat. Energy is the one whose currency can change with the board, so while
 * shown it listens for boards coming and going and takes the fly target beside it along. A fly
 * target is registered from OnShow to OnHide, under the currency it has at that time.
 */
#include "meta/hud/CurrencyDisplays.h"

#include "board/grid/GridEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "engine/animation/Animator.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/popups/IBoardQuestions.h"
#include "meta/rewards/RewardSettingsController.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"

namespace mirrowen {

COMPONENT_TYPE(CoinsCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(GemsCurrencyDisplay, AbstractCurrencyDisplay, (m_tapShowsBank, m_plusSignImage), (OnTapped))
COMPONENT_TYPE(EnergyCurrencyDisplay, AbstractCurrencyDisplay, (m_onlyMainBoard), (ShowEnergyPopup))
COMPONENT_TYPE(HeartsCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(StarsCurrencyDisplay, AbstractCurrencyDisplay, (m_starIcon))
COMPONENT_TYPE(PlayerLevelCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(CollectionCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(ArcadeCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(CustomerClashPointsCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(LiveOpEventPointsCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(NotedCurrencyDisplay, AbstractCurrencyDisplay, ())
COMPONENT_TYPE(CurrencyFlyTarget, UIFlyTargetComponent, (currency))

static void flash(const Component& display) {
  // Without an animator the counter simply doesn't flash.
  if (auto* animator = display.object().find<Animator>()) animator->setTrigger("Flash");
}

StatValueWithOffset* PlayerCurrencyDisplay::GetCurrencyValue() {
  return Injection::Need<CurrencyManager>().GetCurrency(currency());
}

void GemsCurrencyDisplay::DoPlace() {
  AbstractCurrencyDisplay::DoPlace();
  // The plus sign follows the same switch as the tap, so a counter that leads nowhere doesn't
  // promise a shop.
  if (m_plusSignImage) m_plusSignImage->setActive(m_tapShowsBank);
}

void GemsCurrencyDisplay::OnTapped() {
  auto& bank = Injection::Need<IBank>();
  // The feature is checked at the tap and not at placing, so switching it takes effect on a
  // counter already shown.
  if (m_tapShowsBank && FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature))
    bank.ShowBank(StorePlacementId::Bank_Section_Gems);
}

void GemsCurrencyDisplay::Flash() { flash(*this); }
void CollectionCurrencyDisplay::Flash() { flash(*this); }

CurrencyId EnergyCurrencyDisplay::currency() const {
  const auto& board = Injection::Need<IGridHandler>();
  // The manager is checked last because a visible grid may have none; energy of the main board is
  // then the answer, as it is with m_onlyMainBoard set.
  return !m_onlyMainBoard && board.isVisible() && board.boardManager() ? board.boardManager()->energyType()
                                                                       : CurrencyId::Energy;
}

void EnergyCurrencyDisplay::DoShow() {
  // Showing twice without a hide in between would otherwise leave two sets of listeners.
  stopListening();
  hearMeta<GridHandlerActivatedEvent>(*this, [this](const GridHandlerActivatedEvent&) { followBoard(); });
  hearMeta<GridHandlerDeactivatedEvent>(*this, [this](const GridHandlerDeactivatedEvent&) { followBoard(); });
  // Catches up with a board that came or went while nobody listened, before the counter is shown.
  followBoard();
  AbstractCurrencyDisplay::DoShow();
}

void EnergyCurrencyDisplay::followBoard() {
  // The answer of currency() may be another one now, so the counter has to be set up again. The
  // fly target needs the same currency, or rewards would fly to a counter of something else.
  Reinitialize();
  if (auto* target = object().find<CurrencyFlyTarget>()) target->ChangeCurrency(currency());
}

void EnergyCurrencyDisplay::DoCompleteHide() {
  stopListening();
  AbstractCurrencyDisplay::DoCompleteHide();
}

void EnergyCurrencyDisplay::ShowEnergyPopup() {
  Injection::Need<IBoardQuestions>().ShowOutOfEnergy(currency());
}

void CurrencyFlyTarget::ChangeCurrency(CurrencyId shown) {
  if (shown == currency) return;
  // Kept in a local because OnHide clears the flag. The old currency must be signed off before the
  // field changes, since OnHide removes the target under whatever the field holds. While hidden
  // only the field changes, and the next OnShow registers it.
  const bool wasTarget = m_isTarget;
  if (wasTarget) OnHide();
  currency = shown;
  if (wasTarget) OnShow();
}

void CurrencyFlyTarget::OnShow() {
  m_isTarget = true;
  Injection::Need<RewardSettingsController>().SetCurrencyFlyTarget(currency, *this);
}

void CurrencyFlyTarget::OnHide() {
  m_isTarget = false;
  // What stands beside a board may outlive the game that starts anew.
  if (auto* targets = Injection::Get<RewardSettingsController>())
    targets->RemoveCurrencyFlyTarget(currency, *this);
}

}  // namespace mirrowen
