#pragma once

#include "engine/assets/Template.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What is to be seen when an item goes that no sequence takes away: a crate falls apart.
class Farewell final : public Component {
 public:
  static const ComponentType Type;

  // Plays once, where the item was.
  TemplateOf<PlayableDirector> m_effect;

  void play() const;
};

}  // namespace mirrowen
