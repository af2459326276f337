/*
 * Lays out what a save keeps of seen tutorials and A/B tests: plain data without logic, where
 * active and past tests hold references to the same kind of state record.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

// Needed ahead of its definition, since ABTestModelDto already names it in its lists.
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
  MIRROWEN_RECORD(TestStateDto, VeskItem)
};

}  // namespace mirrowen
