/*
 * Collects the trees of a picture into batches, draws them with OpenGL into a texture as large as
 * the drawable, and copies that texture to the window. `begin` and `draw` of the renderer touch no
 * pixels: `finish` hands the batches to the context, which uploads waiting sheets, sends all
 * corners at once and then goes through the batches in order. Groups are drawn on a second texture
 * before the canvas shows them. The context leans on what GL has bound: its two buffers stay bound
 * from the constructor on, and a new context needs `resize` before it can draw, since its targets
 * have no storage until then.
 */
#include "stage/render/Renderer.h"

#include "stage/render/Batches.h"
#include "stage/render/Pages.h"
#include "stage/render/Sheet.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <cstddef>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace stage {
namespace {

constexpr std::size_t MAX_QUADS = 16384; // as many corners as 16 bits can count

// Positions come in pixels and `perPixel` is 2 / size, so on a canvas 800 wide x = 0 becomes -1
// and x = 800 becomes 1. Nothing is turned over: y = 0 lands in GL's lowest row, which makes the
// top row of a picture the first in memory.
constexpr const char* VERTEX_SHADER = R"(
attribute vec2 position;
attribute vec2 texel;
attribute vec4 color;
uniform vec2 perPixel;
varying vec2 at;
varying vec4 tint;
void main() {
    at = texel;
    tint = color;
    gl_Position = vec4(position * perPixel - 1.0, 0.0, 1.0);
}
)";

constexpr const char* PRECISION = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
#define FINE highp
#else
#define FINE mediump
#endif
precision FINE float;
varying vec2 at;
varying vec4 tint;
)";
// In the order of `Shader`. Those with a fine sampler can take the quick way of `drawsInSoftware`. The first must not:
// Mesa 22 then mixes up the channels of its tint.
constexpr const char* FRAGMENT_SHADERS[] = {
    R"(uniform sampler2D sheet;
    void main() { gl_FragColor = texture2D(sheet, at) * tint; })",
    R"(uniform FINE sampler2D sheet;
    void main() { gl_FragColor = texture2D(sheet, at); })",
    R"(uniform FINE sampler2D sheet;
    uniform vec4 tintOfAll;
    void main() { gl_FragColor = texture2D(sheet, at) * tintOfAll; })",
    R"(uniform sampler2D sheet;
    void main() {
        vec4 pixel = texture2D(sheet, at);
        gl_FragColor = vec4(vec3(dot(pixel.rgb, vec3(0.299, 0.587, 0.114))), pixel.a) * tint;
    })",      "void main() { gl_FragColor = tint; }",
    R"(uniform sampler2D sheet;
    uniform vec2 pixelOnSheet;
    void main() {
        vec4 sum = vec4(0.0);
        for (float y = -0.375; y < 0.5; y += 0.25)
            for (float x = -0.375; x < 0.5; x += 0.25) sum += texture2D(sheet, at + vec2(x, y) * pixelOnSheet);
        gl_FragColor = sum / 16.0 * tint;
    })",
};

[[noreturn]] void fail(const std::string& what) {
    throw std::runtime_error("no drawing: " + what);
}

// GL joins the texts into one source, so shared declarations can stand before each shader's own. A
// shader that does not compile ends in an exception with up to 511 characters of GL's log.
GLuint compile(GLenum kind, std::initializer_list<const char*> texts) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, static_cast<GLsizei>(texts.size()), texts.begin(), nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char log[512] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        fail(log);
    }
    return shader;
}

// Into the buffer; the GPU's interface is older than buffers and takes a pointer.
const void* offset(std::size_t bytes) {
    return reinterpret_cast<const void*>(bytes); // NOLINT(performance-no-int-to-ptr)
}

// Without a GPU, Mesa's rasteriser draws upright rectangles several times faster than anything else, but only if
// textures and canvas hold blue first, the sampler is of high precision, and the shader does no more than multiply.
bool drawsInSoftware() {
    const auto* const name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name && std::strstr(name, "llvmpipe") && epoxy_has_gl_extension("GL_EXT_texture_format_BGRA8888") &&
           epoxy_has_gl_extension("GL_EXT_read_format_bgra");
}

// `bytes` has to be a multiple of 4. Each pixel is read whole before it is written, so both
// pointers may be the same, as in `read`. The value 0x44332211 becomes 0x44112233: the second and
// fourth bytes stay.
void swapRedAndBlue(const std::uint8_t* from, std::uint8_t* to, std::size_t bytes) {
    for (std::size_t i = 0; i < bytes; i += 4) {
        std::uint32_t pixel = 0;
        std::memcpy(&pixel, from + i, 4);
        pixel = (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF);
        std::memcpy(to + i, &pixel, 4);
    }
}

// All that lives on the GPU; it goes and comes as a whole.
class Context final {
public:
    explicit Context(SDL_Window* window) : _context(SDL_GL_CreateContext(window)) {
        if (!_context) fail(SDL_GetError());
        // Showing a picture must not wait for the screen: timers, sound and network go on meanwhile.
        SDL_GL_SetSwapInterval(0);
        // Has to be known before the first texture is allocated, because `format` depends on it.
        _software = drawsInSoftware();
        std::transform(std::begin(FRAGMENT_SHADERS), std::end(FRAGMENT_SHADERS), _programs, link);
        _tintOfAll = glGetUniformLocation(_programs[static_cast<int>(Shader::OneTint)], "tintOfAll");
        _pixelOnSheet = glGetUniformLocation(_programs[static_cast<int>(Shader::Reduced)], "pixelOnSheet");

        std::vector<std::uint16_t> indices;
        indices.reserve(MAX_QUADS * 6);
        for (std::size_t i = 0; i < MAX_QUADS; ++i) {
            // Two triangles for each quad, sharing corners 1 and 2. The last quad, 16383, has
            // corners 65532 to 65535, the highest number that fits the type.
            for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<std::uint16_t>(i * 4 + corner));
        }
        // Their names are not kept, because nothing here binds other buffers later: `send`,
        // `pointAt` and the draw calls all work on these two.
        GLuint buffers[2];
        glGenBuffers(2, buffers);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
                     indices.data(), GL_STATIC_DRAW);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);

        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &_largestSide);
        _pages.emplace(_largestSide);
        // A single white pixel: no rows for pictures, just the white one. Batches without a page
        // are drawn with it.
        _white = newPage(1, 0);
        _canvas = newTexture(), _layer = newTexture();
        glGenFramebuffers(1, &_framebuffer);
        glGenFramebuffers(1, &_layerFramebuffer);
    }
    // Everything in it goes with it.
    ~Context() { SDL_GL_DeleteContext(_context); }
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;

    // Sizes are held between 1 and what a texture can be. Each program keeps its own uniforms, so
    // `perPixel` has to be set in all of them whenever the size changes.
    void resize(int width, int height) {
        _width = std::clamp(width, 1, _largestSide), _height = std::clamp(height, 1, _largestSide);
        makeTarget(_framebuffer, _canvas);
        makeTarget(_layerFramebuffer, _layer);
        for (const GLuint program : _programs) {
            glUseProgram(program);
            glUniform2f(glGetUniformLocation(program, "perPixel"), 2.0F / static_cast<float>(_width),
                        2.0F / static_cast<float>(_height));
        }
    }

    [[nodiscard]] Pages& pages() { return *_pages; }

    // The order matters: old names are freed and sheets uploaded before anything is drawn, and a
    // page's texture may not exist until its first sheet is brought. Taking the arrivals with
    // `exchange` leaves the list empty for the next picture.
    void draw(const Batches& picture) {
        glDeleteTextures(static_cast<GLsizei>(_pages->gone->size()), _pages->gone->data());
        _pages->gone->clear();
        // All uploads first: one in the middle would make the GPU finish what it has begun.
        for (const auto& sheet : std::exchange(_pages->arrivals, {})) bring(*sheet);
        glViewport(0, 0, _width, _height);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        // The corners of the layers and of the canvas go up together, so batches name their quads
        // by one common count. `pointAt` must follow, since the last picture may have left the
        // pointers further on.
        send(picture.vertices(), picture.quads());
        pointAt(0);
        // The layer's first pass, and mostly its only one, comes before the canvas: to leave that half drawn is slow.
        int pass = std::min(1, picture.passes());
        // Pass 0 is the canvas and higher ones are layers. Without groups `pass` is 0 here and the
        // layer is not touched.
        if (pass > 0) drawOnLayer(picture.batches(), pass);
        glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
        // A clear is cut by the scissor too, so the box left by the last batch would leave old
        // pixels standing around it.
        glDisable(GL_SCISSOR_TEST);
        clear(0);
        glEnable(GL_SCISSOR_TEST);
        // The rasteriser takes its slow way for everything in a tile that a turned piece touches, up to the next flush.
        std::vector<std::size_t> flushes;
        if (_software) flushes = picture.uprightStretches();
        // The end of all quads closes the list. As `first` stays below it, the search for the next
        // flush cannot run off the end.
        flushes.push_back(picture.quads());
        auto flush = flushes.begin();
        for (const Batch& batch : picture.batches()) {
            // There is one layer texture for all passes, so a later pass wipes the earlier one. It
            // is therefore drawn when its first batch comes up, after the canvas batches listed
            // before it have shown the previous layer.
            if (batch.pass > pass) drawOnLayer(picture.batches(), pass = batch.pass);
            if (batch.pass != 0) continue;
            prepare(batch);
            // Splits a batch where a flush is due. With flushes at 10 and 25 and a batch of quads
            // 0 to 25, it draws 0 to 10, flushes, and draws 10 to 25. Several flush points passed
            // at once cost one flush.
            for (std::size_t first = batch.firstQuad, end = first + batch.quads; first < end;) {
                if (*flush <= first) glFlush();
                while (*flush <= first) ++flush;
                const std::size_t next = std::min(end, *flush);
                drawQuads(first, next);
                first = next;
            }
        }
    }

    // Stretches the canvas over the window's current drawable, which may have another size. This
    // replaces the corners in the buffer, so the batches must be sent again before they are drawn
    // again; `draw` does so each time.
    void show(SDL_Window* window) {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, 0, width, height);
        glDisable(GL_SCISSOR_TEST);
        glDisable(GL_BLEND);
        // The canvas holds the top row first, as pictures do; the window wants it last.
        const auto w = static_cast<float>(_width), h = static_cast<float>(_height);
        // Positions are in canvas pixels, since `perPixel` was set for the canvas. The corner at y
        // = h is the top of the window and takes texture row 0, the top of the picture. The color
        // is ignored by the untinted shader.
        const Vertex corners[4] = {{0, h, 0, 0, ~0U}, {w, h, 1, 0, ~0U}, {0, 0, 0, 1, ~0U}, {w, 0, 1, 1, ~0U}};
        send(corners, 1);
        pointAt(0);
        glUseProgram(_programs[static_cast<int>(Shader::Untinted)]);
        glBindTexture(GL_TEXTURE_2D, _canvas);
        glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr);
        SDL_GL_SwapWindow(window);
    }

    // GL reads from its lowest row up, and that is the picture's top row here, so the rows need no
    // turning. The channels are swapped in place when the canvas holds blue first.
    [[nodiscard]] Pixels read() const {
        Pixels pixels(_width, _height);
        glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
        glReadPixels(0, 0, _width, _height, format(), GL_UNSIGNED_BYTE, pixels.rgba.data());
        if (_software) swapRedAndBlue(pixels.rgba.data(), pixels.rgba.data(), pixels.rgba.size());
        return pixels;
    }

private:
    // Canvas rows count from the top like the box, so `top` goes in without being subtracted from
    // the height. Right and bottom are exclusive.
    static void cut(const PixelBox& box) {
        glScissor(static_cast<GLint>(box.left), static_cast<GLint>(box.top), static_cast<GLsizei>(box.right - box.left),
                  static_cast<GLsizei>(box.bottom - box.top));
    }

    // Sets all that differs between batches, so it must run before a batch's quads. A batch
    // without quads is a plain fill of its clip: the scissor has to be set first, because it is
    // what bounds the clear.
    void prepare(const Batch& batch) const {
        cut(batch.clip);
        if (batch.quads == 0) clear(batch.fill);
        glUseProgram(_programs[static_cast<int>(batch.shader)]);
        if (batch.shader == Shader::OneTint) {
            // The tint has red in its lowest byte, unlike the fill color, which has it in bits 16
            // to 23: 0xFF0000FF is opaque red here.
            const auto part = [&](int shift) { return static_cast<float>(batch.tint >> shift & 0xFF) / 255; };
            glUniform4f(_tintOfAll, part(0), part(8), part(16), part(24));
        } else if (batch.shader == Shader::Reduced) {
            // The size of one drawn pixel in texture coordinates, over which the shader averages 4
            // by 4 samples. With a reduction of 4 they lie 1.5 and 0.5 texels to either side of
            // the middle. The height counts the white rows, as the texture has them too.
            const auto texels = static_cast<float>(batch.reduction);
            glUniform2f(_pixelOnSheet, texels / static_cast<float>(batch.page->width),
                        texels / static_cast<float>(batch.page->height + Page::WHITE_ROWS));
        }
        glBindTexture(GL_TEXTURE_2D, batch.showsLayer ? _layer : batch.page ? batch.page->texture : _white);
    }

    // Draws quads from `first` up to but not including `end`, moving the pointers when the indices
    // do not reach. Quads 10000 to 20000 with the reach starting at 0 would need more than 16384,
    // so the reach is moved to 10000 and one call draws them all.
    void drawQuads(std::size_t first, std::size_t end) {
        for (std::size_t next = 0; first < end; first = next) {
            next = std::min(end, first + MAX_QUADS);
            if (first < _firstInReach || next > _firstInReach + MAX_QUADS) pointAt(first);
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>((next - first) * 6), GL_UNSIGNED_SHORT,
                           offset((first - _firstInReach) * 6 * sizeof(std::uint16_t)));
        }
    }

    // Starts from full transparency, unlike the opaque black of the canvas, so that what a group
    // leaves empty lets the canvas through. It ends with the canvas bound and the scissor on, as
    // the loop in `draw` needs them.
    void drawOnLayer(const std::vector<Batch>& batches, int pass) {
        glBindFramebuffer(GL_FRAMEBUFFER, _layerFramebuffer);
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
        glEnable(GL_SCISSOR_TEST);
        for (const Batch& batch : batches) {
            if (batch.pass != pass) continue;
            prepare(batch);
            drawQuads(batch.firstQuad, batch.firstQuad + batch.quads);
        }
        // To show a layer that is still being drawn, the rasteriser would stop in the middle of the canvas.
        if (_software) glFinish();
        glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
    }

    // Gives the texture new storage under the same name, so it also serves later changes of size.
    // The old contents are gone.
    void makeTarget(GLuint framebuffer, GLuint texture) const {
        glBindTexture(GL_TEXTURE_2D, texture);
        allocate(_width, _height);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) fail("no framebuffer");
    }

    // Takes red from bits 16 to 23, green from 8 to 15 and blue from the lowest. Alpha is 1
    // whatever the top byte says.
    static void clear(std::uint32_t color) {
        const auto part = [&](int shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
        glClearColor(part(16), part(8), part(0), 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }

    static GLuint link(const char* fragment) {
        const GLuint program = glCreateProgram();
        glAttachShader(program, compile(GL_VERTEX_SHADER, {VERTEX_SHADER}));
        glAttachShader(program, compile(GL_FRAGMENT_SHADER, {PRECISION, fragment}));
        const char* const attributes[] = {"position", "texel", "color"};
        // Must come before linking to have an effect. The numbers are those that the constructor
        // enables and `pointAt` fills, the same for every program, so changing programs leaves the
        // pointers valid.
        for (GLuint i = 0; i < 3; ++i) glBindAttribLocation(program, i, attributes[i]);
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) fail("the shaders do not fit together");
        return program;
    }

    // Replaces the whole buffer, four corners to a quad.
    static void send(const Vertex* vertices, std::size_t quads) {
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(quads * 4 * sizeof(Vertex)), vertices, GL_STREAM_DRAW);
    }

    // Indices reach MAX_QUADS from here on.
    void pointAt(std::size_t quad) {
        _firstInReach = quad;
        const auto at = [&](std::size_t member) { return offset(quad * 4 * sizeof(Vertex) + member); };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
        // Bytes are scaled, so that 255 arrives in the shader as 1.
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    }

    // Leaves the new texture bound, which `allocate` and `put` rely on. Without a filter set, GL
    // would expect smaller copies of the picture and the texture could not be sampled; OpenGL ES 2
    // wants clamped edges for sizes that are no powers of two.
    static GLuint newTexture() {
        GLuint name = 0;
        glGenTextures(1, &name);
        glBindTexture(GL_TEXTURE_2D, name);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        return name;
    }

    [[nodiscard]] GLenum format() const { return _software ? GL_BGRA_EXT : GL_RGBA; }

    void allocate(int width, int height) const {
        glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format()), width, height, 0, format(), GL_UNSIGNED_BYTE,
                     nullptr);
    }

    // Writes to the bound texture, rows tightly packed. When blue comes first, a picture 70 high
    // goes up in bands of 32, 32 and 6 rows, through a buffer no larger than one band.
    void put(int x, int y, int width, int height, const Bytes& rgba) const {
        if (!_software)
            return glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
        constexpr int BAND = 32; // rows that are turned at a time: they stay in the processor's cache
        const std::size_t row = static_cast<std::size_t>(width) * 4;
        Bytes band(row * static_cast<std::size_t>(std::min(BAND, height)));
        for (int top = 0; top < height; top += BAND) {
            const int rows = std::min(BAND, height - top);
            swapRedAndBlue(rgba.data() + row * static_cast<std::size_t>(top), band.data(),
                           row * static_cast<std::size_t>(rows));
            glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + top, width, rows, GL_BGRA_EXT, GL_UNSIGNED_BYTE, band.data());
        }
    }

    [[nodiscard]] GLuint newPage(int width, int height) const {
        const GLuint name = newTexture();
        allocate(width, height + Page::WHITE_ROWS);
        // The white rows start at `height`, right below the space for pictures.
        put(0, height, width, Page::WHITE_ROWS, Bytes(static_cast<std::size_t>(width) * Page::WHITE_ROWS * 4, 255));
        return name;
    }

    // The sheet needs a room with a page. The page's texture is made when its first sheet arrives.
    // `uploaded` comes last, because it may drop the pixels that `put` reads.
    void bring(Sheet& sheet) const {
        const Room& room = *sheet.room;
        if (!room.page->texture) room.page->texture = newPage(room.page->width, room.page->height);
        glBindTexture(GL_TEXTURE_2D, room.page->texture);
        put(room.place.x, room.place.y, sheet.width(), sheet.height(), sheet.pixels().rgba);
        sheet.uploaded();
    }

    SDL_GLContext _context;
    bool _software = false;
    // Set late, because the largest side can be asked only once there is a context.
    std::optional<Pages> _pages;
    GLuint _programs[std::size(FRAGMENT_SHADERS)]{};
    GLuint _white = 0, _canvas = 0, _framebuffer = 0;
    // Groups are put together here. As large as the canvas: what is seen of a group always finds room.
    GLuint _layer = 0, _layerFramebuffer = 0;
    std::size_t _firstInReach = 0; // quad
    GLint _largestSide = 0, _tintOfAll = 0, _pixelOnSheet = 0;
    int _width = 1, _height = 1;
};

class GlRenderer final : public Renderer {
public:
    GlRenderer(SDL_Window* window, int width, int height)
        : _window(window), _hidden(std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0),
          _context(std::make_unique<Context>(window)) {
        // The context has no storage for its targets before this.
        resize(width, height);
    }

    // The size is kept for `loseContext`, which has to give it to the next context.
    void resize(int width, int height) override {
        _width = width, _height = height;
        _context->resize(width, height);
    }

    void begin() override { _batches.begin(_width, _height, _context->pages()); }

    // Moves the tree's origin to the corner of the area, parts of pixels included. The fill is
    // collected before the tree, so it lies beneath it.
    void draw(const View& view, const std::function<void(Painter&, const DrawState&)>& tree) override {
        _batches.setView(view.area);
        if (view.fills) _batches.fill(view.color);
        DrawState state;
        state.matrix.tx = view.area.x, state.matrix.ty = view.area.y;
        tree(_batches, state);
    }

    void finish() override { _context->draw(_batches); }

    void show() override {
        if (_hidden) {
            // Nothing is swapped; `picture` still reads the canvas.
            glFlush();
        } else {
            _context->show(_window);
        }
    }

    Pixels picture() override { return _context->read(); }

    void loseContext() override {
        // The old context goes before the new one is made; assigning alone would have both at
        // once. The canvas is new as well and holds no picture until the next `finish`.
        _context.reset();
        _context = std::make_unique<Context>(_window);
        _context->resize(_width, _height);
    }

    void setPixelScale(double scale) override { _batches.setPixelScale(scale); }

private:
    SDL_Window* _window;
    bool _hidden; // nobody sees the window, and its own picture keeps the size it was made with
    std::unique_ptr<Context> _context;
    Batches _batches;
    int _width = 0, _height = 0;
};

} // namespace

// `sdlWindow` must be an `SDL_Window*`. The renderer does not own it and uses it for as long as it
// lives.
std::unique_ptr<Renderer> createRenderer(void* sdlWindow, int width, int height) {
    return std::make_unique<GlRenderer>(static_cast<SDL_Window*>(sdlWindow), width, height);
}

} // namespace stage
