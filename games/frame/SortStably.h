#pragma once

#include <algorithm>

namespace App {

// Brings a short list in order, and leaves what counts alike as it is. std::stable_sort would do, but
// this library's own uses what the compiler refuses as outdated.
void SortStably(auto& list, auto isBefore) {
    for (auto next = list.begin(); next != list.end(); ++next) {
        std::rotate(std::upper_bound(list.begin(), next, *next, isBefore), next, next + 1);
    }
}

}  // namespace App
