#pragma once

#include <vector>

#include "economy/ApplyRewardData.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class WalletEventData;
enum class FlySourceType : int32_t;

// The one way in which the player gets anything. A grant hands each of its rewards to the room that the kind
// of reward belongs to, tells of every one, counts the grant for analytics and has the player saved.
//
// Currencies are given here. Every other room adds its kinds when the game is put together:
//
//   rewards.AddKind<RewardItemShopItem>(nullptr, [](RewardItemShopItem& item, const ApplyRewardData&,
//   WalletEventData&) {…});
//
// A reward that turns out to be impossible as it is given (the board that it names is gone) is an error in
// the log, and the others of its grant are given all the same.
class RewardsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  RewardsManager();
  void Initialize() override {}

  // Whether such a reward means anything to anybody.
  bool Knows(const RewardItem& item) const;

  // All rooms would take their rewards now.
  bool CanApply(const ApplyRewardData& data) const;
  // False when a room said beforehand that it can't take its reward: then nothing of the grant was given, and
  // it may be tried again later.
  bool ApplyReward(const ApplyRewardData& data);
  // Shows the rewards fly to where they belong from `sources`: none, one for all, or one for each. Null
  // without a HUD, and when nothing was given.
  Ref<MergerRewardUISequenceQueue> ApplyRewardWithRewardUIQueue(
      const ApplyRewardData& data,
      const std::vector<engine::SceneObject*>& sources,
      FlySourceType flySourceType);

  // `canGrant` refuses the whole grant; null for kinds that never do. T may be an interface. The kind that
  // was added first counts.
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

  std::vector<Ref<Kind>> m_kinds;
};

}  // namespace mirrowen
