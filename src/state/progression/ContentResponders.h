#pragma once

#include "content/data/story/ProgressionResponders.h"
#include "state/progression/ProgressionResponders.h"

namespace mirrowen {

class ProgressionFrameworkItemIndex;

// What holds on a stretch of the story, by the kind of content that says so. Whoever brings it about asks a
// timeline for those in force:
//
//   for (const auto& area : timeline.responders.GetActiveResponders<AreaUnlockResponder>())
//   area->content()->…
template <class Definition>
class ContentResponder : public ProgressionResponder {
 public:
  // Null when its row is gone.
  const Definition* content() const { return dynamic_cast<const Definition*>(definition.get()); }
};

class AreaUnlockResponder final : public ContentResponder<AreaUnlockResponderDefinition> {
 public:
  std::string displayName() const override;
};
class BoosterUnlockResponder final : public ContentResponder<BoosterUnlockResponderDefinition> {};
class BubbleResponder final : public ContentResponder<BubbleResponderDefinition> {
 public:
  std::string displayName() const override;
};
class CameraPositionResponder final : public ContentResponder<CameraPositionResponderDefinition> {};
class CharacterPoseResponder final : public ContentResponder<CharacterPoseResponderDefinition> {
 public:
  std::string displayName() const override;
};
class CustomerConfigResponder final : public ContentResponder<CustomerConfigResponderDefinition> {};
class CutsceneResponder final : public ContentResponder<CutsceneResponderDefinition> {
 public:
  std::string displayName() const override;
};
class LiveOpEventResponder final : public ContentResponder<LiveOpEventResponderDefinition> {};
class PopUpResponder final : public ContentResponder<PopUpResponderDefinition> {
 public:
  std::string displayName() const override { return "Pop Up"; }
};

// Lists them all.
void addContentResponders(ProgressionFrameworkItemIndex& types);

}  // namespace mirrowen
