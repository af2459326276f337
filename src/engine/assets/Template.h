#pragma once

#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "engine/ComponentType.h"

namespace engine {

// The component classes that templates may name, and how the values that only the game knows are read.
class TemplateTypes {
 public:
  TemplateTypes();

  // Parts that a template leaves out are made up, except for basic components, which do without.
  void add(std::span<const ComponentType* const> types);
  void addBasic(std::span<const ComponentType* const> types);
  const ComponentType* find(std::string_view name) const;
  // The class that the asset "templates/<its name>" is named after.
  const ComponentType* findScreen(const Guid& guid) const;
  bool isBasic(const ComponentType& type) const { return m_basic.contains(&type); }

  // Reads a value of kind Other from a text, or from JSON where it is more than a text; false when it is
  // none.
  std::function<bool(const ValueType& type, void* field, const std::string& text)> readOther;

 private:
  std::unordered_map<std::string_view, const ComponentType*> m_types;
  std::unordered_set<const ComponentType*> m_basic;
};

// A tree of objects as text, from which any number of copies are made:
//
//   {
//     "name": "greeting",
//     "Panel": { "style": "popup" },                 a component and its fields, without the m_ in front
//     "GreetingPopup": { "title": "head/title" },    a part is named by its path below this object
//     "children": [
//       { "name": "head", "children": [ { "name": "title", "Label": { "style": "title" } } ] },
//       { "template": "templates/closeButton" }      another template, with changes beside it
//     ]
//   }
//
// Components are drawn in the order in which they are written.
//
// An object may be turned, in degrees against the clock, and scaled: "angle": 8, "scale": [-1, 1]. What is
// drawn rather than a picture is a list of shapes, told in Shapes.h: "Drawing": { "shapes": [ … ] }.
//
// Fields that are made of several are written { "id": "ui-done", … }, or as the first of them alone,
// "ui-done".
//
// A screen works on the day its class exists: parts that a component binds and its template leaves out are
// made by the loader, in a plain column. "part": null leaves one out on purpose.
//
// What a component makes copies of, such as the cells of a list, is a field of type TemplateOf<Cell>. It
// takes the path of another template, or a template that stands in its place: "cell": { "Cell": {},
// "children": [ … ] }.
class Template : public Object {
 public:
  // Throws a std::runtime_error that says what is wrong. `folder` holds the other templates and the pictures.
  Template(std::string_view json, const std::string& folder, const TemplateTypes& types);
  ~Template() override;

  // Everything is in place before any of the new components runs.
  SceneObject& instantiate(SceneObject& parent, bool active = true) const;

 private:
  struct Node;
  class Builder;

  std::unique_ptr<const Node> m_root;
  const std::string m_folder;
  const TemplateTypes& m_types;
  // The templates within this one, by the place where they stand. All copies share them.
  mutable std::map<std::pair<const void*, std::string>, Ref<Template>> m_inner;
  mutable std::map<const void*, Ref<Shapes>> m_shapes;
};

// A template whose object carries a T.
template <class T>
class TemplateOf : public Ref<const Template> {
 public:
  TemplateOf() = default;
  explicit TemplateOf(const Ref<Template>& source) : Ref(source) {}

  T* instantiate(SceneObject& parent, bool active = true) const {
    return get()->instantiate(parent, active).template find<T>();
  }
};

template <class T>
struct ValueTypeOf<TemplateOf<T>> {
  static constexpr ValueType type{.kind = ValueKind::Template, .component = &T::Type};
};

}  // namespace engine
