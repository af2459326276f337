#include "content/CMSService.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/TimerDefinitions.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"

namespace mirrowen {

void economyPage(DebugPage& page) {
  auto* currencies = Injection::Get<CurrencyManager>();
  if (!currencies) return;
  for (const Ref<CurrencyStat>& stat : currencies->GetCurrencies()) {
    page.number(CurrencyName::InCode(stat->id), int64_t(stat->GetValue()), [stat](int64_t amount) {
      stat->SetValue(float(amount), true);
    });
  }
  page.action("StartUnlimitedEnergy", [] {
    Injection::Need<TimersManager>().StartTimer(
        *CMS::settings()->m_timerDefinitions->GetById("pictureOfHealth"));
  });
  page.action("GiveHearts", [] {
    const auto hearts = make<RewardItemHearts>();
    hearts->m_rewardAmount = 5;
    const auto shown = Injection::Need<RewardsManager>()
                           .ApplyRewardWithRewardUIQueue(
                               ApplyRewardData({hearts}, RewardContext::Debug(), RewardReasonDebug::Debug()),
                               {},
                               FlySourceType::UI)
                           .flight;
    MergerUIRewardController::Play(shown.get());
  });
  page.action("TestSupportCurrencySpentArcade", [] {
    const auto spent = make<RewardItemSupportCurrencySpentAdjustment>();
    spent->m_currencyType = CurrencyId::LiveOpArcadePoints;
    spent->m_rewardAmount = 50;
    Injection::Need<RewardsManager>().ApplyReward(
        ApplyRewardData({spent}, RewardContext::Debug(), RewardReasonDebug::Debug()));
  });
}

}  // namespace mirrowen
