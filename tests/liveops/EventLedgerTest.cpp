/*
 * Drives the events of a year through random steps and keeps its own books of what was reached and
 * what was paid. The constructor changes the content so that prizes can be recognised by their
 * amount, listeners enter payments in the ledger, and check compares both after each step and when
 * an event ends. A restart may change the calendar or the goals or bring back an older save, and
 * then the ledger goes back with it. Random choices come from one seeded source and are written to
 * a diary, which failures print, so that a run can be repeated and read.
 */
#include <map>

#include "board/GameEntityDtoUtil.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/GridManager.h"
#include "board/rules/EntityCleanupSolver.h"
#include "content/ContentFields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/CommunityGoalContent.h"
#include "content/data/liveops/LeaderboardFeatureDefinitions.h"
#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/MilestonePoolDefinitions.h"
#include "content/data/quests/QuestContent.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/VeskItemUtil.h"
#include "economy/AdsManager.h"
#include "economy/RewardEvents.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Random.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Theme.h"
#include "foundation/ManagedPool.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/features/MilestonePoolLiveOpFeature.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/features/ShopGoalListLiveOpFeature.h"
#include "liveops/phases/ClosingPhases.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "services/ServiceManager.h"
#include "store/Bank.h"
#include "support/EventGame.h"
#include "support/SilentBoard.h"
#include "support/StoreGame.h"
#include "support/Wish.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {
namespace {

// Some lessons want no event to go on.
struct Lessons : Object, ITutorialManager {
  bool IsTutorialCompleted(const CmsId&) const override { return true; }
  bool IsBlockingLiveOps() const override { return isOn; }
  bool IsLiveOpAllowed(const LiveOpEventId*) const override { return !isOn; }
  bool isOn = false;
};

// All events of the year run into each other within some weeks, while the player comes and goes, presses what
// their popups offer or leaves them open, the game is killed, an older save comes back, the server's time is
// missing, lessons hold the events back, and the calendar and the goals change. Each goal pays one prize,
// which the ledger tells from all else; in the end each that was reached has come once. So have what quests,
// boards and gifts bring, and what is bought.
//
//   SEED=7 STEPS=1000 ./test --gtest_filter='EventLedgerTest.*'
class EventLedgerTest : public EventGame {
 protected:
  static constexpr int32_t Prize = 100'000, QuestPrize = 1000;  // in gems

  // The books of one date of an event. What was reached is worked out from the event itself, what
  // was paid comes from the bus, and the two must agree when the date ends.
  struct Entry {
    int begun = 0, played = 0, ended = 0;
    int32_t reached = 0, paid = 0;  // prizes
    int32_t milestones = 0;         // of a pool
    int64_t points = 0;
    int32_t presents = 0;  // where those of the bonus bank began to count
    int32_t purses = 0;    // on its board
    bool hasPass = false;
    std::set<std::string> bought;
    std::map<std::string, int> parts;  // how often each was paid
  };
  // An object of its own because the listeners are registered with it. It lives through restarts
  // and is copied along with a save.
  struct Ledger : Object {
    std::map<std::string, Entry> dates;
    int32_t gifts = 0;
    int32_t quests = 0, questsDone = 0;  // that were paid, and with those that are to be
  };
  struct Save {
    std::vector<uint8_t> player, registry, gameplay;
    Ref<Ledger> ledger;
    bool isAnyOver;
  };

  EventLedgerTest() {
    // Leaves an empty reward empty, so a goal without a prize stays one. reachedIn relies on that
    // when it counts.
    const auto replace = [](Ref<RewardDefinition>& reward) {
      if (!reward) return;
      reward = make<RewardDefinition>();
      reward->m_rewardItems = {CreateCurrencyReward(CurrencyId::Gems, Prize)};
    };
    const auto gems = [](int32_t amount) {
      const auto reward = make<RewardDefinition>();
      reward->m_rewardItems = {CreateCurrencyReward(CurrencyId::Gems, amount)};
      return reward;
    };
    const auto replaceBoth = [&](const auto& goal) {
      if (!goal) return;
      replace(goal->m_reward);
      replace(goal->m_premiumReward);
    };
    for (LiveOpEventDefinition& event : *CMS::liveOps()->m_eventDefinitions) {
      for (const auto& part : event.m_featureComponents) {
        if (auto* list = dynamic_cast<GoalListLiveOpFeatureDefinition*>(part.get())) {
          for (AbstractLiveOpGoalDefinition* goal : list->GetGoals()) replaceBoth(goal);
        }
        if (auto* tiers = dynamic_cast<RewardTiersLiveOpFeatureDefinition*>(part.get()))
          replaceBoth(tiers->m_firstReward);
        if (auto* pool = dynamic_cast<MilestonePoolLiveOpFeatureDefinition*>(part.get())) {
          for (const auto& goal : pool->m_milestones) {
            replaceBoth(goal);
            // Further rewards would make a milestone pay more than its one prize.
            goal->m_conditionalRewards.clear();
          }
        }
        if (auto* ranks = dynamic_cast<RankedRewardsLiveOpFeatureDefinition*>(part.get())) {
          for (const auto& rank : ranks->m_rewardSettings) replace(rank->m_rewards);
        }
        if (auto* gift = dynamic_cast<GiftOpLiveOpFeatureDefinition*>(part.get())) replace(gift->m_rewards);
      }
      if (event.m_baseDefinition.value()) continue;
      auto& components = event.m_dataComponents;
      // Gives each event that has no first reward one of a single gem, so that the payment at the
      // start can be checked as well. Half of them pay when the phase is completed and not when it
      // begins.
      if (std::ranges::none_of(components, [](const auto& component) {
            return dynamic_cast<const LiveOpStartingPhaseRewardComponent*>(component.get());
          })) {
        const auto first = make<LiveOpStartingPhaseRewardComponent>();
        first->m_rewardDefinition = gems(1);
        first->m_rewardOnPhaseComplete = chances(0.5f);
        components.push_back(first);
      }
      const auto last = make<LiveOpCompletedPhaseRewardComponent>();
      last->m_rewardDefinition = gems(1);
      components.push_back(last);
    }
    for (QuestDefinition& quest : *CMS::quests()->m_questDefinitions) quest.m_rewards = gems(QuestPrize);
    // What the fair sells can all be given here.
    for (AbstractStoreProductDefinition& product : *CMS::monetisation()->m_products) {
      // A single gem is far below a quest's prize, so purchases don't show up as prizes or quests.
      // The method shop expects exactly this one gem.
      if (auto* sold = dynamic_cast<StoreProductDefinition*>(&product);
          sold && sold->m_Id.starts_with("fair"))
        sold->m_rewards = {CreateCurrencyReward(CurrencyId::Gems, 1)};
    }
    replace(CMS::gameplay()
                ->m_gameEntities->GetById("purse")
                ->GetComponentDefinition<RewardComponent::Definition>()
                ->m_rewardDefinition);
    for (const auto& track : *CMS::liveOps()->m_communityGoalTracks) {
      for (const auto& goal : dynamic_cast<const CommunityGoalTrackDefinition&>(track).m_goals)
        replaceBoth(goal);
    }
    // Milestones of a pool are counted at the moment they are completed, and reachedIn adds this
    // number to what it finds.
    shellBus->Add<LiveOpGameEvents::GoalComplete>(
        *ledger, [this](const LiveOpGameEvents::GoalComplete& event) {
          if (event.liveOp->TryGetFeatureProcessor<MilestonePoolLiveOpFeature>())
            ++ledger->dates[dateOf(*event.liveOp)].milestones;
        });
    shellBus->Add<RewardAppliedEvent>(*ledger, [this](const RewardAppliedEvent& event) {
      const auto* gems = dynamic_cast<const RewardItemGem*>(event.reward.get());
      if (!gems) return;
      // The amount tells what it was for. 100,000 gems are one prize and no quest, 2,000 are no
      // prize and two quests, and a single gem is neither. This holds as long as fewer than a
      // hundred quests are paid in one reward.
      ledger->dates[dateOf(event.rewardId)].paid += gems->m_rewardAmount / Prize;
      ledger->quests += gems->m_rewardAmount % Prize / QuestPrize;
    });
    shellBus->Add<GameEvents::RewardsClaimed>(*ledger, [this](const GameEvents::RewardsClaimed& event) {
      if (event.context.value.starts_with("lop_"))
        ++ledger->dates[dateOf(event.rewardId)].parts[event.rewardId];
    });
  }
  // Everything before the first underscore: toyFair1_eventstart belongs to toyFair1. An id without
  // one is taken whole. Names of dates must therefore hold no underscore themselves.
  static std::string dateOf(const std::string& rewardId) { return rewardId.substr(0, rewardId.find('_')); }

  void SetUp() override {
    for (const std::string& name : deliveredEvents()) {
      ScheduleDeliveryData& schedule = calendar["liveOpSchedule:" + name] = calendarDate(name);
      schedule.m_occurrences.clear();
      // Three dates for each event, one after the other: a pause of up to 400 hours, then 12 to
      // 200 hours of play. Dates of one event don't overlap at first, but those of different
      // events do.
      DateTime from = DateTime(2026, 1, 2);
      for (int i = 0; i < 3; ++i) {
        const auto date = make<LiveOpScheduleOccurrenceDefinition>();
        date->m_id = name + std::to_string(i);
        date->m_startTime = from + TimeSpan::fromHours(chance.between(0, 400));
        date->m_endTime = date->m_startTime + TimeSpan::fromHours(chance.between(12, 200));
        from = date->m_endTime;
        schedule.m_occurrences.push_back(date);
      }
    }
    deliverCalendar();
    world->root().createChild("screen");
    services->storage = &storage;
    Injection::Map<IPlayerModel>(player);
    registry->Initialize();
    gameplay->Initialize();
    Injection::Map<IIAPService>(make<MockIAPService>(folder.path / "ledger.json"));
    if (hasScreens) {
      player->progression.SetStoryData({.storyCurrent = "9.1"});
      Theme::use(Theme::load(assetPath("theme.json")));
      Injection::Map<Stage>(stage);
      Injection::Map<IGridHandler, SilentBoard>();
      Injection::Map<ServiceManager>(make<ServiceManager>(clock, folder.path));
      Injection::Map<Assets>(make<Assets>(*world, assetPath("")));
    }
    Injection::Map<Preferences>(make<Preferences>(folder.path / "preferences.json"));
    Injection::Map<EntityCleanupSolver>(make<EntityCleanupSolver>(*contexts));
    // The fake services get pointers to members of this fixture, which TearDown has to take back.
    services->playerData = &playerData;
    player->LoadFromDto(*VeskDataVersion::Wrap(player->SaveToDto()));
    models->Register(player, ModelPersistenceFrequencies::OnDemand);
    models->setEnableSaving(true);
    Injection::Map<ModelManager>(models);
    // Goes past EventGame's own SetUp, because enter does the rest here. The managers have to
    // exist by then: enter begins with the store, which makeManagers sets.
    MetaGame::SetUp();
    enter();
  }
  void makeManagers() override {
    // An older save has to be in the models before the managers are made from them. The ledger is
    // overwritten in place and not replaced, since the listeners hold on to this very object.
    if (older) {
      load(*player, older->player);
      load(*registry, older->registry);
      load(*gameplay, older->gameplay);
      *ledger = *older->ledger;
      older.reset();
    }
    EventGame::makeManagers();
    Injection::Map<ITutorialManager>(lessons);
    store = add<StoreManager>();
    Injection::Map<IStoreManager>(Ref(store));
    bank = add<BankController>();
    if (hasScreens) {
      // Popups ask them.
      add<GameMergeModel>();
      add<AdsManager>();
      Injection::Map<TutorialManager>();
    }
    Injection::Map<IBank>(Ref(add<Bank>()));
  }
  // Makes a copy of a template below the parent and maps the T found in it. The template has to
  // contain one, as the result is used without a check.
  template <class T>
  T& createScreen(const Guid& source, SceneObject& parent) {
    const Ref<Object> screen = Injection::Need<Assets>().loadNow(source);
    T* const found = dynamic_cast<const Template&>(*screen).instantiate(parent).find<T>();
    Injection::Map<T>(Ref(found));
    return *found;
  }
  template <class T>
  T& addToScreen(const Ref<VeskAssetReferenceWrapper>& source, const UILayerDefinition& layer) {
    T& element = createScreen<T>(assetGuid(source), ui->object());
    ui->AddElement(layer, element);
    element.Show();
    // Kept weakly, so that the next start can destroy what is still there.
    shownBeside.emplace_back(&element);
    return element;
  }
  // Popups come up as they do in town, and what they bring flies.
  void makeScreens() {
    Injection::Map<AddressableManagedPool>(make<AddressableManagedPool>(*world));
    Injection::Map<GenericManagedPool>(make<GenericManagedPool>(*world));
    Injection::Map<HapticsController>();
    const auto looks = make<RewardSettingsController>();
    Injection::Map<RewardSettingsController>(looks);
    looks->Initialize();
    // Elements of the start before go first, or each restart would add another banner and another
    // reward display to the same screen.
    for (const auto& element : std::exchange(shownBeside, {})) element->object().destroy();
    // The screen itself outlives a restart. It is made once, and later starts just unload the
    // popups that were left open.
    if (ui) {
      ui->popupController()->ForceUnloadAllPopups();
    } else {
      ui = &createScreen<OstrelUIController>(guidOfPath("templates/Screen"), world->root());
      ui->Initialize();
      ui->ShowAllLayers();
      Injection::Map<MoravelUIPopupController>(Ref(ui->popupController()));
    }
    using Layers = OstrelUIController::Layers;
    const MetaModuleSettings& parts = *CMS::settings()->m_metaModule;
    addToScreen<ScreenBannerController>(parts.m_hudScreenBannerController, Layers::ScreenBanners);
    Injection::Map<IRewardPresenter>(
        Ref(&addToScreen<MergerUIRewardController>(parts.m_hudRewardController, Layers::MetaRewards)));
  }
  // Whatever lies in front of the player, pressed or left.
  void usePopup() {
    const Ref<PopupInstance> top = Injection::Need<MoravelUIPopupController>().GetTopActivePopup();
    // Tells the game what the player is busy with: the market if he was there before, and popups
    // if one is on top. Other flags are dropped.
    quiet->flags = (hasAny(quiet->flags, MetaIdleFlags::Core) ? MetaIdleFlags::Core : MetaIdleFlags::Idle) |
                   (top ? MetaIdleFlags::Popups : MetaIdleFlags::Idle) | MetaIdleFlags::Idle;
    PopupBase* const popup = top ? top->instance() : nullptr;
    // A popup whose screen is still loading has no instance and can't be pressed. Of the others,
    // 30 in 100 are left open, 14 are closed and 56 have a button pressed, if they have one that
    // can be.
    if (!popup || chances(0.3f)) return;
    std::vector<Button*> buttons;
    for (Button* button : popup->object().findAllBelow<Button>()) {
      if (button->interactable() && button->object().activeInHierarchy()) buttons.push_back(button);
    }
    if (buttons.empty() || chances(0.2f)) {
      diary += "\n  closes " + popup->object().name;
      return popup->Close();
    }
    Button& button = *buttons[size_t(chance.between(0, int32_t(buttons.size())))];
    diary += "\n  presses " + button.object().name + " in " + popup->object().name;
    // Comes last, after the names were written down, because a press may close the popup and take
    // the button with it.
    button.click();
  }
  void enter() {
    if (hasScreens) makeScreens();
    store->Load();
    store->StartupEvaluation();
    storeTask = make<StoreManagerTask>();
    storeTask->Enter();
    startAndEnter();
    listen();
  }
  // Everybody has a turn, the store too.
  void play(int seconds) {
    for (int i = 0; i < seconds; ++i) {
      Injection::Need<MetaPriorityManager>().Update();
      storeTask->Update();
      if (hasScreens) stage->update(1);
      EventGame::play(1);
      if (hasScreens) usePopup();
    }
  }
  void leave() {
    // What is still being loaded comes again.
    for (const auto& popup :
         ui ? ui->popupController()->GetActivePopups() : std::vector<Ref<PopupInstance>>())
      if (!popup->instance()) popup->Dismiss();
    storeTask->Exit();
    storeTask->stopListening();
    // Both tasks stop listening before the restart, so that the old ones don't answer events of
    // the new game.
    task->stopListening();
  }
  static std::vector<uint8_t> save(IPersistentModel& model) {
    return VeskDataVersion::Wrap(model.SaveToDto())->ToBuffer();
  }
  static void load(IPersistentModel& model, const std::vector<uint8_t>& file) {
    // Empties the model first, so that nothing from the newer state is left beside what the file
    // holds.
    model.Reset();
    model.LoadFromDto(*VeskDataVersion::Unwrap(file, model.GetDtoType()));
  }
  // Another device may take over from here, or this one, whose disk was full for a while.
  void keepSave() {
    // Lets those who hold unsaved state write it to the models before these are stored.
    models->onSaving.raise();
    // Models and ledger are copied at the same moment. If the save came back alone, the ledger
    // would still list prizes that the restored player doesn't have, and their second payment
    // would look like a mistake.
    kept = Save{save(*player), save(*registry), save(*gameplay), make<Ledger>(*ledger), isAnyOver()};
    diary += "\n  (saved)";
  }
  // The calendar itself stays complete. A missing event is just left out of what is delivered, so
  // it can come back later with the same dates.
  void deliverCalendar() {
    titleData->all.clear();
    for (const auto& [name, schedule] : calendar) {
      if (name != missing) titleData->all[name] = VeskJson::Write(schedule);
    }
  }
  // The backend delivers something else from the next start on.
  void changeCalendar() {
    auto changed = calendar.begin();
    std::advance(changed, chance.between(0, int32_t(calendar.size())));
    if (chances(0.3f)) {
      // Takes one event out of the delivery, or puts back the one that was missing. There is at
      // most one at a time.
      missing = chances(0.5f) ? changed->first : "";
      diary += "\n  without " + missing;
    } else {
      auto& dates = changed->second.m_occurrences;
      auto& date = *dates[size_t(chance.between(0, int32_t(dates.size())))];
      const TimeSpan later = TimeSpan::fromHours(chance.between(-48, 48));
      // If the start moves too, by the same hours, the date keeps its length. Otherwise it grows
      // or shrinks, and one of 12 hours whose end moves back by 48 ends before it begins.
      if (chances(0.3f)) date.m_startTime = date.m_startTime + later;
      date.m_endTime = date.m_endTime + later;
      diary += "\n  " + date.m_id + " ends " + std::to_string(later.totalSeconds() / 3600) + " hours later";
    }
    deliverCalendar();
  }
  bool isAnyOver() const {
    return std::ranges::any_of(liveOps->runningEvents(), [](const auto& event) {
      // Relies on the order of the phase ids: those that come after Running are the ones that end
      // an event and pay what was missed.
      return event->GetCurrentPhase()->phaseId() > LiveOpPhaseId::Running;
    });
  }
  // They may come nearer, or go. What was reached stays so.
  void changeGoals() {
    // Nor does it help who was paid already.
    const bool isAnyPaid = isAnyOver() || (kept && kept->isAnyOver) || (older && older->isAnyOver);
    for (const LiveOpEventDefinition& event : *CMS::liveOps()->m_eventDefinitions) {
      for (const auto& part : event.m_featureComponents) {
        auto* list = dynamic_cast<GoalListLiveOpFeatureDefinition*>(part.get());
        if (!list || chances(0.5f)) continue;
        for (AbstractLiveOpGoalDefinition* goal : list->GetGoals())
          if (const int32_t share = chance.between(5, 18); !isAnyPaid)
            goal->m_targetAmount = std::max<int64_t>(1, goal->m_targetAmount * share / 10);
        if (auto* tiers = dynamic_cast<RewardTiersLiveOpFeatureDefinition*>(part.get()))
          changeNumber(tiers->m_rewards);
        if (auto* goals = dynamic_cast<CollectionGoalListLiveOpFeatureDefinition*>(part.get()))
          changeNumber(goals->m_goals);
      }
    }
    diary += "\n  other goals";
  }
  // Nobody takes away what somebody has.
  template <class Goal>
  void changeNumber(std::vector<Ref<Goal>>& goals) {
    // The last goal may go just when nobody has begun it, in no running event and with no save
    // around that might know more. At least two goals stay.
    const bool isLastNew =
        !kept && !older && std::ranges::all_of(liveOps->runningEvents(), [](const auto& event) {
          return std::ranges::all_of(lists(*event), [](const auto* list) {
            const ILiveOpGoal* last = list->Goals().empty() ? nullptr : list->Goals().back();
            return !last || (!last->IsCompleted() && last->GetCompletedAmount() == 0);
          });
        });
    if (chances(0.2f)) goals.push_back(VeskItemUtil::Duplicate(*goals.back()));
    if (chances(0.2f) && isLastNew && goals.size() > 2) goals.pop_back();
  }
  void listen() {
    liveOps->onEventStarted.add(*ledger, [this](ILiveOpEvent& event) {
      ++ledger->dates[dateOf(event)].begun;
      // Notes where the tiers of the bonus bank stand at the start. presentsOf measures from here.
      ledger->dates[dateOf(event)].presents = placesOfPresents(static_cast<const LiveOpEvent&>(event));
      diary += "\n    begins: " + dateOf(event);
    });
    liveOps->onEventEnded.add(*ledger, [this](ILiveOpEvent& event) {
      ++ledger->dates[dateOf(event)].ended;
      ledger->dates[dateOf(event)].played += event.WasEventStartedByPlayer();
      diary += "\n    ends: " + dateOf(event);
      // The last look at the event, at which everything reached has to be paid.
      check(static_cast<LiveOpEvent&>(event), true);
      // Should its end be moved, it begins anew, with what it gives at first.
      if (!event.WasEventStartedByPlayer())
        ledger->dates[dateOf(event)].parts.erase(dateOf(event) + "_eventstart");
    });
    // The popup of the last chance has no screen here: its player decides at once.
    liveOps->onEventPhaseChange.add(*ledger, [this](ILiveOpEvent& event) {
      const auto* phase = dynamic_cast<const LastChancePurchaseLiveOpsPhase*>(event.GetCurrentPhase());
      if (phase && event.WasEventStartedByPlayer() && chances(0.5f))
        buyPass(static_cast<LiveOpEvent&>(event));
    });
  }
  static std::string dateOf(const ILiveOpEvent& event) {
    return static_cast<const LiveOpEvent&>(event).schedule().OccurrenceId();
  }

  bool chances(float share) { return chance.unit() < share; }

  static std::vector<AbstractGoalListLiveOpFeature*> lists(const LiveOpEvent& event) {
    std::vector<AbstractGoalListLiveOpFeature*> found;
    for (const Ref<AbstractLiveOpFeature>& feature : event.features().all()) {
      auto* list = dynamic_cast<AbstractGoalListLiveOpFeature*>(feature.get());
      // The bonus bank is left out. Its tiers move on when they are taken, so completed goals say
      // nothing about what was given before; presentsOf counts them instead.
      if (list && !dynamic_cast<BonusBankRewardTiersLiveOpFeature*>(list)) found.push_back(list);
    }
    return found;
  }

  static int32_t placesOfPresents(const LiveOpEvent& event) {
    const auto* bonus = event.TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
    int32_t places = 0;
    for (const ILiveOpGoal* goal : bonus ? bonus->Goals() : std::vector<ILiveOpGoal*>())
      places += goal->goalIndex();
    return places;
  }
  // Each time that a present is taken, its tier moves on by as many places as there are.
  int32_t presentsOf(const LiveOpEvent& event) const {
    const auto* bonus = event.TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
    if (!bonus || bonus->Goals().empty()) return 0;
    const int32_t moved = placesOfPresents(event) - ledger->dates[dateOf(event)].presents;
    // With three tiers at the places 0, 1 and 2 the sum is 3. Taking the first moves it to place 3
    // and the sum to 6, so 3 places moved, divided by 3 tiers, make one present. A tier that is
    // completed but not taken hasn't moved yet and is added by itself.
    return moved / int32_t(bonus->Goals().size()) +
           int32_t(
               std::ranges::count_if(bonus->Goals(), [](const auto* goal) { return goal->IsCompleted(); }));
  }

  static int64_t pointsOf(const LiveOpEvent& event) {
    int64_t points = 0;
    for (const AbstractGoalListLiveOpFeature* list : lists(event)) {
      for (const ILiveOpGoal* goal : list->Goals()) points += goal->GetCompletedAmount();
    }
    return points;
  }
  // Prizes that the player has a right to, by what the event shows.
  int32_t reachedIn(const LiveOpEvent& event) {
    if (!event.WasEventStartedByPlayer()) return 0;
    const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    const auto* behaviour = event.TryGetFeatureProcessor<RewardBehaviourLiveOpFeature>();
    const bool isOnlyHighest =
        behaviour && behaviour->definition().m_rewardBehaviour == RewardBehaviour::HighestGoal;
    int32_t reached = ledger->dates[dateOf(event)].milestones + ledger->dates[dateOf(event)].purses;
    reached += presentsOf(event);
    for (const AbstractGoalListLiveOpFeature* list : lists(event)) {
      for (const ILiveOpGoal* goal : list->Goals()) {
        if (!goal->IsCompleted()) continue;
        const auto* tier = dynamic_cast<const RewardTierGoal*>(goal);
        // Starts over at each completed goal, so that just the last of them counts. Three
        // completed goals with a prize each make 1 here and not 3.
        if (isOnlyHighest) reached = 0;
        reached += bool(goal->reward());
        // The second side of a tier counts once the pass is there, also for tiers that were
        // completed before it was bought.
        reached += tier && season && season->hasPremiumPass() && tier->premiumReward();
      }
    }
    if (const auto* together = event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>()) {
      for (const auto& milestone : together->milestones())
        reached += milestone->IsCompleted() && milestone->reward();
    }
    return reached;
  }
  // Holds the ledger against the event. While it runs, points and prizes may not fall and no more
  // may be paid than was reached; once it is over, both have to be equal. Each call also stores
  // the values for the next comparison, so it changes the entry.
  void check(const LiveOpEvent& event, bool isOver) {
    Entry& entry = ledger->dates[dateOf(event)];
    const int64_t points = pointsOf(event);
    EXPECT_GE(points, entry.points) << dateOf(event) << diary;
    entry.points = points;
    // Its popup gives it by itself.
    if (hasScreens) {
      const auto isGift = [](const auto& date) {
        return date.first.starts_with("gift") && date.second.begun;
      };
      // With screens, the popup may hand out a gift without take being called, so the payments are
      // only limited here: one for each date of a gift that has begun.
      EXPECT_LE(ledger->dates["Gift"].paid, std::ranges::count_if(ledger->dates, isGift)) << diary;
    } else {
      EXPECT_EQ(ledger->dates["Gift"].paid, ledger->gifts) << diary;
    }
    for (const auto& [phase, part] : {std::pair{LiveOpPhaseId::Starting, "_eventstart"},
                                      std::pair{LiveOpPhaseId::Complete, "_eventend"}}) {
      const auto given = entry.parts.find(dateOf(event) + part);
      const int times = given == entry.parts.end() ? 0 : given->second;
      EXPECT_LE(times, 1) << dateOf(event) << part << diary;
      // Who was away may have missed the phase.
      const ILiveOpPhase* begun = event.GetPhase(phase);
      // The first and the last reward may come once at most. They have to come if the event is
      // over, the player took part and the phase got beyond waiting.
      if (isOver && event.WasEventStartedByPlayer() && begun &&
          begun->state() > LiveOpPhaseState::WaitingToStart)
        EXPECT_EQ(times, 1) << dateOf(event) << part << diary;
    }
    int32_t questsToBePaid = ledger->quests;
    for (const Ref<AbstractLiveOpFeature>& feature : event.features().all()) {
      // Completed quests that aren't paid yet count too while the event runs. At its end they
      // don't, so the comparison below fails if one of them was left unpaid.
      if (const auto* quests = dynamic_cast<const QuestsLiveOpFeature*>(feature.get()); quests && !isOver)
        questsToBePaid += int32_t(quests->GetCompleteQuests().size());
    }
    if (event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>())
      EXPECT_GE(questsToBePaid, std::exchange(ledger->questsDone, questsToBePaid)) << diary;
    for (const auto& [part, times] : entry.parts) {
      // These two use the same reward again and again as their tiers or milestones come round, so
      // its id may occur more than once.
      const bool mayRepeat = event.TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>() ||
                             event.TryGetFeatureProcessor<MilestonePoolLiveOpFeature>();
      if (!mayRepeat) EXPECT_EQ(times, 1) << part << diary;
    }
    const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    EXPECT_TRUE(!entry.hasPass || season->hasPremiumPass()) << dateOf(event) << diary;
    const int32_t before = std::exchange(entry.reached, reachedIn(event));
    EXPECT_GE(entry.reached, before) << dateOf(event) << diary;
    const auto* ranks = event.TryGetFeatureProcessor<RankedRewardsLiveOpFeature>();
    // The prize for the rank is known when the results are in, so it is added after the comparison
    // above and just at the end.
    if (isOver && ranks && event.WasEventStartedByPlayer()) {
      const auto results = liveOps->GetResults(*event.LiveOpId());
      const auto* result =
          results.empty() ? nullptr : dynamic_cast<const LiveOpResultLeaderboardDto*>(results.back().get());
      EXPECT_TRUE(result) << dateOf(event) << diary;
      if (result && ranks->GetReward(result->m_rankReached)) ++entry.reached;
    }
    if (isOver) {
      EXPECT_EQ(entry.paid, entry.reached) << dateOf(event) << diary;
    } else {
      // During the last phase the prize for the rank may already be paid, although it isn't part
      // of what was reached until the event is over. That leaves room for one more.
      const bool isCeremony = ranks && event.GetCurrentPhase()->phaseId() == LiveOpPhaseId::Complete;
      EXPECT_LE(entry.paid, entry.reached + isCeremony) << dateOf(event) << diary;
    }
  }

  void TearDown() override {
    EventGame::TearDown();
    // Storage and player data are members of this class and are destroyed before the services of
    // the base class, which would then hold pointers to nothing.
    services->storage = nullptr;
    services->playerData = nullptr;
  }
  Ref<LiveOpEvent> any() {
    const auto& all = liveOps->runningEvents();
    // The upper bound isn't part of the range, so the index stays below the size.
    return all.empty() ? nullptr : all[size_t(chance.between(0, int32_t(all.size())))];
  }
  static bool isPlayed(const LiveOpEvent& event) {
    return event.GetCurrentPhase()->phaseId() == LiveOpPhaseId::Running &&
           event.GetCurrentPhase()->state() == LiveOpPhaseState::Running;
  }

  void earn(LiveOpEvent& event) {
    if (auto* ranking = event.TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()) ranking->Enlist();
    if (!isPlayed(event)) return;
    // One time in ten the points can reach almost 2000, enough to pass several goals at once;
    // otherwise they stay below 60.
    const int32_t points = chance.between(1, chances(0.1f) ? 2000 : 60);
    diary += "\n  " + std::to_string(points) + " for " + dateOf(event);
    const int64_t before = pointsOf(event);
    // Goes through a copy, since points may complete something that changes the list of features.
    for (const Ref<AbstractLiveOpFeature>& feature : std::vector(event.features().all())) {
      if (auto* tracker = dynamic_cast<TrackerLiveOpFeature*>(feature.get()))
        tracker->onTrackerUpdate.raise(points);
    }
    for (const AbstractGoalListLiveOpFeature* list : lists(event)) {
      // Points must not be lost as long as there are goals to fill. When the last goal is
      // completed the rest has nowhere to go, so nothing is compared then.
      if (!list->HasCompletedAllGoals())
        EXPECT_EQ(pointsOf(event), before + points) << dateOf(event) << diary;
    }
  }
  void doQuests(LiveOpEvent& event) {
    if (!isPlayed(event)) return;
    for (const Ref<AbstractLiveOpFeature>& feature : std::vector(event.features().all())) {
      auto* quests = dynamic_cast<QuestsLiveOpFeature*>(feature.get());
      if (!quests) continue;
      for (const Ref<Quest>& quest : std::vector(quests->quests()))
        quest->AddProgress(chance.between(0, quest->target() + 1));
      const int32_t paid = ledger->quests;
      if (chances(0.5f))
        EXPECT_EQ(ledger->quests, paid + int32_t(quests->ClaimCompleteQuests().size())) << diary;
    }
  }
  void take(LiveOpEvent& event) {
    if (!isPlayed(event)) return;
    diary += "\n  takes prizes of " + dateOf(event);
    if (auto* gift = event.TryGetFeatureProcessor<GiftOpLiveOpFeature>()) {
      gift->Claim();
      // Without screens check expects exactly as many payments of gifts as are counted here.
      ++ledger->gifts;
    }
    auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    for (RewardTierGoal* tier : season ? season->AllGoals() : std::vector<RewardTierGoal*>()) {
      for (const SeasonPassSide side : {SeasonPassSide::Free, SeasonPassSide::Premium}) {
        // Tries tiers at random, whether they are completed or not and with or without the pass.
        // Those that can't be collected yet must not pay.
        if (chances(0.3f)) season->Collect(*tier, side, *world->root().children()[0]);
      }
    }
    if (season) return;
    for (const Ref<AbstractLiveOpFeature>& feature : std::vector(event.features().all())) {
      auto* goals = dynamic_cast<ILiveOpFeatureGoalProvider*>(feature.get());
      // Stops at random as well, so that some completed goals are left over for the event to pay
      // at its end.
      while (goals && chances(0.6f) && goals->AwardCompleteGoal()) {
      }
    }
  }
  void buyPass(LiveOpEvent& event) {
    const auto* season = event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    if (!season || season->hasPremiumPass()) return;
    diary += "\n  buys the pass of " + dateOf(event);
    // Gives the pass directly as a reward, without the store. From then on check expects the event
    // to keep it, unless an older save takes the ledger back to before.
    rewards->ApplyReward(ApplyRewardData({make<RewardItemSeasonPremiumPass>()}));
    ledger->dates[dateOf(event)].hasPass = season->hasPremiumPass();
    EXPECT_TRUE(season->hasPremiumPass()) << diary;
  }
  // At the fair, each thing once.
  void shop(const LiveOpEvent& event) {
    const auto* fair = event.TryGetFeatureProcessor<ShopGoalListLiveOpFeature>();
    const LiveOpPhaseId phase = event.GetCurrentPhase()->phaseId();
    if (!fair || !(isPlayed(event) || phase == LiveOpPhaseId::SpendBuffer)) return;
    // Hands out the tickets first. The balances below are read after that, so their difference
    // comes from the purchase alone.
    give(CurrencyId::LiveOpArcadePoints, chance.between(1, 300));
    IStoreProduct* product = fair->GetBuyableProduct();
    if (!product) return;
    const float tickets = balance(CurrencyId::LiveOpArcadePoints), gems = balance(CurrencyId::Gems);
    auto& sold = dynamic_cast<StoreProduct&>(*product);
    diary += "\n  buys " + sold.Definition().id() + " at " + dateOf(event);
    bank->PurchaseProduct(sold, nullptr);
    EXPECT_LT(balance(CurrencyId::LiveOpArcadePoints), tickets) << diary;
    EXPECT_EQ(balance(CurrencyId::Gems), gems + 1) << diary;
    // The insertion fails if the same thing was bought before on this date.
    EXPECT_TRUE(ledger->dates[dateOf(event)].bought.insert(sold.Definition().id()).second) << diary;
  }
  void leavePurse(const LiveOpEvent& event) {
    IBoardManager* board = event.board() ? boards->GetBoard(event.instanceId()) : nullptr;
    // One purse for each date, on the event's own board, and while it can be played.
    if (!board || !isPlayed(event) || ledger->dates[dateOf(event)].purses > 0) return;
    diary += "\n  leaves a purse on the board of " + dateOf(event);
    const Ref<GameEntityDto> purse = GameEntityDtoUtil::CreateGameEntityDto(std::string("purse"));
    purse->m_components = {make<GridPositionComponentDto>()};
    board->grid()->SetGameEntityDtos({purse});
    // Counts as reached from now on, though nothing in these tests opens it. What lies unopened on
    // the board has to be paid when the event ends.
    ledger->dates[dateOf(event)].purses = 1;
  }
  void startAgain(int days) {
    // Ends the game in one of three ways: going back to an older save, being killed after a save,
    // or leaving properly. A kept save is used just once; it moves over to older, from which
    // makeManagers loads it.
    if (kept && chances(0.2f)) {
      diary += " (with an older save)";
      std::swap(older, kept);
      kept.reset();
    } else if (chances(0.5f)) {
      diary += " (killed)";
      (void)models->ForceSave(false);
    } else {
      task->Exit();
    }
    leave();
    // Changed between two starts, because a new calendar and new goals are read when the game
    // comes up.
    if (chances(0.5f)) changeCalendar();
    if (chances(0.3f)) changeGoals();
    // Weak references to the old phases show whether something holds on to an event after the
    // restart. The caller has to let go of its own reference first, or this would fail because of
    // the test.
    std::vector<Weak<AbstractLiveOpPhase>> former;
    for (const auto& event : liveOps->runningEvents())
      former.insert(former.end(), event->phases().begin(), event->phases().end());
    restart(TimeSpan::fromDays(days));
    for (const auto& phase : former) EXPECT_FALSE(phase) << "it outlives its event" << diary;
    enter();
  }

  // By an event of the family. The Long Queue and the duel count the same points, and wait for each other.
  bool isTaken(const LiveOpEventId& family) const {
    const bool isRanking = family.m_Id == "CustomerClash" || family.m_Id == "Duel";
    return std::ranges::any_of(liveOps->GetLiveOpEvents(), [&](const ILiveOpEvent* event) {
      const std::string& other = event->LiveOpId()->m_Id;
      return other == family.m_Id || (isRanking && (other == "CustomerClash" || other == "Duel"));
    });
  }

  // After some quiet minutes in town, each date that is on has begun, or its place is taken.
  void lookAtCalendar() {
    // Offline or during a lesson the events are held back, and nothing can be expected to begin.
    if (services->sinceRefresh > TimeSpan() || lessons->isOn) return;
    quiet->flags = MetaIdleFlags::Idle;
    Injection::Need<MetaPriorityManager>().Update();
    // Not empty, so that the first minute is played in any case. The loop then ends as soon as no
    // date is left waiting, or after five minutes.
    std::string waiting = "all";
    for (int minutes = 0; minutes < 5 && !waiting.empty(); ++minutes) {
      play(60);
      waiting.clear();
      const DateTime now = *services->serverTime;
      for (LiveOpScheduleOccurrence* date : Injection::Need<ScheduleManager>().GetScheduleOccurrences()) {
        // Dates that end within the next five minutes are left out, since they may be over before
        // they would begin. Those that have ended once don't have to begin again.
        if (!date->LiveOpId() || now < date->StartTime() || now + TimeSpan::fromMinutes(5) > date->EndTime())
          continue;
        if (!isTaken(*date->LiveOpId()) && !ledger->dates[date->OccurrenceId()].ended)
          waiting += date->OccurrenceId() + " ";
      }
    }
    EXPECT_EQ(waiting, "") << diary;
  }

  void step() {
    Ref<LiveOpEvent> event = any();
    // Numbers from -11 to 15, so 27 in all. Earning points takes 8 of them and passing hours 3,
    // because without points and time little else would happen.
    switch (chance.between(-11, 16)) {
      case -11:
      case -10:
        // The button in town, tapped as fast as anybody can.
        if (event && hasScreens && quiet->flags == MetaIdleFlags::Idle) {
          diary += "\n  opens " + dateOf(*event);
          event->Open();
          if (chances(0.3f) && event->GetCurrentPhase()) event->Open();
        }
        break;
      case -9:
        lessons->isOn = !lessons->isOn;
        diary += lessons->isOn ? "\n  a lesson" : "\n  no lesson";
        break;
      case -8:
        keepSave();
        break;
      case -7:
        if (event) shop(*event);
        break;
      case -6:
        if (event) leavePurse(*event);
        break;
      case -5:
      case -4:
      case -3:
      case -2:
      case -1:
      case 0:
      case 1:
      case 2:
        if (event) earn(*event);
        break;
      case 3:
      case 4:
        if (event) take(*event);
        break;
      case 5:
        if (event) doQuests(*event);
        break;
      case 6:
        if (event && isPlayed(*event)) {
          buyPass(*event);
          // Let go before startAgain, which checks that nothing of the old events is alive. The
          // cases below do the same.
          event.reset();
          if (chances(0.5f)) return startAgain(0);
        }
        break;
      case 7:
        diary += "\n  starts anew";
        event.reset();
        startAgain(0);
        break;
      case 8: {
        const int days = chance.between(0, 4);
        diary += "\n  is away for " + std::to_string(days) + " days";
        event.reset();
        startAgain(days);
        break;
      }
      case 9:
        diary += "\n  another clock";
        clock->advance(TimeSpan::fromDays(chance.between(-9, 9)));
        break;
      case 10:
        // Time since the last refresh stands for a missing server here: none means online, half an
        // hour means offline.
        services->sinceRefresh = services->sinceRefresh > TimeSpan() ? TimeSpan() : TimeSpan::fromMinutes(30);
        diary += services->sinceRefresh > TimeSpan() ? "\n  offline" : "\n  online";
        break;
      case 11:
        diary += "\n  to the market, or back";
        if (!hasAny(quiet->flags, MetaIdleFlags::Core)) {
          goToMarket();
        } else {
          quiet->flags = MetaIdleFlags::Idle;
          Injection::Need<MetaPriorityManager>().Update();
        }
        break;
      case 12:
        diary += "\n  features anew";
        liveOps->ReinitialiseEvents();
        break;
      default: {
        const int hours = chance.between(1, 20);
        diary += "\n  " + std::to_string(hours) + " hours";
        pass(TimeSpan::fromHours(hours));
      }
    }
    play(chance.between(0, 4));
    if (chances(0.1f)) lookAtCalendar();
    // After each step the running events are compared with the ledger, so a mistake shows up right
    // behind the entry in the diary that caused it.
    for (const Ref<LiveOpEvent>& running : liveOps->runningEvents()) check(*running, false);
  }

  const Ref<Ledger> ledger = make<Ledger>();
  std::map<std::string, ScheduleDeliveryData> calendar;
  std::string missing;
  FakeStorage storage;
  FakePlayerData playerData;
  const TemporaryFolder folder;
  const Ref<ModelManager> models = make<ModelManager>();
  const Ref<Lessons> lessons = make<Lessons>();
  // Without them, all that an event has to show counts as seen.
  const bool hasScreens = wish("SEED", 1) % 3 > 0;
  const Ref<Stage> stage = make<Stage>(*world);
  Weak<OstrelUIController> ui;
  std::vector<Weak<BaseLayerElement>> shownBeside;  // those of this start
  StoreManager* store = nullptr;
  BankController* bank = nullptr;
  Ref<StoreManagerTask> storeTask;
  // The first is the save that was put aside, the second the one to be loaded at the next start.
  // Both are empty most of the time, and makeManagers clears the second after use.
  std::optional<Save> kept, older;
  std::string diary;
  Random chance{uint64_t(wish("SEED", 1))};
};

TEST_F(EventLedgerTest, EachBeginsAndEndsOnceAndPaysWhatWasReached) {
  // Stops at the first failure, so that the diary ends with the step that led to it.
  for (int i = 0; i < wish("STEPS", 150) && !HasFailure(); ++i) step();
  // Removes whatever could hold an event back, and the kept save, with which a later start could
  // return to an earlier state.
  services->sinceRefresh = {};
  quiet->flags = MetaIdleFlags::Idle;
  lessons->isOn = false;
  kept.reset();
  diary += "\n  the end";
  // Four absences of 30 days. The three dates of an event take about 75 days at most as they were
  // made, so this leads beyond their ends, with a little play after each start to finish them.
  for (int i = 0; i < 4; ++i) {
    startAgain(30);
    play(30);
  }
  for (const Ref<LiveOpEvent>& event : liveOps->runningEvents())
    ADD_FAILURE() << dateOf(*event) << " waits for ever in phase " << int(event->GetCurrentPhase()->phaseId())
                  << diary;
  for (const auto& [date, entry] : ledger->dates) {
    EXPECT_EQ(entry.begun, entry.ended) << date << diary;
    // A date may begin again if its end was moved, but the player may have taken part in it just
    // once.
    EXPECT_LE(entry.played, 1) << date << diary;
  }
}

}  // namespace
}  // namespace mirrowen
