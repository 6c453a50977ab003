/*
 * Builds the music of the world as scores in text: chord names, melodies bar by bar, and short
 * patterns for the accompaniment. A function for each piece joins its phrases into strings, sets
 * them as lines under the chords of a section, and returns a Song by value. The battle pieces also
 * share melodies kept at namespace scope, so a change to one of those is heard in three places.
 * The table at the end pairs output names with the functions themselves, so a Song comes into
 * being when its function is called. A written-out melody needs as many bars as its section has
 * chords.
 */
#include "sample/content/sounds/music.h"

namespace sample::sound {

namespace {

// The call of the bells: up from the fifth, sol do re mi. Most tunes of the world begin with it.

Song title() {
    // Five of the eight bars, shared by both endings. The closing bar line matters: without it the
    // next bar to be joined on would run into g4 - c5 - d5 - and make one bar of twelve steps.
    const std::string first = "g4 - c5 - d5 - | e5 - - - d5 e5 | f5 - e5 - c5 - | d5 - - - - - |"
                              "g4 - c5 - d5 - | ";
    // Adds three bars to the five, which makes eight for eight chords. It rests on d5 over G, so
    // the phrase stays open and wants the answer.
    const std::string asks = first + "a5 - - - g5 f5 | e5 - d5 - c5 - | d5 - - - - .";
    // Parts from the question in its seventh bar, where b4 leads to c5 over the closing C. Used
    // under chords that end in G instead, the final c5 would clash.
    const std::string answers = first + "a5 - - - g5 f5 | e5 - d5 - b4 - | c5 - - - - .";
    // The middle part, which shares no bar with the two endings. Its last note is b4 over G, a
    // step below the c5 of the C chord that opens the next section. The name has nothing to do
    // with the wide flag of an Instrument.
    const std::string wide = "a4 - - - g4 f4 | g4 - - - f4 d4 | e4 - g4 - b4 - | c5 - - - b4 a4 |"
                             "a4 - - - g4 f4 | g4 - - - a4 b4 | c5 - - - - - | b4 - - - - .";
    // One bar of six steps, written as digits instead of note names, so the same text serves all
    // four sections whatever their chords are.
    const std::string rolling = "0 2 3 4 3 2";
    // Members have to be named in the order in which Song declares them, and those left out, such
    // as swing here, keep their defaults. Length follows from the score: 4 sections of 8 bars of 6
    // steps are 192 steps, which at 184 a minute take about 63 seconds.
    return {.stepsPerMinute = 184,
            .steps = 6,
            .key = 2,
            .room = 2.8,
            .wet = 0.4,
            .sections = {
                {"C Am F G C/E F Dm7 G",
                 {{&musicBox, asks},
                  {&musicBox, asks, 9, 0.3, 55, 12},
                  {&harp, rolling, 9, -0.3, 48},
                  {&towerBell, "c3 ...", 11, 0.2}}},
                {"C Am F G C/E F G7 C",
                 {{&musicBox, answers},
                  {&musicBox, answers, 9, 0.3, 55, 12},
                  {&harp, rolling, 9, -0.3, 48},
                  {&strings, "234 - - - - -", 13, 0, 52}}},
                {"F G Em Am F G Am G",
                 {{&choir, wide},
                  {&musicBox, ". . 4 . 5 6", 8, 0.35, 67},
                  {&harp, rolling, 8, -0.3, 41},
                  {&cello, "0 - - - - -", 8, 0.1, 36}}},
                {"C Am F G C/E F G7 C",
                 {{&musicBox, answers},
                  {&musicBox, answers, 9, 0.3, 55, 12},
                  {&glockenspiel,
                   "e5 - - - - - | . . c5 - e5 - | a4 - - - - - | . . b4 - d5 - | g4 - - - - - | . . c5 - f5 - | d5 - "
                   "- - f5 - | e5 - - - - .",
                   7, 0.3, 55, 12},
                  {&choir, "123 - - - - -", 10, 0},
                  {&harp, rolling, 8, -0.3, 48},
                  {&cello, "0 - - - - -", 9, 0.1, 36}}},
            }};
}

// Three sections of eight bars and one of four, the last a short bridge that ends on G7 and so
// leads back to the opening C. That is 28 bars or 224 steps, about 62 seconds at 216 a minute.
Song home() {
    // Six bars, again closed by a bar line so that either ending of two bars can follow.
    const std::string first = ". g4 c5 d5 e5 - g5 - | e5 - d5 e5 - d5 b4 - | c5 - a4 - c5 - f5 - | e5 d5 - - - - . . |"
                              ". g4 c5 d5 e5 - g5 - | a5 - g5 a5 - g5 e5 - | ";
    // Ends on d5 above G7, the open ending.
    const std::string asks = first + "f5 - e5 d5 - e5 f5 - | g5 - - - d5 - . .";
    // Its seventh bar lies over Dm7,G7, two chords that share one bar. The first four steps, f5
    // and e5 d5, go with Dm7, the last four, b4 and d5, with G7. Moving a note across the middle
    // of the bar puts it against the other chord.
    const std::string answers = first + "f5 - e5 d5 b4 - d5 - | c5 - - - - - . .";
    // Plays on steps 3 and 7, between the bass notes on 1 and 5. The two lines make one pattern,
    // so move them together.
    const Line strum{&guitar, ". . 234 . . . 234 .", 9, 0.35, 52};
    const Line steps{&bass, "0 - - . 9 - . .", 8, 0, 39};
    // The shaker's text has four marks where the brush has eight: half a bar of this tune.
    const Line broom{&brush, ". . x . . . x o", 17, -0.2}, seeds{&shaker, "o x o x", 21, 0.4};
    // The key comes to -5, the 7 lowered by an octave of twelve. In the second section the
    // glockenspiel keeps quiet until bars 4 and 8, where its three notes fall while the accordion
    // holds its own, so a longer melody in those bars would get in its way.
    return {
        .stepsPerMinute = 216,
        .steps = 8,
        .key = 7 - 12,
        .swing = 0.12,
        .room = 1.4,
        .wet = 0.25,
        .sections = {
            {"C Em F G C Am Dm7 G7", {{&accordion, asks, 0, -0.1}, strum, steps, seeds}},
            {"C Em F G C Am Dm7,G7 C",
             {{&accordion, answers, 0, -0.1},
              {&glockenspiel,
               ". . . . . . . . | . . . . . . . . | . . . . . . . . | . . g4 b4 d5 - . . |"
               ". . . . . . . . | . . . . . . . . | . . . . . . . . | . . e5 g5 c6 - . .",
               5, 0.4, 55, 12},
              strum,
              steps,
              broom,
              seeds}},
            {"F G Em Am Dm7 G C C7",
             {{&glockenspiel,
               "a4 - c5 - f5 - - e5 | d5 - - b4 d5 - . . | g4 - b4 - e5 - - d5 | c5 - - a4 c5 - . . |"
               "f5 - - e5 d5 - a4 - | b4 - d5 - g5 - - - | e5 - - - - d5 c5 - | bb4 - - - - - . .",
               0, 0.2, 55, 12},
              {&accordion, "123 - - - - - - .", 8, -0.3, 60},
              strum,
              steps,
              broom,
              seeds}},
            {"F Fm C/G G7",
             {{&accordion, "a5 - - - g5 - f5 - | ab5 - - - g5 - f5 - | e5 - - - c5 - e5 - | d5 - - - - - . .", 0, -0.1},
              {&harp, "0 2 3 4 5 4 3 2", 7, 0.3, 48},
              {&strings, "234 - - - - - - -", 12, 0},
              steps}},
        }};
}

// Three sections of eight bars and one of four make 224 steps, exactly a minute at 224 steps a
// minute. The closing section ends on E7, which pulls back to the Am7 at the start.
Song questMap() {
    // The melody's six common bars. Here f#5 belongs to the D chord in bars 2 and 4, while the f5
    // of the endings belongs to F.
    const std::string first = "a5 - - e5 - g5 a5 - | f#5 - - d5 - - . . | a5 - - e5 - g5 a5 - | b5 - a5 f#5 - - . . |"
                              "g5 - - e5 - g5 c6 - | b5 - a5 g5 - d5 . . | ";
    // Stops on g#5 and b5, both notes of E7, so it can stand only before a return to Am7.
    const std::string asks = first + "a5 - g5 f5 - e5 d5 - | e5 - - g#5 - b5 . .";
    // Bar seven is split between F and E7: a5 and f5 fill the first half, g#5 and b5 the second.
    // The a5 after it settles on Am7.
    const std::string answers = first + "a5 - f5 - g#5 - b5 - | a5 - - - - - . .";
    // The bass has its notes written out instead of taken from digits, so it does not follow a
    // change of chords by itself. Whoever changes one of the first six chords has to rewrite the
    // matching bar here.
    const std::string walk = "a2 - b2 - c3 - e3 - | d3 - c3 - a2 - f#2 - | a2 - c3 - e3 - g3 - | f#3 - e3 - d3 - b2 - |"
                             "c3 - e3 - g3 - e3 - | g2 - b2 - d3 - b2 - | ";
    // Finishes the walk under F and E7, a whole bar for each, as the question needs it.
    const Line walking{&bass, walk + "f2 - a2 - c3 - f3 - | e3 - d3 - b2 - g#2 -", 6, 0, 31, -12};
    // Squeezes F and E7 into one bar, f2 a2 and then e2 g#2, to match the F,E7 of the answer. The
    // numbers after the text are the same as in the other ending, so the bass goes on evenly from
    // section to section. Inside this function the name hides the function home().
    const Line home{&bass, walk + "f2 - a2 - e2 - g#2 - | a2 - e3 - a2 - g2 -", 6, 0, 31, -12};
    const Line chop{&guitar, ". . 234 . . . 234 .", 10, 0.35, 52};
    // The wood block goes with the first and last section, the brush with the second and third,
    // and the last section has both. The block strikes on 3 and 7 with the guitar.
    const Line feet{&woodBlock, ". . x . . . x .", 17, -0.4}, broom{&brush, "o . x o o . x o", 17, 0.1};
    // In the third section the whistle answers the clarinet: it is silent in the odd bars and
    // enters halfway through the even ones, where the clarinet comes to rest.
    return {.stepsPerMinute = 224,
            .steps = 8,
            .swing = 0.3,
            .room = 1.3,
            .wet = 0.24,
            .sections = {
                {"Am7 D Am7 D C G F E7", {{&whistling, asks, 0, 0.1}, walking, chop, feet}},
                {"Am7 D Am7 D C G F,E7 Am7",
                 {{&whistling, answers, 0, 0.1}, {&mandolin, ". 4 . 3 . 4 2 .", 11, -0.45, 57}, home, chop, broom}},
                {"F G Em7 Am7 Dm7 G C E7",
                 {{&clarinet,
                   "c5 - - a4 - c5 f5 - | d5 - - - b4 - . . | b4 - - g4 - b4 e5 - | c5 - - - a4 - . . |"
                   "d5 - e5 f5 - a5 - f5 | g5 - - d5 - b4 . . | e5 - - c5 - e5 g5 - | g#5 - - e5 - - . .",
                   0, -0.15},
                  {&whistling,
                   ". . . . . . . . | . . . . d6 - b5 - | . . . . . . . . | . . . . c6 - a5 - |"
                   ". . . . . . . . | . . . . d6 - b5 - | . . . . . . . . | . . . . b5 - g#5 -",
                   5, 0.3},
                  {&bass, "0 - 2 - 3 - 2 -", 6, 0, 33},
                  chop,
                  broom}},
                {"Am7 D Am7 E7",
                 {{&mandolin, "a4 c5 e5 . g5 . e5 . | f#5 . d5 . a4 . . . | a4 c5 e5 . g5 . a5 . | g#5 . e5 . b4 . . .",
                   2, -0.3},
                  {&bass, "a2 - b2 - c3 - e3 - | d3 - c3 - a2 - f#2 - | a2 - c3 - e3 - g3 - | e3 - d3 - b2 - g#2 -", 6,
                   0, 31, -12},
                  chop,
                  feet,
                  broom}},
            }};
}

// --- Battles: one tune for all, as every foe has lost the same bell --------------------------------------------------

const std::string jig = "a4 d5 e5 f5 - d5 | a5 - f5 d5 - f5 | e5 c5 e5 g5 - e5 | c5 - e5 g5 - - |"
                        "f5 d5 f5 bb5 - f5 | g5 - e5 c5 d5 e5 | ";
// Belongs over chords that end in Dm A: its last bar, c#5 e5 a5, spells the A chord. The
// definition has to stay below jig, since strings at namespace scope are initialised in the order
// they are written in.
const std::string jigAsks = jig + "f5 e5 d5 a4 - d5 | c#5 - e5 a5 - -";
// Belongs over A Dm, the other way round. With the endings swapped, c#5 would sound against the d
// of Dm. Three functions rely on this pairing.
const std::string jigAnswers = jig + "e5 f5 e5 c#5 - e5 | d5 - - - - .";
// The second tune, four bars of six steps over F C Gm Dm. Like jig it ends in a bar line, ready
// for either ending.
const std::string song1 = "c5 - - f5 - - | g5 - - e5 - c5 | d5 - - g5 - - | a5 - - f5 - d5 | ";
// Goes with Bb F Gm A and stays open on c#5 and e5 of the A chord.
const std::string songAsks = song1 + "d5 - - f5 - bb5 | a5 - - c6 - a5 | bb5 - a5 g5 - f5 | e5 - - c#5 - e5";
// Goes with Bb C Dm Dm. The last bar names no new note, so a5 carries over the bar line and the
// section needs both bars of Dm.
const std::string songAnswers = song1 + "f5 - - d5 - f5 | g5 - - e5 - g5 | a5 - - - - - | - - - - - .";

// Eight sections of eight bars alternate the two tunes and their endings, with a quiet one in the
// middle that drops the cello and thins the drums. The last one stops on A7, which leads back to
// Dm.
Song battle() {
    // The run comes in for two sections, both of them answers, and so marks the ends of phrases.
    // The cello keeps going underneath on steps 1, 3 and 4.
    const Line run{&strings, "1 2 3 2 3 2", 10, 0.3, 57}, chug{&cello, "0 . 0 0 . .", 6, -0.2, 38};
    // The frame drum strikes on 1, 3, 4 and 6. The kick doubles it on 1 and 4 and the tambourine
    // on 3 and 6, so together they thicken one rhythm and add no new one.
    const Line drum{&frameDrum, "X . o x . o", 8, 0.1}, rattle{&tambourine, ". . x . . x", 18, 0.4},
        low{&kick, "x . . x . .", 9};
    const Line strumming{&guitar, "X . 234 234 . 234", 10, 0.4, 50};
    // The six chords under jig. The trailing space keeps the last C apart from what is joined on:
    // minor + "Dm A" gives eight chords, while without it the sixth would read CDm and one would
    // be missing.
    const std::string minor = "Dm Dm C C Bb C ";
    // Six steps in groups of three give two beats a bar, 126 a minute at 378 steps. The horns' -5
    // - 7 comes to -12, the same figure that they have for the answer in the next section, so the
    // two halves of the tune match.
    return {
        .stepsPerMinute = 378,
        .steps = 6,
        .beat = 3,
        .room = 1.2,
        .wet = 0.22,
        .sections = {
            {minor + "Dm A", {{&fiddle, jigAsks, 0, -0.15}, chug, drum, {&guitar, "234 . . 234 . .", 10, 0.4, 50}}},
            {minor + "A Dm",
             {{&fiddle, jigAnswers, 0, -0.15}, {&fiddle, jigAnswers, 7, 0.4, 55, -12}, chug, drum, rattle, low}},
            {"F C Gm Dm Bb F Gm A",
             {{&horns, songAsks, 0, 0, 55, -5 - 7}, {&fiddle, "3 2 3 4 3 2", 7, 0.4, 62}, chug, drum, rattle, low}},
            {"F C Gm Dm Bb C Dm Dm",
             {{&fiddle, songAnswers, 0, -0.1}, {&horns, songAnswers, 4, 0.2, 55, -12}, run, chug, drum, rattle, low}},
            {"Dm Dm Bb Bb Gm Gm A A7",
             {{&mandolin, "4 3 2 3 2 1", 1, -0.3, 57},
              {&bass, "0 - - 9 - -", 4, 0, 33},
              {&frameDrum, "x o o x o x", 8, 0.1},
              rattle}},
            {minor + "Dm A",
             {{&fiddle, jigAsks, 0, -0.15}, {&flute, jigAsks, 6, 0.35, 55, 12}, chug, drum, rattle, low}},
            {minor + "A Dm",
             {{&fiddle, jigAnswers, 0, -0.15}, {&horns, "123 - - - - -", 7, 0.1, 53}, run, chug, drum, rattle, low}},
            {"Bb C Dm Dm Bb C A A7",
             {{&fiddle,
               "d5 - f5 bb5 - f5 | e5 - g5 c6 - g5 | f5 - a5 d6 - a5 | f5 - - d5 - - |"
               "d5 - f5 bb5 - f5 | e5 - g5 c6 - g5 | a5 - - e5 - - | c#5 - - a4 - -",
               0, -0.15},
              {&horns, "123 - - - - -", 7, 0.1, 53},
              chug,
              drum,
              rattle,
              low}},
        }};
}

// Unions against each other: the same tune again, marched.
Song gathering() {
    // The big drum marks 1, 3 and 4, and the low brass takes 1 and 4 with it. That is the tread of
    // the march.
    const Line stamp{&bigDrum, "X . x x . .", 5}, roll{&snare, "x . o x o o", 13, 0.15},
        tuba{&lowBrass, "0 . . 9 . .", 5, -0.15, 36};
    // Strikes on 1, 3, 4 and 6, the rhythm that the frame drum has in battle().
    const Line chug{&strings, "2 . 2 3 . 3", 9, 0.3, 57};
    // Has to agree with the chords of the same name in battle() and guardian(), since jig is
    // played over it in each of them.
    const std::string minor = "Dm Dm C C Bb C ";
    // Opens with a horn call of its own over eight bars, whose closing A prepares the jig in Dm.
    // At 360 steps it has 120 beats a minute against the 126 of battle(), and its seven sections
    // last 56 seconds.
    return {
        .stepsPerMinute = 360,
        .steps = 6,
        .beat = 3,
        .key = 2,
        .room = 1.7,
        .wet = 0.26,
        .sections = {
            {"Dm Dm Bb Bb C C A A",
             {{&horns,
               "a3 - d4 e4 - d4 | f4 - - - - . | a3 - d4 f4 - d4 | bb4 - - - - . |"
               "g4 - e4 c4 - e4 | g4 - - - - . | a4 - g4 e4 - g4 | a4 - - - - .",
               0, 0.1},
              stamp,
              roll,
              tuba}},
            {minor + "Dm A", {{&postHorn, jigAsks, 0, 0.1}, chug, stamp, roll, tuba}},
            {minor + "A Dm",
             {{&horns, jigAnswers, 0, 0.1, 55, -12}, {&fiddle, jigAnswers, 3, -0.3}, chug, stamp, roll, tuba}},
            {"F C Gm Dm Bb F Gm A", {{&strings, songAsks}, {&horns, "123 - . 123 - .", 7, 0.2, 53}, stamp, roll, tuba}},
            {"F C Gm Dm Bb C Dm Dm",
             {{&horns, songAnswers, 0, 0, 55, -12}, {&strings, songAnswers, 3, 0}, stamp, roll, tuba}},
            {minor + "Dm A", {{&fiddle, jigAsks, 0, -0.1}, {&clap, ". . x . . x", 15}, stamp, tuba}},
            {minor + "A Dm",
             {{&postHorn, jigAnswers, 0, 0.1}, {&horns, jigAnswers, 3, -0.2, 55, -12}, chug, stamp, roll, tuba}},
        }};
}

// The battle tunes once more, at 108 beats a minute, the slowest of the three. The low brass has
// the jig with -24 as its last number, where the horns have -12 for their tunes.
Song guardian() {
    // The bell's text is four bars long with one stroke at its head, so it spans half of a section
    // of eight chords. All four bars must keep their six steps, or the stroke leaves the bar line.
    const Line stamp{&bigDrum, "X . . x . x", 5}, drum{&frameDrum, "o . x o x x", 11, 0.3},
        toll{&towerBell, "d3 . . . . . | . . . . . . | . . . . . . | . . . . . .", 7, 0.2};
    // The cello plays on each of the six steps, while the choir has one chord to the bar. One
    // drives and the other stands still.
    const Line pulse{&cello, "0 0 0 0 0 0", 6, -0.2, 36}, voices{&choir, "123 - - - - -", 9, 0, 57};
    const std::string minor = "Dm Dm C C Bb C ";
    // The fifth section takes away the pulse and leaves the tune to the tower bell, written out
    // for its eight chords. The c#4 in its last bar is the note of A that leads back to Dm and the
    // jig.
    return {
        .stepsPerMinute = 324,
        .steps = 6,
        .beat = 3,
        .key = -2,
        .room = 2.2,
        .wet = 0.3,
        .sections = {
            {minor + "Dm A", {{&lowBrass, jigAsks, 0, 0, 55, -24}, {&handBell, jigAsks, 6, 0.3}, pulse, stamp, toll}},
            {minor + "A Dm",
             {{&lowBrass, jigAnswers, 0, 0, 55, -24},
              {&fiddle, jigAnswers, 3, -0.3},
              pulse,
              stamp,
              drum,
              toll,
              voices}},
            {"F C Gm Dm Bb F Gm A",
             {{&horns, songAsks, 0, 0.1, 55, -12}, {&handBell, "4 . 3 4 . 3", 9, 0.4, 62}, pulse, stamp, drum, voices}},
            {"F C Gm Dm Bb C Dm Dm",
             {{&horns, songAnswers, 0, 0.1, 55, -12},
              {&fiddle, songAnswers, 2, -0.3},
              pulse,
              stamp,
              drum,
              toll,
              voices}},
            {"Dm Dm Bb Bb Gm Gm A A",
             {{&towerBell,
               "d4 - - - - - | - - - a3 - - | bb3 - - - - - | - - - f4 - - | g3 - - - - - | - - - d4 - - | a3 - - - - "
               "- | - - - c#4 - -",
               0, 0},
              {&lowBrass, "0 - - - - .", 6, -0.1, 38},
              {&bigDrum, "X . . . . .", 7},
              {&strings, "1 2 1 2 1 2", 11, 0.3, 57}}},
            {minor + "Dm A", {{&fiddle, jigAsks, 0, -0.2}, {&lowBrass, "0 . . 0 . .", 5, 0, 38}, stamp, drum, toll}},
            {minor + "A Dm",
             {{&lowBrass, jigAnswers, 1, 0, 55, -24},
              {&fiddle, jigAnswers, 0, -0.2},
              {&handBell, jigAnswers, 7, 0.3, 55, 12},
              pulse,
              stamp,
              drum,
              voices}},
        }};
}

// ガランドウ: one stroke, and the wait for the next.
Song hollow() {
    // A bar lasts four seconds here, 8 steps at 120 a minute, so a stroke with an empty bar after
    // it leaves eight seconds until the next. Room and wet are the highest of any piece, which
    // lets the ring fill those gaps. The first section gives the bell four bars of text for eight
    // chords, the second writes out all eight, because its strokes follow the chords down to g2
    // and a2.
    return {.stepsPerMinute = 120,
            .steps = 8,
            .key = -2,
            .room = 4.5,
            .wet = 0.5,
            .sections = {
                {"Dm Dm Dm Dm Bb Dm Gm A",
                 {{&crackedBell, "d3 - - - - - - - | . . . . . . . . | d3 - - - - - - - | . . . . . . a2 -", 0},
                  {&cello, "0 - - - - - - -", 12, -0.2, 36},
                  {&bigDrum, ". . . . . . o x", 10}}},
                {"Dm Bb Gm A Dm Bb A Dm",
                 {{&crackedBell,
                   "d3 - - - - - - - | . . . . . . . . | g2 - - - - - - - | . . . . . . . . | d3 - - - - - - - | . . . "
                   ". . . . . | a2 - - - - - - - | . . . . . . . .",
                   0},
                  {&mutedViolin,
                   ". . a4 - d5 - e5 - | f5 - - - - - d5 - | . . bb4 - d5 - g5 - | e5 - - - - - - . |"
                   ". . a4 - d5 - e5 - | f5 - - - a5 - f5 - | e5 - - - c#5 - - - | d5 - - - - - - .",
                   5, 0.25},
                  {&choir, "12 - - - - - - -", 13, 0, 50},
                  {&bigDrum, "o . . . . . o x", 10}}},
            }};
}

// --- Gatherings ------------------------------------------------------------------------------------------------------

Song unions() {
    // The g4 at the end of bar four is a pickup into the c5 of bar five, so the bar is not as
    // empty as its chord G suggests.
    const std::string first = "g4 - - c5 - - d5 - | e5 - - - - d5 c5 - | f5 - - e5 - d5 c5 - | d5 - - - - . g4 - |"
                              "c5 - - d5 - - e5 - | g5 - - - - e5 b4 - | ";
    // Closes over F G, a bar for each, and rests on d5.
    const std::string asks = first + "a4 - - c5 - - f5 - | e5 - d5 - - - . .";
    // Closes over Dm7,G7 and C. The f5 has the first half of the seventh bar, d5 and b4 the
    // second, where G7 has taken over.
    const std::string answers = first + "f5 - - e5 d5 - b4 - | c5 - - - - - . .";
    // A slash puts two strokes into one step: the snare's text still counts eight steps, though it
    // has eight strokes in six of them. Count the groups between spaces, not the strokes, when
    // changing it.
    const Line stamp{&bigDrum, "X . . o x . . .", 6}, roll{&snare, "o . x o o/o . x o/o", 14, 0.15},
        tuba{&lowBrass, "0 . . . 9 . . .", 5, -0.15, 36};
    // Three sections of 64 steps at 192 a minute last exactly a minute. The G7 at the end of the
    // third leads back to C.
    return {.stepsPerMinute = 192,
            .steps = 8,
            .key = 5,
            .room = 1.9,
            .wet = 0.3,
            .sections = {
                {"C Am F G C Em F G", {{&horns, asks, 0, 0.1, 55, -12}, tuba, stamp, roll}},
                {"C Am F G C Em Dm7,G7 C",
                 {{&horns, answers, 0, 0.1, 55, -12},
                  {&postHorn, answers, 4, -0.3},
                  {&strings, "234 - - - - - - -", 10, 0},
                  tuba,
                  stamp,
                  roll}},
                {"F G Em Am Dm7 G C G7",
                 {{&strings,
                   "a4 - - - c5 - f5 - | g5 - - - f5 - d5 - | e5 - - - b4 - e5 - | c5 - - - - - . . |"
                   "f5 - - - e5 - d5 - | b4 - - - d5 - g5 - | e5 - - - d5 - c5 - | d5 - - - - - . .",
                   0, 0},
                  {&horns, "123 . . 123 - - . .", 8, 0.2, 53},
                  {&harp, "0 2 3 4 5 4 3 2", 9, -0.4, 48},
                  tuba,
                  {&bigDrum, "x . . . x . . .", 8}}},
            }};
}

// The tune goes from toy trumpet to marimba and on to the clarinet. In the last section the toy
// trumpet comes back with two short calls, placed in the second half of a bar where the clarinet
// leaves room.
Song draws() {
    const std::string first = "g4 c5 . e5 d5 . c5 . | e5 g5 . e5 c5 . . . | f5 . d5 . a4 . d5 . | b4 d5 . f5 d5 . . . |"
                              "g4 c5 . e5 d5 . c5 . | e5 g5 . c6 g5 . e5 . | ";
    // Falls through e5 d5 b4 to g4 over G and stays open.
    const std::string asks = first + "f5 . a5 . g5 . f5 . | e5 d5 . b4 g4 . . .";
    // Dm7 has f5 e5 d5 and G7 has g5 and b4, half of the bar each, before the tune comes home on
    // c5.
    const std::string answers = first + "f5 e5 d5 . g5 . b4 . | c5 . g4 . c5 . . .";
    // The bassoon has steps 1 and 5, the accordion 3 and 7. Neither is on a step of the other, and
    // that alternation is what carries the piece.
    const Line oom{&bassoon, "0 . . . 9 . . .", 6, -0.25, 36}, pah{&accordion, ". . 234 . . . 234 .", 10, 0.3, 57};
    // The kick falls in with the bassoon on 1 and 5. The wood block adds 4 and 7, off the kick's
    // second stroke.
    const Line tap{&snare, ". . o . . . o o", 17, 0.1}, block{&woodBlock, "x . . x . . x .", 19, -0.4},
        thump{&kick, "x . . . x . . .", 11};
    // The D7 of the third section brings f#5 into the marimba and the flute, where the same place
    // four bars earlier has f5 or none. Changing that chord means changing both melodies.
    return {
        .stepsPerMinute = 252,
        .steps = 8,
        .room = 1,
        .wet = 0.2,
        .sections = {
            {"C C Dm G C Am F G", {{&toyTrumpet, asks, 0, 0.05}, oom, pah, block, thump}},
            {"C C Dm G C Am Dm7,G7 C",
             {{&toyTrumpet, answers, 0, 0.05}, {&musicBox, answers, 4, -0.3, 55, 12}, oom, pah, tap, block, thump}},
            {"F C G C F C D7 G7",
             {{&marimba,
               "a4 c5 f5 c5 a5 f5 c5 . | g4 c5 e5 c5 g5 e5 c5 . | b4 d5 g5 d5 b5 g5 d5 . | c5 e5 g5 e5 c6 . . . |"
               "a4 c5 f5 c5 a5 f5 c5 . | g4 c5 e5 c5 g5 e5 c5 . | a4 d5 f#5 d5 a5 f#5 d5 . | g5 . d5 . b4 . . .",
               0, 0.2},
              {&flute,
               "f5 - - - - - a5 - | g5 - - - - - e5 - | d5 - - - - - f5 - | e5 - - - - - . . |"
               "f5 - - - - - a5 - | g5 - - - - - e5 - | f#5 - - - - - a5 - | g5 - - - - - . .",
               4, -0.2},
              oom,
              tap,
              thump}},
            {"C C Dm G C Am Dm7,G7 C",
             {{&clarinet, answers, 0, -0.05},
              {&toyTrumpet, ". . . . . . . . | . . . . . . e5/f5 g5 | . . . . . . . . | . . . . . . b4/c5 d5", 3, 0.3},
              oom,
              pah,
              tap,
              block,
              thump}},
        }};
}

// --- After the battle: the fanfare leads straight into the loop, so both keep one beat -------------------------------

constexpr double VICTORY = 8 * 6 * 60 / 11.0; // six bars in eleven seconds

// Six bars, the number that VICTORY is reckoned with: 8 * 6 * 60 / 11.0 is about 261.8 steps a
// minute. A bar more or less here would need the 6 changed too, or the piece no longer lasts
// eleven seconds.
Song fanfare() {
    // The fifth bar of the snare doubles each of its eight steps, sixteen strokes that build up to
    // the single one on the last bar. The glockenspiel waits four bars and joins for the same
    // climb.
    return {.stepsPerMinute = VICTORY,
            .steps = 8,
            .key = 5,
            .room = 1.8,
            .wet = 0.3,
            .sections = {{"C F,G Am F G C",
                          {{&postHorn,
                            "g4/g4 g4 c5 . d5 . e5 - | f5 - e5 f5 g5 - - . | e5/e5 e5 a5 - g5 - e5 - | f5 - a5 - c6 - "
                            "a5 - | b5 - - g5 a5 - b5 - | c6 - - - - - . .",
                            0, 0.1},
                           {&horns, "123 - - - - - - .", 5, -0.2, 55},
                           {&glockenspiel,
                            ". . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . . . | 4 5 6 7 6 5 6 7 | "
                            "c6 - - - g6 - c7 -",
                            7, 0.4, 67},
                           {&lowBrass, "0 - - . 0 - 9 .", 6, 0, 36},
                           {&bigDrum, "X . . . x . . .", 7},
                           {&snare,
                            "x . o/o x . . o/o x | x . o/o x . . o/o x | x . o/o x . . o/o x | x . o/o x . . o/o x | "
                            "o/o o/o o/o o/o x/x x/x x/x x/x | X . . . . . . .",
                            13, 0.1},
                           {&cymbal,
                            "o . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . . . | "
                            "X . . . . . . .",
                            15, -0.2}}}}};
}

// Begins on the C that the fanfare ends on and takes its tempo from the same constant, so a change
// to VICTORY moves both. Four sections of 64 steps last about 59 seconds.
Song rewards() {
    const std::string first = "e5 - g5 - - c5 d5 - | e5 - - d5 - - . . | f5 - a5 - - f5 e5 - | d5 - - - - - . . |"
                              "e5 - g5 - - c5 d5 - | e5 - g5 - c6 - b5 - | ";
    // Ends over F G and holds g5, which belongs to the G chord.
    const std::string asks = first + "a5 - - g5 - - f5 - | g5 - - - - - . .";
    // Ends over Dm7,G7 and C: a5 and f5 in the first half of the bar, d5 and b4 in the second,
    // then c5.
    const std::string answers = first + "a5 - f5 - d5 - b4 - | c5 - - - - - . .";
    // The guitar divides the eight steps into three, three and two, striking on 1, 4 and 7. The
    // bass has 1, 4 and 5.
    const Line strum{&guitar, "234 . . 234 . . 234 .", 9, 0.35, 52}, steps{&bass, "0 - . 0 9 - . .", 8, 0, 41};
    // The kick strikes on the bass's steps 1, 4 and 5, and the claps on 3 and 7 fill the space
    // between. Change the kick and the bass together.
    const Line claps{&clap, ". . x . . . x .", 17, -0.2}, seeds{&shaker, "o x o x", 21, 0.4},
        thump{&kick, "x . . x x . . .", 11};
    // The key is -7, exactly twelve below the 5 of the fanfare, so the two share their notes an
    // octave apart. A new key for one has to be twelve, or a multiple of it, away from the other.
    return {.stepsPerMinute = VICTORY,
            .steps = 8,
            .key = 5 - 12,
            .swing = 0.08,
            .room = 1.3,
            .wet = 0.25,
            .sections = {
                {"C Am F G C Am F G", {{&marimba, asks, 0, 0.1}, strum, steps, seeds}},
                {"C Am F G C Am Dm7,G7 C",
                 {{&flute, answers, 0, -0.1, 55, 12},
                  {&marimba, "3 . 4 3 . 4 3 .", 9, 0.3, 64},
                  strum,
                  steps,
                  seeds,
                  claps,
                  thump}},
                {"F G Em Am F G C C7",
                 {{&accordion,
                   "a5 - - - c6 - a5 - | b5 - - - g5 - . . | g5 - - - b5 - g5 - | a5 - - - e5 - . . |"
                   "f5 - - - a5 - f5 - | g5 - - - d5 - . . | e5 - - d5 - - c5 - | e5 - - - - - . .",
                   0, -0.1},
                  {&glockenspiel, ". . . . 4 5 6 . ", 8, 0.4, 67},
                  strum,
                  steps,
                  seeds,
                  thump}},
                {"C Am F G C Am Dm7,G7 C",
                 {{&marimba, answers, 0, 0.1},
                  {&flute, answers, 3, -0.2, 55, 12},
                  {&strings, "123 - - - - - - -", 12, 0},
                  strum,
                  steps,
                  seeds,
                  claps,
                  thump}},
            }};
}

// --- Story scenes ----------------------------------------------------------------------------------------------------

// One muted violin, for what ソルディーナ does not say.
Song unsaid() {
    // One section of sixteen chords instead of several of eight, so the violin's text needs
    // sixteen bars of six steps. The final a4 is held across the two bars of Am. All of it takes
    // about 55 seconds at 104 steps a minute.
    return {.stepsPerMinute = 104,
            .steps = 6,
            .key = -3,
            .room = 3.2,
            .wet = 0.45,
            .sections = {{"Am F C G Am F Dm E Am F C G Dm E Am Am",
                          {{&mutedViolin,
                            "e4 - a4 - b4 - | c5 - - - b4 a4 | g4 - - - c5 - | b4 - - - - . |"
                            "e4 - a4 - b4 - | c5 - - - d5 c5 | a4 - - - f4 - | g#4 - - - - . |"
                            "a4 - c5 - e5 - | f5 - - - e5 c5 | e5 - - - d5 c5 | d5 - - - b4 - |"
                            "a4 - d5 - f5 - | e5 - d5 - b4 - | a4 - - - - - | - - - - - .",
                            0, 0.1},
                           {&harp, "0 - . 3 . . ", 11, -0.3, 45}}}}};
}

// Friends talk, and soup is on the stove.
Song byTheFire() {
    // Eight notes to a bar without a rest. It runs through all three sections and holds them
    // together while the melody changes instruments.
    const Line roll{&guitar, "0 3 4 3 2 3 4 3", 6, 0.3, 48};
    // Clarinet, flute and cello take the tune in turn. In the flute's seventh bar a4 and c5 lie
    // over F, b4 and d5 over G, as the F,G of the chords asks.
    return {.stepsPerMinute = 184,
            .steps = 8,
            .key = 2,
            .room = 1.6,
            .wet = 0.3,
            .sections = {
                {"C G/B Am F C Em F G",
                 {{&clarinet,
                   "g4 - c5 d5 e5 - - - | d5 - - b4 g4 - - - | a4 - c5 d5 e5 - - c5 | a4 - - - - - . . |"
                   "g4 - c5 d5 e5 - g5 - | b4 - - e5 d5 - b4 - | c5 - - a4 f4 - a4 - | d5 - - - - - . .",
                   0, -0.1},
                  roll}},
                {"C G/B Am F C G F,G C",
                 {{&flute,
                   "g4 - c5 d5 e5 - - - | d5 - - b4 g4 - - - | a4 - c5 d5 e5 - - c5 | a4 - - . f5 - e5 - |"
                   "e5 - - d5 c5 - e5 - | d5 - - - b4 - d5 - | a4 - c5 - b4 - d5 - | c5 - - - - - . .",
                   0, -0.1},
                  {&cello, "0 - - - - - - -", 8, 0.1, 43},
                  roll}},
                {"F G Em Am Dm7 G C C",
                 {{&cello,
                   "a3 - - c4 f4 - - - | d4 - - b3 g3 - - - | b3 - - e4 g4 - - - | e4 - - c4 a3 - - - |"
                   "d4 - - f4 a4 - f4 - | g4 - - - d4 - b3 - | c4 - - - - - - - | - - - - - - . .",
                   0, 0.1},
                  {&musicBox, ". . . . 4 . 5 .", 8, -0.3, 67},
                  roll}},
            }};
}

// Something comes that is far too large.
Song unease() {
    // Each chord but the last lasts two bars, which keeps the harmony slow under the cello. The
    // cello beats on five of eight steps at first and on all eight in the third section, so the
    // unease grows without a faster tempo.
    return {.stepsPerMinute = 200,
            .steps = 8,
            .room = 2.4,
            .wet = 0.3,
            .sections = {
                {"Dm Dm Bb Bb Gm Gm A A",
                 {{&cello, "0 . 0 . 0 . 0 0", 2, -0.1, 38},
                  {&bigDrum, "X . . . . . o x", 5},
                  {&strings, "1 - - - 2 - - -", 9, 0, 57}}},
                {"Dm Dm Bb Bb Gm Gm A A",
                 {{&cello, "0 . 0 . 0 . 0 0", 3, -0.1, 38},
                  {&bigDrum, "X . . . x . o x", 5},
                  {&clarinet,
                   "a4 - - - - - d5 - | e5 - - - f5 - - - | f5 - - - d5 - - - | - - - - bb4 - - - | g4 - - - - - bb4 - "
                   "| d5 - - - - - - - | c#5 - - - - - e5 - | a4 - - - - - - .",
                   0, 0.2},
                  {&strings, "12 - - - - - - -", 8, 0, 57}}},
                {"Bb Bb F F Gm Gm A A7",
                 {{&horns,
                   "d4 - - - - - f4 - | bb4 - - - - - - - | a4 - - - - - f4 - | c4 - - - - - . . | d4 - - - - - g4 - | "
                   "bb4 - - - a4 - g4 - | a4 - - - - - - - | c#5 - - - - - - .",
                   0, 0.1},
                  {&cello, "0 0 0 0 0 0 0 0", 4, -0.1, 38},
                  {&strings, "1 2 3 2 1 2 3 2", 9, 0.2, 57},
                  {&bigDrum, "X . . x . . x .", 5}}},
            }};
}

// --- Jingles: the call of the bells, answered by more and more -------------------------------------------------------

Song jingle(double stepsPerMinute, const std::string& chords, std::vector<Line> lines) {
    // The caller chooses tempo, chords and lines, and the rest is the same for all jingles, so
    // that they sound like one family. A jingle is a single section of eight steps to the bar: its
    // length in seconds is bars * 8 * 60 / stepsPerMinute, not counting what rings on.
    return {.stepsPerMinute = stepsPerMinute,
            .steps = 8,
            .key = 7,
            .room = 1.6,
            .wet = 0.35,
            .sections = {{chords, std::move(lines)}}};
}

// Two bars, 16 steps at 264 a minute, about 3.6 seconds. It ends on G instead of C.
Song strengthened() {
    // The glockenspiel is silent until the second half of the second bar, where its four notes
    // rise over the accordion's last g5.
    return jingle(264, "C F,G",
                  {{&accordion, "c5 . c5 d5 e5 - g5 - | f5 - d5 - g5 - . .", 0, -0.1},
                   {&glockenspiel, ". . . . . . . . | . . . . c6 d6 e6 g6", 3, 0.3},
                   {&bass, "0 - . . 9 - . .", 7, 0, 40},
                   {&woodBlock, "x . x x x . . .", 12}});
}

// Two bars in exactly three seconds, for two instruments and no drums.
Song friendly() {
    // The harp turns back in the first bar and climbs on in the second, so there is still movement
    // while the flute holds its g5.
    return jingle(320, "C,G C",
                  {{&flute, "g4 c5 d5 e5 - d5 e5 - | g5 - - - - - . .", 0},
                   {&harp, "1 2 3 4 5 4 3 2 | 1 2 3 4 5 6 7 8", 5, 0.3, 48}});
}

// Three bars at 360 steps a minute make four seconds.
Song rare() {
    // The horns strike on steps 1 and 5. In the first bar that puts the second stroke right on the
    // change from C to F, so both chords are heard.
    return jingle(360, "C,F G C",
                  {{&postHorn, "g4 c5 d5 e5 - f5 a5 - | g5 - - d5 g5 - b5 - | c6 - - - - - . .", 0},
                   {&horns, "123 - - - 123 - - -", 5, -0.2, 53},
                   {&glockenspiel, "5 6 7 8 7 6 5 6 | 5 6 7 8 7 6 5 6 | 5 6 7 8 8 . . .", 8, 0.4, 60},
                   {&bigDrum, "X . . . x . x x", 8}});
}

// The longest jingle with four bars, about five seconds, and the fullest with seven lines.
Song legendary() {
    // The tower bell sounds in the first bar and the last. The big drum doubles its strokes in the
    // second half of the third bar, over G, to push into the final C, where the cymbal comes in
    // again.
    return jingle(380, "C Am F,G C",
                  {{&horns, "g4 - c5 d5 e5 - - d5 | e5 - g5 - a5 - - - | a5 - c6 - b5 - d6 - | c6 - - - - - . .", 0},
                   {&choir, "234 - - - - - - -", 4, 0, 60},
                   {&towerBell, "c4 . . . . . . . | . . . . . . . . | . . . . . . . . | c4 ...", 5, 0.2},
                   {&glockenspiel, "5 6 7 8 7 6 5 6", 9, 0.4, 60},
                   {&lowBrass, "0 - - - 0 - - -", 5, -0.1, 36},
                   {&bigDrum, "X . . . x . . . | X . . . x . . . | X . . . x x x x | X ...", 6},
                   {&cymbal, "o . . . . . . . | . . . . . . . . | . . . . . . . . | X ...", 13, -0.3}});
}

// As long as rare(), three bars in four seconds, but without brass or drums.
Song wonAgain() {
    // F G C is a plain close: the clarinet goes through f5 and b4 and lands on c5.
    return jingle(360, "F G C",
                  {{&clarinet, "a4 c5 f5 - e5 f5 - - | g5 - f5 d5 b4 - d5 - | c5 - - - - - . .", 0},
                   {&accordion, "123 . . 123 . . 123 .", 6, 0.3, 55},
                   {&bass, "0 - . . 9 - . .", 7, 0, 40}});
}

// Three bars in about 4.4 seconds, and the one jingle in minor. It stops on E without going back
// to Am, so it sounds unfinished.
Song lost() {
    return jingle(330, "Am F E",
                  {{&bassoon, "e4 - d4 - c4 - b3 - | a3 - - c4 f4 - - - | e4 - - - - - - .", 0},
                   {&harp, "1 2 3 4 3 2 1 2", 6, 0.3, 48}});
}

// Two bars in three seconds. The snare has doubled steps in both and a single stroke to end on.
Song promoted() {
    // The glockenspiel's c6 enters on step 5 of the second bar, together with the c6 of the post
    // horn, and climbs on from there.
    return jingle(320, "C,F C",
                  {{&postHorn, "g4/g4 g4 c5 - f5 - d5 - | e5 - g5 - c6 - - .", 0},
                   {&horns, "123 - - - 123 - - -", 5, -0.2, 53},
                   {&snare, "x o/o x . x o/o x . | x/x x/x X ...", 10},
                   {&glockenspiel, ". . . . . . . . | . . . . c6 e6 g6 .", 4, 0.3}});
}

} // namespace

// Holds functions, not finished songs, so filling the table composes nothing and needs no
// instrument to be ready. The functions use the battle strings above, which have to be initialised
// before one of them is called. The entries marked false are the fanfare and the seven jingles,
// the pieces that come to an end. The first part of an entry is a path, folder and name, and has
// to be unique.
const std::vector<Track> tracks = {
    {"bgm/bgm_1", title},             // the title page
    {"bgm/bgm_2", home},              // home, units, shop, friends
    {"bgm/bgm_3", battle},            // on the road
    {"bgm/bgm_4", guardian},          // a guardian, and other bosses
    {"bgm/bgm_5", hollow},            // ガランドウ
    {"bgm/bgm_6", gathering},         // battles between unions
    {"bgm/bgm_7", unsaid},            // story: one muted violin
    {"bgm/bgm_8", unease},            // story: something comes
    {"bgm/bgm_9", byTheFire},         // story: friends talk
    {"bgm/bgm_21_1", fanfare, false}, // a battle is won
    {"bgm/bgm_21_2", rewards},        // and what it brought
    {"bgm/bgm_22", questMap},         //
    {"bgm/bgm_25", unions},           //
    {"bgm/bgm_26", draws},            //
    {"jingle/Jingle1", strengthened, false},
    {"jingle/Jingle2", friendly, false},
    {"jingle/Jingle3", rare, false},
    {"jingle/Jingle4", legendary, false},
    {"jingle/Jingle5", wonAgain, false},
    {"jingle/Jingle6", lost, false},
    {"jingle/Jingle7", promoted, false},
};

} // namespace sample::sound
