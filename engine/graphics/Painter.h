#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/SmoothLayer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/TextLayout.h"
#include "engine/graphics/Textures.h"

namespace Engine {

// From where the world is seen, and onto which part of the target.
struct View {
    Matrix ToClip;  // from world to clip space
    Rect Viewport;  // in pixels of the target
};

// How a sprite fills its area.
struct SpriteShape {
    Rect Area;  // in the units of its place
    bool IsSliced = false;
    float PixelSize = 1;  // of the picture's pixels in those units, for the borders of a sliced one
    bool FlipX = false;
    bool FlipY = false;
};

struct TextPaint {
    Color Tint;
    float Outline = 0;  // width all round, in the units of the text
    Color OutlineColor = Colors::Black;
};

// Draws pictures, shapes and text, in the order in which it is asked.
//
// What can be drawn in one go is collected and sent to the graphics card together. Upright and
// soft-edged things, which are nearly all, go straight onto the target; masks and hard edges that
// lie askew take the way over a SmoothLayer. Needs the OpenGL context of a Screen. Everything takes
// the matrix that leads from its own units to the world.
class Painter {
public:
    Painter();
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    // One that is only compared draws nothing.
    void BeginFrame(Vector2 screenSize, bool isOnlyCompared = false);
    // Draws the pictures that such a frame lacks, and begins none after that time. False if it has them all, and can be
    // compared.
    bool DrawMissing(Duration limit) { return textures.DrawMissing(limit); }
    // Frees the memory of those that the last frame didn't need.
    void ForgetPictures() { textures.FreeUnused(); }
    // The same for two frames that look the same.
    std::uint64_t GetFingerprint();
    // Draws into the picture from now on; nullptr: onto the screen again.
    void SetTarget(const SeenPicture* picture);
    // Hands the finished screen to the window, from that corner on. Around it lies the colour of its own corner.
    void EndFrame(Vector2 corner = {});
    void SetView(const View& view);
    const View& GetView() const { return view; }
    // Only the viewport; the whole stencil goes back to 0.
    void Clear(Color color);
    void ClearStencil();
    // Keeps everything inside an area of the target, in pixels.
    void SetClip(std::optional<Rect> area);
    std::optional<Rect> GetClip() const { return clip; }

    void Fill(const Matrix& place, const Rect& area, Color tint, const Material& material = {});
    void Draw(const Matrix& place, const Sprite& sprite, const SpriteShape& shape, Color tint,
              const Material& material = {});
    void Draw(const Matrix& place, const Mesh& mesh, const Picture* picture, Color tint, const Material& material = {});
    void Draw(const Matrix& place, const TextLayout& text, const TextPaint& paint, const Material& material = {});

    // What has been drawn into the present target.
    Bitmap Read();

    // Brings a picture to the graphics card before it shows, for about that many screen pixels for each of its own.
    void Prepare(const Picture& picture, float scale) { textures.Find(picture, scale); }
    // Whether that would have to render it first.
    bool Lacks(const Picture& picture, float scale) { return textures.Lacks(picture, scale); }

    // How many pixels of the target a length of 1 covers at that place, about.
    float PixelsPerUnit(const Matrix& place) const;

private:
    struct Vertex {
        std::array<float, 4> Position;
        Vector2 Uv;
        Color Tint;  // multiplied by its alpha; with an alpha of 0 it adds light
    };
    struct State {
        std::uint32_t Texture = 0;  // 0: colours only
        bool IsTinted = false;
        bool IsOpaque = false;
        bool IsSmooth = false;  // drawn on the smooth layer
        bool WritesColor = true;
        Engine::Stencil Stencil;

        bool operator==(const State&) const = default;
    };
    struct LetterKey {
        const FontFace* Face;
        std::uint32_t Glyph;
        std::uint16_t Size;     // in 16ths of a pixel
        std::uint16_t Outline;  // in 16ths of a pixel
        std::uint8_t Shift;     // in quarters of a pixel
        bool IsSlanted;

        bool operator==(const LetterKey&) const = default;
    };
    struct LetterKeyHash {
        std::size_t operator()(const LetterKey& key) const;
    };
    struct DrawnLetter {
        bool IsDrawn = false;
        TextureSlot Slot;
        Vector2 Corner;
        Vector2 Size;  // a blank has none
    };
    // What is needed to draw into a picture.
    struct Target {
        TextureSlot Slot;
        Vector2 Size;
        std::uint32_t Frame = 0;
    };

    static std::array<float, 4> ToClip(const Matrix& matrix, Vector3 point);
    bool IsOutside(const Matrix& toClip, const Rect& area) const;
    bool IsUpright(const Matrix& toClip, const Rect& area) const;

    void WarmUp();
    void Note(const void* data, std::size_t size);
    void NoteCollected();
    // Sends what was collected.
    void Flush();
    void Send() const;
    // Brings everything onto the target, also what lies on the smooth layer.
    void Finish();
    void LaySmoothOnTarget();
    void NoteSmoothArea();
    void ApplyView();
    // The slot is that of a picture that is seen whole, or empty for a plain colour.
    void UseState(const TextureSlot& slot, Color color, bool isUpright, const Material& material);
    void AddQuad(const Matrix& toClip, const Rect& area, const Rect& uv, Color color);
    void FillAroundMarks(const Matrix& place, const Rect& area, Color tint, Material material);
    static void CutAtEdges(std::span<Vertex> corners);
    void KeepPixels();
    void AddSlices(const Matrix& toClip, const SpriteInfo& info, const SpriteShape& shape, const Rect& uv, Color color);
    float MeshScale(const Matrix& place, const Mesh& mesh, const Picture& picture) const;
    void DrawLetters(const Matrix& place, const TextLayout& text, Color tint, float alpha, float outline,
                     const Material& material);
    const DrawnLetter& FindLetter(const LetterKey& key);
    const Target& TargetFor(const SeenPicture& picture);

    Textures textures;
    std::unordered_map<LetterKey, DrawnLetter, LetterKeyHash> letters;
    std::vector<Target> targets;
    Target target;
    SmoothLayer smooth;
    std::optional<Rect> smoothArea;  // where something lies on it, in pixels
    std::optional<Rect> markedArea;  // where the stencil may be other than 0
    std::unique_ptr<SeenPicture> screen;

    std::uint64_t fingerprint = 0;
    bool isOnlyCompared = false;

    View view;
    std::optional<Rect> clip;
    Rect scissor;
    State state;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;

    std::uint32_t colorProgram = 0;
    std::uint32_t pictureProgram = 0;
    std::uint32_t tintProgram = 0;
    std::uint32_t maskProgram = 0;  // leaves out what is less than half opaque
    std::uint32_t vertexArray = 0;
    std::uint32_t vertexBuffer = 0;
    std::uint32_t indexBuffer = 0;
};

}  // namespace Engine
