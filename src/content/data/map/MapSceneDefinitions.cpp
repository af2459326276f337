/*
 * Numbers the fields of scenes and of the sections that group areas, each record with a count of
 * its own.
 */
#include "content/data/map/MapSceneDefinitions.h"

#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers do not follow the list: 8 comes second, and 5 and 6 are not in use here.
MIRROWEN_FIELDS(MapSceneDefinition,
                FIELD(1, m_scene),
                FIELD(8, m_bakedscene),
                FIELD(2, m_processHash),
                FIELD(3, m_renderMin),
                FIELD(4, m_renderMax),
                FIELD(9, m_isEmpty),
                FIELD(10, m_hasVisualContent),
                FIELD(7, m_streamingHighPriority))

MIRROWEN_FIELDS(MapSectionDefinition,
                FIELD(3, m_shouldAlwaysLoadMapAreas),
                FIELD(2, m_placeholderSectionScenes),
                FIELD(5, m_placeholderSceneDrawOrder),
                FIELD(4, m_sectionAtlas),
                FIELD(1, m_mapAreaList))

}  // namespace mirrowen
