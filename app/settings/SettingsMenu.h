#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace Engine {
class Group;
}

namespace App {

class Form;

// The settings of every edition: a list of what there is to set, and a page for each.
//
//     SettingsMenu& settings = tab.Put<SettingsMenu>(Fill());
//     settings.ShowSettingsMenu();
//     settings.OpenSubPage(SettingsMenu::Page::Reminder);
//
// It has a title and a way back of its own. The phone's back key leads back, too; on the first page
// it is left to whoever shows the settings.
class SettingsMenu final : public Widget {
public:
    enum class Page {
        General,
        Account,
        ReferAFriend,
        BrushSettings,
        Dentist,
        OtherApps,
        Language,
        UserDetails,
        BrushingMode,
        Reminder,
        BrushingTime,
        OfflineData,
        Calibration,
        Main,
    };

    // From the first page on.
    void ShowSettingsMenu();
    // For whoever leads here from elsewhere. What is only for parents has to be asked before.
    void OpenSubPage(Page page);
    // The friends' offer, for whoever goes back to somewhere else from there.
    void ShowOffer(std::string campaign, std::function<void()> leave);

    void BackButton();
    Page GetPage() const { return path.empty() ? Page::Main : path.back(); }

    void OnCreated() override;

private:
    void OpenFurther(Page page);
    void Ask(Page page);
    void OpenAsked(bool isAdult);
    void Turn(float direction);
    void Build(Box& ground);
    void BuildMain(Box& ground);
    void BuildBrushSettings(Box& ground);
    Button& PutOption(Form& form, Page page);

    std::vector<Page> path;  // of the pages that lead to the present one
    std::string offerCampaign = "settings_home";
    std::function<void()> leaveOffer;
    Page wanted = Page::Main;  // while somebody is asked for the year of birth

    Group* touches = nullptr;  // which rest while a page slides
    Box* area = nullptr;
    Box* shown = nullptr;
    Label* title = nullptr;
    Button* back = nullptr;
};

}  // namespace App
