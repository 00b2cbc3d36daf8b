#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/graphics/Stage.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sight.h"
#include "engine/ui/Visitor.h"

namespace Engine {

namespace {

constexpr float LeastAlpha = 0.3f;   // a text that comes or goes can't be judged
constexpr int LeastDifference = 24;  // of 3 x 255: fainter letters can't be read
constexpr float LeastContrast = 1.5f;
constexpr float WidestGap = 1.3f;  // between words, of the height of a line

float Luminance(const Pixel& pixel) {
    const auto linear = [](int channel) { return std::pow(static_cast<float>(channel) / 255, 2.2f); };
    return 0.2126f * linear(pixel.R) + 0.7152f * linear(pixel.G) + 0.0722f * linear(pixel.B);
}

// From 1, for two that are equally light, to 21 for black on white.
float Contrast(const Pixel& a, const Pixel& b) {
    const auto [dark, light] = std::minmax({Luminance(a), Luminance(b)});
    return (light + 0.05f) / (dark + 0.05f);
}

// How a text looks that has to leave marks all along its way. Both pictures are the same page, with and without its
// texts.
struct Marks {
    bool HasHole = false;  // as something lies over it
    float Contrast = 1;    // to its ground, on average
};

Marks FindMarks(const Rect& area, float lineHeight, const Bitmap& with, const Bitmap& without) {
    Marks marks;
    const int low = std::max(0, static_cast<int>(area.Position.Y));
    const int high = std::min(with.Height(), static_cast<int>(area.End().Y));
    const int end = std::min(with.Width(), static_cast<int>(area.End().X));
    int gap = 0;
    int marked = 0;
    float contrasts = 0;
    for (int x = std::max(0, static_cast<int>(area.Position.X)); x < end; ++x) {
        ++gap;
        float strongest = 0;
        for (int y = low; y < high; ++y) {
            const Pixel a = with.At(x, y);
            const Pixel b = without.At(x, y);
            if (std::abs(a.R - b.R) + std::abs(a.G - b.G) + std::abs(a.B - b.B) < LeastDifference) continue;
            gap = 0;
            strongest = std::max(strongest, Contrast(a, b));
        }
        if (gap == 0) ++marked;
        contrasts += strongest;
        marks.HasHole |= static_cast<float>(gap) > WidestGap * lineHeight;
    }
    if (marked > 0) marks.Contrast = contrasts / static_cast<float>(marked);
    return marks;
}

}  // namespace

std::vector<std::string> FindHiddenTexts() {
    struct Text {
        Ref<Label> Shown;
        Rect Area;
        Color Tint;
    };
    std::vector<Text> texts;
    for (const SeenObject& thing : LookAt()) {
        auto* label = thing.Text.empty() || thing.IsInMask ? nullptr : thing.Object->Get<Label>();
        if (label != nullptr && label->Tint.A > LeastAlpha) texts.push_back({*label, thing.Area, label->Tint});
    }
    const Bitmap with = Stage::Current().TakePicture();
    for (const Text& text : texts) text.Shown->Tint.A = 0;
    const Bitmap without = Stage::Current().TakePicture();
    for (const Text& text : texts) text.Shown->Tint = text.Tint;

    std::vector<std::string> hidden;
    for (const Text& text : texts) {
        const float scale = text.Area.Size.Y / std::max(1.0f, text.Shown->TextArea().Size.Y);
        const Marks marks = FindMarks(text.Area, text.Shown->GetTextSize() * scale, with, without);
        const std::string& words = text.Shown->GetText();
        if (marks.HasHole) {
            hidden.push_back(fmt::format("Something lies over \"{}\"", words));
        } else if (marks.Contrast < LeastContrast) {
            hidden.push_back(fmt::format("\"{}\" hardly differs from its ground", words));
        }
    }
    return hidden;
}

}  // namespace Engine
