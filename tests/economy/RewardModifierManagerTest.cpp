/*
 * Tests that the rewards of orders follow the modifiers in force. The manager takes modifiers from
 * one provider and reward containers from another, and writes the changed rewards back into each
 * container that a modifier applies to. It does so on activation and again whenever a provider
 * raises its event, so a change that isn't announced by raise() has no promised effect.
 */
#include <gtest/gtest.h>

#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/settings/RewardConversions.h"
#include "content/data/settings/RewardModifiers.h"
#include "economy/RewardModifierManager.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {
namespace {

// Pays 10 coins by itself and keeps what the manager writes over that. An empty overwrite means
// that no modifier applies.
struct Order final : IRewardContainer {
  explicit Order(RewardSource source) : source(source) {}
  RewardSource GetRewardSource() const override { return source; }
  Rewards GetRawRewards() const override { return {CreateCurrencyReward(CurrencyId::Coins, 10)}; }
  void SetOverwriteRewards(Rewards rewards) override { overwrite = std::move(rewards); }
  const RewardSource source;
  Rewards overwrite;
};

// Only hands out its containers and has no rewards of its own, so writing rewards to it fails the
// test. The pointers are not owned: the orders must live as long as the manager may reach them.
struct Orders final : Object, IRewardContainerProvider {
  RewardSource GetRewardSource() const override { return RewardSource::Inherit; }
  Rewards GetRawRewards() const override { return {}; }
  void SetOverwriteRewards(Rewards) override { ADD_FAILURE(); }
  std::vector<IRewardContainer*> GetRewardContainers() const override { return orders; }
  std::vector<IRewardContainer*> orders;
};

struct Festival final : Object, IRewardModifierProvider {
  // Once the modifier is reset, the list still has one entry, which is null. The manager has to
  // cope with that.
  std::vector<RewardModifierDefinition*> GetRewardModifiers() const override { return {modifier.get()}; }
  Ref<RewardModifierDefinition> modifier;
};

TEST(RewardModifierManagerTest, KeepsWhatOrdersPayUpToDate) {
  const auto tip = make<CurrencyConstantConversion>();
  tip->m_currency = CurrencyId::Gems;
  const auto festival = make<Festival>();
  festival->modifier = make<RewardModifierDefinition>();
  festival->modifier->m_modifierType = RewardModifierType::SingleAddition;
  festival->modifier->m_rewardSource = RewardSource::ProceduralCustomer;
  festival->modifier->m_conversion = tip;

  Order usual(RewardSource::ProceduralCustomer), story(RewardSource::StoryCustomer);
  const auto orders = make<Orders>();
  orders->orders = {&usual, &story};

  RandomNumberGenerator random(1);
  const auto manager = make<RewardModifierManager>(random);
  manager->RegisterRewardModifierProvider(*festival);
  // Registering the same provider twice must not count its modifier twice. The usual order ends up
  // with two rewards, the 10 coins and one tip in gems, and not with three.
  manager->RegisterRewardModifierProvider(*festival);
  manager->RegisterRewardContainerProvider(*orders);
  manager->Activate();
  EXPECT_EQ(usual.overwrite.size(), 2u);
  // The modifier is meant for another reward source, so this order isn't touched.
  EXPECT_EQ(story.overwrite.size(), 0u);
  EXPECT_EQ(festival->modifier->RewardModifierOwner, festival.get());

  Order late(RewardSource::ProceduralCustomer);
  // An order that arrives later is not in the provider's list here, only in the event, and gets
  // its tip all the same.
  orders->onNewRewardContainersAdded.raise({&late});
  EXPECT_EQ(late.overwrite.size(), 2u);

  // With AllRewards the story order falls under the modifier too, once the change is raised.
  festival->modifier->m_rewardSource = RewardSource::AllRewards;
  festival->onModifiersChanged.raise();
  EXPECT_EQ(story.overwrite.size(), 2u);
  // When the modifier goes, the overwritten rewards have to be cleared, or the orders would keep
  // paying the tip.
  festival->modifier.reset();
  festival->onModifiersChanged.raise();
  EXPECT_EQ(usual.overwrite.size() + story.overwrite.size(), 0u);

  manager->Deactivate();
  orders->onNewRewardContainersAdded.raise({&story});
  EXPECT_EQ(story.overwrite.size(), 0u);
}

}  // namespace
}  // namespace mirrowen
