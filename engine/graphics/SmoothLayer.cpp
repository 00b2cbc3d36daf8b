/*
 * Keeps two framebuffers: `drawn`, with several samples for each pixel and a stencil, and
 * `finished`, whose texture takes the result. Use binds the first and makes everything anew when
 * either side has to grow; Take merges the samples of an area into the texture and empties that
 * area for the next shape. Use, ClearStencil and Take all leave `drawn` bound, so a caller must
 * bind its own framebuffer again before it draws elsewhere.
 */
#include "engine/graphics/SmoothLayer.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace Engine {

namespace {

constexpr GLsizei Samples = 4;  // for each pixel

// The software renderer also touches samples in the pixels right beside a clip.
void ClearAround(const Rect& area, GLbitfield buffers) {
    // An area at 10, 20 of 30 x 40 clears from 9, 19 on, 32 x 42 pixels.
    glScissor(static_cast<GLint>(area.Position.X) - 1, static_cast<GLint>(area.Position.Y) - 1,
              static_cast<GLsizei>(area.Size.X) + 2, static_cast<GLsizei>(area.Size.Y) + 2);
    glClear(buffers);
}

}  // namespace

SmoothLayer::~SmoothLayer() {
    Free();
}

// OpenGL ignores the name 0, so this also works before the first Use. The names keep their old
// values, so Use must generate all of them again.
void SmoothLayer::Free() {
    glDeleteFramebuffers(1, &drawn);
    glDeleteFramebuffers(1, &finished);
    glDeleteTextures(1, &texture);
    glDeleteRenderbuffers(2, buffers.data());
}

void SmoothLayer::Use(Vector2 wanted) {
    if (wanted.X <= size.X && wanted.Y <= size.Y) return glBindFramebuffer(GL_FRAMEBUFFER, drawn);
    Free();
    // The sides grow independently and never shrink: 800 x 600 asked for 600 x 900 becomes 800 x
    // 900.
    size = {std::max(size.X, wanted.X), std::max(size.Y, wanted.Y)};
    const auto width = static_cast<GLsizei>(size.X);
    const auto height = static_cast<GLsizei>(size.Y);

    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glGenFramebuffers(1, &finished);
    glBindFramebuffer(GL_FRAMEBUFFER, finished);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);

    glGenFramebuffers(1, &drawn);
    glBindFramebuffer(GL_FRAMEBUFFER, drawn);
    glGenRenderbuffers(2, buffers.data());
    const auto attach = [&](GLuint buffer, GLenum format, GLenum place) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, Samples, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(buffers[0], GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(buffers[1], GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    // Clearing obeys the scissor and the colour mask, and new storage has undefined contents, so
    // both limits are lifted for the whole sheet. The scissor test must be on again afterwards, as
    // ClearAround relies on it.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
}

void SmoothLayer::ClearStencil(const Rect& area) {
    glBindFramebuffer(GL_FRAMEBUFFER, drawn);
    ClearAround(area, GL_STENCIL_BUFFER_BIT);
}

std::uint32_t SmoothLayer::Take(const Rect& area) {
    const auto x = static_cast<GLint>(area.Position.X);
    const auto y = static_cast<GLint>(area.Position.Y);
    const auto width = static_cast<GLint>(area.Size.X);
    const auto height = static_cast<GLint>(area.Size.Y);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, finished);
    glScissor(x, y, width, height);
    // For the clearing at the end, which would otherwise leave masked channels as they are.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    // Merging samples needs equal rectangles and formats on both sides, hence the same corners
    // twice and GL_RGBA8 for both.
    glBlitFramebuffer(x, y, x + width, y + height, x, y, x + width, y + height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, drawn);
    glClearColor(0, 0, 0, 0);
    ClearAround(area, GL_COLOR_BUFFER_BIT);
    return texture;
}

}  // namespace Engine
