#pragma once

#include <cstddef>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Ref.h"

namespace Engine {
class Phone;
class TouchArea;
}  // namespace Engine

namespace Sim {

class World;

// Touches everything that can be touched in the app, once on every page, and notes what is wrong.
//
//     Walker walker("/tmp/pages");
//     walker.Walk(world, 500);
//     for (const auto& [fault, way] : walker.Faults()) …
//
// It knows a page by what can be touched on it, and a popup by what it says. It goes on with what is untouched on the
// present page, else on the nearest page that it knows a way to. Forms it sends off as they are first, then filled in.
// Of things that are alike, such as the days of a calendar, two have to do.
class Walker {
public:
    // Where a picture of every page goes; empty: nowhere. In one language a page is looked at more often.
    explicit Walker(std::filesystem::path pictures = {}, bool speaksAllLanguages = false)
        : pictures(std::move(pictures)), speaksAllLanguages(speaksAllLanguages) {}

    // That many touches at most; fewer when it finds no way to anything untouched, or when the app
    // has ended. It may go on in another world. Says how many it were.
    int Walk(World& world, int touches);

    std::size_t PageCount() const { return pages.size(); }
    // What was seen and is still untouched.
    std::vector<std::string> Untouched() const;

    // Each with the touches that led to it.
    const std::map<std::string, std::string>& Faults() const { return faults; }
    // The ways to pages from which nothing leads home, after the numbers of their pictures.
    std::vector<std::string> DeadEnds() const;

private:
    static constexpr std::size_t Nowhere = static_cast<std::size_t>(-1);

    struct Target {
        std::string Name;
        Engine::Ref<Engine::TouchArea> Area;
    };
    using Targets = std::vector<Target>;

    struct Deed {
        std::string Name;
        int Count = 0;
        bool IsUntouched = true;
        std::map<std::size_t, int> Misses = {};  // by the page that it leads to: how often it did not
    };
    struct Page {
        std::string Way;
        std::string Scene;
        bool IsSheet = false;  // a popup or a form
        std::vector<Deed> Deeds = {};
        std::set<std::string> Looks = {};  // all texts, each time that they were others
    };
    // What a thing does, wherever it shows.
    struct Habit {
        int Touches = 0;
        std::size_t Goal = Nowhere;
        int InARow = 0;  // that it has led there
    };
    struct Step {
        std::size_t Deed;
        std::size_t Goal;
    };
    struct Layer {
        Targets Covered;
        std::string Opener;
    };

    // Waits until people can go on.
    static void Settle(World& world);
    static Targets FindTargets();
    static bool IsField(const Target& target);
    static bool IsBelow(const Targets& before, const Targets& now);

    // Gives the number of the present page, which may be new.
    std::size_t Arrive(World& world, const std::string& opener, const std::string& way);
    std::string WhatIsThere() const;
    static std::vector<Deed> DeedsFor(const Targets& targets);
    // Whether there was something new.
    bool Look(World& world, std::size_t page);
    std::size_t Home() const;
    void Learn(std::size_t from, const std::string& name, std::size_t goal);
    bool IsKnown(const Page& page, const std::string& name) const;
    void ForgetMisses();
    Step Choose(std::size_t from) const;
    void Do(World& world, std::string_view deed);
    void Brush(World& world);
    void NoteFaults(const std::string& way);
    void NoteHiddenTexts(World& world, const std::string& way);

    const std::filesystem::path pictures;
    const bool speaksAllLanguages;
    std::vector<Page> pages;
    std::map<std::string, std::size_t> numbers;  // of the pages, by what can be touched
    std::map<std::string, Habit> habits;         // by scene and name
    std::map<std::string, std::string> faults;
    Engine::Ref<Engine::Phone> phone;  // of the present world
    std::string lastWay;
    Targets present;
    std::vector<Layer> layers;  // below the present popup
};

}  // namespace Sim
