#pragma once

#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "engine/TypeName.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Which class of the game plays a class of content, where several rooms list theirs in one index: the nodes
// and responders of the story.
//
//   RuntimeTypeIndex index;
//   index.Add<PlayerLevelDefinition, ExperienceProgressionNode>();
//   …
//   Ref<ProgressionNode> node = index.create<ProgressionNode>(*definition);
//
// Items are made without arguments and take their content afterwards; KindsOf makes them of it. A class that
// is not listed is played by nobody, even when its base is listed.
class RuntimeTypeIndex : public Object {
 public:
  // For content of exactly that class.
  template <class Definition, class Item>
  void Add() {
    m_items.insert_or_assign(typeid(Definition),
                             Entry{typeid(Item), [] { return Ref<Object>(make<Item>()); }});
  }

  // A new item for the content, or null when none is listed for its class.
  template <class Item, class Definition>
  Ref<Item> create(const Definition& definition) const {
    const auto entry = m_items.find(typeid(definition));
    if (entry == m_items.end()) return nullptr;
    const Ref<Object> created = entry->second.create();
    Item* item = dynamic_cast<Item*>(created.get());
    if (!item) {
      throw std::logic_error(typeName(typeid(*created)) +
                             " cannot be used here as it requires items of base type " +
                             typeName(typeid(Item)));
    }
    return Ref<Item>(item);
  }

  template <class Definition>
  bool Plays(const Definition& definition) const {
    return m_items.contains(typeid(definition));
  }

  // Whether an item that there is would be made for that content today; `otherwise` where none is listed.
  template <class Definition>
  bool serves(const Object& item,
              const Definition& definition,
              const std::type_info& otherwise = typeid(void)) const {
    const auto entry = m_items.find(typeid(definition));
    return typeid(item) == (entry == m_items.end() ? std::type_index(otherwise) : entry->second.type);
  }

 private:
  struct Entry {
    std::type_index type;
    Ref<Object> (*create)();
  };
  std::unordered_map<std::type_index, Entry> m_items;
};

}  // namespace mirrowen
