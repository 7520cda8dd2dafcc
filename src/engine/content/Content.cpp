/*
 * Turns an address into an asset: what the store holds comes first, then a file whose extension
 * belongs to a fitting kind, then the finders, and last an error in the log. LoadAsync takes the
 * same path in two halves: a job reads the bytes, and CompleteLoads, a step of the frame, makes
 * the asset from them and calls back. Readers may load further assets while they run, so loads can
 * be nested. All of it shares one store without a lock, so jobs must not touch it.
 */
#include "engine/content/Content.h"
#include "engine/base/Log.h"
#include "engine/base/Program.h"
#include "engine/base/Workers.h"
#include "engine/content/AssetKind.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include <algorithm>
#include <chrono>
#include <deque>
#include <set>

using std::filesystem::path;

// Held by the copies of a handle and by the queue, so a load is completed even if its caller drops
// the handle.
struct LoadHandle::Load {
    const TypeInfo* type;
    std::string address;
    Callback completed;
    Status status = Status::Loading;
    AssetRef<Asset> result = {};
    Job<Bytes> bytes = {}; // Empty: nothing to read, or read already.

    void Complete();
};

namespace {
std::vector<const AssetKind*>& Kinds() { // Filled before main starts, in any order of the files.
    // Made at the first call, since a kind in another file may register before the statics of this
    // file are constructed.
    static auto& kinds = *new std::vector<const AssetKind*>;
    return kinds;
}

// Being transparent, it lets the maps be searched by a string_view without making a string.
struct AddressHash {
    using is_transparent = void;
    size_t operator()(std::string_view address) const { return std::hash<std::string_view>()(address); }
};
struct Loaded {
    const AssetKind* kind;
    std::shared_ptr<Asset> asset;
};

// Never destroyed: what is loaded would outlive the device that it was loaded for.
struct Store {
    path folder, patch;
    // One asset of each kind for an address.
    std::unordered_multimap<std::string, Loaded, AddressHash, std::equal_to<>> loaded;
    // Assets that finders have found within others.
    std::unordered_map<std::string, std::weak_ptr<Asset>, AddressHash, std::equal_to<>> parts;
    std::vector<path> beingRead; // Files that readers on the stack are loading.
    // In the order of the requests: LoadAsync adds at the back, CompleteLoads takes from the
    // front.
    std::deque<std::shared_ptr<LoadHandle::Load>> underWay;
};
Store& TheStore() {
    static Store& store = *new Store;
    return store;
}

// Cuts at the first dot after the last slash: "SoundBgm/stage.ogg" becomes "SoundBgm/stage", and
// dots in folder names stay. Without a slash, npos + 1 is 0 and the search begins at the start.
std::string_view WithoutExtension(std::string_view address) {
    return address.substr(0, address.find('.', address.rfind('/') + 1));
}

// The extension is tested first, as a finder's kind would otherwise match a folder that has the
// bare address.
bool HasFile(const AssetKind& kind, const std::string& address) {
    std::error_code error;
    return !kind.extension.empty() && std::filesystem::exists(Content::FileOf(address + kind.extension), error);
}

std::shared_ptr<Asset> FindLoaded(const TypeInfo& type, std::string_view address) {
    const auto [first, last] = TheStore().loaded.equal_range(address);
    for (auto found = first; found != last; ++found)
        if (found->second.kind->type->Is(type)) return found->second.asset;
    // Parts are held weakly: lock gives null once the last user has let go, and the caller then
    // searches anew.
    const auto part = TheStore().parts.find(address);
    const auto found = part == TheStore().parts.end() ? nullptr : part->second.lock();
    return found && found->GetType().Is(type) ? found : nullptr;
}

// The first registered kind that fits and has a file wins. Asking for the base type Asset finds a
// file of whatever kind, as LogMissing does.
const AssetKind* FindFileKind(const TypeInfo& type, const std::string& address) {
    for (const AssetKind* kind : AssetKind::All())
        if (kind->type->Is(type) && HasFile(*kind, address)) return kind;
    return nullptr;
}

std::shared_ptr<Asset> ReadAsset(const AssetKind& kind, const std::string& address, const Job<Bytes>& bytes) {
    const path file = Content::FileOf(address + kind.extension);
    auto& beingRead = TheStore().beingRead;
    // An asset enters the store only after it is read, so one that contains itself would not be
    // found there and would be read without end.
    if (std::ranges::find(beingRead, file) != beingRead.end()) {
        Log::Error("{}: expected an asset that does not contain itself", file.string());
        return nullptr;
    }
    beingRead.push_back(file);
    std::shared_ptr<Asset> asset;
    try {
        // Without a job the file is read here. Either way it happens within the try, so an
        // unreadable file is logged like a damaged one.
        asset = kind.read({address, file, bytes ? bytes.Get() : Files::Read(file)});
    } catch (const std::exception& error) {
        Log::Error("Loading {}: {}", address + kind.extension, error.what());
    }
    // Reached after a caught error too; a file left on the list would seem to contain itself at
    // the next attempt.
    beingRead.pop_back();
    if (!asset) return nullptr;
    asset->Address = address;
    asset->Name = address.substr(address.rfind('/') + 1);
    TheStore().loaded.emplace(address, Loaded{&kind, asset});
    return asset;
}

std::shared_ptr<Asset> FindPart(const TypeInfo& type, const std::string& address) {
    for (const AssetKind* kind : AssetKind::All())
        if (kind->find && kind->type->Is(type))
            if (auto asset = kind->find(address)) {
                TheStore().parts[address] = asset;
                return asset;
            }
    return nullptr;
}

void LogMissing(const TypeInfo& type, const std::string& address) {
    const AssetKind* other = FindFileKind(Asset::StaticType(), address);
    Log::Error("{}: expected content of type {}, found {}", (Content::Folder() / address).string(), type.name,
               other ? other->type->name : "nothing");
}

// Looks in the store again, although callers have done so: of two requests for one address that
// wait together, the second gets the asset of the first.
std::shared_ptr<Asset> LoadAsset(const TypeInfo& type, const std::string& address, const Job<Bytes>& bytes) {
    if (auto loaded = FindLoaded(type, address)) return loaded;
    if (const AssetKind* kind = FindFileKind(type, address)) return ReadAsset(*kind, address, bytes);
    if (auto part = FindPart(type, address)) return part;
    LogMissing(type, address);
    return nullptr;
}

void CompleteLoads() {
    using Clock = std::chrono::steady_clock;
    constexpr auto mostOfAFrame = std::chrono::milliseconds(8);
    const auto start = Clock::now();
    auto& underWay = TheStore().underWay;
    // Loads that callbacks ask for are finished in the next frame.
    for (size_t count = underWay.size(); count > 0; --count) {
        // A copy, which keeps the load alive once it is off the queue.
        const auto load = underWay.front();
        if (!Content::CompletesAtOnce) {
            // Stops at the first load that is not ready, even if later ones are, which keeps the
            // order. The time is checked before each load: with loads of 5 ms, the second starts
            // at 5 ms, and the third, at 10 ms, waits for the next frame.
            const bool isRead = !load->bytes || load->bytes.IsDoneBy(start);
            if (!isRead || Clock::now() - start > mostOfAFrame) return;
        }
        underWay.pop_front();
        // Does nothing if Wait has completed the load or Release has ended it; the callback comes
        // in both cases.
        load->Complete();
        Guarded(nullptr, load->address + ": what was to happen once it is loaded",
                [&] { load->completed(LoadHandle(load)); });
    }
}
[[maybe_unused]] const bool completesLoads = (Frame::AddStep(FramePhase::Posted, CompleteLoads), true);
}

const std::vector<const AssetKind*>& AssetKind::All() {
    return Kinds();
}

// The list keeps the address of this object and never drops it, so a kind must live until the
// program ends.
AssetKind::AssetKind(const TypeInfo& type, std::string extension, Reader read, void (*prepare)())
    : type(&type), extension(std::move(extension)), read(std::move(read)), prepare(prepare) {
    Kinds().push_back(this);
}
AssetKind::AssetKind(const TypeInfo& type, Finder find) : type(&type), find(std::move(find)) {
    Kinds().push_back(this);
}

void LoadHandle::Load::Complete() {
    if (status != Status::Loading) return;
    result = AssetRef<Asset>(LoadAsset(*type, address, bytes));
    status = result ? Status::Succeeded : Status::Failed;
    // Nothing needs them again, and a handle that is kept would keep them in memory.
    bytes = {};
}

LoadHandle::Status LoadHandle::GetStatus() const {
    return load_ ? load_->status : Status::None;
}

AssetRef<Asset> LoadHandle::Result() const {
    return load_ ? load_->result : nullptr;
}

// Completes this load ahead of those before it, and blocks while its bytes are still being read.
// It stays in the queue for its callback.
void LoadHandle::Wait() const {
    if (load_) load_->Complete();
}

// Without the status Loading, Complete returns at once, so a load released early never makes its
// asset. One already made stays in the store.
void LoadHandle::Release() {
    if (!load_) return;
    load_->status = Status::None;
    load_->result = nullptr;
}

AssetRef<Asset> Content::Load(const TypeInfo& type, std::string_view address) {
    const std::string_view plain = WithoutExtension(address);
    if (auto loaded = FindLoaded(type, plain)) return AssetRef<Asset>(std::move(loaded));
    return AssetRef<Asset>(LoadAsset(type, std::string(plain), {}));
}

std::vector<AssetRef<Asset>> Content::LoadAll(const TypeInfo& type, std::string_view folder) {
    // A set, since x.json and x.csv give the same address, and for the order. A folder that can't
    // be opened gives an empty list.
    std::set<std::string> addresses;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(Folder() / folder, error))
        addresses.insert(fmt::format("{}/{}", folder, entry.path().stem().string()));
    std::vector<AssetRef<Asset>> found;
    // Exists is asked first, as Load would log an error for each file of another type.
    for (const std::string& address : addresses)
        if (Exists(type, address))
            if (const auto asset = Load(type, address)) found.push_back(asset);
    return found;
}

// A file only has to be there: a damaged one counts too. Finders are really asked, and what they
// find is remembered.
bool Content::Exists(const TypeInfo& type, std::string_view address) {
    const std::string plain(WithoutExtension(address));
    return FindLoaded(type, plain) || FindFileKind(type, plain) || FindPart(type, plain);
}

LoadHandle Content::LoadAsync(const TypeInfo& type, std::string_view address, LoadHandle::Callback completed) {
    auto load = std::make_shared<LoadHandle::Load>(&type, std::string(WithoutExtension(address)), std::move(completed));
    // What is loaded, missing or found by a finder has no bytes to read, but queues like the rest.
    // The path is worked out here and not in the job, since FileOf uses the store.
    if (!FindLoaded(type, load->address))
        if (const AssetKind* kind = FindFileKind(type, load->address))
            load->bytes = Job<Bytes>([file = FileOf(load->address + kind->extension), prepare = kind->prepare] {
                if (prepare) prepare();
                return Files::Read(file);
            });
    TheStore().underWay.push_back(load);
    return LoadHandle(load);
}

// If the asset is still in use, it lives on there, and the next Load reads a second one.
void Content::Release(const Asset& asset) {
    std::erase_if(TheStore().loaded, [&](const auto& entry) { return entry.second.asset.get() == &asset; });
}

void Content::UnloadUnused() {
    // A count of 1 is the store's own reference. If A holds B, B may go only in the pass after A;
    // two that hold each other stay.
    const auto isUnused = [](const auto& entry) { return entry.second.asset.use_count() == 1; };
    while (std::erase_if(TheStore().loaded, isUnused)) {} // Again for what they held.
}

void Content::SetFolder(path folder) {
    TheStore().folder = std::move(folder);
    TheStore().loaded.clear();
    TheStore().parts.clear();
}

void Content::SetPatchFolder(path folder) {
    // The same folder again must not cost all that is loaded.
    if (folder == TheStore().patch) return;
    TheStore().patch = std::move(folder);
    TheStore().loaded.clear();
    TheStore().parts.clear();
}

path Content::FileOf(const std::string& name) {
    const path& patch = TheStore().patch;
    std::error_code error;
    // An empty patch folder would make the name relative to the working directory.
    const bool isPatched = !patch.empty() && std::filesystem::exists(patch / name, error);
    return (isPatched ? patch : Folder()) / name;
}

const path& Content::Folder() {
    path& folder = TheStore().folder;
    if (folder.empty()) folder = FindData("content");
    return folder;
}
