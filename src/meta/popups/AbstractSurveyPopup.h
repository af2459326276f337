#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class SurveyDefinition;

// The base of popups that offer a survey.
class AbstractSurveyPopup : public DefaultSoundsPopupBase {
 public:
  // Before it appears.
  virtual void Initialise(const SurveyDefinition& survey) = 0;

  // The player has followed the invitation, or has closed it.
  static inline Event<bool> onComplete;
};

}  // namespace mirrowen
