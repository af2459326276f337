#pragma once

#include "engine/Component.h"
#include "engine/Forward.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AssetImage;
class CardDefinition;

// A card, wherever one is shown: how rare it is, and how many of it the player has.
class CollectionCardUIElement final : public Component {
 public:
  static const ComponentType Type;

  void SetCard(const CardDefinition& card);
  void SetCount(int32_t copies, bool isPrestiged);

  Weak<AssetImage> m_picture, m_room;
  Weak<Panel> m_field;
  Weak<SceneObject> m_stars;
  Weak<Label> m_count;
  Weak<ProgressBar> m_bar;
  Weak<Animator> m_animator;

 private:
  Weak<const CardDefinition> m_card;
};

}  // namespace mirrowen
