/*
 * Groups skin ids and skin definitions as two tables of one database.
 */
#pragma once

#include "content/data/shared/SkinnedObjects.h"
#include "content/framework/VeskDatabase.h"

namespace mirrowen {

class SkinDatabase : public VeskDatabase {
 public:
  explicit SkinDatabase(std::string id = "SkinDatabase") : VeskDatabase(std::move(id)) {}

  // These initialisers run after the base constructor and in the order of declaration, so addTable
  // works on a finished VeskDatabase.
  const Ref<VeskTable<SkinItemId>> m_skinItemIds = addTable<SkinItemId>("skinItemIds");
  const Ref<VeskTable<SkinObjectDefinition>> m_skinDefinitions =
      addTable<SkinObjectDefinition>("skinDefinitions");
  MIRROWEN_RECORD(SkinDatabase, VeskDatabase)
};

}  // namespace mirrowen
