// The names of textures on the GPU. Sheets are let go at any time, also after the GPU has lost all of them or the
// window has gone; names that still mean something wait here until the renderer next draws.
#pragma once

#include <memory>
#include <vector>

namespace stage {

using GoneTextures = std::vector<unsigned>;

class GpuTexture final {
public:
    GpuTexture(unsigned name, const std::shared_ptr<GoneTextures>& context) : name_(name), context_(context) {}
    ~GpuTexture() {
        if (const auto context = context_.lock()) context->push_back(name_);
    }
    GpuTexture(const GpuTexture&) = delete;
    GpuTexture& operator=(const GpuTexture&) = delete;

    [[nodiscard]] unsigned name() const { return name_; }
    [[nodiscard]] bool isOf(const std::shared_ptr<GoneTextures>& context) const { return context_.lock() == context; }

private:
    unsigned name_;
    std::weak_ptr<GoneTextures> context_;
};

} // namespace stage
