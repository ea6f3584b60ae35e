/*
 * Offers the type, its states and its reasons for failure to other code, while Initialize and
 * TestUpload do nothing.
 */
#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// The adapter of the Epic Games store's services. This edition isn't linked to them.
class ServiceEpicGames : public Registered<ServiceEpicGames> {
  public:
    enum class State {
        Unintialized,
        Invalidated,
        WaitingAuthenticationPersistent,
        WaitingAuthenticationAccountPortal,
        WaitingAccessToken,
        WaitingProductUserID,
        WaitingAchievementDefinitions,
        Ready
    };
    enum class UploadSaveDataFailureReason {
        Unknown,
        NoPlatformInterface,
        NoPlayerDataStorageInterface,
        NoProductUserID,
        InvalidProductUserID,
        SDKWriteRequestFailed,
        NullSaveData,
        InvalidWriteHandler
    };
    static inline Ref<ServiceEpicGames> instance;

    static void Initialize() {}
    // Initialize doesn't set the instance, so a caller can't count on getting an object and should
    // be ready for null.
    static ServiceEpicGames* GetInstance() { return instance.Get(); }
    void TestUpload() {}
};
