#include <gtest/gtest.h>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpCutsceneSets.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "engine/Hash.h"
#include "liveops/LiveOpExtensionMethods.h"

namespace mirrowen {

template <class T>
static Ref<T> row(AbstractVeskTable& table, const char* id) {
  auto row = make<T>();
  row->m_Id = id;
  row->m_Guid = guidOfPath(id);
  table.Add(row);
  return row;
}

TEST(LiveOpExtensionMethods, TutorialsKnowTheNameOfTheirEvent) {
  EXPECT_EQ(GetEventTutorials(nullptr), nullptr);
  CMSService::Initialize();
  const auto event = row<LiveOpEventDefinition>(*CMS::liveOps()->m_eventDefinitions, "lanterns");
  EXPECT_EQ(GetEventTutorials(event.get()), nullptr);

  const auto tutorial = row<TutorialDefinition>(*CMS::content()->m_tutorials, "lanterns-begin");
  const auto name = row<LocTextDefinition>(*CMS::localisation()->m_locTexts, "event-lanterns");
  name->m_keyText = "Lantern Season";
  event->m_Name.setGuid(name->m_Guid);
  const auto component = make<LiveOpTutorialsComponent>();
  component->m_tutorialData = make<FeatureTutorial>();
  component->m_tutorialData->m_tutorials.resize(2);
  component->m_tutorialData->m_tutorials[0].setGuid(tutorial->m_Guid);
  event->m_dataComponents = {component};
  CMSService::SharedRegistry().PropagateRegistry(*event);
  EXPECT_TRUE(GetEventTutorials(event.get()));
  EXPECT_EQ(tutorial->m_stringReplacements["EVENTNAME"], "Lantern Season");
  EXPECT_EQ(GetEventCutscenes(event.get()), nullptr);
  CMSService::Dispose();
}

TEST(LiveOpExtensionMethods, AMissingSkinGivesTheDefault) {
  const auto key = make<SkinItemId>(), other = make<SkinItemId>();
  SkinItemReference reference;
  EXPECT_EQ(GetSkinItemOrDefault(reference, other.get()), other.get());
  reference.setValue(key.get());
  EXPECT_EQ(GetSkinItemOrDefault(reference, other.get()), other.get());
}

}  // namespace mirrowen
