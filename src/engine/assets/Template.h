#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/ComponentType.h"

namespace engine {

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
// Whoever has a part has to name it; "part": null leaves one out on purpose.
//
// What a component makes copies of, such as the cells of a list, is a field of type TemplateOf<Cell>. It
// takes the path of another template, or a template that stands in its place: "cell": { "Cell": {},
// "children": [ … ] }.
class Template : public Object {
 public:
  // Throws a std::runtime_error that says what is wrong. `folder` holds the other templates and the pictures.
  // What is wrong within it is told by its file, where it has one.
  Template(std::string_view json, const std::string& folder, const std::string& file = {});
  ~Template() override;

  // Everything is in place before any of the new components runs.
  SceneObject& instantiate(SceneObject& parent, bool active = true) const;

 private:
  struct Node;
  class Builder;

  std::unique_ptr<const Node> m_root;
  const std::string m_folder, m_file;
  // The templates within this one, by the place where they stand. All copies share them.
  mutable std::map<const void*, Ref<Template>> m_inner;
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
