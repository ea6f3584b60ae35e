/*
 * Fills a row of the store from a product code, by which the name, description and price are asked
 * of ServiceMobile at each fill; only the picture comes from the model itself.
 */
#include "game/ui/lists/OSAUIPremiumProducts.h"

#include "game/foundation/audio/SFX.h"
#include "game/ui/screen/ServiceMobile.h"

void OSAUIPremiumProducts::UpdateViewsHolder(OSA_ViewHolder_UIPremiumProducts& views,
                                             const OSA_ItemModel_UIPremiumProducts& model) {
    const std::string description = ServiceMobile::GetLocalizedProductDescription(model.productCode);
    views.label_title->SetText(ServiceMobile::GetLocalizedProductName(model.productCode));
    views.label_description->SetText(description);
    // The same text as in the description, for a second label of the row.
    views.label_detail->SetText(description);
    views.label_price->SetText(ServiceMobile::GetLocalizedProductPriceString(model.productCode));
    views.iconDisplay->SetSprite(model.productImage);
    views.iconDisplay->SetEnabled(model.productImage != nullptr);
    // Product pictures may differ in size, so the display takes the size of the new one; with no
    // picture it is only disabled.
    if (model.productImage != nullptr) views.iconDisplay->UseNativeSize();
    SFX::PlayGenericCursorMove();
}
