#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class TutorialCommand : public VeskItem {
  MIRROWEN_RECORD(TutorialCommand, VeskItem)
};

class TutorialCommandConfigure : public TutorialCommand {
 public:
  std::string m_objectKey;
  int32_t m_configs = 0;  // DRAFT array of union TutorialConfigInheritance (values)
  bool m_persistBeyondStep = false;
  MIRROWEN_RECORD(TutorialCommandConfigure, TutorialCommand)
};

extern const IVeskUnion TutorialCommandInheritance;

}  // namespace mirrowen
