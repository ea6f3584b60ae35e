#pragma once

#include <array>
#include <string>

#include "Fields.h"
#include "Label.h"
#include "Slider.h"

// Tunes by eye where a species stands in a battle and casts its shadow: `lumoran --show SETTER`. A species' values are
// written when one goes on to another, as one line in WORKING_DIRECTORY/<species>.txt, if that folder exists. Escape
// hides the sliders; Z and X let the two sides attack.
class BattleSetter : public Registered<BattleSetter> {
  public:
    static void Declare(Fields<BattleSetter>& fields);

    // The values of one view, in the order of the line: first all from behind, then all from the front.
    enum Value { X, Y, Scale, ShadowX, ShadowY, ShadowScaleX, ShadowScaleY, ValuesOfAView };
    static constexpr size_t ValueCount = 2 * ValuesOfAView;
    struct Data {
        std::array<float, ValueCount> values{0, 0, 1, 0, 0, 1, 1, 0, 0, 1, 0, 0, 1, 1};
        std::string name;
        bool hasBadNumber = false;  // its file is then neither applied nor overwritten

        // False, and the values stay, unless the first line holds fourteen numbers.
        bool SetFromString(std::string_view text);
        std::string AsText() const;
    };

    void Refresh();
    void Next() { Turn(1); }
    void Prev() { Turn(-1); }
    void Save();
    void LoadMonster(const std::string& name);
    Data LoadData(const std::string& name) const;
    bool WriteData(const std::string& name, const Data& data) const;

    std::string WORKING_DIRECTORY = "Assets/staging/monstertransforms";
    std::optional<Data> currentData;
    Ref<Label> nameLabel;
    Ref<Object> window;
    std::vector<Ref<Slider>> sliders;  // in the order of the values

    void Started() override;
    void Update() override;

  private:
    void Turn(int32_t step);
    void SliderChanged(size_t index, float value);
    void ShowValues();
    const std::string& ShownName() const;
    std::string PathOf(const std::string& name) const { return WORKING_DIRECTORY + "/" + name + ".txt"; }

    int32_t index_ = 0;
};
