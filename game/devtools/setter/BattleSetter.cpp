#include "BattleSetter.h"

#include <cmath>

#include "Files.h"
#include "Input.h"
#include "ManagerBattle.h"
#include "Numbers.h"
#include "Text.h"

namespace {

using Setter = BattleSetter;

bool IsWhole(size_t index) {
    const size_t value = index % Setter::ValuesOfAView;
    return value == Setter::X || value == Setter::Y || value == Setter::ShadowX || value == Setter::ShadowY;
}

std::string TextOf(size_t index, float value) {
    return IsWhole(index) ? std::to_string(Numbers::Truncate(value)) : Numbers::ToText(value);
}

ManagerBattle::Placement PlacementOf(const Setter::Data& data) {
    const float *back = data.values.data(), *front = back + Setter::ValuesOfAView;
    const auto whole = [](float value) { return Numbers::Truncate(value); };
    return {{whole(back[Setter::X]), whole(back[Setter::Y]), whole(front[Setter::X]), whole(front[Setter::Y]),
             back[Setter::Scale], front[Setter::Scale]},
            {whole(back[Setter::ShadowX]), whole(back[Setter::ShadowY]), whole(front[Setter::ShadowX]),
             whole(front[Setter::ShadowY]), back[Setter::ShadowScaleX], back[Setter::ShadowScaleY],
             front[Setter::ShadowScaleX], front[Setter::ShadowScaleY]}};
}

}  // namespace

// --- A species' line

bool BattleSetter::Data::SetFromString(std::string_view text) {
    const std::vector<std::string> parts = Text::Split(text.substr(0, text.find('\n')), ',');
    if (parts.size() < ValueCount) return false;
    std::array<float, ValueCount> read{};
    for (size_t i = 0; i < ValueCount; ++i) {
        const std::string_view part = Text::Trim(parts[i]);
        read[i] = static_cast<float>(Numbers::ParseDouble(part).value_or(NAN));
        hasBadNumber = !std::isfinite(read[i]) || (IsWhole(i) && !Numbers::ParseInt(part));
        if (hasBadNumber) return false;
    }
    values = read;
    return true;
}

std::string BattleSetter::Data::AsText() const {
    std::vector<std::string> parts;
    for (size_t i = 0; i < ValueCount; ++i) parts.push_back(TextOf(i, values[i]));
    return Text::Join(parts, ",");
}

BattleSetter::Data BattleSetter::LoadData(const std::string& name) const {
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
    if (Text::IsBlank(data.name) || data.name != name || data.hasBadNumber) return false;
    return Files::ReplaceWith(PathOf(name), data.AsText() + "\n").empty();
}

// --- The panel

void BattleSetter::Declare(Fields<BattleSetter>& fields) {
    fields("nameLabel", &BattleSetter::nameLabel);
    fields("window", &BattleSetter::window);
    fields("sliders", &BattleSetter::sliders).Count(ValueCount, ValueCount);
    fields.Action("Next", &BattleSetter::Next);
    fields.Action("Prev", &BattleSetter::Prev);
}

void BattleSetter::Started() {
    for (size_t i = 0; i < ValueCount; ++i) sliders[i]->OnChange([this, i](float value) { SliderChanged(i, value); });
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
    Save();
    const auto count = static_cast<int32_t>(DatabaseMonsters::data.size());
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
    for (size_t i = 0; i < ValueCount; ++i) {
        // A value beyond the slider's ends would be cut, and then written back so.
        const float value = currentData->values[i];
        sliders[i]->min = std::min(sliders[i]->min, value);
        sliders[i]->max = std::max(sliders[i]->max, value);
        sliders[i]->SetValue(value);
    }
}

// The shadows of both views move together.
void BattleSetter::SliderChanged(size_t index, float value) {
    if (!currentData) return;
    if (IsWhole(index)) value = std::trunc(value);
    currentData->values[index] = value;
    if (index % ValuesOfAView >= ShadowX) {
        const size_t other = (index + ValuesOfAView) % ValueCount;
        currentData->values[other] = value;
        sliders[other]->SetValueSilently(value);
    }
    ShowValues();
}

void BattleSetter::ShowValues() {
    if (!currentData) return;
    for (size_t i = 0; i < ValueCount; ++i) {
        sliders[i]->Owner().Find("value")->Get<Label>()->SetText(fmt::format("{:.4g}", currentData->values[i]));
    }
    if (ManagerBattle::Test_Instance) ManagerBattle::Test_Instance->Test_UpdateTransforms(PlacementOf(*currentData));
}
