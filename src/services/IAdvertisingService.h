#pragma once

#include <string>

#include "services/ServiceRequest.h"

namespace mirrowen {

enum class RewardedAdEndState : int32_t {
  CannotShowAd = 0,
  FailedToDisplay = 1,
  Clicked = 2,
  Dismissed = 3,
  RewardGiven = 4,
};

struct MoravelAdInfoAndEndState {
  RewardedAdEndState endState = RewardedAdEndState::CannotShowAd;
  std::string networkName;
  std::string creativeName;
  double revenue = -1;  // in US dollars
};

// Ads that players watch for a reward. One at a time is loaded ahead.
class IAdvertisingService {
 public:
  // Loads the first ad as well.
  virtual void InitialiseSdk() = 0;
  virtual bool IsInitialized() const = 0;
  virtual void DisplayDebugger() = 0;
  virtual void InitialiseRewardedAds() = 0;
  virtual void LoadRewardedAd() = 0;
  virtual std::string GetMostRecentLoadedAdNetwork() const = 0;
  virtual std::string GetMostRecentLoadedAdCreativeId() const = 0;
  virtual bool IsRewardedAdReady() const = 0;
  virtual bool HasAdTrackingPermissionsSet() const = 0;
  virtual Async<> RequestAdTrackingPermission() = 0;
  // Null while another one is shown. `data` comes back with the request.
  virtual Request<MoravelAdInfoAndEndState> ShowRewardedAd(const Ref<Object>& data) = 0;

 protected:
  ~IAdvertisingService() = default;
};

}  // namespace mirrowen
