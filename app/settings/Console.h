#pragma once

#include <deque>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Log.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"

namespace App {

// A window with the newest lines of the log, for testers. It stays over all pages, which can be used as ever,
// and is moved by its title.
class Console final : public SingleInstance<Console> {
public:
    // Begins to record the log if need be.
    static void Show(Scene& scene, bool show);

    void OnFrame() override;

private:
    struct Entry {
        LogLevel Level;
        std::string Text;
    };

    void OnFirstCreated() override;
    void Take(LogLevel level, const std::string& text);
    void ShowEntries();

    std::deque<Entry> entries;
    std::vector<Label*> rows;  // the newest one last
    bool collapses = false;    // hides what repeats the line before
    bool hasChanged = false;
};

}  // namespace App
