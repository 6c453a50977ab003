/*
 * Plays the prologue as a chain of callbacks: a timer starts the first phrase, each piece starts
 * the next when its component calls back, and the last piece of a phrase starts the next phrase.
 * The pieces of the current phrase are shared between the two display methods, so phrases run
 * strictly one after another. After the last one, progress is recorded and the next page opens.
 */
#include "client/tutorial/opening/TutorialTopProloguePage.h"

#include "client/base/ApplicationController.h"
#include "client/base/TutorialConstant.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/opening/PrologueComponent.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/Color.h"
#include "client/utils/SimpleTimer.h"
#include "client/utils/packagedLines.h"
#include "stage/base/text16.h"

namespace {

const OpensByName<TutorialTopProloguePage> byName;

constexpr double PAUSE_BEFORE = 1500, PAUSE_AFTER = 2000; // milliseconds

struct Phrase {
    PrologueComponent::Type type;
    stage::Point place; // on the central 960 points
    int size;
    double seconds; // for each piece
    double spacing = 0;
    stage::Point moving = {};
};
constexpr auto LETTERS = PrologueComponent::TYPE_MOVE, WHOLE = PrologueComponent::TYPE_ALPHA;
// One for each line of prologue.txt.
constexpr Phrase PHRASES[] = {
    {LETTERS, {50, 50}, 40, 0.1, 40, {15, 0}},
    {LETTERS, {580, 20}, 80, 1, 40, {-15, 0}},
    {LETTERS, {120, 130}, 32, 0.05, 35, {15, 0}},
    {LETTERS, {610, 250}, 32, 0.2, 35, {15, 0}},
    {WHOLE, {160, 190}, 80, 1},
    {LETTERS, {100, 330}, 32, 0.1, 35, {0, 20}},
    {LETTERS, {610, 505}, 32, 0.2, 35, {15, 0}},
    {WHOLE, {390, 410}, 110, 4},
};

} // namespace

void TutorialTopProloguePage::createContents() {
    ApplicationController::setDeviceBackKeyEnabled(false); // until the clear dialog
    _phrases = packagedLines("prologue.txt");
    addChild(screenQuad(Color::BLACK));
    const auto open = [this] {
        displayPhrase(0);
        PageBase::createContents();
    };
    SimpleTimer(open, PAUSE_BEFORE, life());
}

// The table decides how many phrases are played. The text needs at least as many lines, since at()
// throws for a missing one.
void TutorialTopProloguePage::displayPhrase(std::size_t phrase) {
    if (phrase == std::size(PHRASES)) {
        // Progress is recorded before the closing pause, not after it.
        TutorialProgress::record(TutorialConstant::TUTORIAL_ID_CHARA_SELECT_1);
        SimpleTimer([] { PageController::addPage("TutorialCharaSelectPage"); }, PAUSE_AFTER, life());
        return;
    }
    const std::string& text = _phrases.at(phrase);
    // Moving phrases are split into letters that appear in turn; the others stay one piece.
    _pieces = PHRASES[phrase].type == LETTERS ? stage::letters(text) : std::vector{text};
    displayPiece(phrase, 0);
}

void TutorialTopProloguePage::displayPiece(std::size_t phrase, std::size_t piece) {
    if (piece == _pieces.size()) {
        displayPhrase(phrase + 1);
        return;
    }
    const Phrase& how = PHRASES[phrase];
    // Pieces are set out from the phrase's place by its spacing: in the first phrase, piece 2
    // stands at 50 + 40 * 2 = 130, plus the padding.
    addChild(stage::make<PrologueComponent>(_pieces[piece], how.size, how.seconds, how.type, how.moving,
                                            [this, phrase, piece] { displayPiece(phrase, piece + 1); }))
        ->setPosition(ViewPort::instance().horizontalPadding() + how.place.x + how.spacing * static_cast<double>(piece),
                      how.place.y);
}
