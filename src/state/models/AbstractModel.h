#pragma once

#include <string_view>
#include <vector>

#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractModel;
class StatValue;

// Who wants to know whether a model has changed since it last looked.
enum class ModelChangeObserverKeys : uint8_t {
  LocalStorage = 1,
  RemoteStorage = 2,
};

// A part of a model, with stats and plain fields. A change of a stat is told by itself; whoever changes a
// field calls RegisterChange().
class AbstractSubModel : public Object {
 public:
  Event<AbstractSubModel&> onChange;

  // Brings the stats to their defaults.
  virtual void Initialize(AbstractModel& parent);
  virtual void Reset();
  void RegisterChange() { onChange.raise(*this); }
  const std::vector<StatValue*>& GetStats() const { return m_stats; }
  // The model that it belongs to; null before that is initialised.
  AbstractModel* parent() const { return m_parent.get(); }

 protected:
  virtual void DoInitialize() {}
  // For the constructor, with a stat that is a member.
  void AddStat(StatValue& stat);

 private:
  Weak<AbstractModel> m_parent;
  std::vector<StatValue*> m_stats;
};

// A piece of the game's state with a name: the player, the settings, the board. It consists of sub-models,
// tells its listeners of every change, and remembers for each observer that there is one to take care of.
class AbstractModel : public Object {
 public:
  virtual std::string_view name() const = 0;
  Event<AbstractModel&> onChange;

  // Once, after construction.
  virtual void Initialize();
  virtual void Reset() {}

  void RegisterObserver(ModelChangeObserverKeys key) { m_changeKeys |= uint8_t(key); }
  bool HasChanges(ModelChangeObserverKeys key) const { return m_changeTracker & uint8_t(key); }
  void HandleChanges(ModelChangeObserverKeys key) { m_changeTracker &= uint8_t(~uint8_t(key)); }
  // Marks the model changed for all observers. Code that changes a model from outside tells the listeners
  // too.
  void RegisterChange() { m_changeTracker = m_changeKeys; }
  void ModelChanged() { onChange.raise(*this); }

 protected:
  virtual void DoInitialize() {}
  // For the constructor, with a sub-model that is a member.
  void AddSubModel(AbstractSubModel& subModel) { m_subModels.push_back(&subModel); }
  void changed();

  std::vector<AbstractSubModel*> m_subModels;

 private:
  uint8_t m_changeKeys = 0;
  uint8_t m_changeTracker = 0;
};

}  // namespace mirrowen
