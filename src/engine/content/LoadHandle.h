// An asset that is being loaded, or was. Copies share the load: released once, none of them is valid any more.
#pragma once
#include "engine/base/Asset.h"
#include "engine/base/Delegate.h"

class LoadHandle {
public:
    enum class Status { None, Loading, Succeeded, Failed };
    using Callback = Delegate<void(const LoadHandle&)>;
    struct Load;

    LoadHandle() = default;
    explicit LoadHandle(std::shared_ptr<Load> load) : load_(std::move(load)) {}

    bool IsValid() const { return GetStatus() != Status::None; }
    bool IsDone() const { return GetStatus() == Status::Succeeded || GetStatus() == Status::Failed; }
    Status GetStatus() const;

    AssetRef<Asset> Result() const; // Empty during the load, after a failure and after Release.
    template <class T> AssetRef<T> Result() const {
        const AssetRef<Asset> result = Result();
        return result && result->GetType().Is(T::StaticType()) ? AssetRef<T>::FromAny(result.Any()) : nullptr;
    }
    void Wait() const; // The result is there afterwards; the callback still comes in the frame loop.
    void Release();    // Lets go of the result, which lives on where it is in use.

private:
    std::shared_ptr<Load> load_;
};
