#pragma once

#include <string>
#include <vector>

#include "foundation/PooledInstance.h"

namespace mirrowen {

class ManagedPoolContainer;
class PlaceholderLoadTracker;

// Stands in a screen for something that may still be on its way. Once it is linked to a container of a
// managed pool, it shows what that gives as soon as that is ready, and gives it back when it is unlinked,
// returned or destroyed.
class AbstractInstancePlaceholder : public PooledInstance {
 public:
  static const ComponentType Type;

  // What the template wants called.
  std::vector<ComponentCall> m_onInstanceAttached, m_onInstanceDetached;

  // Linked comes before anything is attached.
  Event<AbstractInstancePlaceholder&> onLinked, onDetached, onUnlinked;
  // Calls at once, and only then, when something is attached already.
  template <class Listener>
  void onAttached(const Object& owner, Listener listener) {
    if (hasInstance()) return listener(*this);
    m_onAttached.add(owner, std::move(listener));
  }

  void Link(ManagedPoolContainer& container);
  void Unlink();
  bool IsLoading() const { return m_isLoading; }
  virtual bool hasInstance() const = 0;

 protected:
  virtual void AttachInstance(ManagedPoolContainer& container) = 0;
  virtual void DetachInstance() = 0;

  void OnReturnToPool() override;
  void OnDestroyNotQuit() override { Unlink(); }

 private:
  void finishLoading();

  Event<AbstractInstancePlaceholder&> m_onAttached;
  Ref<ManagedPoolContainer> m_instanceContainer;
  Weak<PlaceholderLoadTracker> m_tracker;  // which waits for this one
  bool m_isLoading = false;
};

// Takes an object in below itself, or below another object of its template.
class SceneObjectInstancePlaceholder : public AbstractInstancePlaceholder {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_containerOverwrite;

  PooledInstance* instance() const { return m_instance.get(); }
  bool hasInstance() const override { return bool(m_instance); }

 protected:
  void AttachInstance(ManagedPoolContainer& container) override;
  void DetachInstance() override;

 private:
  Weak<PooledInstance> m_instance;
};

// Shows a picture in an image: that of its template, or the one beside it.
class SpriteInstancePlaceholder : public AbstractInstancePlaceholder {
 public:
  static const ComponentType Type;

  Weak<Image> m_targetImage;

  bool hasInstance() const override { return bool(m_instance); }

 protected:
  void AttachInstance(ManagedPoolContainer& container) override;
  void DetachInstance() override;

 private:
  Ref<Picture> m_instance;
};

// Tells a screen when all placeholders below it that load something have got it.
class PlaceholderLoadTracker : public Component {
 public:
  static const ComponentType Type;

  // Raised for each placeholder that need not be waited for any longer.
  Event<PlaceholderLoadTracker&> onPlaceholderAction;

  bool IsAwaitingPlaceholderLoad() const;
  // Waits for none of them any more, and tells nobody.
  void Clear() { m_placeholders.clear(); }

 private:
  friend class AbstractInstancePlaceholder;

  void await(AbstractInstancePlaceholder& placeholder);
  void drop(AbstractInstancePlaceholder& placeholder);

  std::vector<Weak<AbstractInstancePlaceholder>> m_placeholders;
};

// A placeholder of one's own, and the T on whatever it holds.
template <class T>
class ComponentInstanceWrapper : public Object {
 public:
  ComponentInstanceWrapper(SceneObject& parent, std::string name)
      : ComponentInstanceWrapper(parent.createChild(std::move(name))) {}
  // Makes a placeholder of the object.
  explicit ComponentInstanceWrapper(SceneObject& object)
      : m_placeholder(&object.add<SceneObjectInstancePlaceholder>()) {}
  explicit ComponentInstanceWrapper(SceneObjectInstancePlaceholder& placeholder)
      : m_placeholder(&placeholder) {}

  SceneObjectInstancePlaceholder* placeholder() const { return m_placeholder.get(); }
  // Null while nothing is attached.
  T* InstanceComponent() const {
    PooledInstance* instance = m_placeholder ? m_placeholder->instance() : nullptr;
    return instance ? instance->object().template find<T>() : nullptr;
  }

 private:
  Weak<SceneObjectInstancePlaceholder> m_placeholder;
};

}  // namespace mirrowen
