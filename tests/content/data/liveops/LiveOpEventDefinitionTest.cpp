/*
 * Checks what an event definition takes over from the events it is based on: phases, features,
 * data components and the skin they are shown in. Events name their base by guid, and the registry
 * that the fixture's constructor gives the database leads from there to the row. Each inheritance
 * test builds a chain of events and compares what the derived and the base events answer.
 */
#include <gtest/gtest.h>

#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/liveops/QuestFeatureDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "content/data/shared/SkinDatabase.h"
#include "content/framework/VeskCmsRegistry.h"
#include "engine/Hash.h"

namespace mirrowen {
namespace {

class LiveOpEventDefinitionTest : public testing::Test {
 protected:
  LiveOpEventDefinitionTest() { m_registry->AddDatabase(*m_database); }

  template <class T>
  static Ref<T> row(const std::string& id) {
    auto row = make<T>();
    row->m_Id = id;
    // The guid comes from the id alone, so rows of one test need different ids even across tables.
    row->m_Guid.bytes = md5(id);
    return row;
  }

  Ref<LiveOpEventDefinition> addEvent(const std::string& id,
                                      const Ref<LiveOpEventDefinition>& base = nullptr) {
    auto event = row<LiveOpEventDefinition>(id);
    // Only the guid is stored, so the base has to be a row of the database too, as it is when it
    // comes from this method.
    if (base) event->m_baseDefinition.setGuid(base->m_Guid);
    m_database->m_eventDefinitions->Add(event);
    return event;
  }

  // Declared before the database and therefore destroyed after it.
  const Ref<VeskCmsRegistry> m_registry = make<VeskCmsRegistry>();
  const Ref<LiveOpsDatabase> m_database = make<LiveOpsDatabase>();
};

}  // namespace

TEST_F(LiveOpEventDefinitionTest, MergesPhasesAlongItsBases) {
  const Ref<AbstractLiveOpPhaseDefinition> starting = make<StartingPhaseDefinition>(),
                                           running = make<RunningPhaseDefinition>(),
                                           ownRunning = make<RunningPhaseDefinition>(),
                                           completed = make<CompletedPhaseDefinition>(),
                                           ownCompleted = make<CompletedPhaseDefinition>(),
                                           foreign = make<SpendBufferPhaseDefinition>();
  const auto root = addEvent("root"), middle = addEvent("middle", root), leaf = addEvent("leaf", middle);
  // An unknown phase reads as null, and of two phases of one class the later counts.
  root->m_phases = {starting, nullptr, make<RunningPhaseDefinition>(), running, completed};
  // The root has no phase of the class of foreign, so that phase drops out of the result and is
  // not appended.
  middle->m_phases = {ownRunning, foreign};
  leaf->m_phases = {ownCompleted};

  using Phases = std::vector<Ref<AbstractLiveOpPhaseDefinition>>;
  // Results follow the order of the root. A derived phase takes the place of the one of its class,
  // and the leaf also gets the running phase that middle replaced.
  EXPECT_EQ(root->GetPhases(), (Phases{starting, running, completed}));
  EXPECT_EQ(middle->GetPhases(), (Phases{starting, ownRunning, completed}));
  EXPECT_EQ(leaf->GetPhases(), (Phases{starting, ownRunning, ownCompleted}));
}

TEST_F(LiveOpEventDefinitionTest, FindsInheritedFeaturesByClassAndId) {
  const auto first = row<LiveOpFeatureId>("first"), second = row<LiveOpFeatureId>("second");
  m_database->m_featureIds->Add(first);
  m_database->m_featureIds->Add(second);
  const auto tracker = [](const Ref<LiveOpFeatureId>& id) {
    auto feature = make<TrackerLiveOpFeatureDefinition>();
    feature->m_featureId.setValue(id.get());
    return feature;
  };
  auto quests = make<DailyQuestsLiveOpFeatureDefinition>();
  // Seven sets of daily quests make the fixed duration of seven days expected at the end.
  quests->m_questSets.resize(7);
  const auto base = addEvent("base"), event = addEvent("event", base);
  base->m_featureComponents = {tracker(first), quests};
  event->m_featureComponents = {tracker(second)};

  // Merging goes by class: the event's tracker replaces the one of its base, and the quests are
  // inherited, which leaves two features.
  EXPECT_EQ(event->GetFeatureDefinitionsInherited().size(), 2u);
  // Only the replaced tracker carried this id, so nothing answers to it any more.
  EXPECT_EQ(event->TryGetLogicFeatureDefinition<TrackerLiveOpFeatureDefinition>(first.get()), nullptr);
  EXPECT_EQ(event->TryGetLogicFeatureDefinition<TrackerLiveOpFeatureDefinition>(second.get()),
            event->m_featureComponents[0].get());
  // Quests carry no id, so that any finds them.
  EXPECT_EQ(event->TryGetLogicFeatureDefinition<AbstractQuestsLiveOpFeatureDefinition>(first.get()),
            quests.get());
  // Without an id the class alone decides, and neither event has a season pass.
  EXPECT_EQ(event->TryGetLogicFeatureDefinition<SeasonPassLiveOpFeatureDefinition>(), nullptr);
  EXPECT_EQ(event->GetFixedDuration(), TimeSpan::fromDays(7));
}

TEST_F(LiveOpEventDefinitionTest, ShowsInheritedComponentsInItsOwnSkin) {
  const auto skins = make<SkinDatabase>();
  // The skins live in a second database, which has to join the same registry for their guids to be
  // found.
  m_registry->AddDatabase(*skins);
  const auto key = row<SkinItemId>("infoPopup");
  skins->m_skinItemIds->Add(key);
  // Adds a skin that maps the shared key to the given asset and returns its guid. Summer and
  // winter thus differ only in what they show for the same key.
  const auto addSkin = [&](const std::string& asset) {
    auto mapping = make<SkinAssetKeyValue>();
    mapping->m_key.setGuid(key->m_Guid);
    mapping->m_reference = make<VeskAssetReferenceWrapper>();
    mapping->m_reference->m_AssetGUID = asset;
    auto skin = row<SkinObjectDefinition>(asset);
    skin->m_mapping = {mapping};
    skins->m_skinDefinitions->Add(skin);
    return skin->m_Guid;
  };
  const auto infoPopup = make<InfoPopupLiveopComponent>();
  infoPopup->m_skinnedInfoPopup.setGuid(key->m_Guid);
  const auto base = addEvent("base"), event = addEvent("event", base);
  // The components stand in the base alone, so the event inherits them, while the asset has to
  // follow from the skin of the event that is asked.
  base->m_dataComponents = {infoPopup, make<SecondBoardLiveOpComponent>()};
  base->m_skin.setGuid(addSkin("summer"));
  event->m_skin.setGuid(addSkin("winter"));
  // Comes after the rows are added and their references have guids, and before the first asset is
  // looked up.
  m_registry->PropagateRegistry();

  const auto assetIn = [](const LiveOpEventDefinition& shown) {
    return shown.GetComponent<InfoPopupLiveopComponent>()->m_skinnedInfoPopup.AssetWrapper()->m_AssetGUID;
  };
  EXPECT_EQ(assetIn(*event), "winter");
  EXPECT_EQ(assetIn(*base), "summer");
  // Asking the base in between must not switch the inherited component to the summer skin for
  // good.
  EXPECT_EQ(assetIn(*event), "winter") << "also while both are on";
  EXPECT_NE(event->GetComponent<SecondBoardLiveOpComponent>(), nullptr);
  EXPECT_EQ(event->GetComponent<LeaderboardDataComponent>(), nullptr);
}

TEST_F(LiveOpEventDefinitionTest, KnowsAnEventFamilyAlsoByItsNewName) {
  const auto family = make<LiveOpEventId>();
  family->m_Id = "GrandTour";
  // The row shares only its guid with the built-in id and not its name, so the lookup has to go by
  // guid. Toyshop has no row and gives null.
  family->m_Guid = LiveOpEventId::SeasonPass.m_Guid;
  m_database->m_eventIds->Add(family);
  EXPECT_EQ(m_database->m_eventIds->GetById(LiveOpEventId::SeasonPass), family.get());
  EXPECT_EQ(m_database->m_eventIds->GetById(LiveOpEventId::Toyshop), nullptr);
}

TEST_F(LiveOpEventDefinitionTest, SurvivesBeingBasedOnItself) {
  const auto first = addEvent("first"), second = addEvent("second", first);
  // Closes the circle: each event is now the base of the other, so a walk along the bases has to
  // notice when it comes round.
  first->m_baseDefinition.setGuid(second->m_Guid);
  first->m_phases = {make<StartingPhaseDefinition>()};
  second->m_phases = {make<StartingPhaseDefinition>()};
  // Both events have a phase of the same class, so each must keep its own over the one from its
  // base.
  EXPECT_EQ(first->GetPhases(), first->m_phases);
  EXPECT_EQ(second->GetPhases(), second->m_phases);
}

}  // namespace mirrowen
