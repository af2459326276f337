/*
 * Binds the board settings to their field numbers. The scene and popup references, effect rows,
 * prices and timings all sit in one flat record, next to the nested move hints. The classes of the
 * nested records are only declared in the header, so their headers come in here.
 */
#include "content/data/settings/GameplayModuleSettings.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "content/data/settings/MoveHintSettings.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers run from 0 to 36, but 12, 21, 23 and 29 belong to no member. They are therefore no
// count of the fields: there are 33 of them, and the last has number 36. A new member needs a
// number that no other line has, since two members under one number could not be told apart.
MIRROWEN_FIELDS(GameplayModuleSettings,
                FIELD(0, m_hudController),
                FIELD(1, m_boostersController),
                FIELD(2, m_celebrationController),
                FIELD(3, m_gameplayControllerScene),
                FIELD(4, m_winPopup),
                FIELD(5, m_hardWinPopup),
                FIELD(6, m_losePopup),
                FIELD(7, m_hardLosePopup),
                FIELD(8, m_egpPopup),
                FIELD(9, m_freeEgpPopup),
                FIELD(10, m_hardEgpPopup),
                FIELD(11, m_freeHardEgpPopup),
                FIELD(13, m_quitConfirmationPopup),
                FIELD(14, m_hardQuitConfirmationPopup),
                FIELD(15, m_settingsPopup),
                FIELD(16, m_hardSettingsPopup),
                FIELD(17, m_egpEffectPopup),
                FIELD(18, m_LevelAreaDefinition),
                FIELD(19, m_chainEffectDefinition),
                FIELD(20, m_itemDestroyEffectDefinition),
                FIELD(22, m_extraMovesToAward),
                FIELD(24, m_extraMovesCost),
                FIELD(25, m_startLevelPopup),
                FIELD(26, m_playZoneBlinderDefinition),
                FIELD(27, m_lastAutoStartLevelIndex),
                FIELD(28, m_moveHintSettings),
                FIELD(30, m_winSequenceCoinIntervalMilliseconds),
                FIELD(31, m_winSequenceCoinDurationSeconds),
                FIELD(32, m_disableTapToTop),
                FIELD(33, m_baseCoinsForLevelWin),
                FIELD(34, m_boredCustomerTimer),
                FIELD(35, m_timeSkipGraceAttempts),
                FIELD(36, m_timeSkipForgivenessDays))

}  // namespace mirrowen
