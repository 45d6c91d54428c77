#include <utility>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchOption.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/draw/Camera.h"

namespace sorel::varnu::graphics {

namespace {

using host::Matrix4;
using LayerMesh = MeshManager::LayerMesh;

// One of the lists that are drawn into the picture, merged by the places of their entries.
struct Slot {
    const MeshManager* manager;
    Matrix4 matrix;
    size_t next = 0;

    bool HasNext() const { return next < manager->LayerMeshes().size(); }
    const LayerMesh& Next() const { return manager->LayerMeshes()[next]; }
};

// The slot whose next entry comes first; of equal ones the first slot's.
Slot* FindNext(std::vector<Slot>& slots) {
    Slot* first = nullptr;
    for (Slot& slot : slots) {
        if (slot.HasNext() && (first == nullptr || slot.Next().Queue < first->Next().Queue)) first = &slot;
    }
    return first;
}

// Each once: the indices of a piece name its corners in turn before they come back to one.
void LogCorners(const LayerMesh& mesh) {
    int next = 0;
    for (int i = mesh.First; i < mesh.First + mesh.Count; i++) {
        const int corner = mesh.Group->indicies[static_cast<size_t>(i)];
        if (corner < next) continue;
        next = corner + 1;
        const host::Vec3& at = mesh.Group->verticies[static_cast<size_t>(corner)];
        Log::AddLogMesh(mesh.Builder->GetMaterial()->GetImage().Get(), at.x, at.y, at.z);
    }
}

bool IsFormChanging() {
    const Ptr<ui::IApplication> app = ui::IApplication::GetCurrentApp();
    const Ptr<form::FormManagerBase> forms = app ? app->GetFormManager() : nullptr;
    return forms && forms->IsFormChanging();
}

}  // namespace

void Offscreen::Pass() {
    if (!image_ || dispose_ || postRenderLock_ || isPassing_) return;
    // A picture that is drawn once has no layout, and no later turn.
    if (GetLayout && IsFormChanging()) return;
    const std::shared_ptr<Offscreen> keep = weak_from_this().lock();  // callbacks may let go of it
    postRenderLock_ = isPassing_ = true;
    const bool wasRendering = std::exchange(rendering_, true);
    ui::Graphics* const current = ui::Graphics::current_;  // of a paint that this pass interrupts
    const auto sample = Profiler::BeginSample("Offscreen");
    const Guard end([&] {
        ui::Graphics::current_ = current;
        rendering_ = wasRendering;
        isPassing_ = false;
        if (dispose_) Destroy();
    });
    try {
        if (std::exchange(clear_, false)) Clear(0);
        PrepareStatics();
        const bool drawn = PaintDynamic();
        if (drawn) {
            if (!blur_) guiSkip_ = false;
            DrawMeshes();
            if (!guiSkip_) MoveTasks();
        }
        KeepPicture();
        if (blur_) UpdateBlur(drawn);
    } catch (const std::exception& error) {
        Swallow(error);
    }
}

void Offscreen::PrepareStatics() {
    if (graDynamics_->GetMeshManager()->CheckBrokenMesh()) isEmpty_ = true;
    if (!graStatics_) return;
    const auto hasSlot = [&](auto check) {
        for (int id = 0; id < graStatics_->GetMeshManagerCount(); id++) {
            const Ptr<MeshManager> manager = graStatics_->GetMeshManager(id);
            if (manager && check(*manager)) return true;
        }
        return false;
    };
    if (hasSlot([](const MeshManager& manager) { return manager.CheckBrokenMesh(); })) staticRenderd_ = false;
    if (!staticRenderd_) RenderStatics();
    // A layer that was just drawn anew has nothing left to take out.
    if (hasSlot([](const MeshManager& manager) { return manager.AlterStaticMesh; })) RenderAlterStatics(nullptr);
}

bool Offscreen::PaintDynamic() {
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    const Ptr<ui::Graphics> g = canvas.BeginPaint(graDynamics_, -1);
    if (!g) return false;

    // The callback fills the lists anew; when it doesn't draw, they stay as they were.
    ui::Image& image = *image_;
    const int texts = image.textRenderTasks_.Size();
    const int balloons = image.balloonRenderTasks_.Size();
    const int touches = image.touchTasks_.Size();
    touchComponentBuffer_.clear();
    for (int i = 0; i < touches; i++) touchComponentBuffer_.push_back(image.touchTasks_[i].Component);
    image.textRenderTasks_.RemoveAllElementsKeep();
    image.balloonRenderTasks_.RemoveAllElementsKeep();
    image.touchTasks_.RemoveAllElementsKeep();

    bool drawn = true;
    {
        const Guard endPaint([&] {
            canvas.EndPaint(g, -1);
            isEmpty_ = false;
        });
        if (useDensity_ > 1) g->Scale(static_cast<float>(useDensity_ * 100));
        if (DynamicRender) drawn = DynamicRender(*g, *this);
    }
    if (drawn) {
        for (const Ref<surface::TouchComponent>& component : touchComponentBuffer_) {
            component->hasCount--;
            if (component->option) component->option->hasCount--;
        }
    } else {
        image.textRenderTasks_.elementCount = texts;
        image.balloonRenderTasks_.elementCount = balloons;
        image.touchTasks_.elementCount = touches;
    }
    touchComponentBuffer_.clear();
    return drawn;
}

void Offscreen::DrawMeshes() {
    auto depth = static_cast<float>(graDynamics_->GetCameraDepth());
    if (useLowDepthScaling_ && graDynamics_->GetMeshManager()->IsLowDepth())
        depth = static_cast<float>(ToInt(depth * lowDepthScaling_));
    const Matrix4 camera = Matrix4::Translate(0, 0, depth);

    static std::vector<Slot> slots;  // keeps its memory; no other pass begins while meshes are drawn
    slots.assign(1, {graDynamics_->GetMeshManager().Get(), dynamicTransform_ * camera});
    // The static layer starts at the top, so that it doesn't depend on the picture's height.
    const Matrix4 top = Matrix4::Translate(0, static_cast<float>(Height()), 0) * camera;
    for (int id = 0; graStatics_ && id < graStatics_->GetMeshManagerCount(); id++) {
        const auto place = static_cast<size_t>(id);
        const Matrix4& own = place < staticTransform_.size() ? staticTransform_[place] : staticTransformGen_;
        if (const auto manager = graStatics_->GetMeshManager(id)) slots.push_back({manager.Get(), own * top});
    }

    const LayerMesh* last = nullptr;
    while (Slot* slot = FindNext(slots)) {
        const auto sample = Profiler::BeginSample("DrawMesh");
        const int queue = slot->Next().Queue;
        for (; slot->HasNext() && slot->Next().Queue == queue; slot->next++) {
            const LayerMesh& mesh = slot->Next();
            if (last != nullptr && last->Layer != mesh.Layer) graDynamics_->GLClear(true, false, false);
            MeshManager::DrawLayerMesh(mesh, last, slot->matrix);
            if (Log::IsLoggingMesh) LogCorners(mesh);
            last = &mesh;
        }
    }

    lastRenderMaterials_.clear();
    for (const Slot& slot : slots) {
        for (const Own<MeshBuilder>& builder : slot.manager->Builders()) {
            if (builder->GetVertexCount() > 0) lastRenderMaterials_.push_back(builder->GetMaterial());
        }
    }
}

// What the picture shows is in use, whether it was drawn anew or not.
void Offscreen::KeepPicture() const {
    for (const Ref<Material>& material : lastRenderMaterials_) {
        material->NotAccessFrame = 0;
        if (material->GetImage()) material->GetImage()->checkCount_ = Config::checkCount_;
    }
}

void Offscreen::MoveTasks() {
    const auto move = [&](auto& tasks) {
        for (int i = 0; i < tasks.Size(); i++) {
            const host::Vec3 place = dynamicTransform_.Map({tasks[i].X, -tasks[i].Y, 0});
            tasks[i].X = place.x;
            tasks[i].Y = -place.y;
        }
    };
    move(image_->textRenderTasks_);
    move(image_->balloonRenderTasks_);
}

}  // namespace sorel::varnu::graphics
