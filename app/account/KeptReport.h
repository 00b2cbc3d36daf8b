#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/scene/Reply.h"

namespace App {

// Reads one of the BrushingReports from the backend's answer, and keeps it on this phone. Without an
// answer it is the last one of that kind that this user has seen, marked as fallback data; who has been
// signed out gets none.
//
//     Answer(answer, request, KeptReport<weeklyBrushTimes>({"durations", profile}));
template <typename Report>
class KeptReport {
public:
    // The first word says what it is about, the others of whom or of which time.
    explicit KeptReport(std::initializer_list<std::string_view> kind, bool isKept = true);

    Reply<Report> operator()(const Reply<std::string>& answer) const;

private:
    std::string file;
    bool isKept;
};

}  // namespace App
