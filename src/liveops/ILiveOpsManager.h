#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/InjectionContext.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/ILiveOpGoal.h"

namespace mirrowen {

class AbstractLiveOpResultDto;
class RewardItem;

// Further features of events that other rooms ask about. An event has those that its content gives it.

class ILeaderboardLiveOpFeature {
 public:
  // None before there is a leaderboard.
  virtual std::optional<int32_t> playerRank() const = 0;
  // Empty where there are none.
  virtual std::string league() const { return {}; }

 protected:
  ~ILeaderboardLiveOpFeature() = default;
};

class ICoinDonationLiveOpFeature {
 public:
  virtual int32_t donationUses() const = 0;
  // What the next exchange costs. None when there is nothing to exchange.
  virtual std::optional<int32_t> GetCostForStarDonation() const = 0;

 protected:
  ~ICoinDonationLiveOpFeature() = default;
};

class ISeasonPassLiveOpFeature {
 public:
  virtual bool hasPremiumPass() const = 0;
  virtual bool hasPremiumPassPlus() const = 0;
  // The further storage slots that come with the pass are open.
  virtual bool hasExtraStorage() const { return false; }

 protected:
  ~ISeasonPassLiveOpFeature() = default;
};

// An event whose points can lie on the board.
class IBoardPointsLiveOpFeature {
 public:
  // Whether they count for the goal that the player works on.
  virtual bool IsTargetValid(const RewardItem& points) const = 0;
  // Whether he may take them now. The event may tell him why not.
  virtual bool MayClaim(const RewardItem& points) = 0;

 protected:
  ~IBoardPointsLiveOpFeature() = default;
};

class IShopGoalListLiveOpFeature {
 public:
  virtual bool AreAllUpgradeRewardsOwned() const = 0;

 protected:
  ~IShopGoalListLiveOpFeature() = default;
};

// The live events that run now. In the meta game's context.
class ILiveOpsManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  Event<ILiveOpEvent&> onEventStarted;
  Event<ILiveOpEvent&> onEventEnded;
  // It came, changed in whatever way, or went.
  Event<ILiveOpEvent&> onEventChange;
  Event<ILiveOpEvent&> onEventPhaseChange;

  // Known from the save. Until then nobody can tell what is over.
  virtual bool areEventsLoaded() const = 0;
  // In the order in which they came.
  virtual std::vector<ILiveOpEvent*> GetLiveOpEvents() const = 0;
  // Null while no event of that family runs.
  virtual ILiveOpEvent* GetLiveOpEvent(const LiveOpEventId* eventId) const = 0;
  ILiveOpEvent* GetRunningEventByInstanceId(const std::string& instanceId) const;
  // How the event ended for the player so far, the last time last.
  virtual std::vector<Ref<AbstractLiveOpResultDto>> GetResults(const LiveOpEventId& eventId) const = 0;
  // When the event begins, or has begun, for those who have seen all of the story.
  virtual std::optional<DateTime> GetNextEndOfContentStart() const { return {}; }
  // An event has the player's attention.
  virtual bool IsProcessingEvent() const = 0;

 protected:
  ~ILiveOpsManager() = default;
};

}  // namespace mirrowen
