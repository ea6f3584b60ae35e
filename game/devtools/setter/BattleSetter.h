#pragma once

#include <optional>
#include <string>

#include "engine/interface/Slider.h"
#include "engine/scene/Fields.h"
#include "engine/text/Label.h"

// Tunes by eye where a species stands in a battle and casts its shadow: `lumoran --show SETTER`. A species' values are
// written when one goes on to another, as one line in WORKING_DIRECTORY/<species>.txt, if that folder exists. Escape
// hides the sliders; Z and X let the two sides attack.
class BattleSetter : public Registered<BattleSetter> {
  public:
    static void Declare(Fields<BattleSetter>& fields);

    // From behind on the player's side, from the front on the enemy's. Shadows are placed from the body.
    struct Data {
        int32_t backX = 0, backY = 0, frontX = 0, frontY = 0;
        float backScale = 1, frontScale = 1;
        int32_t backShadowX = 0, backShadowY = 0, frontShadowX = 0, frontShadowY = 0;
        float backShadowScaleX = 1, backShadowScaleY = 1, frontShadowScaleX = 1, frontShadowScaleY = 1;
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
    Ref<Slider> backSliderX, backSliderY, backSliderScale;
    Ref<Slider> backSliderShadowX, backSliderShadowY, backSliderShadowScaleX, backSliderShadowScaleY;
    Ref<Slider> frontSliderX, frontSliderY, frontSliderScale;
    Ref<Slider> frontSliderShadowX, frontSliderShadowY, frontSliderShadowScaleX, frontSliderShadowScaleY;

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
