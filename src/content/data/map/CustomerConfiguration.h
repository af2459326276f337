#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class CustomerConfig : public VeskItem {
 public:
  int32_t m_customers = 0;  // DRAFT reference array
  int32_t m_maxCustomersPresent = 0;
  int32_t m_disabledLocations = 0;  // DRAFT reference array
  int32_t m_disabledCustomers = 0;  // DRAFT reference array
  bool m_isLimitCustomers = false;
  int32_t m_disabledAreas = 0;  // DRAFT reference array
  MIRROWEN_RECORD(CustomerConfig, VeskItem)
};

class CriticConfig : public VeskItem {
 public:
  int32_t m_critics = 0;  // DRAFT reference array
  MIRROWEN_RECORD(CriticConfig, VeskItem)
};

class CustomerLocation : public VeskItem {
 public:
  Guid m_marker;
  int32_t m_facing = 0;
  MIRROWEN_RECORD(CustomerLocation, VeskItem)
};

}  // namespace mirrowen
