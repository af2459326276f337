#pragma once

#include "engine/assets/Template.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AbstractPoolSource;
class AssetImage;
class CollectionCardUIElement;
class CollectionRarityStarUI;
class PackDefinition;
class RarityDefinition;
class RewardImageDisplay;

// One thing that a pack may hold, and how likely it is: a card, one of an album, or one of so many stars.
class CollectionPackDropRateElement final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_stamp, m_certain;
  Weak<Panel> m_field;
  Weak<CollectionRarityStarUI> m_stars;
  Weak<AssetImage> m_room;
  Weak<CollectionCardUIElement> m_card;
  Weak<Label> m_text;

  void SetupForChance(const AbstractPoolSource& source, double chance);
  void SetupForQuantity(const AbstractPoolSource& source, int32_t count);

 private:
  void show(const AbstractPoolSource& source);
  void showRarity(const RarityDefinition* rarity);
};

// So many cards of a pack, and what each of them may be.
class CollectionPackDropRateSection final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_dropRateDetailParent;
  Weak<Label> m_sectionCardCount;
};

// What a pack holds for certain, and what it may hold.
class CollectionPackDropRatePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_pack;
  Weak<CollectionRarityStarUI> m_stars;
  Weak<Label> m_count;
  Weak<SceneObject> m_certain, m_certainElements, m_chances, m_sections;
  Weak<SceneObject> m_new;  // says that one of the cards will be
  TemplateOf<CollectionPackDropRateSection> m_section;
  TemplateOf<CollectionPackDropRateElement> m_element;

  static void ShowPopup(const PackDefinition& pack);
  void Setup(const PackDefinition& pack);
  // The button: an article about chances.
  void OnInfoButton();
};

}  // namespace mirrowen
