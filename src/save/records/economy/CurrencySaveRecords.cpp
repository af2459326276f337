/*
 * Gives the stored members of the currency records the numbers under which a save knows them. A
 * CurrencyModelDto holds lists of the two smaller records, so saving or loading the model goes
 * through all three tables. A number stays with its member for good: if it passed to another one,
 * existing saves would load their value into the wrong place.
 */
#include "save/records/economy/CurrencySaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The list follows the order of the members in the class, not the numbers, so m_arcadeEnergy
// stands next to m_energy but has 24. The numbers 0 to 26 are all taken, and a new member would
// get 27. Only 25 and 26 are not deprecated; the others stay listed so that a balance in an old
// save still has a member to land in before it is moved to m_currencyValues.
MIRROWEN_FIELDS(CurrencyModelDto,
                FIELD(0, m_lives).deprecated(),
                FIELD(1, m_gems).deprecated(),
                FIELD(2, m_coins).deprecated(),
                FIELD(3, m_energy).deprecated(),
                FIELD(24, m_arcadeEnergy).deprecated(),
                FIELD(4, m_experience).deprecated(),
                FIELD(5, m_boosterHorizontalBlast).deprecated(),
                FIELD(6, m_boosterHammer).deprecated(),
                FIELD(7, m_boosterShuffle).deprecated(),
                FIELD(8, m_boosterEggTimer).deprecated(),
                FIELD(9, m_preLevelBoosterRollingPinSingle).deprecated(),
                FIELD(10, m_preLevelBoosterRollingPinCross).deprecated(),
                FIELD(11, m_preLevelBoosterRollingPin3x3).deprecated(),
                FIELD(22, m_tipJarPoints).deprecated(),
                FIELD(17, m_stars).deprecated(),
                FIELD(18, m_liveOpEventPoints).deprecated(),
                FIELD(19, m_liveOpToyshopPoints).deprecated(),
                FIELD(20, m_seasonPassPoints).deprecated(),
                FIELD(21, m_liveOpArcadePoints).deprecated(),
                FIELD(12, m_hasUsedFreeEgp).deprecated(),
                FIELD(13, m_hasSeenPreLevelBoosterTutorial1).deprecated(),
                FIELD(14, m_hasSeenPreLevelBoosterTutorial2).deprecated(),
                FIELD(15, m_hasSeenPreLevelBoosterTutorial3).deprecated(),
                FIELD(16, m_energyRefillCostDto).deprecated(),
                FIELD(23, m_arcadeEnergyRefillCostDto).deprecated(),
                FIELD(25, m_currencyValues),
                FIELD(26, m_energyRefillCosts))

MIRROWEN_FIELDS(CurrencyValueDto, FIELD(0, m_currencyId), FIELD(1, m_name), FIELD(2, m_value))

MIRROWEN_FIELDS(EnergyRefillCostDto,
                FIELD(2, m_currencyId),
                FIELD(0, m_cyclesSinceOriginForLastReset),
                FIELD(1, m_refillsSinceLastReset),
                FIELD(3, m_lastCycleDiscountActive),
                FIELD(4, m_discountActive))

}  // namespace mirrowen
