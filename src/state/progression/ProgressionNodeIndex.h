#pragma once

#include <unordered_map>

#include "state/progression/ProgressionNode.h"

namespace mirrowen {

// The nodes of one timeline. Makes them from content, and again whenever content was loaded anew: a node that
// is still there by its guid stays the same object, without its progress.
class ProgressionNodeIndex {
 public:
  explicit ProgressionNodeIndex(ProgressionTimeline& timeline);
  ProgressionNodeIndex(const ProgressionNodeIndex&) = delete;
  ~ProgressionNodeIndex();

  void RebuildIndex(const std::vector<IProgressionDefinition*>& definitions);
  // Once all timelines are rebuilt: nodes may wait for those of other timelines.
  void RebuildConditions();

  // Its children are the nodes at the top.
  ProgressionNode& GetRoot() const { return *m_rootNode; }
  // Stands behind the last node, outside the tree and the path; null where the timeline has none.
  ProgressionNode* GetEndOfPath() const { return m_endNode.get(); }
  // In the order of the path.
  const std::vector<Ref<ProgressionNode>>& GetAllNodes() const { return m_allNodes; }

  ProgressionNode* GetNode(const Guid& guid) const;
  ProgressionNode* GetNode(int32_t pathIndex) const;
  ProgressionNode* GetNode(const IProgressionDefinition* definition) const;

 private:
  using NodesByGuid = std::unordered_map<Guid, ProgressionNode*>;

  void processNode(IProgressionDefinition& definition,
                   ProgressionNode& parent,
                   int32_t index,
                   NodesByGuid& existing);

  ProgressionTimeline& m_timeline;
  Ref<ProgressionNode> m_rootNode = make<ProgressionNode>();
  Ref<ProgressionNode> m_endNode;
  std::vector<Ref<ProgressionNode>> m_allNodes;
  NodesByGuid m_nodesByGuid;
};

// The guid of content that belongs to a node: its own, or else one that follows from the node's guid and the
// place of the content among its like. Progress is saved under it, so it never changes while the place stays
// the same.
Guid GetGuidFromSource(const Guid& own,
                       IProgressionItemTemporaryGuid* temporary,
                       const Guid& parent,
                       int32_t index);

}  // namespace mirrowen
