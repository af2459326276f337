/*
 * Finds an entity's component definitions along the chain of definitions it is based on. The
 * search runs over GetBaseChain, nearest first, and its first hit wins, which is how an own
 * component hides an inherited one.
 */
#include "content/framework/EntityDefinitions.h"

#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

MIRROWEN_NO_TABLE(AbstractComponentDefinition)
MIRROWEN_NO_TABLE(AbstractEntityDefinition)
MIRROWEN_NO_TABLE(AbstractComponentDto)

std::vector<const AbstractEntityDefinition*> AbstractEntityDefinition::GetBaseChain() const {
  std::vector<const AbstractEntityDefinition*> chain;
  // Content may base a definition on itself, through others.
  for (const AbstractEntityDefinition* definition = this; definition && !contains(chain, definition);
       definition = definition->GetBaseDefinition()) {
    chain.push_back(definition);
  }
  return chain;
}

// A component of a class derived from the wanted one matches too. Null entries are skipped, and
// null comes back when the whole chain has no match.
AbstractComponentDefinition* AbstractEntityDefinition::findComponentDefinition(const RecordType& type) const {
  for (const AbstractEntityDefinition* definition : GetBaseChain()) {
    for (const Ref<AbstractComponentDefinition>& component : definition->GetComponentDefinitions()) {
      if (component && component->recordType().isA(type)) return component.get();
    }
  }
  return nullptr;
}

}  // namespace mirrowen
