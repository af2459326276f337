/*
 * Holds the save records for the tutorials a player has seen and for A/B test states, split into
 * active and past lists that share one state type. The state is declared ahead because the lists
 * refer to it before its definition.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class TestStateDto;

class TutorialModelDto : public VeskItem {
 public:
  std::vector<int32_t> m_deprecated_seenScriptedTutorials;
  std::vector<std::string> m_deprecated_seenCustomTutorials;
  std::vector<CmsId> m_seenTutorialIdentifiers;
  MIRROWEN_RECORD(TutorialModelDto, VeskItem)
};

class ABTestModelDto : public VeskItem {
 public:
  std::vector<Ref<TestStateDto>> m_activeStates;
  bool m_newUserProcessed = false;
  std::vector<Ref<TestStateDto>> m_pastStates;
  MIRROWEN_RECORD(ABTestModelDto, VeskItem)
};

class TestStateDto : public VeskItem {
 public:
  std::string m_testId;
  std::string m_variantId;
  bool m_pending = false;
  DateTime m_timestamp;
  int32_t m_revision = 0;

  // The same test in the same variant at the same time, pending or not.
  bool Equals(const TestStateDto& other) const {
    // m_pending and m_revision are left out, so two states that differ only in having revision 1
    // and 2 count as equal.
    return m_timestamp == other.m_timestamp && m_testId == other.m_testId && m_variantId == other.m_variantId;
  }
  MIRROWEN_RECORD(TestStateDto, VeskItem)
};

}  // namespace mirrowen
