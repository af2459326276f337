#pragma once

#include "debug/DebugPageView.h"

namespace mirrowen {

// A word with testers, over everything else: a title, a message, options of its own, and up to three buttons.
class DebugAlertWindow final : public Component {
 public:
  static const ComponentType Type;

  enum class Result { Cancel, OK, Alternate };
  struct Settings {
    std::string title, message;
    std::string ok = "OK";
    std::string cancel, alternate;  // none without a text
    bool hideButtons = false;       // until whoever has shown it closes it
    DebugPageView::Writer options;
    std::function<void(Result)> onDismiss;
  };
  static Ref<DebugAlertWindow> Show(Settings settings);
  void SetMessage(const std::string& message) const { m_message->m_text = message; }
  void Close(Result result);

  Weak<Label> m_title, m_message;
  Weak<DebugPageView> m_options;
  Weak<Button> m_cancelButton, m_alternateButton, m_okButton;

 private:
  void setUp(Button& button, const std::string& caption, Result result);

  Settings m_settings;
};

}  // namespace mirrowen
