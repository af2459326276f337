#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStoreProductFeatureStateDTO;
class StoreProductStateDTO;

class CompositeProductStateDTO : public VeskTableItem {
 public:
  DateTime m_dateEvaluated;  // DRAFT absent: minimum date-time
  std::vector<Guid> m_productsEvaluatedPreviously;
  MIRROWEN_RECORD(CompositeProductStateDTO, VeskTableItem)
};

class StoreProductStateDTO : public CompositeProductStateDTO {
 public:
  std::string m_stateId;
  Guid m_stateGuid;
  CmsId m_productDefinitionId;
  DateTime m_dateActivated;  // DRAFT absent: minimum date-time
  DateTime m_dateDeactivated;  // DRAFT absent: minimum date-time
  std::vector<Ref<StoreProductStateDTO>> m_childProducts;
  std::vector<Ref<AbstractStoreProductFeatureStateDTO>> m_featureState;
  bool m_dynamicProduct = false;
  DateTime m_dateSeen;  // DRAFT absent: minimum date-time
  DateTime m_datePurchased;  // DRAFT absent: minimum date-time
  std::string m_stateChecksum;
  MIRROWEN_RECORD(StoreProductStateDTO, CompositeProductStateDTO)
};

class DynamicBoardItemProductFeatureStateDTO : public VeskTableItem {
 public:
  CmsId m_boardItemId;
  MIRROWEN_RECORD(DynamicBoardItemProductFeatureStateDTO, VeskTableItem)
};

class StockProductFeatureStateDTO : public DynamicBoardItemProductFeatureStateDTO {
 public:
  int32_t m_usedStock = 0;
  MIRROWEN_RECORD(StockProductFeatureStateDTO, DynamicBoardItemProductFeatureStateDTO)
};

// DRAFT
class AbstractStoreProductFeatureStateDTO : public StockProductFeatureStateDTO {
  MIRROWEN_RECORD(AbstractStoreProductFeatureStateDTO, StockProductFeatureStateDTO)
};

class StorePurchaseRecordDto : public VeskItem {
 public:
  std::string m_purcahseId;
  std::string m_productId;
  DateTime m_timestamp;  // DRAFT absent: minimum date-time
  MIRROWEN_RECORD(StorePurchaseRecordDto, VeskItem)
};

extern const IVeskUnion StoreProductStateDTOInheritance;

extern const IVeskUnion AbstractStoreProductFeatureStateDTOInheritance;

extern const IVeskUnion StorePurchaseRecordDtoInheritance;

}  // namespace mirrowen
