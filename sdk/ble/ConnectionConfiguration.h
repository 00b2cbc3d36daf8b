#pragma once

#include <chrono>

namespace Molarix::Mobile::SDK {

// The limits of every brush connection.
struct ConnectionConfiguration {
    std::chrono::milliseconds ScanningTimeout{3000};
    std::chrono::milliseconds ConnectionTimeout{5000};
    int ConnectionRetryMax = 2;  // automatic reconnects after a discovery

    // Phones from API level 24 on allow only a few scans in half a minute, so theirs last longer.
    static ConnectionConfiguration For(int androidApi) {
        ConnectionConfiguration configuration;
        if (androidApi >= 24) configuration.ScanningTimeout = std::chrono::milliseconds(6000);
        return configuration;
    }
};

}  // namespace Molarix::Mobile::SDK
