#pragma once

#include "content/data/tutorials/TutorialCommands.h"

namespace mirrowen {

class LevelLayoutItem;

// The board under a tutorial. The restrictions hold for the length of the step: only what one of them allows
// can be done, and nothing outside the board can be touched. Where a restriction names no object, any will
// do.

class TutorialCommandRestrictDrag : public TutorialCommand {
 public:
  std::string m_startObjectKey;
  std::string m_endObjectKey;
  MIRROWEN_RECORD(TutorialCommandRestrictDrag, TutorialCommand)
};

class TutorialCommandRestrictMerge : public TutorialCommand {
 public:
  std::string m_startObjectKey;
  std::string m_targetObjectKey;
  MIRROWEN_RECORD(TutorialCommandRestrictMerge, TutorialCommand)
};

class TutorialCommandRestrictActivation : public TutorialCommand {
 public:
  std::string m_objectKey;
  MIRROWEN_RECORD(TutorialCommandRestrictActivation, TutorialCommand)
};

class TutorialCommandRestrictSelection : public TutorialCommand {
 public:
  std::string m_objectKey;
  bool m_forceDeselect = true;
  MIRROWEN_RECORD(TutorialCommandRestrictSelection, TutorialCommand)
};

class TutorialCommandRestrictStoragePut : public TutorialCommand {
 public:
  std::string m_objectKey;
  MIRROWEN_RECORD(TutorialCommandRestrictStoragePut, TutorialCommand)
};

// No generator finishes charging.
class TutorialCommandRestrictChargeTimer : public TutorialCommand {
 public:
  std::string m_objectKey;  // not used
  MIRROWEN_RECORD(TutorialCommandRestrictChargeTimer, TutorialCommand)
};

// The same; generators that don't charge yet begin to, as if that long ago.
class TutorialCommandRestrictAndSetChargeTimer : public TutorialCommand {
 public:
  int32_t m_chargeTime = 0;  // in minutes
  MIRROWEN_RECORD(TutorialCommandRestrictAndSetChargeTimer, TutorialCommand)
};

// The generator makes these items, one after the other.
class TutorialCommandRestrictGeneration : public TutorialCommand {
 public:
  std::string m_objectKey;
  std::vector<Ref<LevelLayoutItem>> m_generatedEntities;
  MIRROWEN_RECORD(TutorialCommandRestrictGeneration, TutorialCommand)
};

// Scrolls the orders to the customer.
class TutorialCommandFocusCustomer : public TutorialCommand {
 public:
  std::string m_objectKey;
  MIRROWEN_RECORD(TutorialCommandFocusCustomer, TutorialCommand)
};

class TutorialCommandSelectBoardItem : public TutorialCommand {
 public:
  std::string m_objectKey;
  MIRROWEN_RECORD(TutorialCommandSelectBoardItem, TutorialCommand)
};

}  // namespace mirrowen
