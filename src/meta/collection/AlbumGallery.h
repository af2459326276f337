#pragma once

#include "engine/assets/Template.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AssetImage;
class CardDefinition;
class CollectionCardUIElement;
class CollectionRarityStarUI;
class PrizePreview;
class RewardsPanel;
class RoomDefinition;
class RoomPrizeIndicator;
class ShopItemDefinitionUpgradeOption;

// A card's place in an album: nothing but its stars, until the player has the card.
class CollectionCardPlace final : public Component {
 public:
  static const ComponentType Type;

  Weak<CollectionRarityStarUI> m_stars;
  Weak<CollectionCardUIElement> m_card;

  void SetCard(const CardDefinition& card);
  void ShowOwned();
};

// Two of them beside each other.
class CollectionCardGallery2CardHolder final : public Component {
 public:
  static const ComponentType Type;

  Weak<CollectionCardPlace> m_first, m_second;
};

// What is written between the cards.
class CollectionTextGalleryHolder final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_text;
};

// One album, opened: cards and texts in the order of the story, and what collecting them brings.
class CollectionCardGalleryPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_roomName, m_prizeText;
  Weak<AssetImage> m_roomPicture;
  Weak<SceneObject> m_rows, m_prize;
  Weak<ScrollView> m_scrollView;
  Weak<RoomPrizeIndicator> m_total, m_completion;
  // Keeps room for these two, unless the player has had them all.
  Weak<SceneObject> m_roomForPrizes;
  // For a full album, then for a golden one.
  Weak<RewardsPanel> m_prizeRewards;
  Weak<Animator> m_prizeAnimator;
  TemplateOf<CollectionCardGallery2CardHolder> m_cardRow;
  TemplateOf<CollectionTextGalleryHolder> m_textRow;
  float m_cardShowDelaySeconds = 0.08f;

  static void ShowPopup(const RoomDefinition& room);
  void SetupForRoom(const RoomDefinition& room);
  const std::vector<Weak<CollectionCardPlace>>& places() const { return m_places; }
  // The button.
  void OnClaimRewardButton();

 protected:
  void DoCompleteShow() override;
  void DoCompleteClose() override;

 private:
  void addRows();
  void showCards();
  void leadToPrize();
  bool hasPrizes() const;
  void closeRoomForPrizes();
  void SetRewardStates();
  void PreviewMetaReward(const ShopItemDefinitionUpgradeOption& decoration);

  Weak<const RoomDefinition> m_room;
  std::vector<Weak<CollectionCardPlace>> m_places;
  Ref<PrizePreview> m_preview;
  bool m_hasLed = false;  // to the prize, since it can be had
};

}  // namespace mirrowen
