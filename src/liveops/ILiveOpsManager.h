#pragma once

#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/Time.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class AbstractLiveOpResultDto;
class LiveOpEventId;
class RewardItem;

// The parts of an event that other rooms ask about. An event has those that its content gives it.

// A list of goals, or another measure of how far the player has come.
class ILiveOpFeatureGoalProvider {
 public:
  // The place of the goal that the player works on; none where a feature has no such goal.
  virtual std::optional<int32_t> activeGoalIndex() const = 0;
  // 1 when everything is reached.
  virtual float GetTotalProgress() const = 0;

 protected:
  ~ILiveOpFeatureGoalProvider() = default;
};

class ILeaderboardLiveOpFeature {
 public:
  // None before there is a leaderboard.
  virtual std::optional<int32_t> playerRank() const = 0;

 protected:
  ~ILeaderboardLiveOpFeature() = default;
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
  // Whether the player may take them now. The event may tell him why not.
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

// An event that runs, from its foreshadowing to the end of its last phase. Dates are UTC.
class ILiveOpEvent {
 public:
  virtual DateTime GetStartDate() const = 0;
  virtual DateTime GetEndDate() const = 0;
  virtual bool isForeshadowing() const = 0;
  // Tells this run of the event from all others. Board items of an event belong to a run.
  virtual std::string instanceId() const { return {}; }

  // The first of the event's features that is a T, or null.
  template <class T>
  T* TryGetFeatureProcessor() const {
    return static_cast<T*>(findFeature(typeid(T)));
  }

 protected:
  ~ILiveOpEvent() = default;
  // The feature as a pointer to that very interface.
  virtual void* findFeature(const std::type_info& interface) const = 0;
};

// In the meta game's context.
class ILiveOpsManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Null while the event does not run.
  virtual ILiveOpEvent* GetLiveOpEvent(const LiveOpEventId* eventId) const = 0;
  // How the event ended for the player so far, the last time last.
  virtual std::vector<Ref<AbstractLiveOpResultDto>> GetResults(const LiveOpEventId& eventId) const = 0;

 protected:
  ~ILiveOpsManager() = default;
};

}  // namespace mirrowen
