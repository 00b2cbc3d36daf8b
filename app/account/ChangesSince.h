#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <limits>
#include <utility>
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
    // Coins, when both phones have got some for the same, or have paid for it (then it is less than 0):
    // that counts once.
    template <typename Part>
    void Add(int Part::* field, int gotTwice) const {
        Visit(field, [gotTwice](const int* last, int here, int online) {
            const int known = last ? *last + gotTwice : 0;
            return Sum(last ? &known : nullptr, here, online);
        });
    }
    // The best of something, and what happens once: it stays.
    void Raise(auto... fields) const { (Visit(fields, Higher), ...); }
    // What a child picks and may change again: the choice made here since, else the backend's.
    void Choose(auto... fields) const { (Visit(fields, Choice), ...); }
    // The same for a list in which so many entries together are one choice.
    template <std::size_t Size, typename Entry, typename Part>
    void ChooseGroups(std::vector<Entry> Part::* field) const {
        using Group = std::array<Entry, Size>;
        const auto at = [field](const Record& record, std::size_t first) {
            Group group{};
            const std::vector<Entry>& list = record.*field;
            for (std::size_t i = first; i < std::min(first + Size, list.size()); ++i) group[i - first] = list[i];
            return group;
        };
        std::vector<Entry> merged;
        for (std::size_t i = 0; i < std::max((here.*field).size(), (online.*field).size()); i += Size) {
            const Group known = last ? at(*last, i) : Group();
            const Group chosen = Choice(last ? &known : nullptr, at(here, i), at(online, i));
            merged.insert(merged.end(), chosen.begin(), chosen.end());
        }
        online.*field = std::move(merged);
    }
    // Lists of what a child owns, by number or name: everything in either.
    void Unite(auto... fields) const { (UniteLists(online.*fields, here.*fields), ...); }

    // For what depends on other fields.
    const Record* GetLast() const { return last; }
    const Record& GetHere() const { return here; }
    Record& GetOnline() const { return online; }

private:
    static constexpr auto Higher = [](const auto* /*last*/, const auto& here, const auto& online) {
        return std::max(here, online);
    };
    // Wide enough for whatever the backend may say.
    static constexpr auto Sum = []<typename Number>(const Number* last, Number here, Number online) {
        constexpr double most = std::numeric_limits<Number>::max();
        if (last == nullptr) return std::max(here, online);
        return static_cast<Number>(std::clamp(static_cast<double>(online) + here - *last, 0.0, most));
    };
    static constexpr auto Choice = []<typename Value>(const Value* last, const Value& here, const Value& online) {
        return (last ? here != *last : online == Value()) ? here : online;
    };

    template <typename Value, typename Part>  // of the record, or what that is based on
    void Visit(Value Part::* field, auto merge) const {
        online.*field = merge(last ? &(last->*field) : nullptr, here.*field, online.*field);
    }
    template <typename Entry, typename Part>
    void Visit(std::vector<Entry> Part::* field, auto merge) const {
        const auto at = [field](const Record& record, std::size_t i) {
            return i < (record.*field).size() ? Entry((record.*field)[i]) : Entry();
        };
        std::vector<Entry> merged(std::max((here.*field).size(), (online.*field).size()));
        for (std::size_t i = 0; i < merged.size(); ++i) {
            const Entry known = last ? at(*last, i) : Entry();
            merged[i] = merge(last ? &known : nullptr, at(here, i), at(online, i));
        }
        online.*field = std::move(merged);
    }

    template <typename Entry>
    static void UniteLists(std::vector<Entry>& online, const std::vector<Entry>& here) {
        for (const Entry& entry : here) {
            if (std::ranges::find(online, entry) == online.end()) online.push_back(entry);
        }
    }

    const Record* last;
    const Record& here;
    Record& online;
};

}  // namespace App
