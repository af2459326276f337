#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "content/data/currency/CurrencyAmount.h"
#include "engine/ComponentType.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractEntitySceneObject;
class AssetImage;
class ChargeRing;
class GameEntityDefinition;
class SpriteInstancePlaceholder;

// Turns one piece of an item's state into something that is seen: a motion, a mark, a ring that fills. An
// interpreter reads no state itself; the systems of the board find it on the item's object and tell it.
class AbstractInterpreterBehaviour : public Component {
 public:
  static const ComponentType Type;

  AbstractEntitySceneObject* entitySceneObject() const;

  void Initialize(AbstractEntitySceneObject& entitySceneObject);
  void Reset() { OnReset(); }

 protected:
  virtual void OnInitialize() {}
  // Back to how an item looks of which nothing is known.
  virtual void OnReset() {}

  // The animators below the interpreter's object.
  const std::vector<Weak<Animator>>& animators() const { return m_animators; }
  void setTrigger(std::string_view name) const;
  void setBool(std::string_view name, bool value) const;

 private:
  Weak<Component> m_entitySceneObject;
  std::vector<Weak<Animator>> m_animators;
};

// Three kinds can be told before the item's content is there. A stand-in keeps what it was told, and the
// content's own interpreter takes it over.
class IAnimatorInterpreter {
 public:
  virtual ~IAnimatorInterpreter() = default;
  virtual void SetTrigger(std::string_view trigger) = 0;
};
class IHintInterpreter {
 public:
  virtual ~IHintInterpreter() = default;
  // Towards the item that this one may merge with; zero points nowhere.
  virtual void SetHint(Vector3 direction) = 0;
  virtual void RemoveHint() = 0;
};
class ISpriteChooserInterpreter {
 public:
  virtual ~ISpriteChooserInterpreter() = default;
  virtual void SetSprite(int32_t spriteIndex) = 0;
  virtual int32_t GetCurrentSpriteIndex() const = 0;
};

// What an item was told while its content was still loading.
class PlaceholderInterpreter final : public IAnimatorInterpreter,
                                     public IHintInterpreter,
                                     public ISpriteChooserInterpreter {
 public:
  void SetTrigger(std::string_view trigger) override { m_triggers.emplace_back(trigger); }
  void SetHint(Vector3 direction) override { m_hint = {true, direction}; }
  void RemoveHint() override { m_hint = {}; }
  void SetSprite(int32_t spriteIndex) override { m_spriteIndex = spriteIndex; }
  int32_t GetCurrentSpriteIndex() const override { return m_spriteIndex; }

  void TransferTo(AbstractInterpreterBehaviour& interpreter);
  void Reset() { *this = {}; }

 private:
  struct Hint {
    bool isActive = false;
    Vector3 direction;
  };
  std::vector<std::string> m_triggers;
  Hint m_hint;
  int32_t m_spriteIndex = 0;
};

class AnimatorInterpreter final : public AbstractInterpreterBehaviour, public IAnimatorInterpreter {
 public:
  static const ComponentType Type;

  void SetTrigger(std::string_view trigger) override { setTrigger(trigger); }

 protected:
  void OnReset() override;
};

// Tells the animators in an item's own picture how it is: "Health", "Count".
class ItemStateInterpreter final : public AbstractInterpreterBehaviour {
 public:
  static const ComponentType Type;

  // Whether that is news.
  bool Set(std::string_view parameter, int32_t value) const;
};

// Turns an item towards the place that it falls or rolls to, for as long as it does.
class AimInterpreter final : public AbstractInterpreterBehaviour {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_itemContainer;

  // None lets it stand upright.
  void Aim(Vector2 way);

 protected:
  void OnReset() override { Aim({}); }
};

// Nudges the item towards its partner, again and again.
class HintInterpreter final : public AbstractInterpreterBehaviour, public IHintInterpreter {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_itemContainer;
  float m_animateTime = 1;
  float m_hintDistance = 15;

  void SetHint(Vector3 direction) override;
  void RemoveHint() override;
  bool GetHintActive() const { return m_hintActive; }
  Vector3 GetTargetDirection() const { return m_targetDirection; }

 protected:
  void OnReset() override { RemoveHint(); }
  void onDisabled() override { stop(); }

 private:
  void stop();

  bool m_hintActive = false;
  Vector3 m_targetDirection;
  Ref<Tween> m_animateTween;
};

class SpriteChooserInterpreter final : public AbstractInterpreterBehaviour, public ISpriteChooserInterpreter {
 public:
  static const ComponentType Type;

  Weak<Image> m_image;
  std::vector<Ref<Picture>> m_sprites;

  // An index without a picture hides the image; one outside the list changes nothing.
  void SetSprite(int32_t spriteIndex) override;
  int32_t GetCurrentSpriteIndex() const override { return m_spriteIndex; }

 private:
  int32_t m_spriteIndex = 0;
};

// An interpreter that shows or hides a part of the item.
class DisplayInterpreter : public AbstractInterpreterBehaviour {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_display;

 protected:
  void show(bool visible) const;
  void OnReset() override { show(false); }
};

// A chest that nobody has begun to open.
class AlertDisplayInterpreter final : public DisplayInterpreter {
 public:
  static const ComponentType Type;
  void SetAlert(bool value) { show(value); }
};

// The item that is dragged, and the one under it that it would merge with.
class MergeCandidateInterpreter final : public DisplayInterpreter {
 public:
  static const ComponentType Type;
  void SetCandidate(bool value) { show(value); }
};

class MergePathInterpreter final : public DisplayInterpreter {
 public:
  static const ComponentType Type;
  void SetMaxLevel(bool value) { show(value); }
};

class ChargeTimerInterpreter final : public DisplayInterpreter {
 public:
  static const ComponentType Type;

  Weak<ChargeRing> m_ring;
  // Pale while the ring is there.
  Weak<CanvasGroup> m_item;

  bool IsShowing() const { return m_showing; }
  void ShowProgress(float progress);
  void Hide();

 protected:
  void OnReset() override { Hide(); }

 private:
  bool m_showing = false;
};

class RecipeIconInterpreter final : public DisplayInterpreter {
 public:
  static const ComponentType Type;

  Weak<Image> m_icon;

  void SetRecipeIcon(Color color);
  void HideRecipeIcon() { show(false); }
};

// What an item that lies in the way wants to be given.
class ConsumeBlockerInterpreter final : public DisplayInterpreter {
 public:
  static const ComponentType Type;

  Weak<SpriteInstancePlaceholder> m_requiredItem;

  void SetRequiredItems(const GameEntityDefinition& requiredItem);
  void Disable() { show(false); }
};

// Whether a generator has something to give, what that costs, and what it wants for it.
class GeneratorInventoryInterpreter final : public AbstractInterpreterBehaviour {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_itemsCostDisplay, m_itemsRequiredDisplay, m_openedDisplay;
  Weak<SpriteInstancePlaceholder> m_requiredItem;
  Weak<AssetImage> m_energyIcon;

  // `cost` is None when they cost nothing.
  void SetItemsInInventory(int32_t items, CurrencyId cost, const GameEntityDefinition* requiredItem);
  // A chest that can be emptied now.
  void SetOpened(bool isOpened) const;
  // While a tutorial lets the generator wait.
  void HideItemCostDisplay() const;
  void ShowItemCostDisplay() const;

 protected:
  void OnReset() override {
    SetItemsInInventory(0, CurrencyId::None, nullptr);
    SetOpened(false);
  }

 private:
  bool m_shouldShowItemCostDisplay = false;
  CurrencyId m_shownEnergy = CurrencyId::None;
};

}  // namespace mirrowen
