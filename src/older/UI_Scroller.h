#pragma once
#include "older/TouchManager2D.h"

// Vertical carousel for the orthographic camera "CameraGUI". The selected item is in the middle and in front. A drag
// selects the item that is nearest to the middle when it ends. Not used in any scene.
class UI_Scroller : public TouchRecivers2d
{
public:
    class IScrollerDelegate
    {
    public:
        virtual ~IScrollerDelegate() = default;
        virtual void ScrollerItemWasSelected(UI_Scroller& sender, int itemIndex) = 0;
    };
    IScrollerDelegate* delegateObject = nullptr; // notified when a drag has selected another item
    std::vector<Ref<Object>> objects;
    int currentObject = 0;
    float dragVal = 0; // distance from the selected item, in items

    void AddSpriteRenderer(Object* item);
    virtual void Clear();
    void SetCurrentItem(int itemIndex);
    void DragScroll(float by);
    void TouchMove(Vector2 pixels) override;
    void TouchMoveTo(Vector2 pixel) override;
    void TouchUp(Vector2 pixel, int fingerID) override;
    virtual void IndexChanded() {}

private:
    void OnFrame() override;
    void Place();
    float Height() const;
    int placesCount = 5;
    bool needToUpdateVisual = true;
};
