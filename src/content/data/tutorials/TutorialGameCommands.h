#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/tutorials/TutorialCommands.h"

namespace mirrowen {

class LevelLayoutItem;
class LiveOpEventId;
class RewardDefinition;
class TipJarTimerDefinition;
class TutorialDefinition;
class TutorialIdentifier;

// Commands that change the game itself. All of it stays when the step ends.

// Asks for the next tutorial.
class TutorialCommandTutorial : public TutorialCommand {
 public:
  VeskItemReference<TutorialDefinition> m_nextTutorial;
  MIRROWEN_RECORD(TutorialCommandTutorial, TutorialCommand)
};

// Keeps that a tutorial was completed: the running one, unless another is named. A tutorial with such a
// command for itself is not completed by starting it, as others are.
class TutorialCommandSetTutorialCompleted : public TutorialCommand {
 public:
  VeskItemReference<TutorialIdentifier> m_tutorialToComplete;
  MIRROWEN_RECORD(TutorialCommandSetTutorialCompleted, TutorialCommand)
};

// Asks the system to allow notifications, when the player has them on.
class TutorialCommandNotificationsPermission : public TutorialCommand {
  MIRROWEN_RECORD(TutorialCommandNotificationsPermission, TutorialCommand)
};

// Switches notifications on in the settings.
class TutorialCommandNotificationsPermissionPrompt : public TutorialCommand {
  MIRROWEN_RECORD(TutorialCommandNotificationsPermissionPrompt, TutorialCommand)
};

// Gives the player what is missing; never takes anything.
class TutorialCommandEnsureCurrencyBalance : public TutorialCommand {
 public:
  CurrencyId m_currency = CurrencyId::None;
  int32_t m_balance = 0;
  MIRROWEN_RECORD(TutorialCommandEnsureCurrencyBalance, TutorialCommand)
};

class TutorialCommandSetTipJar : public TutorialCommand {
 public:
  VeskItemReference<TipJarTimerDefinition> m_tipJar;
  MIRROWEN_RECORD(TutorialCommandSetTipJar, TutorialCommand)
};

// Does nothing any more.
class TutorialCommandForceFeedTheDogReady : public TutorialCommand {
  MIRROWEN_RECORD(TutorialCommandForceFeedTheDogReady, TutorialCommand)
};

enum class AddToRewardQueueLogic : int32_t {
  DefaultBoard = 0,
  LastOpenedBoard = 1,
};

// Puts the items into the queue beside a board, each before all others, so that the last one here comes
// first.
class TutorialCommandAddToRewardQueue : public TutorialCommand {
 public:
  AddToRewardQueueLogic m_logic = AddToRewardQueueLogic::DefaultBoard;
  std::vector<Ref<LevelLayoutItem>> m_items;
  MIRROWEN_RECORD(TutorialCommandAddToRewardQueue, TutorialCommand)
};

class TutorialCommandApplyReward : public TutorialCommand {
 public:
  Ref<RewardDefinition> m_rewardToApply;
  bool m_showRewardUIFlow = true;
  MIRROWEN_RECORD(TutorialCommandApplyReward, TutorialCommand)
};

// Gives the player the cards that are missing to prestige one they have several of.
class TutorialCommandPrestigeCardTutorialPack : public TutorialCommand {
  MIRROWEN_RECORD(TutorialCommandPrestigeCardTutorialPack, TutorialCommand)
};

// Other live events keep quiet until the board closes or the tutorial ends.
class TutorialCommandRestrictLiveOpPopups : public TutorialCommand {
 public:
  std::vector<VeskItemReference<LiveOpEventId>> m_allowedLiveOps;
  MIRROWEN_RECORD(TutorialCommandRestrictLiveOpPopups, TutorialCommand)
};

class TutorialCommandMarkAllCollectionAlbumsAsSeen : public TutorialCommand {
  MIRROWEN_RECORD(TutorialCommandMarkAllCollectionAlbumsAsSeen, TutorialCommand)
};

}  // namespace mirrowen
