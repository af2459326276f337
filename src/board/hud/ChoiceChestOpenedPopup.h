#pragma once

#include <vector>

#include "content/data/rewards/RewardItems.h"
#include "engine/assets/Template.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class GameEntity;
class RewardImageDisplay;

// One of the things in a chest, to be chosen.
class ChoiceChestOptionCell final : public Component {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_imageDisplay;
  Weak<Toggle> m_toggle;

  void Initialize(RewardItemGameEntity& reward);
  RewardItemGameEntity* rewardEntity() const { return m_rewardEntity.get(); }
  bool IsSelected() const;

  void OnInfoButton();

 private:
  Ref<RewardItemGameEntity> m_rewardEntity;
};

// The player takes one of the things in a chest, and the chest is gone. Closed without a choice, the chest
// stays. The board leaves it alone meanwhile.
class ChoiceChestOpenedPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_chestImage;
  // Has the ToggleGroup of the cells.
  Weak<SceneObject> m_contentOptionsGrid;
  Weak<Button> m_confirmButton;
  TemplateOf<ChoiceChestOptionCell> m_optionCellTemplate;

  static void ShowPopup(GameEntity& chest);
  void Initialize(GameEntity& chest);

  void OnConfirmPressed();

 protected:
  void update() override;
  void DoCompleteClose() override;
  void onDestroyed() override;

 private:
  ChoiceChestOptionCell* selectedCell() const;
  void letGo();

  std::vector<Weak<ChoiceChestOptionCell>> m_optionCellList;
  Weak<GameEntity> m_chestEntity;
};

}  // namespace mirrowen
