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
  EXPECT_FALSE(targets->GetLiveOpFlyTargetForLiveOpId(event));
}

}  // namespace
}  // namespace mirrowen
