/*
 * Turns the content of a timeline into a tree of nodes that is also threaded as one path, depth
 * first, with a parent ahead of its children. RebuildIndex offers the old nodes by guid to
 * processNode, which takes one over where it still serves the definition and makes a new one
 * otherwise. RebuildConditions then links nodes to those they wait for, and needs the lookups to
 * be filled by that time. m_allNodes owns the nodes; the guid map only points at them.
 */
#include "state/progression/ProgressionNodeIndex.h"

#include "engine/Hash.h"
#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "state/progression/ProgressionEvaluator.h"
#include "state/progression/ProgressionTimeline.h"

namespace mirrowen {

// An item that carries a derived guid keeps its own only at the index for which that was derived.
// Below a parent P, an item with an empty guid at index 2 gets guidOfPath of "P-2"; moved to index
// 3 it gets that of "P-3", even if own is no longer empty.
Guid GetGuidFromSource(const Guid& own,
                       IProgressionItemTemporaryGuid* temporary,
                       const Guid& parent,
                       int32_t index) {
  const bool isOwn = !temporary || temporary->temporaryGuid.empty() || temporary->temporaryGuidIndex == index;
  if (!own.empty() && isOwn) return own;
  const Guid derived = guidOfPath(parent.toString() + "-" + std::to_string(index));
  if (temporary) {
    temporary->temporaryGuid = derived;
    temporary->temporaryGuidIndex = index;
  }
  return derived;
}

ProgressionNodeIndex::ProgressionNodeIndex(ProgressionTimeline& timeline) : m_timeline(timeline) {
  m_rootNode->timeline = &timeline;
}

// Somebody may still hold a node.
ProgressionNodeIndex::~ProgressionNodeIndex() {
  for (const auto& node : m_allNodes) node->Reset();
}

void ProgressionNodeIndex::RebuildIndex(const std::vector<IProgressionDefinition*>& definitions) {
  if (!m_endNode) {
    m_endNode = m_timeline.types().create<ProgressionNode>(m_timeline);
    if (m_endNode) m_endNode->timeline = &m_timeline;
  }
  // The root and the end node are not in m_allNodes, so the loop over the old nodes would not
  // reach them.
  m_rootNode->Reset();
  if (m_endNode) m_endNode->Reset();

  // Each node that there was is taken at most once, so a guid that content has twice gets two nodes.
  const std::vector<Ref<ProgressionNode>> before = std::exchange(m_allNodes, {});
  // These are plain pointers: the references in before keep the old nodes alive until processNode
  // has taken what it can use.
  NodesByGuid existing = std::exchange(m_nodesByGuid, {});
  for (const auto& node : before) node->Reset();

  int32_t index = 0;
  for (IProgressionDefinition* definition : definitions) {
    if (definition) processNode(*definition, *m_rootNode, index++, existing);
  }
  if (m_endNode) {
    // One past the last position: two top nodes with three children each fill the path from 0 to
    // 7, so the end gets index 2 and pathIndex 8.
    m_endNode->index = index;
    m_endNode->pathIndex = int32_t(m_allNodes.size());
  }
}

void ProgressionNodeIndex::processNode(IProgressionDefinition& definition,
                                       ProgressionNode& parent,
                                       int32_t index,
                                       NodesByGuid& existing) {
  auto* temporary = dynamic_cast<IProgressionItemTemporaryGuid*>(&definition);
  const Guid guid = GetGuidFromSource(definition.guid(), temporary, parent.guid, index);

  Ref<ProgressionNode> node;
  if (const auto entry = existing.extract(guid)) {
    // Content can put something else in the place that a guid stands for.
    if (m_timeline.types().serves(*entry.mapped(), definition, typeid(void))) node = Ref(entry.mapped());
  }
  if (!node) node = m_timeline.types().create<ProgressionNode>(definition);
  if (!node) {
    throw std::logic_error("We couldn't find a runtime node type to handle the definition of " +
                           typeName(typeid(definition)));
  }
  node->guid = guid;
  node->definition = &definition;
  node->timeline = &m_timeline;
  node->index = index;
  node->pathIndex = int32_t(m_allNodes.size());

  node->parent = &parent;
  // Here and for the path below, back() must be read before this node is pushed, or the node would
  // become its own neighbour.
  if (!parent.children.empty()) {
    node->previousSibling = parent.children.back();
    node->previousSibling->nextSibling = node.get();
  }
  parent.children.push_back(node.get());
  if (!m_allNodes.empty()) {
    node->previousInPath = m_allNodes.back().get();
    node->previousInPath->nextInPath = node.get();
  }
  m_allNodes.push_back(node);
  // emplace keeps the first node. The second stays in the tree and on the path, but a lookup by
  // this guid finds the first.
  if (!m_nodesByGuid.emplace(guid, node.get()).second) {
    Log::Error(
        "ProgressionNodeIndex: Node with guid " + guid.toString() +
        " already registered - you probably have duplicated nodes. I will skip this to allow for progressing"
        " but FIX THIS.");
  }

  int32_t childIndex = 0;
  for (IProgressionDefinition* child : definition.GetChildren()) {
    if (child) processNode(*child, *node, childIndex++, existing);
  }
}

// Only adds to blockingConditions, so a second run without a rebuild in between would list the
// conditions twice. One whose required node isn't found is dropped and holds nothing up.
void ProgressionNodeIndex::RebuildConditions() {
  for (const auto& node : m_allNodes) {
    if (!node->definition) continue;
    for (const ProgressionNodeStateCondition& condition : node->definition->stateConditions()) {
      ProgressionNode* required = m_timeline.evaluator->GetNode(condition.requiredNode);
      if (!required) continue;
      node->blockingConditions.push_back({condition.step, required, condition.requiredStep});
      // Two conditions on the same required node make two blocking conditions but a single entry
      // here.
      if (!contains(required->dependingNodes, node)) required->dependingNodes.push_back(node);
    }
  }
}

ProgressionNode* ProgressionNodeIndex::GetNode(const Guid& guid) const {
  const auto entry = m_nodesByGuid.find(guid);
  return entry == m_nodesByGuid.end() ? nullptr : entry->second;
}

ProgressionNode* ProgressionNodeIndex::GetNode(int32_t pathIndex) const {
  // A node's pathIndex is its position in m_allNodes. The end node's lies one past the last and
  // gives null.
  return pathIndex >= 0 && size_t(pathIndex) < m_allNodes.size() ? m_allNodes[size_t(pathIndex)].get()
                                                                 : nullptr;
}

ProgressionNode* ProgressionNodeIndex::GetNode(const IProgressionDefinition* definition) const {
  return definition ? GetNode(definition->guid()) : nullptr;
}

}  // namespace mirrowen
