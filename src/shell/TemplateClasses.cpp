/*
 * Tells the template system which component classes exist, so that templates can be built from
 * them. Each area of the game supplies its own group of types, and the groups go into the registry
 * in two kinds, by addBasic and by add. Last, the registry receives a function from the content
 * code for reading fields.
 */
#include "shell/TemplateClasses.h"

#include "board/ComponentTypes.h"
#include "board/view/ComponentTypes.h"
#include "content/ContentFields.h"
#include "debug/ComponentTypes.h"
#include "delivery/ContentDownloadPopUp.h"
#include "engine/assets/Template.h"
#include "foundation/ComponentTypes.h"
#include "liveops/ComponentTypes.h"
#include "meta/ExcludeFromSectionAtlas.h"
#include "meta/accounts/ComponentTypes.h"
#include "meta/bubbles/ComponentTypes.h"
#include "meta/collection/ComponentTypes.h"
#include "meta/cutscenes/ComponentTypes.h"
#include "meta/hud/ComponentTypes.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/map/ComponentTypes.h"
#include "meta/popups/ComponentTypes.h"
#include "meta/quests/ComponentTypes.h"
#include "meta/story/ComponentTypes.h"
#include "meta/surveys/SurveyPopups.h"
#include "meta/tipjar/TipJarScreens.h"
#include "meta/tutorials/ComponentTypes.h"
#include "services/ComponentTypes.h"
#include "shell/StartScreens.h"
#include "store/ComponentTypes.h"
#include "ui/ComponentTypes.h"
#include "ui/effects/ComponentTypes.h"
#include "ui/localisation/ComponentTypes.h"
#include "ui/settings/SelectLanguagePopup.h"

namespace mirrowen {

// A component class that templates use has to be in one of these groups. Those without a group of
// their own are listed in the two arrays here.
void addTemplateClasses(TemplateTypes& types) {
  // Static, so the arrays outlast the call, whatever the registry keeps of them.
  static constexpr const ComponentType* startTypes[] = {&ContentDownloadPopUp::Type,
                                                        &SelectLanguagePopup::Type,
                                                        &StartErrorPopup::Type,
                                                        &StartLoadingScreen::Type,
                                                        &WelcomePopup::Type};
  static constexpr const ComponentType* metaTypes[] = {&ExcludeFromSectionAtlas::Type};

  // A braced list in a loop needs elements of one type, so each function named here must return
  // the same type. The two local arrays differ in length and so in type, which is why they are
  // added by calls of their own.
  for (const auto& basic : {foundationTypes(),
                            localisationTypes(),
                            effectTypes(),
                            uiTypes(),
                            metaHudTypes(),
                            bubbleTypes(),
                            mapTypes(),
                            cutsceneTypes(),
                            accountTypes(),
                            tutorialTypes(),
                            storeDisplayTypes(),
                            tipJarTypes(),
                            boardTypes(),
                            boardViewTypes()}) {
    types.addBasic(basic);
  }
  types.addBasic(metaTypes);
  // The store is split between the two loops: its display types are basic, its popups belong here.
  for (const auto& screens : {serviceTypes(),
                              debugTypes(),
                              metaPopupTypes(),
                              collectionTypes(),
                              storyTypes(),
                              inboxTypes(),
                              surveyTypes(),
                              questTypes(),
                              storePopupTypes(),
                              liveOpTypes()}) {
    types.add(screens);
  }
  types.add(startTypes);
  // Set here because this function knows both sides: the registry comes from the engine's assets,
  // the reader from the content.
  types.readOther = readContentField;
}

}  // namespace mirrowen
