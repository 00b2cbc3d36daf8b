#pragma once

#include <memory>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/CardImage.h"
#include "engine/graphics/TextureSlot.h"

namespace Engine {

// Something that sprites and meshes show. Needs no window: the graphics card gets its copy
// when the picture is first drawn, at the size in which it is seen.
class Picture {
public:
    virtual ~Picture() = default;
    Picture(const Picture&) = delete;
    Picture& operator=(const Picture&) = delete;

    // In its own pixels, which for a drawing are those of its page.
    virtual Vector2 Size() const = 0;

    // The whole picture in its own size, to read single pixels.
    virtual const Bitmap& Pixels() const = 0;

    // Does now the work that drawing it at about that many screen pixels for each of its own would
    // take later. For a picture that nobody else has yet, also on a worker.
    virtual void RenderAhead(float /*scale*/) {}
    // Takes over what another one, of the same file, has rendered ahead.
    virtual void TakeRendering(const Picture& /*same*/) const {}

protected:
    Picture() = default;

    // Whether one that was rendered at a scale can be shown at another.
    static bool Fits(float rendered, float wanted) { return rendered >= wanted * 0.99f && rendered <= wanted * 1.7f; }

    // The copies on the graphics card are out of date.
    void NoteChange() { ++revision; }

private:
    friend class Textures;

    // Whether that scale was rendered ahead, or rendering takes no time.
    virtual bool IsReadyFor(float /*scale*/) const { return true; }
    // The nearest scale at which rendering makes sense.
    virtual float ScaleFor(float wanted) const = 0;
    // At a scale from ScaleFor; nothing when only the graphics card knows the pixels.
    virtual std::shared_ptr<const CardImage> Render(float scale) const = 0;
    virtual TextureUse UseFor(TextureUse wanted) const { return wanted; }

    struct Rendering {
        TextureSlot Slot;
        float Scale;
        TextureUse Use;
        std::int64_t Revision;
        std::int64_t Frame;
    };
    mutable std::vector<Rendering> renderings;
    std::int64_t revision = 0;
};

// An SVG drawing, sharp at every size.
class Drawing final : public Picture {
public:
    // nullptr when it is not a sound SVG file. Files that it names are not opened.
    static std::shared_ptr<Drawing> Parse(ByteView svg);
    ~Drawing() override;

    Vector2 Size() const override { return size; }
    const Bitmap& Pixels() const override;
    void RenderAhead(float scale) override;
    void TakeRendering(const Picture& same) const override;

private:
    struct Handle;
    explicit Drawing(std::unique_ptr<Handle> handle);

    bool IsReadyFor(float scale) const override { return ready != nullptr && Fits(readyScale, scale); }
    float ScaleFor(float wanted) const override;
    std::shared_ptr<const CardImage> Render(float scale) const override;
    Bitmap RenderPixels(float scale) const;  // with premultiplied alpha

    std::unique_ptr<Handle> handle;
    Vector2 size;
    mutable Bitmap pixels;
    mutable std::shared_ptr<const CardImage> ready;  // rendered ahead
    mutable float readyScale = 0;
};

// A picture made of pixels, which may change at any time.
class PixelPicture final : public Picture {
public:
    explicit PixelPicture(Bitmap pixels) : pixels(std::move(pixels)) {}

    Vector2 Size() const override { return {static_cast<float>(pixels.Width()), static_cast<float>(pixels.Height())}; }
    const Bitmap& Pixels() const override { return pixels; }

    // The pixels, to be changed before the next frame is drawn.
    Bitmap& Change() {
        NoteChange();
        return pixels;
    }

private:
    float ScaleFor(float wanted) const override;
    std::shared_ptr<const CardImage> Render(float scale) const override;

    Bitmap pixels;
};

// What a camera shows in it instead of on the screen. Only the graphics card knows its pixels.
class SeenPicture final : public Picture {
public:
    SeenPicture(int width, int height) : size(static_cast<float>(width), static_cast<float>(height)) {}

    Vector2 Size() const override { return size; }
    const Bitmap& Pixels() const override { return noPixels; }

private:
    float ScaleFor(float /*wanted*/) const override { return 1; }
    std::shared_ptr<const CardImage> Render(float /*scale*/) const override { return nullptr; }
    TextureUse UseFor(TextureUse /*wanted*/) const override { return TextureUse::Target; }

    const Vector2 size;
    const Bitmap noPixels;
};

// Reads SVG, PNG or JPEG; nullptr when it is none of them.
std::shared_ptr<Picture> DecodePicture(ByteView file);

}  // namespace Engine
