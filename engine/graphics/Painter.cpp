/*
 * Collects shapes as triangles in clip space and sends them to OpenGL ES in batches. Each drawing
 * method calls UseState, which flushes the batch when texture, blending or stencil change, and
 * then adds its vertices and indices. Batches that need smooth edges or the stencil go to a
 * separate layer, which is laid on the target before anything else is drawn there. Every flushed
 * batch also enters a fingerprint, so a frame can be compared without being drawn. The target,
 * view and clip apply to a whole batch, so they may change only after a flush.
 */
#include "engine/graphics/Painter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <utility>

namespace Engine {

namespace {

// Positions arrive in clip space, so shapes with different matrices can share one draw call.
constexpr const char* VertexShader = R"(#version 300 es
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;
out vec4 color;
out vec2 place;
void main() {
    gl_Position = position;
    place = uv;
    color = tint;
})";

// Mesa's software renderer draws upright rectangles several times faster when a shader does no
// more than one of these three, in high precision; drawing without a tint halves the time again.
// Where there is a tint it must come first, or the renderer takes the place for the colour.
constexpr const char* ColorShader = R"(#version 300 es
precision highp float;
in vec4 color;
out vec4 result;
void main() {
    result = color;
})";

constexpr const char* PictureShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
in vec2 place;
out vec4 result;
void main() {
    result = texture(picture, place);
})";

constexpr const char* TintShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
in vec4 color;
in vec2 place;
out vec4 result;
void main() {
    result = texture(picture, place) * color;
})";

// Of a pixel at the edge only as many samples are covered as lie inside.
constexpr const char* MaskFragmentShader = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
in vec4 color;
in highp vec2 place;
out vec4 result;
void main() {
    vec4 seen = texture(picture, place);
    float inside = clamp((seen.a - 0.5) / max(fwidth(seen.a), 0.01) + 0.5, 0.0, 1.0);
    if (inside < 0.1) discard;
    result = vec4(seen.rgb / max(seen.a, 0.01) * color.rgb, inside);
})";

constexpr int FirstLargeLetter = 40;  // pixels; from here on a letter may lie half a pixel beside its place
constexpr float FirstWideLine = 4;    // pixels; from here on one more or less is not seen
constexpr float LargestLetter = 256;  // pixels; larger ones are stretched
// Checked before a shape is added, so one large mesh may go beyond it; the indices have 32 bits.
constexpr std::size_t MostVertices = 1 << 16;

// Does not ask for the result: a shader that fails to compile makes linking fail, and Link reports
// that.
GLuint Compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
}

GLuint Link(const char* vertexSource, const char* fragmentSource) {
    const GLuint program = glCreateProgram();
    for (const GLuint shader : {Compile(GL_VERTEX_SHADER, vertexSource), Compile(GL_FRAGMENT_SHADER, fragmentSource)}) {
        glAttachShader(program, shader);
        // Only marks the shader, which lives on while it is attached to the program.
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (isLinked == 0) {
        std::string log(1000, '\0');
        glGetProgramInfoLog(program, static_cast<GLsizei>(log.size()), nullptr, log.data());
        throw std::runtime_error("The graphics card refuses a shader: " + log);
    }
    return program;
}

// With an alpha of 0 the blending keeps all that lies below and adds the colour to it, so additive
// shapes need no blend mode of their own. White at half alpha becomes (0.5, 0.5, 0.5, 0.5), or
// (0.5, 0.5, 0.5, 0) when it adds.
Color Premultiplied(Color color, bool isAdditive) {
    return {color.R * color.A, color.G * color.A, color.B * color.A, isAdditive ? 0 : color.A};
}

// A place inside a picture as a place on its page.
Vector2 Within(const Rect& area, Vector2 uv) {
    // In an area that starts at 0.5 and is 0.25 wide, a uv of 0.5 becomes 0.625.
    return area.Position + area.Size * uv;
}
Rect Within(const Rect& area, const Rect& part) {
    return {Within(area, part.Position), area.Size * part.Size};
}

// Generously: no letter reaches further from its pen than twice its size.
Rect AreaOf(const TextLayout& text, float outline) {
    if (text.Letters().empty()) return {};
    Vector2 low = text.Letters().front().Position;
    Vector2 high = low;
    float reach = 0;
    for (const TextLayout::Letter& letter : text.Letters()) {
        low = {std::min(low.X, letter.Position.X), std::min(low.Y, letter.Position.Y)};
        high = {std::max(high.X, letter.Position.X), std::max(high.Y, letter.Position.Y)};
        reach = std::max(reach, 2 * letter.Size + outline);
    }
    return {low - Vector2(reach, reach), high - low + Vector2(reach, reach) * 2};
}

}  // namespace

// The product's low bits depend only on low bits of its factors, so the upper half is folded down
// after each step. The lowest bits of an address hardly differ between aligned objects and are
// dropped.
std::size_t Painter::LetterKeyHash::operator()(const LetterKey& key) const {
    std::size_t hash = reinterpret_cast<std::size_t>(key.Face) >> 4;
    for (const std::size_t part : {std::size_t{key.Glyph}, std::size_t{key.Size}, std::size_t{key.Outline},
                                   std::size_t{key.Shift} * 2 + (key.IsSlanted ? 1 : 0)}) {
        hash = (hash ^ part) * 0x9e3779b97f4a7c15;
        hash ^= hash >> 32;
    }
    return hash;
}

// Needs a current OpenGL context, as the destructor does. The vertex array and both buffers are
// bound here, and Send fills them without binding them again.
Painter::Painter() {
    colorProgram = Link(VertexShader, ColorShader);
    pictureProgram = Link(VertexShader, PictureShader);
    tintProgram = Link(VertexShader, TintShader);
    maskProgram = Link(VertexShader, MaskFragmentShader);
    glGenVertexArrays(1, &vertexArray);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto attribute = [](GLuint index, GLint size, std::size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, size, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 4, offsetof(Vertex, Position));
    attribute(1, 2, offsetof(Vertex, Uv));
    attribute(2, 4, offsetof(Vertex, Tint));
    // Colours are premultiplied, so the source counts in full.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Stays on, since the clip works through it; what has to reach a whole frame switches it off
    // for a moment.
    glEnable(GL_SCISSOR_TEST);
}

Painter::~Painter() {
    for (const Target& old : targets) glDeleteFramebuffers(1, &old.Frame);
    for (const GLuint program : {colorProgram, pictureProgram, tintProgram, maskProgram}) glDeleteProgram(program);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
    glDeleteVertexArrays(1, &vertexArray);
}

// With onlyCompares the batches are noted but not sent, while clips and marked areas are followed
// as usual, so that the fingerprint comes out as it would for a drawn frame.
void Painter::BeginFrame(Vector2 screenSize, bool onlyCompares) {
    isOnlyCompared = onlyCompares;
    fingerprint = 0;
    Note(&screenSize, sizeof(screenSize));
    textures.BeginFrame(isOnlyCompared);
    const bool isFirst = screen == nullptr;
    if (isFirst || screen->Size() != screenSize) {
        screen = std::make_unique<SeenPicture>(static_cast<int>(screenSize.X), static_cast<int>(screenSize.Y));
        // Now rather than in the middle of a game, and also for a screen that is turned.
        const float side = std::max(screenSize.X, screenSize.Y);
        smooth.Use({side, side});
    }
    // Must come after the screen is made, which null stands for here. The last frame may have left
    // a clip behind, so that is reset too.
    SetTarget(nullptr);
    SetClip({});
    if (isFirst) WarmUp();
}

// Draws nothing, in each usual way. The software renderer compiles a shader anew for each, which takes it half a frame.
void Painter::WarmUp() {
    // Three equal corners make a triangle without area, so no pixel changes.
    vertices.resize(3);
    indices = {0, 1, 2};
    // One picture has sides that are a power of two and the other has not; both are tried in each
    // combination below.
    const std::uint32_t even = textures.Add(CardImage(Bitmap(4, 4)), TextureUse::Target).Texture;
    const std::uint32_t odd = textures.Add(CardImage(Bitmap(3, 3)), TextureUse::Target).Texture;
    const std::uint32_t layer = smooth.Take({{0, 0}, {1, 1}});
    for (const bool isSmooth : {true, false}) {
        if (isSmooth) smooth.Use(target.Size);
        for (const bool isOpaque : {false, true}) {
            for (const std::uint32_t texture : {std::uint32_t{0}, even, odd}) {
                for (const bool isTinted : {false, true}) {
                    state = {.Texture = texture, .IsTinted = isTinted, .IsOpaque = isOpaque};
                    Send();
                }
            }
        }
        if (isSmooth) {
            state = {.Texture = even, .WritesColor = false, .Stencil = {.Writes = true}};  // of a mask
            Send();
        }
        // After the first round this leads away from the smooth layer, so that the second round
        // goes to the target itself.
        glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
    }
    // The way in which LaySmoothOnTarget draws.
    state = {.Texture = layer};
    Send();
    vertices.clear();
    indices.clear();
    ApplyView();
}

// Copies the finished screen into the window, with its lower left corner at the given place.
void Painter::EndFrame(Vector2 corner) {
    SetTarget(nullptr);
    Finish();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.Frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // Copying obeys the scissor, where the last clip still stands.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    const auto width = static_cast<GLint>(target.Size.X);
    const auto height = static_cast<GLint>(target.Size.Y);
    const auto x = static_cast<GLint>(corner.X);
    const auto y = static_cast<GLint>(corner.Y);
    if (corner != Vector2()) {
        // Fills the margins by stretching the upper left pixel of the screen over the whole
        // window. The one more covers an odd remainder: a screen 1360 wide with a corner at 3
        // reaches 1367.
        glBlitFramebuffer(0, height - 1, 1, height, 0, 0, width + 2 * x + 1, height + 2 * y + 1, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
    }
    glBlitFramebuffer(0, 0, width, height, x, y, x + width, y + height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    // Reading and drawing go back to the screen picture, or they would use the window.
    glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
}

// Null means the screen. The view and the clip stay as they were.
void Painter::SetTarget(const SeenPicture* picture) {
    Finish();  // before a new target is made, which takes the place of the old one
    // Kept as a copy, because the list of targets may move or lose its entries later.
    target = TargetFor(picture != nullptr ? *picture : *screen);
    // The same shapes on another target must not give the same fingerprint.
    Note(&target.Frame, sizeof(target.Frame));
    glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
}

void Painter::SetView(const View& seen) {
    // What is collected was computed for the old view and must go out under its viewport.
    Flush();
    view = seen;
    ApplyView();
}

void Painter::SetClip(std::optional<Rect> area) {
    // An equal clip costs no flush, so shapes with the same clip can share a batch.
    if (clip == area) return;
    Flush();
    clip = area;
    ApplyView();
}

// Rounds the edges of the scissor and not its size, so that clips which share an edge meet without
// a gap or an overlap: 0 to 10.4 and 10.4 to 20 both get their edge at 10. The end is never less
// than the start, since OpenGL refuses a negative size.
void Painter::ApplyView() {
    const auto pixel = [](float value) { return static_cast<GLint>(std::lround(value)); };
    const Rect& seen = view.Viewport;
    glViewport(pixel(seen.Position.X), pixel(seen.Position.Y), pixel(seen.Size.X), pixel(seen.Size.Y));
    Vector2 from = view.Viewport.Position;
    Vector2 to = view.Viewport.End();
    if (clip) {
        from = {std::max(from.X, clip->Position.X), std::max(from.Y, clip->Position.Y)};
        to = {std::min(to.X, clip->End().X), std::min(to.Y, clip->End().Y)};
    }
    from = {std::round(from.X), std::round(from.Y)};
    to = {std::max(from.X, std::round(to.X)), std::max(from.Y, std::round(to.Y))};
    scissor = {from, to - from};
    glScissor(pixel(from.X), pixel(from.Y), pixel(scissor.Size.X), pixel(scissor.Size.Y));
}

void Painter::Clear(Color color) {
    // What came before must be on the target first, or it would appear on top of the cleared area.
    Finish();
    const Color filled = Premultiplied(color, false);
    Note(&filled, sizeof(filled));
    Note(&scissor, sizeof(scissor));
    // The marked area has to be followed here too, because Fill chooses its way by it.
    if (isOnlyCompared) return ClearStencil();
    glClearColor(filled.R, filled.G, filled.B, filled.A);
    // Clearing obeys the colour mask, which the last batch may have switched off.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT);
    ClearStencil();
}

// The stencil lives with the smooth layer, where UseState sends each batch that uses it. The
// marked area bounds all marks; it is forgotten only when the clip leaves none of it out, and
// otherwise stays larger than needed, which does no harm.
void Painter::ClearStencil() {
    Finish();
    if (!markedArea) return;
    const Rect cleared = clip ? Common(*markedArea, *clip) : *markedArea;
    if (cleared == *markedArea) markedArea = {};
    if (isOnlyCompared) return;
    smooth.ClearStencil(cleared);
    glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
    ApplyView();
}

// The larger of the lengths on the screen of one unit along x and along y, measured at the origin
// of the place. With a viewport 800 wide, an m[0] of 0.01 and a depth of 1 the unit along x is 4
// pixels. Gives 0 where the origin lies level with the eye and the division would fail.
float Painter::PixelsPerUnit(const Matrix& place) const {
    const Matrix toClip = view.ToClip * place;
    const auto& m = toClip.Values;
    const float depth = std::abs(m[15]);
    if (depth < 1e-6f) return 0;
    const Vector2 half = view.Viewport.Size * (0.5f / depth);
    return std::max(std::hypot(m[0] * half.X, m[1] * half.Y), std::hypot(m[4] * half.X, m[5] * half.Y));
}

void Painter::Fill(const Matrix& place, const Rect& area, Color tint, const Material& material) {
    const Matrix toClip = view.ToClip * place;
    const Color color = Premultiplied(tint, material.IsAdditive);
    const bool isUpright = IsUpright(toClip, area);
    const std::optional<Rect> before = clip;
    const Stencil& stencil = material.Stencil;
    // Where nothing is marked the buffer holds 0, which differs from a reference that is not 0
    // under its mask, so the test passes there anyway. Only the marked part then needs the
    // stencil, and with it the smooth layer.
    if (isUpright && stencil.Test == StencilTest::NotEqual && !stencil.Writes &&
        (stencil.Reference & stencil.ReadMask) != 0) {
        FillAroundMarks(place, area, tint, material);
    }
    UseState({}, color, isUpright, material);
    AddQuad(toClip, area, {}, color);
    if (isUpright) KeepPixels();
    // FillAroundMarks may have narrowed the clip to the marks.
    SetClip(before);
}

// A shade with a hole needs the stencil only at the hole; there the clip is left.
void Painter::FillAroundMarks(const Matrix& place, const Rect& area, Color tint, Material material) {
    // The batch still collected may itself write marks, and the marked area grows only when it is
    // flushed.
    Flush();
    // A copy, since each SetClip below changes the scissor.
    const Rect whole = scissor;
    // Without marks an empty rectangle in the corner stands for them; then the strip above it
    // covers everything.
    const Rect marked = Common(whole, markedArea.value_or(Rect{whole.Position, {0, 0}}));
    const Vector2 low = marked.Position;
    const Vector2 high = marked.End();
    // Without a stencil the calls to Fill below do not come back here.
    material.Stencil = {};
    // Below and above the marks over the full width, then left and right of them. The strips never
    // overlap, or a transparent shade would be darker there. Marks of 20 by 20 in the middle of
    // 100 by 100 leave two strips of 100 by 40 and two of 40 by 20.
    for (const Rect& part : {Rect{whole.Position, {whole.Size.X, low.Y - whole.Position.Y}},
                             Rect{{whole.Position.X, high.Y}, {whole.Size.X, whole.End().Y - high.Y}},
                             Rect{{whole.Position.X, low.Y}, {low.X - whole.Position.X, marked.Size.Y}},
                             Rect{{high.X, low.Y}, {whole.End().X - high.X, marked.Size.Y}}}) {
        if (part.Size.X <= 0 || part.Size.Y <= 0) continue;
        SetClip(part);
        Fill(place, area, tint, material);
    }
    SetClip(marked);
}

// Thin lines neither vanish nor change their width as they move.
void Painter::KeepPixels() {
    // The corners that AddQuad has just added, of which the first and third lie opposite each
    // other; nothing may be added in between.
    const std::span<Vertex> corners = std::span(vertices).last(4);
    for (const int axis : {0, 1}) {
        const float half = (axis == 0 ? view.Viewport.Size.X : view.Viewport.Size.Y) / 2;
        const auto pixel = [&](const Vertex& corner) {
            // From clip space to pixels of the viewport: -1 becomes 0, and 1 its full size.
            return (corner.Position[axis] / corner.Position[3] + 1) * half;
        };
        const float width = std::abs(pixel(corners[0]) - pixel(corners[2]));
        // Each axis is judged alone, so a long thin line is fitted only across its width.
        if (width >= FirstWideLine) continue;
        const float kept = std::max(1.0f, std::round(width));
        const float middle = (pixel(corners[0]) + pixel(corners[2])) / 2;
        const float low = std::round(middle - kept / 2);
        for (Vertex& corner : corners) {
            const float place = pixel(corner) < middle ? low : low + kept;
            // The reverse of pixel, with the division by w undone.
            corner.Position[axis] = (place / half - 1) * corner.Position[3];
        }
    }
}

void Painter::Draw(const Matrix& place, const Sprite& sprite, const SpriteShape& shape, Color tint,
                   const Material& material) {
    // A sprite that writes the stencil counts even with a clear tint, because the mask shader
    // looks only at the alpha of the picture.
    if (!sprite || (tint.A <= 0 && !material.Stencil.Writes)) return;
    const Matrix toClip = view.ToClip * place;
    if (IsOutside(toClip, shape.Area)) return;

    const SpriteInfo& info = *sprite.operator->();
    const Vector2 stretch =
        shape.IsSliced ? Vector2(shape.PixelSize, shape.PixelSize) : shape.Area.Size / info.Part.Size;
    // Screen pixels for each pixel of the picture: 100 of them stretched over 2 units, at 100
    // pixels per unit, give 2.
    const float scale = PixelsPerUnit(place) * std::max(std::abs(stretch.X), std::abs(stretch.Y));
    const TextureSlot slot =
        textures.Find(*info.Picture, scale, material.Repeats ? TextureUse::Repeats : TextureUse::Shared);
    const Vector2 whole = info.Picture->Size();
    const Color color = Premultiplied(tint, material.IsAdditive);
    // Where the edge of the quad is clear no steps can be seen on it, even when it is turned. A
    // part of a picture may be cut through solid pixels, so it does not count.
    const bool isSoft = slot.HasClearEdge && info.Part.Size == whole;
    UseState(slot, color, isSoft || IsUpright(toClip, shape.Area), material);

    Rect uv = Within(slot.Area, {info.Part.Position / whole, info.Part.Size / whole});
    if (shape.IsSliced && info.Border != Borders()) {
        AddSlices(toClip, info, shape, uv, color);
        return;
    }
    // A flip turns the uv and leaves the corners in their order, on which AddQuad and CutAtEdges
    // rely.
    if (shape.FlipX) uv = {{uv.End().X, uv.Position.Y}, {-uv.Size.X, uv.Size.Y}};
    if (shape.FlipY) uv = {{uv.Position.X, uv.End().Y}, {uv.Size.X, -uv.Size.Y}};
    if (info.Part.Size != whole || material.Repeats) return AddQuad(toClip, shape.Area, uv, color);
    // Seen is a share of the whole picture, hence only for sprites that show all of it. A flip
    // mirrors it: 0.1 to 0.4 becomes 0.6 to 0.9, and the flipped uv lead back to the same pixels.
    Rect seen = slot.Seen;
    if (shape.FlipX) seen.Position.X = 1 - seen.End().X;
    if (shape.FlipY) seen.Position.Y = 1 - seen.End().Y;
    AddQuad(toClip, Within(shape.Area, seen), Within(uv, seen), color);
}

// The corners keep their size, the edges are stretched along one axis, the middle along both.
void Painter::AddSlices(const Matrix& toClip, const SpriteInfo& info, const SpriteShape& shape, const Rect& uv,
                        Color color) {
    struct Cuts {
        std::array<float, 4> Place;
        std::array<float, 4> Uv;
    };
    // Finds the four cuts along one axis, both on the shape and in the picture.
    const auto cut = [&](float from, float length, float uvFrom, float uvLength, float pixels, float low, float high,
                         bool isFlipped) {
        const float borders = (low + high) * shape.PixelSize;
        // Borders that are together longer than the shape shrink in proportion, so the middle
        // never gets a negative length: 30 and 10 units over a length of 20 become 15 and 5.
        const float unit = shape.PixelSize * (borders > length ? length / borders : 1);
        Cuts cuts{
            {from, from + low * unit, from + length - high * unit, from + length},
            {uvFrom, uvFrom + uvLength * low / pixels, uvFrom + uvLength * (1 - high / pixels), uvFrom + uvLength}};
        // The upper border comes first now, with its own width, and the uv run backwards.
        if (isFlipped) {
            cuts.Place = {from, from + high * unit, from + length - low * unit, from + length};
            std::ranges::reverse(cuts.Uv);
        }
        return cuts;
    };
    const Rect& area = shape.Area;
    const Borders& border = info.Border;
    const Cuts x = cut(area.Position.X, area.Size.X, uv.Position.X, uv.Size.X, info.Part.Size.X, border.Left,
                       border.Right, shape.FlipX);
    const Cuts y = cut(area.Position.Y, area.Size.Y, uv.Position.Y, uv.Size.Y, info.Part.Size.Y, border.Bottom,
                       border.Top, shape.FlipY);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect piece{{x.Place[column], y.Place[row]},
                             {x.Place[column + 1] - x.Place[column], y.Place[row + 1] - y.Place[row]}};
            // A side without a border, or a middle that is squeezed out, has nothing to draw.
            if (piece.Size.X <= 0 || piece.Size.Y <= 0) continue;
            AddQuad(toClip, piece,
                    {{x.Uv[column], y.Uv[row]}, {x.Uv[column + 1] - x.Uv[column], y.Uv[row + 1] - y.Uv[row]}}, color);
        }
    }
}

void Painter::Draw(const Matrix& place, const Mesh& mesh, const Picture* picture, Color tint,
                   const Material& material) {
    if (mesh.Vertices.empty()) return;
    // Uv or colours that do not match the vertices in number are ignored.
    const bool isTextured = picture != nullptr && mesh.Uv.size() == mesh.Vertices.size();
    const bool isColored = mesh.Colors.size() == mesh.Vertices.size();
    TextureSlot slot;
    if (isTextured) {
        slot = textures.Find(*picture, MeshScale(place, mesh, *picture),
                             material.Repeats ? TextureUse::Repeats : TextureUse::Shared);
    }
    // Its own colours may well be transparent.
    const Color color = Premultiplied(tint, material.IsAdditive);
    // The changed alpha also keeps the colour from equalling white, so a picture is drawn with the
    // shader that reads the vertex colours. A soft mesh passes for upright, which spares it the
    // smooth layer.
    UseState(slot, isColored ? color.WithAlpha(0) : color, mesh.IsSoft, material);

    const Matrix toClip = view.ToClip * place;
    // Read after UseState, which may have sent and emptied the vertices.
    const auto first = static_cast<std::uint32_t>(vertices.size());
    for (std::size_t i = 0; i < mesh.Vertices.size(); ++i) {
        vertices.push_back({ToClip(toClip, mesh.Vertices[i]), isTextured ? Within(slot.Area, mesh.Uv[i]) : Vector2(),
                            isColored ? Premultiplied(mesh.Colors[i] * tint, material.IsAdditive) : color});
    }
    for (const std::uint32_t index : mesh.Triangles) {
        // An index beyond the mesh would reach into the vertices of another shape in the batch.
        if (index < mesh.Vertices.size()) indices.push_back(first + index);
    }
}

// Screen pixels for each pixel of the picture, taken from the first triangle.
float Painter::MeshScale(const Matrix& place, const Mesh& mesh, const Picture& picture) const {
    // Compares two edges of that triangle with the picture pixels between their uv. An edge of 2
    // units over 100 pixels, at 100 screen pixels per unit, gives 2. Where nothing can be measured
    // the scale is 1.
    if (mesh.Triangles.size() < 3) return 1;
    const std::uint32_t a = mesh.Triangles[0];
    float longest = 0;
    for (const std::uint32_t b : {mesh.Triangles[1], mesh.Triangles[2]}) {
        if (std::max(a, b) >= mesh.Vertices.size()) return 1;
        const float pixels = ((mesh.Uv[b] - mesh.Uv[a]) * picture.Size()).Length();
        if (pixels > 0) longest = std::max(longest, (mesh.Vertices[b] - mesh.Vertices[a]).Length() / pixels);
    }
    return longest > 0 ? longest * PixelsPerUnit(place) : 1;
}

void Painter::Draw(const Matrix& place, const TextLayout& text, const TextPaint& paint, const Material& material) {
    if (paint.Tint.A <= 0 || IsOutside(view.ToClip * place, AreaOf(text, paint.Outline))) return;
    // All outlines come before the first letter, so that none covers the face of its neighbour.
    // They fade along with the tint.
    if (paint.Outline > 0) DrawLetters(place, text, paint.OutlineColor, paint.Tint.A, paint.Outline, material);
    DrawLetters(place, text, paint.Tint, 1, 0, material);
}

// Text that stands upright is laid on whole pixels, to be sharp; any other is drawn as it lies.
void Painter::DrawLetters(const Matrix& place, const TextLayout& text, Color tint, float alpha, float outline,
                          const Material& material) {
    const float pixels = PixelsPerUnit(place);
    // Written this way, it turns back NaN as well as 0.
    if (!(pixels > 0)) return;
    Matrix toClip = view.ToClip * place;
    const auto& m = toClip.Values;
    const Vector2 half = view.Viewport.Size / 2;
    // Neither turned, mirrored nor in perspective, and scaled alike along both axes to within a
    // hundredth.
    const bool isUpright = m[1] == 0 && m[4] == 0 && m[3] == 0 && m[7] == 0 && m[0] > 0 && m[5] > 0 &&
                           std::abs(m[0] * half.X - m[5] * half.Y) < pixels * 0.01f;
    Vector2 origin;
    if (isUpright) {
        origin = {std::round((m[12] / m[15] + 1) * half.X), std::round((m[13] / m[15] + 1) * half.Y)};
        // From here on the corners are given in pixels of the viewport: at a width of 800, 600
        // becomes 600 / 400 - 1 = 0.5.
        toClip = Matrix{{1 / half.X, 0, 0, 0, 0, 1 / half.Y, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1}};
    }
    const bool usesOwnColors = outline == 0;
    const auto colorOf = [&](const std::optional<Color>& own) {
        // A letter's own colour replaces the tint but fades with it; an outline has one colour
        // throughout.
        const Color color = usesOwnColors && own ? own->WithAlpha(own->A * tint.A) : tint;
        return Premultiplied(color.WithAlpha(color.A * alpha), material.IsAdditive);
    };

    for (const TextLayout::Line& line : text.Underlines()) {
        const float border = outline;
        Rect area{line.Area.Position - Vector2(border, border), line.Area.Size + Vector2(border, border) * 2};
        if (isUpright) {
            // On whole rows and at least one pixel thick, so that the line neither blurs nor
            // vanishes.
            area = {{origin.X + area.Position.X * pixels, std::round(origin.Y + area.Position.Y * pixels)},
                    {area.Size.X * pixels, std::max(1.0f, std::round(area.Size.Y * pixels))}};
        }
        const Color color = colorOf(line.Color);
        UseState({}, color, isUpright, material);
        AddQuad(toClip, area, {}, color);
    }

    for (const TextLayout::Letter& letter : text.Letters()) {
        const float wanted = letter.Size * pixels;
        if (wanted < 1) continue;
        // Sizes go in steps, so that text which grows smoothly can share images: a 64th of the
        // power of two below, but no less than a quarter of a pixel. At 20 pixels the step is
        // 0.25, at 100 it is 1.
        const float step = std::max(0.25f, std::exp2(std::floor(std::log2(wanted))) / 64);
        const float size = std::min(std::round(wanted / step) * step, LargestLetter);
        Vector2 pen = letter.Position;
        float unit = wanted / size / pixels;  // of a pixel of the letter's image, in the units of the quad
        float shift = 0;
        if (isUpright) {
            pen = origin + pen * pixels;
            // Each pixel of the image falls on one of the screen, even if the step changed the
            // size a little. Only beyond the largest size is it stretched: 300 pixels give 300 /
            // 256.
            unit = size < LargestLetter ? 1 : wanted / size;
            if (size < FirstLargeLetter) {
                // Small letters are placed to a quarter of a pixel: a pen at 10.3 goes to 10.25,
                // which is pixel 10 and an image drawn with a shift of 0.25.
                const float left = std::floor(pen.X * 4 + 0.5f) / 4;
                pen.X = std::floor(left);
                shift = left - pen.X;
            }
            pen = {std::round(pen.X), std::round(pen.Y)};
        }
        const DrawnLetter& drawn =
            FindLetter({letter.Face, letter.Glyph, static_cast<std::uint16_t>(size * 16),
                        static_cast<std::uint16_t>(std::lround(outline * size / letter.Size * 16)),
                        static_cast<std::uint8_t>(shift * 4), letter.IsSlanted});
        if (drawn.Size == Vector2()) continue;
        const Color color = colorOf(letter.Color);
        // The image has a clear pixel all round, so its quad needs no smoothing even when it is
        // turned.
        UseState(drawn.Slot, color, true, material);
        AddQuad(toClip, {pen + drawn.Corner * unit, drawn.Size * unit}, drawn.Slot.Area, color);
    }
}

// Draws a letter at its first use, and again when its place among the textures is gone. A blank
// letter has no such place, so it is known by its size alone and not drawn twice.
const Painter::DrawnLetter& Painter::FindLetter(const LetterKey& key) {
    DrawnLetter& letter = letters[key];
    if (letter.IsDrawn && (letter.Size == Vector2() || textures.Use(letter.Slot))) return letter;
    const LetterImage image = key.Face->Draw(key.Glyph, {.PixelSize = static_cast<float>(key.Size) / 16,
                                                         .Outline = static_cast<float>(key.Outline) / 16,
                                                         .Shift = static_cast<float>(key.Shift) / 4,
                                                         .IsSlanted = key.IsSlanted});
    letter.IsDrawn = true;
    letter.Corner = image.Corner;
    letter.Size = {static_cast<float>(image.Pixels.Width()), static_cast<float>(image.Pixels.Height())};
    if (image.Pixels.Width() > 0) letter.Slot = textures.Add(CardImage(image.Pixels));
    return letter;
}

// The matrix is stored column by column, with the shift in the last four values.
std::array<float, 4> Painter::ToClip(const Matrix& matrix, Vector3 p) {
    const auto& m = matrix.Values;
    return {m[0] * p.X + m[4] * p.Y + m[8] * p.Z + m[12], m[1] * p.X + m[5] * p.Y + m[9] * p.Z + m[13],
            m[2] * p.X + m[6] * p.Y + m[10] * p.Z + m[14], m[3] * p.X + m[7] * p.Y + m[11] * p.Z + m[15]};
}

// True only when the whole area lies beyond one edge of what is drawn.
bool Painter::IsOutside(const Matrix& toClip, const Rect& area) const {
    const Rect& whole = view.Viewport;
    // The scissor in clip coordinates: in a viewport of 800 pixels, 200 to 600 becomes -0.5 to
    // 0.5.
    const Vector2 low = (scissor.Position - whole.Position) / whole.Size * 2 - Vector2(1, 1);
    const Vector2 high = (scissor.End() - whole.Position) / whole.Size * 2 - Vector2(1, 1);
    std::array<int, 4> beyond{};
    for (const Vector2 corner :
         {area.Position, area.End(), Vector2(area.Position.X, area.End().Y), Vector2(area.End().X, area.Position.Y)}) {
        const std::array<float, 4> p = ToClip(toClip, corner);
        // Multiplying the limit by w spares a division that would fail where w is 0.
        beyond[0] += p[0] < low.X * p[3];
        beyond[1] += p[0] > high.X * p[3];
        beyond[2] += p[1] < low.Y * p[3];
        beyond[3] += p[1] > high.Y * p[3];
    }
    return std::ranges::find(beyond, 4) != beyond.end();
}

// Whether its edges follow the rows and columns of pixels, all but a quarter of one.
bool Painter::IsUpright(const Matrix& toClip, const Rect& area) const {
    const auto& m = toClip.Values;
    if (m[3] != 0 || m[7] != 0) return false;
    const Vector2 unit = view.Viewport.Size * (0.5f / std::abs(m[15]));
    const auto isStraight = [&](float up, float across) {
        // How far an edge strays over its whole length. With 300 pixels per unit of clip space, a
        // slope of 0.0002 over a width of 4 gives 0.24 and still passes.
        return std::abs(up) * area.Size.X * unit.Y < 0.25f && std::abs(across) * area.Size.Y * unit.X < 0.25f;
    };
    // A quarter turn also leads the edges along the pixels.
    return isStraight(m[1], m[4]) ||
           (std::abs(m[0]) * area.Size.X * unit.X < 0.25f && std::abs(m[5]) * area.Size.Y * unit.Y < 0.25f);
}

// Has to be called before a shape adds its vertices, since it flushes those of the shape before
// when the state differs or the batch is full.
void Painter::UseState(const TextureSlot& slot, Color color, bool isUpright, const Material& material) {
    const bool usesStencil = material.Stencil.Writes || material.Stencil.Test != StencilTest::Always;
    // The fast way of the software renderer cuts a tint off at 1.
    const bool isBrighter = std::max({color.R, color.G, color.B}) > 1;
    const State wanted{.Texture = slot.Texture,
                       .IsTinted = slot.Texture != 0 && color != Colors::White,
                       .IsOpaque = (slot.Texture == 0 || slot.IsOpaque) && color.A >= 1,
                       .IsSmooth = !isUpright || usesStencil || isBrighter,
                       .WritesColor = material.WritesColor,
                       .Stencil = material.Stencil};
    if (wanted == state && vertices.size() < MostVertices) return;
    Flush();
    // Smooth shapes still wait in their layer; without this they would end up on top of the one
    // that follows. It comes after the flush, which may add to that layer, and before state is
    // set, which it overwrites.
    if (smoothArea && !wanted.IsSmooth) LaySmoothOnTarget();
    state = wanted;
}

void Painter::AddQuad(const Matrix& toClip, const Rect& area, const Rect& uv, Color color) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    const Vector2 end = area.End();
    const Vector2 uvEnd = uv.End();
    // Runs round from the lower left corner, so the first and third lie opposite each other, as
    // CutAtEdges and KeepPixels expect.
    vertices.push_back({ToClip(toClip, area.Position), uv.Position, color});
    vertices.push_back({ToClip(toClip, {end.X, area.Position.Y}), {uvEnd.X, uv.Position.Y}, color});
    vertices.push_back({ToClip(toClip, end), uvEnd, color});
    vertices.push_back({ToClip(toClip, {area.Position.X, end.Y}), {uv.Position.X, uvEnd.Y}, color});
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    CutAtEdges(std::span(vertices).last(4));
}

// Of upright rectangles that reach beyond the view. The software renderer would cut them into other
// triangles, which it draws slowly.
void Painter::CutAtEdges(std::span<Vertex> corners) {
    // Copies, because the loop changes the corners while it still needs the old ones.
    const Vertex low = corners[0];
    const Vertex high = corners[2];
    const float w = low.Position[3];
    const bool isUpright = corners[1].Position[0] == high.Position[0] && corners[1].Position[1] == low.Position[1] &&
                           corners[3].Position[0] == low.Position[0] && corners[3].Position[1] == high.Position[1];
    if (!isUpright || high.Position[3] != w || !(w > 0)) return;
    for (Vertex& corner : corners) {
        const Vector2 place{corner.Position[0], corner.Position[1]};
        const Vector2 kept{std::clamp(place.X, -w, w), std::clamp(place.Y, -w, w)};
        if (kept == place) continue;
        const Vector2 whole{high.Position[0] - low.Position[0], high.Position[1] - low.Position[1]};
        // The uv move by the same share as the corner: from -2 to 2 with uv from 0 to 1, the cut
        // at -1 lands on 0.25.
        if (kept.X != place.X) corner.Uv.X += (kept.X - place.X) / whole.X * (high.Uv.X - low.Uv.X);
        if (kept.Y != place.Y) corner.Uv.Y += (kept.Y - place.Y) / whole.Y * (high.Uv.Y - low.Uv.Y);
        corner.Position[0] = kept.X;
        corner.Position[1] = kept.Y;
    }
}

// Takes eight bytes at a time and fills the last word up with zeros. Each word is mixed into the
// result so far, so the order counts as well.
void Painter::Note(const void* data, std::size_t size) {
    const auto* bytes = static_cast<const std::byte*>(data);
    for (std::uint64_t word = 0; size > 0; word = 0) {
        const std::size_t count = std::min(size, sizeof(word));
        std::memcpy(&word, bytes, count);
        fingerprint = (fingerprint ^ word) * 0x9e3779b97f4a7c15;
        fingerprint ^= fingerprint >> 32;
        bytes += count;
        size -= count;
    }
}

void Painter::NoteCollected() {
    const Stencil& stencil = state.Stencil;
    // One type for all of them, so that no padding with chance contents is noted.
    const std::array<std::uint32_t, 7> how{
        state.Texture,     state.IsOpaque,  state.WritesColor, stencil.Writes, static_cast<std::uint32_t>(stencil.Test),
        stencil.Reference, stencil.ReadMask};
    Note(how.data(), sizeof(how));
    Note(&view.Viewport, sizeof(view.Viewport));
    Note(&scissor, sizeof(scissor));
    // Noted byte by byte, so Vertex must not contain padding either.
    Note(vertices.data(), vertices.size() * sizeof(Vertex));
    Note(indices.data(), indices.size() * sizeof(indices[0]));
}

// The number of texture writes goes into the returned value only, and the running fingerprint is
// put back. So asking does not change the frame's later fingerprints.
std::uint64_t Painter::GetFingerprint() {
    Finish();
    const std::int64_t writes = textures.GetWriteCount();
    const std::uint64_t drawn = fingerprint;
    Note(&writes, sizeof(writes));
    return std::exchange(fingerprint, drawn);
}

void Painter::Flush() {
    if (!indices.empty()) {
        NoteCollected();
        if (state.IsSmooth) {
            // An unset area means that nothing waits in the smooth layer yet, so it is made the
            // place to draw. NoteSmoothArea sets the area, hence the order.
            if (!smoothArea && !isOnlyCompared) smooth.Use(target.Size);
            NoteSmoothArea();
        }
        if (!isOnlyCompared) Send();
    }
    // Emptied in a frame that is only compared, too, as the batch is already noted.
    vertices.clear();
    indices.clear();
}

void Painter::Send() const {
    const Stencil& stencil = state.Stencil;
    const bool usesStencil = stencil.Writes || stencil.Test != StencilTest::Always;
    // In the order of StencilTest, which starts at 1.
    constexpr std::array<GLenum, 9> Tests = {GL_ALWAYS,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                                             GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
    (usesStencil ? glEnable : glDisable)(GL_STENCIL_TEST);
    glStencilFunc(Tests[static_cast<std::size_t>(stencil.Test)], stencil.Reference, stencil.ReadMask);
    // The reference is written only where the test passes.
    glStencilOp(GL_KEEP, GL_KEEP, stencil.Writes ? GL_REPLACE : GL_KEEP);
    // For a mask the alpha from its shader decides how many samples of a pixel are marked, which
    // makes its edge smooth.
    const bool isMask = stencil.Writes && state.Texture != 0;
    (isMask ? glEnable : glDisable)(GL_SAMPLE_ALPHA_TO_COVERAGE);
    (state.IsOpaque && !isMask ? glDisable : glEnable)(GL_BLEND);
    const GLboolean writesColor = state.WritesColor ? GL_TRUE : GL_FALSE;
    glColorMask(writesColor, writesColor, writesColor, writesColor);
    const GLuint drawing = state.IsTinted ? tintProgram : pictureProgram;
    glUseProgram(isMask ? maskProgram : state.Texture != 0 ? drawing : colorProgram);
    glBindTexture(GL_TEXTURE_2D, state.Texture);
    const auto bytes = [](const auto& items) { return static_cast<GLsizeiptr>(items.size() * sizeof(items[0])); };
    // New storage each time, so the driver need not wait for an earlier draw that still reads the
    // old.
    glBufferData(GL_ARRAY_BUFFER, bytes(vertices), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, bytes(indices), indices.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_INT, nullptr);
}

// Flush may leave shapes waiting in the smooth layer. This brings the target itself up to date, as
// is needed before it is read, cleared or exchanged.
void Painter::Finish() {
    Flush();
    if (smoothArea) LaySmoothOnTarget();
}

void Painter::NoteSmoothArea() {
    // Starts inside out, so that the first vertex sets both corners.
    Vector2 low = scissor.End();
    Vector2 high = scissor.Position;
    for (const Vertex& vertex : vertices) {
        const auto& [x, y, z, w] = vertex.Position;
        if (w <= 0) {  // behind the eye: it may reach anywhere
            low = scissor.Position;
            high = scissor.End();
            break;
        }
        const Vector2 point = view.Viewport.Position + (Vector2(x, y) / w + Vector2(1, 1)) * view.Viewport.Size * 0.5f;
        low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
        high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
    }
    // Outwards to whole pixels, 10.2 to 19.1 becoming 10 to 20, but not past the scissor, beyond
    // which nothing was drawn.
    low = {std::max(std::floor(low.X), scissor.Position.X), std::max(std::floor(low.Y), scissor.Position.Y)};
    high = {std::min(std::ceil(high.X), scissor.End().X), std::min(std::ceil(high.Y), scissor.End().Y)};
    const auto addTo = [&](std::optional<Rect>& area) {
        // An unset area begins as the new one, or it would stretch from the origin.
        const Rect before = area.value_or(Rect{low, high - low});
        const Vector2 first{std::min(low.X, before.Position.X), std::min(low.Y, before.Position.Y)};
        const Vector2 end{std::max(high.X, before.End().X), std::max(high.Y, before.End().Y)};
        area = {first, end - first};
    };
    addTo(smoothArea);
    if (state.Stencil.Writes) addTo(markedArea);
}

// Copies the used part of the smooth layer onto the target as one quad. The area must be set and
// the batch flushed, since the vertices are used and emptied here.
void Painter::LaySmoothOnTarget() {
    const Rect area = *std::exchange(smoothArea, {});
    if (isOnlyCompared) return;
    if (area.Size.X > 0 && area.Size.Y > 0) {
        state = {.Texture = smooth.Take(area)};
        glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
        glViewport(0, 0, static_cast<GLsizei>(target.Size.X), static_cast<GLsizei>(target.Size.Y));
        const Vector2 unit = Vector2(2, 2) / target.Size;
        // This matrix takes pixels of the target to clip space: at a width of 800 each is 2 / 800,
        // counted from -1.
        AddQuad({{unit.X, 0, 0, 0, 0, unit.Y, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1}}, area,
                {area.Position / smooth.Size(), area.Size / smooth.Size()}, Colors::White);
        Send();
        vertices.clear();
        indices.clear();
        // The viewport was widened to the whole target and has to follow the view again.
        ApplyView();
    }
    glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
}

const Painter::Target& Painter::TargetFor(const SeenPicture& picture) {
    // Frames whose texture is gone are deleted first, so that none of them can be found for a page
    // that is used anew.
    std::erase_if(targets, [this](const Target& old) {
        const bool isGone = !textures.Holds(old.Slot);
        if (isGone) glDeleteFramebuffers(1, &old.Frame);
        return isGone;
    });
    const TextureSlot slot = textures.Find(picture, 1, TextureUse::Target);
    const auto known = std::ranges::find(targets, slot.Page, [](const Target& t) { return t.Slot.Page; });
    // A known frame keeps what was drawn on it before; only a new one is cleared.
    if (known != targets.end()) return *known;

    Target made{.Slot = slot, .Size = picture.Size()};
    glGenFramebuffers(1, &made.Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, made.Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, slot.Texture, 0);
    // The clip of the old target must not keep parts of the new one from being cleared.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    targets.push_back(made);
    return targets.back();
}

Bitmap Painter::Read() {
    // Shapes still collected or in the smooth layer would be missing otherwise.
    Finish();
    const auto width = static_cast<GLint>(target.Size.X);
    const auto height = static_cast<GLint>(target.Size.Y);
    Bitmap pixels(width, height);
    // Fills all rows in one go from the lowest, so they must lie one after another in the bitmap.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.Row(0));
    return WithStraightAlpha(std::move(pixels));
}

}  // namespace Engine
