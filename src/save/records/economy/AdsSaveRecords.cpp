/*
 * Numbers the ad records of the save, and the cycle and watch times inside each such record.
 */
#include "save/records/economy/AdsSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The four deprecated fields name no board, and each has a main, arcade and toyshop field beside
// it: 4 is matched by 17, 18 and 19. They keep their numbers, so that 0, 1, 2 and 4 don't come to
// mean something else. The highest number taken is 20, by m_storeCardPackAdDto, although it stands
// fifth.
MIRROWEN_FIELDS(AdsModelDto,
                FIELD(0, m_energyAdDto).deprecated(),
                FIELD(1, m_bubbleAdDto).deprecated(),
                FIELD(2, m_generatorAdDto).deprecated(),
                FIELD(3, m_storeItemAdDto),
                FIELD(20, m_storeCardPackAdDto),
                FIELD(4, m_boardItemShopRefreshAdDto).deprecated(),
                FIELD(5, m_arcadeEnergyAdDto),
                FIELD(6, m_toyshopEnergyAdDto),
                FIELD(7, m_mainEnergyDiscountAdDto),
                FIELD(8, m_arcadeEnergyDiscountAdDto),
                FIELD(9, m_toyshopEnergyDiscountAdDto),
                FIELD(10, m_mainEnergyAdDto),
                FIELD(11, m_mainBubbleAdDto),
                FIELD(12, m_mainGeneratorAdDto),
                FIELD(13, m_arcadeBubbleAdDto),
                FIELD(14, m_toyshopBubbleAdDto),
                FIELD(15, m_arcadeGeneratorAdDto),
                FIELD(16, m_toyshopGeneratorAdDto),
                FIELD(17, m_mainBoardItemShopRefreshAdDto),
                FIELD(18, m_arcadeBoardItemShopRefreshAdDto),
                FIELD(19, m_toyshopBoardItemShopRefreshAdDto))

MIRROWEN_FIELDS(AdRecordDto, FIELD(0, m_cyclesSinceOrigin), FIELD(1, m_watchTimesThisCycle))

}  // namespace mirrowen
