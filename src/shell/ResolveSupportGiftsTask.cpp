#include "shell/ResolveSupportGiftsTask.h"

#include "content/data/rewards/SupportGifts.h"
#include "content/framework/VeskJson.h"
#include "economy/RewardsManager.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/ModelManager.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "services/SessionTracker.h"

namespace mirrowen {

static constexpr const char* grantedKey = "GrantedSupportGifts";

static Rewards readGifts(const std::string& text) {
  SupportGiftsDto gifts;
  try {
    VeskJson::Read(gifts, text);
  } catch (const std::exception& error) {
    Log::Exception("Unable to deserialize gifts", error);
    return {};
  }
  return gifts.m_gifts;
}

void ResolveSupportGiftsTask::Enter() {
  auto* playerData = IServiceManager::Find<IPlayerDataService>();
  if (!playerData || Injection::Get<SessionTracker>()->pendingGameRefresh()) return;
  const std::string text = playerData->GetData(PlayerDataKeys::CSGiftsKey, "");
  Preferences& preferences = *Injection::Get<Preferences>();
  if (text.empty()) return;
  if (preferences.getText(grantedKey) != text) {
    const Rewards gifts = readGifts(text);
    if (gifts.empty()) return;
    Injection::Get<RewardsManager>()->ApplyReward(ApplyRewardData(gifts,
                                                                  RewardContext::Gift(),
                                                                  RewardReasonGift::CustomerSupport(),
                                                                  text,
                                                                  {},
                                                                  RewardSource::CustomerSupport));
    Injection::Get<ModelManager>()->ForceSave(false);
    preferences.setText(grantedKey, text);
    preferences.save();
  }
  clear(*playerData);
}

void ResolveSupportGiftsTask::clear(IPlayerDataService& playerData) {
  const auto clearing = playerData.ClearPlayerDataValue(PlayerDataKeys::CSGiftsKey);
  if (!clearing) return;
  clearing->OnGenericComplete(*this, [](IServiceRequest& cleared) {
    if (cleared.isSuccess()) Injection::Get<Preferences>()->remove(grantedKey);
  });
}

}  // namespace mirrowen
