#pragma once

#include <optional>

#include "economy/RewardModifierManager.h"
#include "foundation/IManager.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/FeedbackCells.h"
#include "save/player/TipJarModel.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class RewardsManager;
class TipJarDefinition;

// The jar that customers tip into: one gem for each point. With enough in it the player can buy it as a
// whole. Then it rests for some days and begins again, empty. A full one that nobody buys goes to sleep for a
// while.
//
// What the jar's definition says holds for all jars; which one is out is told by the settings.
class TipJarManager final : public IManager,
                            public IRewardModifierProvider,
                            public IFeedbackCellNotifier,
                            public ITutorialProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;
  void Destroy() override;

  // An order has paid into it, or would have if there were room.
  Event<> onCollectGemsFilling, onCollectGemsFull;
  // Another jar is out; it is being paid for; it was bought; it sleeps. Whoever shows it looks again after
  // each.
  Event<> onTipJarStart, onBuyTipJarStarted, onBuyTipJarComplete, onTipJarHibernate;

  TipJarStatus status() const;
  bool IsInProgress() const;
  static const TipJarDefinition* definition();

  int32_t GetMaxGems() const;
  float GetFillPercentage() const;
  // What it pays now: only what was seen to fall in.
  int32_t GetCurrentTipJarRewardAmount() const;
  bool CanBuyTipJar() const;

  // The last part of the jar that is reached and wasn't announced yet.
  std::optional<float> GetReachedMilestone() const;
  // The player has seen it.
  void RecordMilestoneSeen(float percentage) { model().RecordAnnouncementSeen(percentage); }
  // That of the jar in the store, which announces what is reached.
  void ShowTipJarBuyPopup();
  // For testers: a jar that rests begins anew; a full one goes to sleep at once; so much lies in it, and what
  // it has reached was announced.
  void DebugSkipWaiting();
  void DebugForceHibernation();
  void DebugSetTips(int32_t amount);
  void SetPurchaseComplete();
  // It holds all that it can.
  void RegisterTipJarFull();
  // When a full jar goes to sleep: follows from when it became full.
  DateTime hibernationStartTime() const;
  // The player knows that it is full, and needn't see more tips come to nothing on this visit to the board.
  bool hasShownOverflowing = false;

  // The clock of the jar: each does what is due, and tells when that is. Nothing ends without the server's
  // time.
  void SetupTipJarStatus();
  DateTime TryEndCooldown();
  DateTime TryStartHibernation();
  DateTime TryEndHibernation();

  std::vector<RewardModifierDefinition*> GetRewardModifiers() const override;
  std::vector<TutorialDefinition*> GetTutorials() const override;
  Guid GetCellTemplate() const override;

 private:
  TipJarModel& model() const { return *m_tipJarModel; }
  void tellAnalytics(const char* context) const;
  void StartTipJar();
  void announceNewJar();
  void OnOrderPaid();
  void SetPurchaseInProgress();
  void SetPurchaseFailed();
  void hibernate();
  DateTime hibernationEndTime() const;
  void TrySetHibernationState();
  void setPresented(bool isPresented);
  void showNote();
  void dropTips(MergerRewardUISequenceQueue& sequence) const;

  TipJarModel* m_tipJarModel = nullptr;
};

// The jar as a reward pays all that is in it.
void addTipJarRewards(RewardsManager& rewards);

}  // namespace mirrowen
