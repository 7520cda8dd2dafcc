// Everything that is loaded from content: textures, templates, clips, sounds … Shared by all its users, and freed with
// the last of them.
#pragma once
#include "engine/base/Ref.h"
#include <memory>
#include <string>

class Asset : public Object {
public:
    std::string Name;    // Without folder and extension.
    std::string Address; // <AssetCategory>/<name>, empty when made at run time.
    static const TypeInfo& StaticType();
    const TypeInfo& GetType() const override { return StaticType(); }
};

// Keeps an asset loaded. T may be incomplete where the handle is a member.
template <class T> class AssetRef {
public:
    AssetRef() = default;
    AssetRef(std::nullptr_t) {}
    AssetRef(std::shared_ptr<T> asset) : asset_(std::move(asset)) {}
    // For the loader, which has tested the type.
    static AssetRef FromAny(std::shared_ptr<Asset> asset) {
        AssetRef ref;
        ref.asset_ = std::move(asset);
        return ref;
    }

    T* Get() const { return static_cast<T*>(asset_.get()); }
    T* operator->() const { return MustHold(Get()); }
    T& operator*() const { return *MustHold(Get()); }
    explicit operator bool() const { return asset_ != nullptr; }
    const std::shared_ptr<Asset>& Any() const { return asset_; }

    friend bool operator==(const AssetRef& a, const AssetRef& b) { return a.asset_ == b.asset_; }
    friend bool operator==(const AssetRef& a, std::nullptr_t) { return !a.asset_; }

private:
    std::shared_ptr<Asset> asset_;
};
