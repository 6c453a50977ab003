/*
 * Turns a line of text into a tune for one instrument. hear reads it letter by letter into
 * syllables with a vowel, a length and a rest; letters that only prolong, pause or tint change the
 * syllable before them. speak then walks the syllables phrase by phrase, picks a step of the scale
 * for each and adds its note at a running time.
 */
#include "sample/content/sounds/speech.h"

#include "stage/base/text16.h"

#include <algorithm>
#include <vector>

namespace sample::sound {

namespace {

struct Syllable {
    char vowel;
    double length = 1;
    double rest = 0; // after it
    char32_t sign = 0;
};

// The vowel of a hiragana, from ぁ on; "-" for っ, "n" for ん.
constexpr std::string_view VOWELS =
    "aaiiuueeooaaiiuueeooaaiiuueeooaaii-uueeooaiueoaaaiiiuuueeeoooaiueoaauuooaiueoaaieon";

void hear(std::vector<Syllable>& line, char32_t letter) {
    if (letter >= U'ァ' && letter <= U'ン') letter -= U'ァ' - U'ぁ';
    const bool first = line.empty();
    if (letter >= U'ぁ' && letter <= U'ん') {
        // The index runs from 0 to 82, so VOWELS needs one entry for each code point from ぁ to ん,
        // in their order.
        const char vowel = VOWELS[letter - U'ぁ'];
        const bool small = std::u32string_view(U"ぁぃぅぇぉゃゅょ").find(letter) != std::u32string_view::npos;
        if (vowel == '-' && !first) {
            // Stays below the 0.75 that ends a phrase in speak, so a single っ is a gap within the
            // phrase.
            line.back().rest += 0.7;
        } else if (small && !first) {
            line.back().vowel = vowel; // きゃ is one syllable
        } else if (vowel == 'n' && !first) {
            line.back().length += 0.8;
        } else {
            line.push_back({vowel == 'n' || vowel == '-' ? 'u' : vowel});
        }
    } else if (letter == U'ー' && !first) {
        line.back().length += 1;
    } else if (letter >= 0x4E00 && letter < 0xA000) { // a kanji mostly has two
        // 音 is 38899: 38899 % 5 is 4, an o, and 7779 % 5 is 4, an i.
        line.push_back({"aiueo"[letter % 5]});
        line.push_back({"oaeui"[letter / 5 % 5], 0.9});
    } else if ((letter >= U'0' && letter <= U'9') || (letter | 0x20) - U'a' < 26) {
        line.push_back({"aiueo"[letter % 5]});
    } else if (!first && std::u32string_view(U"、。！？…\n").find(letter) != std::u32string_view::npos) {
        // For ！ and then a line break the rests add up to 2.4, and ！ remains the sign.
        line.back().rest += letter == U'、' || letter == U'\n' ? 0.8 : 1.6;
        if (letter != U'\n') line.back().sign = letter;
    }
}

} // namespace

Signal speak(const Speaker& speaker, std::string_view text) {
    std::vector<Syllable> line;
    for (std::size_t at = 0; at < text.size();) hear(line, stage::nextCodePoint(text, at));

    double whole = 0; // a long line is spoken faster
    for (const Syllable& it : line) whole += (it.length + it.rest) * speaker.pace;
    // A line of 6 seconds is played at 5/6 of its pace; from about 7.1 seconds on the factor stays
    // 0.7. The lower bound of 0.1 keeps an empty line from dividing by zero.
    const double pace = speaker.pace * std::clamp(5 / std::max(whole, 0.1), 0.7, 1.0);

    constexpr int SCALE[] = {-5, -3, 0, 2, 4, 7, 9, 12}; // sol la do re mi sol la do: no two tones of it quarrel
    constexpr int CALM = 2;
    std::uint64_t seed = 1; // the same line always has the same tune
    // Unsigned bytes keep the seed the same whether char is signed or not.
    for (const char letter : text) seed = seed * 31 + static_cast<unsigned char>(letter);
    Dice dice(seed);
    Signal out;
    double at = 0;
    int place = CALM;
    for (std::size_t i = 0, start = 0; i < line.size(); ++i) {
        // The phrase ends at the first syllable from i on with a long rest. Without one, end is
        // line.size(), and line[end] must not be read.
        const auto end =
            static_cast<std::size_t>(std::find_if(line.begin() + static_cast<std::ptrdiff_t>(i), line.end(),
                                                  [](const Syllable& s) { return s.rest > 0.75; }) -
                                     line.begin());
        const char32_t sign = end < line.size() ? line[end].sign : U'。';
        const bool last = i >= end, loud = sign == U'！';
        // A phrase begins low, jumps up, and sinks back.
        if (i == start)
            place = CALM;
        else if (i == start + 1)
            place += loud ? 3 : 2;
        else
            place += dice.below(3) - 1 - (place > CALM + 2 && dice.below(2) == 0 ? 1 : 0);
        if (last) place = sign == U'？' || loud ? CALM + 2 : sign == U'、' ? CALM + 1 : CALM;
        place = std::clamp(place, 0, 7);

        const Syllable& syllable = line[i];
        const double length = syllable.length * pace * dice.between(0.92, 1.08) * (last ? 1.5 : 1);
        add(out,
            (*speaker.instrument)({.pitch = speaker.pitch + SCALE[place],
                                   .seconds = length * 0.85,
                                   .loud = (loud ? 0.9 : 0.65) * (i == start ? 0.85 : 1),
                                   .from = dice.between(-1, 0.3),
                                   .to = !last           ? 0
                                         : sign == U'？' ? 4.0
                                         : sign == U'！' ? 1.0
                                                         : -1.5,
                                   .seed = static_cast<std::uint32_t>(i + 1),
                                   .vowel = syllable.vowel}),
            at);
        at += length + syllable.rest * pace;
        if (last) start = i + 1;
    }
    Filter::shelf(1200, 7).run(out); // what tells the vowels apart
    return out;
}

} // namespace sample::sound
