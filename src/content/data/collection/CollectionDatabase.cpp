/*
 * Gives the collection database its five tables at construction, each added under a fixed name,
 * and lists them as numbered fields beside the reference to the config in use. The base class is
 * built before the members, which is why their initialisers can call addTable.
 */
#include "content/data/collection/CollectionDatabase.h"

#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CollectionDatabase,
                FIELD(6, m_config),
                FIELD(5, m_configs),
                FIELD(1, m_cards),
                FIELD(2, m_rarities),
                FIELD(3, m_rooms),
                FIELD(4, m_packs))

CollectionDatabase::CollectionDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_configs(addTable<CollectionFeatureConfigDefinition>("configs")),
      m_cards(addTable<CardDefinition>("cards")),
      m_rarities(addTable<RarityDefinition>("rarities")),
      m_rooms(addTable<RoomDefinition>("rooms")),
      m_packs(addTable<PackDefinition>("packs")) {}

}  // namespace mirrowen
