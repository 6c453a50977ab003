#include "sample/content/draw/Drawing.h"

#include "stage/pack/writer.h"

namespace sample {

Recipe picture(const std::string& path, double width, double height, Drawing drawing) {
    return {{path}, [=] {
                Canvas canvas(width, height);
                drawing(canvas);
                return std::vector<stage::Bytes>{stage::pack::writePng(canvas.pixels())};
            }};
}

} // namespace sample
