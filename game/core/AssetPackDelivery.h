#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Routine.h"

// One pack on its way to this device.
class AssetPackRequest {
  public:
    enum class Status { Pending, WaitingForWifi, Retrieving, Available, Failed, Canceled };
    enum class Error { NoError, PackUnavailable, InsufficientStorage, NetworkError };

    AssetPackRequest(std::string name, std::filesystem::path file) : name_(std::move(name)), file_(std::move(file)) {}
    ~AssetPackRequest();
    AssetPackRequest(const AssetPackRequest&) = delete;
    AssetPackRequest& operator=(const AssetPackRequest&) = delete;

    const std::string& Name() const { return name_; }
    Status GetStatus() const { return status_; }
    Error GetError() const { return error_; }
    static std::string_view NameOf(Error error);
    bool IsDone() const { return status_ >= Status::Available; }  // well or not
    float DownloadProgress() const { return progress_; }          // 0..1
    void AttemptCancel();
    const std::filesystem::path& File() const { return file_; }  // once it is available

  private:
    friend class AssetPackDelivery;
    void End(Error error);

    std::string name_;
    std::filesystem::path file_;
    bool isCopy_ = false;
    Status status_ = Status::Pending;
    Error error_ = Error::NoError;
    float progress_ = 0;
};

// Brings the content of the Android phone edition to the device after the program has started. This one stands in for
// the platform's service: packs that stand beside the program count as delivered. To try the other cases it can be told
// to take its time, to wait for Wi-Fi or to fail, and then really copies them.
class AssetPackDelivery {
  public:
    enum class Mode {
        Ready,
        Slow,  // some seconds for each pack
        Wifi,  // waits before the first pack until the player has allowed the use of cellular data
        Fail,  // the fourth pack breaks off half-way when it is first asked for
    };
    static void SetMode(Mode mode);

    static std::shared_ptr<AssetPackRequest> RetrieveAssetPackAsync(std::string_view name);
    // Asks the player whether cellular data may be used. Here the answer is yes, after a moment.
    static void ShowCellularDataConfirmation();

  private:
    static Routine Deliver(std::shared_ptr<AssetPackRequest> request, std::filesystem::path source);
};
