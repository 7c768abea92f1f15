#pragma once
// Renders the world for all cameras in their order. The interface draws on top.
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
    // False if frames are rendered in software, which makes low quality the default. True in headless runs.
    static inline bool hasCard = true;

    // Call Start after the window's graphics context is created, and Stop before it is destroyed. Without a context
    // nothing is drawn, and everything else works as usual.
    static void Start();
    static void Stop();
    static bool IsOn();
    // Frees portraits, levels and the interface's textures, which are then created again. Call it after the computer
    // has slept, because some graphics cards lose rendered textures meanwhile.
    static void Renew();
    // Draws one object of each kind, which the next frame covers before players see it. Drivers finish compiling
    // shaders at first use, which would cause a stutter in a race.
    static void WarmUp();
    // Whether the machine is fast enough for Camera::smooth. Set by WarmUp.
    static inline bool smoothsCalmPictures = true;

    // Hooks for the interface. `afterCamera` draws on top of a camera's image, before the next camera.
    static inline void (*afterCamera)(Camera&) = nullptr;
    static inline void (*beforeStop)() = nullptr;  // frees the interface's graphics resources; also called by Renew
    static inline void (*alsoWarmsUp)() = nullptr; // WarmUp for the interface

    static void Frame();          // draws into the window; called by World::RunFrame
    static Vector2 WorldSize();   // resolution of the cameras in pixels; can be lower than the window's
    static Picture TakePicture(); // screenshot of the last frame; call it before the window shows that frame
    // Copies the current frame, with the interface, to a texture, for example to let the old scene dissolve while the
    // next one loads. Call it at the end of a frame. The next call overwrites the texture. Null if nothing is drawn.
    static const GlTexture* CopyScreen();
    // Returns an image of a model for the interface, see Portraits.h. Null if there is no context or no such model.
    static const struct Portrait* FindPortrait(std::string_view name);
    // For effects. Only call these while drawing.
    static float GroundHeight(Vector3 below); // ground of the scenery; 0 if there is none
    static bool HasWall(Vector3 at);          // whether a low wall at this point blocks headlights

private:
    friend class Effect;
    friend class Model;
    friend class Scenery;
    static void Add(Model& model);
    static void Remove(Model& model);
    static void Add(Scenery& scenery);
    static void Remove(Scenery& scenery);
    static void Forget(const Scenery& scenery); // frees its graphics resources
    static void Add(Effect& effect);
    static void Remove(Effect& effect);
    static void GatherModels(float seconds);
    static void GatherSceneries();
    static void MoveEffects(float seconds);
    static void Show(Camera& camera);
};
