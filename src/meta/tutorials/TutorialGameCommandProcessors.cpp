/*
 * Registers what the game-side tutorial commands do. addGameCommands ties each command type to a
 * handler, which gets the command's data and the running tutorial's state, acts at once and
 * returns null. Managers are looked up when a handler runs, so registering needs none of them. The
 * longer handlers pass their work to the free functions above them.
 */
#include "board/BoardRewards.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/TipJarTimerDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/IRewardPresenter.h"
#include "meta/collection/CardLessons.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackOpening.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "meta/tutorials/TutorialCommandKinds.h"
#include "meta/tutorials/TutorialManager.h"

namespace mirrowen {
namespace {

// An identifier given by the command wins, and without one the running lesson's own is taken. If
// the definition is no TutorialDefinition, or has no identifier, nothing is marked and the error
// is logged.
void complete(const TutorialIdentifier* learnt, const TutorialState& tutorial) {
  const auto* lesson = dynamic_cast<const TutorialDefinition*>(&tutorial.definition());
  if (!learnt && lesson) learnt = lesson->m_identifier.value();
  if (learnt) return Injection::Need<ITutorialManager>().SetTutorialCompleted(CmsId(*learnt));
  Log::Error(
      "This tutorial could not be marked as completed because it is not derived from a TutorialDefinition: " +
      tutorial.id());
}

// Never takes anything.
void ensure(CurrencyId currency, int32_t balance) {
  CurrencyStat* stat = Injection::Need<CurrencyManager>().GetCurrency(currency);
  // Only raises the balance: with 30 held and 50 asked for it becomes 50, with 80 held it stays
  // 80. A currency without a stat is skipped.
  if (stat && stat->GetValue() < float(balance)) stat->SetValue(float(balance), false);
}

// Each goes before the one before it.
void giveItems(const TutorialCommandAddToRewardQueue& command) {
  auto& boards = Injection::Need<MultipleBoardsManager>();
  // The default board also serves when no board is current, whatever logic the command names.
  const bool isMain = command.m_logic == AddToRewardQueueLogic::DefaultBoard || !boards.currentBoard();
  const BoardManager* board = isMain ? boards.defaultBoardManager() : boards.currentBoard();
  if (!board || !board->itemQueue()) return Log::Error("There is no board for the items of a lesson");
  // Lives until the function returns, so it spans every AddQueuedReward in the loop.
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  for (const Ref<LevelLayoutItem>& item : command.m_items) {
    const GameEntityDefinition* given = item ? item->GetGameEntityDefinition() : nullptr;
    const auto* ofEvent = given ? given->GetComponentDefinition<LiveOpItemComponent::Definition>() : nullptr;
    // This only reports. The item is still queued below.
    if (ofEvent && !RunningEvent(ofEvent->m_liveOpId.value()))
      Log::Error("Trying to add a liveop item, but we could not resolve the liveop that it belongs to!");
    const auto reward = make<RewardItemGameEntity>();
    // Each item gets a reward of its own, so a list of three makes three separate calls to the
    // queue.
    reward->m_items = {item};
    board->itemQueue()->AddQueuedReward(*reward);
  }
}

void reward(const TutorialCommandApplyReward& command, const TutorialState& tutorial) {
  if (!command.m_rewardToApply) return;
  auto& rewards = Injection::Need<RewardsManager>();
  const ApplyRewardData gift(
      *command.m_rewardToApply, RewardContext::Free(), RewardReasonFree::Tutorial(), tutorial.id());
  // Without the UI flow the reward is applied and nothing is played. With it, the result may hold
  // no flight, and then the presenter isn't needed.
  if (!command.m_showRewardUIFlow) return void(rewards.ApplyReward(gift));
  if (const auto flight = rewards.ApplyRewardWithRewardUIQueue(gift, {}, FlySourceType::Core).flight)
    Injection::Need<IRewardPresenter>().Play(flight);
}

}  // namespace

void addGameCommands(TutorialCommandKinds& kinds) {
  kinds.Add<TutorialCommandTutorial>([](const auto& command, TutorialState&) {
    auto& lessons = Injection::Need<TutorialManager>();
    TutorialDefinition* next = command.m_nextTutorial.value();
    const TutorialIdentifier* id = next ? next->m_identifier.value() : nullptr;
    // A next lesson that is already completed isn't asked for. One without an identifier can't be
    // looked up, so it is requested regardless.
    if (next && !(id && lessons.IsTutorialCompleted(CmsId(*id)))) lessons.RequestTutorial(*next);
    return nullptr;
  });
  kinds.Add<TutorialCommandSetTutorialCompleted>([](const auto& command, TutorialState& tutorial) {
    // An empty reference arrives as null, which makes complete fall back on the running lesson.
    complete(command.m_tutorialToComplete.value(), tutorial);
    return nullptr;
  });
  kinds.Add<TutorialCommandRestrictLiveOpPopups>([](const auto& command, TutorialState&) {
    Injection::Need<TutorialManager>().SetBlockingLiveOps(ExtractValues(command.m_allowedLiveOps));
    return nullptr;
  });
  kinds.Add<TutorialCommandEnsureCurrencyBalance>([](const auto& command, TutorialState&) {
    ensure(command.m_currency, command.m_balance);
    return nullptr;
  });
  kinds.Add<TutorialCommandAddToRewardQueue>([](const auto& command, TutorialState&) {
    giveItems(command);
    return nullptr;
  });
  kinds.Add<TutorialCommandApplyReward>([](const auto& command, TutorialState& tutorial) {
    reward(command, tutorial);
    return nullptr;
  });
  kinds.Add<TutorialCommandSetTipJar>([](const auto& command, TutorialState&) {
    // A command that names no jar starts no timer.
    if (TipJarTimerDefinition* jar = command.m_tipJar.value())
      Injection::Need<TimersManager>().StartTimer(*jar);
    return nullptr;
  });
  kinds.Add<TutorialCommandMarkAllCollectionAlbumsAsSeen>([](const auto&, TutorialState&) {
    Injection::Need<CollectionManager>().AcknowledgeAllRoomsUnlock();
    return nullptr;
  });
  kinds.Add<TutorialCommandPrestigeCardTutorialPack>([](const auto&, TutorialState& tutorial) {
    // The pack has to be given before the opening starts, so that there is something to open.
    CardLessons::GivePrestigePack(tutorial.id());
    make<OpenPacksQueueItem>()->Start();
    return nullptr;
  });
  kinds.Add<TutorialCommandNotificationsPermission>([](const auto&, TutorialState&) {
    // 1 is what the prompt command below stores under the same key. With any other value no
    // permission is requested.
    if (Injection::Need<Preferences>().getInt(MetaSettingsPopup::s_notifPrefsKey) == 1)
      Injection::Need<LocalNotificationManager>().RequestPermission();
    return nullptr;
  });
  kinds.Add<TutorialCommandNotificationsPermissionPrompt>([](const auto&, TutorialState&) {
    auto& preferences = Injection::Need<Preferences>();
    // Sets the mark that TutorialCommandNotificationsPermission checks, so this command has to run
    // before that one, unless the key was set elsewhere. Saving right after it writes the mark out
    // without waiting for another save.
    preferences.setInt(MetaSettingsPopup::s_notifPrefsKey, 1);
    preferences.save();
    return nullptr;
  });
  kinds.Add<TutorialCommandForceFeedTheDogReady>([](const auto&, TutorialState& tutorial) {
    // Changes nothing in the game. A lesson that still uses the command only leaves its id in the
    // error log.
    Log::Error("TutorialCommandForceFeedTheDogReadyProcessor is Deprecated: " + tutorial.id());
    return nullptr;
  });
}

}  // namespace mirrowen
