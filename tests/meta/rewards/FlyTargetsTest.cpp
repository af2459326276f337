/*
 * Registers several fly targets for one event or one currency and asks which of them is handed
 * out. The latest one is preferred, and earlier ones stay registered as a fallback for when it is
 * destroyed or out of sight.
 */
#include <gtest/gtest.h>

#include "engine/World.h"
#include "meta/rewards/RewardSettingsController.h"

namespace mirrowen {
namespace {

TEST(FlyTargetsTest, WhatIsGoneCatchesNothing) {
  const auto world = make<World>();
  const auto targets = make<RewardSettingsController>();
  const Guid event = Guid::unique();
  SceneObject &counter = world->root().createChild("counter"), &popup = world->root().createChild("popup");
  targets->SetLiveOpFlyTarget(event, counter.add<GenericFlyTargetComponent>());
  targets->SetLiveOpFlyTarget(event, popup.add<GenericFlyTargetComponent>());
  EXPECT_EQ(&targets->GetLiveOpFlyTargetForLiveOpId(event)->GetTarget(), &popup);
  popup.destroy();
  EXPECT_EQ(&targets->GetLiveOpFlyTargetForLiveOpId(event)->GetTarget(), &counter);
  counter.destroy();
  // With both objects destroyed the lookup gives an empty result, which callers have to expect.
  EXPECT_FALSE(targets->GetLiveOpFlyTargetForLiveOpId(event));
}

TEST(FlyTargetsTest, FlightsPreferWhatIsSeen) {
  struct Counter final : Object, IFlyTarget {
    // The test compares only pointers, so a call to this would be a mistake and throws.
    SceneObject& GetTarget() override { throw "Nothing flies in this test."; }
    bool isInSight() override { return isSeen; }
    bool isSeen = true;
  };
  const auto targets = make<RewardSettingsController>();
  const auto note = make<Counter>(), card = make<Counter>();
  for (const auto& target : {note, card}) targets->SetCurrencyFlyTarget(CurrencyId::Stars, *target);
  const auto caught = [&] { return targets->GetCurrencyFlyTargetForCurrencyId(CurrencyId::Stars); };
  EXPECT_EQ(caught(), card.get());
  card->isSeen = false;
  EXPECT_EQ(caught(), note.get());
  targets->RemoveCurrencyFlyTarget(CurrencyId::Stars, *note);
  // Being in sight is a preference and no condition: the hidden card is still returned once
  // nothing else is left.
  EXPECT_EQ(caught(), card.get());
}

}  // namespace
}  // namespace mirrowen
