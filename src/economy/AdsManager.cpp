/*
 * Decides which rewarded ads may be watched now, shows them through the advertising service and
 * records those that were watched. The content's type maps give the placement for an ad type, and
 * the player's record of earlier watches is held against its limits. Showing runs from ShowAd
 * through the coroutine show() to registerAdWatch, with analytics told at the start and the end;
 * m_showAdRequest and m_isAskingPermission keep a second ad from starting meanwhile. Initialize()
 * has to come first, as it gives m_cycles its starting values. Offers seen by the player gather in
 * m_adOfferedDiff until the next poll sends them.
 */
#include "economy/AdsManager.h"

#include <algorithm>
#include <charconv>

#include "content/CMSService.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "economy/AdEvents.h"
#include "economy/CurrencyName.h"
#include "economy/TimersManager.h"
#include "engine/EnumNames.h"
#include "engine/Preferences.h"
#include "engine/canvas/Button.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelStringUtil.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/AdsSaveRecords.h"
#include "services/FocusManager.h"
#include "services/IServiceManager.h"
#include "services/MomentScope.h"
#include "services/PlayerTraitKeys.h"
#include "state/DailyUtil.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

// What an ad can be watched for on any board, and which ad that is on the boards of each type.
static constexpr struct {
  // The main type is the key of a row. Both lookups below read this table, so a new row takes
  // effect in both directions; a type without a row, such as StoreItem, passes through them
  // unchanged.
  RewardedAdType main, toyshop, arcade;
} boardAds[] = {
    {RewardedAdType::MainEnergy, RewardedAdType::ToyshopEnergy, RewardedAdType::ArcadeEnergy},
    {RewardedAdType::MainEnergyDiscount,
     RewardedAdType::ToyshopEnergyDiscount,
     RewardedAdType::ArcadeEnergyDiscount},
    {RewardedAdType::MainBubble, RewardedAdType::ToyshopBubble, RewardedAdType::ArcadeBubble},
    {RewardedAdType::MainGenerator, RewardedAdType::ToyshopGenerator, RewardedAdType::ArcadeGenerator},
    {RewardedAdType::MainBoardItemShopRefresh,
     RewardedAdType::ToyshopBoardItemShopRefresh,
     RewardedAdType::ArcadeBoardItemShopRefresh},
};

// The others are the same everywhere.
static RewardedAdType onBoard(RewardedAdType main, BoardType board) {
  // Expects a main type. ToyshopBubble matches no row here and would come back as it is, whatever
  // the board.
  for (const auto& ads : boardAds) {
    if (ads.main == main)
      return board == BoardType::Toyshop ? ads.toyshop : board == BoardType::Arcade ? ads.arcade : main;
  }
  return main;
}

// The way back: ArcadeBubble gives MainBubble, and a main type gives itself. findConfig relies on
// the latter to end its recursion.
static RewardedAdType mainBoardEquivalent(RewardedAdType type) {
  for (const auto& ads : boardAds) {
    if (type == ads.toyshop || type == ads.arcade) return ads.main;
  }
  return type;
}

RewardedAdType RewardedAdBoardTypeHelper::GetBubbleRewardedAdTypeFromBoardType(BoardType board) {
  return onBoard(RewardedAdType::MainBubble, board);
}

RewardedAdType RewardedAdBoardTypeHelper::GetGeneratorRewardedAdTypeFromBoardType(BoardType board) {
  return onBoard(RewardedAdType::MainGenerator, board);
}

void AdsManager::Initialize() {
  // -1 stands for no cycle seen yet. currentCycle takes the larger value, so the first computed
  // cycle from 0 upwards replaces it.
  m_cycles.fill(-1);
  auto* service = IServiceManager::Find<IAdvertisingService>();
  const AdsConfig* config = CMS::ads() ? CMS::ads()->m_adsConfig.get() : nullptr;
  // Bound to m_poll and not to the manager, because stopListening() below ends the manager's own
  // listening while the poll has to go on. It is added before the return, so offers are reported
  // even without a service or a config.
  Injection::Need<TimersManager>().onTick.add(*m_poll, [this] { tellOffers(); });
  if (!service || !config) return;
  // The first moments belong to the town.
  Injection::Need<TimersManager>().onTick.add(
      *this, [this, service, config = Ref(config), left = config->m_adServiceInitialiseDelay]() mutable {
        // Counts ticks: with a delay of 3 the first two leave 2 and 1 and return, the third goes
        // on. While the feature is off the count keeps falling and the feature is asked about
        // again on each tick, so the start is put off, not given up.
        if (--left > 0 || !FeatureModel::IsFeatureActive(GameFeature::Ads_AllAds)) return;
        // Makes this a single start; otherwise the service would be initialised again on each
        // later tick.
        stopListening();
        Log::Message("MetaAdsTask: delay of " +
                     MoravelStringUtil::Digits(config->m_adServiceInitialiseDelay) +
                     " seconds complete; calling AdsModel.AttemptAdsServiceInitialise now.");
        // The service reads it when it starts the next time.
        const bool isVerbose = FeatureModel::IsFeatureActive(GameFeature::Logging_VerboseAds);
        Log::Message("[AdsTask] Set verbose logging to " + std::to_string(isVerbose) + " for next launch");
        Injection::Need<Preferences>().setInt("Logging-VerboseAds", isVerbose);
        Log::MessageRelease("AdsModel: try initialise ad service.");
        service->InitialiseSdk();
      });
}

// Dropping m_poll ends the reporting of offers. With m_showAdRequest empty, a show() that is still
// waiting returns when it resumes, without recording or calling back.
void AdsManager::Destroy() {
  m_poll.reset();
  m_showAdRequest.reset();
}

// Keeps the maps whose conditions all hold, in the order of the content, which findConfig depends
// on. Empty entries are left out.
template <class Maps>
static std::vector<const AdTypeMap*> thatApply(const Maps& maps) {
  std::vector<const AdTypeMap*> applying;
  for (const auto& entry : maps) {
    const AdTypeMap* map = entry.value();
    if (map && DataConditionalResolver::Instance().Resolve(map->m_conditions, ResolveLogic::All))
      applying.push_back(map);
  }
  return applying;
}

// The class of the config gives the main type and its board type then picks the variant: a bubble
// config for the toyshop is ToyshopBubble. A class that none of the casts knows counts as the item
// shop refresh, so a new one needs its own line, ahead of any base class tested here.
static RewardedAdType typeOf(const AdPlacementConfig& config) {
  const auto mainType = [&config] {
    using Type = RewardedAdType;
    if (dynamic_cast<const AdStoreItemPlacementConfig*>(&config)) return Type::StoreItem;
    if (dynamic_cast<const AdStoreCardPackPlacementConfig*>(&config)) return Type::StoreCardPack;
    if (dynamic_cast<const AdEnergyPlacementConfig*>(&config)) return Type::MainEnergy;
    if (dynamic_cast<const AdEnergyDiscountPlacementConfig*>(&config)) return Type::MainEnergyDiscount;
    if (dynamic_cast<const AdBubblePlacementConfig*>(&config)) return Type::MainBubble;
    if (dynamic_cast<const AdGeneratorPlacementConfig*>(&config)) return Type::MainGenerator;
    return Type::MainBoardItemShopRefresh;
  };
  return onBoard(mainType(), config.m_boardType);
}

// What comes later counts.
const AdPlacementConfig* AdsManager::findConfig(RewardedAdType type) const {
  const AdsDatabase* ads = CMS::ads();
  if (!ads) return nullptr;
  std::vector<const AdTypeMap*> maps = thatApply(ads->m_overrideAdTypeMapList);
  std::vector<const AdTypeMap*> defaults = thatApply(ads->m_adTypeMapList);
  // One of them always counts.
  if (defaults.empty()) {
    // When no default map has its conditions met, all of them are candidates, and the first is
    // used below.
    for (const AdTypeMap* map : ExtractValues(ads->m_adTypeMapList)) {
      if (map) defaults.push_back(map);
    }
  }
  // Of the defaults only the first counts, and it goes in front so that overrides win. With
  // default D and overrides A and B the order is D, A, B; a type configured in D and B gets the
  // config of B.
  if (!defaults.empty()) maps.insert(maps.begin(), defaults.front());
  const AdPlacementConfig* found = nullptr;
  for (const AdTypeMap* map : maps) {
    for (const Ref<AdPlacementConfig>& config : map->m_adPlacementConfigs) {
      if (config && typeOf(*config) == type) found = config.get();
    }
  }
  // A board type without a config of its own is looked up once more as its main type,
  // ToyshopBubble as MainBubble. That one is its own equivalent, so there is at most one further
  // round, and null comes back if it finds nothing either.
  const RewardedAdType main = mainBoardEquivalent(type);
  return found || main == type ? found : findConfig(main);
}

RewardedAdType AdsManager::GetAdTypeForDefinition(const AdPlacementDefinition* placement) const {
  if (!placement) return RewardedAdType::StoreItem;
  // Types can share a placement, since findConfig falls back to the main board; the lowest in the
  // order of the enum is returned.
  for (int32_t type = 0; type < int32_t(RewardedAdType::Count); ++type) {
    const AdPlacementConfig* config = findConfig(RewardedAdType(type));
    if (config && config->m_placement.value() == placement) return RewardedAdType(type);
  }
  return RewardedAdType::Count;
}

// The remembered cycle doesn't go back: after 12, a computed 0 still gives 12. Callers come here
// only with a placement found for the type, which keeps Count, for which findConfig has none, from
// being used as an index.
int32_t AdsManager::currentCycle(RewardedAdType type, const AdPlacementDefinition& placement) const {
  int32_t& cycle = m_cycles[size_t(type)];
  cycle = std::max(cycle, DailyUtil::CalculateCyclesSinceOrigin(placement.m_refreshSchedule.value()));
  return cycle;
}

bool AdsManager::CanShowAd(RewardedAdType type) const { return canShow(type, findConfig(type)); }

bool AdsManager::ShowOffer(const Weak<SceneObject>& offer, RewardedAdType type, bool isOpen) const {
  const bool isReady = isOpen && CanShowAd(type);
  if (!offer) return isReady;
  // Asks for activeSelf() so that only an offer already on screen stays there while the next ad
  // loads. A hidden one waits until an ad is ready.
  const bool isNextOneLoading = isOpen && offer->activeSelf() && mayBeWatched(type, findConfig(type));
  offer->setActive(isReady || isNextOneLoading);
  if (auto* button = offer->find<Button>()) button->m_interactable = isReady;
  return isReady;
}

bool AdsManager::canShow(RewardedAdType type, const AdPlacementConfig* config) const {
  const auto* service = IServiceManager::Find<IAdvertisingService>();
  return service && service->IsInitialized() && service->IsRewardedAdReady() && mayBeWatched(type, config);
}

// Judges only the content's rules and the player's record, not whether an ad is loaded. ShowOffer
// needs that distinction to keep an offer in place between two ads.
bool AdsManager::mayBeWatched(RewardedAdType type, const AdPlacementConfig* config) const {
  const AdPlacementDefinition* placement = config ? config->m_placement.value() : nullptr;
  const PlayerModel& player = Injection::Need<PlayerModel>();
  if (!placement) return false;
  if (const FeatureDefinition* feature = placement->m_featureFlag.value();
      feature && !FeatureModel::IsFeatureActive(feature)) {
    return false;
  }
  // Without a schedule there are no cycles, so neither the limit nor the cooldown applies.
  if (!placement->m_refreshSchedule.value()) return true;

  const AdRecordDto* record = player.adsModel.GetRecord(type);
  // A type that was never recorded counts as last watched in cycle 0.
  const int32_t cycle = currentCycle(type, *placement), lastCycle = record ? record->m_cyclesSinceOrigin : 0;
  // Watches of another cycle don't count against this one, so the limit and the cooldown are
  // passed over here.
  if (cycle != lastCycle) return DailyUtil::HasBegunSince(lastCycle, cycle);
  const size_t watched = record ? record->m_watchTimesThisCycle.size() : 0;
  if (int32_t(watched) >= placement->m_maxAdsPerCycle) return false;
  // The first ad of a cycle has no cooldown. Past this line there is at least one watch, so the
  // record exists and back() is valid.
  if (watched == 0 || !placement->m_hasCooldown) return true;
  const auto& timers = Injection::Need<TimersManager>();
  // The wait must be strictly over: after a watch at 1000 with a cooldown of 300, 1300 is still
  // refused and 1301 is allowed. Without valid server time it doesn't count as over.
  return DailyUtil::HasValidServerTime() &&
         record->m_watchTimesThisCycle.back() + placement->m_cooldownBetweenAds <
             timers.GetServerPreferredNow();
}

bool AdsManager::CanPayWithAd(RewardedAdType type, int32_t price) const {
  const auto* config = GetAdPlacementConfig<AdCostCutoffPlacementConfig>(type);
  // The cutoff is inclusive: with 10, a price of 10 can be paid and 11 can't. A config without a
  // cutoff gives null here and so refuses.
  return config && price <= config->m_costCutoff && canShow(type, config);
}

void AdsManager::DebugResetAllAds() {
  // Each type gets an empty record in place of its own; the cycles remembered in m_cycles stay.
  for (int32_t type = 0; type < int32_t(RewardedAdType::Count); ++type)
    Injection::Need<PlayerModel>().adsModel.SetRecord(RewardedAdType(type), make<AdRecordDto>());
}

// ---- For analytics

static std::string nameOf(RewardedAdType type) {
  return std::string(enumName<RewardedAdType>(int32_t(type)));
}

void AdsManager::NoteOffer(RewardedAdType type, const AdSubject& subject) {
  // Finds the entry or appends it, then raises its count. The result of insert() must be taken
  // over, as growing the list can invalidate the old iterator.
  const auto count = [](auto& list, const auto& isSame, auto first) {
    auto found = std::ranges::find_if(list, isSame);
    if (found == list.end()) found = list.insert(found, std::move(first));
    ++found->count;
  };
  count(
      m_adOfferedDiff.adOfferCounts,
      [&](const auto& known) { return known.adType == nameOf(type); },
      AdOfferedDiff::Count{nameOf(type), 0});
  if (subject.path.empty()) return;
  // Going by the main type puts the bubbles of all boards in one list. Any other type with an item
  // goes to the generator list, where each pair of path and level has its own entry.
  const bool isBubble = mainBoardEquivalent(type) == RewardedAdType::MainBubble;
  count(
      isBubble ? m_adOfferedDiff.bubbleAdObjects : m_adOfferedDiff.generatorAdObjects,
      [&](const auto& known) { return known.path == subject.path && known.level == subject.level; },
      BoardItemChange{.path = subject.path, .level = subject.level});
}

void AdsManager::tellOffers() {
  // Called once per tick, so this lets every 60th through. The counter restarts even when there is
  // nothing to send.
  if (++m_secondsSinceOffersWereTold < 60) return;
  m_secondsSinceOffersWereTold = 0;
  if (!m_adOfferedDiff.adOfferCounts.empty())
    track(AdOfferedStatePollEvent{std::exchange(m_adOfferedDiff, {})});
}

// What an ad is for, as support reads it.
static std::string describe(const AdSubject& subject) {
  return subject.path.empty() ? "" : " entity: " + subject.path + ", level " + std::to_string(subject.level);
}

static void tellStart(RewardedAdType type, const AdSubject& subject, const IAdvertisingService& service) {
  const MomentScope moment("AdStart", nameOf(type));
  AdStartedEvent event{.context = subject.source,
                       .reason = nameOf(type),
                       .networkName = service.GetMostRecentLoadedAdNetwork(),
                       .creativeName = service.GetMostRecentLoadedAdCreativeId()};
  if (!subject.path.empty())
    event.boardItemInfo = BoardItemInfoData{{{.path = subject.path, .level = subject.level, .count = 1}}};
  track(std::move(event));
}

static void tellEnd(RewardedAdType type,
                    const AdSubject& subject,
                    const MoravelAdInfoAndEndState& ad,
                    int32_t energy) {
  const MomentScope moment("AdComplete", nameOf(type));
  // to_chars writes no terminating null, so the text is built from the start of the buffer and the
  // returned end.
  char revenue[32];
  AdWatchedEvent event{.context = subject.source,
                       .reason = nameOf(type),
                       .outcome = std::string(enumName<RewardedAdEndState>(int32_t(ad.endState))),
                       .networkName = ad.networkName,
                       .creativeName = ad.creativeName,
                       .revenue = {revenue, std::to_chars(revenue, std::end(revenue), ad.revenue).ptr},
                       .objectPath = subject.path};
  if (!subject.path.empty()) event.objectLevel = subject.level;
  const CurrencyId currency = type == RewardedAdType::ArcadeEnergy    ? CurrencyId::ArcadeEnergy
                              : type == RewardedAdType::ToyshopEnergy ? CurrencyId::ToyshopEnergy
                                                                      : CurrencyId::Energy;
  if (energy > 0) event.walletDiff.Add(CurrencyName::FromEnum(currency), energy);
  track(std::move(event));
  Injection::Need<PlayerModel>().segmentation.traits.IncrementInt(PlayerTraitKeys::AdsWatched);
}

// ---- Showing one

void AdsManager::ShowAd(RewardedAdType type,
                        std::function<void(RewardedAdEndState)> done,
                        AdSubject subject) {
  // The flag covers the wait for permission, when there is no request yet and HasAdShown() is
  // still false. A call that is turned away here doesn't get its callback.
  if (HasAdShown() || m_isAskingPermission) return;
  (void)show(type, std::move(done), std::move(subject));
}

Async<> AdsManager::show(RewardedAdType type,
                         std::function<void(RewardedAdEndState)> done,
                         AdSubject subject) {
  // Keeps the manager alive across the waits below; destroyed() then tells whether it was shut
  // down in the meantime.
  const Ref<AdsManager> self(this);
  auto* service = IServiceManager::Find<IAdvertisingService>();
  if (service && !service->HasAdTrackingPermissionsSet()) {
    m_isAskingPermission = true;
    co_await service->RequestAdTrackingPermission();
    m_isAskingPermission = false;
    if (destroyed()) co_return;
  }
  auto* focus = Injection::Get<FocusManager>();
  // Asked after the permission dialog, as the answer may have changed while it was open. True also
  // implies that there is a service, which the next lines use without a check.
  const bool canShow = CanShowAd(type);
  if (canShow) {
    tellStart(type, subject, *service);
    Log::MessageRelease("AdsModel: began show ad type " + nameOf(type) + describe(subject));
  }
  Request<MoravelAdInfoAndEndState> shown = canShow ? service->ShowRewardedAd(nullptr) : nullptr;
  // Set before the wait, so that HasAdShown() turns further calls away while the ad runs.
  m_showAdRequest = shown;
  if (!shown) {
    Log::MessageRelease("AdsModel: tried to show ad type " + nameOf(type) + ", could not show ad." +
                        describe(subject));
    co_return done(RewardedAdEndState::CannotShowAd);
  }
  if (focus) focus->IgnoreFocusChanges();
  const Request<MoravelAdInfoAndEndState> request = co_await answerOf(std::move(shown));
  // Stands before the early return, so that ignoring focus changes also ends when the manager is
  // gone.
  if (focus) focus->StopIgnoringFocusChanges();
  if (destroyed() || !m_showAdRequest) co_return;
  // A failed request has no response to read and counts as FailedToDisplay.
  const RewardedAdEndState end =
      request->isSuccess() ? request->GetResponseData().endState : RewardedAdEndState::FailedToDisplay;
  Log::MessageRelease(std::string("AdsModel: show ad ") + (request->isSuccess() ? "success" : "failure") +
                      (end == RewardedAdEndState::RewardGiven ? ", reward given. " : ", no reward given. ") +
                      nameOf(type) + ": " + std::string(enumName<RewardedAdEndState>(int32_t(end))));
  const auto* energy = GetAdPlacementConfig<AdEnergyPlacementConfig>(type);
  tellEnd(type,
          subject,
          request->isSuccess() ? request->GetResponseData() : MoravelAdInfoAndEndState{.endState = end},
          energy ? energy->m_rewardAmount : 0);
  if (end == RewardedAdEndState::RewardGiven) {
    // Recorded before done() runs, so a callback that asks CanShowAd() already finds this watch
    // counted.
    registerAdWatch(type);
  } else {
    tellMeta(GameEvents::AdGaveNothing());
    // Closing the ad early is the player's choice, not a failure, so offers aren't taken back for
    // it.
    if (end != RewardedAdEndState::Dismissed) onAdFailed.raise();
  }
  done(end);
}

void AdsManager::registerAdWatch(RewardedAdType type) {
  PlayerModel& player = Injection::Need<PlayerModel>();
  const AdPlacementConfig* config = findConfig(type);
  const AdPlacementDefinition* placement = config ? config->m_placement.value() : nullptr;
  if (!placement) return;
  const AdRecordDto* former = player.adsModel.GetRecord(type);
  const auto record = make<AdRecordDto>();
  record->m_cyclesSinceOrigin = currentCycle(type, *placement);
  // Times are carried over only within a cycle. Three watches in cycle 41 become four in 41, but a
  // watch in 42 starts again with one.
  if (former && former->m_cyclesSinceOrigin == record->m_cyclesSinceOrigin)
    record->m_watchTimesThisCycle = former->m_watchTimesThisCycle;
  const auto& timers = Injection::Need<TimersManager>();
  // Appended last, because mayBeWatched measures the cooldown from back().
  record->m_watchTimesThisCycle.push_back(timers.GetServerPreferredNow());
  player.adsModel.SetRecord(type, record);
  player.behaviour.IncrementAdsWatched();
  tellMeta(GameEvents::AdWatched{.type = type});
}

}  // namespace mirrowen
