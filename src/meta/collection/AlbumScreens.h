#pragma once

#include "engine/assets/Template.h"
#include "meta/hud/MetaEntrypointController.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AssetImage;
class BreadcrumbUIController;
class RoomDefinition;
class RoomPrizeIndicator;

// The album on the town's screen. Its badge tells of packs to open, new albums and prizes to take.
class CollectionEntrypoint final : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  Weak<BreadcrumbUIController> m_badge;

  // Above all others, for good.
  int32_t GetBreadcrumbNumber() const override { return INT32_MAX; }
  TimeSpan GetTimeLeft() const override { return TimeSpan::max(); }
  void Initialise() override;
  void UpdateViewState() override;
  // The button: packs that wait come before the albums.
  void OnEntryPointButton();
};

// An album on the shelf, locked until the story has come to it.
class CollectionRoomAlbumCoverUI final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_albumName, m_countText;
  Weak<AssetImage> m_picture;
  Weak<SceneObject> m_badge, m_lock;
  Weak<RoomPrizeIndicator> m_total;
  Weak<Animator> m_animator;

  void Initialise(const RoomDefinition& room);
  const RoomDefinition* room() const { return m_room.get(); }
  // The button.
  void OnClicked();

 protected:
  // Also when the shelf comes back from behind another popup: its animators begin anew.
  void onEnabled() override;

 private:
  void UpdateUI();

  Weak<const RoomDefinition> m_room;
};

// Tilda's swap table, where points become new cards. What is on it, the store says.
class CollectionStorePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<BaseLayerElement> m_gems, m_points;

 protected:
  void DoShow() override;
};

// All albums, in the order in which the story opens them.
class CollectionPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_albumContainer, m_storeButton;
  TemplateOf<CollectionRoomAlbumCoverUI> m_cover;

  static void ShowPopup();
  // The button that leads to the swap table.
  void ShowStore();

 protected:
  void DoPlace() override;
  void DoCompleteShow() override;

 private:
  bool m_hasLed = false;  // to the news, once
};

}  // namespace mirrowen
