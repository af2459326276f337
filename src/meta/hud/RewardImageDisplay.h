#pragma once

#include <functional>
#include <string>
#include <vector>

#include "content/data/rewards/RewardItem.h"
#include "engine/assets/Template.h"

namespace mirrowen {

class AssetImage;
class GameEntityDefinition;
class GameEntityDto;
class GameplayItemQueueItem;
class LevelLayoutItem;
class PackDefinition;
class RewardTypeSettings;
class SpawnDefinitionItem;
class VeskAssetReferenceWrapper;

// The name of a reward that has no picture.
class FallbackRewardDisplay final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_label;
};

// Shows what a reward is, and how much of it there is, on a tile whose colour goes with it.
class RewardImageDisplay final : public Component {
 public:
  static const ComponentType Type;

  // One without a picture is shown by its name, or not at all where a name is of no use. There may be `more`
  // of the same.
  void SetReward(const RewardItem& reward, bool allowFallbackDisplay = false, int32_t more = 0);
  void SetReward(CurrencyId currency);
  // Several lie over each other, the first on top.
  void SetReward(const std::vector<CurrencyId>& currencies);
  void SetReward(const RewardTypeSettings& settings);
  void SetGameEntity(const GameEntityDefinition& item);
  // Several lie over each other, the first on top; those of one kind are one picture.
  void SetGameEntity(const std::vector<const GameEntityDefinition*>& items);
  void SetGameEntity(const std::vector<Ref<GameEntityDto>>& items);
  // One entry of a generator's list.
  void SetGameEntity(const SpawnDefinitionItem& entry);
  // What waits for a place on the board.
  void SetQueueItem(const GameplayItemQueueItem& entry);
  void Clear();
  bool HasItems() const;
  // Lets a tap show how the reward looks where it will be, for as long as it is shown here.
  void AddCollectionRewardPreviewButton(const Object& owner, std::function<void()> preview);
  // A button may call this: explains the board item.
  void ShowItemDetailsPopup();

  Weak<AssetImage> m_image;
  Weak<Label> m_amount;  // empty for one
  Weak<Panel> m_tile;
  bool m_shouldShowLabelAtZeroAmount = false;  // also for one, and for none
  bool m_showEntityAmount = true;              // of board items; others always have it

 private:
  void show(const Ref<VeskAssetReferenceWrapper>& picture,
            const char* tileStyle,
            const PackDefinition* pack = nullptr);
  void showItems(const std::vector<Ref<LevelLayoutItem>>& items);
  struct PileItem {
    std::string name;
    Ref<VeskAssetReferenceWrapper> picture;
  };
  void showPile(const std::vector<PileItem>& items, const char* tileStyle);
  void showName(const std::string& name);

  std::vector<Weak<const GameEntityDefinition>> m_items;
  Weak<SceneObject> m_fallback, m_pile;
};

// Rewards side by side. Equal things lie on one pile.
class RewardsPanel final : public Component {
 public:
  static const ComponentType Type;

  void SetRewards(const Rewards& rewards, bool allowFallbackDisplay = false);
  void SetItems(const std::vector<GameEntityDefinition*>& items);
  void Clear();
  // One for each reward, in their order; the same one for all of a pile.
  const std::vector<SceneObject*>& cells() const { return m_cells; }

  TemplateOf<RewardImageDisplay> m_cell;
  // The template of a cell for that reward alone; an empty guid for the usual one.
  std::function<Guid(const RewardItem&)> specialCell;

 private:
  RewardImageDisplay* addCell(const Guid& special = {});

  std::vector<SceneObject*> m_cells;
};

}  // namespace mirrowen
