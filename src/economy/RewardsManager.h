#pragma once

#include <vector>

#include "economy/ApplyRewardData.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class WalletEventData;
enum class FlySourceType : int32_t;

// What has become of a grant.
struct GivenRewards {
  bool isGiven = false;                     // or else it may be tried again
  Ref<MergerRewardUISequenceQueue> flight;  // null without a HUD, and when nothing is to be seen
};

// The one way in which the player gets anything. A grant hands each of its rewards to the room that the kind
// of reward belongs to, tells of every one, counts the grant for analytics and has the player saved.
//
// Currencies are given here. Every other room adds its kinds when the game is put together:
//
//   rewards.AddKind<RewardItemShopItem>(nullptr, [](RewardItemShopItem& item, const ApplyRewardData&,
//   WalletEventData&) {…});
//
// A reward that turns out to be impossible as it is given (the board that it names is gone) is an error in
// the log, and the others of its grant are given all the same. One that nobody can take at this moment, such
// as the pass of a season that is over or a pack of cards that only newer content knows, waits in the save
// for its day.
class RewardsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  RewardsManager();
  void Initialize() override {}

  // Whether such a reward means anything to anybody.
  bool Knows(const RewardItem& item) const;

  // All rooms would take their rewards now. Who takes a price asks first: what was paid for comes as a whole.
  bool CanApply(const ApplyRewardData& data) const;
  // False when an error kept all of it from the player: it may be tried again.
  bool ApplyReward(const ApplyRewardData& data);
  // Lets the player see what was given fly to where it belongs, from `sources`: none, one for all, or one for
  // each. Whoever asked for the flight plays it when it suits. `others` are only seen with them, as they are
  // given elsewhere.
  GivenRewards ApplyRewardWithRewardUIQueue(const ApplyRewardData& data,
                                            const std::vector<engine::SceneObject*>& sources,
                                            FlySourceType flySourceType,
                                            const Rewards& others = {});
  // What had to wait, as far as its day has come.
  void GiveWaitingRewards();

  // `canGrant` lets a reward wait; null for kinds that never do. T may be an interface. The kind that was
  // added first counts.
  template <class T>
  void AddKind(bool (*canGrant)(const T&, const ApplyRewardData&),
               void (*grant)(T&, const ApplyRewardData&, WalletEventData&)) {
    struct KindOf final : Kind {
      bool matches(const RewardItem& item) const override { return dynamic_cast<const T*>(&item); }
      bool canGrant(const RewardItem& item, const ApplyRewardData& data) const override {
        return !m_canGrant || m_canGrant(dynamic_cast<const T&>(item), data);
      }
      void grant(RewardItem& item, const ApplyRewardData& data, WalletEventData& wallet) const override {
        m_grant(dynamic_cast<T&>(item), data, wallet);
      }
      bool (*m_canGrant)(const T&, const ApplyRewardData&);
      void (*m_grant)(T&, const ApplyRewardData&, WalletEventData&);
    };
    const Ref<KindOf> kind = make<KindOf>();
    kind->m_canGrant = canGrant;
    kind->m_grant = grant;
    m_kinds.push_back(kind);
  }

 private:
  struct Kind : Object {
    virtual bool matches(const RewardItem& item) const = 0;
    virtual bool canGrant(const RewardItem& item, const ApplyRewardData& data) const = 0;
    virtual void grant(RewardItem& item, const ApplyRewardData& data, WalletEventData& wallet) const = 0;
  };

  const Kind* findKind(const RewardItem& item) const;
  bool canApply(const Ref<RewardItem>& item, const ApplyRewardData& data) const;

  std::vector<Ref<Kind>> m_kinds;
};

}  // namespace mirrowen
