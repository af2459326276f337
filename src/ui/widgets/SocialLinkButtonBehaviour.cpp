/*
 * Opens the address from the content settings that belongs to the chosen network. Missing
 * settings, missing links and an unhandled type all leave the link empty, and a blank link ends in
 * a logged error with nothing opened.
 */
#include "ui/widgets/SocialLinkButtonBehaviour.h"

#include "content/CMSService.h"
#include "content/data/settings/PlayerSupport.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "engine/Links.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

COMPONENT_TYPE(SocialLinkButtonBehaviour, Component, (linkType), (NavigateToLink))

void SocialLinkButtonBehaviour::NavigateToLink() {
  const SettingsDatabase* settings = CMS::settings();
  const SocialLinkSettings* links = settings ? settings->m_socialLinks.get() : nullptr;
  // A new value of SocialLinkType needs its own case here, or it ends in the error below.
  const std::string link = links && linkType == SocialLinkType::Twitter ? links->m_twitterLink : "";
  if (MoravelStringUtil::IsBlank(link)) {
    return Log::Error("SocialLinkButtonBehaviour can't resolve a url for " +
                      std::string(enumName<SocialLinkType>(int32_t(linkType))));
  }
  Links::open(WebPages::addressOf(link));
}

}  // namespace mirrowen
