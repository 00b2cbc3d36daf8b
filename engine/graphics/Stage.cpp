/*
 * Gathers the active renderers and cameras of the scene, sorts them and draws them through the
 * painter: first what each camera sees, then what lies over the screen. On a visible screen the
 * loop calls DrawFrame, which makes a pass only for comparison and draws in earnest when the
 * fingerprint differs from the last one shown. Input and changes set sameFrames back to 0, which
 * ends the rest.
 */
#include "engine/graphics/Stage.h"

#include <algorithm>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"

namespace Engine {

namespace {

constexpr std::string_view DefaultLayer = "Default";
constexpr Duration LongestPreparation = 1ms;  // in a frame, of what a cover hides
constexpr int FramesBeforeRest = 60;
constexpr int FramesOfRest = 4;  // what begins by itself comes so much later at most, which nobody sees

Stage* current = nullptr;

}  // namespace

// A visible screen needs a current Loop by now. A hidden one is connected to nothing, so its
// frames come only from direct calls.
Stage::Stage(Scene& scene, Screen& screen) : scene(scene), screen(screen) {
    current = this;
    if (screen.IsHidden()) return;
    Loop::Current().On(Phase::Draw).Add(this, &Stage::DrawFrame);
    screen.Touched.Add(this, &Stage::WakeUp);
    screen.WheelTurned.Add(this, &Stage::WakeUp);
    screen.KeyPressed.Add(this, &Stage::WakeUp);
    screen.TextTyped.Add(this, &Stage::WakeUp);
    screen.TextComposed.Add(this, &Stage::WakeUp);
}

Stage::~Stage() {
    current = nullptr;
}

// Valid only while a Stage exists.
Stage& Stage::Current() {
    return *current;
}

// Comparing costs a tenth of drawing. It also brings new pictures and letters to the graphics card: in the midst of
// drawing, each of them would wait until all that came before is drawn. A page that rests is compared now and then.
void Stage::DrawFrame() {
    const bool isLost = screen.HasLostPicture();
    if (isLost) WakeUp();
    // After 60 equal frames only each fourth is compared: 61 to 63 are skipped, 64 is not.
    if (++sameFrames > FramesBeforeRest && sameFrames % FramesOfRest != 0) return;
    // A lost picture has to be drawn again even if the fingerprint is the same. The comparison
    // still runs first, since it also brings missing pictures to the graphics card.
    if (LooksTheSame() && !isLost) return;
    WakeUp();
    Draw();
    shown = screen.GetPainter().GetFingerprint();
    screen.Show();
}

void Stage::ForgetPictures() {
    if (!screen.IsHidden()) screen.GetPainter().ForgetPictures();
}

// Without a cover this repeats until nothing is missing, so the frame is complete when it is
// shown. Under a cover it makes one round with a limit of 1 ms and leaves the rest to later
// frames.
bool Stage::LooksTheSame() {
    do {
        Draw(true);
        isPreparing = screen.GetPainter().DrawMissing(Cover ? LongestPreparation : Duration::max());
    } while (isPreparing && !Cover);
    return screen.GetPainter().GetFingerprint() == shown;
}

Bitmap Stage::TakePicture() {
    Draw();
    return screen.GetPainter().Read();
}

void Stage::SavePicture(const std::filesystem::path& png) {
    WriteFile(png, EncodePng(TakePicture()));
}

void Stage::Draw(bool isOnlyCompared) {
    Collect();
    // Only the real drawing leaves out what is hidden; the comparing pass keeps it, so that its
    // pictures are made ready. Renderers of the same order as the cover stay.
    if (Cover && !isOnlyCompared) {
        std::erase_if(entries, [order = OrderOf(*Cover)](const Entry& entry) { return entry.Order < order; });
        cameras.clear();
    }
    Painter& painter = screen.GetPainter();
    painter.BeginFrame(screen.Size(), isOnlyCompared);
    // The background is needless when some camera clears the whole screen by itself.
    const bool isCovered = std::ranges::any_of(cameras, [](const Camera* camera) {
        return camera->Target == nullptr && camera->Clears && camera->Viewport == Rect{{0, 0}, {1, 1}};
    });
    if (!isCovered) {
        painter.SetView({{}, {{0, 0}, screen.Size()}});
        painter.Clear(Background);
    }
    for (const Camera* camera : cameras) DrawCamera(*camera);

    const Vector2 size = screen.Size();
    painter.SetTarget(nullptr);
    // Maps pixels to the range from -1 to 1: at a width of 1280, x = 0 gives -1, 640 gives 0 and
    // 1280 gives 1.
    painter.SetView({{{2 / size.X, 0, 0, 0, 0, 2 / size.Y, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1}}, {{0, 0}, size}});
    // Numbers that masks left while the cameras were drawn must not cut what lies over the screen.
    painter.ClearStencil();
    for (const Entry& entry : entries) {
        if (entry.Renderer->IsOverScreen) entry.Renderer->Draw(painter);
    }
}

void Stage::Collect() {
    entries.clear();
    cameras.clear();
    scene.ForEachRoot([this](const GameObject& root) {
        root.ForEachActive<Component>([this](Component& component) {
            if (auto* renderer = dynamic_cast<Renderer*>(&component)) {
                entries.push_back({renderer, OrderOf(*renderer), entries.size()});
            } else if (auto* camera = dynamic_cast<Camera*>(&component)) {
                cameras.push_back(camera);
            }
        });
    });
    // The sort may swap equal elements, so the place in the tree settles ties and keeps the order
    // the same from frame to frame.
    std::ranges::sort(entries, {}, [](const Entry& entry) { return std::tie(entry.Order, entry.Place); });
    // What others show comes before the screen.
    std::ranges::sort(cameras, {},
                      [](const Camera* camera) { return std::pair(camera->Target == nullptr, camera->Depth); });
}

void Stage::DrawCamera(const Camera& camera) {
    Painter& painter = screen.GetPainter();
    painter.SetTarget(camera.Target.get());
    painter.SetView({camera.WorldToClip(), camera.PixelViewport()});
    if (camera.Clears) {
        painter.Clear(camera.ClearColor);
    } else {
        // The picture beneath stays, but masks seen by an earlier camera must not count here.
        painter.ClearStencil();
    }
    for (const Entry& entry : entries) {
        Renderer& renderer = *entry.Renderer;
        if (!renderer.IsOverScreen && camera.Sees(renderer.Object().Layer)) renderer.Draw(painter);
    }
}

// Compared from left to right: in one layer, queue 3100 with order 0 comes after queue 3000 with
// order 10000.
Stage::Order Stage::OrderOf(const Renderer& renderer) const {
    return {LayerIndex(renderer.SortingLayer), renderer.Material.Queue, renderer.OrderInLayer};
}

std::size_t Stage::LayerIndex(std::string_view name) const {
    const auto found = std::ranges::find(SortingLayers, name);
    if (found != SortingLayers.end()) return static_cast<std::size_t>(found - SortingLayers.begin());
    // Falls back to "Default", and to 0 if that is missing too; the check keeps the call from
    // repeating itself forever.
    return name != DefaultLayer ? LayerIndex(DefaultLayer) : 0;
}

}  // namespace Engine
