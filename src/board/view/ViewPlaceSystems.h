#pragma once

// Where the views of items are. The board says it in cells, except while a sequence holds the item: then the
// sequence does. From there it goes to the container that the objects stand in.

#include <unordered_map>

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

class EntityLayer;

// At its cell, or under the finger.
Ref<System> ViewPositionBindingSystem(Contexts& contexts);

// What follows an item is seen where that is seen.
Ref<System> ViewFollowSystem(Contexts& contexts);
Ref<System> ViewContainerPositionBindingSystem(Contexts& contexts);
Ref<System> ViewPositionSystem(Contexts& contexts);

// The selected item lies above the others, with all that follows it.
Ref<System> ViewHandlingLayerBindingSystem(Contexts& contexts);
Ref<System> ViewFollowHandlingLayerBindingSystem(Contexts& contexts);
Ref<System> ViewHandlingLayerSystem(Contexts& contexts);

// Who lies in front of whom: the lower rows, then those further right; on one cell the layers of the content
// decide, so that sand covers what it buries.
class ViewDepthSystem final : public ReactiveSystem<ViewEntity> {
 public:
  explicit ViewDepthSystem(Contexts& contexts);
  void Initialize() override;

 private:
  bool Filter(ViewEntity& view) override;
  void Execute(const std::vector<ViewEntity*>& views) override;
  int32_t GetLayerDepth(const ViewEntity& view) const;

  const Group<ViewEntity>& m_viewEntites;
  std::unordered_map<const EntityLayer*, int32_t> m_depthByLayer;
  int32_t m_defaultDepth = 0;
};

}  // namespace mirrowen
