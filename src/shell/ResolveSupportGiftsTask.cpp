#include "shell/ResolveSupportGiftsTask.h"

#include "content/data/rewards/SupportGifts.h"
#include "content/framework/VeskJson.h"
#include "economy/RewardsManager.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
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
  const UserDataValue* sent = playerData->TryGetData(PlayerDataKeys::CSGiftsKey);
  if (!sent || sent->Value.empty()) return;
  // Support may send the same once more another day.
  const std::string text = sent->Value, sending = toIsoText(sent->LastUpdated) + " " + text;
  Preferences& preferences = *Injection::Get<Preferences>();
  if (preferences.getText(grantedKey) != sending) {
    const Rewards gifts = readGifts(text);
    if (gifts.empty()) return;
    Injection::Get<RewardsManager>()->ApplyReward(ApplyRewardData(gifts,
                                                                  RewardContext::Gift(),
                                                                  RewardReasonGift::CustomerSupport(),
                                                                  text,
                                                                  {},
                                                                  RewardSource::CustomerSupport));
    Injection::Get<ModelManager>()->ForceSave(false);
    preferences.setText(grantedKey, sending);
    preferences.save();
  }
  playerData->ClearPlayerDataValue(PlayerDataKeys::CSGiftsKey);
}

}  // namespace mirrowen
