/*
 * Lists what parents can do in a game, behind the app's gate: PutEntry gives the gate a way to
 * make this widget, and each row opens its page on the PageStack above.
 */
#include "games/frame/GameParents.h"

#include "app/session/ParentsEntry.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/ui/PageStack.h"
#include "games/frame/DashboardSignUp.h"
#include "games/frame/DeleteChildrenPage.h"
#include "games/frame/WorldGame.h"

namespace App {

void GameParents::PutEntry(Ground page, Button* way) {
    const auto& putParentMenu = ParentsEntry::Instance()->PutParentMenu;
    // An app without a parents' menu gets no entry.
    if (putParentMenu) putParentMenu(page, [](Ground parents) { parents.Put<GameParents>(Fill()); }, way);
}

void GameParents::OnCreated() {
    Put<Image>(Fill(), Palette::Sky);
    Form form(Put<Box>(Fill({.Top = 30})));
    const auto put = [&](const char* sign, const char* text, ParentsEntry::Page page) {
        // The row keeps its own page, since the click comes after put has returned.
        PutListRow(form, sign, Key(text)).Touch.Clicked.Add(this, [this, page = std::move(page)] {
            GlobalSoundManager::PlayButtonSound(true);
            Object().GetAbove<PageStack>()->Open(page);
        });
    };
    put("delete-profile", "_ParentsMenu_DeleteButton", [](Ground page) { page.Put<DeleteChildrenPage>(Fill()); });
    put("account", "_ParentsMenu_DashboardButton", [](Ground page) { page.Put<DashboardSignUp>(Fill()); });
    // The game's own rows stand before the settings, in their given order.
    for (const ParentsPage& own : WorldGame::Instance()->GetParts().ForParents) put(own.Sign, own.Text, own.Put);
    put("general", "_SettingsPage_Header", ParentsEntry::Instance()->PutSettings);
}

}  // namespace App
