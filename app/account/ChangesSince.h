#pragma once

#include <algorithm>
#include <cstddef>
#include <limits>
#include <type_traits>
#include <vector>

#include "app/shell/Namespace.h"

namespace App {

// Brings what a child has reached on this phone together with what the backend knows of it, where
// other phones may have been busy too: what was added here since the backend's last answer goes on
// top. Where no last answer is kept, the higher of each figure counts, as a sum could count a game
// twice.
//
//     const ChangesSince changes(lastAnswer, here, online);
//     changes.Add(&Record::GamesPlayed, &Record::Coins);
//     changes.Raise(&Record::HighScore);
//
// Afterwards the backend's record holds the result. Lists count entry by entry.
template <typename Record>
class ChangesSince {
public:
    // Without a last answer it is null.
    ChangesSince(const Record* last, const Record& here, Record& online) : last(last), here(here), online(online) {}

    // Counts, seconds and coins; these can also become fewer, but not less than none.
    void Add(auto... fields) const { (Visit(fields, Sum), ...); }
    // The best of something, and what happens once: it stays.
    void Raise(auto... fields) const { (Visit(fields, Higher), ...); }
    // Lists of what a child owns, by number or name: everything in either.
    void Unite(auto... fields) const { (UniteLists(online.*fields, here.*fields), ...); }
    // What a child picks and may change again: the choice made here since, else the backend's.
    void Choose(auto... fields) const { (ChooseOne(fields), ...); }

private:
    // Wide enough for whatever the backend may say.
    static constexpr auto Sum = []<typename Number>(Number last, Number here, Number online) {
        constexpr double most = std::numeric_limits<Number>::max();
        return static_cast<Number>(std::clamp(static_cast<double>(online) + here - last, 0.0, most));
    };
    static constexpr auto Higher = [](auto, auto here, auto online) { return std::max(here, online); };

    void Visit(auto field, auto merge) const {
        using Value = std::remove_reference_t<decltype(online.*field)>;
        if constexpr (std::is_arithmetic_v<Value>) {
            online.*field =
                last ? merge(last->*field, here.*field, online.*field) : Higher(Value{}, here.*field, online.*field);
        } else {
            using Entry = typename Value::value_type;
            const auto at = [](const Value& list, std::size_t i) { return i < list.size() ? list[i] : Entry{}; };
            Value merged(std::max((here.*field).size(), (online.*field).size()));
            for (std::size_t i = 0; i < merged.size(); ++i) {
                const Entry ours = at(here.*field, i);
                const Entry theirs = at(online.*field, i);
                merged[i] = last ? merge(at(last->*field, i), ours, theirs) : Higher(Entry{}, ours, theirs);
            }
            online.*field = std::move(merged);
        }
    }

    template <typename Entry>
    static void UniteLists(std::vector<Entry>& online, const std::vector<Entry>& here) {
        for (const Entry& entry : here) {
            if (std::ranges::find(online, entry) == online.end()) online.push_back(entry);
        }
    }

    void ChooseOne(auto field) const {
        if (last == nullptr || here.*field != last->*field) online.*field = here.*field;
    }

    const Record* last;
    const Record& here;
    Record& online;
};

}  // namespace App
