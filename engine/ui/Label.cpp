/*
 * Turns a wording into lines that fit a box and keeps the result of each step: the words, the size
 * that fits, the finished layout. What is drawn or located in the box goes through Layout, which
 * gets its size from SharedSize, FittingSize and GetText and sets the lines anew when box,
 * wrapping or size differ from last time. Setters just drop what they make stale; the work waits
 * until someone asks. The caches are mutable, so const methods can fill them.
 */
#include "engine/ui/Label.h"

#include <algorithm>

#include "engine/graphics/Painter.h"

namespace Engine {

void Label::SetText(Wording replacement) {
    if (replacement == wording) return;
    wording = std::move(replacement);
    text.reset();
    Forget();
}

const std::string& Label::GetText() const {
    // A wording that does not follow the language counts as revision 0, so a new vocabulary leaves
    // its text and layout alone.
    const int present = wording.FollowsLanguage() ? Vocabulary::Current().GetRevision() : 0;
    if (!text || vocabulary != present) {
        text = wording.Text(style.IsRich);
        vocabulary = present;
        Forget();
    }
    return *text;
}

void Label::SetStyle(const TextStyle& replacement) {
    style = replacement;
    // IsRich decides how the wording becomes text, so the words have to be found again too.
    text.reset();
    Forget();
}

void Label::FitBetween(float smallest, float largest) {
    limits = {smallest, largest};
    Forget();
}

void Label::ShareSize(Label& other) {
    // The list starts with the other label itself, or its size would not count for those that
    // join.
    if (other.alike == nullptr) other.alike = std::make_shared<std::vector<Ref<Label>>>(1, other);
    if (alike == other.alike) return;
    alike = other.alike;
    alike->emplace_back(*this);
}

void Label::Forget() const {
    fit.reset();
    setting.reset();
}

float Label::FittingSize() const {
    const Vector2 box = GetBox().GetSize();
    // Has to come before the check of fit: after a change of language GetText drops the old fit,
    // which would still pass for valid here.
    const std::string& shownText = GetText();
    if (fit && fit->Box == box && fit->Wraps == Wraps) return fit->Size;
    float size = style.Size;
    if (limits && Wraps) {
        size = TextLayout::FittingSize(shownText, style, box, limits->Smallest, limits->Largest);
    } else if (limits) {
        TextStyle largest = style;
        largest.Size = limits->Largest;
        const Vector2 needed = TextLayout(shownText, largest).Size();
        // One line is measured once, at the largest size, and scaled. With limits 28 and 72, a box
        // of 400 x 100 and a need of 600 x 80, the factor is 0.667 and the size 48.
        const float factor = std::min({1.0f, box.X / needed.X, box.Y / needed.Y});
        size = std::max(limits->Smallest, limits->Largest * factor);
    }
    fit = {box, Wraps, size};
    return size;
}

float Label::SharedSize() const {
    float size = FittingSize();
    if (alike == nullptr) return size;
    for (const Ref<Label>& other : *alike) {
        // Asked at each call, so a neighbour's new text or box reaches this label without any
        // notice.
        if (other && other->Object().IsActive()) size = std::min(size, other->FittingSize());
    }
    return size;
}

const Label::Setting& Label::Layout() const {
    const Fit wanted{GetBox().GetSize(), Wraps, SharedSize()};
    if (setting && setting->For == wanted) return *setting;
    TextStyle shown = style;
    shown.Size = wanted.Size;
    setting = {wanted, TextLayout(GetText(), shown, Wraps ? wanted.Box.X : TextLayout::NoLimit)};
    // A line scaled to just the width of the box may come out a hair wider by rounding; the extra
    // thousandth keeps it from being cut.
    if (shortens && setting->Text.Size().X > wanted.Box.X * 1.001f) setting->Text = Shortened(shown, wanted.Box);
    return *setting;
}

TextLayout Label::Shortened(const TextStyle& shown, Vector2 box) const {
    const std::string& whole = GetText();
    std::size_t fits = 0;
    // Halves the range between a length that fits and one that does not. Of 10 bytes with room for
    // 6 it tries 5, 7 and 6. Length 0 is not measured, so at the least "…" remains.
    for (std::size_t tooLong = whole.size(); tooLong - fits > 1;) {
        const std::size_t middle = (fits + tooLong) / 2;
        const bool isFitting = TextLayout(whole.substr(0, middle) + "…", shown).Size().X <= box.X;
        (isFitting ? fits : tooLong) = middle;
    }
    while (fits > 0 && (static_cast<unsigned char>(whole[fits]) & 0xc0) == 0x80) --fits;  // inside a character
    return {whole.substr(0, fits) + "…", shown, Wraps ? box.X : TextLayout::NoLimit};
}

Vector2 Label::Origin() const {
    const TextLayout& layout = Layout().Text;
    const Rect area = GetBox().Area();
    Vector2 origin{area.Position.X, area.End().Y};
    const float spare = area.Size.Y - layout.Size().Y;
    if (Stands == Row::Middle) origin.Y -= spare / 2;
    if (Stands == Row::Bottom) origin.Y -= spare;
    // Without a width to align in, the text is its own.
    if (!Wraps) {
        const float room = area.Size.X - layout.Size().X;
        if (style.Alignment == TextAlignment::Center) origin.X += room / 2;
        if (style.Alignment == TextAlignment::Right) origin.X += room;
    }
    return origin;
}

Rect Label::TextArea() const {
    const Setting& shown = Layout();
    const Vector2 size = shown.Text.Size();
    Vector2 corner = Origin() - Vector2(0, size.Y);
    // Wrapped lines are aligned within the box's width, so Origin stays at its left edge and the
    // room beside them is added here. For a single line Origin has already done it.
    if (Wraps) {
        const float room = shown.For.Box.X - size.X;
        if (style.Alignment == TextAlignment::Center) corner.X += room / 2;
        if (style.Alignment == TextAlignment::Right) corner.X += room;
    }
    return {corner, size};
}

// Measured in the style's own size, whatever FitBetween has set, and not cached.
float Label::HeightForWidth(float width) const {
    return TextLayout(GetText(), style, width).Size().Y;
}

float Label::WidthOfOneLine() const {
    return TextLayout(GetText(), style).Size().X;
}

Vector2 Label::CaretAt(std::size_t offset) const {
    return Origin() + Layout().Text.CaretAt(offset);
}

std::size_t Label::OffsetAt(Vector2 point) const {
    return Layout().Text.OffsetAt(point - Origin());
}

void Label::Draw(Painter& painter, const Matrix& place, Color tint, const Engine::Material& material) {
    if (GetText().empty()) return;
    const Matrix moved = place * Matrix::Transform(Origin(), {}, {1, 1, 1});
    painter.Draw(moved, Layout().Text, {.Tint = tint, .Outline = Outline, .OutlineColor = OutlineColor}, material);
}

}  // namespace Engine
