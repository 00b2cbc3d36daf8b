/*
 * Keeps the path of open pages and shows the last of them, or the list when the path is empty.
 * Whatever leads to another page changes the path first and then calls Turn, which builds the
 * page, slides it in and renews the title and the back button. The rows of the list go through
 * Ask, which puts the question for the grown-up before the account and the offer; OpenSubPage does
 * not ask. While a page slides, touches rest and BackButton does nothing.
 */
#include "app/settings/SettingsMenu.h"

#include <array>
#include <string_view>
#include <utility>

#include "app/account/LanguagePage.h"
#include "app/account/UserAccount.h"
#include "app/session/ETB_CalibrationMenu.h"
#include "app/session/ETB_ModeSelect.h"
#include "app/settings/BrushingTimePage.h"
#include "app/settings/DentistPage.h"
#include "app/settings/GeneralPage.h"
#include "app/settings/OfflineMXDataManager.h"
#include "app/settings/ParentMenuControl.h"
#include "app/settings/ReferaFriendScript.h"
#include "app/settings/Settings_AccountPage.h"
#include "app/settings/StorePage.h"
#include "app/settings/ToothbrushReminderPage.h"
#include "app/settings/UserDetailsPage.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Names.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"
#include "engine/ui/Mask.h"

namespace App {

namespace {

using Page = SettingsMenu::Page;

// Title is the key of the wording, for the row as well as for the heading. Logged is the name in
// the statistics.
struct PageInfo {
    const char* Title;
    std::string_view Sign;
    std::string_view Logged;
};
// In the order of the pages.
constexpr std::array Pages{
    PageInfo{"_SettingsPage_Main_ButtonLabel_General", "general", "General"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_Account", "account", "Account"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_Referrals", "refer-a-friend", "Referral Page"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_BrushSettings", "brush-settings", "BrushSettings"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_Dentist", "dentist", "Dentist"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_OtherApps", "other-apps", "Other Apps"},
    PageInfo{"_SettingsPage_General_ButtonLabel_Language", "language", "Language Select"},
    PageInfo{"_SettingsPage_Account_UserDetails_Header", "account", "Account Details"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_BrushingMode", "brushing-mode", "Brushing Mode"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_Reminder", "reminder", "Toothbrush Reminder"},
    PageInfo{"_ParentsMenu_Timer_Button", "brushing-time", "Brushing Time"},
    PageInfo{"_SettingsPage_Main_ButtonLabel_OfflineData", "offline-data", "Offline Data"},
    PageInfo{"_ParentsMenu_CalibrationButton", "calibration", "Calibration"},
    PageInfo{"_SettingsPage_Header", "general", ""},
};

// The value of the enum is the index, so a new page needs its line at the same place in both:
// Language is 6 and finds the seventh line. A page without a line is caught by at().
const PageInfo& InfoOf(Page page) {
    return Pages.at(static_cast<std::size_t>(page));
}

// Friends can be invited, and brushings handed over, only in the kids' app. Adults are offered no games.
bool IsThere(Page page) {
    const UserAccount& account = *UserAccount::Instance();
    const bool isKidsApp = AppStartHook::Current().GetCurrentApp() == AppType::MOLARIXAPP;
    if (page == Page::ReferAFriend) return UserAccount::Instance()->IsReferralReady();
    if (page == Page::OtherApps) return !IsAdultApp();
    if (page == Page::OfflineData) {
        // Without a child or without a linked brush there is nothing to hand over.
        return isKidsApp && !account.GetProfileInfo().empty() && !account.GetLinkedMolarixes().empty();
    }
    return true;
}

// The two apps use different names: General is logged as "General" by the kids' app, and as
// "Button_General" by the one for adults. Other apps log nothing here.
void LogPage(Page page) {
    const std::string name(InfoOf(page).Logged);
    const AppType app = AppStartHook::Current().GetCurrentApp();
    if (app == AppType::MOLARIXAPP) {
        AppSystem::LogButtonEvent(name, "Settings");
        AppSystem::LogSubScreen("Settings > " + name);
    } else if (app == AppType::ADULTAPP) {
        AppSystem::LogButtonEvent("Button_" + name, "Settings");
        AppSystem::LogNewScreenEvent("Settings > " + name);
    }
}

// The offer is new to people around Christmas.
bool IsReferralNew() {
    const std::chrono::year_month_day today(Today());
    return today.month() == std::chrono::December;
}

// Scrolls where it is higher than the page, as it is in games that lie down.
template <typename Page>
void PutTall(Box& place, float height) {
    Form form(place);
    const Ground ground = form;
    ground.Put<Page>(form.Next(height, 840));
}

}  // namespace

void SettingsMenu::OnCreated() {
    constexpr float HeadHeight = 140;
    touches = &Object().Add<Group>();
    Put<Image>(Fill(), IsAdultApp() ? Palette::Mist : Palette::Sky);
    area = &Put<Box>(Fill({.Top = HeadHeight + 40}));  // the main menu's brush hangs a little lower
    area->Object().Add<Mask>();
    Box& head = Put<Box>(Along(Anchor::Top, HeadHeight));
    title = &head.Put<Label>(Fill({.Left = 150, .Right = 150}), Wording(), Texts::Heading);
    title->FitBetween(30, 54);
    back = &PutIconButton(head, At(Anchor::Left, {30, 0}, {100, 100}), GetPicture("icons/back"));
    back->Object().Name = "Back";
    back->Clicked.Add(this, &SettingsMenu::BackButton);
    // Shows the list, or the page that was asked for before there was an area: its path is kept,
    // though Turn could not build it then.
    Turn(0);
}

void SettingsMenu::ShowSettingsMenu() {
    path.clear();
    Turn(0);
    AppSystem::LogNewScreenEvent("Settings Menu");
}

void SettingsMenu::OpenSubPage(Page page) {
    // A page that is not offered leaves the path and the view as they are.
    if (!IsThere(page)) return;
    // The path begins anew, so that the way back from here leads to the list, whatever was open
    // before.
    path.clear();
    OpenFurther(page);
}

// Both values have to be there before the page opens, as Build hands the campaign to the page at
// once.
void SettingsMenu::ShowOffer(std::string campaign, std::function<void()> leave) {
    offerCampaign = std::move(campaign);
    leaveOffer = std::move(leave);
    OpenSubPage(Page::ReferAFriend);
}

// Does not look whether the page is there; that is up to the callers.
void SettingsMenu::OpenFurther(Page page) {
    path.push_back(page);
    LogPage(page);
    Turn(1);
}

void SettingsMenu::BackButton() {
    // The phone's back key is no touch, so the resting group is looked at here as well. Otherwise
    // a second press during a slide would take another step off the path.
    if (path.empty() || !touches->IsInteractable || GlobalUIController::IsLoading()) return;
    GlobalSoundManager::PlayButtonSound(false);
    // The path stays as it is: where to go is up to whoever has shown the offer.
    if (GetPage() == Page::ReferAFriend && leaveOffer) return leaveOffer();
    path.pop_back();
    Turn(-1);
    const bool isKidsApp = AppStartHook::Current().GetCurrentApp() == AppType::MOLARIXAPP;
    if (path.empty() && isKidsApp) AppSystem::LogSubScreen("Settings");
}

// The new page comes from the right, the one that led to it comes back from the left.
void SettingsMenu::Turn(float direction) {
    constexpr float Seconds = 0.25f;
    if (area == nullptr) return;  // whoever builds it already says what it shall show
    // With a width of 720 and direction 1, the new page starts at 720 and the old one leaves for
    // -720; with -1 it is the other way round.
    const Vector2 way{direction * area->GetSize().X, 0};
    if (shown != nullptr && direction == 0) shown->Object().Destroy();
    if (shown != nullptr && direction != 0) {
        // The old page has to last until it is out of sight. Without a slide it goes at once,
        // above.
        shown->MoveTo(-way, Seconds).Done.Add(&shown->Object(), &GameObject::Destroy);
    }
    shown = &area->Put<Box>(Fill());
    // Belongs to the page and goes with it. During a slide two pages can have one, which
    // BackButton bears by its look at the touches.
    if (!path.empty()) shown->Object().Add<BackKey>().Pressed.Add(this, &SettingsMenu::BackButton);
    Build(*shown);
    if (direction != 0) {
        shown->SetPosition(way);
        shown->MoveTo({}, Seconds).Done.Add(this, [this] { touches->IsInteractable = true; });
    }
    // A turn without a slide has no end to wait for, so it gives the touches back itself, even if
    // it has cut a slide short.
    touches->IsInteractable = direction == 0;
    title->SetText(Key(InfoOf(GetPage()).Title));
    back->Object().SetActive(!path.empty());
}

void SettingsMenu::Build(Box& ground) {
    const Place all = Fill();
    const auto leadTo = [this](Page page) { return [this, page] { OpenFurther(page); }; };
    switch (GetPage()) {
        case Page::Main:
            return BuildMain(ground);
        case Page::BrushSettings:
            return BuildBrushSettings(ground);
        case Page::General:
            return ground.Put<GeneralPage>(all).LanguageWanted.Add(this, leadTo(Page::Language));
        case Page::Account: {
            Settings_AccountPage& page = ground.Put<Settings_AccountPage>(all);
            page.DetailsWanted.Add(this, leadTo(Page::UserDetails));
            // OpenSubPage clears the path, so Back leads from the offer to the list and not to the
            // account. It also does nothing while there is no offer.
            page.ReferralWanted.Add(this, [this] { OpenSubPage(Page::ReferAFriend); });
            return;
        }
        case Page::UserDetails:
            return ground.Put<UserDetailsPage>(all).Finished.Add(this, &SettingsMenu::BackButton);
        case Page::Language:
            ground.Put<LanguagePage>(all);
            return;
        case Page::ReferAFriend:
            ground.Put<ReferaFriendScript>(all, offerCampaign);
            return;
        case Page::Dentist:
            ground.Put<DentistPage>(all);
            return;
        case Page::OtherApps:
            ground.Put<StorePage>(all);
            return;
        case Page::BrushingMode:
            return PutTall<ETB_ModeSelect>(ground, 1100);
        case Page::Reminder:
            ground.Put<ToothbrushReminderPage>(all);
            return;
        case Page::BrushingTime:
            ground.Put<BrushingTimePage>(all).SwipedAway.Add(this, [this] {
                // The last step is replaced, not taken off: {BrushSettings, BrushingTime} becomes
                // {BrushSettings, BrushingMode}. It looks like going back, and Back leads to the
                // brush settings from there.
                path.back() = Page::BrushingMode;
                LogPage(GetPage());
                Turn(-1);
            });
            return;
        case Page::OfflineData:
            ground.Put<OfflineMXDataManager>(all);
            return;
        case Page::Calibration:
            return PutTall<ETB_CalibrationMenu>(ground, 1300);
    }
}

Button& SettingsMenu::PutOption(Form& form, Page page) {
    Button& option = PutListRow(form, InfoOf(page).Sign, Key(InfoOf(page).Title)).Touch;
    // The name is the same in every language, so a row can be found by it, as the tutorial in the
    // settings tab does.
    option.Object().Name = EnumName(page);
    return option;
}

void SettingsMenu::BuildMain(Box& ground) {
    Form form(ground);
    for (const Page page :
         {Page::General, Page::Account, Page::ReferAFriend, Page::BrushSettings, Page::Dentist, Page::OtherApps}) {
        if (!IsThere(page)) continue;
        Button& option = PutOption(form, page);
        option.Clicked.Add(this, [this, page] { Ask(page); });
        if (page != Page::ReferAFriend || !IsReferralNew()) continue;
        Image& badge = option.Put<Image>(At(Anchor::TopRight, {10, 10}, {130, 54}), Shapes::Rounded(27), Palette::Sun);
        badge.Put<Label>(Fill(8), ToUpper(Text("_MainMenu_SelectProfile_New")), Texts::Centered).FitBetween(28, 32);
    }
    constexpr Vector2 picture{690, 525};
    // The picture needs 525 + 60 = 585 units below the rows. If the ground is 1100 high and the
    // rows take 600, only 500 are left, and it stays away.
    if (IsAdultApp() || ground.GetSize().Y - form.GetHeight() < picture.Y + 60) return;
    ground.Put<Image>(At(Anchor::Bottom, {0, 60}, picture), GetPicture("parents/family")).CatchesTouches = false;
}

void SettingsMenu::BuildBrushSettings(Box& ground) {
    Form form(ground);
    for (const Page page :
         {Page::BrushingMode, Page::Calibration, Page::Reminder, Page::BrushingTime, Page::OfflineData}) {
        if (!IsThere(page)) continue;
        PutOption(form, page).Clicked.Add(this, [this, page] {
            GlobalSoundManager::PlayButtonSound(true);
            OpenFurther(page);
        });
    }
}

void SettingsMenu::Ask(Page page) {
    GlobalSoundManager::PlayButtonSound(true);
    // The answer is only a yes or no and may come much later, so the page has to be remembered
    // here.
    wanted = page;
    const bool isForParents = page == Page::Account || page == Page::ReferAFriend;
    if (isForParents) return ParentMenuControl::AskForGrownUp(*this, Receiver(this, &SettingsMenu::OpenAsked));
    // Other pages go on as if a grown-up had answered.
    OpenAsked(true);
}

void SettingsMenu::OpenAsked(bool isAdult) {
    // After a no the list simply stays.
    if (isAdult) OpenSubPage(wanted);
}

}  // namespace App
