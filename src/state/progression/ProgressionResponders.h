#pragma once

#include <unordered_map>

#include "state/progression/ProgressionNode.h"

namespace mirrowen {

// Something in force on a stretch of a timeline: an area is open, a character stands on the map. It starts
// with a step of one node and ends with a step of another, or never. What it does, its class says; content
// that needs no class of its own is played by this one.
class ProgressionResponder : public Object {
 public:
  Weak<ProgressionResponderDefinition> definition;
  Weak<ProgressionTimeline> timeline;
  Weak<ProgressionNode> startNode;
  Weak<ProgressionNode> endNode;  // null for one that holds for good
  bool isActive = false;

  ProgressionStep startStep() const;
  ProgressionStep endStep() const;
  int32_t priority() const;
  // What the player's progress knows it by.
  Guid guid() const;
  // What people call it; empty where there is no more to say than its class does.
  virtual std::string displayName() const { return {}; }
};

// The responders of one timeline. As nodes do, a responder stays the same object when content is loaded anew.
class ResponderIndex {
 public:
  explicit ResponderIndex(ProgressionTimeline& timeline) : m_timeline(timeline) {}
  ResponderIndex(const ResponderIndex&) = delete;

  // From those that belong to no node, and those that the nodes have. One that starts nowhere is left out.
  void Rebuild(const std::vector<ProgressionResponderDefinition*>& globalResponders);

  const std::vector<Ref<ProgressionResponder>>& GetAllResponders() const { return m_allResponders; }
  ProgressionResponder* GetResponder(const Guid& guid) const;
  ProgressionResponder* GetResponder(const ProgressionResponderDefinition* definition) const;

 private:
  using RespondersByGuid = std::unordered_map<Guid, Ref<ProgressionResponder>>;

  void processResponder(const Guid& guid,
                        ProgressionResponderDefinition& definition,
                        const ProgressionNode& anchor,
                        RespondersByGuid& existing);

  ProgressionTimeline& m_timeline;
  std::vector<Ref<ProgressionResponder>> m_allResponders;
  RespondersByGuid m_respondersByGuid;
};

// Knows which responders of a timeline are in force, and tells when one starts or ends.
class ResponderManager {
 public:
  using Responders = std::vector<Ref<ProgressionResponder>>;

  explicit ResponderManager(ProgressionTimeline& timeline) : m_timeline(timeline) {}
  ResponderManager(const ResponderManager&) = delete;

  // Brings all responders to the state that fits the node where the player stands, without telling anybody.
  void Evaluate();
  // The node has taken a step. Responders end before others start, those of high priority first.
  void ProcessPathEvent(ProgressionStep step, ProgressionNode& node);

  // Those that hold for good, then those that will end.
  Responders GetActiveResponders() const;
  template <class T>
  std::vector<Ref<T>> GetActiveResponders() const {
    return ofClass<T>(GetActiveResponders());
  }
  // Those that have yet to start.
  template <class T>
  std::vector<Ref<T>> GetPendingResponders() const {
    return ofClass<T>(m_pendingStartResponders);
  }
  // Those that will end, whether they have started or not.
  const Responders& GetPendingDeactivationResponders() const { return m_pendingEndResponders; }

 private:
  template <class T>
  static std::vector<Ref<T>> ofClass(const Responders& responders) {
    std::vector<Ref<T>> found;
    for (const auto& responder : responders) {
      if (T* item = dynamic_cast<T*>(responder.get())) found.emplace_back(item);
    }
    return found;
  }

  ProgressionTimeline& m_timeline;
  Responders m_activatedResponders;  // started, and without an end
  Responders m_activeResponders;     // started, and will end
  Responders m_pendingEndResponders;
  Responders m_pendingStartResponders;
};

}  // namespace mirrowen
