#pragma once

#include "content/ContentFields.h"
#include "content/framework/SkinReferences.h"
#include "engine/Component.h"

namespace mirrowen {

// What a component is, beside its own class, when all below it wears a skin.
class ISkinPrefab {
 public:
  virtual const SkinObjectDefinition* skin() const = 0;

 protected:
  ~ISkinPrefab() = default;
};

// Lets the button beside it open a popup of the skin that it stands in.
class OpenSkinnedPopupBaseButton final : public Component {
 public:
  static const ComponentType Type;

  CmsItemReference<SkinItemId> m_popupId;

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;

 private:
  void SetupFromParent();
  void open();

  Guid m_popupReference;
};

}  // namespace mirrowen
