#include "InfoStats_PostBattleCapture.h"

#include "Cache.h"
#include "IconDisplay.h"
#include "Numbers.h"
#include "Text.h"

namespace {

constexpr float PreviewSize = 240;
constexpr float PreviewScale = 0.5f;
constexpr float ElementSize = 64;

}  // namespace

void InfoStats_PostBattleCapture::Declare(Fields<InfoStats_PostBattleCapture>& fields) {
    fields("labelNickname", &InfoStats_PostBattleCapture::labelNickname);
    fields("label_hp", &InfoStats_PostBattleCapture::label_hp);
    fields("label_sta", &InfoStats_PostBattleCapture::label_sta);
    fields("label_atk", &InfoStats_PostBattleCapture::label_atk);
    fields("label_def", &InfoStats_PostBattleCapture::label_def);
    fields("label_spd", &InfoStats_PostBattleCapture::label_spd);
    fields("displayPreview", &InfoStats_PostBattleCapture::displayPreview);
    fields("displayElement", &InfoStats_PostBattleCapture::displayElement);
}

void InfoStats_PostBattleCapture::Populate(Unit& unit, Stats stats) {
    const bool isRaw = stats == Stats::Raw;
    labelNickname->SetText(Text::Upper(unit.GetNickname()));
    label_hp->SetText(std::to_string(isRaw ? unit.maxHP : unit.GetMaxHP()));
    label_sta->SetText(std::to_string(isRaw ? unit.maxSTA : unit.GetMaxSTA()));
    label_atk->SetText(std::to_string(isRaw ? unit.attack : unit.GetATK()));
    label_def->SetText(std::to_string(isRaw ? unit.defense : unit.GetDEF()));
    label_spd->SetText(Numbers::ToText(isRaw ? unit.speed : unit.GetSPD()));

    const DatabaseMonsters::Entry* species = unit.GetData();
    const DatabaseElements::Entry* element = species ? species->GetElementData() : nullptr;
    IconDisplay::Show(*displayPreview, species ? Cache::GetPreview(*species) : nullptr, PreviewSize);
    displayPreview->Rect().SetScale(PreviewScale);
    IconDisplay::Show(*displayElement, element ? element->GetIcon("circular") : nullptr, ElementSize);
}
