#include "meta/rewards/GenericFlyRewardItem.h"

#include "board/entities/GameEntity.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/RewardSettingsController.h"

namespace mirrowen {

COMPONENT_TYPE(GenericFlyRewardItem, AbstractFlyRewardItem, (rewardImageDisplay))

void GenericFlyRewardItem::Setup() {
  if (rewardImageDisplay) rewardImageDisplay->SetReward(*rewardItem());
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(rewardItem().get());
  const auto* currencies = Injection::Get<CurrencyManager>();
  m_currencyStat = currency && currencies ? currencies->GetCurrency(currency->Currency()) : nullptr;
  if (m_currencyStat) m_currencyStat->Lock(*this);
}

IFlyTarget* GenericFlyRewardItem::FindTarget() {
  const auto* targets = Injection::Get<RewardSettingsController>();
  IFlyTarget* target = nullptr;
  if (m_currencyStat && targets) {
    target = targets->GetCurrencyFlyTargetForCurrencyId(m_currencyStat->id);
  } else if (dynamic_cast<const RewardItemGameEntity*>(rewardItem().get())) {
    // It waits on the board.
    const auto* hud = Injection::Get<MetaHudController>();
    if (hud && hud->isShown()) target = hud->playButton();
  }
  return target ? target : topBar();
}

void GenericFlyRewardItem::OnComplete() {
  if (m_currencyStat) m_currencyStat->Unlock(float(rewardItem()->m_rewardAmount), *this);
  m_currencyStat.reset();
}

}  // namespace mirrowen
