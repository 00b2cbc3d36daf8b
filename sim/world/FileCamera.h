#pragma once

#include <string>

#include "engine/device/FrontCamera.h"

namespace Sim {

// A camera before which somebody holds a picture: any file among the resources' pictures.
class FileCamera final : public Engine::FrontCamera {
public:
    explicit FileCamera(const std::string& picture);
    std::optional<Engine::CameraImage> TakeImage() override { return image; }

private:
    Engine::CameraImage image;
};

}  // namespace Sim
