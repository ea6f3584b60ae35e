#pragma once

#include "engine/core/Json.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

// What moves on a map by itself: glitter on the water, smoke over roofs, butterflies. Each map describes it in four
// trees of images and jointed bodies, which lie at four depths: under the ground's picture, on the ground, over people
// and over everything. A map without them has four empty ones.
class ManagerVFX : public Registered<ManagerVFX> {
  public:
    static void Declare(Fields<ManagerVFX>& fields);

    void Clear();
    void ReloadMapVFX();  // those of the map that the hero is on
    Object* GetPreBottomContainer() const { return containerPreBottom.Get(); }
    Object* GetBottomContainer() const { return containerBottom.Get(); }
    Object* GetPreTopContainer() const { return containerPreTop.Get(); }
    Object* GetTopContainer() const { return containerTop.Get(); }

    // None, with a line in the log that tells why, when anything in the tree can't be built.
    static Object* DeserializeVFXRectTransform(const Json& node, Object& parent);
    // The text that builds this tree again. Its bodies have to be of that catalog.
    static std::string SerializeRectTransform(const Object& root, std::string_view patchID = "patch-1");

    Ref<Object> RT_PRE_BOTTOM, RT_BOTTOM, RT_PRE_TOP, RT_TOP;

  private:
    void SetupContainers();

    Ref<Object> containerPreBottom, containerBottom, containerPreTop, containerTop;
};
