/*
 * Copies chosen values of the target's rectangle onto its own, each with its padding added. Update
 * does this every frame, so whatever else writes a copied value is overwritten at the next one.
 */
#include "game/ui/screen/FollowRT.h"

void FollowRT::Declare(Fields<FollowRT>& fields) {
    fields("target", &FollowRT::target).Optional();
    fields("CopyAnchorMin", &FollowRT::CopyAnchorMin);
    fields("AnchorMinPadding", &FollowRT::AnchorMinPadding);
    fields("CopyAnchorMax", &FollowRT::CopyAnchorMax);
    fields("AnchorMaxPadding", &FollowRT::AnchorMaxPadding);
    fields("CopyAnchoredPosition", &FollowRT::CopyAnchoredPosition);
    fields("AnchoredPositionPadding", &FollowRT::AnchoredPositionPadding);
    fields("CopySizeDelta", &FollowRT::CopySizeDelta);
    fields("SizeDeltaPadding", &FollowRT::SizeDeltaPadding);
}

void FollowRT::Execute() {
    // The target is optional in layouts; without one the rectangle stays as it is.
    if (!target) return;
    const Rectangle& other = target->Rect();
    Rectangle& self = Rect();
    // SetAnchors takes both corners, so the one that isn't copied is passed back unchanged.
    if (CopyAnchorMin) self.SetAnchors(other.AnchorMin() + AnchorMinPadding, self.AnchorMax());
    if (CopyAnchorMax) self.SetAnchors(self.AnchorMin(), other.AnchorMax() + AnchorMaxPadding);
    if (CopyAnchoredPosition) self.SetPosition(other.Position() + AnchoredPositionPadding);
    if (CopySizeDelta) self.SetSizeOffset(other.SizeOffset() + SizeDeltaPadding);
}
