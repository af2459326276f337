/*
 * Gathers the record types that stand at the top of saved data in one table and gives it out as a
 * read-only span, so that users of the span need not include the many record headers.
 */
#include "save/records/SaveRecords.h"

#include "save/records/board/GameplaySaveRecords.h"
#include "save/records/economy/BoardActivityTrackingRecords.h"
#include "save/records/economy/CloudSaveRecords.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "save/records/player/MapSaveRecords.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/RegistrySaveRecords.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "save/records/player/TipJarAndShopSaveRecords.h"

namespace mirrowen {

static constexpr const RecordType* roots[] = {
    &PlayerModelDto::Record,
    &GameplayModelDto::Record,
    &RegistryModelDto::Record,
    &IdentityLinkageDto::Record,
    &CoreStateDiffTrackingDto::Record,
    &TitleDataModelDto::Record,
    // Of former versions:
    &CustomerModelDto::Record,
    &MetaInteractionTrackingDto::Record,
    &MonetisationRegistryPresentationRuleDto::Record,
    &MonetisationRegistryPurchaseRecordDto::Record,
    &StorePurchaseRecordDto::Record,
};

// The span only points at the array, which is static and so lasts for the whole run. constinit
// makes the compiler refuse a start value that needs code at run time, so initialisers in other
// files can read it in any order.
constinit const std::span<const RecordType* const> saveRecords = roots;

}  // namespace mirrowen
