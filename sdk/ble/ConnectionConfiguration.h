#pragma once

#include "engine/core/Time.h"

namespace Molarix::Mobile::SDK {

// The limits of every brush connection.
struct ConnectionConfiguration {
    Engine::Duration ScanningTimeout = std::chrono::seconds(3);
    Engine::Duration ConnectionTimeout = std::chrono::seconds(5);  // of each step, except for finding services
    // A computer takes up to half a minute for a new brush, and begins anew when it is hung up on.
    Engine::Duration ServiceDiscoveryTimeout = std::chrono::seconds(45);
    int ConnectionRetryMax = 2;  // automatic reconnects after a discovery

    // Phones from API level 24 on allow only a few scans in half a minute, so theirs last longer.
    static ConnectionConfiguration For(int androidApi) {
        ConnectionConfiguration configuration;
        if (androidApi >= 24) configuration.ScanningTimeout = std::chrono::seconds(6);
        return configuration;
    }
};

}  // namespace Molarix::Mobile::SDK
