#pragma once

#include "meta/map/MetaItemPreviewRunner.h"
#include "ui/localisation/EngineLocTextReference.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class MapObjectImage;
class RewardImageDisplay;

// Says what the decoration is that the town shows above it, and what it costs.
class MetaItemPreviewDisplayPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<MapObjectImage> m_icon;
  Weak<Label> m_itemNameText, m_costText, m_liveOpGoalIndexText;
  Weak<RewardImageDisplay> m_costIcon;
  // What the player has of a currency that isn't counted above the town.
  Weak<SceneObject> m_owned;
  // What is said in place of "a few gems".
  EngineLocTextReference m_coinsMissing, m_ticketsMissing;
  // Its trigger "Trigger" lets it say for a while that something is missing.
  Weak<Animator> m_tooltipAnimator;
  Weak<SceneObject> m_confirmButton, m_cantAffordButton;
  // Flies once the player looks at what he has got.
  Weak<SceneObject> m_confetti;
  // Seen with the prizes of a live event's goals.
  Weak<SceneObject> m_liveOpGoalMilestoneWrapper;
  // What leads there for everybody, or for who has the pass.
  Weak<SceneObject> m_forAll, m_forPremium;

  void Configure(MetaItemPreviewRunner& runner, const MetaItemPreviewData& data);
  void OnConfirm();
  void OnCantAfford();
  void OnCancel() { Close(); }

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  void showCurrency(CurrencyId currency) const;

  Weak<MetaItemPreviewRunner> m_runner;
  std::string m_trackingSource, m_trackingItemName;
  bool m_isPremium = false;
};

}  // namespace mirrowen
