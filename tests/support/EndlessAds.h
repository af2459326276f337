/*
 * Stands in for the ad service without any network. ShowRewardedAd() leaves its request open in
 * shown until the test settles it with end(), and ads count as ready from InitialiseSdk() on.
 */
#pragma once

#include "services/IAdvertisingService.h"
#include "services/ServiceRequest.h"

namespace mirrowen {

// There is always one more ad, and it ends as the test says.
class EndlessAds final : public Object, public IAdvertisingService {
 public:
  void InitialiseSdk() override { isReady = true; }
  bool IsInitialized() const override { return isReady; }
  void DisplayDebugger() override {}
  void InitialiseRewardedAds() override {}
  void LoadRewardedAd() override {}
  std::string GetMostRecentLoadedAdNetwork() const override { return {}; }
  std::string GetMostRecentLoadedAdCreativeId() const override { return {}; }
  bool IsRewardedAdReady() const override { return isReady; }
  bool HasAdTrackingPermissionsSet() const override { return hasAsked; }
  Async<> RequestAdTrackingPermission() override {
    hasAsked = true;
    co_return;
  }
  Request<MoravelAdInfoAndEndState> ShowRewardedAd(const Ref<Object>&) override {
    // Replaces the request before it, so end() reaches only the latest ad.
    shown = make<ServiceRequest<MoravelAdInfoAndEndState>>();
    return shown;
  }
  // Needs an ad that has been asked for, as shown is empty until then.
  void end(RewardedAdEndState state) {
    shown->RaiseSuccess({.endState = state, .networkName = {}, .creativeName = {}});
  }

  bool isReady = false, hasAsked = false;
  Request<MoravelAdInfoAndEndState> shown;
};

}  // namespace mirrowen
