#pragma once

#include "engine/assets/Template.h"
#include "meta/collection/CollectionManager.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CollectionCardUIElement;
class CollectionRarityStarUI;
class CollectionRoomAlbumCoverUI;
class RoomPrizeIndicator;

// Gives the look of a pack the colours of its palette.
void ColourPack(const SceneObject& look, const PackDefinition& pack);

// The pack that the cards behind it came from.
class CollectionPackHistoryPackElement final : public Component {
 public:
  static const ComponentType Type;

  Weak<CollectionRarityStarUI> m_stars;

  void SetPackIcon(const PackDefinition& pack);
};

// A card that a pack brought, as it was then. One too many has become points.
class CollectionCardUIElementPackHistory final : public Component {
 public:
  static const ComponentType Type;

  Weak<CollectionCardUIElement> m_card;
  Weak<SceneObject> m_overlay;
  Weak<Label> m_points;

  void SetCard(const PackCard& drawn);
};

// All that came out of packs just now, and how far it has brought the albums.
class CollectionPackRewardHistoryPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_cards, m_milestones, m_pointsWrapper;
  Weak<Label> m_points;
  TemplateOf<CollectionPackHistoryPackElement> m_pack;
  TemplateOf<CollectionCardUIElementPackHistory> m_card;
  TemplateOf<RoomPrizeIndicator> m_total, m_completion;
  float m_cardShowDelaySeconds = 0.1f;

  // A prize of an album was taken.
  Event<const Rewards&> onClaimed;

  void Initialise(const std::vector<OpenedPack>& packs);

 protected:
  void DoCompleteShow() override;

 private:
  void showMilestones(const std::vector<OpenedPack>& packs);
};

// The same without repetitions, the best first, with the albums that have a prize ready.
class CollectionPackRewardSummaryPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_albums, m_cards, m_pointsWrapper;
  Weak<Label> m_points;
  TemplateOf<CollectionRoomAlbumCoverUI> m_cover;
  TemplateOf<CollectionCardUIElement> m_card;
  float m_cardShowDelaySeconds = 0.1f;

  void Initialise(const std::vector<OpenedPack>& packs);
  // The button.
  void OnPullHistoryButton();

 protected:
  void DoCompleteShow() override;

 private:
  std::vector<OpenedPack> m_packs;
};

}  // namespace mirrowen
