#pragma once

#include <array>
#include <string_view>

// The products that the app is made for, by what the command line calls them.
struct Edition {
    std::string_view Name;
    const char* Product;
};
inline constexpr std::array Editions{
    Edition{"kids", "Zenda Molarix"},   Edition{"adults", "Molarix Adults"}, Edition{"glimmora", "Glimmora"},
    Edition{"magic", "Glimmora Magic"}, Edition{"sky", "Glimmora Sky"},      Edition{"paint", "Glimmora Paint"},
    Edition{"dance", "Glimmora Dance"},
};
