#pragma once

#include <vector>

#include "engine/ComponentType.h"
#include "engine/Event.h"
#include "engine/assets/Template.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Engine.h"

namespace mirrowen {

class SceneObjectPool;

// Stands on objects that are used again and again, like the cells of lists. Views derive from it: who is done
// with one returns it, and its pool hands it out anew.
class PooledInstance : public Component {
 public:
  static const ComponentType Type;

  Event<PooledInstance&> onReturnToPool;

  // Objects that come from no pool only tell their listeners.
  void ReturnToPool();

 protected:
  virtual void OnReturnToPool() {}
  // The object is gone for good, and the program goes on.
  virtual void OnDestroyNotQuit() {}
  void onDestroyed() final;

 private:
  friend class SceneObjectPool;

  Weak<SceneObjectPool> m_pool;
  bool m_isIdle = false;
};

class SortablePooledInstance : public PooledInstance {
 public:
  // Where lists put it among the others.
  virtual int32_t GetSortIndex() const = 0;
};

// Copies of one template. Those that nobody uses wait, switched off, below the pool's own object.
class SceneObjectPool : public Object {
 public:
  SceneObjectPool(Ref<const Template> source, SceneObject& parent);
  ~SceneObjectPool() override;

  // For what is done to every copy, and not at every use: once to each new one, and to each that comes back,
  // where its user has left it.
  Event<PooledInstance&> onInstanceCreation, onInstanceReset;

  // Switched off until the taker has put it in its place.
  PooledInstance& Get();
  void Push(PooledInstance& instance);

 private:
  // The layout that the template gives: screens change it while they use a copy.
  struct Layout {
    Quaternion rotation;
    Vector3 scale;
    Vector2 anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta;
  };

  const Ref<const Template> m_source;
  Weak<SceneObject> m_container;
  std::vector<Weak<PooledInstance>> m_idle;
  Layout m_layout;
};

}  // namespace mirrowen
