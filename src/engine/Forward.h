#pragma once

// The engine's classes by name, for headers that only point to them.
namespace engine {

class Animator;
class AssetLoad;
class Button;
class Canvas;
class CanvasGroup;
class Component;
class DateTime;
class Entity;
class Font;
class Image;
class Label;
class Movement;
class Picture;
class PlayableDirector;
class ProgressBar;
class Random;
class RectTransform;
class Regex;
class SceneObject;
class ScrollView;
class Stage;
class TimeSpan;
class Tween;
class World;
struct ComponentType;
struct Pointer;

}  // namespace engine
