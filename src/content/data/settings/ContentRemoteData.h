#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class ABTestDefinition;
class AbstractPlayerSegmentDefinition;
class AbstractStorePresentationRuleDefinition;
class AbstractStorePricePointDefinition;
class AbstractStoreProductDefinition;
class LiveOpEventDefinition;
class StoreOfferId;

// The root of the remote-data file: rows that the backend delivers after the game was installed. At every
// start they join the tables they are meant for, in place of a row with the same guid and id.
class ContentRemoteData : public VeskItem {
 public:
  std::vector<Ref<LiveOpEventDefinition>> m_liveOpDefinition;
  std::vector<Ref<AbstractStorePresentationRuleDefinition>> m_monetisation_presentationRules;
  std::vector<Ref<AbstractStorePricePointDefinition>> m_monetisation_pricePoints;
  std::vector<Ref<AbstractStoreProductDefinition>> m_monetisation_storeProducts;
  std::vector<Ref<AbstractPlayerSegmentDefinition>> m_settings_segments;
  std::vector<Ref<StoreOfferId>> m_monetisation_offerIds;
  std::vector<Ref<ABTestDefinition>> m_settings_abTests;
  MIRROWEN_RECORD(ContentRemoteData, VeskItem)
};

// A test environment, by the name of its folder on the remote-data service.
class EnvironmentRemoteData : public VeskItem {
 public:
  std::string m_id;
  MIRROWEN_RECORD(EnvironmentRemoteData, VeskItem)
};

}  // namespace mirrowen
