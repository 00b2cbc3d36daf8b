#pragma once

#include <string>

#include "engine/core/Guid.h"

namespace Molarix::Mobile::SDK::Core {

// The key by which the app and the SDK's controllers name one brush. An empty handle names none.
class DeviceHandle {
public:
    DeviceHandle() = default;
    static DeviceHandle New() { return DeviceHandle(Engine::Guid::New()); }

    explicit operator bool() const { return guid != Engine::Guid(); }
    std::string ToString() const { return guid.ToString(); }
    auto operator<=>(const DeviceHandle&) const = default;

private:
    explicit DeviceHandle(const Engine::Guid& guid) : guid(guid) {}

    Engine::Guid guid;
};

}  // namespace Molarix::Mobile::SDK::Core
