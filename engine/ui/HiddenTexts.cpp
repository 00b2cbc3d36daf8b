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
constexpr float WidestGap = 1.3f;    // between words, of the height of a line

// Whether a text leaves marks all along its way, or has a hole as something lies over it. Both pictures are the same
// page, with and without its texts.
bool HasHole(const Rect& area, float lineHeight, const Bitmap& with, const Bitmap& without) {
    const auto differs = [&](int x, int y) {
        const Pixel a = with.At(x, y);
        const Pixel b = without.At(x, y);
        return std::abs(a.R - b.R) + std::abs(a.G - b.G) + std::abs(a.B - b.B) >= LeastDifference;
    };
    const int low = std::max(0, static_cast<int>(area.Position.Y));
    const int high = std::min(with.Height(), static_cast<int>(area.End().Y));
    const int end = std::min(with.Width(), static_cast<int>(area.End().X));
    int gap = 0;
    for (int x = std::max(0, static_cast<int>(area.Position.X)); x < end; ++x) {
        bool isMarked = false;
        for (int y = low; y < high && !isMarked; ++y) isMarked = differs(x, y);
        gap = isMarked ? 0 : gap + 1;
        if (static_cast<float>(gap) > WidestGap * lineHeight) return true;
    }
    return false;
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
        if (HasHole(text.Area, text.Shown->GetTextSize() * scale, with, without)) {
            hidden.push_back(fmt::format("Something lies over \"{}\"", text.Shown->GetText()));
        }
    }
    return hidden;
}

}  // namespace Engine
