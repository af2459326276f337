#pragma once

#include "foundation/ModuleTask.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

class PopupBase;

// Groups the popups that follow each other into a session, by which we learn which way leads players to what
// they buy.
class MoravelUIMonetisationPopupTrackingController final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
  using PopupData = MonetisationPopupTrackingDataComponent;

  void Initialize();
  void Dispose() { stopListening(); }

  // Empty while no popup was seen since the last wipe.
  const std::string& PopupSessionId() const { return m_popupSessionId; }
  const std::vector<PopupData>& PopupSessionData() const { return m_popupSessionData; }
  // Something was for sale.
  bool hasMonetisationFlow() const { return m_hasMonetisationFlow; }

  void WipePopupSession();
  // All but the last: that may still be open.
  void WipePopupData();

 private:
  void record(PopupBase& popup);

  std::string m_popupSessionId;
  std::vector<PopupData> m_popupSessionData;
  bool m_hasMonetisationFlow = false;
  Weak<Button> m_trackedButton;
};

// Sends a session once the player has closed the last of its popups, and a long one earlier.
class UiPopupTrackingTask final : public IModuleTask,
                                  public IEnterTask,
                                  public IUpdateTask,
                                  public IExitTask {
 public:
  void Enter() override;
  void Update() override;
  void Exit() override;

 private:
  void send() const;

  const Ref<MoravelUIMonetisationPopupTrackingController> m_tracking =
      make<MoravelUIMonetisationPopupTrackingController>();
};

}  // namespace mirrowen
