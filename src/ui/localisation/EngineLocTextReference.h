#pragma once

#include <string>
#include <vector>

#include "engine/ComponentType.h"
#include "foundation/Engine.h"

namespace mirrowen {

enum class LocReplacementType : int32_t { None, PlayerLevel, EventName, DogName, Custom };

// What fills a gap of a text. A custom one puts `m_value` in the place of "[m_key]".
struct LocReplacement {
  LocReplacementType m_type = LocReplacementType::None;
  std::string m_value;
  std::string m_key;
};

// How a template names a text: by its id in the localisation database, "ui-done". One with gaps is written
// { "id": "mail-sender", "replacements": [{ "type": "Custom", "key": "SENDER", "value": "Bram" }] }.
struct EngineLocTextReference {
  std::string m_id;
  std::vector<LocReplacement> m_replacements;
};

}  // namespace mirrowen

namespace engine {
COMPONENT_STRUCT(mirrowen::LocReplacement, m_type, m_value, m_key)
COMPONENT_STRUCT(mirrowen::EngineLocTextReference, m_id, m_replacements)
}  // namespace engine
