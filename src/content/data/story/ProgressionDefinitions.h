#pragma once

#include <string>
#include <vector>

#include "engine/Guid.h"
#include "foundation/Engine.h"

// What story and player levels have in common: content that the progression makes a tree of nodes from.
namespace mirrowen {

// How far a day, a task or a level has come.
enum class ProgressionStep : int32_t {
  None = 0,
  Visible = 2,
  Unlocked = 4,
  Started = 8,
  Completed = 16,
  Seen = 32,
};

class IProgressionDefinition;

// A step that waits until another node has come far enough.
struct ProgressionNodeStateCondition {
  ProgressionStep step = ProgressionStep::None;
  IProgressionDefinition* requiredNode = nullptr;
  ProgressionStep requiredStep = ProgressionStep::None;
};

// The content of one node.
class IProgressionDefinition {
 public:
  virtual const Guid& guid() const = 0;
  virtual const std::string& id() const = 0;
  // In the order in which they are played.
  virtual std::vector<IProgressionDefinition*> GetChildren() const { return {}; }
  virtual std::vector<ProgressionNodeStateCondition> stateConditions() const { return {}; }

 protected:
  virtual ~IProgressionDefinition() = default;
};

// The nodes at the top of one tree.
class IProgressionTimelineDefinition {
 public:
  virtual const std::string& id() const = 0;
  virtual std::vector<IProgressionDefinition*> GetProgressionNodes() const = 0;

 protected:
  virtual ~IProgressionTimelineDefinition() = default;
};

// For content that has no guid of its own. The progression derives one from the parent's guid and the place
// below it, and keeps it here for as long as the place stays the same.
class IProgressionItemTemporaryGuid {
 public:
  Guid temporaryGuid;
  int32_t temporaryGuidIndex = -1;

 protected:
  virtual ~IProgressionItemTemporaryGuid() = default;
};

}  // namespace mirrowen
