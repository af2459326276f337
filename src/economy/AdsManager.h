#pragma once

#include <array>
#include <functional>

#include "content/data/ads/AdsDatabase.h"
#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "services/AnalyticsEvents.h"
#include "services/IAdvertisingService.h"

namespace mirrowen {

// What an ad can be watched for on the board of that type.
class RewardedAdBoardTypeHelper {
 public:
  static RewardedAdType GetBubbleRewardedAdTypeFromBoardType(BoardType board);
  static RewardedAdType GetGeneratorRewardedAdTypeFromBoardType(BoardType board);
};

// What analytics are to know of an ad besides its type.
struct AdSubject {
  std::string source;  // where the player found it
  // The item that it is for, on its path; empty for none. Levels count from 0.
  std::string path;
  int32_t level = 0;
};

// Ads that players watch for a reward, where they want to. Content says what they can be watched for, how
// often a day, and how long it is until the next one. Whoever shows an ad grants its reward:
//
//   if (ads->CanShowAd(type)) ads->ShowAd(type, [](RewardedAdEndState end) {
//     if (end == RewardedAdEndState::RewardGiven) …
//   }, {.source = "energy"});
class AdsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  // One is loaded, and may be watched for this now.
  bool CanShowAd(RewardedAdType type) const;
  // Shows what offers one while that may be watched. It stays in its place, switched off, until the next ad
  // has loaded: nothing moves below a finger. Whether there is one.
  bool ShowOffer(const Weak<SceneObject>& offer, RewardedAdType type, bool isOpen) const;
  // Those that content counts under that placement; of the shop for null. Count when there are none.
  RewardedAdType GetAdTypeForDefinition(const AdPlacementDefinition* placement) const;
  // The same in place of a payment: content lets ads spare the player small ones only.
  bool CanPayWithAd(RewardedAdType type, int32_t price) const;
  // Calls back once, with what became of it. Nothing happens while another one is shown.
  void ShowAd(RewardedAdType type, std::function<void(RewardedAdEndState)> done, AdSubject subject = {});
  // The player sees that there is one. Analytics hear of all that together, once a minute.
  void NoteOffer(RewardedAdType type, const AdSubject& subject = {});
  // An ad could not be shown. Whoever offers some takes that back, whatever else is said to be ready.
  Event<> onAdFailed;
  // For testers: nothing was watched today.
  void DebugResetAllAds();
  bool HasAdShown() const { return m_showAdRequest && !m_showAdRequest->isComplete(); }

  // How content offers it now, or null. Boards without ads of their own have those of the main board.
  template <class T = AdPlacementConfig>
  const T* GetAdPlacementConfig(RewardedAdType type) const {
    return dynamic_cast<const T*>(findConfig(type));
  }

 private:
  const AdPlacementConfig* findConfig(RewardedAdType type) const;
  bool canShow(RewardedAdType type, const AdPlacementConfig* config) const;
  bool mayBeWatched(RewardedAdType type, const AdPlacementConfig* config) const;
  // Also remembers the cycle, for when the server's time is not known for a while.
  int32_t currentCycle(RewardedAdType type, const AdPlacementDefinition& placement) const;
  Async<> show(RewardedAdType type, std::function<void(RewardedAdEndState)> done, AdSubject subject);
  void tellOffers();
  void registerAdWatch(RewardedAdType type);

  mutable std::array<int32_t, size_t(RewardedAdType::Count)> m_cycles;
  Weak<ServiceRequest<MoravelAdInfoAndEndState>> m_showAdRequest;  // the service's, while it shows the ad
  bool m_isAskingPermission = false;
  Ref<Object> m_poll = make<Object>();
  AdOfferedDiff m_adOfferedDiff;
  int32_t m_secondsSinceOffersWereTold = 0;
};

}  // namespace mirrowen
