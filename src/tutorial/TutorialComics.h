#pragma once
#include "engine/interface/Graphic.h"
#include <string>

// Three pictures that tell a mode, before the first round of it. The round stands still behind them. A tap, a key or a
// gamepad's button leads on.
class TutorialComics : public Component
{
public:
    void NextPanel();

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override; // however it ends, the round goes on
    void Show(int page) const;

    std::vector<Ref<Object>> Panels; // they stay, one after the other
    int now = 0;
};

// A picture of a comic in its white frame, dark where its words stand. Neighbours lean against each other.
class ComicPicture : public Graphic
{
public:
    std::string sprite;                       // none: only the place for one
    bool leansLeft = true, leansRight = true; // at that side
    void Draw(Painter& paint, const Rect& r) const override;
};
