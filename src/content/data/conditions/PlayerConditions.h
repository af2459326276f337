/*
 * Describes what can be asked about a player: level, story progress, install, payments, sessions,
 * features, account and segment. Each condition is a record of its own on top of DataCondition and
 * holds only the operands of its question, typically a comparison or a two-way choice plus the
 * value or item to test against. They share no state, and no test of a player is written in these
 * classes.
 */
#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/conditions/DurationConditionComparison.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractPlayerSegmentDefinition;
class FeatureDefinition;

enum class FeatureConditionLogic : int32_t {
  Active = 0,
  Inactive = 1,
};

// The zero value is the negative answer here, while in the enums for features and segments zero is
// the positive one. A 0 or 1 can't be carried over from one to another.
enum class IdentityLinkedConditionLogic : int32_t {
  NotLinked = 0,
  Linked = 1,
};

enum class SegmentConditionLogic : int32_t {
  UserIsAssigned = 0,
  UserIsNotAssigned = 1,
};

// A default-built condition asks for level 0, the very first. The tenth level is written as 9.
class PlayerLevelCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;
  int32_t m_playerLevel = 0;  // the first level is 0
  MIRROWEN_RECORD(PlayerLevelCondition, DataCondition)
};

class StoryProgressionCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;
  // Text and not a number, because a part can be a word, and because 3.10 and 3.1 would be the
  // same number.
  std::string m_storyProgression;  // an address in the story: "3.Intro", "3.5", "3.Outro"
  MIRROWEN_RECORD(StoryProgressionCondition, DataCondition)
};

// Carries no operands: choosing this type is the whole question.
class NewPlayerCondition : public DataCondition {
  MIRROWEN_RECORD(NewPlayerCondition, DataCondition)
};

class PlayerInstallVersionCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;
  std::string m_installVersion;
  MIRROWEN_RECORD(PlayerInstallVersionCondition, DataCondition)
};

class PlayerDaysSinceInstallCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;
  int32_t m_days = 0;
  bool m_negateLogic = false;
  MIRROWEN_RECORD(PlayerDaysSinceInstallCondition, DataCondition)
};

class PlayerDaysSincePaymentCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;
  int32_t m_days = 0;
  bool m_negateLogic = false;
  MIRROWEN_RECORD(PlayerDaysSincePaymentCondition, DataCondition)
};

// What the player has spent in real money so far.
class PlayerValueToDateCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;
  // Whole cents keep the sum exact: 499 stands for 4.99 dollars. Being unsigned, it can't hold a
  // negative sum.
  uint32_t m_valueInUsdCents = 0;
  MIRROWEN_RECORD(PlayerValueToDateCondition, DataCondition)
};

class PlayerTimeSinceLastSession : public DataCondition {
 public:
  DurationConditionComparison m_compare = DurationConditionComparison::AfterTimeSpan;
  TimeSpan m_time;
  MIRROWEN_RECORD(PlayerTimeSinceLastSession, DataCondition)
};

class FeatureCondition : public DataCondition {
 public:
  VeskItemReference<FeatureDefinition> m_Feature;
  FeatureConditionLogic m_logic = FeatureConditionLogic::Active;
  MIRROWEN_RECORD(FeatureCondition, DataCondition)
};

// Whether the player's account can be found again through a sign-in.
class IdentityLinkedCondition : public DataCondition {
 public:
  IdentityLinkedConditionLogic m_logic = IdentityLinkedConditionLogic::NotLinked;
  MIRROWEN_RECORD(IdentityLinkedCondition, DataCondition)
};

class SegmentCondition : public DataCondition {
 public:
  VeskItemReference<AbstractPlayerSegmentDefinition> m_segment;
  SegmentConditionLogic m_logic = SegmentConditionLogic::UserIsAssigned;
  MIRROWEN_RECORD(SegmentCondition, DataCondition)
};

}  // namespace mirrowen
