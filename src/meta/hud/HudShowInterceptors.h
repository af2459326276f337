#pragma once

#include <string>

#include "foundation/Engine.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

class IProgressionPath;

// Lets an element of the HUD show only while a feature is on.
class MetaHudFeatureShowInterceptor final : public Object, public IUiShowHideInterceptor {
 public:
  MetaHudFeatureShowInterceptor(BaseLayerElement& element, std::string feature);
  bool CanShow(IUiShowHide&) override;

 private:
  const std::string m_feature;
};

enum class ContentPath : int32_t { None = -1, Levels, Story };

// What an element does by itself.
enum class AutomaticAction : int32_t { None = 0, Show = 2, Hide = 4, ShowAndHide = Show | Hide };

// Lets one show only while something is left to play there. It can come and go by itself.
class MetaHudContentVisibilityInterceptor final : public Object, public IUiShowHideInterceptor {
 public:
  MetaHudContentVisibilityInterceptor(BaseLayerElement& element, ContentPath path, AutomaticAction action);
  bool CanShow(IUiShowHide&) override;

 private:
  const Weak<BaseLayerElement> m_element;
  const Weak<const IProgressionPath> m_progressionPath;
};

}  // namespace mirrowen
