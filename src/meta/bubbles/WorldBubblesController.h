#pragma once

#include <algorithm>

#include "foundation/InjectionContext.h"
#include "meta/bubbles/BubbleController.h"

namespace mirrowen {

// Holds all bubbles over the map, each where its owner is on the screen. Those in front cover the others.
class WorldBubblesController final : public BaseLayerElement {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Not shown yet. Null when the definition's template, which must have been loaded, makes no bubble.
  BubbleController* AddBubble(IBubbleOwner& owner, const BubbleDefinition& definition);
  void RemoveBubbles(const IBubbleOwner& owner);

  // The first of its kind, or null.
  template <class T = BubbleController>
  T* GetBubble(const IBubbleOwner& owner) const {
    for (const Weak<BubbleController>& bubble : m_allBubbles) {
      T* found = bubble && bubble->owner() == &owner ? dynamic_cast<T*>(bubble.get()) : nullptr;
      if (found) return found;
    }
    return nullptr;
  }

  // The first that was made from the definition, or null.
  BubbleController* GetBubble(const IBubbleOwner& owner, const BubbleDefinition& definition) const;

 protected:
  void lateUpdate() override;

 private:
  void keepBelowCounters();
  void keepBesideHeads();
  void keepBesideButtons();
  void keepApart();

  std::vector<Weak<BubbleController>> m_allBubbles;
};

}  // namespace mirrowen
