/*
 * Runs a town in the middle of its story and checks that the people in it stand apart, and come,
 * change and leave at the right moments. The fixture builds three tasks, for places, story
 * characters and the generic crowd, then runs the loading queue; after that each step updates the
 * last two and passes a frame. Tests act as the outside world: they raise board signals, dispatch
 * events, unlock areas or move the story on, then compare markers, positions and bodies. Two
 * smaller parts need no town: one counts places in a location model, the other steps a character's
 * animations by hand.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "board/orders/GameplayOrder.h"
#include "board/orders/LegacyOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "content/data/shared/ContentDatabase.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/characters/CharacterTasks.h"
#include "meta/characters/DisabledMarkerIndicator.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/characters/MapLocationModel.h"
#include "meta/characters/MetaDynamicCharacterManager.h"
#include "meta/characters/SkeletonAnimation.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "state/QualitySettings.h"
#include "support/ConsoleRecorder.h"
#include "support/FakeLiveOps.h"
#include "support/SilentBoard.h"
#include "support/TownGame.h"

namespace mirrowen {
namespace {

// By then the quay is cared for.
class SecondDay final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
  void Initialize() override { Injection::Get<ProgressionManager>()->ForceProgressionToAddress("2.1"); }
};

// The town in the middle of the story, with everybody in it.
class PeopleTest : public TownGame {
 protected:
  // SecondDay reaches for the progression manager, so that one is added ahead of it; the remaining
  // managers follow both.
  void makeManagers() override {
    add<ProgressionManager>();
    add<SecondDay>();
    MetaGame::makeManagers();
    add<MapUpgradeManager>();
  }
  void TearDown() override {
    TownGame::TearDown();
    Injection::DestroyProvider(InjectionContext::Gameplay);
  }
  // The board and the event service are mapped before the town is built, with no event running, so
  // a lookup during set-up finds the fakes. The tasks come after the town, places is constructed
  // ahead of the two that put people there, and the loading queue runs last.
  void SetUp() override {
    Injection::Map<IGridHandler>(board);
    liveOps->isRunning = false;
    Injection::Map<ILiveOpsManager>(liveOps);
    TownGame::SetUp();
    places = make<MapLocationUpdateTask>();
    story = make<CharacterHandlingTask>(*people);
    crowd = make<GenericCustomersTask>();
    story->Initialise();
    crowd->Initialise();
    places->Construct();
    story->Construct();
    story->SecondaryConstruct();
    crowd->SecondaryConstruct();
    run(*people);
  }

  void play(int count) {
    for (int i = 0; i < count; ++i) {
      story->Update();
      crowd->Update();
      frames(1);
    }
  }
  void serveOrder() {
    const auto orders = make<LegacyOrdersManager>();
    const auto order = make<ProceduralGameplayOrder>(std::vector<GameEntityDefinition*>());
    metaBus->Dispatch(OrderCompletedEvent(*orders, *order));
  }

  static MapCustomerManager& customers() { return *Injection::Get<MapCustomerManager>(); }
  static CharacterDefinition& who(const char* id) { return *CMS::content()->m_mapCharacters->GetById(id); }
  static std::vector<MapCharacter*> everybody() {
    std::vector<MapCharacter*> all;
    // The indexes differ in type, and a braced list in a range for needs one type throughout, so
    // each is cast to the shared base. Generic customers come from their manager instead.
    for (const MapCharacterIndex* kind : {(const MapCharacterIndex*)&map()->characterIndex(),
                                          (const MapCharacterIndex*)&map()->customerIndex(),
                                          (const MapCharacterIndex*)&map()->dynamicCharacterIndex()}) {
      for (const auto& person : kind->GetAllObjects()) all.push_back(person.get());
    }
    for (const auto& person : customers().ActiveGenericCustomers()) all.push_back(person.get());
    std::erase_if(all, [](const MapCharacter* person) { return !person->isCharacterOnMap(); });
    return all;
  }
  // Markers are kept as bare addresses and only compared. Two customers who swap places give the
  // same set, so a difference means that a marker was newly taken or left.
  static std::set<const void*> placesOfCustomers() {
    std::set<const void*> taken;
    for (const MapSceneObjectDefinition* marker : map()->customerIndex().usedMarkers()) taken.insert(marker);
    return taken;
  }
  static void expectRoomForAll() {
    std::set<const void*> taken;
    std::vector<Vector3> feet;
    for (const MapCharacter* person : everybody()) {
      for (const Vector3 other : feet) {
        const Vector3 apart = person->position() - other;
        EXPECT_GT(std::hypot(apart.x, apart.y, apart.z), 0.8f) << person->definition()->id();
      }
      feet.push_back(person->position());
      const MapSceneObjectDefinition* const marker = person->activeMarker.get();
      // A person without a marker passes; a second person on the same marker fails, because insert
      // finds it already there. The message can use marker without a check, as gtest builds it
      // only on failure, and failing takes a marker.
      EXPECT_TRUE(!marker || taken.insert(marker).second) << marker->id();
    }
  }

  const Ref<SilentBoard> board = make<SilentBoard>();
  const Ref<FakeLiveOps> liveOps = make<FakeLiveOps>();
  const Ref<LoadQueue> people = make<LoadQueue>();
  Ref<MapLocationUpdateTask> places;
  Ref<CharacterHandlingTask> story;
  Ref<GenericCustomersTask> crowd;
};

TEST_F(PeopleTest, StandWhereTheStoryPutsThemAndAreSeenThere) {
  play(5);
  const MapCharacter* const tilda = map()->characterIndex().GetObject(who("tilda"));
  ASSERT_TRUE(tilda && tilda->activeMarker);
  EXPECT_EQ(tilda->activeMarker->id(), "tildasCorner");
  ASSERT_TRUE(tilda->isLoadedAndVisible());
  EXPECT_EQ(tilda->characterController()->place(), tilda->activeMarker->m_cachedPosition);
  EXPECT_GE(everybody().size(), 4u);
  expectRoomForAll();
}

TEST_F(PeopleTest, ChangeOnlyAfterAnOrderWasServedAndTheBoardIsClosed) {
  play(5);
  const auto before = placesOfCustomers();
  board->onHandlerReady.raise(*board);
  play(5);
  board->onHandlerDisabled.raise(*board);
  play(5);
  EXPECT_EQ(placesOfCustomers(), before);

  // They come to other places sooner or later, and never where somebody stands.
  bool haveChanged = false;
  // New places are drawn at random and may repeat the old ones, so one difference from the start
  // within 30 rounds is enough. In each round the order is served while the board is open: nobody
  // may move in the next two steps, only once the closing signal has come.
  for (int round = 0; round < 30; ++round) {
    board->onHandlerReady.raise(*board);
    serveOrder();
    const auto atTheBoard = placesOfCustomers();
    play(2);
    EXPECT_EQ(placesOfCustomers(), atTheBoard);
    board->onHandlerDisabled.raise(*board);
    play(3);
    haveChanged |= placesOfCustomers() != before;
    expectRoomForAll();
    EXPECT_FALSE(placesOfCustomers().empty());
  }
  EXPECT_TRUE(haveChanged);
}

TEST_F(PeopleTest, ComeAsSoonAsACutsceneHasOpenedAnArea) {
  play(5);
  MapArea& square = area("square");
  square.SetIsLocked(false, true);
  play(2);
  // The area is already unlocked, yet the location model must not list it until the event says
  // that the cutscene is over.
  EXPECT_FALSE(Injection::Get<MapLocationModel>()->TryGetAreaDetails(*square.definition()));
  metaBus->Dispatch(CutsceneEndedEvent());
  // Read between the event and the next update: the event raises the flag, and playing on has to
  // use it up.
  const auto before = customers().IsChangeCustomersNeeded;
  play(2);
  EXPECT_TRUE(before && !customers().IsChangeCustomersNeeded);
  EXPECT_GT(Injection::Get<MapLocationModel>()->TryGetAreaDetails(*square.definition())->CurrentLocationsUsed,
            0);
  expectRoomForAll();
}

TEST_F(PeopleTest, MakeWayForTheStoryWhereItLetsCustomersIn) {
  const MapCharacter* const tilda = map()->characterIndex().GetObject(who("tilda"));
  MapAreaDefinition& quay = *area("quay").definition();
  quay.m_customersAllowedFromProgression = "2.2";
  const auto corner = quay.m_customerLocations.emplace_back(make<CustomerLocation>());
  // The new customer place uses the very marker tilda stands on, so story and customers now claim
  // the same spot. At 2.1 no place may be handed out; from 2.2 on customers come, and no two
  // people may share a marker.
  corner->m_marker.setValue(tilda->activeMarker.get());
  auto& locations = *Injection::Get<MapLocationModel>();
  locations.IsUseAllCustomerLocations_ForTestingOnly = true;
  customers().GenerateLookup(map()->areaIndex().GetAllObjects(), {}, nullptr);
  EXPECT_FALSE(locations.GetRandomLocation(true));

  Injection::Get<ProgressionManager>()->ForceProgressionToAddress("2.2");
  play(5);
  EXPECT_GE(everybody().size(), 5u);
  expectRoomForAll();
}

TEST_F(PeopleTest, DoNotWalkIntoASceneThatBeginsAsTheBoardCloses) {
  struct Scene final : Object, IMetaUpdatable {
    void Update() override {}
  };
  const auto attention = make<MetaUpdateExecutor>();
  Injection::Map<MetaUpdateExecutor>(attention);
  const auto scene = make<Scene>();
  play(5);
  const MapCharacter& tilda = *map()->characterIndex().GetObject(who("tilda"));
  board->onHandlerReady.raise(*board);
  // A registered updatable stands for a running scene, and it lasts until it is unregistered. The
  // checks follow the closing signal with no step between, so who is shown has to be settled while
  // the signal is handled.
  attention->RegisterExecutor(*scene);
  board->onHandlerDisabled.raise(*board);
  EXPECT_FALSE(tilda.isShown());
  attention->UnregisterExecutor(*scene);
  board->onHandlerReady.raise(*board);
  board->onHandlerDisabled.raise(*board);
  EXPECT_TRUE(tilda.isShown());
}

TEST_F(PeopleTest, CustomersWhoTalkedInASceneGoOnFromThere) {
  play(5);
  // nell has two map characters, a customer and one for scenes, and each can have a body. The
  // steps below act out a cutscene: the customer is hidden, while the other is reserved and shown
  // 2 units to the side.
  MapCharacter& customer = *map()->customerIndex().GetObject(who("nell"));
  MapCharacter& talking = map()->characterIndex().GetOrCreate(who("nell")).first;
  ASSERT_TRUE(customer.isLoadedAndVisible());
  const Vector3 home = customer.position(), scene = home + Vector3{2, 0, 0};
  map()->customerIndex().HideAllCharacters(false);
  talking.SetReserved(0);
  talking.setPosition(scene);
  talking.Show();
  frames(10);
  ASSERT_TRUE(talking.isLoadedAndVisible());

  map()->characterIndex().ClearAllReservedCharacters();
  map()->characterIndex().SetupUnlockedCharacters();
  metaBus->Dispatch(CutsceneEndedEvent());
  play(1);
  EXPECT_FALSE(talking.characterController());
  // Each person may have one body: a leftover from the scene would give the container more
  // children than there are people on the map.
  EXPECT_EQ(map()->characterContainer()->children().size(), everybody().size());
  // One step has passed and the customer may have begun to walk, hence the tolerance; 200 steps
  // later home must be reached exactly.
  EXPECT_NEAR(customer.characterController()->place().x, scene.x, 0.1f);
  play(200);
  EXPECT_EQ(customer.characterController()->place(), home);
}

TEST_F(PeopleTest, WhoTalksInASceneIsNotStillLeavingTown) {
  play(5);
  const size_t others = map()->characterContainer()->children().size();
  MapCharacter& greet = map()->dynamicCharacterIndex().GetOrCreate(who("greet")).first;
  auto& marker = *dynamic_cast<MapSceneObjectDefinition*>(CMS::map()->m_mapObjects->GetById("quayCentre"));
  greet.SetCustomerToMarker(marker, marker.m_cachedPosition, CharacterFacing::Left);
  greet.Show();
  play(200);
  ASSERT_TRUE(greet.isLoadedAndVisible());
  // With no marker left, greet goes away on foot, so the body is still counted in the container
  // two frames after the unloading.
  greet.activeMarker = nullptr;
  greet.Hide();
  greet.Unload();
  frames(2);
  ASSERT_EQ(map()->characterContainer()->children().size(), others + 1) << "on foot";

  greet.SetReserved(0);
  greet.Show();
  frames(10);
  EXPECT_TRUE(greet.isLoadedAndVisible());
  // A count of others + 2 would mean that greet is in town twice, once walking off and once in the
  // scene.
  EXPECT_EQ(map()->characterContainer()->children().size(), others + 1);
}

TEST_F(PeopleTest, WhoIsSentAwayWhileTheirBodyLoadsDoesNotComeBack) {
  MapCharacter& greet = map()->dynamicCharacterIndex().GetOrCreate(who("greet")).first;
  auto& marker = *dynamic_cast<MapSceneObjectDefinition*>(CMS::map()->m_mapObjects->GetById("quayCentre"));
  greet.SetCustomerToMarker(marker, marker.m_cachedPosition, CharacterFacing::Left);
  greet.Show();
  // The load must still be under way here; were it finished, the steps below would only try an
  // ordinary farewell.
  ASSERT_EQ(greet.loadState(), LoadState::Loading);
  greet.activeMarker = nullptr;
  greet.Hide();
  greet.Unload();
  frames(10);
  EXPECT_EQ(greet.loadState(), LoadState::Unloaded);
  EXPECT_FALSE(greet.characterController());
  greet.Show();
  frames(10);
  EXPECT_TRUE(greet.characterController());
}

TEST_F(PeopleTest, CriticsComeForAsLongAsPlayersWaitForMoreOfTheStory) {
  FakeEvent& event = *liveOps->event;
  event.isAtEndOfContent = true;
  event.content.m_mapArea.setValue(area("quay").definition());
  for (const bool isOn : {true, false}) {
    liveOps->isRunning = isOn;
    liveOps->onEventChange.raise(event);
    play(2);
    const MapCharacter* const critic = map()->criticIndex().GetObject(who("inspector"));
    EXPECT_EQ(critic && critic->isShown(), isOn);
    expectRoomForAll();
  }
}

// Each point that a player earns changes an event.
TEST_F(PeopleTest, GuestsOfAnEventStayWhereTheyAreWhileItGoesOn) {
  struct Event final : IMetaDynamicCharacterProvider {
    std::vector<DynamicMapCharacterConfig*> GetDynamicCharacterConfigs() const override {
      return {CMS::content()->m_dynamicCharacterConfig->GetById("fennaAtTheQuay")};
    }
  } event;
  auto& guests = *Injection::Get<MetaDynamicCharacterManager>();
  guests.RegisterProvider(event);
  play(2);
  const MapCharacter& fenna = *map()->dynamicCharacterIndex().GetObject(who("fenna"));
  const Vector3 place = fenna.position();
  // No step runs inside the loop, so the position is compared right after each signal and a guest
  // placed anew elsewhere would be noticed.
  for (int i = 0; i < 20; ++i) {
    event.onConfigsChanged.raise(event);
    EXPECT_EQ(fenna.position(), place);
  }
  expectRoomForAll();
  // The provider is a local object, so it has to be unregistered before the scope ends; its guest
  // must be hidden without another step.
  guests.UnregisterProvider(event);
  EXPECT_FALSE(fenna.isShown());
}

TEST_F(PeopleTest, CrowdLeavesWithItsFeature) {
  CustomerConfig anybody;
  customers().ApplyCustomerConfigRestrictions(&anybody);
  map()->customerIndex().HideAllCharacters(true);
  auto& locations = *Injection::Get<MapLocationModel>();
  locations.RefreshAvailableCustomerLocations();
  const int32_t limit = locations.TryGetAreaDetails(*area("quay").definition())->CurrentCustomerLimit;
  play(3);
  ASSERT_FALSE(customers().ActiveGenericCustomers().empty());
  EXPECT_LE(int32_t(customers().ActiveGenericCustomers().size()), limit);
  GameFeature& feature = *FeatureModel::GetFeature(GameFeature::Content_GenericCustomers);
  feature.SetRemoteActivationOverride(false);
  feature.SetActive(false);
  play(3);
  EXPECT_TRUE(customers().ActiveGenericCustomers().empty());
  // The area's own count has to fall together with the list of customers.
  EXPECT_EQ(locations.TryGetAreaDetails(*area("quay").definition())->NumberGenericCustomersInArea, 0);
}

TEST_F(PeopleTest, CrowdIsSmallOnSmallDevices) {
  CustomerConfig anybody;
  customers().ApplyCustomerConfigRestrictions(&anybody);
  Injection::Need<QualitySettings>().townCustomers.SetPreset(PresetQuality::Low);
  customers().IsChangeCustomersNeeded = false;  // nobody is there who could leave
  map()->customerIndex().HideAllCharacters(true);
  Injection::Get<MapLocationModel>()->RefreshAvailableCustomerLocations();
  play(5);
  EXPECT_EQ(customers().ActiveGenericCustomers().size(), 1u) << "only one area is open";
}

TEST_F(PeopleTest, ClosedPlacesStayEmptyAndCanBeSeen) {
  CustomerConfig noQuay;
  noQuay.m_disabledAreas.emplace_back().setValue(area("quay").definition());
  customers().ApplyCustomerConfigRestrictions(&noQuay);
  auto& locations = *Injection::Get<MapLocationModel>();
  locations.RefreshAvailableCustomerLocations();
  EXPECT_FALSE(locations.GetRandomLocation(false));
  const auto boxes = [] {
    return map()->characterContainer()->findAllBelow<DisabledMarkerIndicator>().size();
  };
  // The same command puts up one box for each disabled marker and, given again, takes them all
  // away.
  obeyAboutCustomers("town closed");
  frames(2);
  EXPECT_EQ(boxes(), locations.disabledMarkers().size());
  EXPECT_GT(boxes(), 3u);
  obeyAboutCustomers("town closed");
  frames(2);
  EXPECT_EQ(boxes(), 0u);
}

// How many customers an area takes, by its places and its own limit.
TEST(MapLocationModelTest, FillsAboutHalfOfThePlaces) {
  struct Case {
    int places, maxCustomers, taken;
  };
  // The cases agree with half the places, rounded up and capped by maxCustomers: 5 places give 3,
  // 4 give 2 and 1 gives 1, while 10 would give 5 but stop at the cap of 2.
  for (const Case& c : {Case{1, 3, 1}, Case{5, 3, 3}, Case{10, 2, 2}, Case{4, 3, 2}}) {
    const auto scene = make<MapSceneDefinition>();
    const auto definition = make<MapAreaDefinition>();
    definition->m_maxCustomers = c.maxCustomers;
    std::vector<Ref<MapSceneObjectDefinition>> markers;
    for (int i = 0; i < c.places; ++i) {
      const auto marker = markers.emplace_back(make<MapSceneObjectDefinition>());
      marker->m_scene.setValue(scene.get());
      const auto location = make<CustomerLocation>();
      location->m_marker.setValue(marker.get());
      definition->m_customerLocations.push_back(location);
    }
    const auto area = make<MapArea>(*definition);
    area->SetIsLocked(false, false);
    MapLocationModel model;
    model.PopulateCharacterLocationList({area}, {});
    model.RefreshAvailableCustomerLocations();
    // Each call hands out another place until the limit is reached, which ends the loop. Passing
    // false goes beyond that limit but not beyond the places: with 2 of 4 taken there is one to be
    // had, with 1 of 1 there is none.
    int taken = 0;
    while (const auto location = model.GetRandomLocation(true)) ++taken;
    EXPECT_EQ(taken, c.taken) << c.places << " places";
    // Those of the story find room wherever there is any.
    EXPECT_EQ(bool(model.GetRandomLocation(false)), c.taken < c.places);
    // Markers that nobody took are returned as well, and that must succeed without upsetting the
    // count: in the case of 10 places three are held, ten come back, and the count ends at 0.
    for (const auto& marker : markers) EXPECT_TRUE(model.Return(marker.get()));
    EXPECT_EQ(model.TryGetAreaDetails(*definition)->CurrentLocationsUsed, 0);
  }
}

class CharacterAnimatorTest : public testing::Test {
 protected:
  void pass(float seconds) {
    for (float t = 0; t < seconds; t += 0.05f) figure.Update(0.05f);
  }
  std::string now() { return figure.GetCurrent(0)->animation->name; }

  // Members are initialised in the order they are declared: the object comes from the world, and
  // both components from the object.
  World world;
  SceneObject& object = world.root().createChild("tilda");
  SkeletonAnimation& figure = object.add<SkeletonAnimation>();
  CharacterAnimator& animator = object.add<CharacterAnimator>();
};

TEST_F(CharacterAnimatorTest, GetsUpBeforeTheNextPose) {
  world.runFrame({});
  EXPECT_EQ(now(), "idle");
  animator.SetPose("sits", false, nullptr, false);
  EXPECT_TRUE(animator.IsIntroActive());
  pass(10);
  EXPECT_EQ(now(), "sits");
  EXPECT_FALSE(animator.IsIntroActive());
  // Getting up comes before the one-shot: sits is still current right after the request,
  // looksRound has followed half a second later, and it stays current even when it is done.
  animator.SetPose("looksRound", true, nullptr, false);
  EXPECT_EQ(now(), "sits");
  EXPECT_FALSE(animator.IsOneShotDone());
  pass(0.5f);
  EXPECT_EQ(now(), "looksRound");
  pass(3);
  EXPECT_TRUE(animator.IsOneShotDone());
  EXPECT_EQ(now(), "looksRound");

  animator.SetPose("sits", false, nullptr, false);
  pass(1);
  // With s_NoBlend the new pose is there at once, with no update between.
  animator.SetPose("sweeps", false, &CharacterAnimator::s_NoBlend, false);
  EXPECT_EQ(now(), "sweeps");
  // The recorder starts just before the unknown pose, so earlier errors are not counted. The
  // figure keeps its last animation, and the message begins with the object's name.
  ConsoleRecorder console;
  animator.SetPose("flies", false, &CharacterAnimator::s_NoBlend, false);
  EXPECT_EQ(now(), "sweeps");
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_EQ(console.errors[0], "tilda Animation not found: flies");
}

}  // namespace
}  // namespace mirrowen
