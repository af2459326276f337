/*
 * Declares what a popup can be filled with, text or an image, as two records with a common base,
 * so that one list can mix both.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class ActionToolKitPopupContent : public VeskItem {
  MIRROWEN_RECORD(ActionToolKitPopupContent, VeskItem)
};

class ActionToolKitPopupTextItem : public ActionToolKitPopupContent {
 public:
  LocString m_text;
  MIRROWEN_RECORD(ActionToolKitPopupTextItem, ActionToolKitPopupContent)
};

class ActionToolKitPopupImageItem : public ActionToolKitPopupContent {
 public:
  Ref<VeskAssetReferenceWrapper> m_image;
  MIRROWEN_RECORD(ActionToolKitPopupImageItem, ActionToolKitPopupContent)
};

// A const object would otherwise be private to each file; extern lets all share the one from the
// .cpp.
extern const IVeskUnion ActionToolKitPopupContentInheritance;

}  // namespace mirrowen
