/*
 * Numbers the fields of the survey records and tags the two offer types, 0 for the plain one and 1
 * for the one that also notes a level.
 */
#include "save/records/player/SurveySaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The list goes through the union, so both offer types fit in it. SurveyOfferPlayerLevelDto
// numbers its one field 1 and leaves 0 free.
MIRROWEN_FIELDS(SurveyModelDto, FIELD(0, m_surveysOffered).of(SurveyOfferDtoInheritance))

MIRROWEN_FIELDS(SurveyOfferDto,
                FIELD(0, m_id),
                FIELD(1, m_lastOfferedTime),
                FIELD(2, m_offeredCount),
                FIELD(3, m_accepted),
                FIELD(4, m_triggerStatus))

MIRROWEN_FIELDS(SurveyOfferPlayerLevelDto, FIELD(1, m_lastLevelOffered))

MIRROWEN_UNION(SurveyOfferDtoInheritance,
               {&SurveyOfferDto::Record, 0},
               {&SurveyOfferPlayerLevelDto::Record, 1})

}  // namespace mirrowen
