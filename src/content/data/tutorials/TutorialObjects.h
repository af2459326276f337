#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class IVeskUnion;
class LevelLayoutItem;
class MapObjectDefinition;
class MapUpgradeDefinition;

// Something in the running game that a step of a tutorial points at, shows, restricts or waits for. Its key
// is how the step's commands and conditions name it; of two with one key, the later counts.
class TutorialObject : public VeskItem {
 public:
  std::string m_key;

  // What must be loaded before the tutorial starts.
  virtual std::vector<VeskAssetReferenceWrapper*> assets() const { return {}; }
  // The key that content tools propose; may be empty.
  virtual std::string GetDefaultKey() const { return {}; }
  MIRROWEN_RECORD(TutorialObject, VeskItem)

 protected:
  TutorialObject() = default;
};

// A template that the step itself creates and places.
class TutorialObjectTemplate : public TutorialObject {
 public:
  std::string m_objectKey;  // placed relative to this object, else to the tutorial's display
  Ref<VeskAssetReferenceWrapper> m_template;
  Vector2 m_anchor;  // from (0, 0) to (1, 1)
  Vector2 m_offset;
  bool m_settingsLayer = false;  // shown over the settings

  std::vector<VeskAssetReferenceWrapper*> assets() const override { return {m_template.get()}; }
  MIRROWEN_RECORD(TutorialObjectTemplate, TutorialObject)
};

class TutorialObjectScene : public TutorialObject {
 public:
  VeskItemReference<MapObjectDefinition> m_sceneObject;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectScene, TutorialObject)
};

enum class BubbleSource : int32_t {
  Task = 0,
  Customer = 1,
};

class TutorialObjectBubble : public TutorialObject {
 public:
  BubbleSource m_bubbleSource = BubbleSource::Task;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectBubble, TutorialObject)
};

enum class TutorialUILayer : int32_t {
  Background = 0,
  DefaultHUD = 1,
  Popups = 2,
  GameplayHUD = 3,
  CutsceneOverlay = 4,
  Settings = 5,
  SystemPopups = 6,
  MetaTopBar = 7,
  Store = 8,
  CollectionPack = 9,
};

// An element of the screen: what the row stands for at the moment, else what is found on the path.
class TutorialObjectUI : public TutorialObject {
 public:
  TutorialUILayer m_uiLayer = TutorialUILayer::Background;
  std::string m_rootName;
  std::string m_elementPath;  // below the root, parts separated by /
  VeskItemReference<VeskTableItem> m_referenceTarget;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectUI, TutorialObject)
};

// A rectangle of board tiles, between any two opposite corners.
class TutorialObjectGridArea : public TutorialObject {
 public:
  Vector2Int m_min;
  Vector2Int m_max;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectGridArea, TutorialObject)
};

class TutorialObjectGridTiles : public TutorialObject {
 public:
  std::vector<Vector2Int> m_tiles;
  MIRROWEN_RECORD(TutorialObjectGridTiles, TutorialObject)
};

// A board item of that kind.
class TutorialObjectGameEntity : public TutorialObject {
 public:
  Ref<LevelLayoutItem> m_targetEntity;
  bool m_restrictTiles = false;  // search only the tiles below
  std::vector<Vector2Int> m_restrictedTiles;
  bool m_prioritiseNewItem = false;  // the newest of several, instead of any

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectGameEntity, TutorialObject)
};

enum class CustomerType : int32_t {
  Any = 0,
  Ready = 1,
  AnyProceduralOrder = 2,
  CallACustomer = 3,
};

// A customer at the board: the one whose order, slot or event the row names, else the first of that type.
class TutorialObjectCustomer : public TutorialObject {
 public:
  VeskItemReference<VeskTableItem> m_referenceObject;
  CustomerType m_customerType = CustomerType::Any;

  std::string GetDefaultKey() const override { return "Available Customer"; }
  MIRROWEN_RECORD(TutorialObjectCustomer, TutorialObject)
};

enum class TutorialFreePurchaseId : int32_t {
  None = 0,
  Energy = 1,
  TimerSkip = 2,
  StarExchange = 3,
  CallACustomer = 4,
};

// A purchase that costs nothing while the step runs.
class TutorialObjectFreePurchase : public TutorialObject {
 public:
  TutorialFreePurchaseId m_purchaseId = TutorialFreePurchaseId::None;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectFreePurchase, TutorialObject)
};

// The next item in the queue beside the board, if it is of that kind.
class TutorialObjectQueuedItem : public TutorialObject {
 public:
  Ref<LevelLayoutItem> m_targetEntity;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectQueuedItem, TutorialObject)
};

// Makes lists scroll to the row.
class TutorialObjectAutoScroll : public TutorialObject {
 public:
  VeskItemReference<VeskTableItem> m_referenceTarget;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectAutoScroll, TutorialObject)
};

// The button of the map's HUD that opens what the row names.
class TutorialObjectEntryPoint : public TutorialObject {
 public:
  VeskItemReference<VeskTableItem> m_referenceObject;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectEntryPoint, TutorialObject)
};

// The player's own row in the first leaderboard whose name contains the text.
class TutorialObjectLeaderboardPlayer : public TutorialObject {
 public:
  TutorialUILayer m_uiLayer = TutorialUILayer::Background;
  std::string m_containerName;

  std::string GetDefaultKey() const override;
  MIRROWEN_RECORD(TutorialObjectLeaderboardPlayer, TutorialObject)
};

class TutorialObjectMapUpgrade : public TutorialObject {
 public:
  VeskItemReference<MapUpgradeDefinition> m_upgrade;
  MIRROWEN_RECORD(TutorialObjectMapUpgrade, TutorialObject)
};

enum class CollectionTutorialFindRequirement : int32_t {
  FirstWithMultiple = 0,
  FirstUnprestiged = 1,
};

// The album that holds the card, in the open collection.
class TutorialObjectCollectionAlbum : public TutorialObject {
 public:
  CollectionTutorialFindRequirement m_findRequirement = CollectionTutorialFindRequirement::FirstWithMultiple;

  std::string GetDefaultKey() const override { return "Collection Album"; }
  MIRROWEN_RECORD(TutorialObjectCollectionAlbum, TutorialObject)
};

class TutorialObjectCollectionCard : public TutorialObject {
 public:
  CollectionTutorialFindRequirement m_findRequirement = CollectionTutorialFindRequirement::FirstWithMultiple;

  std::string GetDefaultKey() const override { return "Collection Card"; }
  MIRROWEN_RECORD(TutorialObjectCollectionCard, TutorialObject)
};

class TutorialObjectAnyGameEntity : public TutorialObject {
 public:
  bool m_noGenerators = false;
  bool m_noConsumables = false;  // items that carry a reward
  MIRROWEN_RECORD(TutorialObjectAnyGameEntity, TutorialObject)
};

// The first of these upgrades that offers a choice.
class TutorialObjectMapMultipleUpgrade : public TutorialObject {
 public:
  std::vector<VeskItemReference<MapUpgradeDefinition>> m_upgrade;
  MIRROWEN_RECORD(TutorialObjectMapMultipleUpgrade, TutorialObject)
};

extern const IVeskUnion TutorialObjectInheritance;

}  // namespace mirrowen
