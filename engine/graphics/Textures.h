#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Time.h"
#include "engine/graphics/CardImage.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/TextureSlot.h"

namespace Engine {

// The pictures and letters on the graphics card.
//
// Small ones share large pages, so that hundreds of sprites and labels are drawn in one call. When memory runs short
// the page that was not used for the longest time goes, and what lay on it is made again when it is next seen.
class Textures {
public:
    Textures() = default;
    ~Textures();
    Textures(const Textures&) = delete;
    Textures& operator=(const Textures&) = delete;

    // Pictures that are put off are only noted, and Find gives an empty slot for each, until DrawMissing.
    void BeginFrame(bool putsOffPictures);
    // Draws them, on all processors at once, and begins none after that time. False if there are none.
    bool DrawMissing(Duration limit);
    // Frees every page that the last frame didn't need.
    void FreeUnused();

    // The picture, sharp enough to be drawn at that many screen pixels for each of its own.
    TextureSlot Find(const Picture& picture, float scale, TextureUse use = TextureUse::Shared);

    // Whether Find would have to render it first.
    bool Lacks(const Picture& picture, float scale);

    TextureSlot Add(const CardImage& image, TextureUse use = TextureUse::Shared);

    // Whether the slot still holds what was put there; if so, it stays for this frame.
    bool Use(const TextureSlot& slot);
    bool Holds(const TextureSlot& slot) { return FindPage(slot) != nullptr; }
    // How often something was brought to the graphics card.
    std::int64_t GetWriteCount() const { return writeCount; }

private:
    // A row of images of similar height, filled from left to right.
    struct Shelf {
        int Y;
        int Height;
        int Used;
    };
    struct Page {
        std::uint32_t Texture = 0;
        std::uint64_t Id = 0;
        int Width = 0;
        int Height = 0;
        std::int64_t LastUse = 0;
        bool IsShared = false;
        int ShelvesEnd = 0;
        std::vector<Shelf> Shelves = {};

        std::size_t SizeInBytes() const { return static_cast<std::size_t>(Width) * Height * sizeof(Pixel); }
    };
    struct Missing {
        const Picture* Shown;
        float Scale;
        TextureUse Use;
        std::shared_ptr<const CardImage> Image = nullptr;
    };
    struct Corner {
        int X;
        int Y;
    };

    Page* FindPage(const TextureSlot& slot);
    Page& NewPage(int width, int height, TextureUse use);
    Page& NewSharedPage();
    void MakeRoom(std::size_t size);
    static std::optional<Corner> Reserve(Page& page, int width, int height);
    TextureSlot Keep(const Missing& drawn);
    TextureSlot AddEmpty(int width, int height, TextureUse use);
    void Write(TextureSlot& slot, const CardImage& image);

    std::vector<Page> pages;
    std::vector<Missing> missing;
    bool putsOff = false;
    std::int64_t frame = 0;
    std::int64_t writeCount = 0;
};

}  // namespace Engine
