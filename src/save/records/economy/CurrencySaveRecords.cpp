#include "save/records/economy/CurrencySaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/economy/RetiredFeatureRecords.h"

namespace mirrowen {

MIRROWEN_FIELDS(CurrencyModelDto,
                FIELD(0, m_lives),
                FIELD(1, m_gems),
                FIELD(2, m_coins),
                FIELD(3, m_energy),
                FIELD(4, m_experience),
                FIELD(5, m_boosterHorizontalBlast),
                FIELD(6, m_boosterHammer),
                FIELD(7, m_boosterShuffle),
                FIELD(8, m_boosterEggTimer),
                FIELD(9, m_preLevelBoosterRollingPinSingle),
                FIELD(10, m_preLevelBoosterRollingPinCross),
                FIELD(11, m_preLevelBoosterRollingPin3x3),
                FIELD(12, m_hasUsedFreeEgp),
                FIELD(13, m_hasSeenPreLevelBoosterTutorial1),
                FIELD(14, m_hasSeenPreLevelBoosterTutorial2),
                FIELD(15, m_hasSeenPreLevelBoosterTutorial3),
                FIELD(16, m_energyRefillCostDto),
                FIELD(17, m_stars),
                FIELD(18, m_liveOpEventPoints),
                FIELD(19, m_liveOpToyshopPoints),
                FIELD(20, m_seasonPassPoints),
                FIELD(21, m_liveOpArcadePoints),
                FIELD(22, m_tipJarPoints),
                FIELD(23, m_arcadeEnergyRefillCostDto),
                FIELD(24, m_arcadeEnergy),
                FIELD(25, m_currencyValues),
                FIELD(26, m_energyRefillCosts))

MIRROWEN_FIELDS(CurrencyValueDto,
                FIELD(0, m_currencyId),
                FIELD(1, m_name),
                FIELD(2, m_value))

}  // namespace mirrowen
