#pragma once

// The engine's classes by name, for headers that only point to them.
namespace engine {

class Animator;
class App;
class AssetLoad;
class Audio;
class Button;
class Canvas;
class CanvasGroup;
class Component;
class DateTime;
class Entity;
class Font;
class Graphic;
class Image;
class InputField;
class Label;
class LayoutElement;
class Movement;
class MusicFile;
class Painter;
class Panel;
class Picture;
class PlayableDirector;
class Preferences;
class ProgressBar;
class Random;
class RectTransform;
class Regex;
class SceneObject;
class ScrollView;
class Shapes;
class Slider;
class SoundFile;
class Stage;
class System;
class SystemGroup;
class TimeSpan;
class Toggle;
class Tween;
class World;
struct ComponentType;
struct Pointer;

}  // namespace engine
