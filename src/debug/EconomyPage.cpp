#include "content/CMSService.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/shared/ContentDatabase.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardsPopupController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// How a bundle of rewards is unpacked.
static void showRewards(const Rewards& rewards) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<RewardsPopupController>(
      assetGuid(CMS::settings()->m_metaModule->m_rewardsPopup), [rewards](RewardsPopupController& popup) {
        popup.SetDay(1);
        popup.SetReward(rewards);
      });
}

template <class Row>
static std::vector<std::string> idsOf(const VeskTable<Row>& table) {
  std::vector<std::string> ids;
  for (const Row& row : table) ids.push_back(row.id());
  return ids;
}

static void writeRewards(DebugPage& page) {
  const ContentDatabase& content = *CMS::content();
  page.choice("ShowRewards", "", idsOf(*content.m_rewards), [&content](const std::string& id) {
    if (const RewardDefinition* bundle = content.m_rewards->GetById(id)) showRewards(bundle->m_rewardItems);
  });
  page.choice("ShowAreaAsReward", "", idsOf(*CMS::map()->m_mapAreas), [](const std::string& id) {
    const auto reward = make<RewardMapArea>();
    reward->m_area.setValue(CMS::map()->m_mapAreas->GetById(id));
    showRewards({reward});
  });
}

static int64_t stepOf(CurrencyId currency) {
  switch (currency) {
    case CurrencyId::Gems:
      return 100;
    case CurrencyId::Stars:
    case CurrencyId::LiveOpCustomerClashPoints:
      return 50;
    case CurrencyId::Coins:
    case CurrencyId::Energy:
    case CurrencyId::ArcadeEnergy:
    case CurrencyId::ToyshopEnergy:
    case CurrencyId::Experience:
    case CurrencyId::LiveOpArcadePoints:
    case CurrencyId::Hearts:
    case CurrencyId::TipJarPoints:
      return 10;
    default:
      return 0;
  }
}

void economyPage(DebugPage& page) {
  auto* currencies = Injection::Get<CurrencyManager>();
  if (!currencies) return;
  for (const Ref<CurrencyStat>& stat : currencies->GetCurrencies()) {
    page.number(
        CurrencyName::InCode(stat->id),
        int64_t(stat->GetValue()),
        // A tip jar takes no more than it has room for.
        [stat](int64_t amount) { stat->SetValue(float(amount), stat->id != CurrencyId::TipJarPoints); },
        stepOf(stat->id));
  }
  writeRewards(page);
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
