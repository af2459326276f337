/*
 * Turns a JSON text from the player's data into one reward and remembers it by an id in
 * PlayerModel's monetisation part. Granting, noting the id, saving and clearing the value follow
 * one another in that order. Where the clearing did not come about, a later Enter finds the id,
 * grants nothing and goes straight on to the save and the clearing.
 */
#include "shell/ResolveSupportGiftsTask.h"

#include "content/CMSService.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/framework/VeskJson.h"
#include "economy/RewardsManager.h"
#include "engine/Hash.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "services/SessionTracker.h"
#include "services/StorageServiceSaveResponse.h"

namespace mirrowen {

// Text that cannot be read is logged and gives no gifts, so Enter returns early and leaves the
// value uncleared.
static Rewards readGifts(const std::string& text) {
  SupportGiftsDto gifts;
  try {
    VeskJson::Read(gifts, text);
  } catch (const std::exception& error) {
    Log::Exception("Unable to deserialize gifts", error);
    return {};
  }
  // Some name things by their row of the content.
  CMSService::SharedRegistry().PropagateRegistry(gifts);
  return gifts.m_gifts;
}

void ResolveSupportGiftsTask::Enter() {
  // Newer content may know what had to wait for it.
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *this, 0, MetaIdleFlags::Idle, [] { Injection::Need<RewardsManager>().GiveWaitingRewards(); });
  auto* playerData = IServiceManager::Find<IPlayerDataService>();
  if (!playerData || Injection::Need<SessionTracker>().pendingGameRefresh()) return;
  const UserDataValue* sent = playerData->TryGetData(PlayerDataKeys::CSGiftsKey);
  if (!sent || sent->Value.empty()) return;
  // Support may send the same once more another day.
  const std::string gift = guidOfPath(toIsoText(sent->LastUpdated) + " " + sent->Value).toString();
  // The id is made of the time of the update and the text together: the same value met twice gives
  // the same id, the same text with another time a new one.
  MonetisationModel& given = Injection::Need<PlayerModel>().monetisation;
  if (!given.IsTransactionGranted(gift)) {
    const Rewards gifts = readGifts(sent->Value);
    if (gifts.empty()) return;
    const bool isGiven =
        Injection::Need<RewardsManager>().ApplyReward(ApplyRewardData(gifts,
                                                                      RewardContext::Gift(),
                                                                      RewardReasonGift::CustomerSupport(),
                                                                      sent->Value,
                                                                      {},
                                                                      RewardSource::CustomerSupport));
    if (!isGiven) return;  // the next start tries again
    // Noted before the save below, so that the reward and its id go into the same save.
    given.AddGrantedTransaction(gift);
  }
  Injection::Need<ModelManager>().ForceSave(false)->OnComplete(
      *this, [playerData](const StorageServiceSaveResponse& saved) {
        if (saved.AllRequestsSuccess()) playerData->ClearPlayerDataValue(PlayerDataKeys::CSGiftsKey);
      });
}

}  // namespace mirrowen
