#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// What a board entity is made of: one definition for each of its components. They live inside an entity
// definition, never in a table.
class AbstractComponentDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractComponentDefinition, VeskItem)

 protected:
  AbstractComponentDefinition() = default;
};

// A kind of board entity: its components, and those of the definition it is based on. Its own hide inherited
// ones of the same class.
class AbstractEntityDefinition : public VeskTableItem {
 public:
  // Its own only, without those of its bases.
  virtual const std::vector<Ref<AbstractComponentDefinition>>& GetComponentDefinitions() const = 0;
  virtual AbstractEntityDefinition* GetBaseDefinition() const { return nullptr; }

  // This definition and all that it is based on, nearest first, each once.
  std::vector<const AbstractEntityDefinition*> GetBaseChain() const;

  // The nearest component definition of class T, or null.
  template <class T>
  T* GetComponentDefinition() const {
    return static_cast<T*>(findComponentDefinition(T::Record));
  }
  template <class T>
  bool HasComponentDefinition() const {
    return findComponentDefinition(T::Record) != nullptr;
  }
  MIRROWEN_RECORD(AbstractEntityDefinition, VeskTableItem)

 protected:
  AbstractEntityDefinition() = default;

 private:
  AbstractComponentDefinition* findComponentDefinition(const RecordType& type) const;
};

// The saved form of a component.
class AbstractComponentDto : public VeskItem {
  MIRROWEN_RECORD(AbstractComponentDto, VeskItem)

 protected:
  AbstractComponentDto() = default;
};

}  // namespace mirrowen
