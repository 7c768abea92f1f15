#pragma once
#include "engine/interface/Graphic.h"
#include "engine/interface/TextLines.h"

// A text with an icon before it, if it has one. Shrinks to 75 % before it wraps.
//     /Title Text key=settings size=44 bold=true            ID_ui_settings of the sheet "ui", in the player's language
//     /Price Text text="<sprite=1> 1 200"                   tags: see TextLines.h
class Text : public Graphic
{
public:
    float size = 32;
    bool bold = false;
    bool faint = false;     // the second colour of where it stands
    bool isWarning = false; // red, as it is read there
    bool paragraph = false; // long text: wraps first, with wider lines
    Anchor align = Anchor::TopLeft;
    Color color;      // white: as its ground asks
    float accent = 0; // so much of the accent is mixed in
    bool tags = true; // false for what players typed
    float edge = 0;   // a dark rim, for texts over the scene
    float drop = 0;   // a dark copy so far below
    float margin = 0; // left and right

    std::string icon;   // before the text, above or after it
    float iconSize = 0; // 0: fits to the text
    float gap = 14;     // between them
    bool iconAbove = false, iconAfter = false;

    // A key is looked up anew when the language changes; a text stays as it is. The last one given counts.
    // "play" stands for ID_ui_play in the sheet "ui"; keys that begin with ID_ are taken as written.
    const std::string& GetText() const;
    void SetText(std::string_view words);
    void SetKey(std::string_view name) { SetKeyOf(name, ""); }
    void SetKeyOf(std::string_view name, std::string_view inSheet);

    void Draw(Painter& paint, const Rect& r) const override;
    Vector2 Wish(float width) const override;
    int Lines(float width) const;                 // that it breaks into
    void Prepare(std::string_view letters) const; // in its size and style, so that nothing waits when they first appear
    bool Fits() const { return lines.fits; }      // as it was drawn last

private:
    TextForm Form(float unit) const;
    float IconSize() const;
    void DrawLines(Painter& paint, Vector2 lowerLeft) const;
    std::string key, sheet;
    mutable std::string text;
    mutable int language = -1;
    struct Measured
    {
        std::string text;
        float letters = 0, width = -1;
        bool bold = false, paragraph = false, tags = false;
        Vector2 size{0, 0};
    };
    mutable Measured measured[2]; // last: a row in a row asks for two widths in each frame
    mutable std::string laidText;
    mutable TextForm laidForm;
    mutable Vector2 laidBox{0, 0};
    mutable TextLines lines;
    mutable std::string knownIcon;
    mutable const IconShape* shape = nullptr;
};
