/*
 * Turns JSON text into a tree with all named templates merged in, and builds objects from that
 * tree as often as asked. The constructor does the merging once: include() reads the named files,
 * moves their "/" paths to where they now stand, and lays the changes over them. instantiate()
 * then runs a Builder over the finished tree in three passes: objects and components, fields, and
 * a check for parts left out. The tree must not change after construction, because pointers into
 * it serve as keys for inner templates and shapes that the copies share.
 */
#include "engine/assets/Template.h"

#include <cctype>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/Console.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Shapes.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Picture.h"
#include "engine/timeline/PlayableDirector.h"

namespace engine {

// Components stand on their object in the order of the text: what comes later is drawn on top.
using Json = nlohmann::ordered_json;

// Wraps the JSON so that the header needs no JSON library. The flag is mutable because
// instantiate() is const and still has to note that the first copy was made.
struct Template::Node {
  Json json;
  mutable bool wasMade = false;
};

static bool namesComponent(const std::string& key) {
  // The capital letter tells "Label" from plain keys like "name" or "children". The cast is needed
  // because isupper is undefined for negative chars.
  return !key.empty() && std::isupper(static_cast<unsigned char>(key[0]));
}

// Lays the changes over a template: fields replace fields, children go to the child of their name or come
// last.
static void merge(Json& base, const Json& changes) {
  // Keys that the base already has keep their place in the order, and new ones go to the end. So a
  // component that a change adds is drawn above those of the template.
  for (const auto& [key, value] : changes.items()) {
    if (key == "children") {
      Json& children = base["children"];
      for (const Json& child : value) {
        Json* same = nullptr;
        for (Json& known : children) {
          // A child without a name matches nothing and is added as a new one.
          if (child.contains("name") && known.value("name", Json()) == child["name"]) same = &known;
        }
        if (same) {
          merge(*same, child);
        } else {
          // If the base had no children, base["children"] is null up to here, and push_back makes
          // it an array.
          children.push_back(child);
        }
      }
    } else if (namesComponent(key) && value.is_object() && base.contains(key)) {
      // Replaces field by field, one level deep: { "style": "a", "text": "x" } changed by {
      // "text": "y" } keeps its style, but a field that is itself an object is replaced whole.
      base[key].update(value);
    } else if (key != "template") {
      base[key] = value;
    }
  }
}

// Tells a template written out within a field from a plain group of values such as { "id":
// "ui-done" }.
static bool isTemplate(const Json& value) {
  return std::any_of(value.items().begin(), value.items().end(), [](const auto& item) {
    return item.key() == "template" || item.key() == "children" || namesComponent(item.key());
  });
}

// What the fields of a template call "/" lies at `path` in the template that it has become a part of.
// Templates within fields are on their own.
static void moveRoot(Json& value, const std::string& path) {
  if (value.is_string()) {
    const auto& text = value.get_ref<const std::string&>();
    // With the path "/head/close", "/" becomes "/head/close" and "/icon" becomes
    // "/head/close/icon". Each string with a slash in front is treated as a path, whatever its
    // field is for.
    if (text.starts_with('/')) value = text == "/" ? path : path + text;
  } else if (value.is_array() || (value.is_object() && !isTemplate(value))) {
    for (Json& part : value) moveRoot(part, path);
  }
}

static void moveRootOfAll(Json& node, const std::string& path) {
  for (const auto& [key, fields] : node.items()) {
    // Paths stand in the fields of components, so names, angles and the like are left alone.
    if (!namesComponent(key) || !fields.is_object()) continue;
    for (Json& field : fields) moveRoot(field, path);
  }
  if (!node.contains("children")) return;
  for (Json& child : node["children"]) moveRootOfAll(child, path);
}

// Puts other templates in the place where they are named. `parent` leads from the root to the object above;
// the root itself has none.
static void include(Json& node, const std::string& folder, int depth, const std::string* parent = nullptr) {
  // Counts templates within templates, not levels of children. Without the limit, a template that
  // names itself would recurse until the stack is full.
  if (depth > 16) throw std::runtime_error("templates that contain themselves");
  const auto pathOf = [&](const Json& named) {
    // A child "head" of the root has the parent path "" and so lies at "/head"; its child "title"
    // lies at "/head/title".
    return parent ? *parent + "/" + named.value("name", "") : std::string();
  };
  Json base;
  if (node.contains("template")) {
    const std::string name = node["template"].get<std::string>();
    const auto text = readFile(folder + "/" + name + ".json");
    if (!text) throw std::runtime_error("no template " + name);
    // The last two arguments make broken text throw and let the files contain comments.
    base = Json::parse(*text, nullptr, true, true);
    // The base is completed before its paths are moved, so that what it includes itself is moved
    // along with it.
    include(base, folder, depth + 1);
    // Has to come before pathOf(node), which needs the name that the object will finally have.
    if (!node.contains("name") && base.contains("name")) node["name"] = base["name"];
    // Only the base is moved. The changes in the node were written in the outer template, so their
    // "/" already means its root. A template at the root itself has the same root and needs no
    // move.
    if (parent) moveRootOfAll(base, pathOf(node));
  }
  if (node.contains("children")) {
    const std::string path = pathOf(node);
    for (Json& child : node["children"]) include(child, folder, depth, &path);
  }
  if (base.is_null()) return;
  // Laid over last, when both sides are free of "template" keys of their own.
  merge(base, node);
  node = std::move(base);
}

Template::Template(std::string_view json, const std::string& folder, const std::string& file)
    : m_folder(folder), m_file(file) {
  Json root = Json::parse(json, nullptr, true, true);
  include(root, folder, 0);
  m_root = std::make_unique<const Node>(Node{std::move(root)});
}

// Stands here because Node must be complete where the unique_ptr deletes it.
Template::~Template() = default;

// Builds one copy: all objects first, then their fields, which may point at any of them. What a template has
// wrong is logged and left out: a screen with a wrong colour is better than none.
class Template::Builder {
 public:
  Builder(const Template& source, SceneObject& root) : m_source(source), m_root(root) {}

  void addObjects(const Json& node, SceneObject& object) {
    // Has to run before the components are added: a "RectTransform" in the text then sets the
    // fields of this one instead of adding a second.
    if (!isTimeline(node)) needRect(object);
    setPlace(object, node);
    for (const auto& [key, fields] : node.items()) {
      if (!namesComponent(key)) continue;
      const ComponentType* type = typeOf(key);
      if (!type || !type->add || !fields.is_object()) {
        mistake(object, "no component " + key);
        continue;
      }
      // One that another component brought along is there already.
      Component* component = type == &RectTransform::Type ? static_cast<Component*>(rectOf(object)) : nullptr;
      // Remembers the component together with its fields in the text. Nothing is set yet, because
      // a field may point to an object further down that has not been made.
      m_parts.push_back({component ? component : &type->add(object), type, &fields});
    }
    if (node.contains("children")) {
      for (const Json& child : node["children"]) {
        SceneObject& made = object.createChild(child.value("name", "object"));
        made.setActive(child.value("active", true));
        // An object's own components enter m_parts before those of its children.
        addObjects(child, made);
      }
    }
  }

  void setFields() {
    for (const Part& part : m_parts) {
      for (const auto& [name, value] : part.fields->items()) {
        // "title" finds m_title first, then a field that is called title as it stands.
        const ComponentField* field = part.type->field("m_" + name);
        if (!field) field = part.type->field(name);
        SceneObject& object = part.component->object();
        if (!field) {
          mistake(object, std::string(part.type->name) + " has no field " + name);
        } else if (!value.is_null() && !set(*field->type, field->in(part.component), value, object)) {
          mistake(object, std::string(part.type->name) + "." + name + " can't be " + value.dump());
        }
      }
    }
  }

  // Who leaves out a part on purpose says that it is null.
  void checkParts() {
    for (const Part& part : m_parts) {
      // Climbs through the base types and stops at the first that does not ask for all its parts,
      // so what lies above that one goes unchecked.
      for (const ComponentType* type = part.type; type && type->needsAllParts; type = type->base) {
        for (const ComponentField& field : type->fields) {
          const std::string name(field.name.substr(field.name.starts_with("m_") ? 2 : 0));
          // Contained is enough, even as null. A name with a wrong value was already reported by
          // setFields().
          if (part.fields->contains(name)) continue;
          if (isMissing(field, part.component))
            mistake(part.component->object(), std::string(part.type->name) + " has no part " + name);
        }
      }
    }
  }

 private:
  struct Part {
    Component* component;
    const ComponentType* type;
    // Points into the template's tree, which outlives the builder.
    const Json* fields;
  };

  static const ComponentType* typeOf(const std::string& key) {
    const auto found = componentTypes().find(key);
    return found == componentTypes().end() ? nullptr : found->second;
  }

  // Nothing of it is ever seen. So it has no place on the screen, and the layout of each frame need not care.
  static bool isTimeline(const Json& node) {
    bool hasClips = false;
    for (const auto& [key, fields] : node.items()) {
      if (key == "children" && !std::all_of(fields.begin(), fields.end(), isTimeline)) return false;
      if (!namesComponent(key)) continue;
      const ComponentType* type = typeOf(key);
      while (type && type != &TimelineClip::Type && type != &PlayableDirector::Type) type = type->base;
      if (!type) return false;
      hasClips = true;
    }
    return hasClips;
  }

  static bool isMissing(const ComponentField& part, Component* owner) {
    const ValueKind kind = part.type->kind;
    if (kind == ValueKind::Template) return !*static_cast<RefBase*>(part.in(owner));
    // Asks whether the reference was ever set, not whether its target still lives.
    return (kind == ValueKind::Component || kind == ValueKind::Object) &&
           !static_cast<WeakBase*>(part.in(owner))->wasSet();
  }

  void setPlace(SceneObject& object, const Json& node) const {
    if (node.contains("angle")) object.place.rotation = turnedBy(node["angle"].get<float>());
    if (!node.contains("scale")) return;
    const Json& scale = node["scale"];
    // 2 scales both axes by 2, and [-1, 1] mirrors the object from left to right. A wrong type or
    // too short a list throws here, which ends the whole copy instead of being logged as a
    // mistake.
    float& x = object.place.scale.x = scale.is_array() ? scale.at(0).get<float>() : scale.get<float>();
    object.place.scale.y = scale.is_array() ? scale.at(1).get<float>() : x;
  }

  // Writes one value into a field and calls itself for structs and lists. False means that the
  // value does not fit, and setFields() logs it; parts of a struct or list set before that stay
  // set.
  bool set(const ValueType& type, void* field, const Json& value, SceneObject& object) {
    switch (type.kind) {
      case ValueKind::Bool:
        if (value.is_boolean()) *static_cast<bool*>(field) = value.get<bool>();
        return value.is_boolean();
      case ValueKind::Int32:
        return setInt(type, static_cast<int32_t*>(field), value);
      case ValueKind::Float:
        if (value.is_number()) *static_cast<float*>(field) = value.get<float>();
        return value.is_number();
      case ValueKind::Text:
        if (value.is_string()) *static_cast<std::string*>(field) = value.get<std::string>();
        return value.is_string();
      case ValueKind::Floats:
        if (value.is_string()) {
          *static_cast<Color*>(field) = Theme::current().color(value.get<std::string>());
          return type.count == 4;
        }
        return setNumbers(type.count, static_cast<float*>(field), value);
      case ValueKind::Integers:
        return setNumbers(type.count, static_cast<int32_t*>(field), value);
      case ValueKind::Guid:
        // Just turns the path into a guid. Whether there is such a file is not looked up here.
        if (value.is_string()) *static_cast<Guid*>(field) = guidOfPath(value.get<std::string>());
        return value.is_string();
      case ValueKind::Picture:
        if (!value.is_string()) return false;
        return bool(*static_cast<Ref<Picture>*>(field) = picture(value.get<std::string>()));
      case ValueKind::Shapes:
        return bool(*static_cast<Ref<Shapes>*>(field) = shapes(value));
      case ValueKind::Font:
        return false;  // a text's style names its font
      case ValueKind::Object:
      case ValueKind::Component: {
        SceneObject* target = value.is_string() ? find(object, value.get<std::string>()) : nullptr;
        if (!target) return false;
        // The object was found; bind() decides whether it has what the field needs.
        if (type.kind == ValueKind::Component) return type.bind(field, *target);
        *static_cast<Weak<SceneObject>*>(field) = target;
        return true;
      }
      case ValueKind::Template:
        *static_cast<Ref<const Template>*>(field) =
            inner(&value, value.is_string() ? Json{{"template", value}} : value);
        return true;
      case ValueKind::Call:
        return setCall(*static_cast<ComponentCall*>(field), value, object);
      case ValueKind::Struct:
        // A lone value stands for the first field, so "ui-done" does the same as { "id": "ui-done"
        // } where id comes first.
        if (!value.is_object()) {
          const ComponentField& first = type.fields.front();
          return set(*first.type, first.in(field), value, object);
        }
        for (const auto& [name, member] : value.items()) {
          const ComponentField* found = nullptr;
          for (const ComponentField& candidate : type.fields) {
            if (candidate.name == name || candidate.name == "m_" + name) found = &candidate;
          }
          if (!found || !set(*found->type, found->in(field), member, object)) return false;
        }
        return true;
      case ValueKind::List:
        if (!value.is_array()) return false;
        for (const Json& element : value) {
          // The element is added first and then filled where it lies. A null leaves it as it was
          // made, which keeps its place in the list.
          void* const place = type.append(field);
          if (!element.is_null() && !set(*type.element, place, element, object)) return false;
        }
        return true;
      case ValueKind::Other:
        // Text goes in without its quotes, anything else as it is written in JSON.
        return type.read(field, value.is_string() ? value.get<std::string>() : value.dump());
    }
    return false;
  }

  static bool setInt(const ValueType& type, int32_t* field, const Json& value) {
    // 2 is taken, while 2.0 is refused instead of being rounded. For an enum, a number is not
    // compared with its known values; a name has to be one of them.
    if (value.is_number_integer()) {
      *field = value.get<int32_t>();
      return true;
    }
    if (!type.enumerator || !value.is_string()) return false;
    const auto named = enumValue(type.enumerator, value.get_ref<const std::string&>());
    if (named) *field = *named;
    return named.has_value();
  }

  template <class T>
  static bool setNumbers(size_t count, T* field, const Json& value) {
    // The count must match exactly: two numbers for a field of three are refused before anything
    // is written.
    if (!value.is_array() || value.size() != count) return false;
    for (size_t i = 0; i < count; ++i) {
      if (!value[i].is_number()) return false;
      field[i] = value[i].get<T>();
    }
    return true;
  }

  // { "on": "path", "call": "Close" }: the first component there that has such a method.
  bool setCall(ComponentCall& call, const Json& value, SceneObject& object) {
    if (!value.is_object()) return false;
    SceneObject* target = find(object, value.value("on", ""));
    const std::string name = value.value("call", "");
    for (const Part& part : m_parts) {
      // If the path leads nowhere, target is null and no part matches. Components that the text
      // doesn't name are not in m_parts and can't be called this way.
      if (&part.component->object() != target) continue;
      if (const ComponentMethod* method = part.type->method(name)) {
        call = {part.component, name, method->call};
        return true;
      }
    }
    return false;
  }

  // Paths go down from the object; "/" in front starts at the template's root, "" is the object itself.
  SceneObject* find(SceneObject& object, std::string_view path) {
    // From the object "popup", "head/title" is a grandchild of it, "/head" is a child of the root,
    // and "/" is the root itself.
    SceneObject* from = &object;
    if (path.starts_with('/')) {
      from = &m_root;
      path.remove_prefix(1);
    }
    return path.empty() ? from : from->child(path);
  }

  // The template that stands in this one at a place.
  Ref<Template> inner(const void* place, const Json& json) {
    // The address of the JSON value is the key. It stays the same for as long as the template
    // lives, so the text is parsed for the first copy and reused for the later ones.
    Ref<Template>& known = m_source.m_inner[place];
    if (!known) known = make<Template>(json.dump(), m_source.m_folder, m_source.m_file);
    return known;
  }

  Ref<Picture> picture(const std::string& path) {
    for (const char* ending : {".webp", ".png"}) {
      if (Ref<Picture> found = Picture::load(m_source.m_folder + "/" + path + ending)) return found;
    }
    return nullptr;
  }

  // The path of a drawing, or the shapes themselves, which all copies of the template share.
  Ref<Shapes> shapes(const Json& value) {
    try {
      if (value.is_string()) return Shapes::load(value.get<std::string>(), m_source.m_folder);
      Ref<Shapes>& known = m_source.m_shapes[&value];
      if (!known) known = make<Shapes>(value.dump(), m_source.m_folder);
      return known;
    } catch (const std::exception& error) {
      // Logged here with its cause; the null then makes setFields() log which object and field it
      // was.
      Console::error(error.what());
      return nullptr;
    }
  }

  void mistake(const SceneObject& object, const std::string& what) const {
    const std::string& source = m_source.m_file.empty() ? m_root.name : m_source.m_file;
    Console::error("Template " + source + ", " + object.name + ": " + what);
  }

  const Template& m_source;
  SceneObject& m_root;
  std::vector<Part> m_parts;
};

// Gathers what the first copy will probably load. This is a guess from the look of the strings,
// and the fields are set by other code, so a path too many or too few changes no result.
static void collectPictures(const Json& json, const std::string& folder, std::vector<std::string>& paths) {
  if (json.is_string() && json.get_ref<const std::string&>().starts_with("pictures/"))
    paths.push_back(folder + "/" + json.get<std::string>() + ".webp");
  if (!json.is_structured()) return;
  for (const Json& inner : json) collectPictures(inner, folder, paths);
}

SceneObject& Template::instantiate(SceneObject& parent, bool active) const {
  const Json& root = m_root->json;
  Picture::Readings ahead;
  // Reads ahead for the first copy alone. The readings are held until the function ends, past the
  // point where the fields load their pictures.
  if (!std::exchange(m_root->wasMade, true)) {
    std::vector<std::string> paths;
    collectPictures(root, m_folder, paths);
    ahead = Picture::readAhead(paths);
  }
  SceneObject& object = parent.createChild(root.value("name", "object"));
  // Keeps the new components from running until their fields are set.
  object.setActive(false);
  try {
    Builder builder(*this, object);
    builder.addObjects(root, object);
    builder.setFields();
    builder.checkParts();
  } catch (...) {
    // A copy that is half built must not stay under the parent.
    object.destroy();
    throw;
  }
  object.setActive(active && root.value("active", true));
  return object;
}

}  // namespace engine
