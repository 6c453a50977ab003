/*
 * Cuts a text into chunks of lines, makes a field of each and stacks the fields in a scrolling
 * list on a board. The chunks go through the HTML kind of field, so font tags in the text take
 * effect, but a tag should open and close within one chunk.
 */
#include "client/ui/widgets/LongText.h"

#include "client/base/ViewPort.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr std::size_t LINES = 20;
constexpr double MARGIN = 8;
constexpr stage::Rect FIELD{14, 57, 832, 292};
constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";

// A text of 45 lines gives chunks of 20, 20 and 5. An empty text gives one empty chunk, and a line
// break at the very end counts as the start of one more, empty line.
std::vector<std::string> inChunks(std::string_view text) {
    if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
    std::vector<std::string> chunks;
    for (std::size_t line = 0;; ++line) {
        const std::size_t end = text.find('\n');
        line % LINES == 0 ? chunks.emplace_back() : chunks.back() += '\n'; // none at the end: the next field follows
        chunks.back() += text.substr(0, end);
        if (end == text.npos) return chunks;
        text.remove_prefix(end + 1);
    }
}

} // namespace

LongText::LongText(std::string_view text) {
    setTouchable(true);
    const stage::Point centre = ViewPort::instance().centerPoint();
    setPosition(centre.x - 430, centre.y - 217);
    addChild(stage::make<CommonBasePanelB>(WIDTH, HEIGHT));
    addChild(stage::make<CommonTextSpaceLScale9BasePanel>(FIELD.width, FIELD.height))->setPosition(FIELD.x, FIELD.y);
    // The text is cut off before it reaches the frame.
    const auto list = addChild(create<VerticalScrollView>(FIELD.width - 6, FIELD.height - 2 * MARGIN));
    list->setPosition(FIELD.x + 3, FIELD.y + MARGIN);
    double y = 0;
    for (const std::string& chunk : inChunks(text)) {
        const auto field =
            TextFieldUtil::createWithHTMLText(chunk, {.autoSize = stage::AutoSize::Vertical,
                                                      .width = 810,
                                                      .size = TextFieldUtil::TEXT_SIZE_MS,
                                                      .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK});
        field->setPosition(MARGIN, y);
        // The height is known only once the field has fitted itself to its chunk, so each field is
        // placed by the heights of those before it.
        y += field->height();
        list->addContent(field);
    }
}
