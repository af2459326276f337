#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class BoardDefinition;
class IVeskUnion;

// How the conditions of a list combine.
enum class TutorialLogicType : int32_t {
  And = 0,       // all hold at once
  Or = 1,        // one holds
  Sequence = 2,  // they have held one after the other
};

// What a step of a tutorial waits for. Things that happen count from the moment the step starts.
class TutorialCondition : public VeskItem {
  MIRROWEN_RECORD(TutorialCondition, VeskItem)

 protected:
  TutorialCondition() = default;
};

// Steps pass over it as if it were not there.
class TutorialConditionLogic : public TutorialCondition {
 public:
  std::vector<Ref<TutorialCondition>> m_subconditions;
  TutorialLogicType m_conditionLogic = TutorialLogicType::And;
  MIRROWEN_RECORD(TutorialConditionLogic, TutorialCondition)
};

// The button below the object was clicked.
class TutorialConditionClicked : public TutorialCondition {
 public:
  std::string m_objectKey;
  std::string m_buttonPath;
  MIRROWEN_RECORD(TutorialConditionClicked, TutorialCondition)
};

class TutorialConditionMerge : public TutorialCondition {
 public:
  int32_t m_mergeCount = 1;
  MIRROWEN_RECORD(TutorialConditionMerge, TutorialCondition)
};

// That board is open, or any when none is named.
class TutorialConditionBoardOpen : public TutorialCondition {
 public:
  VeskItemReference<BoardDefinition> m_boardDefinition;
  MIRROWEN_RECORD(TutorialConditionBoardOpen, TutorialCondition)
};

// Items or boosters on the board were tapped into action.
class TutorialConditionActivate : public TutorialCondition {
 public:
  int32_t m_activationCount = 1;
  MIRROWEN_RECORD(TutorialConditionActivate, TutorialCondition)
};

// A popup whose name contains the text is open, or any without a text.
class TutorialConditionPopupOpen : public TutorialCondition {
 public:
  std::string m_optionalPopupName;
  MIRROWEN_RECORD(TutorialConditionPopupOpen, TutorialCondition)
};

// Always holds.
class TutorialConditionCustomerSitting : public TutorialCondition {
 public:
  bool m_noCustomers = false;
  MIRROWEN_RECORD(TutorialConditionCustomerSitting, TutorialCondition)
};

class TutorialConditionObjectActivity : public TutorialCondition {
 public:
  std::string m_objectKey;
  bool m_active = false;
  MIRROWEN_RECORD(TutorialConditionObjectActivity, TutorialCondition)
};

class TutorialConditionDelayTime : public TutorialCondition {
 public:
  float m_delayTime = 0;  // in seconds, while the condition is being asked
  MIRROWEN_RECORD(TutorialConditionDelayTime, TutorialCondition)
};

class TutorialConditionNoPopUps : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionNoPopUps, TutorialCondition)
};

class TutorialConditionNoCutscenes : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionNoCutscenes, TutorialCondition)
};

// An item was selected on the board.
class TutorialConditionSelect : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionSelect, TutorialCondition)
};

class TutorialConditionStoragePutItem : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionStoragePutItem, TutorialCondition)
};

class TutorialConditionStorageRetrieveItem : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionStorageRetrieveItem, TutorialCondition)
};

class TutorialConditionConsume : public TutorialCondition {
 public:
  int32_t m_activationCount = 1;
  MIRROWEN_RECORD(TutorialConditionConsume, TutorialCondition)
};

// The player began to choose the look of a map upgrade.
class TutorialConditionUpgradeActivated : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionUpgradeActivated, TutorialCondition)
};

// That choice ended.
class TutorialConditionUpgradeConfirmed : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionUpgradeConfirmed, TutorialCondition)
};

// When the step starts, the player's coins pay for more story tasks than that.
class TutorialConditionHoardedProgress : public TutorialCondition {
 public:
  int32_t m_amount = 0;
  MIRROWEN_RECORD(TutorialConditionHoardedProgress, TutorialCondition)
};

// Always holds.
class TutorialConditionIsAndroid : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionIsAndroid, TutorialCondition)
};

// The popup that asks for notifications was answered, either way.
class TutorialConditionNotificationsPopupCancelled : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionNotificationsPopupCancelled, TutorialCondition)
};

// What the row names has a customer at the open board; without a row, anyone.
class TutorialConditionBoardHasCustomer : public TutorialCondition {
 public:
  VeskItemReference<VeskTableItem> m_referenceObject;
  MIRROWEN_RECORD(TutorialConditionBoardHasCustomer, TutorialCondition)
};

class TutorialConditionBoardIsFull : public TutorialCondition {
  MIRROWEN_RECORD(TutorialConditionBoardIsFull, TutorialCondition)
};

class TutorialConditionRewardReceived : public TutorialCondition {
 public:
  int32_t m_activationCount = 1;
  MIRROWEN_RECORD(TutorialConditionRewardReceived, TutorialCondition)
};

extern const IVeskUnion TutorialConditionInheritance;

}  // namespace mirrowen
