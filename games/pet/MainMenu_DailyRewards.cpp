/*
 * Shows the week's presents, lets the child claim today's and unwraps it on a second page. OnStart
 * takes the list from the pet's data or from the backend and keeps it in datasaved, from which
 * both pages are built. A claim runs from ClaimReward through Claim to ClaimRewardResponse, which
 * brings datasaved up to date before it opens a page. hasClaimed and isInDoubt are kept until
 * ClosePage, which in the pet game has the pet's record read again if either is set.
 */
#include "games/pet/MainMenu_DailyRewards.h"

#include <fmt/format.h>

#include "app/account/MolarixAPIHandler.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/SoundManager.h"
#include "app/shell/UIAnimator.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"
#include "games/pet/Derizoduve_ItemLibrary.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/PetEvolutionPage.h"

namespace App {

namespace {

constexpr int DaysOfWeek = 7;
constexpr std::string_view Tokens = "nubo_tokens";

Sprite PictureOf(const DerizoduveGetRewardList::rewardItem& gift) {
    if (gift.name == Tokens) return GetPicture("icons/token");
    // Read here and not taken from Derizoduve_PlayerData, which need not exist while this page is
    // open. A gift that the library does not know is drawn as a wrapped present.
    const Derizoduve_ItemLibrary library = Derizoduve_ItemLibrary::Read();
    const Derizoduve_itemDetails* item = library.Find(gift.name);
    return GetPicture(item != nullptr ? item->picture : "rewards/present-0");
}

Wording NameOf(const DerizoduveGetRewardList::rewardItem& gift) {
    if (gift.name == Tokens) return Key(gift.amount > 1 ? "_NUBOTOKENS" : "_NUBOTOKEN");
    const std::string key = "_Derizoduve_Item_" + gift.name;
    // Getting the key itself back means that there is no text for it; the gift's plain name is
    // shown then.
    return Vocabulary::Current().Find(key) == key ? Wording(gift.name) : Key(key);
}

// The first gift speaks for the whole day. A day without gifts counts as not claimed.
bool IsClaimed(const std::vector<DerizoduveGetRewardList::rewardItem>& gifts) {
    return !gifts.empty() && gifts.front().claimed;
}

std::string TimeToMidnight() {
    const auto now = Loop::Current().LocalNow().Wall();
    const auto midnight = std::chrono::floor<std::chrono::days>(now) + std::chrono::days(1);
    // Rounded down to whole minutes: at 21:45:30 the page says 02:14.
    const auto left = std::chrono::floor<std::chrono::minutes>(midnight - now);
    return fmt::format("{:02}:{:02}", left / 1h, left / 1min % 60);
}

}  // namespace

void MainMenu_DailyRewards::OnStart() {
    const Derizoduve_PlayerData* player = Derizoduve_PlayerData::Instance();
    // Only the pet game can do without the request, and only with a list read today; the main menu
    // asks the backend.
    if (home == Home::PetGame && player != nullptr && player->AreRewardsOfToday()) {
        datasaved = player->GetRewards();
        return ShowFirstPage();
    }
    MolarixAPIHandler::Instance()->RetrieveDerizoduveRewardData(
        Receiver(this, &MainMenu_DailyRewards::RetrieveRewardStateResponse));
}

void MainMenu_DailyRewards::RetrieveRewardStateResponse(const Reply<DerizoduveGetRewardList>& reply) {
    if (reply.Value()) {
        datasaved = *reply.Value();
        // Handed on so that the pet game, opened again on the same day, finds a fresh list and
        // needs no request.
        if (auto* player = Derizoduve_PlayerData::Instance()) player->Take(datasaved);
        // In the main menu a day already claimed closes before a page is seen; in the pet game the
        // page still opens, with the countdown.
        if (IsTodayClaimed() && home == Home::MainMenu) return Closed.Raise();
        ShowFirstPage();
    } else if (home == Home::PetGame) {
        GlobalUIController::ShowServerFailedResponseError("MXK_PLN_E-");
    } else {
        Closed.Raise();  // what comes after the gift may do without the internet
    }
}

const MainMenu_DailyRewards::Gifts* MainMenu_DailyRewards::Today() const {
    // Days count from one, so day 3 is index 2. A day of zero turns into a huge index here, fails
    // the comparison below and gives no gifts.
    const auto day = static_cast<std::size_t>(datasaved.current_day - 1);
    return day < datasaved.collected_rewards.size() ? &datasaved.collected_rewards[day] : nullptr;
}

bool MainMenu_DailyRewards::IsTodayClaimed() const {
    return Today() != nullptr && IsClaimed(*Today());
}

Image& MainMenu_DailyRewards::OpenPage(std::string_view title) {
    // There is one page at a time. Whatever was put on the former one goes with it, so references
    // into it must not be used after this call.
    if (page) page->Destroy();
    const PopupPanel popup = PutPopupPanel(*this, {PopupWidth(GetBox()), 1060});
    page = popup.Ground.Object();
    page->Add<BackKey>().Pressed.Add(this, &MainMenu_DailyRewards::ClosePage);
    popup.Panel.Put<Label>(Along(Anchor::Top, 90, 40), Key(std::string(title)), Texts::Heading).FitBetween(28, 50);
    // Its feet on the edge, and beside the egg on the pet's gauge, which stays in sight.
    const Place onTop{Anchor::Top, Anchor::Top, Anchor::Bottom, {-124, -26}, {200, 184}};
    Image& nubo = PutNubo(popup.Panel, onTop, "cheering");
    UIAnimator::Bounce(nubo.GetBox(), {0, 1}, 2, 8);
    return popup.Panel;
}

void MainMenu_DailyRewards::ShowFirstPage() {
    Image& panel = OpenPage("_Derizoduve_DailyReward_Header");
    Button& close = PutIconButton(panel, At(Anchor::TopRight, {20, 20}, {100, 100}), Shapes::Of(Shapes::Icon::Cross));
    close.Object().Name = "Close";
    close.Clicked.Add(this, &MainMenu_DailyRewards::ClosePressed);

    constexpr int columns = 4;
    constexpr float gap = 14;
    constexpr float height = 330;
    // A panel 1000 wide gives boxes of 224.5: 60 go to the margins and 42 to the three gaps.
    const float width = (panel.GetBox().GetSize().X - 60 - gap * (columns - 1)) / columns;
    // At most a week is shown, and never more days than the list has, so PutDayBox can index
    // without a check.
    const int count = std::min(DaysOfWeek, static_cast<int>(datasaved.collected_rewards.size()));
    SameSize titles;
    for (int day = 0; day < count; ++day) {
        const int row = day / columns;
        const int inRow = row == 0 ? columns : DaysOfWeek - columns;
        // Centres each row: the four boxes above stand at -1.5, -0.5, 0.5 and 1.5 steps from the
        // middle, the three below at -1, 0 and 1.
        const float left = (static_cast<float>(day % columns) - static_cast<float>(inRow - 1) / 2) * (width + gap);
        Image& box =
            PutPanel(panel, At(Anchor::Top, {left, -150 - static_cast<float>(row) * (height + gap)}, {width, height}));
        PutDayBox(box.GetBox(), day, titles);
    }
    PutClaimButton(panel);
}

void MainMenu_DailyRewards::PutDayBox(Box& box, int day, SameSize& titles) {
    using namespace CorporateColors::ZendaRebrandColours;
    const Gifts& gifts = datasaved.collected_rewards[static_cast<std::size_t>(day)];
    const int today = datasaved.current_day - 1;
    // The week that the streak is in: a streak of 10 gives 8, so the boxes are numbered 8 to 14. A
    // streak of 0 or 1 begins at day 1.
    const int firstOfWeek = std::max(datasaved.current_streak - 1, 0) / DaysOfWeek * DaysOfWeek + 1;
    const Color color = day == DaysOfWeek - 1 ? orange : day <= today ? green : pink;
    Image& header = box.Put<Image>(Along(Anchor::Top, 70), Shapes::Rounded(34), color);
    const Wording title = day == today + 1 ? Key("_Derizoduve_DailyReward_NextDayHeader")
                                           : Key("_Derizoduve_Day").With("%#DAY#%", std::to_string(day + firstOfWeek));
    titles.Fit(header.Put<Label>(Fill(8), title, Texts::Centered), 28, 34);

    // Coming days stay wrapped, and so do past ones that were not claimed. Empty days leave here
    // as well, so the division below has at least one gift.
    if (day > today || !IsClaimed(gifts)) {
        box.Put<Image>(Fill({.Left = 24, .Bottom = 24, .Right = 24, .Top = 90}), GetPicture("rewards/present-0"))
            .KeepsAspect = true;
        return;
    }
    const float share = 1 / static_cast<float>(gifts.size());
    for (std::size_t i = 0; i < gifts.size(); ++i) {
        // Gifts are stacked from the top: of two, the first fills the upper half and the second
        // the lower.
        const float top = 1 - static_cast<float>(i) * share;
        Box& place = box.Put<Box>(Fill({.Left = 16, .Bottom = 16, .Right = 16, .Top = 80}))
                         .Put<Box>(Part({{0, top - share}, {1, share}}, 4));
        place.Put<Image>(Fill(), PictureOf(gifts[i])).KeepsAspect = true;
        if (gifts[i].name == Tokens) {
            place.Put<Image>(At(Anchor::BottomLeft, {-8, -6}, {72, 56}), Shapes::Rounded(28), Palette::Sun)
                .Put<Label>(Fill(6), fmt::format("x{}", gifts[i].amount), Texts::Centered)
                .FitBetween(28, 30);
        }
    }
    box.Put<Image>(At(Anchor::BottomRight, {8, -8}, {64, 64}), GetPicture("icons/check"));
}

void MainMenu_DailyRewards::PutClaimButton(Image& panel) {
    Button& claim = PutButton(panel, At(Anchor::Bottom, {0, 40}, {460, 120}), Key("_Derizoduve_ClaimButton"));
    // Dead when the list has no entry for today, so a claim cannot start without one.
    claim.IsInteractable = Today() != nullptr && !IsTodayClaimed();
    claim.Clicked.Add(this, &MainMenu_DailyRewards::ClaimReward);
    if (!IsTodayClaimed()) return;
    // The time is worked out once, when the page is built, and does not run on while it is open.
    panel
        .Put<Label>(At(Anchor::Bottom, {0, 165}, {panel.GetBox().GetSize().X - 80, 50}),
                    Key("_Derizoduve_DailyReward_NextDayCountdown").With("%#TIME#%", TimeToMidnight()), Texts::Centered)
        .FitBetween(28, 38);
}

void MainMenu_DailyRewards::ClaimReward() {
    GlobalSoundManager::PlayButtonSound(true);
    // Goes up before the wait for the balance; TellFailure or ClaimRewardResponse takes it down
    // again.
    LoadingOverlay::Show();
    StartRoutine(Claim());
}

// The present may hold tokens.
Task<> MainMenu_DailyRewards::Claim() {
    // Nothing has been sent at this point, so a failure here leaves isInDoubt as it was.
    if (!co_await RewardPost::Instance()->WaitForBalance()) co_return TellFailure();
    hold.emplace();
    MolarixAPIHandler::Instance()->SendNewDerizoduveRewardData(
        Receiver(this, &MainMenu_DailyRewards::ClaimRewardResponse));
}

void MainMenu_DailyRewards::ClaimRewardResponse(const Reply<std::optional<DerizoduveGetRewardList>>& reply) {
    // Let go first, whatever the reply says, so that no way out of here keeps it.
    hold.reset();
    if (reply.Value() == nullptr) {
        // Once a claim may have gone through without an answer, the doubt stays, also when a later
        // try fails for certain.
        isInDoubt = isInDoubt || !IsUndone(reply.Failure());
        return TellFailure();
    }
    LoadingOverlay::Hide();
    hasClaimed = true;
    const auto& list = *reply.Value();
    // A reply without a list means that today was claimed before; the gifts are then marked here
    // by hand.
    if (list) {
        datasaved = *list;
    } else if (Today() != nullptr) {
        for (auto& gift : datasaved.collected_rewards[static_cast<std::size_t>(datasaved.current_day - 1)]) {
            gift.claimed = true;
        }
    }
    if (auto* player = Derizoduve_PlayerData::Instance()) player->Take(datasaved);
    // After a lost answer, a second try may hear that today is already claimed. That was most
    // likely the first try, so the present is unwrapped; without such a doubt the child sees the
    // week and an alert.
    if (list || isInDoubt) return ShowSecondPage();
    ShowFirstPage();
    GlobalUIController::ShowTextAlert(Key("_Derizoduve_DailyReward_Alert_AlreadyClaimed"));
}

// The button is there for another try.
void MainMenu_DailyRewards::TellFailure() {
    LoadingOverlay::Hide();
    GlobalUIController::ShowTextAlert(Key("_Derizoduve_DailyReward_NoAnswer"));
}

void MainMenu_DailyRewards::ShowSecondPage() {
    if (Today() == nullptr) return ClosePage();
    Image& panel = OpenPage("_Derizoduve_TodayYouHaveEarned");
    rays = PutRays(panel, {0, 40}, 300);
    Image& present = panel.Put<Image>(At(Anchor::Center, {0, 40}, {520, 520}), GetPicture("rewards/present-0"));
    Box& items = panel.Put<Box>(Fill({.Left = 40, .Bottom = 290, .Right = 40, .Top = 170}));
    // Laid out now but hidden until Unwrap has played the present to its end.
    items.Object().SetActive(false);

    const Gifts& gifts = *Today();
    const float share = 1 / static_cast<float>(gifts.size());
    Wording sum;
    for (std::size_t i = 0; i < gifts.size(); ++i) {
        const float left = static_cast<float>(i) * share;
        items.Put<Image>(Part({{left, 0}, {share, 1}}, 40), PictureOf(gifts[i])).KeepsAspect = true;
        // %3% carries the sum so far: a hat and five tokens make "1 Hat" in the first round and "1
        // Hat + 5 Tokens" in the second.
        sum = Wording(i == 0 ? "%3%%1% %2%" : "%3% + %1% %2%")
                  .With("%1%", std::to_string(gifts[i].amount))
                  .With("%2%", NameOf(gifts[i]))
                  .With("%3%", sum);
    }
    panel.Put<Label>(At(Anchor::Bottom, {0, 190}, {panel.GetBox().GetSize().X - 80, 80}), sum, Texts::Heading)
        .FitBetween(28, 46);
    PutButton(panel, At(Anchor::Bottom, {0, 40}, {460, 120}), Key("_Derizoduve_DailyReward_ClaimedRewardExit"))
        .Clicked.Add(this, &MainMenu_DailyRewards::ClosePressed);
    SoundManager::ContinueSound(SoundManager::SFXType::Collect);
    StartRoutine(Unwrap(&present, &items.Object()));
}

Task<> MainMenu_DailyRewards::Unwrap(Ref<Image> present, Ref<GameObject> gifts) {
    constexpr int frames = 8;
    // Seven pictures of 90 ms each, about 0.6 seconds. The page can be closed during any of the
    // waits, so the present is checked again before each use.
    for (int frame = 1; frame < frames && present; ++frame) {
        present->Sprite = GetPicture(fmt::format("rewards/present-{}", frame));
        co_await GameTime(90ms);
    }
    // The gifts lie on the same page as the present, so this check stands for both.
    if (!present) co_return;
    present->Object().SetActive(false);
    gifts->SetActive(true);
    UIAnimator::Pop(*gifts->Get<Box>(), 0.5f, 0.3f, 1.15f);
}

void MainMenu_DailyRewards::OnFrame() {
    if (rays) rays->Object().Transform.Rotate(75 * FrameSeconds());
}

void MainMenu_DailyRewards::ClosePressed() {
    GlobalSoundManager::PlayButtonSound(true);
    ClosePage();
}

void MainMenu_DailyRewards::ClosePage() {
    if (page) page->Destroy();
    // What was in the present is in the pet's home now.
    if ((hasClaimed || isInDoubt) && home == Home::PetGame) Derizoduve_PlayerData::Instance()->ReadAgain();
    Closed.Raise();
}

}  // namespace App
