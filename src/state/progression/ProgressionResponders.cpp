/*
 * Makes responders from content and keeps track of which are in force. ResponderIndex resolves the
 * start and end of each definition to nodes, so it has to be rebuilt after the nodes.
 * ResponderManager sorts the result into lists by comparing those nodes with the current one:
 * Evaluate does this from scratch, while ProcessPathEvent moves only the responders that one step
 * concerns and raises the timeline's events. The second relies on the lists that the first has
 * filled.
 */
#include "state/progression/ProgressionResponders.h"

#include <algorithm>

#include "content/data/story/ProgressionResponders.h"
#include "foundation/Log.h"
#include "state/progression/ProgressionTimeline.h"

namespace mirrowen {

static ProgressionStep stepOf(const Ref<ProgressionResponderLocation>& location) {
  return location ? location->m_step : ProgressionStep::None;
}

// The index is looked up from the anchor: the root for global responders, the owning node for
// those that a node has.
static ProgressionNode* nodeOf(const Ref<ProgressionResponderLocation>& location,
                               const ProgressionNode& anchor) {
  return location ? anchor.findDescendant(location->m_index) : nullptr;
}

ProgressionStep ProgressionResponder::startStep() const {
  return definition ? stepOf(definition->m_startLocation) : ProgressionStep::None;
}

ProgressionStep ProgressionResponder::endStep() const {
  return definition ? stepOf(definition->m_endLocation) : ProgressionStep::None;
}

int32_t ProgressionResponder::priority() const { return definition ? definition->m_priority : 0; }

Guid ProgressionResponder::guid() const { return definition ? definition->responderGuid() : Guid(); }

void ResponderIndex::Rebuild(const std::vector<ProgressionResponderDefinition*>& globalResponders) {
  m_allResponders.clear();
  // Responders that nobody takes out of this map lose the index's reference when Rebuild returns.
  RespondersByGuid existing = std::exchange(m_respondersByGuid, {});

  const ProgressionNode& root = m_timeline.nodeIndex.GetRoot();
  for (ProgressionResponderDefinition* definition : globalResponders) {
    if (!definition) {
      // A null entry or an empty guid costs only that one entry; the rest are still processed. A
      // global responder has no owning node from which a guid could be derived, so it must bring
      // its own.
      Log::Error("Null Responder definition passed in to the Index. Skipping.");
    } else if (definition->responderGuid().empty()) {
      Log::Error("Empty Responder Guid found in a list of global responders. Skipping.");
    } else {
      processResponder(definition->responderGuid(), *definition, root, existing);
    }
  }
  // Global responders have gone first, so where a node's responder shares a guid with one of them,
  // the node's is skipped.
  for (const auto& owner : m_timeline.nodeIndex.GetAllNodes()) {
    int32_t index = 0;
    for (ProgressionResponderDefinition* definition : owner->responderDefinitions()) {
      if (!definition) continue;
      // Null entries don't count: in a list of a, null and b, the index of b is 1.
      const Guid guid = GetGuidFromSource(definition->responderGuid(), definition, owner->guid, index++);
      processResponder(guid, *definition, *owner, existing);
    }
  }
}

void ResponderIndex::processResponder(const Guid& guid,
                                      ProgressionResponderDefinition& definition,
                                      const ProgressionNode& anchor,
                                      RespondersByGuid& existing) {
  ProgressionNode* startNode = nodeOf(definition.m_startLocation, anchor);
  if (!startNode) return;

  const ProgressionFrameworkItemIndex& types = m_timeline.types();
  Ref<ProgressionResponder> responder;
  // extract hands out an old responder once. A second definition with the same guid therefore gets
  // another object and can't overwrite the definition of the one already registered.
  if (const auto entry = existing.extract(guid)) {
    if (types.serves(*entry.mapped(), definition, typeid(ProgressionResponder))) responder = entry.mapped();
  }
  if (!responder) responder = types.create<ProgressionResponder>(definition);
  if (!responder) responder = make<ProgressionResponder>();

  responder->definition = &definition;
  // Unlike a node with a guid in use, the second responder is left out altogether: it gets no
  // nodes and never reaches m_allResponders.
  if (const auto [first, isNew] = m_respondersByGuid.emplace(guid, responder); !isNew) {
    Log::Error("Two responders have the guid " + guid.toString() + ": \"" + first->second->displayName() +
               "\" and \"" + responder->displayName() + "\". Skipping the second.");
    return;
  }
  responder->timeline = &m_timeline;
  responder->startNode = startNode;
  // Null where there is no end location or no node is found for it; the responder then holds for
  // good.
  responder->endNode = nodeOf(definition.m_endLocation, anchor);
  m_allResponders.push_back(std::move(responder));
}

ProgressionResponder* ResponderIndex::GetResponder(const Guid& guid) const {
  const auto entry = m_respondersByGuid.find(guid);
  return entry == m_respondersByGuid.end() ? nullptr : entry->second.get();
}

ProgressionResponder* ResponderIndex::GetResponder(const ProgressionResponderDefinition* definition) const {
  return definition ? GetResponder(definition->responderGuid()) : nullptr;
}

void ResponderManager::Evaluate() {
  m_activatedResponders.clear();
  m_activeResponders.clear();
  m_pendingEndResponders.clear();
  m_pendingStartResponders.clear();

  const ProgressionNode* current = m_timeline.path().currentNode();
  // With the current node at pathIndex 5, a node at 3 is past whatever the step, one at 7 is not,
  // and for the one at 5 it depends on whether the step is taken. Without a current node nothing
  // is past, so no responder has started.
  const auto isPast = [current](const ProgressionNode& node, ProgressionStep step) {
    if (!current || node.pathIndex > current->pathIndex) return false;
    return node.pathIndex < current->pathIndex || node.HasCompletedStep(step);
  };
  for (const auto& responder : m_timeline.responderIndex.GetAllResponders()) {
    responder->isActive = false;
    if (!responder->startNode) continue;
    const bool hasStarted = isPast(*responder->startNode, responder->startStep());
    const bool mayEnd = responder->endNode && !isPast(*responder->endNode, responder->endStep());
    // Started and ended already: it belongs in none of the lists.
    if (hasStarted && responder->endNode && !mayEnd) continue;
    // Left out of the pending lists too, so no later step can start it.
    if (m_timeline.path().IsResponderDisabled(responder->guid())) continue;

    responder->isActive = hasStarted;
    if (!hasStarted) {
      m_pendingStartResponders.push_back(responder);
    } else if (responder->endNode) {
      m_activeResponders.push_back(responder);
    } else {
      m_activatedResponders.push_back(responder);
    }
    // Includes those yet to start, because ProcessPathEvent adds nothing to this list when a
    // responder starts and would otherwise miss its end.
    if (mayEnd) m_pendingEndResponders.push_back(responder);
  }
}

// Takes those out of the list that the step of the node concerns, high priorities first.
static ResponderManager::Responders takeConcerned(ResponderManager::Responders& responders,
                                                  const Weak<ProgressionNode> ProgressionResponder::*node,
                                                  ProgressionStep (ProgressionResponder::*step)() const,
                                                  ProgressionStep executedStep,
                                                  const ProgressionNode& executedNode) {
  // The predicate holds for those to keep, so they move to the front in their old order and the
  // concerned ones form the tail, which is copied and then cut off.
  const auto concerned =
      std::stable_partition(responders.begin(), responders.end(), [&](const auto& responder) {
        return !((responder.get()->*node) == &executedNode && (responder.get()->*step)() == executedStep);
      });
  ResponderManager::Responders taken(concerned, responders.end());
  responders.erase(concerned, responders.end());
  // Stable, so equal priorities keep their order: 1, 5, 5 becomes 5, 5, 1 with the two fives as
  // they stood.
  std::stable_sort(
      taken.begin(), taken.end(), [](const auto& a, const auto& b) { return a->priority() > b->priority(); });
  return taken;
}

// A responder leaves its pending list when its step comes, so the same step executed again finds
// nothing to tell.
void ResponderManager::ProcessPathEvent(ProgressionStep step, ProgressionNode& node) {
  const Responders starting = takeConcerned(m_pendingStartResponders,
                                            &ProgressionResponder::startNode,
                                            &ProgressionResponder::startStep,
                                            step,
                                            node);
  for (const auto& responder : starting) {
    responder->isActive = true;
    (responder->endNode ? m_activeResponders : m_activatedResponders).push_back(responder);
  }
  const Responders ending = takeConcerned(
      m_pendingEndResponders, &ProgressionResponder::endNode, &ProgressionResponder::endStep, step, node);
  for (const auto& responder : ending) {
    responder->isActive = false;
    std::erase(m_activeResponders, responder);
  }
  // Lists and flags are settled before the first event, so a listener that asks for the active
  // responders gets the final state. The local copies also keep these loops valid if a listener
  // causes Evaluate, which clears the member lists.
  for (const auto& responder : ending) {
    m_timeline.onResponderDeactivated.raise(m_timeline, *responder, node, step);
  }
  for (const auto& responder : starting) {
    m_timeline.onResponderActivated.raise(m_timeline, *responder, node, step);
  }
}

ResponderManager::Responders ResponderManager::GetActiveResponders() const {
  Responders active = m_activatedResponders;
  active.insert(active.end(), m_activeResponders.begin(), m_activeResponders.end());
  return active;
}

}  // namespace mirrowen
