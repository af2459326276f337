/*
 * Binds the members of the tutorial commands that act on the screen to numbered fields, and tells
 * which templates two of them need loaded. Most of these commands find their target by an object
 * key, which is text and has to match the m_key of an object the tutorial knows. The numbers are
 * set by hand and do not follow the order of the lists: the scroll position command has 1, 4, 5,
 * 2, 3.
 */
#include "content/data/tutorials/TutorialScreenCommands.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Stores the key and not the object, which is looked up by that key when the command is used.
MIRROWEN_FIELDS(TutorialCommandLookAtObject, FIELD(1, m_objectKey), FIELD(2, m_distance))

MIRROWEN_FIELDS(TutorialCommandLockInput,
                FIELD(1, m_objectKey),
                FIELD(2, m_dontSearchForButton),
                FIELD(3, m_buttonPath))

MIRROWEN_FIELDS(TutorialCommandHide, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandShow, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandSetHudShown, FIELD(1, m_shown))

MIRROWEN_FIELDS(TutorialCommandAnimatorSetBool,
                FIELD(1, m_objectKey),
                FIELD(2, m_parameterName),
                FIELD(3, m_active))

MIRROWEN_FIELDS(TutorialCommandAnimatorSetTrigger, FIELD(1, m_objectKey), FIELD(2, m_parameterName))

MIRROWEN_FIELDS(TutorialCommandSendCompletionEvent, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandSetScrollPosition,
                FIELD(1, m_objectKey),
                FIELD(4, m_scrollToThisTargetKey),
                FIELD(5, m_scrollToThisTargetOffset),
                FIELD(2, m_normalizedPosition),
                FIELD(3, m_scrollTime))

MIRROWEN_FIELDS(TutorialCommandDisableScroll, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandShowGenericPopup, FIELD(1, m_popup))

MIRROWEN_FIELDS(TutorialCommandMoveMetaCamera, FIELD(1, m_objectKey), FIELD(2, m_speed))

MIRROWEN_FIELDS(TutorialCommandDisableMetaCamera)

MIRROWEN_FIELDS(TutorialCommandPlayCutscene, FIELD(1, m_cutscene))

MIRROWEN_FIELDS(TutorialCommandShowArrow,
                FIELD(1, m_template),
                FIELD(2, m_objectKey),
                FIELD(3, m_anchor),
                FIELD(6, m_pixelOffset),
                FIELD(7, m_rotation),
                FIELD(4, m_flip),
                FIELD(5, m_settingsLayer))

MIRROWEN_FIELDS(TutorialCommandMask,
                FIELD(1, m_objectKey),
                FIELD(5, m_secondaryObject),
                FIELD(4, m_overlayInsteadBorder),
                FIELD(3, m_settingsLayer),
                FIELD(2, m_persistBeyondStep))

MIRROWEN_FIELDS(TutorialCommandAnimateAcrossGridTiles,
                FIELD(2, m_startObjectKey),
                FIELD(7, m_endObjectKey),
                FIELD(9, m_useCustomTemplate),
                FIELD(4, m_template),
                FIELD(1, m_templateObjectKey),
                FIELD(8, m_useCustomTiming),
                FIELD(3, m_timePerTile),
                FIELD(5, m_startDelay),
                FIELD(6, m_endDelay),
                FIELD(10, m_restartDelay))

using Assets = std::vector<VeskAssetReferenceWrapper*>;

// Without a template the list is empty and does not hold a null pointer. The pointers come from
// get(), so the list owns nothing and m_template has to outlive its use.
Assets TutorialCommandShowArrow::assets() const { return m_template ? Assets{m_template.get()} : Assets{}; }

// Reports the command's own template and never the default one, which belongs to
// TutorialCommandAnimateAcrossGridTilesDefaultSetting.
Assets TutorialCommandAnimateAcrossGridTiles::assets() const {
  // Both conditions count: a template that is set while m_useCustomTemplate is false is left out,
  // and so is a missing one while the flag is true.
  return m_useCustomTemplate && m_template ? Assets{m_template.get()} : Assets{};
}

}  // namespace mirrowen
