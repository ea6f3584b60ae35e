#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/core/UpwardLink.h"

// The service of the phone editions. Here is its part that everyone needs who draws for a phone: it notices when the
// screen changes, and knows how scenes and screens are scaled and placed on each shape of display. It also counts when
// to ask for a rating. Purchases, accounts and the cloud have classes of their own in game/online/core.
class ServiceMobile : public Registered<ServiceMobile> {
  public:
    // Made once, on phones, and stays for the whole run.
    static void Initialize();
    static Ref<ServiceMobile> instance;

    // How one shape of display is served. Scales and places of -1 leave a screen its own layout.
    struct ResolutionProfile {
        float mapScale = 1;
        float pictureScale = 1;
        float titleBackgroundScale = 1;
        float battleScale = 1;
        float creationSceneScale = 1;
        float zurovBattleSceneScale = -1;
        float worldmapScale = 1;
        float worldmapViewportYMultiplier = 1;
        bool worldmapUseTabletViewports = false;
        float palmayaShipSceneScale = -1;
        float numberGuessingSceneScale = -1;
        float zurovAirshipBattleScale = -1;
        float zurovAirshipHitScale = -1;
        int32_t settingsOSAWidthOverride = -1;
        int32_t settingsOSASlotHeightOverride = -1;
        float settingsOSASlotIconScaleMultiplier = 1;
        float battleTransitionScale = 1;
        Vec2 battleSideWindowsOffset;
        float evolutionSceneScale = -1;
        float evolutionSceneMonsterYOverride = -1;
        float postCaptureRightPanelsScaleOverride = -1;
        float prologueScale = 1;
        int32_t creationCharacterSelectionWindowXPosition = 0;
        float shopCanvasScalingRatio = 1;
        Vec2 shopCoinsBoxPosition{-40, -120};
        int32_t contextMenuOSAButtonWidthWhenRightPlacement = 0;
        int32_t contextMenuOSAButtonXWhenRightPlacement = 0;
        float menuDatabaseSorterScale = 1;
        Vec2 postBattleCoinsBoxPosition{-330, -336};
        Vec2 learningCoinsBoxPosition{-40, -73};
        int32_t battleSkillsBackButtonVerticalPadding = 0;
        Vec2 skyfallPosition;
        float skyfallScale = 1;
        float skyfallBGScale = 1;
        double baseWidth = 1920;  // the size that the profile was made for
        double baseHeight = 1080;
        std::vector<std::string> tags;  // that phone set-ups of single objects ask for
        std::map<std::string, Vec2, std::less<>> tutorialCaptureArrows;
        Vec2 tutorialCaptureLumotrapExplanationWindowPositionOverride;

        bool HasTag(std::string_view tag) const;
        float RawMapScale() const { return mapScale; }
        float RawPictureScale() const { return pictureScale; }
        float VirtualizedMapScale() const;
        float VirtualizedPictureScale() const;
    };
    // By width divided by height.
    static const std::map<double, ResolutionProfile>& AspectRatioToMapScale();
    // The nearest one to the present screen; of two equally near ones that of the smaller ratio.
    static const ResolutionProfile* ComputeCurrentResolutionProfile();
    static const ResolutionProfile* PhoneProfile();  // the same on phones, none elsewhere
    static float GetScaleFactorForMaps();

    // Differs from what was seen last once the screen has changed. Looked at twice a second.
    static inline int32_t ResolutionChangeCode = 0;

    enum class ViewportSizeCalculationMode { UseScreenSize, UseCurrentResolution };
    ViewportSizeCalculationMode viewportCalculationMode = ViewportSizeCalculationMode::UseScreenSize;
    static ViewportSizeCalculationMode ViewportCalculationMode();

    // The names, descriptions and prices of what is sold, as the store tells them.
    struct ProductTexts {
        std::string name, description, price;
    };
    struct Store {
        UpwardCall<ProductTexts(std::string_view productCode)> textsOf;
    };
    static UpwardLink<Store> store;
    static std::string GetLocalizedProductName(std::string_view productCode) {
        return store->textsOf(productCode).name;
    }
    static std::string GetLocalizedProductDescription(std::string_view productCode) {
        return store->textsOf(productCode).description;
    }
    static std::string GetLocalizedProductPriceString(std::string_view productCode) {
        return store->textsOf(productCode).price;
    }

    // The game's page in the platform's store, and what this device remembers of the requests to rate it there.
    static const std::string& RatingURL();  // empty while there is no such page
    static bool HasOpenedRatingURLBefore();
    static void OpenRatingURL();
    static void ForgetOpeningOfRatingURL();
    static int32_t GetTimesBootedUIData();
    static void ReportUIDataBoot();
    static void ForgetTimesBootedUIData();
    static bool HasAskedRatingUIData();
    static void ReportAskedRatingUIData();
    static void ForgetAskedRatingUIData();
    static bool CanAskForRating() { return !RatingURL().empty() && !HasOpenedRatingURLBefore(); }

    void Created() override;
    void Update() override;

  private:
    static inline float resolutionChangeTimer = 10;  // the first frame looks at once
};
inline UpwardLink<ServiceMobile::Store> ServiceMobile::store{"ServiceMobile"};
