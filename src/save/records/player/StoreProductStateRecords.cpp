/*
 * Numbers the fields of product states, their feature states and purchase records, and defines the
 * unions for them. Product states nest: m_childProducts goes through the union of product states
 * itself, so a composite product, tag 1, can stand among the children of another product. Feature
 * states have a separate union, with used stock at tag 1 and a board item at tag 2.
 */
#include "save/records/player/StoreProductStateRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The composite counts its own fields from 1, apart from those of its base record. In that base
// record, m_childProducts and m_featureState each leave the next number free, so the count goes 5,
// 7, 9 and reaches 12 with eleven fields.
MIRROWEN_FIELDS(CompositeProductStateDTO, FIELD(1, m_dateEvaluated), FIELD(2, m_productsEvaluatedPreviously))

MIRROWEN_FIELDS(StoreProductStateDTO,
                FIELD(0, m_stateId),
                FIELD(1, m_stateGuid),
                FIELD(2, m_productDefinitionId),
                FIELD(3, m_dateActivated),
                FIELD(4, m_dateDeactivated),
                FIELD(5, m_childProducts).of(StoreProductStateDTOInheritance),
                FIELD(7, m_featureState).of(AbstractStoreProductFeatureStateDTOInheritance),
                FIELD(9, m_dynamicProduct),
                FIELD(10, m_dateSeen),
                FIELD(11, m_datePurchased),
                FIELD(12, m_stateChecksum))

MIRROWEN_FIELDS(DynamicBoardItemProductFeatureStateDTO, FIELD(1, m_boardItemId))

MIRROWEN_FIELDS(StockProductFeatureStateDTO, FIELD(1, m_usedStock))

MIRROWEN_FIELDS(AbstractStoreProductFeatureStateDTO)

MIRROWEN_FIELDS(StorePurchaseRecordDto, FIELD(0, m_purcahseId), FIELD(1, m_productId), FIELD(2, m_timestamp))

MIRROWEN_UNION(StoreProductStateDTOInheritance,
               {&StoreProductStateDTO::Record, 0},
               {&CompositeProductStateDTO::Record, 1})

MIRROWEN_UNION(AbstractStoreProductFeatureStateDTOInheritance,
               {&AbstractStoreProductFeatureStateDTO::Record, 0},
               {&StockProductFeatureStateDTO::Record, 1},
               {&DynamicBoardItemProductFeatureStateDTO::Record, 2})

MIRROWEN_UNION(StorePurchaseRecordDtoInheritance, {&StorePurchaseRecordDto::Record, 0})

}  // namespace mirrowen
