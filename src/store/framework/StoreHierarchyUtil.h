#pragma once

#include <string>

#include "engine/Guid.h"
#include "foundation/Engine.h"

namespace mirrowen {

class IStoreActiveItem;
class StorePresentationRuleStateDTO;
class StoreProductStateDTO;
class VeskTableItem;

// The same row of content can be offered in several places of the store. What stands in each place is known
// by the row and by all that lies above it, the same after every start.
struct StoreHierarchyUtil {
  static Guid CreateGuidFromString(const std::string& text);
  static Guid CreateItemGuid(const IStoreActiveItem* parent, const VeskTableItem& definition);

  // Of an item and what lies directly below it: tells whether content has changed since a save.
  static std::string CreateProductChecksum(const IStoreActiveItem& item);
  static std::string CreateStateChecksum(const StorePresentationRuleStateDTO& state);
  static std::string CreateStateChecksum(const StoreProductStateDTO& state);
};

}  // namespace mirrowen
