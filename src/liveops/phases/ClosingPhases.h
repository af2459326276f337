#pragma once

#include "content/data/rewards/RewardItem.h"
#include "liveops/AbstractLiveOpPhase.h"

namespace mirrowen {

class LastChancePurchasePhaseDefinition;

// Phases that some events have between being played and being over.

// What all players reached together is still being counted.
class CommunityResultPendingLiveOpPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::CommunityResultPending; }
  bool CanCompleteAutomatically() const override { return isResultFinal(); }

 protected:
  void OnActivate(bool hasJustStarted) override;
  void DefaultUpdateActions() override;
  const RecordType& dtoType() const override;

 private:
  bool isResultFinal() const;
};

// The event's shop stays open for a while, for what the player has left. It closes early once there is
// nothing he could buy.
class SpendBufferLiveOpPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::SpendBuffer; }

 protected:
  DateTime CalculateEndDate() const override;
  void OnActivate(bool hasJustStarted) override;
  void OnDeactivate() override;
  void DefaultUpdateActions() override;
  void OnUpdate() override;
  const RecordType& dtoType() const override;

 private:
  bool canBuy() const;
};

// A new place in town, and the scene that shows it.
class UnlockNewMapAreaPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::UnlockNewMapArea; }
  bool CanStartEvent() const override { return true; }
  bool CanCompleteAutomatically() const override { return false; }
  bool CanShowEntrypoint() const override { return false; }

 protected:
  void DefaultUpdateActions() override;
  const RecordType& dtoType() const override;
};

// Offers the season's pass once more to those who came far without it, with all that it would bring them now.
class LastChancePurchaseLiveOpsPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::None; }
  bool CanCompleteAutomatically() const override { return false; }
  bool CanShowEntrypoint() const override { return false; }

  const LastChancePurchasePhaseDefinition& content() const;
  // The other side of all tiers that were reached.
  Rewards GetRewards() const;

 protected:
  void OnActivate(bool hasJustStarted) override;
  void DefaultUpdateActions() override;
  const RecordType& dtoType() const override;

 private:
  bool hasOffer() const;
};

}  // namespace mirrowen
