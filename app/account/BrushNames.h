#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "app/account/AccountInfo.h"
#include "engine/storage/Setting.h"

namespace App {

// What the family calls its brushes, and which of that the backend has not got yet.
//
// A first name gives way to one from another phone; one that somebody chose counts, also after the app
// was closed. Ids of brushes are the same in any case.
class BrushNames {
public:
    // The account's own list, which the backend's answers replace.
    explicit BrushNames(std::vector<molarixData>& brushes);

    const molarixData* Find(std::string_view id) const;  // the last one counts
    // Gives it a number for a name, and a colour.
    void AddFirst(const std::string& id);

    struct Name {
        std::string Shown;
        std::string Unsent;  // empty: the backend has it
    };
    // Gives back what it was, for the case that the backend refuses the new one.
    Name Change(const std::string& id, const std::string& name);
    void Restore(const std::string& id, const Name& name);

    // Brings the backend's list up to what was named here, where these brushes were known before.
    void AddUnsentTo(const std::vector<molarixData>& known);
    bool HasUnsent() const { return !unsentFirst.empty() || !unsentChosen.Get().empty(); }
    void ForgetSent(const std::vector<molarixData>& stored);

private:
    void SetName(std::string_view id, const std::string& name);
    std::vector<molarixData> GetChosen() const;
    void SetChosen(const std::string& id, const std::string& name);  // empty: there is none

    std::vector<molarixData>& brushes;
    std::set<std::string> unsentFirst;          // by the ids of the brushes in lower case
    Engine::Setting<std::string> unsentChosen;  // brushes as JSON
};

}  // namespace App
