#pragma once

#include <vector>

#include "board/view/Interpreters.h"
#include "foundation/InstancePlaceholder.h"

namespace mirrowen {

class SimpleSequenceDirector;
class GameEntity;
class ViewEntity;

// The object by which a view entity is seen on the board. It comes from a pool and is linked to its entity
// for as long as that lasts.
class AbstractEntitySceneObject : public Component {
 public:
  static const ComponentType Type;

  ViewEntity* entity() const;
  void Link(ViewEntity& entity);
  void Unlink() { m_entity = nullptr; }

  // Ready for another entity.
  void Reset();
  void ReturnToPool();

  // The interpreter of a class, or of one of the three contracts that a stand-in serves until the content has
  // come. Null when the object has none.
  template <class T>
  T* GetInterpreter() const {
    for (const Weak<AbstractInterpreterBehaviour>& interpreter : m_interpreters) {
      if (T* found = dynamic_cast<T*>(interpreter.get())) return found;
    }
    return dynamic_cast<T*>(static_cast<IAnimatorInterpreter*>(&m_waiting));
  }

 protected:
  void onCreated() override;
  virtual void OnReset() {}

  void AddInterpreters(const SceneObject& below);
  void RemoveInterpreters(const SceneObject& below);

  mutable PlaceholderInterpreter m_waiting;

 private:
  std::vector<Weak<AbstractInterpreterBehaviour>> m_interpreters;
  Weak<Object> m_entity;
};

// Marks what shows an item: the interpreters below it belong to that item.
class GameplaySceneObjectContent final : public Component {
 public:
  static const ComponentType Type;
};

// An item of the board. It holds the place of the item's picture until that is loaded, and fits it into a
// cell.
class GameplaySceneObject final : public AbstractEntitySceneObject {
 public:
  static const ComponentType Type;

  Vector2 tileSize() const { return m_tileSize; }
  void SetSize(Vector2 size);
  // What the item's placeholder calls.
  void OnInstanceAttached();
  void OnInstanceDeattached();

 private:
  SceneObject* content() const;
  void fitContent() const;

  Vector2 m_tileSize{100, 100};
};

// A move that is being shown.
class SequenceSceneObject final : public AbstractEntitySceneObject {
 public:
  static const ComponentType Type;

  SimpleSequenceDirector* SequenceDirector() const;
};

// Tells the log when its object comes and goes, for whoever looks why something on a board does.
class EntitySceneObjectDebug final : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

struct EntityViewUtility {
  // Null while the item has none.
  static AbstractEntitySceneObject* GetSceneObject(const GameEntity& item);
  static AbstractEntitySceneObject* GetSceneObject(const ViewEntity* view);
  static ViewEntity* GetView(const GameEntity& item);
  // Has no effect on an item without a view.
  static void Animate(const GameEntity* item, std::string_view trigger);
};

}  // namespace mirrowen
