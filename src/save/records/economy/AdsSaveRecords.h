#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class AdRecordDto;

// The ads that were watched, one record a kind of reward and board.
class AdsModelDto : public VeskItem {
 public:
  Ref<AdRecordDto> m_energyAdDto;
  Ref<AdRecordDto> m_bubbleAdDto;
  Ref<AdRecordDto> m_generatorAdDto;
  Ref<AdRecordDto> m_storeItemAdDto;
  Ref<AdRecordDto> m_storeCardPackAdDto;
  Ref<AdRecordDto> m_boardItemShopRefreshAdDto;
  Ref<AdRecordDto> m_arcadeEnergyAdDto;
  Ref<AdRecordDto> m_toyshopEnergyAdDto;
  Ref<AdRecordDto> m_mainEnergyDiscountAdDto;
  Ref<AdRecordDto> m_arcadeEnergyDiscountAdDto;
  Ref<AdRecordDto> m_toyshopEnergyDiscountAdDto;
  Ref<AdRecordDto> m_mainEnergyAdDto;
  Ref<AdRecordDto> m_mainBubbleAdDto;
  Ref<AdRecordDto> m_mainGeneratorAdDto;
  Ref<AdRecordDto> m_arcadeBubbleAdDto;
  Ref<AdRecordDto> m_toyshopBubbleAdDto;
  Ref<AdRecordDto> m_arcadeGeneratorAdDto;
  Ref<AdRecordDto> m_toyshopGeneratorAdDto;
  Ref<AdRecordDto> m_mainBoardItemShopRefreshAdDto;
  Ref<AdRecordDto> m_arcadeBoardItemShopRefreshAdDto;
  Ref<AdRecordDto> m_toyshopBoardItemShopRefreshAdDto;
  MIRROWEN_RECORD(AdsModelDto, VeskItem)
};

// Watched times of the current cycle; a cycle is counted from the origin of its schedule.
class AdRecordDto : public VeskItem {
 public:
  int32_t m_cyclesSinceOrigin = 0;
  std::vector<DateTime> m_watchTimesThisCycle;
  MIRROWEN_RECORD(AdRecordDto, VeskItem)
};

}  // namespace mirrowen
