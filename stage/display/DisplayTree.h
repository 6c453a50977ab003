// A root and what belongs to it as a whole. There are two: the main tree, and the overlay above everything.
#pragma once

#include "stage/display/Container.h"

namespace stage {

class DisplayTree final {
public:
    DisplayTree() = default;
    ~DisplayTree();
    DisplayTree(const DisplayTree&) = delete;
    DisplayTree& operator=(const DisplayTree&) = delete;

    [[nodiscard]] const std::shared_ptr<Container>& root() const { return root_; }
    void setRoot(std::shared_ptr<Container> root); // sends the stage events

    // One delivery for each object that listens; the root's first, the others in order of registration.
    static void sendFrame(double passedTime, const std::vector<DisplayTree*>& trees);

    [[nodiscard]] static DisplayTree* of(const DisplayObject& root);

    // Counts the pictures drawn, so that changes are noted only once for each.
    static void pictureDrawn();
    [[nodiscard]] bool changed() const; // something visible has changed since the last picture

private:
    std::shared_ptr<Container> root_;
};

} // namespace stage
