/*
 * Shows a reward as one picture, sends it to the place that suits its kind, and plays a sound on
 * landing. Setup locks the counter if the reward is a currency, and OnComplete releases it.
 * FindTarget reads the counter that Setup found, so Setup has to come first; other rewards are
 * sorted by their type. Where no place is found, the top bar serves.
 */
#include "meta/rewards/GenericFlyRewardItem.h"

#include "board/entities/GameEntity.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/CurrencyManager.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/tutorials/TutorialObjectReferenceUtil.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "ui/effects/UIFlyTargetComponent.h"

namespace mirrowen {

COMPONENT_TYPE(GenericFlyRewardItem, AbstractFlyRewardItem, (rewardImageDisplay))

void GenericFlyRewardItem::Setup() {
  if (rewardImageDisplay) rewardImageDisplay->SetReward(*rewardItem());
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(rewardItem().get());
  const auto& currencies = Injection::Need<CurrencyManager>();
  m_currencyStat = currency ? currencies.GetCurrency(currency->Currency()) : nullptr;
  if (m_currencyStat) m_currencyStat->Lock(*this);
}

static IFlyTarget* cutIn(Weak<UIFlyTargetComponent> MergerUIRewardController::*target) {
  // The caller names which member of the controller to read; a target that is gone gives null, and
  // FindTarget then falls back.
  return (&Injection::Need<MergerUIRewardController>()->*target).get();
}

// Board items wait beside the customers of an open board, or behind the button that leads to it.
static IFlyTarget* placeOfBoardItems() {
  // The queue of an open board wins over anything in the HUD.
  if (auto* queue = CoreDeeplinkRewardQueueItem::OfOpenBoard()) return queue;
  const auto& hud = Injection::Need<MetaHudController>();
  // The play button serves only while the HUD is shown and Customers() is false.
  return !TutorialTriggers::Customers() && hud.isShown() ? hud.playButton()
                                                         : cutIn(&MergerUIRewardController::core);
}

// A live event's place beside the customers, or what else stands for the row on the screen.
static IFlyTarget* placeOf(const VeskTableItem& row) {
  if (IFlyTarget* event =
          Injection::Need<RewardSettingsController>().GetLiveOpFlyTargetForLiveOpId(row.guid()))
    return event;
  // Asked only when no live event has a target for the row. A missing element, or one without a
  // fly target below it, gives null.
  const SceneObject* element = TutorialObjectReferenceUtil::FindElement(row);
  return element ? element->findBelow<UIFlyTargetComponent>() : nullptr;
}

IFlyTarget* GenericFlyRewardItem::FindTarget() {
  const auto& targets = Injection::Need<RewardSettingsController>();
  IFlyTarget* target = nullptr;
  // The tests run in order, so a currency with a counter goes there even if it would also match a
  // later kind.
  if (m_currencyStat) {
    target = targets.GetCurrencyFlyTargetForCurrencyId(m_currencyStat->id);
  } else if (dynamic_cast<const IRewardBoardSource*>(rewardItem().get())) {
    target = placeOfBoardItems();
  } else if (const auto* asset = dynamic_cast<const RewardItemGenericAsset*>(rewardItem().get())) {
    target = asset->m_flyTarget.value() ? placeOf(*asset->m_flyTarget.value()) : nullptr;
  } else if (dynamic_cast<const AbstractRewardItemCollectionPack*>(rewardItem().get())) {
    target = cutIn(&MergerUIRewardController::cardPack);
  }
  return target ? target : topBar();
}

void GenericFlyRewardItem::OnInstanceComplete(AbstractTweener& tweener) {
  Audio::current().play("put-down");
  AbstractFlyRewardItem::OnInstanceComplete(tweener);
}

void GenericFlyRewardItem::OnComplete() {
  // There are no parts here: a reward of 50 releases 50 in one call when the flight is complete.
  if (m_currencyStat) m_currencyStat->Unlock(float(rewardItem()->m_rewardAmount), *this);
  m_currencyStat.reset();
}

}  // namespace mirrowen
