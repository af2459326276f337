#include "content/data/store/ActivationControls.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/store/PresentationRuleDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractActivationControlDateRange)

MIRROWEN_FIELDS(AbstractStoreActivationControlDefinition)

MIRROWEN_FIELDS(StoreOfferId)

MIRROWEN_FIELDS(TriggerActivationControlDefinition,
                FIELD(1, m_disqualifyConditions).of(DataConditionInheritance),
                FIELD(3, m_activateTriggers).of(StorePresentationRuleTriggerInheritance),
                FIELD(5, m_deactivateTriggers).of(StorePresentationRuleTriggerInheritance),
                FIELD(7, m_DateRange).of(AbstractActivationControlDateRangeInheritance))

MIRROWEN_FIELDS(ConditionalActivationControlDefinition,
                FIELD(1, m_disqualifyConditions).of(DataConditionInheritance),
                FIELD(3, m_conditions).of(DataConditionInheritance),
                FIELD(5, m_DateRange).of(AbstractActivationControlDateRangeInheritance))

MIRROWEN_FIELDS(UniqueOfferActivationControlDefinition,
                FIELD(1, m_offerId),
                FIELD(2, m_activateTriggers).of(StorePresentationRuleTriggerInheritance),
                FIELD(4, m_DateRange).of(AbstractActivationControlDateRangeInheritance))

MIRROWEN_FIELDS(ActivationControlAbsoluteDateRange,
                FIELD(1, m_startDate),
                FIELD(2, m_endDate))

MIRROWEN_FIELDS(ActivationControlRelativeDateRange,
                FIELD(1, m_startDate),
                FIELD(2, m_endDate))

MIRROWEN_FIELDS(ActivationControlRelativeLiveOpDateRange,
                FIELD(1, m_LiveOpId),
                FIELD(2, m_ThemeId))

MIRROWEN_FIELDS(DateTimeRelative,
                FIELD(0, m_relativeTo),
                FIELD(1, m_comparison),
                FIELD(2, m_offset))

MIRROWEN_UNION(AbstractStoreActivationControlDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractActivationControlDateRangeInheritance)  // DRAFT

}  // namespace mirrowen
