#pragma once
#include "engine/interface/Graphic.h"
#include "engine/interface/TextLines.h"

// A text, optionally with an icon. If it is too long, it shrinks to 75 % before it wraps.
//     /Title Text key=settings size=44 bold=true            ID_ui_settings of the sheet "ui", in the player's language
//     /Price Text text="<sprite=1> 1 200"                   tags: see TextLines.h
class Text : public Graphic
{
public:
    float size = 32;
    bool bold = false;
    bool faint = false;
    bool isWarning = false;
    bool paragraph = false; // for long text: wraps before it shrinks, with more space between lines
    Anchor align = Anchor::TopLeft;
    Color color;      // white: the text color for the background below it, see Graphic.h
    float accent = 0; // how much of the accent color is mixed in, 0 to 1
    bool tags = true; // false: shows tags as plain text, for text that players typed
    float edge = 0;   // width of a dark outline, for text in front of the scene
    float drop = 0;   // distance of a dark copy below the text, as a shadow
    float margin = 0; // left and right

    std::string icon;   // before the text, unless iconAbove or iconAfter is set
    float iconSize = 0; // 0: matches the text
    float gap = 14;     // between icon and text
    bool iconAbove = false, iconAfter = false;

    // A key is translated again when the language changes, a text stays as it is. The last call counts. "play" stands
    // for ID_ui_play in the sheet "ui"; keys that start with ID_ are used unchanged.
    const std::string& GetText() const;
    void SetText(std::string_view words);
    void SetKey(std::string_view name) { SetKeyOf(name, ""); }
    void SetKeyOf(std::string_view name, std::string_view inSheet);

    void Draw(Painter& paint, const Rect& r) const override;
    Vector2 PreferredSize(float width) const override;
    int Lines(float width) const; // number of lines at this width, in units
    // Rasterizes characters in the text's size and style, to avoid a stutter when they first appear.
    void Prepare(std::string_view letters) const;
    bool Fits() const { return lines.fits; } // when it was last drawn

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
    mutable Measured measured[2]; // the last two results: nested layout groups ask for two widths in every frame
    mutable std::string laidText;
    mutable TextForm laidForm;
    mutable Vector2 laidBox{0, 0};
    mutable TextLines lines;
    mutable std::string knownIcon;
    mutable const IconShape* shape = nullptr;
};
