#pragma once

#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "foundation/Engine.h"

namespace mirrowen {

// Which class plays a class of content: PlayerLevelDefinition is played by the node of a level. The start of
// the meta game, which knows them all, fills the list and hands it to the timelines.
//
//   index->Add<PlayerLevelDefinition, ExperienceProgressionNode>();
//
// The node behind the end of a timeline is listed under the class of the timeline.
class ProgressionFrameworkItemIndex : public Object {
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
    const Ref<Object> item = entry->second.create();
    if (!dynamic_cast<Item*>(item.get())) {
      throw std::logic_error(std::string(entry->second.type.name()) + " cannot be used here");
    }
    return Ref<Item>(static_cast<Item*>(item.get()));
  }

  // Whether an item that there is would be made for that content today; `otherwise` where none is listed.
  template <class Definition>
  bool serves(const Object& item, const Definition& definition, const std::type_info& otherwise) const {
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
