/*
 * Keeps a countdown in seconds for each folder of frames. QuickFX adds to it when a protected
 * effect shows a picture, Update takes one off each second and drops what has run out, and the
 * asset code asks whether anything is left.
 */
#include "game/effects/ServiceProtectedGFX.h"

#include "engine/core/Time.h"

Ref<ServiceProtectedGFX> ServiceProtectedGFX::instance;

void ServiceProtectedGFX::Initialize() {
    if (instance) return;
    Object& object = Object::Create("Service_ProtectedGFX");
    object.Keep();
    instance = &object.Add<ServiceProtectedGFX>();
}

// Time adds up: two pictures from one folder at 5 seconds each protect it for 10.
void ServiceProtectedGFX::RegisterGFX(std::string_view id, float addedLifespan) {
    if (!instance) return;
    auto& lifespans = instance->gfxLifespans_;
    const auto found = lifespans.find(id);
    if (found == lifespans.end())
        lifespans.emplace(id, addedLifespan);
    else
        found->second += addedLifespan;
}

bool ServiceProtectedGFX::IsGFXCurrentlyProtected(std::string_view id) {
    if (!instance) return false;
    const auto found = instance->gfxLifespans_.find(id);
    return found != instance->gfxLifespans_.end() && found->second > 0;
}

// Whole seconds are counted; what a long frame lasts beyond one is dropped.
void ServiceProtectedGFX::Update() {
    timer_ += Time::Delta();
    if (timer_ < 1) return;
    timer_ = 0;
    for (auto& [id, lifespan] : gfxLifespans_) lifespan -= 1;
    std::erase_if(gfxLifespans_, [](const auto& entry) { return entry.second <= 0; });
}
