#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class ABTestDefinition;
class AbstractPlayerSegmentDefinition;
class AbstractStorePresentationRuleDefinition;
class AbstractStorePricePointDefinition;
class AbstractStoreProductDefinition;
class LiveOpEventDefinition;
class StoreOfferId;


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

class EnvironmentRemoteData : public VeskItem {
 public:
  std::string m_id;
  MIRROWEN_RECORD(EnvironmentRemoteData, VeskItem)
};

}  // namespace mirrowen
