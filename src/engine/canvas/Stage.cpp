#include "engine/canvas/Stage.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <memory>
#include <optional>

#include "engine/FrameBudget.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Drawing.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Shapes.h"
#include "engine/canvas/StageFinger.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

namespace engine {

// A part of a popup that comes up. In each size it would look a little different: so it is drawn in the one
// that it will have, and shown smaller until then.
struct Stage::Growing : Object {
  Weak<SceneObject> object;
  // Where it is now, and from where it is drawn to where it is shown.
  Affine place, shown;
  int64_t seenAt = 0, changedAt = 0;
  float alpha = 1;
  int clip = -1;
  std::optional<Painter> layer;
  bool isDrawn = false;
  // Of a list that glides: where it was at rest.
  bool glides = false;
  Vector2 home;
  // It gets ready some moments after it has come to rest, a part in each frame, or else under the finger.
  static constexpr int64_t pause = 12, parts = 6;
  int64_t restedFor = 0;
  bool isHeld = false, isBegun = false;

  void draw(const Stage& stage, int number, Painter& screen);
  void getReady(const Stage& stage, int mark, const Painter& screen);
  // All that is listed under a number.
  void drawParts(const Stage& stage, int number);
};

struct Stage::Preparation : Object {
  Weak<SceneObject> object;
  int64_t beganAt = 0, askedAt = 0;
  // The next of its graphics.
  size_t next = 0;
  // Once all of them were gone through. A list may have found its place only then.
  bool isKnown = false, isReady = false;
  Painter painter;
};

namespace {

// The object's place as it is seen from the front.
Affine flat(const Transform& place) {
  if (place.rotation == Quaternion{0, 0, 0, 1}) {
    return {place.scale.x, 0, 0, place.scale.y, place.position.x, place.position.y};
  }
  const Vector3 x = rotate(place.rotation, {place.scale.x, 0, 0}),
                y = rotate(place.rotation, {0, place.scale.y, 0});
  return {x.x, x.y, y.x, y.y, place.position.x, place.position.y};
}

void findCanvases(const SceneObject& object, std::vector<Canvas*>& found) {
  if (!object.activeSelf()) return;
  Canvas* canvas = object.find<Canvas>();
  if (canvas && canvas->enabled()) {
    found.push_back(canvas);
    return;
  }
  for (const Ref<SceneObject>& child : object.children()) findCanvases(*child, found);
}

}  // namespace

std::vector<Canvas*> Stage::roots() const {
  std::vector<Canvas*> roots;
  findCanvases(m_world.root(), roots);
  return roots;
}

void Stage::layOut() {
  for (Canvas* canvas : roots()) {
    const Vector2 reference = canvas->m_referenceSize;
    const float scale = std::min(m_size.x / reference.x, m_size.y / reference.y);
    RectTransform& rect = needRect(canvas->object());
    rect.m_anchorMin = rect.m_anchorMax = {};
    rect.m_pivot = {0.5f, 0.5f};
    rect.m_sizeDelta = m_size * (1 / scale);
    const Vector2 center = m_size * 0.5f;
    // It may stand in an object that has a rectangle of its own, and takes no notice of that.
    const RectTransform* above = rect.parent();
    const Rect room = above ? above->rect() : Rect();
    rect.m_anchoredPosition = center - Vector2{room.x, room.y};
    canvas->object().place = {{center.x, center.y, 0}, {0, 0, 0, 1}, {scale, scale, scale}};
    rect.layOut();
  }
}

void Stage::collect(bool isToDraw) {
  m_isDrawing = isToDraw;
  m_shown.clear();
  m_clips.clear();
  for (Canvas* canvas : roots()) {
    State state;
    state.order = canvas->m_sortingOrder;
    state.touchable = canvas->m_touchable;
    collect(canvas->object(), state);
  }
  std::stable_sort(
      m_shown.begin(), m_shown.end(), [](const Shown& a, const Shown& b) { return a.order < b.order; });
}

// In place of a number of what grows: a part of a list at rest, which is drawn like all else.
static int markOf(size_t list) { return -2 - int(list); }

// What is larger than the mask below which it stands can be moved there.
static bool isList(const SceneObject& object) {
  RectTransform* const view = object.parent() ? rectOf(*object.parent()) : nullptr;
  if (!view || !view->parts().mask) return false;
  const Vector2 room = view->size(), own = rectOf(object)->size();
  return own.x > room.x + 1 || own.y > room.y + 1;
}

// False for what stands still, and for what is so small that it is drawn at once in each size.
bool Stage::grow(SceneObject& object, State& state, bool isWhole) {
  const Transform& own = object.place;
  const bool isGrown = own.scale.x == 1 && own.scale.y == 1, isInMotion = state.grown != Affine();
  const bool glides = isGrown && !isInMotion && isList(object);
  if ((isGrown && !isInMotion && !glides) || own.rotation != Quaternion{0, 0, 0, 1} || !state.place.upright())
    return false;
  const Vector2 size = rectOf(object)->size();
  constexpr float small = 10'000, large = 400'000;
  if (!isWhole && size.x * size.y < (glides ? large : small)) return false;

  const int64_t now = m_world.time.frame;
  auto known = std::ranges::find_if(m_growing, [&](const auto& one) { return one->object == &object; });
  const bool isNew = known == m_growing.end();
  if (isNew) {
    known = m_growing.insert(known, make<Growing>());
    (*known)->object = &object;
  }
  Growing& growing = **known;
  growing.seenAt = now;
  const Vector2 at{own.position.x, own.position.y}, middle = state.place.apply(at);
  const Affine place = glides
                           ? Affine::move(middle.x, middle.y)
                           : state.grown * Affine::move(middle.x, middle.y) *
                                 Affine::scale(own.scale.x, own.scale.y) * Affine::move(-middle.x, -middle.y);
  if (std::exchange(growing.place, place) != place && !(isNew && glides)) growing.changedAt = now;
  // Some things have another size for good, and lists come to rest.
  if (isNew && glides) growing.changedAt = now - 3;
  // A popup fades as it was.
  const bool isLeaving = growing.layer && growing.glides && state.fade < 1;
  if (now - growing.changedAt > 2 && !isLeaving) {
    growing.home = at;
    growing.glides = false;
    const int64_t rested = growing.restedFor++ - Growing::pause;
    growing.isHeld = glides && std::ranges::any_of(m_fingers, [&](const Ref<Finger>& finger) {
                       const SceneObject* touched = finger->pointer.pressed.get();
                       while (touched && touched != object.parent()) touched = touched->parent();
                       return touched != nullptr;
                     });
    if (glides && state.fade == 1 && (growing.isHeld || (rested >= 0 && rested < Growing::parts)))
      state.growing = markOf(size_t(known - m_growing.begin()));
    return false;
  }
  growing.glides = glides;
  growing.restedFor = 0;
  state.grown = place;
  if (isWhole) return true;
  if (glides) {
    // By whole pixels.
    const Vector2 way = middle - state.place.apply(growing.home);
    state.grown = Affine::move(std::round(way.x), std::round(way.y));
  }
  growing.shown = state.grown;
  growing.alpha = std::exchange(state.alpha, 1.f);
  growing.clip = std::exchange(state.clip, -1);
  state.growing = int(known - m_growing.begin());
  return true;
}

void Stage::collect(SceneObject& object, State state) {
  if (!object.activeSelf()) return;
  // What has no place on the screen is never laid out.
  RectTransform* rect = rectOf(object);
  if (!rect) return;
  const RectTransform::Parts& parts = rect->parts();
  const size_t firstShown = m_shown.size(), firstClip = m_clips.size();
  Affine own = flat(object.place);
  bool grows = false;
  if (m_isDrawing) {
    const bool isWhole = parts.group && parts.group->enabled() && parts.group->m_asOne;
    const bool mayGrow = isWhole || state.isPart || (state.isInMask && isList(object));
    if (state.growing < 0 && mayGrow && grow(object, state, isWhole)) {
      own.a = own.d = 1;
      grows = !isWhole;
      if (grows && m_growing[size_t(state.growing)]->glides) {
        const Vector2 home = m_growing[size_t(state.growing)]->home;
        own.tx = home.x;
        own.ty = home.y;
      }
    }
    state.isPart = isWhole;
    state.isInMask = parts.mask != nullptr;
  }
  state.place = state.place * own;
  if (const Canvas* canvas = parts.canvas; canvas && canvas->enabled()) {
    state.touchable &= canvas->m_touchable;
    if (canvas->m_overrideSorting) {
      state.order = canvas->m_sortingOrder;
      // It may lie above what clips its parents, and fades by itself.
      state.clip = -1;
      state.alpha *= std::exchange(state.fade, 1.f);
      if (state.growing >= 0) state.alpha *= m_growing[size_t(std::exchange(state.growing, -1))]->alpha;
      grows = false;
    }
  }
  if (const CanvasGroup* group = parts.group; group && group->enabled()) {
    if (group->m_ignoreParentGroups) {
      state.alpha = 1;
      state.touchable = true;
    }
    if (grows) {
      m_growing[size_t(state.growing)]->alpha *= group->m_alpha;
    } else if (group->m_asOne && state.fade == 1 && group->m_alpha > 0 && group->m_alpha < 1) {
      m_clips.push_back({{}, {}, 0, false, 0, state.clip, group->m_alpha});
      state.clip = int(m_clips.size()) - 1;
      state.fade = group->m_alpha;
    } else {
      state.alpha *= group->m_alpha;
    }
    state.touchable &= group->m_blocksTouches;
  }
  if (state.alpha <= 0 && !state.touchable) return;

  if (!parts.graphics.empty() || parts.mask) {
    const Rect room = rect->rect();
    const float swell = rect->m_swell;
    // Graphics count from their upper left corner downwards, the window too, and the world upwards.
    const Affine seen = state.growing < 0 ? state.grown * state.place : state.place;
    const Affine area = Affine{1, 0, 0, -1, 0, m_size.y} * seen *
                        Affine{swell, 0, 0, -swell, room.x * swell, room.bottom() * swell};
    const Vector2 size{room.width, room.height};
    for (Graphic* graphic : parts.graphics) {
      if (!graphic->running()) continue;
      m_shown.push_back({graphic,
                         area,
                         size,
                         state.alpha,
                         state.touchable && graphic->m_touchable,
                         state.clip,
                         state.order,
                         state.growing});
    }
    if (const Mask* mask = parts.mask; mask && mask->enabled()) {
      m_clips.push_back({area, size, mask->m_radius, mask->m_inverted, mask->m_fadeIn, state.clip});
      state.clip = int(m_clips.size()) - 1;
    }
  }
  if (rect->m_swell != 1) state.place = state.place * Affine::scale(rect->m_swell, rect->m_swell);
  for (const Ref<SceneObject>& child : object.children()) collect(*child, state);
  if (grows) drawPlain(firstShown, firstClip, *m_growing[size_t(state.growing)]);
}

// What is large and plain, such as a popup's frame, takes less time in each size than as a picture.
void Stage::drawPlain(size_t firstShown, size_t firstClip, const Growing& growing) {
  constexpr size_t few = 2;
  if (m_shown.size() - firstShown > few) return;
  const Affine flip{1, 0, 0, -1, 0, m_size.y}, place = flip * growing.shown * flip;
  for (size_t i = firstShown; i < m_shown.size(); ++i) {
    Shown& shown = m_shown[i];
    if (shown.growing < 0 || shown.size.x * shown.size.y < 0.2f * m_size.x * m_size.y) return;
  }
  for (size_t i = firstShown; i < m_shown.size(); ++i) {
    Shown& shown = m_shown[i];
    shown.place = place * shown.place;
    shown.alpha *= growing.alpha;
    shown.growing = -1;
    if (shown.clip < 0) shown.clip = growing.clip;
  }
  for (size_t i = firstClip; i < m_clips.size(); ++i) {
    m_clips[i].place = place * m_clips[i].place;
    if (m_clips[i].parent < 0) m_clips[i].parent = growing.clip;
  }
}

// Scaled to nothing: its shadows would still leave a speck.
static bool isTiny(const Affine& place) { return std::abs(place.a * place.d - place.b * place.c) < 1e-5f; }

// Opens and closes the clips that what is drawn stands under.
struct Stage::Clips {
  const std::vector<Clip>& all;
  Painter& painter;
  std::vector<int> open = {};

  void change(int clip) {
    if (clip == (open.empty() ? -1 : open.back())) return;
    std::vector<int> wanted;
    for (int c = clip; c >= 0; c = all[size_t(c)].parent) wanted.insert(wanted.begin(), c);
    size_t same = 0;
    while (same < open.size() && same < wanted.size() && open[same] == wanted[same]) ++same;
    for (; open.size() > same; open.pop_back()) painter.unclip();
    for (; open.size() < wanted.size(); open.push_back(wanted[open.size()])) {
      const Clip& next = all[size_t(wanted[open.size()])];
      if (next.alpha < 1) {
        painter.fade(next.alpha);
        continue;
      }
      painter.setPlacement(next.place);
      painter.clip({0, 0, next.size.x, next.size.y}, next.radius, next.inverted, next.fadeIn);
    }
  }
  // Drawing may add and remove components, whose memory stays until the end of the frame.
  void draw(const Shown& shown) {
    if (shown.alpha <= 0 || shown.graphic->m_color.a <= 0 || shown.graphic->destroyed() ||
        isTiny(shown.place))
      return;
    change(shown.clip);
    painter.setPlacement(shown.place, shown.alpha);
    shown.graphic->draw(painter, shown.size);
  }
};

void Stage::Growing::drawParts(const Stage& stage, int number) {
  Clips clips{stage.m_clips, *layer};
  for (const Shown& part : stage.m_shown) {
    if (part.growing == number) clips.draw(part);
  }
  clips.change(-1);
}

void Stage::Growing::draw(const Stage& stage, int number, Painter& screen) {
  if (!layer) layer.emplace();
  const Affine flip{1, 0, 0, -1, 0, stage.m_size.y}, to = flip * shown * flip;
  if (glides) {
    RectInt seen = screen.limits();
    seen.x -= int(to.tx);
    seen.y -= int(to.ty);
    layer->beginPlane(seen, {seen.width, seen.height}, {0, 0, 0, 0});
    drawParts(stage, number);
    layer->end();
  } else {
    do {
      layer->beginLayer(screen, stage.nearby());
      drawParts(stage, number);
    } while (!layer->endLayer());
  }
  isDrawn = true;
  screen.setPlacement(to, alpha);
  screen.layer(*layer);
}

// A list may begin to move in a moment. Under the finger one half of it gets ready, then all.
void Stage::Growing::getReady(const Stage& stage, int mark, const Painter& screen) {
  RectInt seen = screen.limits();
  const Vector2Int room{seen.width, seen.height};
  if (!isHeld) {
    seen.height = int(seen.height * (restedFor - pause) / parts);
    isBegun = true;
  } else if (!std::exchange(isBegun, true)) {
    seen.height /= 2;
  }
  if (!layer) layer.emplace();
  layer->beginPlane(seen, room, {0, 0, 0, 0});
  drawParts(stage, mark);
  layer->end();
}

void Stage::draw(Painter& painter) {
  std::erase_if(m_growing, [this](const auto& growing) { return m_world.time.frame - growing->seenAt > 2; });
  for (const Ref<Growing>& growing : m_growing) growing->isDrawn = false;
  collect(true);
  Clips clips{m_clips, painter};
  for (const Shown& shown : m_shown) {
    if (shown.growing < 0) {
      clips.draw(shown);
      continue;
    }
    Growing& growing = *m_growing[size_t(shown.growing)];
    if (growing.isDrawn || growing.alpha <= 0 || isTiny(growing.shown)) continue;
    clips.change(growing.clip);
    growing.draw(*this, shown.growing, painter);
  }
  for (size_t i = 0; i < m_growing.size(); ++i) {
    const int mark = markOf(i);
    const auto part = std::ranges::find(m_shown, mark, &Shown::growing);
    if (part == m_shown.end()) continue;
    clips.change(part->clip);
    m_growing[i]->getReady(*this, mark, painter);
  }
  clips.change(-1);
  // What has grown up is drawn by itself from now on, but looks as it did.
  for (const Ref<Growing>& growing : m_growing) {
    if (!growing->isDrawn && growing->layer) painter.takeFrom(*growing->layer);
  }
  std::erase_if(m_preparations,
                [this](const auto& one) { return !one->object || m_world.time.frame - one->askedAt > 2; });
  for (const Ref<Preparation>& preparation : m_preparations) goOn(*preparation);
}

// What grows may come from beyond the window's edge.
RectInt Stage::nearby() const {
  const int width = int(m_size.x), height = int(m_size.y);
  return {-width / 4, -height / 4, width * 3 / 2, height * 3 / 2};
}

bool Stage::prepare(SceneObject& object) {
  if (FrameBudget::isUnlimited) return true;
  auto known = std::ranges::find_if(m_preparations, [&](const auto& one) { return one->object == &object; });
  if (known == m_preparations.end()) {
    known = m_preparations.insert(known, make<Preparation>());
    (*known)->object = &object;
    (*known)->beganAt = m_world.time.frame;
  }
  Preparation& preparation = **known;
  preparation.askedAt = m_world.time.frame;
  // Nobody waits longer for what takes for ever, nor while nothing is drawn.
  constexpr int64_t most = 30;
  return preparation.isReady || preparation.askedAt - preparation.beganAt > most;
}

static void eachPicture(const Graphic& graphic, const std::function<void(const Picture&)>& tell) {
  const auto* const image = dynamic_cast<const Image*>(&graphic);
  if (image && image->m_picture && image->m_picture->bytes() == 0) tell(*image->m_picture);
  const auto* const drawing = dynamic_cast<const Drawing*>(&graphic);
  if (drawing && drawing->m_shapes) drawing->m_shapes->eachPicture(tell);
}

bool Stage::hasPictures(const SceneObject& object) {
  bool isRead = true;
  for (const Graphic* graphic : object.findAllBelow<Graphic>()) {
    eachPicture(*graphic, [&isRead](const Picture& picture) { isRead = picture.isReady() && isRead; });
  }
  return isRead;
}

// Takes its pictures from those who read them, or reads them itself, one by one. False when some are still
// missing.
static bool readPictures(const Graphic& graphic, const FrameBudget& budget) {
  bool isInTime = true;
  eachPicture(graphic, [&](const Picture& picture) {
    isInTime = isInTime && picture.isReady();
    if (!isInTime) return;
    picture.pixels();
    isInTime = budget.lasts();
  });
  return isInTime;
}

void Stage::goOn(Preparation& preparation) {
  m_shown.clear();
  m_clips.clear();
  State state;
  for (const SceneObject* above = preparation.object->parent(); above; above = above->parent())
    state.place = flat(above->place) * state.place;
  m_isDrawing = false;
  collect(*preparation.object, state);
  preparation.painter.beginAhead(nearby());
  Clips clips{m_clips, preparation.painter};
  const FrameBudget budget(std::chrono::milliseconds(4));
  const auto isNear = [&](const Shown& shown) {
    clips.change(shown.clip);
    const RectInt limits = preparation.painter.limits();
    const Vector2 middle = shown.place.apply(shown.size * 0.5f);
    const float reach = shown.size.x + shown.size.y;
    return middle.x > float(limits.x) - reach && middle.y > float(limits.y) - reach &&
           middle.x < float(limits.x + limits.width) + reach &&
           middle.y < float(limits.y + limits.height) + reach;
  };
  size_t& next = preparation.next;
  if (next == 0) {
    // Other cores begin to read all of them.
    for (const Shown& shown : m_shown) {
      if (isNear(shown)) eachPicture(*shown.graphic, [](const Picture& picture) { (void)picture.isReady(); });
    }
  }
  for (; next < m_shown.size() && budget.lasts(); ++next) {
    Shown& shown = m_shown[next];
    if (isNear(shown) && !shown.graphic->destroyed() && !readPictures(*shown.graphic, budget)) break;
    // It is clear until it comes.
    shown.alpha = 1;
    clips.draw(shown);
  }
  clips.change(-1);
  if (next < m_shown.size()) return;
  next = 0;
  preparation.isReady = std::exchange(preparation.isKnown, true);
}

}  // namespace engine
