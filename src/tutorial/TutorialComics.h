#pragma once
#include "engine/interface/Graphic.h"
#include <string>

// Three images that explain a mode to new players before an offline round, which is paused. A tap, a key or a gamepad
// button continues.
class TutorialComics : public Component
{
public:
    void NextPanel();

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override; // resumes the round, however the comic ends
    void Show(int page) const;

    std::vector<Ref<Object>> Panels; // shown one after the other; earlier ones stay
    int now = 0;
};

// Image of a comic in a white frame, darker behind its text. Neighbouring images have matching slanted sides.
class ComicPicture : public Graphic
{
public:
    std::string sprite;                       // empty: a placeholder
    bool leansLeft = true, leansRight = true; // slanted side
    void Draw(Painter& paint, const Rect& r) const override;
};
