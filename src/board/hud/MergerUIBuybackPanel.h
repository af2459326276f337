#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class CurrencyButtonContent;
class GameEntityDto;
class GridBuyback;
class RewardImageDisplay;

// Lets the player have the item back that he has just sold or thrown away, for what he was paid.
class MergerUIBuybackPanel final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_name;
  Weak<SceneObject> m_labelSold, m_labelRemoved;
  // The one shows what the item costs, the other gives it for nothing.
  Weak<CurrencyButtonContent> m_buttonBuyBackContent;
  Weak<Button> m_buttonUndo;
  Weak<RewardImageDisplay> m_imageDisplay;

  // Does nothing for what is shown already.
  void SetItem(const GridBuyback& slot);
  // Both buttons.
  void TryBuyback();

 protected:
  void onCreated() override;

 private:
  Ref<GameEntityDto> m_entityDto;
};

}  // namespace mirrowen
