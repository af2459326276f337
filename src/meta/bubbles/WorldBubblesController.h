#pragma once

#include <algorithm>

#include "engine/canvas/Stage.h"
#include "engine/canvas/WheelListener.h"
#include "foundation/InjectionContext.h"
#include "meta/bubbles/BubbleController.h"

namespace mirrowen {

// Holds all bubbles over the map, each where its owner is on the screen. Those in front cover the others. The
// map can be dragged and zoomed by them, too, also once the one under the finger has gone.
class WorldBubblesController final : public BaseLayerElement, public DragListener, public WheelListener {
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

  void dragBegin(const Pointer& pointer) override;
  void drag(const Pointer& pointer) override;
  void dragEnd(const Pointer& pointer) override;
  void wheelTurned(Vector2 position, Vector2 turns) override;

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
