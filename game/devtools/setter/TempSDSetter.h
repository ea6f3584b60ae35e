/*
 * Pairs three graphics with three sets of data, all bound as fields, once the component starts.
 * Only tarvion is then played and activated here; the other two just receive their data.
 */
#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/SkeletonGraphic.h"

// Hands three bodies their data and shows the first, to try bodies that belong to no species yet.
class TempSDSetter : public Registered<TempSDSetter> {
  public:
    static void Declare(Fields<TempSDSetter>& fields) {
        fields("tarvion", &TempSDSetter::tarvion);
        fields("blaze", &TempSDSetter::blaze);
        fields("boscage", &TempSDSetter::boscage);
        fields("tarvionData", &TempSDSetter::tarvionData);
        fields("blazeData", &TempSDSetter::blazeData);
        fields("boscageData", &TempSDSetter::boscageData);
    }

    Ref<SkeletonGraphic> tarvion, blaze, boscage;
    std::shared_ptr<SkeletonData> tarvionData, blazeData, boscageData;

    // The three graphics must be bound by then, as they are used without a test. Data is set
    // before "idle" is played, since the animation comes from it.
    void Started() override {
        tarvion->SetData(tarvionData);
        blaze->SetData(blazeData);
        boscage->SetData(boscageData);
        tarvion->Play("idle", true);
        tarvion->Owner().SetActive(true);
    }
};
