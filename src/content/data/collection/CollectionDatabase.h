#pragma once

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CardDefinition;
class CollectionFeatureConfigDefinition;
class PackDefinition;
class RarityDefinition;
class RoomDefinition;

// The cards that players collect, and the packs they come in.
class CollectionDatabase : public VeskDatabase {
 public:
  VeskItemReference<CollectionFeatureConfigDefinition> m_config;  // the one in use
  const Ref<VeskTable<CollectionFeatureConfigDefinition>> m_configs;
  const Ref<VeskTable<CardDefinition>> m_cards;
  const Ref<VeskTable<RarityDefinition>> m_rarities;
  const Ref<VeskTable<RoomDefinition>> m_rooms;
  const Ref<VeskTable<PackDefinition>> m_packs;

  explicit CollectionDatabase(std::string id = "CollectionDatabase");
  MIRROWEN_RECORD(CollectionDatabase, VeskDatabase)
};

}  // namespace mirrowen
