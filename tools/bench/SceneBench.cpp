/*
 * Times the scene's own machinery without drawing: resuming sequences, hiding and moving an
 * object, and building objects from a template. The cases create their objects before the loop, or
 * the template that they copy, and remove them through Clear outside the timed part. Hosts full of
 * sequences serve twice: as the work itself, and as a crowd that sleeps while something else is
 * measured.
 */
#include "engine/scene/Component.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include <benchmark/benchmark.h>

namespace {
// The count is 1 while the part is shown and 0 while it is hidden, so both calls have a little
// work to do.
class Part : public Component {
public:
    int shown = 0;
    void OnShown() override { ++shown; }
    void OnHidden() override { --shown; }
    DESCRIBE_HERE(Part, Component, shown)
};

// Never ends: each frame resumes it and it waits for the next one.
Sequence Wait() {
    while (true) co_await NextFrame();
}
// A billion seconds are over 31 years, so it stays asleep for the whole run.
Sequence Sleep() {
    co_await Seconds(1e9);
}

// Hosts with 100 sequences each.
std::vector<Ref<SceneObject>> StartSequences(int count, Sequence (*sequence)()) {
    std::vector<Ref<SceneObject>> hosts;
    // 10'000 sequences make 100 hosts. A count that isn't a multiple of 100 is rounded down: 250
    // would start 200.
    for (int i = 0; i < count / 100; ++i) {
        Part* host = SceneObject::Create("host")->Add<Part>();
        for (int j = 0; j < 100; ++j) host->StartSequence(sequence());
        hosts.push_back(host->GetObject());
    }
    return hosts;
}
void Clear(const std::vector<Ref<SceneObject>>& objects) {
    for (SceneObject* object : objects) DestroyNow(object);
    Frame::Run(false);
}

void ResumeSequences(benchmark::State& state) {
    const auto hosts = StartSequences(10'000, Wait);
    for (auto _ : state) Frame::Run(false);
    Clear(hosts);
}
BENCHMARK(ResumeSequences)->Unit(benchmark::kMicrosecond)->Name("10,000 waiting sequences, all resumed");

void HideMoveShow(benchmark::State& state) {
    // The sleepers belong to other objects. If hiding or moving had to walk through all sequences,
    // it would show in the figure.
    const auto hosts = StartSequences(10'000, Sleep);
    SceneObject* left = SceneObject::Create("left");
    SceneObject* right = SceneObject::Create("right");
    SceneObject* object = SceneObject::Create("object", left);
    for (int i = 0; i < 12; ++i) object->Add<Part>();
    for (auto _ : state) {
        object->SetActive(false);
        // Changes sides in each round, so that the parent is a new one every time.
        object->SetParent(object->Parent() == left ? right : left);
        object->SetActive(true);
    }
    Clear(hosts);
    Clear({left, right});
}
BENCHMARK(HideMoveShow)->Unit(benchmark::kMicrosecond)->Name("hide, move and show an object of 12 components");

void InstantiateTemplate(benchmark::State& state) {
    std::string children;
    // 199 children and the root make the 200 objects. Each child also has a reference by name to
    // resolve.
    for (int i = 0; i < 199; ++i)
        children += R"({ "name": "child", "position": [1, 2], "Part": {}, "Described": { "target": "child" } },)";
    // Takes off the last comma, which JSON doesn't allow before the closing bracket.
    children.pop_back();
    const auto read = Template::Read(R"({ "name": "root", "children": [)" + children + "] }", "benchmark");
    for (auto _ : state) {
        SceneObject* copy = Instantiate(read->Root());
        // Destroying the copy isn't timed, and it keeps the copies from piling up.
        state.PauseTiming();
        Clear({copy});
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiateTemplate)->Unit(benchmark::kMicrosecond)->Name("instantiate a template of 200 objects");

// As many fields as a widget has.
class Described : public Component {
public:
    // The template gives only the target; the other fields keep the values that they have here.
    int width = 0, height = 0, depth = 0, fill = 0;
    Color color, other;
    Vector2 pivot, offset;
    std::string text = "some text", sprite = "Atlas/SomeSpriteName";
    Ref<SceneObject> target, left, right;
    std::vector<int> numbers;
    float alpha = 1;
    bool isOn = true, isOff = false;
    DESCRIBE_HERE(Described, Component, width, height, depth, fill, color, other, pivot, offset, text, sprite, target,
                  left, right, numbers, alpha, isOn, isOff)
};
}
