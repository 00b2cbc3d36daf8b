#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/graphics/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Wording.h"

namespace Engine {

// Text in a box, in lines as long as that is wide.
class Label final : public Graphic {
public:
    enum class Row { Top, Middle, Bottom };

    explicit Label(Wording wording = {}, TextStyle style = {}, Color color = Palette::Ink)
        : wording(std::move(wording)), style(style) {
        Tint = color;
    }

    void SetText(Wording replacement);
    // As it reads now.
    const std::string& GetText() const;
    void SetStyle(const TextStyle& replacement);
    const TextStyle& GetStyle() const { return style; }

    Row Stands = Row::Middle;
    bool Wraps = true;
    // For names, which may be of any length: in one line, which ends with "…" when it does not fit even in the
    // smallest size.
    void Shorten(bool isName = true) {
        Wraps = !isName;
        shortens = isName;
        Forget();
    }
    float Outline = 0;
    Color OutlineColor = Palette::Ink;

    // Takes the largest size between the two at which the text fits into the box.
    void FitBetween(float smallest, float largest);
    // Labels side by side look alike: all that are to be seen take the smallest size that one of them needs.
    void ShareSize(Label& other);
    // The size in which it is shown.
    float GetTextSize() const { return Layout().For.Size; }

    // What the text covers, in the coordinates of the box.
    Rect TextArea() const;
    // What it needs in a box of any height, or in one line of any width.
    float HeightForWidth(float width) const;
    float WidthOfOneLine() const;

    // Where a caret stands before that byte of a plain text: its upper end, in the box.
    Vector2 CaretAt(std::size_t offset) const;
    std::size_t OffsetAt(Vector2 point) const;

    void Draw(Painter& painter, const Matrix& place, Color tint, const Engine::Material& material) override;

private:
    struct Limits {
        float Smallest;
        float Largest;
    };
    // A size, and what it was found for.
    struct Fit {
        Vector2 Box;
        bool Wraps;
        float Size;

        bool operator==(const Fit&) const = default;
    };
    // The text set in lines.
    struct Setting {
        Fit For;
        TextLayout Text;
    };

    void Forget() const;
    // What this one alone would take.
    float FittingSize() const;
    float SharedSize() const;
    const Setting& Layout() const;
    TextLayout Shortened(const TextStyle& shown, Vector2 box) const;
    // Where the layout's upper left corner lies in the box.
    Vector2 Origin() const;

    Wording wording;
    TextStyle style;
    std::optional<Limits> limits;
    bool shortens = false;
    mutable std::optional<std::string> text;
    mutable int vocabulary = 0;  // in which the text was found
    mutable std::optional<Fit> fit;
    mutable std::optional<Setting> setting;
    std::shared_ptr<std::vector<Ref<Label>>> alike;  // this one too, once it shares its size
};

}  // namespace Engine
