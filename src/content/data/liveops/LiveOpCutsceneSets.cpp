/*
 * Numbers the fields of cutscenes and of the sets that hold them, and lists the kinds of each in a
 * union. A set is stored through its base type by LiveOpCutscenesComponent, whose field names
 * LiveOpCutscenesInheritance, so a new kind of set needs an entry there with an unused number. The
 * entries are not in the order of the classes: the season pass set with ids is 6, although it is
 * defined right after the one numbered 3.
 */
#include "content/data/liveops/LiveOpCutsceneSets.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The two derived cutscenes use another macro, which takes an extra number before the fields. The
// order of outros in a board set matters, because the last one reached wins: with 0, 0.5 and 1, a
// progress of 0.7 picks the second, but with 0, 1 and 0.5 even full progress picks the 0.5 one.
MIRROWEN_FIELDS(Cutscene, FIELD(1, m_allowCutsceneToBePlayedOnceViewed), FIELD(2, m_playableAnimation))

MIRROWEN_FIELDS_BEFORE_BASE(ProgressionCutscene, 2, FIELD(0, m_progress))

MIRROWEN_FIELDS_BEFORE_BASE(ConditionalCutscene, 3, FIELD(1, m_conditions).of(DataConditionInheritance))

MIRROWEN_UNION(CutsceneInheritance,
               {&Cutscene::Record, 0},
               {&ProgressionCutscene::Record, 1},
               {&ConditionalCutscene::Record, 2})

MIRROWEN_FIELDS(LiveOpCutscenes)

MIRROWEN_FIELDS(EndOfContentCutscenes,
                FIELD(1, m_fullIntro),
                FIELD(2, m_fullOutro),
                FIELD(3, m_repeatIntro),
                FIELD(4, m_repeatOutro))

MIRROWEN_FIELDS(LiveOpBoardCutscenes, FIELD(4, m_introCutscene), FIELD(3, m_outroCutscenes))

MIRROWEN_FIELDS(LiveOpSeasonPassCutsceneEntry,
                FIELD(0, m_condition_oneOfShopItems),
                FIELD(1, m_cutsceneToPlay))

MIRROWEN_FIELDS(LiveOpSeasonPassCutscenes,
                FIELD(1, m_firstTimeIntro),
                FIELD(2, m_repeatIntro),
                FIELD(3, m_outroCutscenes))

MIRROWEN_FIELDS(LiveOpSeasonPassCutsceneIdEntry,
                FIELD(0, m_condition_ownedShopItemRewardIds),
                FIELD(1, m_cutsceneToPlay))

MIRROWEN_FIELDS(LiveOpSeasonPassCutscenesIds,
                FIELD(1, m_firstTimeIntroId),
                FIELD(2, m_repeatIntroId),
                FIELD(3, m_outroCutsceneIds))

MIRROWEN_FIELDS(LiveOpGoodCauseCutscenes, FIELD(1, m_intro), FIELD(2, m_outro))

MIRROWEN_FIELDS(LiveOpConditionalCutscenes, FIELD(1, m_introOptions), FIELD(2, m_outroOptions))

MIRROWEN_UNION(LiveOpCutscenesInheritance,
               {&LiveOpCutscenes::Record, 0},
               {&EndOfContentCutscenes::Record, 1},
               {&LiveOpBoardCutscenes::Record, 2},
               {&LiveOpSeasonPassCutscenes::Record, 3},
               {&LiveOpGoodCauseCutscenes::Record, 4},
               {&LiveOpConditionalCutscenes::Record, 5},
               {&LiveOpSeasonPassCutscenesIds::Record, 6})

}  // namespace mirrowen
