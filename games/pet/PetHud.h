#pragma once

#include <array>
#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/ui/Look.h"
#include "games/pet/Derizoduve_NuboHungerScript.h"
#include "games/pet/PetRoom.h"

namespace App {

// What lies over the rooms of the pet's home: how it is doing and growing, its tokens, and the ways to
// other rooms.
class PetHud final : public Widget {
public:
    Event<> QuitWanted;
    Event<> EditWanted;
    Event<> GiftWanted;
    Event<PetPage> RoomWanted;
    Event<> CoinsTouched;
    Event<> GaugeTouched;

    void ShowRoom(PetPage room);
    void ShowNeeds(const Derizoduve_NuboHungerScript& needs);
    // By the pet's record.
    void ShowCoins();
    void ShowGrowth();
    // An egg has nothing to eat and nothing to wash.
    void EnableRooms(bool isHatched);
    void ShowGift(const std::string& text, bool isReady);

    Box& GetGauge() const { return gauge->GetBox(); }
    Box& GetCoins() const { return coinPill->GetBox(); }
    Box& GetEditButton() const { return edit->GetBox(); }
    Box& GetTab(PetPage room) const { return tabs[static_cast<std::size_t>(room)]->GetBox(); }

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutNeeds();
    void PutGauge();
    void PutTabs();

    Image* coinPill = nullptr;
    Label* coins = nullptr;
    Button* edit = nullptr;
    std::array<Slider*, 3> needs{};
    Image* gauge = nullptr;
    Slider* growth = nullptr;
    Label* brushings = nullptr;
    std::array<Image*, 2> phases{};
    std::array<Button*, 3> tabs{};
    std::array<Image*, 3> chosen{};
    Button* gift = nullptr;
    Label* giftText = nullptr;
    bool isGiftReady = false;
};

// The button at the upper left, which does the same as the phone's back key.
void PutWayBack(const Widget& page, const char* name, const std::function<void()>& leave);

// The pet's tokens on a pill, for whichever page needs them.
Image& PutCoinPill(Ground ground, const Place& at, Label*& count);

}  // namespace App
