#pragma once

#include "content/data/tutorials/TutorialCommands.h"
#include "engine/Math.h"

namespace mirrowen {

class CutsceneDefinition;

// Commands about what the player sees and touches. What has no other word on it stays as it is when the step
// ends.

// Moves the tutorial's own camera to the object for the length of the step.
class TutorialCommandLookAtObject : public TutorialCommand {
 public:
  std::string m_objectKey;
  float m_distance = 0;
  MIRROWEN_RECORD(TutorialCommandLookAtObject, TutorialCommand)
};

// For the length of the step, only this can be touched: the object's button, or the one on the path below it,
// or the whole object. Nothing at all when there is no such object.
class TutorialCommandLockInput : public TutorialCommand {
 public:
  std::string m_objectKey;
  bool m_dontSearchForButton = false;
  std::string m_buttonPath;
  MIRROWEN_RECORD(TutorialCommandLockInput, TutorialCommand)
};

class TutorialCommandHide : public TutorialCommand {
 public:
  std::string m_objectKey;
  MIRROWEN_RECORD(TutorialCommandHide, TutorialCommand)
};

class TutorialCommandShow : public TutorialCommand {
 public:
  std::string m_objectKey;
  MIRROWEN_RECORD(TutorialCommandShow, TutorialCommand)
};

// At most until the tutorial ends.
class TutorialCommandSetHudShown : public TutorialCommand {
 public:
  bool m_shown = false;
  MIRROWEN_RECORD(TutorialCommandSetHudShown, TutorialCommand)
};

class TutorialCommandAnimatorSetBool : public TutorialCommand {
 public:
  std::string m_objectKey;
  std::string m_parameterName;
  bool m_active = false;
  MIRROWEN_RECORD(TutorialCommandAnimatorSetBool, TutorialCommand)
};

class TutorialCommandAnimatorSetTrigger : public TutorialCommand {
 public:
  std::string m_objectKey;
  std::string m_parameterName;
  MIRROWEN_RECORD(TutorialCommandAnimatorSetTrigger, TutorialCommand)
};

// Tells analytics that this step was reached.
class TutorialCommandSendCompletionEvent : public TutorialCommand {
 public:
  std::string m_objectKey;  // reported in place of the tutorial's id
  MIRROWEN_RECORD(TutorialCommandSendCompletionEvent, TutorialCommand)
};

// Scrolls a popup's list to the target object, else to the position from 0 to 1.
class TutorialCommandSetScrollPosition : public TutorialCommand {
 public:
  std::string m_objectKey;
  std::string m_scrollToThisTargetKey;
  int32_t m_scrollToThisTargetOffset = 0;
  float m_normalizedPosition = 0;
  float m_scrollTime = 0;
  MIRROWEN_RECORD(TutorialCommandSetScrollPosition, TutorialCommand)
};

// For the length of the step.
class TutorialCommandDisableScroll : public TutorialCommand {
 public:
  std::string m_objectKey;
  MIRROWEN_RECORD(TutorialCommandDisableScroll, TutorialCommand)
};

class TutorialCommandShowGenericPopup : public TutorialCommand {
 public:
  Ref<VeskAssetReferenceWrapper> m_popup;
  MIRROWEN_RECORD(TutorialCommandShowGenericPopup, TutorialCommand)
};

class TutorialCommandMoveMetaCamera : public TutorialCommand {
 public:
  std::string m_objectKey;
  float m_speed = 0;
  MIRROWEN_RECORD(TutorialCommandMoveMetaCamera, TutorialCommand)
};

// The player can't move the map for the length of the step.
class TutorialCommandDisableMetaCamera : public TutorialCommand {
  MIRROWEN_RECORD(TutorialCommandDisableMetaCamera, TutorialCommand)
};

// Does not wait for its end.
class TutorialCommandPlayCutscene : public TutorialCommand {
 public:
  VeskItemReference<CutsceneDefinition> m_cutscene;
  MIRROWEN_RECORD(TutorialCommandPlayCutscene, TutorialCommand)
};

// Points at the object for the length of the step and follows it.
class TutorialCommandShowArrow : public TutorialCommand {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  std::string m_objectKey;
  Vector2 m_anchor;  // on the object, from its lower left corner (0, 0) to (1, 1)
  Vector2 m_pixelOffset;
  float m_rotation = 0;  // in degrees; below 1 the template's own stays
  bool m_flip = false;
  bool m_settingsLayer = false;  // shown over the settings

  std::vector<VeskAssetReferenceWrapper*> assets() const override;
  MIRROWEN_RECORD(TutorialCommandShowArrow, TutorialCommand)
};

// Darkens the screen around the object. With a second one around both; then both must be on the board.
class TutorialCommandMask : public TutorialCommand {
 public:
  std::string m_objectKey;
  std::string m_secondaryObject;
  bool m_overlayInsteadBorder = false;
  bool m_settingsLayer = false;  // shown over the settings
  bool m_persistBeyondStep = false;
  MIRROWEN_RECORD(TutorialCommandMask, TutorialCommand)
};

// Shows a gesture over and over: a marker glides from the start object across the board's tiles to the end
// object.
class TutorialCommandAnimateAcrossGridTiles : public TutorialCommand {
 public:
  std::string m_startObjectKey;
  std::string m_endObjectKey;
  // The marker: a copy of an object made from a template, else of the template, else the configured one.
  bool m_useCustomTemplate = false;
  Ref<VeskAssetReferenceWrapper> m_template;
  std::string m_templateObjectKey;
  // In seconds. Without custom timing the configured values hold.
  bool m_useCustomTiming = false;
  float m_timePerTile = 0;
  float m_startDelay = 0;
  float m_endDelay = 0;
  float m_restartDelay = 1;

  std::vector<VeskAssetReferenceWrapper*> assets() const override;
  MIRROWEN_RECORD(TutorialCommandAnimateAcrossGridTiles, TutorialCommand)
};

}  // namespace mirrowen
