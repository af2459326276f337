/*
 * Builds the title screen: a bay painted in code, the game's name and five flowers in the meadow.
 * onCreated adds them as children of its own object, in that order. Bay and GroundShadow paint
 * themselves from the size they are given, while the flowers are pictures loaded from the assets.
 * plant pairs a flower with its shadow and starts its tweens, and the rising delays bring the
 * flowers up one after another.
 */
#include "shell/TitleScene.h"

#include "engine/ComponentType.h"
#include "engine/Files.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

namespace {

// Takes 0xRRGGBB and brings the channels to 0..1: 0xFF9E6D splits into 255, 158 and 109, so about
// 1, 0.62 and 0.43. Red is not masked, so a number of more than 24 bits would push it past 1.
constexpr Color color(uint32_t rgb, float alpha = 1) {
  return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
}

void fillCircle(Painter& painter, Vector2 center, float radius, const Paint& paint) {
  painter.fill({center.x - radius, center.y - radius, 2 * radius, 2 * radius}, paint, radius);
}

// Sky, sun and sea, and the meadow in front.
class Bay final : public Graphic {
 public:
  void draw(Painter& painter, Vector2 size) override {
    // On a height of 1920 the horizon lies at 1152 and the sun's centre at 1066. With a radius of
    // 240 the sun reaches below the horizon, and the sea has to be painted after it to cover that
    // part.
    const float horizon = size.y * 0.6f, shore = size.y * 0.71f;
    const Vector2 sun{size.x / 2, horizon - 86};

    painter.fill({0, 0, size.x, horizon}, {color(0xFF9E6D), color(0xFFE9B8)});
    constexpr int rays = 14;
    for (int ray = 0; ray < rays; ++ray) {
      // A ray takes half of its fourteenth of the turn, and the other half stays as the gap to the
      // next one.
      painter.clipSlice(sun, float(ray) / rays, 0.5f / rays);
      painter.fill({0, 0, size.x, horizon}, {color(0xFFFFFF, 0.02f), color(0xFFFFFF, 0.3f)});
      painter.unclip();
    }
    // The discs overlap, so the glow gets denser towards the sun: one layer of 0.35 at the rim,
    // three within 310, which together cover about 73%.
    for (const float radius : {500.f, 400.f, 310.f}) {
      fillCircle(painter, sun, radius, color(0xFFF6DC, 0.35f));
    }
    fillCircle(painter, sun, 240, {color(0xFFFDF3), color(0xFFF0C4)});

    painter.fill({0, horizon, size.x, shore - horizon + 200}, {color(0x8EDDE0), color(0x2F9FB8)});
    // Glitter on the water: the strips narrow from 430 to 142 on their way down and shift by 26 to
    // the left and right in turn.
    for (int i = 0; i < 7; ++i) {
      const float width = 430 - 48 * float(i), y = horizon + 12 + 27 * float(i);
      painter.fill({sun.x - width / 2 + (i % 2 ? 26.f : -26.f), y, width, 9}, color(0xFFF8E0, 0.6f), 4.5f);
    }

    // The hills are huge circles with their centres far below the shore. The outer two rise 80 and
    // 60 above it, but the middle one starts 30 below, which is why the sea was painted 200 past
    // the shore.
    fillCircle(painter, {size.x * 0.06f, shore + 820}, 900, {color(0x9BD67A), color(0x5FB368)});
    fillCircle(painter, {size.x * 0.95f, shore + 1000}, 1060, {color(0x8FD07A), color(0x4FA765)});
    fillCircle(painter, {size.x * 0.5f, shore + 2130}, 2100, {color(0xB9E38A), color(0x63B56B)});
  }
};

// The soft shadow that a thing casts on the ground it stands on.
class GroundShadow final : public Graphic {
 public:
  void draw(Painter& painter, Vector2 size) override {
    // Darker towards the middle.
    for (const float width : {size.x, size.x * 0.6f}) {
      painter.shadow({(size.x - width) / 2, 0, width, size.y}, size.y / 2, size.y, color(0x23583C, 0.38f));
    }
  }
};

RectTransform& place(SceneObject& object, Vector2 where, Vector2 size) {
  RectTransform& rect = object.add<RectTransform>();
  rect.m_anchoredPosition = where;
  rect.m_sizeDelta = size;
  return rect;
}

// It grows out of the ground, then sways in the wind.
void plant(SceneObject& scene, const std::string& picture, Vector2 foot, float size, float delay) {
  SceneObject& shadow = scene.createChild("shadow");
  place(shadow, foot, {size * 0.5f, size * 0.08f});
  shadow.add<GroundShadow>();

  SceneObject& flower = scene.createChild(picture);
  // The pivot sits near the lower edge, so `foot` is where the stem meets the ground, and growing
  // and swaying both happen around that point.
  place(flower, foot, {size, size}).m_pivot = {0.5f, 0.06f};
  flower.add<Image>().m_picture = Picture::load(assetPath("pictures/" + picture + ".webp"));
  // Without this the flower would stand there at full size until its delay is over.
  flower.place.scale = {0, 0, 1};
  tweenScale(flower, {1, 1, 1}, 0.5f)->ease(Ease::OutBack).delay(delay);
  // Has the same delay as the growth, so the first swing of 1.8 is already under way while the
  // growth of 0.5 runs.
  tweenTurn(flower, 3, 1.8f)->ease(Ease::InOutSine).delay(delay).repeat(0, true);
}

}  // namespace

COMPONENT_TYPE(TitleScene, Component, ())

void TitleScene::onCreated() {
  SceneObject& scene = object();
  SceneObject& bay = scene.createChild("bay");
  bay.add<RectTransform>().fillParent();
  bay.add<Bay>();

  SceneObject& name = scene.createChild("name");
  place(name, {0, 470}, {1080, 300});
  Label& label = name.add<Label>();
  label.m_text = Loc::GetTranslationById("game-name");
  label.m_style = "logo";

  plant(scene, "seedling", {-415, -590}, 200, 0.1f);
  plant(scene, "herb", {-218, -645}, 240, 0.2f);
  plant(scene, "tulip", {0, -675}, 300, 0.3f);
  plant(scene, "sunflower", {222, -645}, 280, 0.4f);
  plant(scene, "bouquet", {415, -590}, 240, 0.5f);
}

}  // namespace mirrowen
