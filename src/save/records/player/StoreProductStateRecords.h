#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

// What a feature of a product remembers.
class AbstractStoreProductFeatureStateDTO : public VeskItem {
  MIRROWEN_RECORD(AbstractStoreProductFeatureStateDTO, VeskItem)

 protected:
  AbstractStoreProductFeatureStateDTO() = default;
};

class StockProductFeatureStateDTO : public AbstractStoreProductFeatureStateDTO {
 public:
  int32_t m_usedStock = 0;
  MIRROWEN_RECORD(StockProductFeatureStateDTO, AbstractStoreProductFeatureStateDTO)
};

class DynamicBoardItemProductFeatureStateDTO : public AbstractStoreProductFeatureStateDTO {
 public:
  CmsId m_boardItemId;
  MIRROWEN_RECORD(DynamicBoardItemProductFeatureStateDTO, AbstractStoreProductFeatureStateDTO)
};

extern const IVeskUnion AbstractStoreProductFeatureStateDTOInheritance;

// A product's current activation. Products nest; a state finds its product again by the guid of its place in
// the hierarchy.
class StoreProductStateDTO : public VeskItem {
 public:
  std::string m_stateId;
  Guid m_stateGuid;
  CmsId m_productDefinitionId;
  DateTime m_dateActivated;
  DateTime m_dateDeactivated;
  std::vector<Ref<StoreProductStateDTO>> m_childProducts;
  std::vector<Ref<AbstractStoreProductFeatureStateDTO>> m_featureState;
  bool m_dynamicProduct = false;
  DateTime m_dateSeen;
  DateTime m_datePurchased;
  std::string m_stateChecksum;
  MIRROWEN_RECORD(StoreProductStateDTO, VeskItem)
};

class CompositeProductStateDTO : public StoreProductStateDTO {
 public:
  DateTime m_dateEvaluated;
  std::vector<Guid> m_productsEvaluatedPreviously;
  MIRROWEN_RECORD(CompositeProductStateDTO, StoreProductStateDTO)
};

extern const IVeskUnion StoreProductStateDTOInheritance;

// Of a former version; nothing holds one any more.
class StorePurchaseRecordDto : public VeskItem {
 public:
  std::string m_purcahseId;
  std::string m_productId;
  DateTime m_timestamp;
  MIRROWEN_RECORD(StorePurchaseRecordDto, VeskItem)
};

extern const IVeskUnion StorePurchaseRecordDtoInheritance;

}  // namespace mirrowen
