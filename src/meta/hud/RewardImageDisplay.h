#pragma once

#include <vector>

#include "content/data/rewards/RewardItem.h"
#include "engine/assets/Template.h"

namespace mirrowen {

class AssetImage;
class GameEntityDefinition;
class RewardTypeSettings;
class VeskAssetReferenceWrapper;

// Shows what a reward is, and how much of it there is, on a tile whose colour goes with it.
class RewardImageDisplay final : public Component {
 public:
  static const ComponentType Type;

  void SetReward(const RewardItem& reward);
  void SetReward(CurrencyId currency);
  void SetReward(const RewardTypeSettings& settings);
  void SetGameEntity(const GameEntityDefinition& item);
  void Clear();
  bool HasItems() const;

  Weak<AssetImage> m_image;
  Weak<Label> m_amount;  // empty for one
  Weak<Panel> m_tile;

 private:
  void show(const Ref<VeskAssetReferenceWrapper>& picture, const char* tileStyle);
};

// Rewards side by side.
class RewardsPanel final : public Component {
 public:
  static const ComponentType Type;

  void SetRewards(const Rewards& rewards);
  void SetItems(const std::vector<GameEntityDefinition*>& items);
  void Clear();
  // One for each reward, in their order.
  const std::vector<SceneObject*>& cells() const { return m_cells; }

  TemplateOf<RewardImageDisplay> m_cell;

 private:
  RewardImageDisplay* addCell();

  std::vector<SceneObject*> m_cells;
};

}  // namespace mirrowen
