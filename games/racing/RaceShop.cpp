/*
 * Offers a locked item against a player's coins and carries out the sale. Unlock keeps the item
 * and its buyer in the component, because the answer comes later, in Buy, which is told nothing
 * but the popup's answer. A sale raises Bought, and the amounts made by PutCoins listen to that to
 * stay right.
 */
#include "games/racing/RaceShop.h"

#include <array>
#include <string>

#include "app/shell/Counted.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

RacingSettingsHolder& Settings() {
    return *RacingSettingsHolder::Instance();
}

}  // namespace

void RaceShop::Unlock(RaceItem wantedKind, int wanted, int buyer) {
    // The number of the kind picks the word, so these must stand in the order of RaceItem.
    static constexpr std::array Words{"_VevozUdov_UnlockItem_Car", "_VevozUdov_UnlockItem_Paint",
                                      "_VevozUdov_UnlockItem_Wheels", "_VevozUdov_UnlockItem_Sticker",
                                      "_VevozUdov_UnlockItem_Track"};
    GlobalSoundManager::PlayButtonSound(true);
    kind = wantedKind;
    item = wanted;
    player = buyer;
    const int price = Settings().GetPrice(kind, item);
    const int missing = price - Settings().GetCoins(player);
    const Wording text = Key(missing > 0 ? "_VevozUdov_LockBodyText" : "_VevozUdov_UnlockBodyText")
                             .With("&ITEM&", Key(Words[static_cast<std::size_t>(kind)]))
                             .With("&COST&", Counted(missing > 0 ? missing : price, "_COINS"));
    // At a price of 50 with 30 coins, 20 are missing and the text names 20. With 60 coins missing
    // is -10, and the text names the full 50. Having exactly the price is enough.
    if (missing > 0) return GlobalUIController::ShowTextAlert(text);
    GlobalUIController::ShowConfirmationMessage(text, Receiver(this, &RaceShop::Buy), Key("_GenericPopup_Confirm"),
                                                Key("_GenericPopup_Cancel"));
}

void RaceShop::Buy(PopupAnswer answer) {
    // The holder can still refuse the sale; then there is neither sound nor event.
    if (answer != PopupAnswer::Confirm || !Settings().Buy(kind, item, player)) return;
    SoundManager::ContinueSound(GetSound("effects/LevelUp"));
    Bought.Raise(kind, item);
}

void RaceShop::PutPrice(Ground ground, const Place& at, RaceItem kind, int item) {
    Image& tag = ground.Put<Image>(at, Shapes::Rounded(28), Palette::Sun);
    tag.CatchesTouches = false;
    tag.Put<Image>(At(Anchor::Left, {6, 0}, {46, 46}), GetPicture("icons/lock")).CatchesTouches = false;
    tag.Put<Label>(Fill({.Left = 52, .Right = 10}), std::to_string(Settings().GetPrice(kind, item)), Texts::Centered)
        .FitBetween(28, 38);
}

void RaceShop::PutCoins(Ground ground, const Place& at, int payer) {
    Image& pill = ground.Put<Image>(at, Shapes::Rounded(42), Palette::Paper);
    pill.Put<Image>(At(Anchor::Left, {8, 0}, {68, 68}), GetPicture("race/coin-0"));
    Label& count =
        pill.Put<Label>(Fill({.Left = 84, .Right = 16}), std::to_string(Settings().GetCoins(payer)), Texts::Heading);
    count.FitBetween(28, 48);
    // The amount is read anew instead of being reduced by a price, so it is also right after the
    // other player has bought something.
    Bought.Add(&count, [&count, payer] { count.SetText(std::to_string(Settings().GetCoins(payer))); });
}

}  // namespace App
