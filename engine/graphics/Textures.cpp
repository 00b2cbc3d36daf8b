#include "engine/graphics/Textures.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

constexpr int SharedSide = 1024;
constexpr int LongestShared = 512;  // larger images get a page of their own
constexpr int StripSize = 1 << 15;  // pixels
constexpr int Border = 1;           // repeats the edge, for points that are read between two pixels
constexpr std::size_t MemoryLimit = 256 << 20;
constexpr std::int64_t LongestRest = 1200;  // frames

std::uint64_t nextPage = 1;  // goes on across windows, so that a slot of a closed one is never taken for new

// Some rows of the image with its border, in the order of colours that Mesa's software renderer is made for; it needs
// a third of the time.
Bitmap ForCard(const Bitmap& image, int border, int firstRow, int rows) {
    Bitmap bordered(image.Width() + 2 * border, rows);
    for (int y = 0; y < rows; ++y) {
        const Pixel* from = image.Row(std::clamp(firstRow + y - border, 0, image.Height() - 1));
        Pixel* to = bordered.Row(y);
        std::transform(from, from + image.Width(), to + border, [](Pixel pixel) {
            return Pixel{pixel.B, pixel.G, pixel.R, pixel.A};
        });
        for (int x = 0; x < border; ++x) {
            to[x] = to[border];
            to[border + image.Width() + x] = to[border + image.Width() - 1];
        }
    }
    return bordered;
}

bool IsOpaque(const Bitmap& image) {
    const Pixel* first = image.Row(0);
    return std::all_of(first, first + static_cast<std::ptrdiff_t>(image.Width()) * image.Height(),
                       [](Pixel pixel) { return pixel.A == 255; });
}

bool HasClearEdge(const Bitmap& image) {
    const auto isClear = [&](int x, int y) { return image.At(x, y).A < 32; };
    for (int x = 0; x < image.Width(); ++x) {
        if (!isClear(x, 0) || !isClear(x, image.Height() - 1)) return false;
    }
    for (int y = 0; y < image.Height(); ++y) {
        if (!isClear(0, y) || !isClear(image.Width() - 1, y)) return false;
    }
    return true;
}

// With a pixel around it, so that a smooth edge stays one.
Rect SeenPart(const Bitmap& image) {
    int left = image.Width();
    int right = 0;
    int low = image.Height();
    int high = 0;
    for (int y = 0; y < image.Height(); ++y) {
        const Pixel* row = image.Row(y);
        const Pixel* end = row + image.Width();
        const auto isSeen = [](Pixel pixel) { return pixel.A > 0; };
        const Pixel* first = std::find_if(row, end, isSeen);
        if (first == end) continue;
        while (!isSeen(end[-1])) --end;
        left = std::min(left, static_cast<int>(first - row) - 1);
        right = std::max(right, static_cast<int>(end - row) + 1);
        low = std::min(low, y - 1);
        high = y + 2;
    }
    if (right == 0) return {};
    const Vector2 size(static_cast<float>(image.Width()), static_cast<float>(image.Height()));
    const Vector2 from(static_cast<float>(std::max(left, 0)), static_cast<float>(std::max(low, 0)));
    const Vector2 to(static_cast<float>(std::min(right, image.Width())),
                     static_cast<float>(std::min(high, image.Height())));
    return {from / size, (to - from) / size};
}

}  // namespace

Textures::~Textures() {
    for (const Page& page : pages) glDeleteTextures(1, &page.Texture);
}

TextureSlot Textures::Find(const Picture& picture, float scale, TextureUse use) {
    use = picture.UseFor(use);
    const float wanted = picture.ScaleFor(scale);
    const auto fits = [wanted](float made) { return made >= wanted * 0.99f && made <= wanted * 1.6f; };
    Picture::Rendering* best = nullptr;
    bool isGrowing = false;
    for (Picture::Rendering& rendering : picture.renderings) {
        if (rendering.Use != use) continue;
        isGrowing |= rendering.Scale < wanted && frame - rendering.Frame < 10;
        if (fits(rendering.Scale) && (best == nullptr || rendering.Scale < best->Scale)) best = &rendering;
    }
    if (best != nullptr && Use(best->Slot)) {
        if (best->Revision != picture.revision) {
            Write(best->Slot, *picture.Render(best->Scale));
            best->Revision = picture.revision;
        }
        return best->Slot;
    }

    std::erase_if(picture.renderings, [&](const Picture::Rendering& old) { return !Holds(old.Slot); });
    // What is being enlarged gets some room to grow, instead of a new copy for every frame.
    const float roomy = picture.ScaleFor(wanted * 1.5f);
    const float made = isGrowing && fits(roomy) ? roomy : wanted;
    const TextureSlot slot = Add(*picture.Render(made), use);
    picture.renderings.push_back({slot, made, use, picture.revision, frame});
    return slot;
}

TextureSlot Textures::Add(const Bitmap& image, TextureUse use) {
    if (use != TextureUse::Shared || std::max(image.Width(), image.Height()) > LongestShared) {
        const Page& page = NewPage(image.Width(), image.Height(), use);
        TextureSlot slot{page.Texture, page.Id, {{0, 0}, {1, 1}}};
        Write(slot, image);
        if (use == TextureUse::Target) {  // who knows what a camera will see
            slot.HasClearEdge = false;
            slot.Seen = {{0, 0}, {1, 1}};
        }
        return slot;
    }

    const int width = image.Width() + 2 * Border;
    const int height = image.Height() + 2 * Border;
    Page* page = nullptr;
    std::optional<Corner> corner;
    for (Page& candidate : pages) {
        if (candidate.IsShared) corner = Reserve(candidate, width, height);
        if (corner) {
            page = &candidate;
            break;
        }
    }
    if (page == nullptr) {
        page = &NewSharedPage();
        corner = Reserve(*page, width, height);
    }
    page->LastUse = frame;
    constexpr float Unit = 1.0f / SharedSide;
    TextureSlot slot{page->Texture,
                     page->Id,
                     {Vector2(static_cast<float>(corner->X + Border), static_cast<float>(corner->Y + Border)) * Unit,
                      Vector2(static_cast<float>(image.Width()), static_cast<float>(image.Height())) * Unit}};
    Write(slot, image);
    return slot;
}

void Textures::Write(TextureSlot& slot, const Bitmap& image) {
    ++writeCount;
    const Page& page = *FindPage(slot);
    const int border = page.IsShared ? Border : 0;
    const auto place = [&](float share) {
        return page.IsShared ? static_cast<int>(std::lround(share * SharedSide)) - border : 0;
    };
    glBindTexture(GL_TEXTURE_2D, page.Texture);
    // In strips, because new memory for a copy of the whole image would take longer than everything else.
    const int height = image.Height() + 2 * border;
    const int rows = std::max(1, StripSize / (image.Width() + 2 * border));
    for (int y = 0; y < height; y += rows) {
        const Bitmap strip = ForCard(image, border, y, std::min(rows, height - y));
        glTexSubImage2D(GL_TEXTURE_2D, 0, place(slot.Area.Position.X), place(slot.Area.Position.Y) + y, strip.Width(),
                        strip.Height(), GL_BGRA_EXT, GL_UNSIGNED_BYTE, strip.Row(0));
    }
    slot.IsOpaque = IsOpaque(image);
    slot.HasClearEdge = HasClearEdge(image);
    slot.Seen = SeenPart(image);
}

Textures::Page* Textures::FindPage(const TextureSlot& slot) {
    const auto found = std::ranges::find(pages, slot.Page, &Page::Id);
    return found != pages.end() ? &*found : nullptr;
}

bool Textures::Use(const TextureSlot& slot) {
    Page* page = FindPage(slot);
    if (page != nullptr) page->LastUse = frame;
    return page != nullptr;
}

Textures::Page& Textures::NewPage(int width, int height, TextureUse use) {
    MakeRoom(static_cast<std::size_t>(width) * height * sizeof(Pixel));
    Page page{.Texture = 0, .Id = nextPage++, .Width = width, .Height = height, .LastUse = frame};
    glGenTextures(1, &page.Texture);
    glBindTexture(GL_TEXTURE_2D, page.Texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    const int wrap = use == TextureUse::Repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    pages.push_back(std::move(page));
    return pages.back();
}

Textures::Page& Textures::NewSharedPage() {
    Page& page = NewPage(SharedSide, SharedSide, TextureUse::Shared);
    page.IsShared = true;
    return page;
}

// Never takes a page that is on the screen.
void Textures::MakeRoom(std::size_t size) {
    for (const Page& page : pages) size += page.SizeInBytes();
    for (;;) {
        const auto oldest = std::ranges::min_element(pages, {}, &Page::LastUse);
        if (oldest == pages.end() || oldest->LastUse == frame) return;
        if (size <= MemoryLimit && frame - oldest->LastUse < LongestRest) return;
        size -= oldest->SizeInBytes();
        glDeleteTextures(1, &oldest->Texture);
        pages.erase(oldest);
    }
}

std::optional<Textures::Corner> Textures::Reserve(Page& page, int width, int height) {
    Shelf* best = nullptr;
    for (Shelf& shelf : page.Shelves) {
        const bool fits = shelf.Height >= height && shelf.Height <= height + height / 4 + 4;
        if (fits && shelf.Used + width <= page.Width && (best == nullptr || shelf.Height < best->Height)) best = &shelf;
    }
    if (best == nullptr) {
        if (page.ShelvesEnd + height > page.Height) return std::nullopt;
        page.Shelves.push_back({page.ShelvesEnd, height, 0});
        page.ShelvesEnd += height;
        best = &page.Shelves.back();
    }
    const Corner corner{best->Used, best->Y};
    best->Used += width;
    return corner;
}

}  // namespace Engine
