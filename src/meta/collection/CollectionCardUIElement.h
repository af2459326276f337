#pragma once

#include "engine/Component.h"
#include "engine/Forward.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AssetImage;
class CardDefinition;
class RarityDefinition;

// How rare a card is: so many of its children are seen.
class CollectionRarityStarUI final : public Component {
 public:
  static const ComponentType Type;

  // Without a rarity there are none.
  void SetupCardDefinitionStars(const RarityDefinition* rarity);
  // Of the stamp that they lie on.
  static const char* StampStyle(const RarityDefinition* rarity);
};

// A card, wherever one is shown: how rare it is, and how many of it the player has. Tapped in the album, it
// is shown from near.
class CollectionCardUIElement final : public Component {
 public:
  static const ComponentType Type;

  void SetCard(const CardDefinition& card);
  const CardDefinition* card() const { return m_card.get(); }
  // As the player has it now.
  void ShowOwned();
  void SetCount(int32_t copies, bool isPrestiged);
  // The last of them comes before the player's eyes.
  void CountUp(int32_t copies);
  // Away, or on its way in.
  void SetShown(bool isShown);

  // The button.
  void OnButton();
  bool m_buttonEnabled = false;

  Weak<AssetImage> m_picture, m_room;
  Weak<Panel> m_field;
  Weak<CollectionRarityStarUI> m_stars;
  Weak<Label> m_count;
  Weak<ProgressBar> m_bar, m_barNew;
  Weak<SceneObject> m_new;
  Weak<Animator> m_animator;

 private:
  void showCount(int32_t copies);
  float partOf(int32_t copies) const;

  Weak<const CardDefinition> m_card;
};

}  // namespace mirrowen
