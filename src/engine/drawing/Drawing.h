#pragma once
// The picture of a frame: every camera shows what is there, and the interface comes over it.
#include "engine/drawing/Picture.h"
#include "engine/drawing/Renderer.h"

class Camera;
class Effect;
class Model;
class Scenery;

class Drawing
{
public:
    static inline Quality quality = Quality::Medium;
    static inline bool hasCard = true; // else low quality shows three times as many pictures; only asked in a window

    // Around the life of the window's context. Without it nothing is drawn, and everything else goes on.
    static void Start();
    static void Stop();
    static bool IsOn();
    // Some cards wake from the machine's sleep without what they had drawn for themselves: portraits and shadows.
    static void Renew();
    // Draws each kind of thing once, unseen: a card prepares at the first use, and that must not be in a race.
    static void WarmUp();
    static inline bool smoothsCalmPictures = true; // see Camera::smooth; WarmUp finds out whether the machine is fast

    // Draws over what a camera has just shown, before the next one does: the interface.
    static inline void (*afterCamera)(Camera&) = nullptr;
    static inline void (*beforeStop)() = nullptr;  // the interface leaves the graphics card
    static inline void (*alsoWarmsUp)() = nullptr; // the interface too

    static void Frame();          // into the window, by World::RunFrame
    static Vector2 WorldSize();   // pixels that cameras draw; may be fewer than the window has
    static Picture TakePicture(); // of the last frame, before the window shows it
    // The same on the graphics card, with the interface, for a picture in the interface: the splash behind a load.
    // Good until the next call; none where nothing is drawn.
    static const GlTexture* CopyScreen();
    // A model as it looks in a tile of the interface, see Portraits.h; none if there is no such model.
    static const struct Portrait* FindPortrait(std::string_view name);
    static float GroundHeight(Vector3 below); // of the scenery, for effects; 0 where there is none
    static bool HasWall(Vector3 at);          // low ones, which light along the ground meets

private:
    friend class Effect;
    friend class Model;
    friend class Scenery;
    static void Add(Model& model);
    static void Remove(Model& model);
    static void Add(Scenery& scenery);
    static void Remove(Scenery& scenery);
    static void Forget(const Scenery& scenery); // what the graphics card holds of it
    static void Add(Effect& effect);
    static void Remove(Effect& effect);
    static void Gather(float seconds);
    static void Show(Camera& camera);
};
