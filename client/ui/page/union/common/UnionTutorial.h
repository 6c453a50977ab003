// One section of the union's tutorial while it plays: the dim, a talk scene, what is lit above the dim, and a back key
// that does nothing. Its page disposes it, which puts all of that right and stores nothing.
#pragma once

#include "client/database/data/device.h"
#include "stage/base/Disposable.h"

#include <functional>
#include <memory>
#include <vector>

namespace stage {
class DisplayObject;
}

class UnionTutorial final : public stage::Disposable {
public:
    enum Scene { OPENING = 1, ENTRANCE, FOUNDED, JOINED };
    using Section = int TUserTutorialModelData::*;
    static constexpr Section FIRST = &TUserTutorialModelData::unionTutorialFirstCompleted,
                             SECOND = &TUserTutorialModelData::unionTutorialSecondCompleted;

    // Neither this device nor the server knows of its end.
    [[nodiscard]] static bool isDue(Section section);
    static void complete(Section section);

    // On the home page: a scene, then the way to the footer's union button. None when it is not due.
    [[nodiscard]] static std::shared_ptr<UnionTutorial> playOpening();

    UnionTutorial();
    void dispose() override;

    void light(std::shared_ptr<stage::DisplayObject> object); // above the dim, and above what is there
    void play(Scene scene, std::function<void()> ended, std::function<void()> progress = nullptr);

private:
    void pointAtFooter();

    std::vector<std::shared_ptr<stage::DisplayObject>> _shown;
};
