/*
 * Words a count by joining its number to the text row whose plural ending fits the current
 * language, or English while there is no Localization instance.
 */
#include "app/shell/Counted.h"

#include <string>

#include "app/shell/Localization.h"

namespace App {

namespace {

// Of the key of what is counted.
const char* EndingFor(int count, ELanguage language) {
    using enum ELanguage;
    const bool isSlavic = language == ru || language == uk || language == pl || language == hr;
    // Polish takes _One for 1 alone; the other three Slavic languages also take it for 21 or 101,
    // but not for 11.
    const bool isOne = !isSlavic || language == pl ? count == 1 : count % 10 == 1 && count % 100 != 11;
    if (isOne) return "_One";
    // The tens digit keeps 12 to 14 out: 22 gets _Few, 12 no ending.
    const bool isFew = isSlavic && count % 10 >= 2 && count % 10 <= 4 && count / 10 % 10 != 1;
    return isFew ? "_Few" : "";
}

}  // namespace

Wording Counted(int count, std::string_view key) {
    const Localization* texts = Localization::Instance();
    const char* ending = EndingFor(count, texts != nullptr ? texts->GetLanguage() : ELanguage::en);
    return Key(std::string(key) + ending).With("%#COUNT#%", std::to_string(count));
}

}  // namespace App
