/*
 * Explores the app as a graph in which pages are nodes and deeds, such as a tap or Back, lead from
 * one to another. In each round Walk lets Choose pick a deed, Do carries it out, Settle waits,
 * Arrive recognises the page and Look notes its faults. Learn spares deeds whose effect is already
 * clear from elsewhere. Pages, habits and faults last from one Walk to the next, while present and
 * layers describe the current screen and start afresh.
 */
#include "sim/world/Walker.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <optional>
#include <set>
#include <utility>

#include "app/shell/AppScenes.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Localization.h"
#include "app/shell/SplashScreen.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Group.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Sight.h"
#include "engine/ui/Toggle.h"
#include "sim/world/EveryLanguage.h"
#include "sim/world/World.h"

namespace Sim {

using Engine::Canvas;
using Engine::InputField;
using Engine::Rect;
using Engine::TouchArea;
using Engine::Vector2;

namespace {

constexpr std::string_view Back = "(Back)";
constexpr std::string_view BrushTeeth = "(brush)";
constexpr std::string_view FilledIn = " (filled in)";
constexpr std::string_view Field = "(field)";
constexpr std::string_view Unnamed = "?";

constexpr int Enough = 2;  // of things alike, and of vain touches
constexpr int Usual = 4;   // times in a row
// A way is given up once its misses exceed this, so with the eleventh single miss.
constexpr int MostMisses = 10;
constexpr int MostRepeats = 7;
constexpr Duration WholeBrushing = 150s;

// Numbers change from day to day.
std::string WithoutDigits(std::string_view text) {
    // A run of digits becomes one #, so "12:05" and "9:30" both give "#:#". Line breaks become
    // spaces.
    std::string result;
    for (const char letter : text) {
        const bool isDigit = letter >= '0' && letter <= '9';
        if (!isDigit) {
            result += letter == '\n' ? ' ' : letter;
        } else if (!result.ends_with('#')) {
            result += '#';
        }
    }
    return result;
}

// The name identifies a deed on its page and goes into the page's key, so it should stay the same
// between visits. The object's own name comes first, then the first label with text, then the
// first named sprite. A sprite is cut at "-blink", so "owl-blink2" and "owl" are the same thing.
std::string NameOf(const TouchArea& area) {
    const Engine::GameObject& object = area.Object();
    if (!object.Name.empty()) return object.Name;
    if (object.Get<InputField>() != nullptr) return std::string(Field);
    for (const Engine::Label* label : object.GetBelow<Engine::Label>()) {
        if (!label->GetText().empty()) return WithoutDigits(label->GetText());
    }
    for (const Engine::Image* image : object.GetBelow<Engine::Image>()) {
        if (!image->Sprite || image->Sprite->Name.empty()) continue;
        const std::string name = WithoutDigits(image->Sprite->Name);
        return name.substr(0, name.find("-blink"));
    }
    return std::string(Unnamed);
}

// "_Play" looks like a key that was shown instead of its text; "__" is too short and "_ Play" has
// a space.
bool LooksLikeKey(std::string_view text) {
    return text.size() > 2 && text.starts_with('_') && !text.contains(' ');
}

bool IsWaiting(const World& world) {
    const std::string& scene = world.Runtime.Scene.LoadedName();
    return scene.empty() || scene == App::AppScenes::StartName || scene == App::AppScenes::InterimName ||
           App::SplashScreen::IsShown() || App::GameLoaderSplash::IsShown() || App::GlobalUIController::IsLoading() ||
           App::LoadingOverlay::IsShown();
}

// It answers, but not as it will once something else has been done.
bool IsPale(const TouchArea& area) {
    // WhatIsThere marks such an area, so a page whose button is still pale counts as another page
    // than the one where it has become bright.
    const auto* group = area.Object().Get<Engine::Group>();
    return group != nullptr && group->Alpha < 0.5f;
}

// Every page has it; which one it is depends on whether the brush is near.
bool ShowsBrush(std::string_view name) {
    return name.starts_with("ConnectButton_") || name.starts_with("DisConnButton_");
}

// Where a finger reaches it and nothing that lies on it.
std::optional<Vector2> FindPoint(const TouchArea& area) {
    // The middle is tried first, then points near the four edges, for an area that is partly
    // covered or scrolled away. A point counts if the object hit there belongs to this very area,
    // so a popup lying over it rules the point out.
    const Rect box = area.GetBox().Area();
    for (const Vector2 share :
         {Vector2(0.5f, 0.5f), Vector2(0.1f, 0.5f), Vector2(0.9f, 0.5f), Vector2(0.5f, 0.05f), Vector2(0.5f, 0.95f)}) {
        const Vector2 point = area.GetBox().ToScreen(box.Position + box.Size * share);
        const Engine::GameObject* touched = Engine::Input::Current().ObjectAt(point);
        if (touched != nullptr && touched->GetAbove<TouchArea>() == &area) return point;
    }
    return std::nullopt;
}

// Drags the list that it is in until it shows.
std::optional<Vector2> BringIntoView(World& world, const Engine::Ref<TouchArea>& area) {
    // The area may vanish while the list moves, so the reference is checked before each try.
    // Without a mask above it there is nothing to drag, and the search ends.
    for (int tries = 0; tries < 30 && area; ++tries) {
        if (const auto point = FindPoint(*area)) return point;
        const Engine::GameObject* parent = area->Object().Parent();
        const auto* window = parent != nullptr ? parent->GetAbove<Engine::Mask>() : nullptr;
        if (window == nullptr) break;
        const Rect shown = window->GetBox().AreaOnScreen();
        const Vector2 middle = shown.Center();
        const Vector2 most = shown.Size * 0.4f;
        // Drags along one axis, the one on which the target is further off in relation to the
        // window, and by at most 40% of the window. In a list 1000 high with the target 900 below
        // the middle, the way is -900, cut to -400, and the finger goes from 200 below the middle
        // to 200 above it. So it stays inside the window.
        Vector2 way = middle - area->GetBox().AreaOnScreen().Center();
        (std::abs(way.X) / most.X > std::abs(way.Y) / most.Y ? way.Y : way.X) = 0;
        way = {std::clamp(way.X, -most.X, most.X), std::clamp(way.Y, -most.Y, most.Y)};
        world.Visitor.DragFrom(middle - way * 0.5f, way);
        world.Wait(500ms);
    }
    return std::nullopt;
}

// Tells whether the area could be reached, so that Do types only after a field has really been
// tapped.
bool Tap(World& world, const Engine::Ref<TouchArea>& area) {
    const auto point = BringIntoView(world, area);
    if (point) world.Visitor.TapAt(*point);
    return point.has_value();
}

std::string_view AnswerFor(InputField::Kind kind) {
    switch (kind) {
        case InputField::Kind::Email:
            return "ada@example.org";
        case InputField::Kind::Number:
            return "1985";
        case InputField::Kind::Hidden:
            return "Secret-77";
        case InputField::Kind::Text:
            break;
    }
    return "Ada";
}

}  // namespace

// Waits until the app has loaded and shows something to touch. The condition has to hold again 300
// ms later, as one curtain may give way to another; if it doesn't, the next round begins. After
// ten rounds it goes on regardless, and Look then notes a page that leaves nothing to touch.
void Walker::Settle(World& world) {
    constexpr int LongestWay = 10;  // through curtains and the like
    const auto canGoOn = [&world] { return !IsWaiting(world) && !FindTargets().empty(); };
    world.Wait(600ms);
    for (int i = 0; i < LongestWay; ++i) {
        world.Runtime.Loop.RunUntil([&] { return !IsWaiting(world); }, 1min);
        world.Runtime.Loop.RunUntil(canGoOn, 10s);
        world.Wait(300ms);
        if (canGoOn()) break;
    }
}

int Walker::Walk(World& world, int touches) {
    std::vector<std::string> warnings;
    // The sink writes into a local vector, which is why it is taken away again before the function
    // returns.
    Engine::SetLogSink([&](Engine::LogLevel level, std::string_view text) {
        if (level >= Engine::LogLevel::Warning) warnings.emplace_back(text);
    });
    const App::ELanguage language = App::Localization::Instance()->GetLanguage();
    present.clear();
    layers.clear();
    // A walk on the same phone keeps its counts of misses; on another one, lost ways get a new
    // chance.
    if (std::exchange(phone, world.Runtime.Phone) != &world.Runtime.Phone) ForgetMisses();

    Settle(world);
    std::size_t page = Arrive(world, "", lastWay);
    Look(world, page);
    int count = 0;
    for (; count < touches && !world.HasEnded(); ++count) {
        const Step step = Choose(page);
        if (step.Deed == Nowhere) break;
        const std::string deed = pages[page].Deeds[step.Deed].Name;
        // The way is remembered in lastWay too, since Brush notes faults while the deed is still
        // going on, and the next Walk starts from it.
        const std::string way = lastWay = pages[page].Way + " > " + deed;
        Deed& done = pages[page].Deeds[step.Deed];
        ++done.Count;
        done.IsUntouched = false;
        Do(world, deed);
        Settle(world);
        // The deed may have changed the language. Names often come from labels, so known pages
        // would look new in another one.
        if (!world.HasEnded()) App::Localization::Instance()->SwitchLanguage(language);
        // Each warning is kept with the way on which it first came up.
        for (const std::string& warning : std::exchange(warnings, {})) faults.try_emplace(warning, way);
        if (world.HasEnded()) continue;

        const std::size_t next = Arrive(world, fmt::format("{} > {}", page, deed), way);
        const bool isNews = Look(world, next);
        // Looked up anew, because Arrive may have added deeds to this very page, which can move
        // them and leave the earlier reference dangling. A deed that stays on its page but shows
        // something new remains untouched until its seventh time. If the step was meant to reach
        // another page, staying costs one miss and landing elsewhere five, so a way is lost after
        // eleven of the former or three of the latter.
        Deed& known = pages[page].Deeds[step.Deed];
        // The next step of a manual, the next month.
        known.IsUntouched = isNews && next == page && known.Count < MostRepeats;
        // A manual has to be turned to its end first.
        if (step.Goal != Nowhere && next != step.Goal) known.Misses[step.Goal] += next == page ? 1 : MostMisses / 2;
        // Arriving clears the misses, and for a page not reached by this deed before it also makes
        // the entry that Choose follows.
        known.Misses[next] = 0;
        // Habits count a deed once for each page, at its first touch there, so repeating it in one
        // place proves nothing.
        if (known.Count == 1) Learn(page, deed, next);
        page = next;
    }
    Engine::SetLogSink({});
    return count;
}

// A colour of many shows on many pages of a scene: on two of them it has to do what it does. What leads to the same
// page from anywhere, such as a tab, need not be tried everywhere. But what a popup or a form does depends on where it
// came from, and every page has to know the way back.
void Walker::Learn(std::size_t from, const std::string& name, std::size_t goal) {
    const std::string& scene = pages[from].Scene;
    Habit& habit = habits[scene + name];
    ++habit.Touches;
    const bool isVain = goal == from;  // it may do something another time
    // A tab that leads to page 3 from four pages brings InARow to 4, which is Usual; one that
    // leads elsewhere sets it back to 1. Touches without effect and those on sheets neither count
    // nor break the row.
    if (!isVain && !pages[from].IsSheet) habit.InARow = std::exchange(habit.Goal, goal) == goal ? habit.InARow + 1 : 1;
    for (Page& page : pages) {
        if (page.Scene != scene || !IsKnown(page, name)) continue;
        for (Deed& deed : page.Deeds) deed.IsUntouched &= deed.Name != name;
    }
}

// Asked by Learn for pages already seen and by Arrive for deeds just found. A name with a digit,
// such as "Tile7", counts as one of many and is known after two touches in its scene. "Shop" has
// none, so it needs four in a row to the same goal, and even then it is tried on every sheet. Back
// and brushing are never taken as known.
bool Walker::IsKnown(const Page& page, const std::string& name) const {
    const auto habit = habits.find(page.Scene + name);
    if (habit == habits.end() || name == Back || name == BrushTeeth) return false;
    const bool isOneOfMany = WithoutDigits(name) != name;
    return (isOneOfMany && habit->second.Touches >= Enough) || (!page.IsSheet && habit->second.InARow >= Usual);
}

// In another world, ways that were lost may be open again: one try will tell.
void Walker::ForgetMisses() {
    for (Page& page : pages) {
        for (Deed& deed : page.Deeds) {
            // A lost way with 15 misses goes down to 10, which Choose still accepts, and the next
            // miss loses it again. All others start from 0.
            for (auto& way : deed.Misses) way.second = way.second > MostMisses ? MostMisses : 0;
        }
    }
}

Walker::Targets Walker::FindTargets() {
    Targets targets;
    std::map<std::string, int> alike;
    // Takes what listens to clicks and can be used now. Of things with the same name two are kept,
    // the second as "Day (2)", so a long list doesn't swamp the page with deeds. Fields and
    // unnamed things are all kept, as their names don't show that they are alike.
    const auto add = [&](TouchArea& area) {
        if (area.Clicked.IsEmpty() || !area.CanBeUsed()) return;
        std::string name = NameOf(area);
        const int number = ++alike[name];
        if (number > Enough && name != Unnamed && name != Field) return;
        if (number > 1) name += fmt::format(" ({})", number);
        targets.push_back({std::move(name), area});
    };
    for (const Engine::SeenObject& thing : Engine::LookAt()) {
        if (thing.IsInMask) continue;
        // A mask is asked for everything active below it, including what is scrolled out of sight,
        // which Tap can drag into view. That is why things seen inside a mask were skipped above:
        // they would be added twice.
        if (thing.Object->Get<Engine::Mask>() != nullptr) {
            thing.Object->ForEachActive<TouchArea>(add);
        } else {
            thing.Object->ForEachOwn<TouchArea>(add);
        }
    }
    return targets;
}

bool Walker::IsField(const Target& target) {
    return dynamic_cast<InputField*>(target.Area.Get()) != nullptr;
}

// Whether what was there before is still there, but out of reach.
bool Walker::IsBelow(const Targets& before, const Targets& now) {
    const auto isReachable = [&](const Target& target) {
        return std::ranges::any_of(now, [&](const Target& other) { return other.Area == target.Area; });
    };
    // Something from before must still exist and be enabled, and nothing of it may be reachable.
    // When a scene is replaced its areas are gone, so that doesn't pass for a popup.
    return std::ranges::any_of(before, [](const Target& target) { return target.Area && target.Area->IsEnabled(); }) &&
           std::ranges::none_of(before, isReachable);
}

// Keeps layers as a stack of what popups cover. Layers whose covered things can be reached again
// are dropped first; then, if the last targets are now covered, they are pushed together with the
// deed that opened the popup. WhatIsThere and isSheet depend on the stack, so it has to be up to
// date before the key is made.
std::size_t Walker::Arrive(World& world, const std::string& opener, const std::string& way) {
    const Targets before = std::exchange(present, FindTargets());
    while (!layers.empty() && !IsBelow(layers.back().Covered, present)) layers.pop_back();
    if (IsBelow(before, present)) layers.push_back({before, opener});

    const std::string& scene = world.Runtime.Scene.LoadedName();
    const std::string key = scene + WhatIsThere();
    // The number for a new key is the size of pages, so the page must be added before anything
    // else is.
    const auto [known, isNew] = numbers.try_emplace(key, pages.size());
    const bool isSheet = !layers.empty() || std::ranges::any_of(present, IsField);
    if (isNew) pages.push_back({way, scene, isSheet});
    std::vector<Deed>& deeds = pages[known->second].Deeds;
    // A known page may show more than last time; new deeds join the old ones, whose counts stay.
    for (Deed& deed : DeedsFor(present)) {
        if (std::ranges::find(deeds, deed.Name, &Deed::Name) != deeds.end()) continue;
        deed.IsUntouched = !IsKnown(pages[known->second], deed.Name);
        deeds.push_back(std::move(deed));
    }
    if (isNew && world.Sdk.IsInGameplay()) deeds.emplace_back(std::string(BrushTeeth));
    return known->second;
}

// On a page that is what can be touched, which stays when texts change. Popups go by what they say.
// The question for the year of birth leads on to wherever it was asked.
std::string Walker::WhatIsThere() const {
    // A set, so neither the order of things nor their number changes the key: "Day" and "Day (2)"
    // are both "Day".
    std::set<std::string> names;
    bool asksForYear = false;
    for (const Target& target : present) {
        if (ShowsBrush(target.Name)) continue;
        names.insert(target.Name.substr(0, target.Name.find(" (")) + (IsPale(*target.Area) ? " (pale)" : ""));
        const auto* field = dynamic_cast<InputField*>(target.Area.Get());
        asksForYear |= field != nullptr && field->GetKind() == InputField::Kind::Number;
    }
    // A number field counts as the question for the year when it is the single field there. In a
    // popup the opener then becomes part of the key, so each place that asks has a page of its
    // own.
    asksForYear &= std::ranges::count_if(present, IsField) == 1;
    const bool isPopup = !layers.empty() && std::ranges::none_of(present, IsField);
    std::string all = asksForYear && !layers.empty() ? layers.back().Opener : "";
    if (isPopup) {
        const std::vector<std::string> texts = Engine::Visitor().Texts();
        // The longest text tells popups with the same buttons apart. Digits are left out, so "You
        // have 3 stars" and "You have 12 stars" are one page.
        const auto longest = std::ranges::max_element(texts, {}, &std::string::size);
        if (longest != texts.end()) names.insert(WithoutDigits(*longest));
    }
    for (const std::string& name : names) all += "\n" + name;
    return all;
}

std::vector<Walker::Deed> Walker::DeedsFor(const Targets& targets) {
    std::vector<Deed> deeds;
    // A form with a field, a toggle Agree and a button OK gives "Agree", "OK", "OK (filled in)"
    // and "(Back)". Choose takes the first untouched one, so OK is tried before Walker fills in
    // the form, and Back comes last. Back is there for every page, so no list of deeds is empty.
    const bool isForm = std::ranges::any_of(targets, IsField);
    for (const bool isFilledIn : {false, true}) {
        for (const Target& target : targets) {
            if (IsField(target) || (isFilledIn && dynamic_cast<Engine::Toggle*>(target.Area.Get()) != nullptr))
                continue;
            if (!isFilledIn || isForm) deeds.emplace_back(target.Name + std::string(isFilledIn ? FilledIn : ""));
        }
    }
    deeds.emplace_back(std::string(Back));
    return deeds;
}

// A whole round, with a look at what it says to a child that forgets its brush, or hurries.
void Walker::Brush(World& world) {
    Hand& hand = world.Brush().Hand();
    // Fifteen steps of ten seconds: proper brushing at first, a pause from 20 s, brushing too fast
    // from 30 s, and proper brushing again from 40 s to the end.
    for (Duration passed{}; passed < WholeBrushing; passed += 10s) {
        if (passed == 20s) hand.Stop();
        if (passed == 30s) hand.Stop().Brush(Direction::Up, 10s, {.Speed = Speed::VeryFast});
        if (passed == 0s || passed == 40s) hand.Stop().SwitchOn().BrushTeeth();
        world.Wait(10s);
        NoteFaults(lastWay);
        NoteHiddenTexts(world, lastWay);
    }
}

void Walker::NoteFaults(const std::string& way) {
    const bool isGame = App::IsMiniGame(App::AppSystem::GetCurrentState());
    for (const std::string& fault : Engine::FindFaults()) {
        // Much of what moves in a game comes from beyond the screen.
        if (!isGame || !fault.contains("cut off")) faults.try_emplace(WithoutDigits(fault), way);
    }
}

void Walker::NoteHiddenTexts(World& world, const std::string& way) {
    // What counts is the second look, a second later; what has become visible by then isn't noted.
    if (Engine::FindHiddenTexts().empty()) return;
    world.Wait(1s);  // an alert may just be on its way
    for (const std::string& fault : Engine::FindHiddenTexts()) faults.try_emplace(WithoutDigits(fault), way);
}

// Notes the faults of the page and tells whether its texts, apart from digits, are new for it.
// Walk takes such news as a reason to repeat a deed. Hidden texts, other languages and pictures
// cost more, so they are left for new looks.
bool Walker::Look(World& world, std::size_t number) {
    Page& page = pages[number];
    NoteFaults(page.Way);
    if (present.empty()) faults.try_emplace(fmt::format("Page {:03} leaves nothing to touch", number), page.Way);
    std::string all;
    for (const std::string& text : world.Visitor.Texts()) {
        if (LooksLikeKey(text)) faults.try_emplace("There is no text for " + text, page.Way);
        all += WithoutDigits(text) + "\n";
    }
    if (!page.Looks.insert(all).second) return false;
    NoteHiddenTexts(world, page.Way);
    const bool isGame = App::IsMiniGame(App::AppSystem::GetCurrentState());
    if (speaksAllLanguages && !isGame) {
        for (const std::string& fault : FaultsInEveryLanguage()) {
            const std::string text = WithoutDigits(fault);
            // A fault "xx: text" is skipped if "text" has already been noted without a language,
            // so it isn't listed once more for each one.
            const bool isKnown = faults.contains(text.substr(text.find(": ") + 2));  // without the language
            if (!isKnown) faults.try_emplace(text, page.Way);
        }
    }
    if (!pictures.empty()) {
        // The look is already counted, so "004-02" is the second look of page 4.
        world.SavePicture(
            pictures / fmt::format("{:03}-{:02} {}.png", number, page.Looks.size(), world.Runtime.Scene.LoadedName()));
    }
    return true;
}

Walker::Step Walker::Choose(std::size_t from) const {
    const auto findUntouched = [this](std::size_t page) {
        const auto& deeds = pages[page].Deeds;
        const auto found = std::ranges::find(deeds, true, &Deed::IsUntouched);
        return found != deeds.end() ? static_cast<std::size_t>(found - deeds.begin()) : Nowhere;
    };
    // Without a goal, Walk won't count a miss wherever this deed leads.
    if (const std::size_t deed = findUntouched(from); deed != Nowhere) return {deed, Nowhere};

    // The first step of the shortest way to each page.
    std::map<std::size_t, Step> steps{{from, {Nowhere, Nowhere}}};
    // Searches breadth first, leaving out lost ways. Each page found inherits the first step of
    // the page before it, so the goal returned is the next page on the way, not the one with the
    // untouched deed. Walk can thus check every single step, and chooses anew after each.
    for (std::deque<std::size_t> open{from}; !open.empty(); open.pop_front()) {
        const std::size_t page = open.front();
        if (findUntouched(page) != Nowhere) return steps[page];
        for (std::size_t i = 0; i < pages[page].Deeds.size(); ++i) {
            for (const auto& [next, misses] : pages[page].Deeds[i].Misses) {
                if (misses > MostMisses || steps.contains(next)) continue;
                steps[next] = page == from ? Step{i, next} : steps[page];
                open.push_back(next);
            }
        }
    }
    // What has led nowhere may do so by now.
    const auto& deeds = pages[from].Deeds;
    // No untouched deed can be reached. If there are some elsewhere, the least used deed here is
    // repeated until each has been done three times; then, or if nothing is left anywhere, the
    // walk ends.
    const auto rarest = std::ranges::min_element(deeds, {}, &Deed::Count);
    if (Untouched().empty() || rarest->Count > Enough) return {Nowhere, Nowhere};
    return {static_cast<std::size_t>(rarest - deeds.begin()), Nowhere};
}

void Walker::Do(World& world, std::string_view deed) {
    if (deed == Back) return world.Visitor.Press(Engine::KeyCode::Back);
    if (deed == BrushTeeth) return Brush(world);
    if (deed.ends_with(FilledIn)) {
        deed.remove_suffix(FilledIn.size());
        // Fills empty fields and turns on toggles that are off, leaving the rest as it is. The
        // button itself is tapped after that, under its name without the suffix.
        for (const Target& target : present) {
            const auto* field = dynamic_cast<InputField*>(target.Area.Get());
            const auto* box = dynamic_cast<Engine::Toggle*>(target.Area.Get());
            if (field != nullptr && field->GetText().empty() && Tap(world, target.Area)) {
                world.Visitor.Type(std::string(AnswerFor(field->GetKind())));
            } else if (box != nullptr && !box->IsOn()) {
                Tap(world, target.Area);
            }
        }
    }
    const auto target = std::ranges::find(present, deed, &Target::Name);
    if (target != present.end()) Tap(world, target->Area);
}

std::vector<std::string> Walker::Untouched() const {
    std::vector<std::string> ways;
    for (const Page& page : pages) {
        for (const Deed& deed : page.Deeds) {
            if (deed.IsUntouched) ways.push_back(page.Way + " > " + deed.Name);
        }
    }
    return ways;
}

// The page to which most ways lead; the first one may show only once.
std::size_t Walker::Home() const {
    // Every entry in Misses counts as a way, even a lost one. If two pages have equally many, the
    // one found earlier wins.
    std::vector<int> ways(pages.size());
    for (const Page& page : pages) {
        for (const Deed& deed : page.Deeds) {
            for (const auto& way : deed.Misses) ++ways[way.first];
        }
    }
    return static_cast<std::size_t>(std::ranges::max_element(ways) - ways.begin());
}

std::vector<std::string> Walker::DeadEnds() const {
    // Spreads backwards from Home: a page is good if one of its deeds leads to a good page or is
    // still untouched, as that one may yet lead back. If page 1 leads to 2 and 2 to Home, the
    // first pass may add only 2, so passes go on until one adds nothing. What remains are the dead
    // ends.
    std::set<std::size_t> good{Home()};
    for (bool isGrowing = true; isGrowing;) {
        isGrowing = false;
        for (std::size_t i = 0; i < pages.size(); ++i) {
            const bool leadsBack = std::ranges::any_of(pages[i].Deeds, [&](const Deed& deed) {
                return deed.IsUntouched ||
                       std::ranges::any_of(deed.Misses, [&](const auto& way) { return good.contains(way.first); });
            });
            if (leadsBack && good.insert(i).second) isGrowing = true;
        }
    }
    std::vector<std::string> ways;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        if (!good.contains(i)) ways.push_back(fmt::format("{:03}{}", i, pages[i].Way));
    }
    return ways;
}

}  // namespace Sim
