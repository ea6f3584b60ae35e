/*
 * Moves portraits and the dark backdrop of the dialogue box. Each verb runs inside InBox, which
 * skips the work on a map without a dialogue manager and gives NextLine either way, so the
 * functions behind it may use dialogueManager unchecked. Face names pass through ForHero, which
 * fits them to the chosen hero.
 */
#include "engine/core/Text.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/SaveData.h"

// Faces and backdrop of the dialogue box.

namespace {

using Call = VerbTable::Call;
using Side = Dialogue::Side;

constexpr float SlideSeconds = 0.55f, BackdropSeconds = 0.5f;
constexpr std::string_view TamerBodies = "_tamers/";

Side SideOf(const Call& call) {
    return call.line.Text(1) == "left" ? Side::Left : Side::Right;
}

// The same face for him and for her, as written for him.
std::string ForHero(std::string face) {
    // "heroine" begins with "hero" too, so it has to be ruled out, or it would become
    // "heroineine". For her, "hero_sad" turns into "heroine_sad".
    const bool isHis = face.starts_with("hero") && !face.starts_with("heroine");
    return isHis && !SaveData::current->IsPlayerMale() ? Text::Replace(face, "hero", "heroine") : face;
}

std::string MiniOf(const Call& call) {
    const std::string& file = call.line.Text(1);
    if (file.empty() || file == "0" || file == "null") return "";
    if (file == "autotamer") {
        // Without an event or a current page the body is empty, fails the prefix test and gives no
        // portrait. "_tamers/x" gives "tamers/x".
        const std::string body = call.event && call.event->currentEventPage ? call.event->currentEventPage->body : "";
        return body.starts_with(TamerBodies) ? "tamers/" + body.substr(TamerBodies.size()) : "";
    }
    if (file.starts_with("vovi")) {
        // Refreshed first, so that the answer below fits the save as it is now.
        SaveData::current->RefreshCompanionAvailability();
        if (!SaveData::current->IsVoviAvailable()) return "atlas";
    }
    return ForHero(file);
}

void Face(const Call& call) {
    call.map.dialogueManager->SetFace(ForHero(call.line.Text(2)), SideOf(call),
                                      call.line.Text(3) == "nudge" ? Dialogue::Nudge::Yes : Dialogue::Nudge::No);
}

void Enter(const Call& call) {
    // Word 1 is the side, word 2 the seconds, 0.55 if left out.
    call.map.dialogueManager->EnterFace(SideOf(call), call.Seconds(2, SlideSeconds));
}

void Exit(const Call& call) {
    call.map.dialogueManager->ExitFace(SideOf(call), call.Seconds(2, SlideSeconds));
}

void Dark(const Call& call) {
    call.map.dialogueManager->ShowBG(call.Seconds(1, BackdropSeconds));
}

void Clear(const Call& call) {
    call.map.dialogueManager->HideBG(call.Seconds(1, BackdropSeconds));
}

void Mini(const Call& call) {
    call.map.dialogueManager->targetMiniPortraitFile = MiniOf(call);
}

// A map without a dialogue box has nothing to say.
template <auto Run>
VerbTable::After InBox(const Call& call) {
    if (call.map.dialogueManager) Run(call);
    return VerbTable::After::NextLine;
}

}  // namespace

EventVerbs::List EventVerbs::Talk() {
    return {{"face", InBox<Face>}, {"enter", InBox<Enter>}, {"exit", InBox<Exit>},
            {"dark", InBox<Dark>}, {"clear", InBox<Clear>}, {"mini", InBox<Mini>}};
}
