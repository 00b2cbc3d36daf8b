#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Color.h"

namespace Engine {

class Camera;
class Painter;
class Renderer;
class Scene;
class Screen;

// Draws the scene: what each camera sees, then what lies over the whole screen.
//
// A visible screen is drawn in every frame in which something has changed. A hidden one only when a picture is taken,
// so that minutes of play can be tested in no time.
class Stage final : public Tracked {
public:
    Stage(Scene& scene, Screen& screen);
    ~Stage();

    static Stage& Current();

    // Where no camera has cleared the screen.
    Color Background = Colors::Black;

    // It hides all that lies below it, which is only made ready meanwhile, a little in each frame.
    Ref<const Renderer> Cover;
    // Whether what it hides still lacks pictures.
    bool IsPreparing() const { return isPreparing; }

    // From the back to the front; a name that is missing here counts as "Default".
    std::vector<std::string> SortingLayers = {"Default"};

    // What comes later covers the rest; with the same order the tree decides.
    using Order = std::tuple<std::size_t, int, int>;
    Order OrderOf(const Renderer& renderer) const;

    // Frees the memory of all pictures that the last frame didn't show.
    void ForgetPictures();

    // Called by the loop; only a hidden screen has to be asked.
    void DrawFrame();
    Bitmap TakePicture();
    void SavePicture(const std::filesystem::path& png);

private:
    struct Entry {
        Engine::Renderer* Renderer;
        Stage::Order Order;
        std::size_t Place;  // in the tree
    };

    void WakeUp() { sameFrames = 0; }
    void Draw(bool isOnlyCompared = false);
    bool LooksTheSame();
    void Collect();
    void DrawCamera(const Camera& camera);
    std::size_t LayerIndex(std::string_view name) const;

    Scene& scene;
    Screen& screen;
    std::vector<Entry> entries;  // kept only for their memory
    std::vector<Camera*> cameras;
    bool isPreparing = false;
    std::uint64_t shown = 0;  // the fingerprint of the last frame
    int sameFrames = 0;       // since something has changed, or the user has done anything
};

}  // namespace Engine
