// A root and what belongs to it as a whole. There are two: the main tree, and the overlay above everything.
#pragma once

#include "stage/display/Container.h"

namespace stage {

class DisplayTree final {
public:
    DisplayTree();
    ~DisplayTree();
    DisplayTree(const DisplayTree&) = delete;
    DisplayTree& operator=(const DisplayTree&) = delete;

    [[nodiscard]] const std::shared_ptr<Container>& root() const { return _root; }
    void setRoot(std::shared_ptr<Container> root);                   // sends the stage events
    [[nodiscard]] static DisplayTree* of(const DisplayObject& root); // none for the top of a loose branch

    // One delivery for each object that listens: the roots' first, the others in order of registration. An object that
    // begins to listen meanwhile hears the next one; one that has left the stage by its turn is skipped.
    static void sendFrame(double passedTime);

    // Whether something visible has changed since the picture before.
    [[nodiscard]] bool changed() const;
    static void pictureDrawn() { DisplayObject::nextPicture(); }

private:
    friend class DisplayObject;
    static void listens(DisplayObject& object, bool any);

    std::shared_ptr<Container> _root;
};

} // namespace stage
