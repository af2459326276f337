#pragma once

#include "engine/Component.h"
#include "ui/localisation/EngineLocTextReference.h"

namespace mirrowen {

// Gives the label on its object a text of the localisation database, and another one as soon as the language
// changes. This is how templates write:
//
//   { "name": "title", "Label": { "style": "title" }, "LocTextField": { "locText": "shop-title" } }
class LocTextField final : public Component {
 public:
  static const ComponentType Type;

  EngineLocTextReference m_locText;

  // After a change of `m_locText`.
  void UpdateText();

 protected:
  void onCreated() override;
};

}  // namespace mirrowen
