/*
 * Edits the battle placement of one species at a time through fourteen sliders. One table, Values,
 * ties each slider to its field and to its place in the file's line, and reading, writing, loading
 * and showing all walk through it. Refresh loads the species at index_ into currentData and
 * summons it; a moved slider changes currentData and is passed on to the battle. Turn saves before
 * it moves on. Without a test battle nothing is loaded, and currentData stays as it was.
 */
#include "game/devtools/setter/BattleSetter.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <variant>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "game/battle/scene/ManagerBattle.h"

namespace {

using Data = BattleSetter::Data;

// One number of a species, whole or not, and its slider.
struct Value {
    const char* sliderName;
    Ref<Slider> BattleSetter::*slider;
    // Which alternative is held tells whether the number is whole: index 0 is int32_t, index 1 is
    // float.
    std::variant<int32_t Data::*, float Data::*> field;

    bool IsWhole() const { return field.index() == 0; }
    float Get(const Data& data) const {
        return IsWhole() ? static_cast<float>(data.*std::get<0>(field)) : data.*std::get<1>(field);
    }
    void Set(Data& data, float value) const {
        if (IsWhole()) {
            // Sliders give floats, so a whole field drops the fraction.
            data.*std::get<0>(field) = Numbers::Truncate(value);
        } else {
            data.*std::get<1>(field) = value;
        }
    }
    std::string TextIn(const Data& data) const {
        return IsWhole() ? std::to_string(data.*std::get<0>(field)) : Numbers::ToText(Get(data));
    }
};

// In the order of a file's line.
constexpr Value Values[] = {
    {"backSliderX", &BattleSetter::backSliderX, &Data::backX},
    {"backSliderY", &BattleSetter::backSliderY, &Data::backY},
    {"backSliderScale", &BattleSetter::backSliderScale, &Data::backScale},
    {"backSliderShadowX", &BattleSetter::backSliderShadowX, &Data::backShadowX},
    {"backSliderShadowY", &BattleSetter::backSliderShadowY, &Data::backShadowY},
    {"backSliderShadowScaleX", &BattleSetter::backSliderShadowScaleX, &Data::backShadowScaleX},
    {"backSliderShadowScaleY", &BattleSetter::backSliderShadowScaleY, &Data::backShadowScaleY},
    {"frontSliderX", &BattleSetter::frontSliderX, &Data::frontX},
    {"frontSliderY", &BattleSetter::frontSliderY, &Data::frontY},
    {"frontSliderScale", &BattleSetter::frontSliderScale, &Data::frontScale},
    {"frontSliderShadowX", &BattleSetter::frontSliderShadowX, &Data::frontShadowX},
    {"frontSliderShadowY", &BattleSetter::frontSliderShadowY, &Data::frontShadowY},
    {"frontSliderShadowScaleX", &BattleSetter::frontSliderShadowScaleX, &Data::frontShadowScaleX},
    {"frontSliderShadowScaleY", &BattleSetter::frontSliderShadowScaleY, &Data::frontShadowScaleY},
};
// Fourteen values, seven to a view. Within a view, 0 to 2 are the body's and 3 to 6 the shadow's.
// SliderChanged reckons with this, so both halves of the table must keep the same order.
constexpr size_t ValueCount = std::size(Values), ValuesOfAView = ValueCount / 2, FirstOfShadow = 3;

// Regroups the fields as the battle takes them: the bodies first, then the shadows. This order
// differs from that of the file.
ManagerBattle::Placement PlacementOf(const Data& it) {
    return {{it.backX, it.backY, it.frontX, it.frontY, it.backScale, it.frontScale},
            {it.backShadowX, it.backShadowY, it.frontShadowX, it.frontShadowY, it.backShadowScaleX, it.backShadowScaleY,
             it.frontShadowScaleX, it.frontShadowScaleY}};
}

}  // namespace

// --- A species' line

bool BattleSetter::Data::SetFromString(std::string_view text) {
    // Only the first line counts; without a line break, the whole text does.
    const std::vector<std::string> parts = Text::Split(text.substr(0, text.find('\n')), ',');
    // Too few parts fail without marking a bad number. Parts after the fourteenth are ignored.
    if (parts.size() < ValueCount) return false;
    // Values go into a copy first, so a failure at the tenth leaves the nine before it unapplied.
    Data read{.name = name};
    for (size_t i = 0; i < ValueCount; ++i) {
        const std::string_view part = Text::Trim(parts[i]);
        const auto number = static_cast<float>(Numbers::ParseDouble(part).value_or(NAN));
        // What can't be parsed became NAN above and fails here, as infinity does. A whole field
        // must also parse as an integer: "12.5" is fine for a scale but not for backX. The mark is
        // set on this object, not on the copy, so it outlasts the failure.
        hasBadNumber = !std::isfinite(number) || (Values[i].IsWhole() && !Numbers::ParseInt(part));
        if (hasBadNumber) return false;
        Values[i].Set(read, number);
    }
    *this = read;
    return true;
}

std::string BattleSetter::Data::AsText() const {
    std::vector<std::string> parts;
    for (const Value& value : Values) parts.push_back(value.TextIn(*this));
    return Text::Join(parts, ",");
}

BattleSetter::Data BattleSetter::LoadData(const std::string& name) const {
    // Without a file, the species keeps the defaults: positions 0 and scales 1.
    Data data{.name = name};
    if (const auto text = Files::Read(PathOf(name))) {
        data.SetFromString(*text);
        Log::Info(PathOf(name));
        if (data.hasBadNumber) Log::Error("[BattleSetter] {} holds something that is no number", PathOf(name));
    }
    return data;
}

bool BattleSetter::WriteData(const std::string& name, const Data& data) const {
    if (!Files::Exists(WORKING_DIRECTORY)) return false;
    Log::Info("{} - {}", data.name, name);
    // Refuses data without a name, data of another species, and data whose file had a bad number,
    // which would otherwise be replaced by defaults.
    if (Text::IsBlank(data.name) || data.name != name || data.hasBadNumber) return false;
    // ReplaceWith returns the reason of a failure, so an empty text means that it worked.
    return Files::ReplaceWith(PathOf(name), data.AsText() + "\n").empty();
}

// --- The panel

void BattleSetter::Declare(Fields<BattleSetter>& fields) {
    fields("nameLabel", &BattleSetter::nameLabel);
    fields("window", &BattleSetter::window);
    for (const Value& value : Values) fields(value.sliderName, value.slider);
    fields.Action("Next", &BattleSetter::Next);
    fields.Action("Prev", &BattleSetter::Prev);
}

void BattleSetter::Started() {
    // The handlers keep the index and not the value, because SliderChanged needs it to find the
    // other view's slider.
    for (size_t i = 0; i < ValueCount; ++i)
        (this->*Values[i].slider)->OnChange([this, i](float value) { SliderChanged(i, value); });
    Refresh();
}

void BattleSetter::Update() {
    if (Input::KeyReleased("Escape")) window->SetActive(!window->IsActive());
    if (!ManagerBattle::Test_Instance) return;
    if (Input::KeyReleased("Z")) ManagerBattle::Test_Instance->TestAttackPlayer();
    if (Input::KeyReleased("X")) ManagerBattle::Test_Instance->TestAttackEnemy();
}

const std::string& BattleSetter::ShownName() const {
    return DatabaseMonsters::data[static_cast<size_t>(index_)]->name;
}

void BattleSetter::Refresh() {
    LoadMonster(ShownName());
    nameLabel->SetText(ShownName());
    ShowValues();
}

void BattleSetter::Turn(int32_t step) {
    // Must come before index_ changes, since Save takes the file's name from it. A failed save is
    // logged and doesn't stop the turn.
    Save();
    const auto count = static_cast<int32_t>(DatabaseMonsters::data.size());
    // Adding count keeps the sum from going below zero: with 10 species, a step of -1 from 0 gives
    // (0 - 1 + 10) % 10 = 9. The list must not be empty.
    index_ = (index_ + step + count) % count;
    Refresh();
}

void BattleSetter::Save() {
    if (!currentData) return;
    if (WriteData(ShownName(), *currentData)) return Log::Info("Saved: {}", ShownName());
    Log::Error("Could not save: {}", ShownName());
}

void BattleSetter::LoadMonster(const std::string& name) {
    if (!ManagerBattle::Test_Instance) return;
    currentData = LoadData(name);
    ManagerBattle::Test_Instance->Test_Summon(name, PlacementOf(*currentData));
    for (const Value& value : Values) {
        // A number beyond the slider's ends would be cut, and then written back so.
        Slider& slider = *(this->*value.slider);
        const float number = value.Get(*currentData);
        // The ends only move outward, and stay there for the species that follow. With a maximum
        // of 100 and a stored 140, the slider reaches to 140 from then on.
        slider.min = std::min(slider.min, number);
        slider.max = std::max(slider.max, number);
        slider.SetValue(number);
    }
}

// The shadows of both views move together.
void BattleSetter::SliderChanged(size_t index, float value) {
    if (!currentData) return;
    Values[index].Set(*currentData, value);
    // The place within the view decides: index 4 gives 4 and index 11 gives 11 % 7 = 4, both of a
    // shadow, while index 8 gives 1, of a body.
    if (index % ValuesOfAView >= FirstOfShadow) {
        // Half the table further on, round the end: 4 (backShadowY) leads to 11 (frontShadowY),
        // and 11 to 18 % 14 = 4.
        const Value& other = Values[(index + ValuesOfAView) % ValueCount];
        other.Set(*currentData, value);
        (this->*other.slider)->SetValueSilently(other.Get(*currentData));
    }
    ShowValues();
}

void BattleSetter::ShowValues() {
    if (!currentData) return;
    for (const Value& value : Values) {
        // Each slider needs a child called "value" with a Label; neither is checked.
        Label& shown = *(this->*value.slider)->Owner().Find("value")->Get<Label>();
        // Four significant digits, for the eye only: 1.23456 is shown as 1.235, while the file's
        // text comes from TextIn.
        shown.SetText(fmt::format("{:.4g}", value.Get(*currentData)));
    }
    if (ManagerBattle::Test_Instance) ManagerBattle::Test_Instance->Test_UpdateTransforms(PlacementOf(*currentData));
}
