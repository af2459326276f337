#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"

namespace mirrowen {

class LocAssetDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_font;
  MIRROWEN_RECORD(LocAssetDefinition, VeskTableItem)
};

// Words that join others.
class GenericLoc : public VeskItem {
 public:
  LocString m_or;
  LocString m_and;
  MIRROWEN_RECORD(GenericLoc, VeskItem)
};

// All texts of the game in one language. Other languages are variants of the same file.
class LocalisationDatabase : public VeskDatabase {
 public:
  explicit LocalisationDatabase(std::string id = "LocalisationDatabase") : VeskDatabase(std::move(id)) {}

  const Ref<VeskTable<LocTextDefinition>> m_locTexts = addTable<LocTextDefinition>("locTexts");
  const Ref<VeskTable<LocAssetDefinition>> m_locAssets = addTable<LocAssetDefinition>("locAssets");
  Ref<GenericLoc> m_generic;
  MIRROWEN_RECORD(LocalisationDatabase, VeskDatabase)
};

}  // namespace mirrowen
