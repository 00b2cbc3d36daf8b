/*
 * Brings rendered images into OpenGL textures and hands out slots that say where they lie. Find
 * looks for a rendering that fits and whose page still exists; failing that it renders the picture
 * at once, or notes it in missing for DrawMissing to render on several threads. Both ways end in
 * Keep, which uploads the image and remembers its slot with the picture. The frame number that
 * BeginFrame raises dates the pages, and MakeRoom and FreeUnused judge by it which may go.
 */
#include "engine/graphics/Textures.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <GLES3/gl3.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <thread>

namespace Engine {

namespace {

constexpr int SharedSide = 1024;
constexpr int LongestShared = 512;  // larger images get a page of their own
constexpr std::size_t MemoryLimit = 256 << 20;
constexpr std::int64_t LongestRest = 1200;  // frames

// It begins at 1, so that an empty slot, whose Page is 0, matches no page.
std::uint64_t nextPage = 1;  // goes on across windows, so that a slot of a closed one is never taken for new

}  // namespace

Textures::~Textures() {
    for (const Page& page : pages) glDeleteTextures(1, &page.Texture);
}

TextureSlot Textures::Find(const Picture& picture, float scale, TextureUse use) {
    use = picture.UseFor(use);
    const float wanted = picture.ScaleFor(scale);
    Picture::Rendering* best = nullptr;
    bool isGrowing = false;
    // With 1.2 wanted, a copy made at 1.0 four frames ago counts as growing; one made at 0.5 does
    // not, since twice that is still less than 1.2.
    for (Picture::Rendering& rendering : picture.renderings) {
        if (rendering.Use != use) continue;
        // One that was made much smaller was made for another place, or before anybody knew this one.
        isGrowing |= rendering.Scale < wanted && rendering.Scale * 2 > wanted && frame - rendering.Frame < 10;
        if (Picture::Fits(rendering.Scale, wanted) && (best == nullptr || rendering.Scale < best->Scale))
            best = &rendering;
    }
    if (best != nullptr && Use(best->Slot)) {
        if (best->Revision != picture.revision) {
            Write(best->Slot, *picture.Render(best->Scale));
            best->Revision = picture.revision;
        }
        return best->Slot;
    }

    // Renderings whose page is gone would pile up here. best points into this vector and must not
    // be used from here on.
    std::erase_if(picture.renderings, [&](const Picture::Rendering& old) { return !Holds(old.Slot); });
    // What is being enlarged gets some room to grow, instead of a new copy for every frame.
    const float roomy = picture.ScaleFor(wanted * 1.5f);
    // The larger scale is taken only if Fits accepts it for the present wish; otherwise the next
    // Find would pass over the copy just made.
    const float made = isGrowing && Picture::Fits(roomy, wanted) ? roomy : wanted;
    if (!putsOff || use == TextureUse::Target) return Keep({&picture, made, use, picture.Render(made)});
    // At a second size it waits for the next round, as only one processor may draw a picture.
    if (std::ranges::find(missing, &picture, &Missing::Shown) == missing.end())
        missing.push_back({&picture, made, use});
    return {};
}

// Asks Holds instead of Use, so that the mere question doesn't keep a page from being freed.
bool Textures::Lacks(const Picture& picture, float scale) {
    return !picture.IsReadyFor(scale) && std::ranges::none_of(picture.renderings, [&](const auto& rendering) {
        return Picture::Fits(rendering.Scale, picture.ScaleFor(scale)) && Holds(rendering.Slot);
    });
}

TextureSlot Textures::Keep(const Missing& drawn) {
    const Picture& picture = *drawn.Shown;
    const Vector2 size = picture.Size();
    const TextureSlot slot = drawn.Image != nullptr
                                 ? Add(*drawn.Image, drawn.Use)
                                 : AddEmpty(static_cast<int>(size.X), static_cast<int>(size.Y), drawn.Use);
    picture.renderings.push_back({slot, drawn.Scale, drawn.Use, picture.revision, frame});
    return slot;
}

// The new number makes every page count as unused until something touches it. The notes hold bare
// pointers, so a noted picture must live until DrawMissing.
void Textures::BeginFrame(bool putsOffPictures) {
    ++frame;
    putsOff = putsOffPictures;
    missing.clear();
}

bool Textures::DrawMissing(Duration limit) {
    putsOff = false;
    if (missing.empty()) return false;
    using Clock = std::chrono::steady_clock;
    const Clock::time_point start = Clock::now();
    std::atomic<std::size_t> next = 0;
    const auto draw = [&] {
        // The counter gives each index to one thread, which alone writes that entry, so no lock is
        // needed. The time is checked before a picture is begun; one that is begun is finished,
        // even past the limit.
        for (std::size_t i = next++; i < missing.size() && Clock::now() - start < limit; i = next++) {
            missing[i].Image = missing[i].Shown->Render(missing[i].Scale);
        }
    };
    {
        // The helpers are joined where this block ends, before the images are read. They only
        // render; the upload stays on the calling thread, where the GL context is current.
        std::vector<std::jthread> helpers;
        const std::size_t most = std::min<std::size_t>(missing.size(), std::thread::hardware_concurrency());
        while (helpers.size() + 1 < most) helpers.emplace_back(draw);
        draw();
    }
    // What was not begun in time has no image, and Keep would give it an empty page. It is left
    // out, and the next Find asks for it anew.
    for (const Missing& drawn : missing) {
        if (drawn.Image != nullptr) Keep(drawn);
    }
    missing.clear();
    return true;
}

TextureSlot Textures::Add(const CardImage& image, TextureUse use) {
    if (use != TextureUse::Shared || std::max(image.Width(), image.Height()) > LongestShared) {
        TextureSlot slot = AddEmpty(image.Width(), image.Height(), use);
        Write(slot, image);
        return slot;
    }

    const int width = image.Pixels().Width();
    const int height = image.Pixels().Height();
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
    constexpr int Border = CardImage::Border;
    TextureSlot slot{page->Texture,
                     page->Id,
                     {Vector2(static_cast<float>(corner->X + Border), static_cast<float>(corner->Y + Border)) * Unit,
                      Vector2(static_cast<float>(image.Width()), static_cast<float>(image.Height())) * Unit}};
    Write(slot, image);
    return slot;
}

TextureSlot Textures::AddEmpty(int width, int height, TextureUse use) {
    const Page& page = NewPage(width, height, use);
    return {page.Texture, page.Id, {{0, 0}, {1, 1}}};
}

void Textures::Write(TextureSlot& slot, const CardImage& image) {
    ++writeCount;
    const bool hasBorder = FindPage(slot)->IsShared;
    // A page of its own is just as large as the image, so the border is cut off. On a shared page
    // it goes along, as linear filtering mixes in pixels from just beyond the edge.
    const int skipped = hasBorder ? 0 : CardImage::Border;
    const auto place = [&](float share) {
        return hasBorder ? static_cast<int>(std::lround(share * SharedSide)) - CardImage::Border : 0;
    };
    const Bitmap& pixels = image.Pixels();
    glBindTexture(GL_TEXTURE_2D, slot.Texture);
    // Without the border the rows sent are shorter than those in memory, so GL must be told the
    // full row length. It is set back below, as it would hold for later uploads too.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, pixels.Width());
    glTexSubImage2D(GL_TEXTURE_2D, 0, place(slot.Area.Position.X), place(slot.Area.Position.Y),
                    pixels.Width() - 2 * skipped, pixels.Height() - 2 * skipped, GL_BGRA_EXT, GL_UNSIGNED_BYTE,
                    pixels.Row(skipped) + skipped);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    slot.IsOpaque = image.IsOpaque();
    slot.HasClearEdge = image.HasClearEdge();
    slot.Seen = image.Seen();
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
    // Comes first, so that the new page isn't counted twice. It may erase pages, so no reference
    // to a page may be kept across this call.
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
        // Below the limit it still goes on while the oldest page has rested for 1200 frames, which
        // is 20 seconds at 60 frames a second. This is looked at only when a page is made.
        if (size <= MemoryLimit && frame - oldest->LastUse < LongestRest) return;
        size -= oldest->SizeInBytes();
        glDeleteTextures(1, &oldest->Texture);
        pages.erase(oldest);
    }
}

void Textures::FreeUnused() {
    std::erase_if(pages, [this](const Page& page) {
        const bool isUnused = page.LastUse != frame;
        if (isUnused) glDeleteTextures(1, &page.Texture);
        return isUnused;
    });
}

std::optional<Textures::Corner> Textures::Reserve(Page& page, int width, int height) {
    Shelf* best = nullptr;
    for (Shelf& shelf : page.Shelves) {
        // A height of 40 accepts shelves from 40 to 54, which is 40 + 10 + 4. Taller ones would
        // waste too much room, so a new shelf is begun instead.
        const bool fits = shelf.Height >= height && shelf.Height <= height + height / 4 + 4;
        if (fits && shelf.Used + width <= page.Width && (best == nullptr || shelf.Height < best->Height)) best = &shelf;
    }
    if (best == nullptr) {
        // Returning nothing makes Add try the next page. Room is not given back piece by piece; it
        // returns when the whole page goes.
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
