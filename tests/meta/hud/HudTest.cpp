/*
 * Runs the whole game and checks what lies over the town: the play button, entry points of events,
 * counters, popups, banners, ads and rewards that fly. Tests reach the managers through Injection,
 * act by taps, events or direct calls, and let frames pass until animations are done. Preferences,
 * wallet, clock and timers belong to the running game, so tests compare with values read at their
 * start or set their own. A reload replaces the managers, and what was fetched before it must be
 * fetched again.
 */
#include "board/BoardEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/InboxSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "economy/TimersManager.h"
#include "engine/Haptics.h"
#include "engine/Preferences.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Toggle.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/MetaBus.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/hud/CurrencyDisplays.h"
#include "meta/hud/LiveOpsEntryPoint.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/inbox/InboxManager.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapProjection.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "meta/popups/NotificationPermissionsPopupHandler.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/rewards/CurrencyFlyRewardItem.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialState.h"
#include "save/CoreEvents.h"
#include "services/providers/StandInAd.h"
#include "state/features/FeatureModel.h"
#include "store/StorePlacementId.h"
#include "support/ConsoleRecorder.h"
#include "support/FakeLiveOps.h"
#include "support/Finger.h"
#include "support/RunningGame.h"
#include "ui/effects/UIFlyTargetComponent.h"
#include "ui/input/UILayerUtil.h"
#include "ui/sound/HapticsController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {
namespace {

class HudTest : public RunningGame {
 protected:
  // Runs before the body of each test, so every test begins in a town whose first lesson is
  // already gone.
  HudTest() { enter(); }
  // Without lessons: during the first one, there is one button only.
  void enter() {
    Injection::Get<TutorialManager>()->Destroy();
    back();
  }
  static MetaHudController& hud() { return *Injection::Get<MetaHudController>(); }
  static float gems() { return Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems)->GetValue(); }
  static float energy() {
    return Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Energy)->GetValue();
  }
  // Watches an ad to its end: after 330 frames the cross counts as finished, while a test below
  // closes an ad after 30 and gets nothing. The last 120 frames let the ad go and its reward
  // arrive.
  void watch(const SceneObject& offer) {
    tap(offer);
    auto* ad = app.world().root().findBelow<StandInAd>();
    ASSERT_TRUE(ad);
    frames(330);
    tap(ad->m_close->object());
    frames(120);
  }
  // Once there are ads.
  OutOfEnergyPopup* openRefill(CurrencyId energy = CurrencyId::Energy) {
    const auto* ads = Injection::Get<AdsManager>();
    // Waits up to 1000 frames for an ad and then opens the popup in any case. The wait asks for
    // the ads of the main energy, whichever energy the popup is for.
    for (int i = 0; i < 100 && !ads->CanShowAd(RewardedAdType::MainEnergy); ++i) frames(10);
    OutOfEnergyPopup::Show(energy);
    frames(60);
    return popup<OutOfEnergyPopup>();
  }
  // Its button over the town.
  void show(FakeEvent& event, const std::string& look, DateTime end) {
    // The end has to be set before the button is shown, as it decides the button's place among the
    // others.
    event.end = end;
    hud().entryPointController()->ShowEntryPoint(
        EntrypointLocation::BottomLeftVertical,
        event,
        guidOfPath("templates/" + look),
        [&event](EntrypointPlaceholder& entrypoint) {
          // The button refers to the event itself, so the event has to outlive it; tests hold
          // theirs in a Ref. A template without a LiveOpsEntryPoint makes the cast throw.
          dynamic_cast<LiveOpsEntryPoint&>(*entrypoint.entrypointItem()).SetLiveOp(event);
        });
    frames(10);
  }
  static size_t placeOf(const FakeEvent& event) {
    // A smaller number stands earlier in the column. Numbers can be compared only between buttons
    // that share a parent.
    return size_t(hud().entryPointController()->GetByTarget(event)->object().siblingIndex());
  }
  // Has the game rebuild itself as at a new start, waits for it to be ready and removes the
  // lessons again, because the new town brings a new TutorialManager.
  void reload() {
    app.said.raise("reload");
    frames(5);
    waitForGreeting();
    enter();
  }
};

TEST_F(HudTest, TheWayToTheBoardStaysUntilAllHasLanded) {
  MetaHudPlayButton& play = *hud().playButton();
  int asked = 0;
  Injection::Get<EventDispatcher>(InjectionContext::Meta)
      ->Add<GameEvents::RequestPlayCore>(hud(), [&](const auto&) { ++asked; });
  // From here until the completion below, something is on its way to the button, and this must
  // keep it and the whole HUD in view in spite of Hide().
  play.OnSequenceStart();
  hud().Hide();
  frames(30);
  EXPECT_TRUE(play.isVisible());
  EXPECT_TRUE(hud().isVisible());
  play.OnRewardFlyQueueItemComplete();
  // Nobody calls Hide() a second time: the earlier request was only put off and takes effect now.
  frames(30);
  EXPECT_FALSE(hud().isVisible());
  hud().Show();
  frames(30);
  // After all this, one click must still ask for the board exactly once.
  play.object().findBelow<Button>()->clicked.raise();
  EXPECT_EQ(asked, 1);
}

// The first letters come from the backend, with gifts.
TEST_F(HudTest, LettersBringTheirGiftsOnce) {
  // Asks Injection on each call, since the reload below replaces the manager and a reference kept
  // from before would point to the old one.
  const auto& inbox = []() -> InboxManager& { return *Injection::Get<InboxManager>(); };
  const size_t letters = inbox().Messages().size();  // some come later in the story
  ASSERT_GT(inbox().GetUnreadMessagesCount(), 0);
  auto& entries = *hud().entryPointController();
  const auto* row = CMS::settings()->m_inboxSettings->m_entrypoint.value();
  ASSERT_TRUE(entries.GetByTarget(*row));
  tap(entries.GetByTarget(*row)->object());
  ASSERT_TRUE(popup<InboxPopup>());

  const float before = gems();
  // Opens the letters one after the other and takes what each offers. Each is closed again before
  // the next cell is opened, so popup() finds the right one.
  for (const auto& cell : popup<InboxPopup>()->object().findAllBelow<InboxMessageCell>()) {
    cell->Open();
    frames(40);
    ASSERT_TRUE(popup<InboxMessagePopup>());
    popup<InboxMessagePopup>()->ExecuteCta();
    popup<InboxMessagePopup>()->Close();
    frames(60);
  }
  // The gifts of all letters together make 10 gems.
  EXPECT_EQ(gems(), before + 10);
  EXPECT_EQ(inbox().GetUnreadMessagesCount(), 0);
  back();
  // With nothing left unread, the button is gone once the popup has closed.
  EXPECT_FALSE(entries.GetByTarget(*row));

  reload();
  // All letters are still there after the reload, but they count as read, so their state must have
  // been saved.
  EXPECT_EQ(inbox().Messages().size(), letters);
  EXPECT_EQ(inbox().GetUnreadMessagesCount(), 0);
}

TEST_F(HudTest, BramsListLeavesTheTownOnceItIsSwitchedOff) {
  auto& features = Injection::Need<FeatureModel>();
  // Without its start conditions the feature begins at once, however far the story has come.
  CMS::settings()->m_features->GetById(GameFeature::Meta_DailyQuests)->m_startConditions.clear();
  features.EvaluateConditions();
  Injection::Need<DailyQuestManager>().Activate();
  const auto& entries = *hud().entryPointController();
  const auto* row = DailyQuestManager::settings()->m_entrypoint.value();
  EXPECT_TRUE(entries.GetByTarget(*row));
  // With no conditions left, the feature would stay on; the override has to win over them and take
  // the button away as well.
  FeatureModel::GetFeature(GameFeature::Meta_DailyQuests)->SetRemoteActivationOverride(false);
  features.EvaluateConditions();
  EXPECT_FALSE(entries.GetByTarget(*row));
}

// Who taps by habit must not meet the neighbour.
TEST_F(HudTest, EventsChangePlacesOnlyWhileThePlayerIsAway) {
  const auto fair = make<FakeEvent>(), queue = make<FakeEvent>();
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  show(*fair, "ToyFairEntrypoint", now + TimeSpan::fromDays(5));
  show(*queue, "IslandEntrypoint", now + TimeSpan::fromDays(3));
  // The event that ends first stands first: three days come before five.
  EXPECT_LT(placeOf(*queue), placeOf(*fair));
  // Now the fair ends after one day and belongs in front. Neither the change itself nor opening
  // and closing a popup may move it, as the player is still looking at the town.
  fair->end = now + TimeSpan::fromDays(1);
  fair->onChange.raise(*fair);
  tap(*hud().object().child("settings"));
  back();
  EXPECT_LT(placeOf(*queue), placeOf(*fair));
  // Coming back from the board is the moment when the buttons may be sorted again.
  tellMeta(GameEvents::CloseCore());
  EXPECT_LT(placeOf(*fair), placeOf(*queue));
}

TEST_F(HudTest, TheCriticsWaitForTheirNextVisitBelowTheOthers) {
  const auto critics = make<FakeEvent>(), fair = make<FakeEvent>();
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  // This end is a day in the past. Sorted by date alone, the critics would come before the fair,
  // which ends tomorrow.
  show(*critics, "CriticsEntrypoint", now - TimeSpan::fromDays(1));
  show(*fair, "ToyFairEntrypoint", now + TimeSpan::fromDays(1));
  EXPECT_LT(placeOf(*fair), placeOf(*critics));
}

TEST_F(HudTest, EventsThatEndTogetherStandInOneOrder) {
  const auto fair = make<FakeEvent>(), island = make<FakeEvent>();
  const DateTime end = Injection::Need<TimersManager>().GetServerPreferredNow() + TimeSpan::fromDays(3);
  show(*fair, "ToyFairEntrypoint", end);
  show(*island, "IslandEntrypoint", end);
  // Either order is fine, as long as it lasts.
  const bool wasFairFirst = placeOf(*fair) < placeOf(*island);
  // Takes each button off and shows it again in turn. If ties were settled by arrival, the one
  // that came last would change sides in one of the two rounds.
  for (const auto& [event, look] :
       {std::pair(fair, "ToyFairEntrypoint"), std::pair(island, "IslandEntrypoint")}) {
    hud().entryPointController()->RemoveEntryPoint(*event);
    show(*event, look, end);
    EXPECT_EQ(placeOf(*fair) < placeOf(*island), wasFairFirst);
  }
}

TEST_F(HudTest, AnEventWhoseTimeHasComeStandsWhereItStaysOnceItBegins) {
  const auto fair = make<FakeEvent>(), season = make<FakeEvent>();
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  season->start = now - TimeSpan::fromDays(1);
  // The season's start has passed, but its phase still says that it is to come. It must be sorted
  // by its end like a running event, so the fair with three days left goes before its five.
  season->phase->id = LiveOpPhaseId::Foreshadowing;
  show(*season, "ToyFairEntrypoint", now + TimeSpan::fromDays(5));
  show(*fair, "IslandEntrypoint", now + TimeSpan::fromDays(3));
  EXPECT_LT(placeOf(*fair), placeOf(*season));
}

TEST_F(HudTest, WhoHadSwitchedMusicOffInAFormerVersionHearsNone) {
  auto& preferences = Injection::Need<Preferences>();
  EXPECT_EQ(preferences.getInt("MusicVolume"), 10) << "since the start";
  // Leaves the preferences as they would be without any volume, with only the switch for music
  // below.
  for (const char* volume : {"MusicVolume", "AudioMusicVolume"}) preferences.remove(volume);
  preferences.setInt("MusicOn", 0);
  // Has to turn the switch into a volume: the value is written down, and the player's music volume
  // is zero at once, without a restart.
  MetaSettingsPopup::InitialiseVolumeValuesForUpgrade();
  EXPECT_TRUE(preferences.has("MusicVolume"));
  EXPECT_EQ(Injection::Need<SoundPlayer>().musicVolume(), 0);
}

TEST_F(HudTest, OffersStandOnTheSideOfTheirPlacement) {
  const auto offer = make<Object>();
  const EntrypointPlaceholder* placed = hud().entryPointController()->ShowEntryPoint(
      StorePlacementId::Meta_EntryPointRight, *offer, guidOfPath("templates/MetaHudStoryCustomerButton"));
  ASSERT_TRUE(placed);
  // The side is named two levels above the button.
  EXPECT_EQ(placed->object().parent()->parent()->name, "right");
  const auto other = make<Object>();
  const EntrypointPlaceholder* unplaced = hud().entryPointController()->ShowEntryPoint(
      StorePlacementId::Bank_Section_Gems, *other, guidOfPath("templates/MetaHudStoryCustomerButton"));
  ASSERT_TRUE(unplaced);
  EXPECT_EQ(unplaced->object().parent()->parent()->name, "left");
}

TEST_F(HudTest, ALessonLeavesAButtonWhereItCanBeSeen) {
  auto& entries = *hud().entryPointController();
  const auto taught = make<TutorialObjectEntryPoint>();
  taught->m_referenceObject.setValue(CMS::content()->m_entrypoints->GetById("tipJar"));
  const auto lesson = make<TutorialDefinition>();
  // Looks the taught button up as a lesson would and returns the place where it stands afterwards.
  const auto teach = [&] {
    return MakeTutorialObject(*make<TutorialState>(*lesson), *taught)->GetSceneObject()->siblingIndex();
  };
  entries.ShowEntryPoint(EntrypointLocation::BottomLeftVertical,
                         *taught->m_referenceObject.value(),
                         guidOfPath("templates/MetaHudStoryCustomerButton"));
  // Holds the events for as long as their buttons refer to them.
  std::vector<Ref<FakeEvent>> events;
  const auto add = [&] {
    events.push_back(make<FakeEvent>());
    show(*events.back(), "IslandEntrypoint", Injection::Need<TimersManager>().GetServerPreferredNow());
  };
  add();
  // With one event, the button may keep its place behind it, at 1. With ten events it would be too
  // far along the column, so the lesson must find it in front, at 0.
  EXPECT_EQ(teach(), 1);
  while (events.size() < 10) add();
  EXPECT_EQ(teach(), 0);
}

TEST_F(HudTest, WhatAnEventCountsFliesToItsButtonAlsoFromPopups) {
  const std::pair<const char*, CurrencyId> events[] = {
      {"SeasonPassEntrypoint", CurrencyId::SeasonPassPoint},
      {"LanternNightEntrypoint", CurrencyId::LiveOpEventPoints}};
  const DateTime end = Injection::Need<TimersManager>().GetServerPreferredNow() + TimeSpan::fromDays(3);
  std::vector<Ref<FakeEvent>> running;
  for (const auto& [button, currency] : events) {
    running.push_back(make<FakeEvent>());
    show(*running.back(), button, end);
  }
  // The popup covers the town, and the targets must still be the buttons of the events.
  tap(*hud().object().child("settings"));
  for (size_t i = 0; i < running.size(); ++i) {
    IFlyTarget* target =
        Injection::Need<RewardSettingsController>().GetCurrencyFlyTargetForCurrencyId(events[i].second);
    ASSERT_TRUE(target);
    // The target is some part of the button, so the way up from it has to lead to the placeholder
    // of this very event.
    EXPECT_EQ(target->GetTarget().findAbove<EntrypointPlaceholder>(),
              hud().entryPointController()->GetByTarget(*running[i]));
  }
}

TEST_F(HudTest, WhoSpeaksBehindAButtonIsHeardBesideIt) {
  // Somebody who is only a place in the town, enough to own a bubble.
  struct Someone final : Object, IBubbleOwner {
    Vector3 bubbleWorldPosition() const override { return place; }
    bool isValidBubbleOwner() const override { return true; }
    Vector3 place;
  };
  const auto* row = CMS::settings()->m_inboxSettings->m_entrypoint.value();
  const Rect button =
      UILayerUtil::CalculateScreenRect(hud().entryPointController()->GetByTarget(*row)->object());
  const auto someone = make<Someone>();
  // Picks a point within the inbox button on the screen, in the middle of its width and at a
  // quarter of its height, and turns it back into a place on the map, so that the speaker stands
  // exactly behind the button.
  someone->place = MapProjection::ToPlace(
      Injection::Need<MapCamera>().ToMap({button.x + button.width / 2, button.y + button.height / 4}));
  auto* bubble = Injection::Need<WorldBubblesController>().AddBubble(
      *someone, *CMS::settings()->m_bubbleDefinitions->GetById("hello"));
  bubble->Show();
  frames(30);
  // The bubble must end where the button begins, with one unit to spare for rounding.
  EXPECT_LT(UILayerUtil::CalculateScreenRect(bubble->object()).right(), button.x + 1);
}

TEST_F(HudTest, BannersMakeRoomForEachOther) {
  auto& banners = *Injection::Get<ScreenBannerController>();
  SceneObject& target = hud().playButton()->object();
  const auto shown = [&] { return banners.object().findAllBelow<ScreenBannerItem>().size(); };
  // Two calls in the same frame make one banner. After 43 frames the next pair adds a second, and
  // after 43 more there are still two, not three.
  for (const size_t expected : {1, 2, 2}) {
    banners.ShowBoardFull(target);
    banners.ShowBoardFull(target);
    EXPECT_EQ(shown(), expected);
    frames(43);
  }
  // Another message at the same target takes the place of those that are there, while one at
  // another target, the coins below, stands beside it.
  banners.ShowRecharging(target);
  EXPECT_EQ(shown(), 1u);
  SceneObject& coins = *Injection::Get<MetaHudTopBarController>()->object().child("coins");
  banners.ShowRecharging(coins);
  EXPECT_EQ(shown(), 2u);
  frames(60);
  for (const auto* banner : banners.object().findAllBelow<ScreenBannerItem>()) {
    const Rect words = UILayerUtil::CalculateScreenRect(banner->m_motion->object());
    // The banner rises from its target, so one at the top bar must stay below the counter even
    // after its motion.
    EXPECT_LT(words.y + words.height, coins.worldPosition().y) << "it rose out of sight";
  }
  frames(140);
  EXPECT_EQ(shown(), 0u);

  tap(*hud().object().child("settings"));
  // This target belongs to the popup, so its banner has to go together with it, long before its
  // own time is over.
  banners.ShowBoardFull(popup<MetaSettingsPopup>()->object());
  frames(2);
  EXPECT_EQ(shown(), 1u);
  popup<MetaSettingsPopup>()->Close();
  frames(2);
  EXPECT_EQ(shown(), 0u);
}

TEST_F(HudTest, SettingsHoldAtOnce) {
  auto* device = Injection::Get<Haptics>();
  auto& settings = *hud().object().child("settings");
  tap(settings);
  ASSERT_TRUE(popup<MetaSettingsPopup>());
  auto& vibration = *popup<MetaSettingsPopup>()->m_vibrationToggle;
  EXPECT_FALSE(device->enabled);
  // The switch must reach the device while the popup is still open, and be saved along with that.
  tap(vibration.object());
  EXPECT_TRUE(device->enabled);
  EXPECT_EQ(Injection::Get<Preferences>()->getInt(MetaSettingsPopup::s_vibrationPrefsKey), 1);
  // Switches the device off behind the back of the settings. A new controller has to read the
  // saved value and switch it on again.
  device->enabled = false;
  make<HapticsController>();
  EXPECT_TRUE(device->enabled) << "at the next start, too";
  popup<MetaSettingsPopup>()->m_musicSlider->set(0.25f);
  // The slider runs from 0 to 1 while the preference holds a whole number of percent: 0.25 becomes
  // 25.
  EXPECT_EQ(Injection::Get<Preferences>()->getInt("AudioMusicVolume"), 25);

  const auto& answer = *popup<MetaSettingsPopup>()->m_supportButtonBreadcrumb;
  EXPECT_FALSE(answer.activeSelf());
  app.said.raise("support answer");
  EXPECT_TRUE(answer.activeSelf());

  popup<MetaSettingsPopup>()->ShowNotificationsPopup();
  frames(60);
  ASSERT_TRUE(popup<NotificationPermissionsPopupHandler>());
  app.stage().back.raise();
  frames(60);
  EXPECT_FALSE(popup<NotificationPermissionsPopupHandler>()) << "Back presses its cross, too";
  // Asks with 1 as the value for a missing key, so this fails only if closing the popup has stored
  // a different answer.
  EXPECT_EQ(Injection::Get<Preferences>()->getInt(MetaSettingsPopup::s_notifPrefsKey, 1), 1)
      << "which is no answer";
  EXPECT_TRUE(popup<MetaSettingsPopup>());
}

TEST_F(HudTest, NobodyDeletesTheirGameByASlowDoubleTap) {
  ConfirmAccountDeletion();
  // The question is still new when the first touch comes, and the second follows 35 frames later.
  // Together they must neither delete the account nor use up the button.
  frames(20);
  const auto* question = popup<DeleteAccountPopup>();
  ASSERT_TRUE(question);
  Finger(app).comeFrom(question->m_confirmButton->object());
  frames(35);
  tap(question->m_confirmButton->object());
  EXPECT_FALSE(popup<AccountDeletedPopup>());
  EXPECT_TRUE(question->m_confirmButton->m_interactable);
}

TEST_F(HudTest, EnergyIsCountedAgainOnceItHasAnEndThatNobodySaw) {
  auto& counter = *app.world().root().findBelow<EnergyCurrencyDisplay>();
  const auto isEndless = [&] { return counter.object().child("endless")->activeInHierarchy(); };
  auto& timers = *Injection::Get<TimersManager>();
  timers.StartTimer(*CMS::settings()->m_timerDefinitions->GetById("pictureOfHealth"));
  EXPECT_TRUE(isEndless());
  // The endless energy is removed while the counter is hidden, so it can't rely on having seen
  // that. Show() has to look at the timers anew.
  counter.Hide();
  frames(60);
  timers.RemoveTimer(*timers.GetTimer<EnergyUnlimitedTimerState>());
  counter.Show();
  frames(60);
  EXPECT_FALSE(isEndless());
  EXPECT_TRUE(counter.object().child("number")->activeInHierarchy());
}

// One ad makes the refill cheaper, another one brings some energy.
TEST_F(HudTest, AdsHelpWhoIsOutOfEnergy) {
  // All sums below are differences from these two, as the game decides what a player starts with.
  const float energyBefore = energy(), gemsBefore = gems();
  auto* shop = openRefill();
  ASSERT_TRUE(shop && shop->m_adsDiscountLocked->activeInHierarchy());
  // The first ad only unlocks the discount and pays nothing by itself.
  watch(*shop->m_adsDiscountLocked);
  EXPECT_FALSE(shop->m_adsDiscountLocked->activeInHierarchy());
  // Midnight ends that, but raises no price that stands on the button.
  dynamic_cast<SettableClock&>(*app.clock()).advance(TimeSpan::fromDays(1));
  shop->OnPurchaseButton();
  frames(60);
  // The refill goes by the price that was on the button before the clock moved: 6 gems for 100
  // energy.
  EXPECT_EQ(gems(), gemsBefore - 6);
  EXPECT_EQ(energy(), energyBefore + 100);

  // The popup is opened anew for its other offer. That ad brings 20 energy, so 120 in all, and
  // costs no gems.
  shop = openRefill();
  ASSERT_TRUE(shop && shop->m_adOffer->activeInHierarchy());
  watch(*shop->m_adOffer);
  EXPECT_EQ(energy(), energyBefore + 120);
  EXPECT_EQ(gems(), gemsBefore - 6);
}

TEST_F(HudTest, ARefillCostsLessAgainFromMidnightOnAlsoForWhoLooksAtItThen) {
  // A known sum, so that each price can be read from what is left: two refills take 30 and leave
  // 70.
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems)->SetValue(100, true);
  for (int i = 0; i < 2; ++i) {
    openRefill()->OnPurchaseButton();
    frames(60);
  }
  EXPECT_EQ(gems(), 70);
  auto* shop = openRefill();  // for 30 now
  dynamic_cast<SettableClock&>(*app.clock()).advance(TimeSpan::fromDays(1));
  // The popup stays open over midnight and has these frames to lower its price by itself. It then
  // takes 15 instead of 30, which leaves 55.
  frames(200);
  shop->OnPurchaseButton();
  EXPECT_EQ(gems(), 55);
}

// Each board has energy of its own, and a price that rises by itself.
TEST_F(HudTest, ARefillIsForTheBoardWhereTheEnergyIsGone) {
  auto& wallet = *Injection::Get<CurrencyManager>();
  CurrencyStat& energy = *wallet.GetCurrency(CurrencyId::ToyshopEnergy);
  // Starts from a round number: the ad adds 20 and makes 120, the refill adds 100 and makes 220.
  energy.SetValue(100, true);
  watch(*openRefill(CurrencyId::ToyshopEnergy)->m_adOffer);
  EXPECT_EQ(energy.GetValue(), 120);
  openRefill(CurrencyId::ToyshopEnergy)->OnPurchaseButton();
  frames(60);
  EXPECT_EQ(energy.GetValue(), 220);
  // A refill for the toyshop must not make the next one for the main board dearer, so that count
  // stays at zero.
  EXPECT_EQ(wallet.GetEnergyRefillCount(CurrencyId::Energy), 0);
}

TEST_F(HudTest, WhoseAdDoesNotComeIsToldSo) {
  auto* shop = openRefill();
  shop->OnPlayAdButton();
  // Closing the ad after 30 frames is giving up. This brings no reward, but it is no failure to
  // complain about either.
  frames(30);
  tap(app.world().root().findBelow<StandInAd>()->m_close->object());
  EXPECT_FALSE(shop->m_adsFailed->activeSelf()) << "that was the player";
  // Asked for again at once, there is no ad ready. The popup has to say so and withdraw its offer.
  shop->OnPlayAdButton();
  frames(2);
  EXPECT_TRUE(shop->m_adsFailed->activeSelf()) << "the next one isn't there yet";
  EXPECT_FALSE(shop->m_adOffer->activeSelf());
}

TEST_F(HudTest, AnAdPaysWhoeverLeavesWhatItWasWatchedFor) {
  const float before = energy();
  openRefill()->OnPlayAdButton();
  frames(60);
  // Back is pressed while the ad is still running and must not reach the popup below it.
  app.stage().back.raise();
  frames(60);
  EXPECT_TRUE(popup<OutOfEnergyPopup>()) << "closed below the ad";
  // Now the popup does go, while the ad plays on. The reward must not depend on the popup that
  // asked for it.
  Injection::Get<MoravelUIPopupController>()->ForceCloseAllPopups();
  frames(330);
  EXPECT_FALSE(popup<OutOfEnergyPopup>());
  // By now the ad has been watched long enough, so Back closes it, and the 20 energy are paid with
  // no popup left.
  app.stage().back.raise();
  EXPECT_FALSE(app.world().root().findBelow<StandInAd>());
  EXPECT_EQ(energy(), before + 20);
  EXPECT_EQ(app.world().time.scale, 1) << "it stood still for the ad";
}

TEST_F(HudTest, ATownThatIsToBeBuiltAnewWaitsUntilAnAdHasPaid) {
  const float before = energy();
  openRefill()->OnPlayAdButton();
  frames(60);
  // The reload is asked for in the middle of the ad. It has to wait, or the reward would be lost
  // with the old town.
  app.said.raise("reload");
  frames(330);
  app.stage().back.raise();
  frames(300);
  waitForGreeting();
  // energy() fetches the manager anew, so this is the value in the town after the reload.
  EXPECT_EQ(energy(), before + 20);
}

// Where a counter can't be seen, another one comes in for as long as something flies to it.
TEST_F(HudTest, RewardsFindAPlaceWithoutTheCounters) {
  const auto* targets = Injection::Get<RewardSettingsController>();
  auto* topBar = Injection::Get<MetaHudTopBarController>();
  IFlyTarget* const counter = targets->GetCurrencyFlyTargetForCurrencyId(CurrencyId::Gems);
  // While the top bar is visible, gems fly to its own counter.
  EXPECT_EQ(counter->GetTarget().parent(), &topBar->object());
  topBar->Hide();
  frames(30);
  // With the bar hidden, the same question gives another object. It stays inactive until something
  // is really on its way.
  SceneObject& substitute = targets->GetCurrencyFlyTargetForCurrencyId(CurrencyId::Gems)->GetTarget();
  EXPECT_FALSE(substitute.activeInHierarchy());
  const ApplyRewardData grant({CreateCurrencyReward(CurrencyId::Gems, 7)});
  const GivenRewards given =
      Injection::Get<RewardsManager>()->ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::UI);
  MergerUIRewardController::Play(given.flight.get());
  frames(30);
  EXPECT_TRUE(substitute.activeInHierarchy());
  EXPECT_EQ(substitute.child("number")->find<Label>()->m_text, "30");
  frames(200);
  // The substitute leaves again by itself after the last gem has landed.
  EXPECT_FALSE(substitute.activeInHierarchy());
  // Even a currency without a counter gets a target, so its rewards have somewhere to fly.
  EXPECT_TRUE(targets->GetCurrencyFlyTargetForCurrencyId(CurrencyId::CollectionPoints))
      << "no counter has them";
}

TEST_F(HudTest, ABetterCoinLetsMoreOfThemFly) {
  Contexts contexts;
  GameEntity& coin = contexts.game().CreateEntity();
  // The sum is 50 coins both times; only the level of the item they come from differs. Level 0
  // shows one coin and level 3 shows four.
  for (const int32_t level : {0, 3}) {
    coin.set<MergeLevelComponent>(Weak<MergePath>(), level);
    const auto flight = MergerUIRewardController::Queue({CreateCurrencyReward(CurrencyId::Coins, 50)},
                                                        RewardFlyContext{.item = &coin});
    // The flight is only queued, so its item may still be inactive and has to be included in the
    // search.
    const auto* coins = app.world().root().findBelow<CurrencyFlyRewardItem>(Inactive::Include);
    EXPECT_EQ(std::ranges::count_if(coins->placeholder,
                                    [](const auto& picture) { return picture->object().activeSelf(); }),
              level + 1);
    MergerUIRewardController::Play(flight.get());
    // Lets this flight finish, so that the next round finds its own item and not this one.
    frames(200);
  }
}

// The popup that it leaves with may close only then.
TEST_F(HudTest, NothingFliesInATownThatHasGone) {
  const auto flight = MergerUIRewardController::Queue({CreateCurrencyReward(CurrencyId::Coins, 50)});
  // The flight holds back touches when the town goes, so it must still be able to come to an end
  // afterwards.
  flight->BlockTouches();
  const ConsoleRecorder console;
  app.said.raise("reload");
  while (Injection::Get<MergerUIRewardController>()) frames(1);
  // The controller has gone, but the caller still holds its flight and plays it. It has to finish
  // at once as a success, because whoever waits for the result would otherwise wait forever, and
  // nothing may be logged as an error.
  MergerUIRewardController::Play(flight.get());
  EXPECT_EQ(flight->result(), ExecutionQueueResult::Success);
  EXPECT_EQ(console.errors, std::vector<std::string>());
}

// A hook for the board together with coins, so that different kinds of rewards are under way at
// the same time.
static Rewards hookAndCoins() {
  const auto item = make<RewardItemGameEntity>();
  const auto hook = make<GameEntityLevelLayoutItem>();
  hook->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById("hook"));
  item->m_items.push_back(hook);
  return {item, CreateCurrencyReward(CurrencyId::Coins, 20)};
}

// In place of the town's button, which a popup hides.
TEST_F(HudTest, TheWayToTheBoardIsNotSeenThere) {
  const Rewards given = hookAndCoins();
  const auto& flights = *Injection::Get<MergerUIRewardController>();
  // The second visit shows that coming back from the board makes the button available again for
  // the next flight.
  for (int visit = 0; visit < 2; ++visit) {
    // The town's own button has to be out of the way, or there would be no need for the one that
    // stands in for it.
    hud().Hide();
    MergerUIRewardController::Play(MergerUIRewardController::Queue(given).get());
    frames(20);
    EXPECT_TRUE(flights.core->object().activeInHierarchy());
    tellMeta(GameEvents::PlayCore());
    frames(20);
    // The flight goes on when the board opens; only the button must vanish, as it would lead to
    // where the player already is.
    EXPECT_TRUE(flights.IsPlaying());
    EXPECT_FALSE(flights.core->object().activeInHierarchy());
    frames(200);
    tellMeta(GameEvents::CloseCore());
  }
}

// It stands over what a popup has there.
TEST_F(HudTest, TheWayToTheBoardIsSeenForAsLongAsThingsFlyThere) {
  hud().Hide();
  const auto& flights = *Injection::Get<MergerUIRewardController>();
  // Counts an item only while it is moving and only if this button is its target; the coins of the
  // same reward don't keep the button up.
  const auto isComing = [&](const auto* item) {
    return item->isPlaying() && item->flyTarget() == flights.core.get();
  };
  bool wasAwaited = false;
  for (int frame = 0; frame < 400; ++frame) {
    // The second reward starts 90 frames after the first, so the button has to answer to both,
    // whether their flights overlap or follow each other.
    if (frame == 0 || frame == 90)
      MergerUIRewardController::Play(MergerUIRewardController::Queue(hookAndCoins()).get());
    // Inactive items are searched too, and isPlaying() decides which of them matter.
    const bool isAwaited = std::ranges::any_of(
        flights.object().findAllBelow<AbstractFlyRewardItem>(Inactive::Include), isComing);
    const bool isShown = flights.core->object().find<BaseLayerElement>()->isShown();
    // Compared in every frame and in both directions, so the button may neither come late nor
    // linger after the last item.
    ASSERT_EQ(isShown, isAwaited) << "in frame " << frame;
    wasAwaited |= isAwaited;
    frames(1);
  }
  // Had nothing flown at all, both sides would have been false throughout and the loop would have
  // passed.
  EXPECT_TRUE(wasAwaited);
}

}  // namespace
}  // namespace mirrowen
