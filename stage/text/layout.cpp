/*
 * Sets a styled text in lines within a frame and returns its glyphs with their places. flowText()
 * cuts the text into runs and feeds each to Flow in a fixed order: the ink, then for each piece
 * its beginning, its glyphs and its advance. finish() breaks the pieces into lines, tries smaller
 * or narrower letters when a fixed box is too low, and places the lines that are seen. The two
 * layOut() functions differ in the line box, the choice of face and the making of glyphs: HarfBuzz
 * shapes vector fonts, while bitmap fonts are looked up letter by letter.
 */
#include "stage/text/layout.h"

#include "stage/base/text16.h"
#include "stage/text/BitmapFont.h"
#include "stage/text/Faces.h"

#include <pango/pango-break.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <span>

namespace stage {
namespace {

constexpr double LINE_HEIGHT = 1.45; // of the size, whatever the font says: boxes are measured for it
constexpr double ASCENT = 0.88;      // of the em box, which stands in the middle of the line

double roundedUp(double value) {
    // The small allowance keeps a rounding error just above a whole number from adding a whole
    // unit.
    return std::ceil(value - 1e-6); // 1.45 × 20 is 29
}

struct LineBox {
    double height, baseline;
};
using LineBoxOf = std::function<LineBox(double size)>;

// How a text gives way to a box that is too low for it, step by step, until no line is lost.
struct Fit {
    double size, width; // factors: smaller letters, and these made narrower
};
// Tried from the front, and the first that fits wins, so the mildest changes stand first: narrower
// letters at full size, then smaller ones.
constexpr Fit FITS[] = {{1, 0.9},    {1, 0.8},   {0.9, 0.8}, {0.8, 0.8}, {0.7, 0.8},
                        {0.7, 0.65}, {0.7, 0.5}, {0.6, 0.8}, {0.5, 0.8}};

bool isPunctuation(char32_t letter) {
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), letter)) {
    case HB_UNICODE_GENERAL_CATEGORY_CLOSE_PUNCTUATION:
    case HB_UNICODE_GENERAL_CATEGORY_DASH_PUNCTUATION:
    case HB_UNICODE_GENERAL_CATEGORY_FINAL_PUNCTUATION:
    case HB_UNICODE_GENERAL_CATEGORY_OPEN_PUNCTUATION:
    case HB_UNICODE_GENERAL_CATEGORY_OTHER_PUNCTUATION:
        return true;
    default:
        return false;
    }
}

// A guess that needs no dictionary: Japanese phrases end in hiragana or punctuation, and most begin otherwise.
bool beginsPhrase(char32_t previous, char32_t letter) {
    const auto isHiragana = [](char32_t it) { return it >= U'ぁ' && it <= U'ゟ'; };
    const bool isPolite = previous == U'お' || previous == U'ご'; // as in お知らせ
    // In 明日は雨 a phrase begins at 雨, since は is hiragana and 雨 is not; 日 begins none, since 明 is
    // not hiragana.
    return isPunctuation(previous) || previous == U' ' || previous == U'　' ||
           (isHiragana(previous) && !isPolite && !isHiragana(letter));
}

// Takes letters in order, breaks them into lines and places their glyphs.
class Flow final {
public:
    Flow(const std::string& text, const TextFrame& frame)
        : _frame(frame), _wraps(frame.autoSize == AutoSize::None || frame.autoSize == AutoSize::Vertical) {
        // Bytes are at least as many as characters, which makes their number a generous first
        // guess.
        _result.glyphs.reserve(text.size());
        _pieces.reserve(text.size());
        if (_wraps) markBreaks(text);
    }

    void setInk(int face, const TextStyle& style) { _result.inks.push_back({face, style}); }
    // One letter, or some that belong together; their glyphs follow.
    void beginPiece(std::size_t byte) {
        // Marks are found by the byte in the whole text, not in the run. Where nothing wraps the
        // list is empty and must not be read.
        const std::uint8_t marks = _wraps ? _marks[byte] : 0;
        // Takes the size from the latest ink, so setInk() has to come first.
        _pieces.push_back({_result.glyphs.size(), 0, _result.inks.back().style.size, marks});
    }
    void add(std::uint32_t glyph, double x, double y) {
        // Places the glyph from the start of its piece: what the piece has advanced so far, plus
        // the glyph's own offset. The place in the line is added in place().
        _result.glyphs.push_back(
            {glyph, static_cast<std::uint32_t>(_result.inks.size() - 1), _pieces.back().advance + x, y});
    }
    void advance(double width) { _pieces.back().advance += width; }

    // The size gives a height to a paragraph without letters.
    void endParagraph(const TextStyle& inForce) { _paragraphs.push_back({_pieces.size(), inForce.size}); }

    [[nodiscard]] TextLayout finish(const LineBoxOf& boxOf) {
        const bool squeezes = _frame.autoSize == AutoSize::Squeeze;
        breakLines(boxOf, {1, 1});
        if (_frame.autoSize == AutoSize::None && !fitsBox()) fitIntoBox(boxOf);

        double width = 0;
        for (const Line& line : _lines) width = std::max(width, line.width);
        // place() aligns against this width, so it has to be settled before any line is placed.
        _result.width = _wraps ? _width : squeezes ? std::max(_width, width) : roundedUp(width);
        // A text 125 wide in a box of 100 gets 0.8. The glyphs keep their full places, and whoever
        // draws them applies the factor.
        if (squeezes && width > _width) _result.squeeze = std::max(0.0, _width) / width;
        _result.height = keepsBox() ? _height : std::max(0.0, _textHeight);

        std::vector<TextLayout::Glyph> placed;
        placed.reserve(_result.glyphs.size());
        for (const Line& line : _lines) {
            if (isSeen(line)) {
                // Empty lines outside the box are not counted as lost, since nothing of them is
                // missing.
                place(line, placed);
            } else if (line.end > line.begin) {
                ++_result.lostLines;
            }
        }
        _result.glyphs = std::move(placed);
        // Comes last, because lines are broken and placed in the enlarged box.
        if (_fit.size != 1 || _fit.width != 1) shrink();
        return std::move(_result);
    }

private:
    enum : std::uint8_t { // of a letter
        MAY_BREAK = 1,    // the line may end before it
        BLANK = 2,
        PUNCTUATION = 4,
        BEGINS_PHRASE = 8
    };
    struct Piece {
        std::size_t glyph; // the first
        double advance, size;
        std::uint8_t marks;
    };
    struct Paragraph {
        std::size_t end; // piece
        double size;     // where it ends
    };
    struct Line {
        std::size_t begin, end; // pieces
        double width, size;
        double top = 0;
        LineBox box{};
    };

    [[nodiscard]] bool keepsBox() const {
        return _frame.autoSize == AutoSize::None || _frame.autoSize == AutoSize::Squeeze;
    }
    [[nodiscard]] bool isSeen(const Line& line) const {
        // The middle decides. In a box 50 high with lines of 29, the second has its middle at 43.5
        // and is seen; the third, at 72.5, is lost.
        const double middle = line.top + line.box.height / 2;
        return !keepsBox() || (middle >= 0 && middle <= _height);
    }
    // The air above and below the letters may hang over. A single line is wherever its page has put it.
    [[nodiscard]] bool fitsBox() const {
        const Line& last = _lines.back();
        // Two lines of size 20 are 58 high, but 9 of the last line are air, so 49 has to fit.
        // There is a last line to look at, since each paragraph makes at least one.
        return _lines.size() == 1 ? isSeen(last) : _textHeight - (last.box.height - last.size) <= _height;
    }

    // Smaller letters are the same as a larger box, which is made smaller with all that is in it when it is done.
    void breakLines(const LineBoxOf& boxOf, const Fit& fit) {
        _fit = fit;
        // With factors of 0.8 and 0.8, a box of 320 × 100 counts as 500 × 125.
        _width = _frame.width / (fit.size * fit.width);
        _height = _frame.height / fit.size;
        // Enlarged like the box, so that the leading has its set value again after the shrinking.
        const double leading = _frame.leading / fit.size;
        _lines.clear();
        std::size_t begin = 0;
        for (const Paragraph& paragraph : _paragraphs) {
            breakParagraph(begin, paragraph);
            begin = paragraph.end;
        }
        // Starts one leading short, because there is one gap fewer than there are lines.
        _textHeight = -leading;
        for (Line& line : _lines) {
            line.box = boxOf(line.size);
            _textHeight += line.box.height + leading;
        }
        // A text higher than its box gets a negative top and hangs over equally above and below.
        double top = _frame.vAlign == VAlign::Center && keepsBox() ? (_height - _textHeight) / 2 : 0;
        for (Line& line : _lines) {
            line.top = top;
            top += line.box.height + leading;
        }
    }

    void breakParagraph(std::size_t begin, const Paragraph& paragraph) {
        // The small allowance lets a line that fills the box exactly stay whole despite rounding.
        const double limit = _wraps ? _width + 1e-6 : std::numeric_limits<double>::infinity();
        const std::size_t first = begin;
        // Runs at least once, so an empty paragraph still gets its line.
        do {
            std::size_t end = begin, breakAt = begin;
            double width = 0;
            for (; end < paragraph.end; ++end) {
                const Piece& piece = _pieces[end];
                if (piece.marks & MAY_BREAK) breakAt = end;
                // Blanks do not force a break. The first piece is taken however wide it is, so
                // each round moves on even in a box without width.
                if (!(piece.marks & BLANK) && end > begin && width + piece.advance > limit) break;
                width += piece.advance;
            }
            const bool wrapped = end < paragraph.end;
            // Goes back to the last permitted break. If the line has none, it is cut right where
            // the room ends.
            if (wrapped && breakAt > begin) end = breakAt;
            if (!wrapped && begin > first) {
                // Only the last line of a wrapped paragraph is looked at. If its start moves back,
                // the line before it loses those pieces and has to be measured again.
                begin = lastBreak(_lines.back().begin, begin, end, limit);
                _lines.back() = measured(_lines.back().begin, begin, 0, paragraph.size);
            }
            // A wrapped line gives no room to its trailing blanks; the paragraph's last line
            // counts them up to the limit.
            _lines.push_back(measured(begin, end, wrapped ? 0 : limit, paragraph.size));
            begin = end;
        } while (begin < paragraph.end);
    }

    // One or two letters look lost on a last line: their word comes down with them, or at least one more letter.
    [[nodiscard]] std::size_t lastBreak(std::size_t before, std::size_t begin, std::size_t end, double limit) const {
        constexpr int FEW = 2, MOST = 7;
        const auto isLetter = [this](std::size_t i) { return !(_pieces[i].marks & (BLANK | PUNCTUATION)); };
        int letters = 0;
        double width = 0;
        for (std::size_t i = begin; i < end; ++i) {
            letters += isLetter(i);
            width += _pieces[i].advance;
        }
        const bool isAlone = letters < 2;
        // Three letters may stand alone, and so may two that begin a phrase. A single letter is
        // not left alone if a break can be found.
        if (letters > FEW || (!isAlone && _pieces[begin].marks & BEGINS_PHRASE)) return begin;
        std::size_t nearest = begin;
        // Walks back through the line before, but leaves it at least its first piece. Suppose
        // 今日は雨で is followed by a lone す, with breaks allowed throughout. で becomes the nearest
        // choice, then 雨 is reached, which begins a phrase after は, and 雨です comes down together.
        for (std::size_t i = begin; i-- > before + 1 && letters < MOST;) {
            letters += isLetter(i);
            width += _pieces[i].advance;
            if (width > limit || i - before < end - i) break; // the last line is not to be the longer one
            if (!(_pieces[i].marks & MAY_BREAK)) continue;
            if (_pieces[i].marks & BEGINS_PHRASE) return i;
            // Kept for the case that no phrase begins within reach: the closest break that gives
            // the lone letter company.
            if (isAlone && nearest == begin && letters > 1) nearest = i;
        }
        return nearest;
    }

    void fitIntoBox(const LineBoxOf& boxOf) {
        for (const Fit& fit : FITS) {
            breakLines(boxOf, fit);
            if (fitsBox()) return;
        }
        // When no step is enough, the letters go back to full size and the lines outside the box
        // are lost.
        breakLines(boxOf, {1, 1});
    }

    void shrink() {
        for (TextLayout::Ink& ink : _result.inks) ink.style.size *= _fit.size;
        for (TextLayout::Glyph& glyph : _result.glyphs) {
            glyph.x *= _fit.size;
            glyph.y *= _fit.size;
        }
        // In the case of 500 above this gives 400, and the squeeze of 0.8 brings it back to the
        // box's 320.
        _result.width *= _fit.size;
        _result.height *= _fit.size;
        // The narrowing is left to the drawing. It overwrites nothing, since only a box with
        // AutoSize::None is fitted and Squeeze sets its own factor elsewhere.
        _result.squeeze = _fit.width;
    }

    void markBreaks(const std::string& text) {
        // Pango wants one entry more than there are characters, for the end of the text; a count
        // by bytes is enough for that.
        std::vector<PangoLogAttr> letters(text.size() + 1);
        pango_get_log_attrs(text.data(), static_cast<int>(text.size()), -1, pango_language_from_string("ja"),
                            letters.data(), static_cast<int>(letters.size()));
        _marks.resize(text.size());
        auto attributes = letters.begin();
        char32_t previous = 0;
        // The attributes go by character and the marks by byte. Only the first byte of a character
        // gets marks; the others stay 0.
        for (std::size_t at = 0; at < text.size(); ++attributes) {
            std::uint8_t& marks = _marks[at];
            const char32_t letter = nextCodePoint(text, at);
            if (attributes->is_line_break) marks |= MAY_BREAK;
            if (attributes->is_white) marks |= BLANK;
            if (isPunctuation(letter)) marks |= PUNCTUATION;
            if (beginsPhrase(previous, letter)) marks |= BEGINS_PHRASE;
            previous = letter;
        }
    }

    // Blanks hang over the end of a line that was wrapped there, and count everywhere else.
    [[nodiscard]] Line measured(std::size_t begin, std::size_t end, double blanksUpTo, double sizeOfNone) const {
        // An empty line takes the size in force where its paragraph ends. Others take the largest
        // size found in them.
        Line line{begin, end, 0, begin == end ? sizeOfNone : 0};
        double width = 0;
        for (std::size_t i = begin; i < end; ++i) {
            width += _pieces[i].advance;
            if (!(_pieces[i].marks & BLANK)) line.width = width;
            line.size = std::max(line.size, _pieces[i].size);
        }
        // Take letters 20 wide and a blank of 10 after them. With 0 the line is 20 wide, with a
        // limit of 25 it is 25, and with 100 it is 30.
        line.width = std::max(line.width, std::min(width, blanksUpTo));
        return line;
    }

    void place(const Line& line, std::vector<TextLayout::Glyph>& placed) const {
        const double y = line.top + line.box.baseline;
        const double free = _result.width - line.width;
        double x = _frame.hAlign == HAlign::Left ? 0 : _frame.hAlign == HAlign::Center ? free / 2 : free;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            // A piece stores only its first glyph, so it ends where the next begins. A blank may
            // have none, and then just moves x on.
            const std::size_t end = i + 1 < _pieces.size() ? _pieces[i + 1].glyph : _result.glyphs.size();
            for (std::size_t g = _pieces[i].glyph; g < end; ++g) {
                const TextLayout::Glyph& glyph = _result.glyphs[g];
                placed.push_back({glyph.id, glyph.ink, glyph.x + x, glyph.y + y});
            }
            x += _pieces[i].advance;
        }
    }

    const TextFrame& _frame;
    const bool _wraps;
    std::vector<std::uint8_t> _marks; // by byte; only where lines wrap
    std::vector<Piece> _pieces;
    std::vector<Paragraph> _paragraphs;
    std::vector<Line> _lines;
    Fit _fit{1, 1};
    double _width = 0, _height = 0; // of the box, as it is for the letters' full size
    double _textHeight = 0;
    TextLayout _result;
};

// Parts the text where its style, its line or the face of its letters changes.
template <class FaceOf, class AddRun>
TextLayout flowText(const StyledText& source, const TextFrame& frame, const LineBoxOf& boxOf, FaceOf faceOf,
                    AddRun addRun) {
    const std::string& text = source.text;
    Flow flow(text, frame);
    for (std::size_t i = 0; i < source.spans.size(); ++i) {
        const TextStyle& style = source.spans[i].style;
        // A span reaches to the start of the next one, the last to the end of the text.
        const std::size_t end = i + 1 < source.spans.size() ? source.spans[i + 1].begin : text.size();
        std::size_t begin = source.spans[i].begin;
        // No face yet, so the first letter of each span chooses one and a face does not carry over
        // from the style before.
        int face = -1;
        const auto endRun = [&](std::size_t at) {
            // Skips empty runs, which come up at the start of a span and between two line breaks.
            if (at > begin) {
                flow.setInk(face, style);
                addRun(flow, face, style, begin, at);
            }
            begin = at;
        };
        for (std::size_t at = begin; at < end;) {
            const std::size_t byte = at;
            const char32_t letter = nextCodePoint(text, at);
            if (letter == '\n') {
                endRun(byte);
                flow.endParagraph(style);
                // Steps over the line break itself, which gets no glyph.
                begin = at;
            } else if (const int next = faceOf(letter, face); next != face) {
                endRun(byte);
                face = next;
            }
        }
        endRun(end);
    }
    // Closes the last paragraph, so a text ending in a line break has an empty line after it. The
    // source must hold at least one span, even for an empty text.
    flow.endParagraph(source.spans.back().style);
    return flow.finish(boxOf);
}

bool joinsPrevious(char32_t letter) {
    const hb_unicode_general_category_t kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), letter);
    // Accents and joiners stay in the run of their base letter, where the shaper can combine them;
    // another face would tear them apart.
    return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
}

void shape(Flow& flow, hb_font_t* font, double size, const std::string& text, std::size_t begin, std::size_t end) {
    // One buffer serves all calls, which is why it is cleared before each.
    static hb_buffer_t* const buffer = hb_buffer_create();
    static const hb_language_t japanese = hb_language_from_string("ja", -1);
    hb_buffer_clear_contents(buffer);
    // The whole text is passed with the run marked in it. HarfBuzz thus sees the neighbouring
    // letters, and its clusters are byte offsets into the whole text, as beginPiece() needs them.
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(begin),
                       static_cast<int>(end - begin));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, HB_SCRIPT_HIRAGANA);
    hb_buffer_set_language(buffer, japanese);
    hb_shape(font, buffer, nullptr, 0);

    // From font units to points: at size 20 and 1000 units to the em, an advance of 500 becomes
    // 10.
    const double unit = size / hb_face_get_upem(hb_font_get_face(font));
    unsigned count = 0;
    const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
        // Glyphs of one cluster form one piece, so no line break can part them.
        if (i == 0 || glyphs[i].cluster != glyphs[i - 1].cluster) flow.beginPiece(glyphs[i].cluster);
        // HarfBuzz counts y upwards, the layout downwards.
        flow.add(glyphs[i].codepoint, places[i].x_offset * unit, -places[i].y_offset * unit);
        flow.advance(places[i].x_advance * unit);
    }
}

} // namespace

TextLayout layOut(const StyledText& source, std::string_view font, const TextFrame& frame) {
    const Faces& faces = Faces::instance();
    const int wanted = faces.byName(font);
    return flowText(
        source, frame,
        [](double size) {
            const double height = roundedUp(LINE_HEIGHT * size);
            // For size 20 the line is 29 high, and the baseline lies at 4.5 + 17.6 = 22.1.
            return LineBox{height, (height - size) / 2 + ASCENT * size};
        },
        [&](char32_t letter, int face) {
            // At the start of a span there is no face to stay with, so even a joining letter has
            // one looked up.
            return face >= 0 && joinsPrevious(letter) ? face : faces.forLetter(wanted, letter);
        },
        [&](Flow& flow, int face, const TextStyle& style, std::size_t begin, std::size_t end) {
            shape(flow, faces[face].shaper, style.size, source.text, begin, end);
        });
}

TextLayout layOut(const StyledText& source, const BitmapFont& font, const TextFrame& frame) {
    return flowText(
        source, frame,
        [&](double size) {
            // The baseline is 0 because the glyphs' offsets already count from the top of the
            // line.
            return LineBox{roundedUp(font.lineHeight() * size / font.size()), 0};
        },
        [](char32_t, int) { return 0; },
        [&](Flow& flow, int, const TextStyle& style, std::size_t begin, std::size_t end) {
            for (std::size_t at = begin; at < end;) {
                const std::size_t byte = at;
                const char32_t letter = nextCodePoint(source.text, at);
                const BitmapFont::Glyph* const glyph = font.glyph(letter);
                // A missing letter makes no piece at all: it takes no room and offers no place to
                // break.
                if (!glyph) continue;
                flow.beginPiece(byte);
                // A blank moves on without a glyph, so each glyph in the layout has a picture to
                // draw.
                if (glyph->picture) flow.add(letter, 0, 0);
                flow.advance(glyph->advance * style.size / font.size());
            }
        });
}

} // namespace stage
