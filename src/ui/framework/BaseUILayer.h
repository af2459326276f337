#pragma once

#include <vector>

#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

struct UILayerDefinition;

// A plane over the whole screen that holds elements, the last on top. While the layer is hidden, so are they;
// those that were there, or wanted to be, come back with it.
//
// A layer is on its way (Showing, Hiding, Closing) as long as any of its elements is. So a layer that is
// there says onShow and onShown again each time that an element comes or goes.
class BaseUILayer : public Component, public IUiShowHide, public IUiShowHideInterceptor {
 public:
  Event<BaseLayerElement&> onElementAdded, onElementRemoved;
  // An element has arrived, has gone, or was closed, which it is told of before it leaves the layer.
  Event<BaseLayerElement&> onElementShown, onElementHidden, onElementClosed;
  // After Close, the last element has gone.
  Event<BaseUILayer&> onClosed;

  void Initialize(const UILayerDefinition& definition) { m_definition = &definition; }
  const UILayerDefinition& definition() const { return *m_definition; }

  // False when the layer has it already. Throws a std::invalid_argument for what does not belong here.
  virtual bool AddElement(BaseLayerElement& element);
  virtual void RemoveElement(BaseLayerElement& element);
  void RemoveAllElements();
  // The lowest first.
  std::vector<Ref<BaseLayerElement>> GetElements() const { return alive(m_elements); }
  template <class T>
  std::vector<Ref<T>> GetElements() const {
    std::vector<Ref<T>> found;
    for (const auto& element : m_elements) {
      if (T* item = dynamic_cast<T*>(element.get())) found.emplace_back(item);
    }
    return found;
  }
  std::vector<std::string> ElementNameList() const;

  UiShowHideState state() const override { return m_state; }
  void Show() override;
  void Hide() override;
  // Closes all elements.
  void Close();

  bool CanShow(IUiShowHide&) override { return m_shouldShow; }

 protected:
  using Elements = std::vector<Weak<BaseLayerElement>>;
  static std::vector<Ref<BaseLayerElement>> alive(const Elements& elements);

  virtual void SortElements(Elements& /*elements*/) {}
  virtual void HandleOnElementShow(BaseLayerElement& element);
  virtual void HandleOnElementHide(BaseLayerElement& element);
  virtual void RecordActiveElement(BaseLayerElement& element);
  void RecordHiddenElement(BaseLayerElement& element);
  // Lets the elements come and go as the lists say.
  void UpdateVisibility();

  Elements m_elements;
  // Those that are to be seen while the layer is, and those that come back with it.
  Elements m_activeElements, m_hiddenActiveElements;

 private:
  enum class QueuedAction { None, Hide, Close };

  void listenTo(BaseLayerElement& element);
  void endTransition(BaseLayerElement& element);
  void refreshState();

  const UILayerDefinition* m_definition = nullptr;
  Elements m_transitioningItems;
  UiShowHideState m_state = UiShowHideState::None;
  bool m_shouldShow = false, m_isClosed = false;
  QueuedAction m_queuedAction = QueuedAction::None;
};

}  // namespace mirrowen
