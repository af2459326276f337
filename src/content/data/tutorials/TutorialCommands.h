#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class IVeskUnion;
class TutorialConfig;

// Something that a step of a tutorial does while it runs. Commands name the step's objects by key; one that
// names an object nobody knows does nothing.
class TutorialCommand : public VeskItem {
 public:
  // What must be loaded before the tutorial starts.
  virtual std::vector<VeskAssetReferenceWrapper*> assets() const { return {}; }
  MIRROWEN_RECORD(TutorialCommand, VeskItem)

 protected:
  TutorialCommand() = default;
};

// Fills in an object made from a template and shows it.
class TutorialCommandConfigure : public TutorialCommand {
 public:
  std::string m_objectKey;
  std::vector<Ref<TutorialConfig>> m_configs;
  bool m_persistBeyondStep = false;

  std::vector<VeskAssetReferenceWrapper*> assets() const override;
  MIRROWEN_RECORD(TutorialCommandConfigure, TutorialCommand)
};

extern const IVeskUnion TutorialCommandInheritance;

}  // namespace mirrowen
